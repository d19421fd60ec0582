import { expect, test, vi } from 'vitest'
import { keep, store } from '@/store'
import { startSession } from './session'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined, writeStorage: () => {} }))

test.each([
  ['whom it was for', '1', '7'],
  ['nobody else', '2', undefined],
])('a notice that was not opened waits for %s', (_, userId, waiting) => {
  keep('payloadInfo', { id: '7', receiverId: '1' })
  startSession({ userId }, '1', [])
  expect(store.payloadInfo.id).toBe(waiting)
})
