/*
 * Checks which drafts of a declaration the user may edit, with `me` as the user's id. The
 * initiator decides, not the handler still named.
 */
import { expect, test, vi } from 'vitest'
import { stepOf, type Declaration } from './declaration'
import { progress } from './progress'

vi.mock('@/platform/ui', () => ({}))
vi.mock('@/common/records', () => ({ hasUserId: (ids = '') => ids.split(',').includes('me') }))

// In the second case node "0" without an `endStatus` makes a draft despite state "1". In the
// third, "2" ends that, and with no handler named only reading is left.
test.each<[string, Partial<Declaration>, string]>([
  ['back with me', { taskHandledById: 'me', createById: 'me' }, 'edit'],
  ['back with me that keeps its state', { state: '1', taskHandledById: 'me', createById: 'me' }, 'edit'],
  ['withdrawn by me after it came back', { state: '1', endStatus: '2', createById: 'me' }, 'detail'],
  ['that I have returned', { taskHandledById: 'you', createById: 'you' }, 'detail'],
  ['of mine that still names who returned it', { taskHandledById: 'you', createById: 'me' }, 'edit'],
  ['that still names me, who returned it', { taskHandledById: 'me', createById: 'you' }, 'detail'],
  ['of mine that was never sent', { taskHandledById: '', createById: 'me' }, 'edit'],
  ['of somebody else', { createById: 'you' }, 'detail'],
])('a draft %s', (_, draft, mode) => {
  expect(stepOf({ state: '0', processNode: '0', ...draft } as Declaration, progress)).toBe(mode)
})
