import { flowTag } from '@/app'

type Tagged = Parameters<typeof flowTag>[0]

/** How far a record of the store is. */
export const stockTag = (record: Tagged) => flowTag(record, { start: '待提交', audit: '待审批' }, { '1': { text: '已归档', className: 'success' } })
