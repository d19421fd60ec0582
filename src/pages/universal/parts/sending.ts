import type { Approval, Item } from './approval'
import type { Kind } from './kinds'

const kindFields = `
  certificateType certificateTypeCode certificateAdministratorName certificateAdministratorId estimatedPrice
  dataType dataTypeCode bidFile bidFileId bidType bidTypeCode amount sealCutType sealCutTypeCode sealDate
  changeType changeTypeCode changePersonName changePersonId changeDate
  equipmentName equipmentStyle subscribeAmount workHandover workHandoverId workHandoverRemark`
  .trim()
  .split(/\s+/) as (keyof Approval)[]

/** Another kind starts without the fields of the last, except those of an invoice or of documents: they took long to type. */
export const forgetKind = (approval: Approval) =>
  Object.assign(approval, Object.fromEntries(kindFields.map((field) => [field, null])), { businessFileList: [] })

export const readItem = (item: Item): Item =>
  item.equipmentName ? { ...item, name: item.equipmentName, number: item.equipmentCode, type: item.equipmentType } : { ...item }

/** What a submit says about the node that is being handled. Only who agrees has handled it. */
export function outcomeOf({ processNode, list }: Approval, { items, handling }: Kind, agrees: boolean) {
  const handedOut = agrees && processNode === 'handle' ? (list ?? []).filter(({ id }) => id) : []
  return {
    ...(items && {
      businessIds: handedOut.map(({ id }) => id),
      businessMap: items.label === '设备' ? Object.fromEntries(handedOut.map(({ id, backFlag }) => [id, backFlag])) : {},
      // When it comes back, which is said as it is handed out.
      ...(!agrees && processNode === 'handle' && { predictReturnDate: null }),
      // An application that has come back is handed out anew: it may ask for something else.
      ...((!processNode || processNode === 'start') && { [items.field]: [], predictReturnDate: null }),
    }),
    ...(!agrees && handling?.nodes.includes(processNode) && handling.blank),
  }
}
