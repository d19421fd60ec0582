/*
 * Checks the rules of patrols without a page: what a record is asked for by, which flow it runs
 * in, and what its problems take over from it. The modules for the app and for interrupted forms
 * are replaced, so that the functions run on plain objects.
 */
import { expect, test, vi } from 'vitest'
import { completed, flowCodeOf, patrolQuery, type Patrol } from './patrol'

// A fixed day makes the date that completed gives to a draft predictable.
vi.mock('@/app', () => ({ currentTime: () => '2026-05-06' }))
// Only showPatrols uses this module, and it isn't called here, so an empty one will do.
vi.mock('@/common/interruptedForms', () => ({}))

const patrol = (fields: Partial<Patrol>): Patrol => ({ inspectContentList: [], ...fields })

// A known business code decides alone what the id means: the first case ignores its dataId "b".
test.each([
  [{ id: 'a', businessCode: 'e_daily_inspect_quality', dataId: 'b' }, { inspectId: 'a' }],
  [{ id: 'a', businessCode: 'e_rectification_task_inspect' }, { dataId: 'a' }],
  // The to-do centre has no id for these.
  [{ id: 'null', dataId: 'b' }, { dataId: 'b' }],
  [
    { id: 'a', dataType: '0', contentIdList: '["1","2"]' },
    { inspectId: 'a', dataType: '0', contentIdList: ['1', '2'] },
  ],
])('opened with %j, it asks for %j', (query, body) => {
  // The detour through JSON drops undefined fields, as sending the body would.
  expect(JSON.parse(JSON.stringify(patrolQuery(query)))).toEqual(body)
})

// Without a status, or with "1", the patrol is in its own flow; "2" puts it in that of the
// rectification.
test.each([
  ['0', undefined, 'e_daily_inspect'],
  ['0', '2', 'e_rectification_task_inspect'],
  ['1', '1', 'e_daily_inspect_quality'],
  ['1', '2', 'e_rectification_task_inspect_quality'],
])('data type %s with instance status %s runs in %s', (dataType, instanceStatus, code) => {
  expect(flowCodeOf(patrol({ dataType, instanceStatus }))).toBe(code)
})

test('problems take over what they leave open, but no figures; only a draft belongs to today', () => {
  // The score and the amount are here to show that they are not handed down.
  const shared = { whetherRectification: '1', supplierId: 's', rectificationPeriod: '2026-06-01', score: 5, punishmentAmount: 100, checkDate: '2026-05-01' }
  const inspectContentList = [
    { contentId: '1', supplierId: 'own', whetherPunishment: '02' },
    { contentId: '2' },
    // The first problem's team has nothing to do with it.
    { contentId: '3', whetherRectification: '0' },
  ]
  // The second problem says nothing, so it takes the order and the supplier "s". The first is
  // fined ("02"), which sets appPunishment of the draft to "1".
  const draft = completed(patrol({ ...shared, inspectContentList }), 'report')
  expect(draft).toMatchObject({ checkDate: '2026-05-06', reportId: 'report', statusFlag: '0', appPunishment: '1' })
  expect(draft.inspectContentList).toMatchObject([
    { supplierId: 'own', whetherPunishment: '02', appPunishment: '0', rectificationPeriod: '2026-06-01' },
    { supplierId: 's', whetherPunishment: '01' },
    { whetherRectification: '0', whetherPunishment: '01' },
  ])
  expect(draft.inspectContentList[2]).not.toHaveProperty('supplierId')
  expect(draft.inspectContentList[0]).not.toHaveProperty('punishmentAmount')
  expect(completed(patrol({ ...shared, flowStatus: 'audit' }), 'report')).toMatchObject({ checkDate: '2026-05-01', statusFlag: '1' })
})
