import { expect, test, vi } from 'vitest'
import { recall } from './entry'

vi.mock('@/app', () => ({ store: { user: { userId: 'me' } } }))
vi.mock('@/common/records', () => ({}))
vi.mock('@/common/stampPhoto', () => ({}))
vi.mock('@/form/inspection/brought', () => ({ takeReportItem: () => 'item' }))

const noted = { whetherRectification: '0' }
const yours = { whetherRectification: '1', rectificationTeamId: 'you' }
const mine = { whetherRectification: '1', rectificationTeamId: 'me' }

test.each([
  ['over', [noted, yours], 'you'],
  ['over', [noted, yours, mine], 'me'],
  // The others take over what the first says.
  ['start', [yours, mine], 'you'],
])('a patrol at "%s" with %j names %s', (flowStatus, inspectContentList, rectificationTeamId) => {
  const patrol = { inspectId: 'p', flowStatus, inspectContentList, rectificationTeamId: 'you,me' }
  recall(patrol)
  expect(patrol.rectificationTeamId).toBe(rectificationTeamId)
})
