/*
 * Checks the rules that prepare an entry for the form and for sending, on plain objects.
 * `completePeople` and `completeItems` change the object they are given, so their tests look at
 * the argument afterwards, while `termOf` and `begunAnew` are judged by what they return.
 */
import { expect, test, vi } from 'vitest'
import { begunAnew, completeItems, completePeople, termOf, type Entry, type Item } from './entry'

// The tested module takes only `dayjs` from the app, so the time module can stand in for it.
// Vitest hoists this call above the imports.
vi.mock('@/app', () => import('@/common/time'))

// Counted from 6 May, the 13th is 7 days off, a usual term, and the 14th is 8, which is none. A
// meeting date takes the place of today, and its hour is dropped: from 14:00 on the 10th only two
// whole days would remain, not 3.
test.each([
  [{ deadlineDate: '2026-05-13' }, 7],
  [{ deadlineDate: '2026-05-14' }, null],
  [{ deadlineDate: '2026-04-29' }, null],
  [{ deadlineDate: '' }, null],
  [{ deadlineDate: '2026-05-13', meetingDate: '2026-05-10 14:00:00' }, 3],
])('the term of %j', (item, days) => {
  expect(termOf(item, '2026-05-06')).toBe(days)
})

// Repeated ids are dropped before names and ids are paired, while the item keeps its own text
// "1,2,1". A list of people wins over the texts, and names without ids are left as they are.
test.each<[Item, Item]>([
  [
    { dutyUserName: '甲,乙', dutyUserId: '1,2,1' },
    {
      dutyUserName: '甲,乙',
      dutyUserId: '1,2,1',
      preMeetingMinutesContentUserList: [
        { dutyUserName: '甲', dutyUserId: '1' },
        { dutyUserName: '乙', dutyUserId: '2' },
      ],
    },
  ],
  [
    { preMeetingMinutesContentUserList: [{ dutyUserName: '甲', dutyUserId: '1', completeDesc: '已完成' }] },
    { dutyUserName: '甲', dutyUserId: '1', preMeetingMinutesContentUserList: [{ dutyUserName: '甲', dutyUserId: '1', completeDesc: '已完成' }] },
  ],
  [{ dutyUserName: '甲' }, { dutyUserName: '甲' }],
])('the people of %j', (item, complete) => {
  completePeople(item)
  expect(item).toEqual(complete)
})

test.each([
  { former: ['3'], remark: '' },
  { former: [], remark: '备注' },
])('a meeting that becomes one of another kind than $former has the remark "$remark"', ({ former, remark }) => {
  const entry: Entry = {
    preMeetingMinutesId: 'id',
    meetingTypeCode: '4',
    meetingTypeCodes: former,
    bussDeptId: 'dept',
    remark: '备注',
    createById: 'me',
    preMeetingMinutesContentList: [{}],
  }
  const begun = { preMeetingMinutesId: 'id', meetingTypeCodes: ['4'], bussDeptId: '', remark, preMeetingMinutesContentList: [] }
  expect(begunAnew(entry)).toMatchObject(begun)
})

// Departments "a" and "b,a" merge into "a,b", but participants are not merged: one person is named
// for each part. Fields such as `completionDate` survive the copying, and an issue with nobody
// responsible is skipped altogether.
test('a sent issue names each department once and each part that a person has', () => {
  const issue: Item = {
    deptId: 'b,a',
    dutyUserName: '甲',
    dutyUserId: '1',
    inspectUserName: '甲',
    inspectUserId: '1',
    status: '0',
    preMeetingMinutesContentUserList: [{ dutyUserName: '甲', dutyUserId: '1', completionDate: '2026-05-06' }],
  }
  const nobodys: Item = { deptId: 'c' }
  completeItems({ moderatorDeptId: 'a', attendeeUserName: '丙', preMeetingMinutesContentList: [issue, nobodys] })
  expect(issue).toMatchObject({
    deptId: 'a,b',
    participants: '丙,甲,甲',
    preMeetingMinutesContentUserList: [{ dutyUserId: '1', inspectUserId: '1', status: '0', completionDate: '2026-05-06' }],
  })
  expect(nobodys).toEqual({ deptId: 'c' })
})
