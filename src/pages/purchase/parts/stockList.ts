import { cardLayout, flowTag, store } from '@/app'

type Tagged = Parameters<typeof flowTag>[0]

/** How far a record of the store is. */
export const stockTag = (record: Tagged) => flowTag(record, { start: '待提交', audit: '待审批' }, { '1': { text: '已归档', className: 'success' } })

/** An application for material out of the store, as its list has it. */
export interface Applied extends Tagged {
  inventoryPickingApplyId: string
  inventoryReturnBorrowId: string
  procurementReason: string
  submitTime: string
}
export const appliedLayout = (title: string) =>
  cardLayout<Applied>({
    header: { textFun: () => title, icon: true },
    content: { list: [{ valueProp: 'procurementReason' }] },
    footer: { textProp: 'submitTime', textFun: stockTag },
  })
export const appliedHere = () => ({ isFilter: '1', userId: store.user.userId, engineeringId: store.engineerInfo.engineeringId })
