import type { FileRecord, FlowFields } from '@/app'
import { assign } from '@/common/assign'
import { cal } from '@/common/cal'

/** Machines that are leased for an occasional job. */
export interface Lease extends FlowFields {
  materialSetSporadicMachineryId: string
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  companyId?: string
  companyName?: string
  orderNumber: string
  reasonsEmployment: string
  /** "1": on behalf of a team, which bears the cost. */
  supplierMaterialStatus: string
  supplierId: string
  supplierName: string
  createBy: string
  createTime: string
  fileInfoList: FileRecord[]
  purchasePlanCategoryInfoList: LeaseLine[]
  contractId?: string
  contractCode?: string
  contractName?: string
  processPhase?: string | number
  endStatus: string
}

export const noTeam = { supplierId: '', supplierName: '', contractId: '', contractCode: '', contractName: '' }

/** Names the team that bears the cost. It is charged to a contract, which another team doesn't have. */
export const leaseFor = (lease: Lease, { supplierId, supplierName }: Partial<Lease>) =>
  assign(lease, supplierId !== lease.supplierId && noTeam, { supplierId, supplierName })

/** So many machines of a type. */
export interface LeaseLine {
  id?: string
  name?: string
  machineryTypeCode?: string
  machineryQuantity?: number | null
  detailedPosition?: string
  machineryRentPlanStartTime?: string
  machineryRentPlanEndTime?: string
  payingUnit?: string
  payingUnitCode?: string
  machinerySupplierId?: string
  machinerySupplierName?: string
  machinerySupplierStatus?: string
  detailTotalTime?: number
  machineryRentQuantity?: number | null
  machineryRealRentQuantity?: number | null
}

/** What a lease is charged by: working hours of each unit, and how many units half a day, one and two days are. */
const units = [
  { label: '天', hours: 8, days: [0.5, 1, 2] },
  { label: '月', hours: 240, days: [0.02, 0.03, 0.07] },
  { label: '台班', hours: 8, days: [0.5, 1, 2] },
  { label: '小时', hours: 1, days: [4, 8, 16] },
]
export const payingUnits = units.map(({ label }, index) => ({ value: String(index), label }))
const unitOf = ({ payingUnitCode }: LeaseLine) => (payingUnitCode ? units[Number(payingUnitCode)] : undefined)

/** Usual quantities, one tap each. */
export const usualQuantities = (line: LeaseLine) =>
  ['半天', '1天', '2天'].flatMap((label, index) => {
    const quantity = unitOf(line)?.days[index]
    return quantity === undefined ? [] : [{ label, quantity }]
  })

type Hours = number | null | undefined
const quantityFor = (line: LeaseLine, hours: Hours) => {
  const unit = unitOf(line)
  return unit ? cal.getFloat(cal.accDiv(hours || 0, unit.hours)) : null
}

/** Charges a line by the hours that its machines have worked. A quantity that was typed stays until they make another one. */
export function charge(line: LeaseLine, hours: Hours) {
  if (!isChargedFor(line, hours)) line.machineryRealRentQuantity = quantityFor(line, hours)
  line.detailTotalTime = hours || 0
  line.machineryRentQuantity = quantityFor(line, hours)
}
export const isChargedFor = (line: LeaseLine, hours: Hours) => Number(line.machineryRentQuantity || 0) === Number(quantityFor(line, hours))
/** A lease that came back may have been charged already: a quantity of days says nothing in months. */
export function changeUnit(line: LeaseLine) {
  assign(line, { machineryRentQuantity: null, machineryRealRentQuantity: null })
  if (line.detailTotalTime) charge(line, line.detailTotalTime)
}

type Step = Pick<Lease, 'flowStatus' | 'processPhase'>
const phaseOf = ({ processPhase }: Step) => parseInt(String(processPhase), 10)
/** The site picks suppliers and records work; then the contract is named that the cost is deducted from. */
export const isRegistration = (step: Step) => phaseOf(step) === 1 && step.flowStatus === 'handle'
export const isDeduction = (step: Step) => phaseOf(step) === 2 && step.flowStatus === 'handle'
export const isDraft = ({ flowStatus }: Step) => !flowStatus || flowStatus === 'start'

/** Whether the lease has come to a phase, or is past it. */
export const hasReached = (step: Step, phase: 1 | 2) => phaseOf(step) > phase || (phaseOf(step) === phase && !isDraft(step))
