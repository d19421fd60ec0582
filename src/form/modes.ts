import { hasUserId } from '@/common/records'
import { toast } from '@/platform/ui'
import type { Query } from '@/platform/pages'

/** "add" and "edit" edit, "handle" answers the current step, "detail" only shows. Forms may have steps of their own. */
export type Mode = 'add' | 'edit' | 'handle' | 'detail' | (string & {})

export type UserIds = string | string[] | null | undefined

/** What decides about the mode besides the record. */
export interface Opening {
  query: Query
  /** The item still waits for the user; otherwise the form only shows. */
  pending: boolean
}
export type ModeRule<R> = (record: R, opening: Opening) => Mode

/** Handled items and carbon copies are opened to be read. */
export const openingOf = (query: Query): Opening => ({ query, pending: query.handleType !== '已处理' && query.type !== 'detail' })

const isDraftPhase = (phase: string | undefined) => !phase || phase === 'start'
export const isDraft = (record: { flowStatus?: string }) => isDraftPhase(record.flowStatus)

type FieldsOf<R, Value> = { [K in keyof R]-?: R[K] extends Value ? K : never }[keyof R]

interface Rule<R> {
  /** Field with those who may edit the draft. */
  initiator?: FieldsOf<R, UserIds> | ((record: R) => UserIds)
  /** Field with those whose turn it is, or one for each phase. */
  handler?: FieldsOf<R, UserIds> | ((record: R) => UserIds)
  /** Where drafts are edited: here, or only on a PC, of which all are told or just the initiator. */
  drafts?: 'app' | 'pc' | 'pc, told to the initiator'
  /** Phases that only a PC can handle. */
  pcPhases?: readonly string[]
  phase?: FieldsOf<R, string | undefined>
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
export function modeBy<R extends { flowStatus?: string }>({
  initiator = 'createById' as never,
  handler = 'taskHandledById' as never,
  drafts = 'app',
  pcPhases = [],
  ends = ['over'],
  phase: phaseField = 'flowStatus' as never,
}: Rule<R> = {}): ModeRule<R> {
  const idsIn = (record: R, from: typeof handler) => (typeof from === 'function' ? from(record) : record[from]) as UserIds
  return (record, { pending }) => {
    const phase = record[phaseField] as string | undefined
    const isDraft = isDraftPhase(phase)
    if (isDraft && drafts === 'pc') return toPc()
    if (isDraft && pending && hasUserId(idsIn(record, initiator))) return drafts === 'app' ? 'edit' : toPc()
    if (phase === 'start' || (phase && ends.includes(phase)) || !pending || !hasUserId(idsIn(record, handler))) return 'detail'
    return phase && pcPhases.includes(phase) ? toPc() : 'handle'
  }
}
