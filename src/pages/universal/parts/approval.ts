import type { FileRecord, FlowFields } from '@/app'

/** A certificate, a seal or a device that is handed out. */
export interface Item {
  id?: string
  name?: string
  number?: string
  type?: string
  // Of devices, which call the same otherwise.
  equipmentName?: string
  equipmentCode?: string
  equipmentType?: string
  equipmentStyle?: string
  /** "1" when the device has to come back. */
  backFlag?: string
}

export type TextField =
  | 'certificateType'
  | 'certificateTypeCode'
  | 'certificateAdministratorName'
  | 'certificateAdministratorId'
  | 'predictReturnDate'
  | 'returnDate'
  | 'workHandover'
  | 'workHandoverId'
  | 'workHandoverRemark'
  | 'dataType'
  | 'dataTypeCode'
  | 'bidFile'
  | 'bidFileId'
  | 'bidType'
  | 'bidTypeCode'
  | 'sealDate'
  | 'changeType'
  | 'changeTypeCode'
  | 'changePersonName'
  | 'changePersonId'
  | 'changeDate'
  | 'equipmentName'
  | 'equipmentStyle'
  | 'subscribeDate'
  | 'sealCutType'
  | 'sealCutTypeCode'
  | 'sealCutDate'
  | 'unitName'
  | 'invoiceTypeName'
  | 'invoiceTypeId'
  | 'addedTax'
  | 'addedTaxId'
  | 'addedMethod'
  | 'addedMethodId'
  | 'invoiceName'
  | 'identificationNumber'
  | 'bank'
  | 'accountOpeningAnAccount'
  | 'address'
  | 'invoiceNumber'
  | 'invoiceDate'
  | 'dataName'
  | 'dataDeptName'
  | 'dataDeptId'
  | 'dataDealByName'
  | 'dataDealById'
  | 'dealDate'
  | 'dealDateTime'
type AmountField = 'estimatedPrice' | 'amount' | 'subscribeAmount' | 'invoiceAmount'

/** A general approval of any kind. */
export interface Approval extends FlowFields, Record<TextField, string>, Record<AmountField, string | number> {
  id: string
  title: string
  type: string
  /** The kind, which is the flow code as well. */
  typeCode: string
  content: string
  files: FileRecord[]
  /** Where the flow stands: start, audit, handle, return, confirm, deptHandle or over. */
  processNode: string
  /** The initiator's posts: flows ask for them. */
  jobType: unknown
  unitCertificate?: Item[] | null
  unitSeal?: Item[] | null
  officeEquipmentInfos?: Item[] | null
  /** What the handler hands out. The server is told the ids. */
  list?: Item[] | null
  businessFileList: FileRecord[]
  dataFiles: FileRecord[]
  /** Somebody has been named to hand the documents over. */
  isAfterHandle?: boolean | string | null
  /** "1" when somebody is to hand documents over: the flow asks for it. */
  hasDealById?: string
}
