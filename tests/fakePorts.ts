/*
 * Gives tests of the approval code a replacement for the server and the user, together with a
 * record of what was asked of them. A test passes the answers it cares about; the rest are empty
 * or agree. `calls` keeps the order of the requests across all API methods, `toasts` the messages,
 * including those of a refusal, which also throws.
 */
import { vi } from 'vitest'
import type { FlowApi, Ports } from '@/approval/ports'

/** Ports for tests: a server that knows nothing but what it is told, and a user who agrees. */
export function fakePorts(answers: Partial<FlowApi> = {}) {
  const calls: string[] = []
  const api: FlowApi = {
    definition: async () => ({ formId: 'f', processDefId: 'd' }),
    permissions: async () => ({}),
    choices: async () => [],
    operated: async () => [],
    steps: async () => [],
    holders: async () => [],
    everyone: async () => [],
    departments: async () => [],
    cancel: async () => {},
    revoke: async () => {},
    urge: async () => {},
    cancelRules: async () => ({}),
    requestCancel: async () => {},
    ...answers,
  }
  // The entries are listed before the first is replaced, so each wrapper calls the plain answer
  // and not itself. Answers given by the test are wrapped and recorded too.
  for (const [name, answer] of Object.entries(api)) {
    Object.assign(api, {
      [name]: vi.fn((...args: unknown[]) => {
        calls.push(name)
        return Reflect.apply(answer, undefined, args)
      }),
    })
  }
  const urgeListeners = new Set<() => void>()
  const toasts: string[] = []
  const ports = {
    api: vi.mocked(api),
    user: () => ({ userId: 'me', nickName: '周明远', deptId: 'd1', deptName: '工程部', deptIds: ['d1'] }),
    toast: (text: string) => void toasts.push(text),
    refuse(text: string): never {
      toasts.push(text)
      throw new Error(text)
    },
    endTyping: vi.fn<Ports['endTyping']>(),
    confirm: vi.fn<Ports['confirm']>(async () => ({ goNext: true })),
    checkRules: vi.fn<Ports['checkRules']>(async () => {}),
    openCancelPage: vi.fn<Ports['openCancelPage']>(),
    tellUrged: () => urgeListeners.forEach((listener) => listener()),
    onUrged(listener: () => void) {
      urgeListeners.add(listener)
      return () => urgeListeners.delete(listener)
    },
  } satisfies Ports
  return { ports, calls, toasts }
}

/** An answer that comes when the test wants it. */
export function later<T>() {
  let answer: (value: T) => void = () => {}
  let fail: (error: Error) => void = () => {}
  // The promise runs its callback at once, so both functions are already the real ones when they
  // are returned below.
  const promise = new Promise<T>((resolve, reject) => ([answer, fail] = [resolve, reject]))
  return { promise, answer, fail }
}
