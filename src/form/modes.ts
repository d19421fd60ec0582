import { hasUserId } from '@/common/records'
import { toast } from '@/platform/ui'
import type { Query } from '@/platform/pages'
import type { Flow } from './recordForm'

/** "add" and "edit" edit, "handle" answers the current step, "detail" only shows. Forms may have steps of their own. */
export type Mode = 'add' | 'edit' | 'handle' | 'detail' | (string & {})

export type UserIds = string | string[] | null | undefined

/** What decides about the mode besides the record. */
export interface Opening {
  query: Query
  /** The item still waits for the user; otherwise the form only shows. */
  pending: boolean
  /** What the form takes for the record's flow (`flowOf`): its phase and its handlers. */
  flow?: Flow
}
export type ModeRule<R> = (record: R, opening: Opening) => Mode

/** Handled items and carbon copies are opened to be read. */
export const openingOf = (query: Query, flow?: Flow): Opening => ({ flow, query, pending: query.handleType !== '已处理' && query.type !== 'detail' })

const isDraftPhase = (phase: string | undefined) => !phase || phase === 'start'
export const isDraft = (record: { flowStatus?: string }) => isDraftPhase(record.flowStatus)

type FieldsOf<R, Value> = { [K in keyof R]-?: R[K] extends Value ? K : never }[keyof R]

/** Whose turn it is, where a record also names a next person. Some servers keep that as it was sent: empty, or with whoever has sent it. */
export const holderOf = ({ taskHandledById, nextStepPersonId }: Pick<Flow, 'taskHandledById'> & { nextStepPersonId?: UserIds }) =>
  taskHandledById || nextStepPersonId

interface Rule<R> {
  /** Field with those who may edit the draft. */
  initiator?: FieldsOf<R, UserIds> | ((record: R) => UserIds)
  /** Field with those whose turn it is, or one for each phase. */
  handler?: FieldsOf<R, UserIds> | ((record: R) => UserIds)
  /** Where drafts are edited: here, or only on a PC, of which all are told or just the initiator. */
  drafts?: 'app' | 'pc' | 'pc, told to the initiator'
  /** Phases that only a PC can handle. */
  pcPhases?: readonly string[]
  /** Whoever handles the record now may do so also while it is at its start. */
  untilOver?: boolean
  /** Phases in which nothing is left to do. */
  ends?: readonly string[]
}

/** Tells the user to go on at a PC; here the record is only read. */
export const toPc = () => {
  toast('请前往PC端处理', { icon: 'error' })
  return 'detail'
}

/**
 * The rule of most forms: the initiator edits a draft, a handler answers while the flow runs, everybody else reads.
 */
export function modeBy<R extends object>({ initiator, handler, drafts = 'app', untilOver, pcPhases = [], ends = ['over'] }: Rule<R> = {}): ModeRule<R> {
  return (record, { pending, flow = record as Flow }) => {
    const isNamed = (from: typeof handler, usual: 'createById' | 'taskHandledById') =>
      hasUserId(typeof from === 'function' ? from(record) : from ? record[from] : flow[usual])
    const phase = flow.flowStatus
    const isDraft = isDraftPhase(phase)
    if (isDraft && drafts === 'pc') return toPc()
    if (isDraft && pending && isNamed(initiator, 'createById')) return drafts === 'app' ? 'edit' : toPc()
    const isIdle = (phase === 'start' && !untilOver) || (phase && ends.includes(phase))
    if (isIdle || !pending || !isNamed(handler, 'taskHandledById')) return 'detail'
    return phase && pcPhases.includes(phase) ? toPc() : 'handle'
  }
}
