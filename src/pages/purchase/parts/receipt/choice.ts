import { assign } from '@/common/assign'
import type { MaterialReceipt } from '@/store'
import type { ChosenLine } from './SelectReceipt.vue'

const methods: Record<string, string> = { 1: '采购', 2: '租赁', 3: '调拨' }
const numbers = (lines: readonly ChosenLine[], field: 'orderNumber' | 'deliveryNo') => [...new Set(lines.map((line) => line[field]).filter(Boolean))].join(',')

/** Makes a receipt one for these deliveries, which have one supplier. Its lines are still to be asked for. */
export function takeChoice(receipt: MaterialReceipt, lines: readonly ChosenLine[]) {
  const [first] = lines
  const isOfTruck = ({ deliveryManageDetailId: id }: ChosenLine) => receipt.deliveryManageDetailList?.some((each) => each.deliveryManageDetailId === id)
  // The code of a scanned truck would lead here still, and 开始收料 would put its lines in place of these.
  if (!lines.every(isOfTruck)) {
    assign(receipt, { isScan: undefined, deliveryManageId: undefined, deliveryManageDetailList: [], licensePlateNumber: undefined, receiptNo: undefined })
  }
  const deliveryNos = numbers(lines, 'deliveryNo')
  const { procurementMethodCode = '', supplyMethodCode, supplyMethodName } = first ?? {}
  // Material from another project has no supplier.
  const { supplierId, supplierName } = procurementMethodCode === '3' ? { supplierId: null, supplierName: null } : (first ?? {})
  assign(receipt, {
    detailIdDtoList: lines.map(({ deliveryManageDetailId, purchasePlanCategoryInfoId }) => ({ deliveryManageDetailId, purchasePlanCategoryInfoId })),
    orderNumbers: numbers(lines, 'orderNumber'),
    deliveryNos,
    hasDeliveryNos: first && (deliveryNos ? '1' : '0'),
    procurementMethodCode,
    procurementMethod: methods[procurementMethodCode] ?? '',
    supplyMethodCode,
    supplyMethodName,
    supplierId,
    supplierName,
    // The phone number of whoever supplied the former lines.
    ...(receipt.supplierId !== supplierId && { supplierContact: null }),
    materialRvIntoStorageList: [],
    refusedMaterialRvIntoStorageList: [],
  })
}
