/*
 * Calls the rules that modeBy makes with small records and checks the mode they choose. The user
 * is "me" throughout, and the opening tells whether the item still waits for him. With the toast
 * mocked, it also shows who is sent to a PC.
 */
import { expect, test, vi } from 'vitest'
import { modeBy, openingOf } from './modes'

/**
 * Vitest moves vi.mock above the imports, so what its factory uses has to be hoisted as well.
 */
const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('@/platform/ui', () => ({ toast }))
// Takes a list or ids joined by commas and compares whole ids: "you,me" names the user, "meyou"
// doesn't.
vi.mock('@/common/records', () => ({ hasUserId: (ids?: string | string[]) => [ids ?? []].flat().join().split(',').includes('me') }))

interface Doc {
  flowStatus?: string
  createById?: string
  taskHandledById?: string | string[]
  auditId?: string
}
const pending = openingOf({ handleType: '待处理' })
const read = openingOf({ handleType: '已处理' })
/**
 * Creator and handler at once, so the phase and the opening decide which of the two counts.
 */
const mine: Doc = { createById: 'you,me', taskHandledById: 'me' }

test.each([
  [{ ...mine }, pending, 'edit'],
  [{ ...mine, flowStatus: 'start' }, pending, 'edit'],
  [{ ...mine, flowStatus: 'start' }, read, 'detail'],
  [{ ...mine, createById: 'you', flowStatus: 'start' }, pending, 'detail'],
  // Records without phases only name who is to act.
  [{ ...mine, createById: 'you' }, pending, 'handle'],
  [{ ...mine, flowStatus: 'audit' }, pending, 'handle'],
  [{ ...mine, flowStatus: 'audit', taskHandledById: ['you', 'me'] }, pending, 'handle'],
  [{ ...mine, flowStatus: 'audit' }, read, 'detail'],
  [{ ...mine, flowStatus: 'audit' }, openingOf({ type: 'detail' }), 'detail'],
  [{ ...mine, flowStatus: 'audit', taskHandledById: 'meyou' }, pending, 'detail'],
  [{ ...mine, flowStatus: 'over' }, pending, 'detail'],
])('%j', (record: Doc, opening, mode) => {
  expect(modeBy<Doc>()(record, opening)).toBe(mode)
})

test('drafts that only a PC edits are shown, and their initiator is told', () => {
  const rule = modeBy<Doc>({ drafts: 'pc, told to the initiator' })
  expect(rule({ createById: 'you' }, pending)).toBe('detail')
  // Has to come before the next call: the mock isn't cleared in between and would remember that
  // toast.
  expect(toast).not.toHaveBeenCalled()
  expect(rule(mine, pending)).toBe('detail')
  expect(toast).toHaveBeenCalledWith('请前往PC端处理', expect.anything())
})

test('some records are with their handler until they are over, wherever their flow stands', () => {
  // The record holds its flow under "car", so the phase and the people can only come from the
  // opening. Without untilOver the handler would get "detail" at "start".
  const modeOf = (flow: Doc) => modeBy<{ car: Doc }>({ untilOver: true })({ car: flow }, { ...pending, flow })
  expect(modeOf({ ...mine, flowStatus: 'start' })).toBe('edit')
  expect(modeOf({ taskHandledById: 'me', flowStatus: 'start' })).toBe('handle')
  expect(modeOf({ taskHandledById: 'me', flowStatus: 'over' })).toBe('detail')
})

test('each phase may have handlers of its own, and some are for a PC', () => {
  // In "audit" the rule looks at auditId, which is "me". In "handle" it gets "you", so the same
  // user only reads.
  const rule = modeBy<Doc>({ handler: ({ flowStatus, auditId }) => (flowStatus === 'audit' ? auditId : 'you'), pcPhases: ['check'] })
  expect(rule({ flowStatus: 'audit', auditId: 'me' }, pending)).toBe('handle')
  expect(rule({ flowStatus: 'handle', auditId: 'me' }, pending)).toBe('detail')
  expect(modeBy<Doc>({ pcPhases: ['check'] })({ ...mine, flowStatus: 'check' }, pending)).toBe('detail')
})
