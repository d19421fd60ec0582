import { expect, test, vi } from 'vitest'
import { catchUp, finishersFor, removedFrom, storedOf, wordsOf, type ClosingItem, type ClosingPlan } from './closing'

vi.mock('@/common/records', () => ({ hasUserId: (ids = '', id = 'me') => ids.split(',').includes(id) }))

/** "1 地坪" is an item that the server knows, "地坪" one that it doesn't. */
const item = (text: string) => {
  const [, id, outputContent] = /^(\d*) ?(.+)$/.exec(text)!
  return { ...(id && { closingOutputManagementDetailId: id }), outputContent } as ClosingItem
}
const planOf = (texts: string[]) => ({ closingOutputManagementId: 'plan', detailList: texts.map(item) }) as ClosingPlan
const textOf = ({ closingOutputManagementDetailId: id, outputContent }: ClosingItem) => [id, outputContent].filter(Boolean).join(' ')

test.each([
  { what: 'nobody else was there', read: ['1 地坪'], typed: ['1 地坪漆', '门锁'], now: ['1 地坪'], then: ['1 地坪漆', '门锁'], isOther: false },
  { what: 'some were submitted', read: ['1 地坪', '2 门锁'], typed: ['1 地坪', '2 门锁', '栏杆'], now: ['2 门锁'], then: ['2 门锁', '栏杆'], isOther: true },
  {
    what: 'somebody else added one',
    read: ['1 地坪'],
    typed: ['1 地坪', '栏杆'],
    now: ['1 地坪', '2 门锁'],
    then: ['1 地坪', '栏杆', '2 门锁'],
    isOther: true,
  },
  {
    what: 'somebody else changed one',
    read: ['1 地坪', '2 门'],
    typed: ['1 地坪漆', '2 门'],
    now: ['1 地坪', '2 门锁'],
    then: ['1 地坪漆', '2 门锁'],
    isOther: true,
  },
  { what: 'both changed the same', read: ['1 地坪'], typed: ['1 地坪漆'], now: ['1 地坪砖'], then: ['1 地坪漆'], isOther: true },
  {
    what: 'a removed one is still there',
    read: ['1 地坪', '2 门锁'],
    typed: ['1 地坪'],
    now: ['1 地坪', '2 门锁'],
    then: ['1 地坪'],
    gone: ['2'],
    isOther: false,
  },
  { what: 'somebody else began the plan', read: [], typed: ['栏杆'], now: ['1 地坪'], then: ['栏杆', '1 地坪'], isOther: true },
  { what: 'somebody else began it before anything was typed', read: [], typed: [' '], now: ['1 地坪'], then: ['1 地坪'], isOther: true },
  { what: 'an empty one was added', read: ['1 地坪'], typed: ['1 地坪', ' '], now: ['1 地坪'], then: ['1 地坪', ' '], isOther: false },
  // Sent without an answer.
  {
    what: 'a save has arrived',
    read: ['1 地坪'],
    sent: ['1 地坪', '栏杆'],
    typed: ['1 地坪', '栏杆漆'],
    now: ['1 地坪', '2 栏杆'],
    then: ['1 地坪', '2 栏杆漆'],
    isOther: false,
  },
  { what: 'a save has not arrived', read: [], sent: ['栏杆'], typed: ['栏杆'], now: [], then: ['栏杆'], isOther: false },
  { what: 'a submit has arrived', read: [], sent: ['栏杆', '栏杆'], typed: ['栏杆', '栏杆'], now: [], listed: ['2 栏杆', '3 栏杆'], then: [], isOther: true },
])('a closing plan when $what', ({ read, sent, typed, now, listed = [], then, gone = [], isOther }) => {
  const plan = { ...planOf(typed), stored: storedOf(planOf(read)) }
  sent?.forEach((text, index) => (plan.detailList[index]!.sentAs = wordsOf(item(text))))
  expect(catchUp(plan, now.length ? planOf(now) : null, listed.map(item))).toBe(isOther)
  expect(plan.detailList.map(textOf)).toEqual(then)
  expect(removedFrom(plan)).toEqual(gone)
})

test('a server that gives numbers as ids is not asked to remove what is still there', () => {
  const stored = () => ({ detailList: [{ closingOutputManagementDetailId: 7, outputContent: '地坪', responsibleUserId: 12 }] }) as unknown as ClosingPlan
  const plan = { ...stored(), stored: storedOf(stored()) }
  plan.detailList[0]!.responsibleUserId = '12'
  expect(catchUp(plan, stored())).toBe(false)
  expect(removedFrom(plan)).toEqual([])
})

const isDone = { responsibleUserFinishDate: '2026-05-01', responsibleUserOutputPhotoList: [{}] }

test.each([
  { what: 'me and the team', people: ['me', 'team'], handlers: 'me,team', says: ['responsible'] },
  { what: 'me alone', people: ['me', 'me'], handlers: 'me', says: ['responsible'] },
  { what: 'the responsible person’s deputy', people: ['boss', 'team'], handlers: 'me,team', steps: ['boss'], says: ['responsible'] },
  { what: 'the team’s deputy, the other being through', people: ['boss', 'team'], handlers: 'me', steps: ['boss', 'team'], item: isDone, says: ['team'] },
  { what: 'a deputy before the team’s turn', people: ['boss', 'team'], handlers: 'me', steps: ['boss'], says: ['responsible'] },
  { what: 'a deputy whose flow tells no steps', people: ['boss', 'team'], handlers: 'me,boss', says: ['team'] },
  { what: 'the team, with the other’s part as well', people: ['boss', 'me'], handlers: 'me', steps: ['boss'], says: ['team', 'responsible'] },
  { what: 'the team, while the other has a deputy', people: ['boss', 'me'], handlers: 'me,you', steps: ['boss'], says: ['team'] },
  { what: 'me before the team’s turn', people: ['me', 'team'], handlers: 'me', says: ['responsible'] },
])('a closing item is finished by $what', ({ people: [responsibleUserId, teamConstructionUserId], handlers, steps = [], item, says }) => {
  const about = { responsibleUserId, teamConstructionUserId, taskHandledById: handlers, processParam: { nodeId: 'work' }, ...item } as unknown as ClosingItem
  expect(
    finishersFor(
      about,
      steps.map((handleById) => ({ taskKey: 'work', handleById })),
    ),
  ).toEqual(says)
})
