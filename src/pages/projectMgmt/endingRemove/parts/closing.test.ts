/*
 * Checks for whom the user finishes a closing item: for himself, for somebody who has handed it on
 * to him, or for both. Each row sets who is named in the item, who has it before him now and who
 * has already had a step.
 */
import { expect, test, vi } from 'vitest'
import { finishersFor, type ClosingItem } from './closing'

// With one id list this asks about the user, with a second argument about somebody else.
// finishersFor needs both.
vi.mock('@/common/records', () => ({ hasUserId: (ids = '', id = 'me') => ids.split(',').includes(id) }))

const isDone = { responsibleUserFinishDate: '2026-05-01', responsibleUserOutputPhotoList: [{}] }

// In the fourth row neither boss nor team has the item any more, but the boss's part is done,
// which leaves the team's. The order of the answer counts as well: the user's own part comes
// before one that was handed on.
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
  // A step only counts at the node where the item is now, hence "work" here and in the steps.
  const about = { responsibleUserId, teamConstructionUserId, taskHandledById: handlers, processParam: { nodeId: 'work' }, ...item } as unknown as ClosingItem
  expect(
    finishersFor(
      about,
      steps.map((handleById) => ({ taskKey: 'work', handleById })),
    ),
  ).toEqual(says)
})
