/*
 * Checks which mode a record opens in and which steps it has behind it. Records come in two kinds,
 * those with `dataVersion` "2" and older ones, and the same fields can count differently for them.
 * The user is always "me", and the tables also say whether a toast has to explain why the form
 * opens as it does.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { aVisa_accept, aVisa_audit, aVisa_handle } from '@/api'
import { openingOf } from '@/form/modes'
import type { Query } from '@/platform/pages'
import { declarationRule, isBehind, stepRule, type SteppedRecord } from './steps'

/**
 * `vi.mock` is moved above the imports, so a mock that its factory uses has to be created by
 * `vi.hoisted`.
 */
const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('@/platform/ui', () => ({ toast }))
// Stands in for the logged-in user: a list of ids such as "you,me" includes them, "you" does not.
vi.mock('@/common/records', () => ({ hasUserId: (ids = '') => ids.split(',').includes('me') }))
// The mock is shared by all cases. Without this, calls of earlier cases would be counted in later
// ones.
beforeEach(() => toast.mockClear())

/**
 * `audit` has no phase on purpose, so only its node can tell whether it is past.
 */
const steps = {
  accept: { node: 1, phase: 1, send: aVisa_accept },
  audit: { node: 2, send: aVisa_audit },
  handle: { node: 3, phase: 2, send: aVisa_handle },
} as const
const pending = { handleType: '待处理' }
const handled = { handleType: '已处理', type: 'detail' }

type Fields = Omit<SteppedRecord, 'id'>
const present = { dataVersion: '2', flowStatus: 'handle', processNode: '2', createById: 'you', taskHandledById: 'you,me' }
/**
 * Has neither `dataVersion` nor `flowStatus`: here `state` "1" says that the record is under way.
 */
const older = { state: '1', processNode: '2', createById: 'you', taskHandledById: 'me' }

// A row has the fields, the way the record was opened, the expected mode and, if the user must be
// told something, "toast". From the handled items a present record opens as "detail", but an older
// one still opens in the step that is due. A `flowStatus` left behind in an older record must not
// change the outcome, whether it says "start" or "handle".
test.each<[string, Fields, Query, string, 'toast'?]>([
  ['the step that is due', present, pending, 'audit'],
  ['from the handled items', present, handled, 'detail'],
  ['held by others', { ...present, taskHandledById: 'you' }, pending, 'detail'],
  ['over', { ...present, flowStatus: 'over' }, pending, 'detail'],
  ['a step that the form does not know', { ...present, processNode: '7' }, pending, 'detail', 'toast'],
  ['without a phase', { ...present, flowStatus: '' }, pending, 'detail'],
  ['no step', { ...present, processNode: undefined }, pending, 'detail', 'toast'],
  ['my draft', { ...present, flowStatus: 'start', createById: 'me' }, pending, 'detail', 'toast'],
  ['my draft among the handled items', { ...present, flowStatus: 'start', createById: 'me' }, handled, 'detail'],
  ["somebody's draft", { ...present, flowStatus: 'start' }, pending, 'detail'],
  ['older', older, pending, 'audit'],
  ['older, from the handled items', older, handled, 'audit'],
  ['older, whose initiator also holds the step', { ...older, createById: 'me' }, pending, 'audit'],
  ['older, with a phase that was left behind', { ...older, flowStatus: 'start' }, pending, 'audit'],
  ['older, ended, with a phase that was left behind', { ...older, state: '0', flowStatus: 'handle' }, pending, 'detail'],
  ['older, not under way', { ...older, state: '0' }, pending, 'detail'],
  ['older, through all steps', { ...older, processNode: '4' }, pending, 'detail'],
  ['my older draft', { ...older, processNode: '0', createById: 'me' }, handled, 'detail', 'toast'],
  ['my older draft without a step', { ...older, processNode: '', createById: 'me' }, pending, 'detail', 'toast'],
  ["somebody's older draft", { ...older, processNode: '0' }, pending, 'detail'],
])('%s', (_, fields, query, mode, told) => {
  const record = { id: '1', ...fields }
  expect(stepRule(steps)(record, openingOf(query, record))).toBe(mode)
  expect(toast).toHaveBeenCalledTimes(told ? 1 : 0)
})

