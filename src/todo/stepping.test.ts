/*
 * Checks stepping through a paged to-do list whose rows leave the server once handled. Fixed cases
 * pin down `planNext` alone; the last test runs it with `readOn` against an in-memory server until
 * no next row is left. Ids count up from 1, so the collected order shows any gap or repeat.
 */
import { expect, test } from 'vitest'
import type { TodoRow } from '@/store'
import { pageSize, planNext, readOn } from './stepping'

const rows = (count: number): TodoRow[] => Array.from({ length: count }, (_, index) => ({ handleId: `${index + 1}` }))
const ids = (list: readonly TodoRow[]) => list.map(({ handleId }) => Number(handleId))

// With 10 loaded, row 7 leaves four rows, 7 to 10, so page ceil(10 / 10) = 1 is read again; row 6
// leaves five and reads nothing.
test.each([
  { loaded: 10, open: 6, next: '7', fetchPage: undefined },
  { loaded: 10, open: 7, next: '8', fetchPage: 1 },
  { loaded: 15, open: 15, next: undefined, fetchPage: 2 },
  { loaded: 21, open: 20, next: '21', fetchPage: 3 },
  { loaded: 10, open: 99, next: undefined, fetchPage: undefined },
])('row $open of $loaded', ({ loaded, open, next, fetchPage }) => {
  const plan = planNext(rows(loaded), { handleId: `${open}` })
  expect([plan.next?.handleId, plan.fetchPage]).toEqual([next, fetchPage])
})

test('a row that is in the list twice, since another one came in, leads on', () => {
  const [first, second, third] = rows(3) as [TodoRow, TodoRow, TodoRow]
  // Going on from the first copy would give the second row again.
  expect(planNext([first, second, { ...second }, third], second).next).toBe(third)
})

test.each([
  ['handles every row', () => true],
  ['skips every row', () => false],
  ['handles every other row', (id: number) => id % 2 === 0],
  ['skips the first page and handles the rest', (id: number) => id > pageSize],
])('a user who %s comes by each of them once', async (_name, isHandled) => {
  let server = rows(45)
  const read = async (page: number) => ({ data: server.slice((page - 1) * pageSize, page * pageSize), total: server.length })
  let list: readonly TodoRow[] = (await read(1)).data
  const seen: TodoRow[] = []
  for (let row = list[0]; row; row = planNext(list, row).next) {
    seen.push(row)
    const { fetchPage } = planNext(list, row)
    // Reading comes before handling: if rows 1 to 6 are handled, page 1 read at row 7 holds 7 to
    // 16.
    if (fetchPage) list = await readOn(list, row, fetchPage, read)
    const open = row
    if (isHandled(Number(open.handleId))) server = server.filter(({ handleId }) => handleId !== open.handleId)
  }
  expect(ids(seen)).toEqual(ids(rows(45)))
})
