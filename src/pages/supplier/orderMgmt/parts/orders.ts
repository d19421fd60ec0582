import type { SelectOption } from '@/app'
import type { RiskInfo } from '@/components/RiskTips/RiskTips.vue'

/** How a supplier's purchase and lease orders differ. */
export const kinds = {
  purchase: {
    title: '采购订单',
    code: '1',
    verb: '采购',
    detail: '/pages/supplier/orderMgmt/purchaseOrder/add',
  },
  lease: {
    title: '租赁订单',
    code: '2',
    verb: '租赁',
    detail: '/pages/supplier/orderMgmt/leaseOrder/add',
  },
} as const
export type Kind = (typeof kinds)[keyof typeof kinds]

/** The codes that the server sorts by; those of an order's own date differ from list to list. */
export const sortsBy = (date: string, oldest: string, newest: string): SelectOption[] => [
  { value: oldest, label: `按${date}正序` },
  { value: newest, label: `按${date}倒序` },
]

export const receiveStates = [
  { value: '0', label: '未完成', color: 'var(--danger)' },
  { value: '1', label: '部分完成', color: 'var(--warning)' },
  { value: '2', label: '已完成', color: 'var(--success)' },
] as const

export interface OrderLine {
  id: string
  name: string
  materialSpecification?: string
  materialModel?: string
  materialUnit?: string
  materialSetQuantity: number
  /** A line of state "1" has been delivered. */
  orderStatus: string
  orderStatusName: string
  materialSetBrand: string
  unitPrice: number
  taxTotalPrice: number
  totalPrice: number
  payingUnit: string
  payWay: string
  taxBill: string
  taxPoint: number
  tax: number
  alreadyDeliveryNumber: number
  unDeliveryNumber: number
  alreadyReceiveNumber: number
  refuseReceiveNumber: number
}

export interface Order {
  materialSetId: string
  orderNumber: string
  purchaseUnit: string
  purchaseUnitId: string
  engineeringId: string
  engineeringName: string
  transactor: string
  contractStatus?: string
  contractNo: string
  riskInfoList?: RiskInfo[] | null
  materialSetDate: string
  agreementDeliveryTime: string
  materialRentSetPlanStartDate?: string | null
  materialRentSetPlanEndDate?: string | null
  procurementMethod: string
  procurementMethodCode: string
  supplierId: string
  supplierName: string
  purchasePlanCategoryInfoList: OrderLine[]
}

export const canDeliver = ({ orderStatus }: Partial<OrderLine>) => String(orderStatus) !== '1'
/** A line in a state that the app doesn't know goes only when the user chooses it himself. */
export const isOpen = ({ orderStatus }: OrderLine) => String(orderStatus) === '0'

/** What a delivery note begins with: the order's head, and the lines that are to go. */
export function deliveryOf(order: Order, lines: readonly OrderLine[]) {
  const { purchaseUnit, purchaseUnitId, procurementMethod, procurementMethodCode, engineeringId, engineeringName, supplierId, supplierName } = order
  return {
    ...{ purchaseUnit, purchaseUnitId, procurementMethod, procurementMethodCode, engineeringId, engineeringName, supplierId, supplierName },
    deliveryManageDetailList: lines.map((line) => ({ ...line, flag: true, purchasePlanCategoryInfoId: line.id, purchaseUnitId })),
  }
}
