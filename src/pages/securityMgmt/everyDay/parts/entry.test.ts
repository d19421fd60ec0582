/*
 * Checks what recall does to a patrol in three flow states, where the patrol's own fields differ
 * from those of its single problem.
 */
import { expect, test, vi } from 'vitest'
import { recall } from './entry'

vi.mock('@/app', async () => ({ ...(await import('@/common/assign')), store: {} }))
vi.mock('@/common/stampPhoto', () => ({}))
vi.mock('@/form/inspection/brought', () => ({ takeReportItem: () => 'item' }))

test.each([
  ['start', { appPunishment: '0', whetherPunishment: '', rectificationTeamId: 'a' }],
  ['audit', { appPunishment: '0', whetherPunishment: '01', rectificationTeamId: 'a' }],
  // Another team is fined, whose problems aren't there.
  ['over', { appPunishment: '1', whetherPunishment: '02', rectificationTeamId: 'b' }],
])('a patrol at "%s" is summed up as %j', (flowStatus, summary) => {
  // The problem's '01' doesn't count as a fine, so at 'start' and 'audit' the patrol's '1' becomes
  // '0'; at 'over' nothing is taken over.
  const patrol = {
    inspectId: 'p',
    flowStatus,
    inspectContentList: [{ whetherRectification: '1', whetherPunishment: '01', rectificationTeamId: 'a' }],
    ...{ appPunishment: '1', whetherPunishment: '02', rectificationTeamId: 'b' },
  }
  recall(patrol)
  expect(patrol).toMatchObject(summary)
})
