/*
 * Runs joinGroups over numbers as they are pasted, setting those it joins beside those whose
 * spaces part two things and must stay.
 */
import { expect, test } from 'vitest'
import { joinGroups } from './joinGroups'

test.each([
  ['138 1026 1327 ', '13810261327'],
  ['\u202d+86 138 1026 1327\u202c', '+8613810261327'],
  ['6222 0212 0301 4567 890', '6222021203014567890'],
  ['0571-88001234 801', '0571-88001234 801'],
  ['13810261327 13910261328', '13810261327 13910261328'],
  ['转 801 分机', '转 801 分机'],
])('joinGroups(%j) is %j', (text, expected) => expect(joinGroups(text)).toBe(expected))
