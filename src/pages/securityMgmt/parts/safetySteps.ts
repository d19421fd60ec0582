import type { CardStatus } from '@/components/KCard/cardLayout'
import type { Outcome } from '@/components/NoticeLists/outcome'
import { waitingFor } from '@/form/inspection/steps'
import type { SafetyAcceptance } from './safetyAcceptance'

/** What was ordered or fined goes on in a flow of its own, once that is there. */
export function goesOn({ flowStatus = '', dataId, whetherRectification, punishmentAmount }: SafetyAcceptance) {
  if (!dataId) return false
  return flowStatus === 'over' ? whetherRectification !== '0' || Number(punishmentAmount) !== 0 : flowStatus === 'reply' || flowStatus === 'review'
}

const later: Readonly<Record<string, CardStatus>> = {
  reply: { text: '待整改', className: 'refuse' },
  review: { text: '待复核', className: 'refuse' },
  '2': { text: '已撤销', className: 'cancel' },
  '3': { text: '已拒绝', className: 'cancel' },
}
/** How far a record is, as its card says it. */
export function statusOf({ status, flowStatus = '', endStatus = '' }: Outcome) {
  const known = waitingFor(Number(status) === 0 ? 'start' : flowStatus) ?? later[flowStatus === 'over' ? endStatus : flowStatus]
  return known ?? { text: '已审批', className: 'success' as const }
}
