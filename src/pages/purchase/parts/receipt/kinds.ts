import { api } from '@/app'
import type { FlowFields } from '@/app'
import type { MaterialReceipt } from '@/store'

export interface Receipt extends MaterialReceipt, FlowFields {}

/** What differs between the receipts of bought and of rented material. */
export interface ReceiptKind {
  title: (isNew: boolean) => string
  detail: typeof api.materialReceive_delivery_getMaterialRvIntoStorage | typeof api.materialReceive_getMaterialRvIntoStorage
  /** The types of lines that have lists of their own. */
  lists: readonly { type: string; hint: string }[]
  formCode: (receipt: Receipt) => string
  /** Says how the supplier provides the material. */
  method: 'procurementMethod' | 'supplyMethodName'
  isRent: boolean
}

const purchaseCode = 'p_purchase_plan_category_info'

export const purchase: ReceiptKind = {
  title: () => '收料入库',
  detail: api.materialReceive_delivery_getMaterialRvIntoStorage,
  lists: [
    { type: '1', hint: '（直条钢筋）' },
    { type: '2', hint: '（盘卷钢筋）' },
    { type: '3', hint: '（混凝土）' },
    { type: '0', hint: '' },
  ],
  formCode: () => purchaseCode,
  method: 'procurementMethod',
  isRent: false,
}

export const rent: ReceiptKind = {
  title: (isNew) => (isNew ? '新增进场' : '进场管理'),
  detail: api.materialReceive_getMaterialRvIntoStorage,
  lists: [{ type: '0', hint: '' }],
  // Those of the first version went through the flow of purchases, and end there.
  formCode: ({ dataVersion }) => (String(dataVersion) === '0' ? purchaseCode : 'p_material_receive_rent'),
  method: 'supplyMethodName',
  isRent: true,
}
