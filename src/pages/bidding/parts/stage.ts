import type { CardStatus } from '@/form/flowTag'
import { flowTag } from '@/form/flowTag'
import type { Supplier } from './supplier'

const ready = (text: string): CardStatus => ({ text, className: 'ready' })

/** How far a supplier has come, as its card says it. */
export function stageOf(supplier: Partial<Supplier>): CardStatus | undefined {
  const { status, flowStatus, endStatus, inspectResult, inspectionStatus, supplierInspectionFlowStatus: inspection } = supplier
  const isWaiting = status === '1' && flowStatus === 'start'
  if (status === '0') return ready('待提交')
  if (isWaiting && (!inspectionStatus || inspectionStatus === '0' || inspection === 'start')) return ready('待考察')
  if (status === '1' && inspection === 'countersign') return ready('待会签')
  if (inspection === 'audit') return ready('待审批')
  if (flowStatus === 'start' && inspection === 'over') return ready('待登记')
  if (flowStatus === 'supplierStorage' && inspectResult === '1') return ready('待入库')
  return flowTag({ flowStatus: 'over', endStatus })
}

/** Also one whose inspection nobody has submitted yet. */
export const canInspect = (supplier: Partial<Supplier>) => stageOf(supplier)?.text === '待考察'

/** Where a tap on a supplier leads: to the inspection that it is in, or to its own form. */
export function pageOf({ status, flowStatus, supplierId, supplierInspectionId, supplierInspectionFlowStatus: inspection }: Partial<Supplier>) {
  const isWaiting = status === '1' && flowStatus === 'start'
  if (isWaiting && supplierInspectionId && inspection && inspection !== 'over')
    return { route: '/pages/bidding/explore', query: { id: supplierInspectionId, type: 'handle' } } as const
  return { route: '/pages/bidding/add', query: { id: supplierId, type: isWaiting && !supplierInspectionId ? 'detail' : 'handle' } } as const
}