const declared = { state: '1', processNode: '1', assignDeptId: 'd', createById: 'you', taskHandledById: 'me' }
/**
 * Two steps share node 1. While somebody is named for the schedule, `when` selects `upload`;
 * otherwise `declare` applies.
 */
const declaring = {
  upload: { node: 1, when: (record: SteppedRecord) => Boolean(record.progressConfirmationHandledBy), send: aVisa_accept },
  declare: { node: 1, needsDepartment: true, send: aVisa_accept },
  approve: { node: 2, send: aVisa_audit },
} as const
// A missing department doesn't change the mode: `declare` still opens, but with a toast. At
// `approve`, which doesn't ask for one, there is none. Unlike an older record above, a declaration
// from the handled items opens as "detail".
test.each<[string, Fields, Query, string, 'toast'?]>([
  ['the schedule is still confirmed', { ...declared, progressConfirmationHandledBy: 'you' }, pending, 'upload'],
  ['nobody holds the schedule', declared, pending, 'declare'],
  ['no department is assigned', { ...declared, assignDeptId: '' }, pending, 'declare', 'toast'],
  ['no department is assigned, and none is needed', { ...declared, processNode: '2', assignDeptId: '' }, pending, 'approve'],
  ['a node that only the PC knows', { ...declared, processNode: '4' }, pending, 'detail'],
  ['from the handled items', declared, handled, 'detail'],
  ['held by others', { ...declared, taskHandledById: 'you' }, pending, 'detail'],
  ['my draft', { ...declared, state: '0', processNode: '0', createById: 'me' }, pending, 'detail', 'toast'],
  ['my draft among the handled items', { ...declared, state: '0', processNode: '0', createById: 'me' }, handled, 'detail'],
  ['back with me', { ...declared, processNode: '0', createById: 'me' }, pending, 'detail', 'toast'],
  ['without a node', { ...declared, processNode: '' }, pending, 'detail', 'toast'],
])('a declaration, %s', (_, fields, query, mode, told) => {
  const record = { id: '1', ...fields }
  expect(declarationRule(declaring)(record, openingOf(query, record))).toBe(mode)
  expect(toast).toHaveBeenCalledTimes(told ? 1 : 0)
})

// Each row lists the steps that must be past. With phase 2 at "audit", both `accept` and `handle`
// are behind, but not `audit`, which has no phase and is judged by the node. Node "10" must be
// compared as a number, since as a text it would come before "3". In the last row
// `processFlowStatus` outweighs the "over" in `flowStatus`.
test.each<[Fields, (keyof typeof steps)[]]>([
  [{ dataVersion: '2', processNode: '1', processPhase: '1', flowStatus: 'handle' }, []],
  [{ dataVersion: '2', processNode: '1', processPhase: '1', flowStatus: 'audit' }, ['accept']],
  [{ dataVersion: '2', processPhase: '2', flowStatus: 'handle' }, ['accept']],
  [{ dataVersion: '2', processPhase: '2', flowStatus: 'audit' }, ['accept', 'handle']],
  [{ processNode: '1', processPhase: '3', flowStatus: 'audit' }, []],
  [{ processNode: '3' }, ['accept', 'audit']],
  [{ processNode: '10' }, ['accept', 'audit', 'handle']],
  [{ flowStatus: 'over' }, ['accept', 'audit', 'handle']],
  [{ processNode: '1', processPhase: '2', processFlowStatus: 'audit' }, ['accept', 'handle']],
  [{ flowStatus: 'over', processFlowStatus: 'handle' }, []],
])('%j has %j behind it', (fields, names) => {
  expect(Object.entries(steps).flatMap(([name, step]) => (isBehind({ id: '1', ...fields }, step) ? [name] : []))).toEqual(names)
})

// Nodes with names have no numeric order. "start" and a missing node count as before the step, the
// step's own node as not yet past, and another name such as "audit" as after it.
test.each([
  [undefined, false],
  ['start', false],
  ['prepare', false],
  ['audit', true],
])('at %s, a step with a name is behind: %s', (processNode, isPast) => {
  expect(isBehind({ id: '1', processNode }, { node: 'prepare', send: aVisa_audit })).toBe(isPast)
})
