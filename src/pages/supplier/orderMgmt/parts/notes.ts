import type { FlowFields } from '@/app'
import { fullTime } from '@/common/time'
import type { OrderLine } from './orders'

/** An order's line on its way, with what goes this time. */
export interface NoteLine extends Partial<OrderLine> {
  purchasePlanCategoryInfoId: string
  name: string
  orderNumber?: string
  buildingBasement?: string
  detailedPosition?: string
  materialSetDate?: string
  agreementDeliveryTime?: string
  thisDeliveryNumber?: number | null
  supplierName?: string
  createBy?: string
  createById?: string
  createTime?: string
  /** All of it has gone: it can't be picked any more. */
  disabled?: boolean
}

/** What a supplier sends with one truck. */
export interface DeliveryNote extends FlowFields {
  deliveryManageId: string
  /** Given by the server when the note is submitted. */
  deliveryNo?: string
  receiptNo?: string
  purchaseUnit?: string
  /** Only known when the note was begun from an order. */
  purchaseUnitId?: string | null
  engineeringId?: string
  engineeringName?: string
  procurementMethodCode?: string
  procurementMethod?: string
  supplierName?: string
  licensePlateNumber?: string
  deliveryTime?: string
  /** "0" until it is submitted. */
  status?: string
  deliveryManageDetailList?: NoteLine[] | null
}

export const materialOf = ({ materialSpecification, materialModel, materialUnit }: Partial<OrderLine>) =>
  [materialSpecification, materialModel, materialUnit].map((part) => part || '/').join('，')

/** What the scanner of a building site reads. It knows the text to the byte. */
export const codesOf = (id: string) => ({
  qr: JSON.stringify({ url: '/pages/supplier/orderMgmt/deliveryMgmt/materialScan', params: { id } }),
  bar: `deId=${id}`,
})

/** Lines that are picked again stay as they are, with what was typed. */
export const withPicked = (before: readonly NoteLine[], picked: readonly NoteLine[]) =>
  picked.map((line) => before.find((other) => other.purchasePlanCategoryInfoId === line.purchasePlanCategoryInfoId) ?? line)

export function missingIn({ deliveryManageDetailList: lines }: DeliveryNote) {
  if (!lines?.length) return '请至少添加一条发货明细'
  if (lines.some(({ thisDeliveryNumber }) => !Number(thisDeliveryNumber))) return '请填写本次发货数量'
}

/** The server keeps who has written an order's line to itself, and the app its mark. */
export const bodyOf = (note: DeliveryNote) => ({
  ...note,
  deliveryTime: note.deliveryTime && fullTime(note.deliveryTime),
  deliveryManageDetailList: note.deliveryManageDetailList?.map(({ createBy, createById, createTime, disabled, ...line }) => line),
})
