import { expect, test } from 'vitest'
import { isRectifying, phaseAsSaid, phaseOf } from './phase'

test.each([
  ['', '', 'draft'],
  ['start', '', 'draft'],
  ['audit', '', 'flow'],
  // Nobody can show what was put right before the order is out.
  ['audit', 'reply', 'flow'],
  ['over', '', 'reply'],
  ['over', 'reply', 'reply'],
  ['over', 'review', 'review'],
  ['over', 'report', 'report'],
  ['over', 'over', 'over'],
  ['over', '', 'reply', '1'],
  // Nobody puts right what was refused.
  ['over', '', 'over', '3'],
])('flow "%s" with rectification "%s" is in phase %s', (flowStatus, teamFlowStatus, phase, archive?) => {
  expect(phaseOf({ flowStatus, teamFlowStatus, archive })).toBe(phase)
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
