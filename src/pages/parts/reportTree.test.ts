/*
 * Checks which reports of the catalogue are listed and how they are numbered. The tree goes
 * through permittedReports first, which notes each place before it filters, and then through
 * listed, which turns places into numbers.
 */
import { expect, test } from 'vitest'
import { listed, permittedReports, type ReportNode } from './reportTree'

const node = (reportMenuCode: string, ...childrenList: ReportNode[]): ReportNode => ({ reportMenuCode, reportMenuName: reportMenuCode, childrenList })
const others = (count: number) => Array.from({ length: count }, (_, index) => node(`other${index}`))

// The number is the place less the twins skipped before it: b has place 2, one is skipped, so it
// becomes 01. In the third row e is permitted but d isn't, and nothing looks below a report that
// was dropped.
test.each<[string, ReportNode[], string[], string[]]>([
  ['a report without a right leaves its number free', [node('a'), node('b'), node('c')], ['x:a', 'x:c'], ['01 a', '03 c']],
  ['a longer code permits the one that it holds', [node('cash')], ['x:cash_flow'], ['01 cash']],
  ['what stands below comes with its report alone', [node('a', node('b', node('c'))), node('d', node('e'))], ['a', 'e'], ['01 a', '01.1 b', '01.1.1 c']],
  ['one of two twins moves the others up', [node('s_project_record_type'), node('b')], ['s_project_record_type', 'b'], ['01 b']],
  ['the tenth', [...others(9), node('x')], ['x'], ['10 x']],
])('%s', (_, reports, perms, expected) => {
  const [group] = permittedReports([{ ...node('总表', ...reports) }, node('其他', node('a'))], { groups: ['总表'], perms })
  expect(listed(group!.childrenList).map(({ number, reportMenuName }) => `${number} ${reportMenuName}`)).toEqual(expected)
})

// No children at all, given as null, count like children without a right.
test('a group without a permitted report is left out', () => {
  expect(permittedReports([node('总表', node('a')), { ...node('总表'), childrenList: null }], { groups: ['总表'], perms: ['b'] })).toEqual([])
})
