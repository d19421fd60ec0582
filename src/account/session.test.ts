/*
 * Starts a session for the same and for another user, and checks what becomes of a stored notice.
 */
import { expect, test, vi } from 'vitest'
import { removeNotifications } from '@/platform/push'
import { keep, store } from '@/store'
import { startSession } from './session'

vi.mock('@/platform/push', () => ({ removeNotifications: vi.fn() }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined, writeStorage: () => {} }))

// User '2' is not the receiver '1', so the notice is emptied and the notifications are removed
// once.
test.each([
  ['whom it was for', '1', '7', 0],
  ['nobody else', '2', undefined, 1],
])('a notice that was not opened waits for %s', (_, userId, waiting, taken) => {
  keep('user', { userId: '1' })
  keep('payloadInfo', { id: '7', receiverId: '1' })
  startSession({ userId }, '1', [])
  expect(store.payloadInfo.id).toBe(waiting)
  expect(removeNotifications).toHaveBeenCalledTimes(taken)
})
