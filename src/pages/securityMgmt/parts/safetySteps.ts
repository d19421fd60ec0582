import type { CardStatus } from '@/form/flowTag'
import type { Outcome } from '@/components/NoticeLists/outcome'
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
interface Listed extends Pick<Outcome, 'flowStatus' | 'endStatus'> {
  /** 0 as long as it is only saved. */
  status?: string | number | null
}
/** How far a record is, as its card says it. */
export function statusOf({ status, flowStatus = '', endStatus = '' }: Listed) {
  const known = waitingFor(String(status) === '0' ? 'start' : flowStatus) ?? later[flowStatus === 'over' ? endStatus : flowStatus]
  return known ?? { text: '已审批', className: 'success' as const }
}
