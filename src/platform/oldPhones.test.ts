/*
 * Takes three built-in functions away, loads the replacements and compares what they return with
 * what the real ones would.
 */
import { expect, test, vi } from 'vitest'

test('an old web view gets what it lacks, and lists show nothing of it', async () => {
  const { hasOwn } = Object
  const { findLast } = Array.prototype
  const { timeout } = AbortSignal
  for (const [target, name] of [
    [Object, 'hasOwn'],
    [Array.prototype, 'findLast'],
    [AbortSignal, 'timeout'],
  ] as const)
    Reflect.deleteProperty(target, name)
  // Node has no elements. What is filled in for them is tested with the pages.
  vi.stubGlobal('HTMLElement', class {})
  // Loaded only now, since `fill` runs on loading and skips whatever is there already.
  await import('./oldPhones')
  // The test function below takes 2 out of this list while it is being looked at; `findLast` must
  // still return 2.
  const open = [1, 2]
  const filled = {
    own: ['a', 'toString'].map((key) => Object.hasOwn({ a: 1 }, key)),
    last: [[1, 2, 3].findLast((value) => value < 3), [1].findLast((value) => value > 1), open.findLast(() => open.pop())],
    signal: AbortSignal.timeout(5),
    walked: Object.keys(Array.prototype),
  }
  // The real functions are back before the first `expect`, which may need them itself.
  Object.assign(Object, { hasOwn })
  Object.assign(Array.prototype, { findLast })
  Object.assign(AbortSignal, { timeout })

  expect(filled).toMatchObject({ own: [true, false], last: [2, undefined, 2], walked: [] })
  await new Promise((resolve) => filled.signal.addEventListener('abort', resolve))
  expect(filled.signal.reason).toMatchObject({ name: 'TimeoutError' })
})
