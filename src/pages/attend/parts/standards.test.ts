/*
 * Pins down where a standard lands in its group once its star has changed, and that a job held in
 * several departments is offered once.
 */
import { expect, test } from 'vitest'
import { jobsIn, starredFirst, type Standard } from './standards'

const standards = (stars: string) => [...stars].map((star, index) => ({ workStandardId: String(index), isCollect: Number(star) }) as Standard)
const order = (rows: readonly Standard[]) => rows.map(({ workStandardId }) => workStandardId).join('')

// The digits are the stars by index. With "110", losing the star of 1 leaves one other starred
// row, so 1 goes to place 1 and the order stays "012".
test.each([
  ['110', 2, 1, '201'],
  ['111', 0, 0, '120'],
  ['100', 0, 0, '012'],
  ['110', 1, 0, '012'],
])('of %s the standard %i with the star %i is put in its place', (stars, index, star, result) => {
  const rows = standards(stars)
  // The star is set first: starredFirst reads it from the row itself.
  rows[index]!.isCollect = star
  expect(order(starredFirst(rows, rows[index]!))).toBe(result)
})

test('a job that somebody has in two departments is offered once', () => {
  const posts = [
    { jobId: '1', jobName: '项目经理', deptId: 'a' },
    { jobId: '1', jobName: '项目经理', deptId: 'b' },
    { jobId: '2', jobName: '总监', deptId: 'b' },
  ]
  expect(jobsIn(posts).map(({ jobId }) => jobId)).toEqual(['1', '2'])
  expect(jobsIn(posts, 'a')).toHaveLength(1)
})
