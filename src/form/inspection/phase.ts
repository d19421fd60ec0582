/**
 * Where an inspection stands. Its own flow comes first; then whoever was named puts the problems right ("reply"),
 * and somebody looks at the result ("review"), which a few kinds then report.
 */
export type Phase = 'draft' | 'flow' | 'reply' | 'review' | 'report' | 'over'

/** Whether it has come to what has to be put right. */
export const isRectified = (phase: Phase) => phase !== 'draft' && phase !== 'flow'

interface Phased {
  flowStatus?: string | null
  /** Of the rectification. It begins when the inspection's own flow is over. */
  teamFlowStatus?: string | null
  /** How its own flow has ended: "2" withdrawn, "3" refused. */
  archive?: string | number | null
}

/** What was withdrawn or refused leads to nothing that has to be put right. */
export const isDropped = ({ flowStatus, archive }: Phased) => flowStatus === 'over' && ['2', '3'].includes(String(archive))

const rectification: Readonly<Record<string, Phase>> = { '': 'reply', start: 'reply', reply: 'reply', review: 'review', report: 'report' }

export function phaseOf(record: Phased): Phase {
  const { flowStatus, teamFlowStatus } = record
  if (!flowStatus || flowStatus === 'start') return 'draft'
  if (isDropped(record)) return 'over'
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
export function isRectifying({ whetherRectification, punishmentAmount, ...phased }: Outcome) {
  if (isDropped(phased) && !phased.teamFlowStatus) return false
  const { flowStatus } = phased
  // The server may leave both out, or send an amount as text.
  const isWithout = flowStatus === 'over' && (whetherRectification || '0') === '0' && !Number(punishmentAmount)
  return !isWithout && ['over', 'reply', 'review'].includes(flowStatus ?? '')
}
