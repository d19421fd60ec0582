import { hasUserId } from '@/common/records'
import type { Mode, UserIds } from '../modes'

/**
 * Where an inspection stands. Its own flow comes first; then whoever was named puts the problems right ("reply"),
 * and somebody looks at the result ("review"), which a few kinds then report.
 */
export type Phase = 'draft' | 'flow' | 'reply' | 'review' | 'report' | 'over'

interface Phased {
  flowStatus?: string | null
  /** Of the rectification. It begins when the inspection's own flow is over. */
  teamFlowStatus?: string | null
}

const rectification: Readonly<Record<string, Phase>> = { '': 'reply', start: 'reply', reply: 'reply', review: 'review', report: 'report' }

export function phaseOf({ flowStatus, teamFlowStatus }: Phased): Phase {
  if (!flowStatus || flowStatus === 'start') return 'draft'
  return flowStatus === 'over' ? (rectification[teamFlowStatus ?? ''] ?? 'over') : 'flow'
}

/** The same for kinds whose rectification begins only when the record says so, in its own status or in that of the rectification. */
export function phaseAsSaid({ flowStatus, teamFlowStatus }: Phased): Phase {
  if (!flowStatus || flowStatus === 'start') return 'draft'
  const said = flowStatus === 'over' ? teamFlowStatus : flowStatus
  if (said === 'reply' || said === 'review') return said
  if (flowStatus === 'report') return flowStatus
  return flowStatus === 'over' ? 'over' : 'flow'
}

interface Outcome extends Phased {
  whetherRectification?: string | null
  punishmentAmount?: number | string | null
}
/** The rectification has a flow of its own, which a finished inspection shows unless nothing came out of it. */
export function isRectifying({ flowStatus, whetherRectification, punishmentAmount }: Outcome) {
  // The server may leave both out, or send an amount as text.
  const isWithout = flowStatus === 'over' && (whetherRectification || '0') === '0' && !Number(punishmentAmount)
  return !isWithout && ['over', 'reply', 'review'].includes(flowStatus ?? '')
}

/** Whose turn it is in each phase. */
export type Turns = Partial<Record<Phase, UserIds>>

export function modeIn(phase: Phase, turns: Turns, pending: boolean): Mode {
  if (!pending || !hasUserId(turns[phase])) return 'detail'
  return phase === 'draft' ? 'edit' : 'handle'
}

interface Handled extends Phased {
  createById?: UserIds
  taskHandledById?: UserIds
  rectificationTeamId?: UserIds
}

/** The fields that name people in most kinds of inspections. */
export const usualTurns = ({ createById, taskHandledById, rectificationTeamId }: Handled): Turns => ({
  draft: createById,
  flow: taskHandledById,
  reply: rectificationTeamId,
  review: taskHandledById,
  report: taskHandledById,
})

/** How a problem shows its rectification: what isn't named isn't there. */
export interface Rectified {
  photos?: 'edit' | 'read'
  verdict?: 'edit' | 'read'
}

/** `handles`: it is the user's turn. */
export function rectifiedIn(phase: Phase, handles: boolean): Rectified {
  switch (phase) {
    case 'reply':
      // What has failed a review is sent back with its photos.
      return { photos: handles ? 'edit' : 'read' }
    case 'review':
      return { photos: 'read', verdict: handles ? 'edit' : 'read' }
    case 'report':
    case 'over':
      return { photos: 'read', verdict: 'read' }
    default:
      return {}
  }
}
