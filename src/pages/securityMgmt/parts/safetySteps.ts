import { isOwnDraft } from '@/components/KList/isOwnDraft'
import type { Outcome } from '@/components/NoticeLists/outcome'
import type { CardStatus } from '@/form/flowTag'
import { isRectifying } from '@/form/inspection/phase'
import { waitingFor } from '@/form/inspection/steps'
import type { SafetyAcceptance } from './safetyAcceptance'

/** What was ordered or fined goes on in a flow of its own, once that is there. */
export const goesOn = (record: SafetyAcceptance) => Boolean(record.dataId) && isRectifying(record)

const later: Readonly<Record<string, CardStatus>> = {
  reply: { text: '待整改', className: 'refuse' },
  review: { text: '待复核', className: 'refuse' },
  '2': { text: '已撤销', className: 'cancel' },
  '3': { text: '已拒绝', className: 'cancel' },
}
type Listed = Pick<Outcome, 'status' | 'flowStatus' | 'endStatus'>

// The record's `status` doesn't tell: whoever saves on the way sets it back to that of a draft.
const isUnsent = ({ flowStatus }: Listed) => !flowStatus || ['0', 'start'].includes(flowStatus)

/** How far a record is, as its card says it. */
export function statusOf(row: Listed) {
  const { flowStatus = '', endStatus = '' } = row
  const known = waitingFor(isUnsent(row) ? 'start' : flowStatus) ?? later[flowStatus === 'over' ? endStatus : flowStatus]
  return known ?? { text: '已审批', className: 'success' as const }
}
/** Whether the user may still delete it. */
export const isRemovable = (row: Listed) => isUnsent(row) && isOwnDraft(row)
