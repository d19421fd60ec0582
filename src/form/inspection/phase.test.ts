import { expect, test, vi } from 'vitest'
import { isRectifying, modeIn, phaseAsSaid, phaseOf, rectifiedIn } from './phase'

vi.mock('@/common/records', () => ({ hasUserId: (ids = '') => ids.split(',').includes('me') }))

const turns = { draft: 'creator', flow: 'handler', reply: 'rectifier', review: 'handler', report: 'handler' }

test.each([
  // Own flow, rectification, phase, whose turn it is, and what that user and others see of the rectification.
  ['', '', 'draft', 'creator', {}, {}],
  ['start', '', 'draft', 'creator', {}, {}],
  ['audit', '', 'flow', 'handler', {}, {}],
  // Nobody can show what was put right before the order is out.
  ['audit', 'reply', 'flow', 'handler', {}, {}],
  ['over', '', 'reply', 'rectifier', { photos: 'edit' }, { photos: 'read' }],
  ['over', 'reply', 'reply', 'rectifier', { photos: 'edit' }, { photos: 'read' }],
  ['over', 'review', 'review', 'handler', { photos: 'read', verdict: 'edit' }, { photos: 'read', verdict: 'read' }],
  ['over', 'report', 'report', 'handler', { photos: 'read', verdict: 'read' }, { photos: 'read', verdict: 'read' }],
  ['over', 'over', 'over', undefined, {}, { photos: 'read', verdict: 'read' }],
])('flow "%s" with rectification "%s" is in phase %s, where it is the turn of the %s', (flowStatus, teamFlowStatus, phase, whose, own, others) => {
  expect(phaseOf({ flowStatus, teamFlowStatus })).toBe(phase)
  for (const person of ['creator', 'handler', 'rectifier']) {
    const mine = Object.fromEntries(Object.entries(turns).map(([name, who]) => [name, who === person ? 'you,me' : 'you']))
    const mode = person === whose ? (phase === 'draft' ? 'edit' : 'handle') : 'detail'
    expect(modeIn(phase as 'flow', mine, true)).toBe(mode)
    expect(modeIn(phase as 'flow', mine, false)).toBe('detail')
  }
  if (whose) expect(rectifiedIn(phase as 'flow', true)).toEqual(own)
  expect(rectifiedIn(phase as 'flow', false)).toEqual(others)
})

test.each([
  ['start', 'reply', 'draft'],
  ['handle', '', 'flow'],
  ['reply', '', 'reply'],
  ['over', 'review', 'review'],
  ['report', 'over', 'report'],
  // Nobody has been told to put anything right.
  ['over', '', 'over'],
  ['over', 'start', 'over'],
  ['over', 'report', 'over'],
])('a record that says "%s" and "%s" is in phase %s', (flowStatus, teamFlowStatus, phase) => {
  expect(phaseAsSaid({ flowStatus, teamFlowStatus })).toBe(phase)
})

test.each([
  ['audit', '1', 100, false],
  ['over', '1', 0, true],
  ['over', '0', 100, true],
  ['over', '0', 0, false],
  // As servers send amounts, or leave them out.
  ['over', '0', '0.00', false],
  ['over', null, null, false],
])('after "%s", with the order %s and fines of %s, the rectification shows: %s', (flowStatus, whetherRectification, punishmentAmount, shows) => {
  expect(isRectifying({ flowStatus, whetherRectification, punishmentAmount })).toBe(shows)
})
