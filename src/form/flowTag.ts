/** A coloured word about a record's progress, for its card. */
export interface CardStatus {
  text: string
  className?: 'ready' | 'success' | 'refuse' | 'cancel'
}

interface FlowRow {
  flowStatus?: string | number | null
  endStatus?: string | null
}

const phases: Readonly<Record<string, string>> = { start: '待修改', audit: '待审核', handle: '待办理', confirm: '待确认' }
const ends: Readonly<Record<string, CardStatus>> = {
  '1': { text: '审批通过', className: 'success' },
  '2': { text: '已撤销', className: 'cancel' },
  '3': { text: '已拒绝', className: 'refuse' },
}

export const inRed = (text: string): CardStatus => ({ text, className: 'refuse' })

/** How far a record is, as its card says it. Lists with phases or ends of their own name them; a phase is orange, or `inRed`. */
export function flowTag(
  { flowStatus, endStatus }: FlowRow,
  own: Readonly<Record<string, string | CardStatus>> = {},
  ownEnds: Readonly<Record<string, CardStatus>> = {},
): CardStatus | undefined {
  if (flowStatus === 'over') return { ...ends, ...ownEnds }[endStatus ?? '']
  const phase = { ...phases, ...own }[String(flowStatus ?? '')]
  return typeof phase === 'object' ? phase : phase ? { text: phase, className: 'ready' } : undefined
}
