/*
 * Checks which of the nodes before the current one are offered for a return. A way is written as
 * ids parted by blanks; the helpers turn it into rows, run the selection and give back the offered
 * ids as one string with the error texts after it, so a single array comparison proves both.
 */
import { expect, test } from 'vitest'
import type { FlowNodeRow } from '../types'
import { returnTargets } from './returns'

const typeOf = (id: string) => (id === 'root' ? 'ROOT' : id.startsWith('cc') ? 'CC' : 'APPROVAL')
const rows = (ids: string) => ids.split(' ').map((id): FlowNodeRow => ({ id, title: id, name: '', nodeType: typeOf(id), isSelect: false, users: [] }))
const offered = (way: string, options: Parameters<typeof returnTargets>[3] = {}, nodeId = 'now') => {
  const { targets, errors } = returnTargets(rows(way), [], nodeId, options)
  return [targets.map(({ id }) => id).join(' '), ...errors]
}

test.each([
  ['root a cc1 b now c', 'now', 'root a b'],
  ['root a b', 'elsewhere', 'root a b'],
  ['now a', 'now', ''],
])('on the way %s, from %s', (way, nodeId, expected) => expect(offered(way, {}, nodeId)).toEqual([expected]))

test('kinds of nodes can be left out', () => expect(offered('root a now', { ignore: ['ROOT'] })).toEqual(['a']))

test('steps beside others and steps that nobody took are left out', () => {
  const way = rows('root a b c d now')
  way[1]!.branchType = 'CONCURRENTS'
  way[2]!.branchType = 'CONDITIONS'
  // The last entry of a step decides: c ends as automatic and is left out, d ends as taken by
  // somebody and stays.
  const entries = [{ taskKey: 'c' }, { taskKey: 'd', isAuto: true }, { taskKey: 'c', isAuto: true }, { taskKey: 'd', isAuto: false }]
  expect(returnTargets(way, entries, 'now', {}).targets.map(({ id }) => id)).toEqual(['root', 'b', 'd'])
})

test.each([
  ['(a,all]', 'b c'],
  ['[a,all]', 'a b c'],
  ['[a,all)', 'a b'],
  ['[all,b)', 'root a'],
  ['[a,c)', 'a b'],
  ['(a,c]', 'b c'],
  ['(root,gone]', 'a b'],
  ['(c,all]', ''],
  ['[c,all]', 'c'],
  ['(b,b]', 'b'],
  ['[gone,all]', ''],
])('the range %s offers %s', (range, expected) => expect(offered('root a b c now', { ranges: [range] })).toEqual([expected]))

test('several ranges add up, and a wrong one is told', () => {
  // Only the first and last range are well formed. They add c and then root, yet the result keeps
  // the order of the way: root c.
  const ranges = ['[c,c]', 'a,b]', '[a]', '[,b]', '[root,a)']
  expect(offered('root a b c now', { ranges })).toEqual([
    'root c',
    '区间格式不正确，缺少左右区间符号！',
    '区间格式不正确，缺少逗号！',
    '区间格式不正确，缺少左右区间nodeId！',
  ])
  // When each range is wrong, nothing is offered, rather than everything as without ranges.
  expect(offered('root a now', { ranges: ['a'] })).toEqual(['', '区间格式不正确，缺少左右区间符号！'])
})
