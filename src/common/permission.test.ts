/*
 * Checks that tags are compared whole, so that app:select doesn't open app:select:engineer, and
 * that only "*:*:*" stands for others.
 */
import { expect, test, vi } from 'vitest'
import { store } from '@/store'
import { hasPermi } from './permission'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))

test.each([
  [['*:*:*'], ['app:select:engineer'], true],
  [['app:car', 'app:select:engineer'], ['app:select:engineer'], true],
  [['app:select'], ['app:select:engineer'], false],
  [[], ['app:select:engineer'], false],
])('who holds %j may see what needs %j: %s', (held, tags, allowed) => {
  store.btnPermissions = held
  expect(hasPermi(tags)).toBe(allowed)
})

// Without the error, an empty list would quietly hide the element from everybody but holders of
// "*:*:*".
test('a guard without a tag is a fault', () => {
  expect(() => hasPermi([])).toThrow('请设置操作权限标签值')
})
