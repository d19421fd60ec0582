import type { FileRecord, FlowFields } from '@/app'

/** A payment to a supplier or a team against its contract, from the application until it is settled. */
export interface ContractPayment extends FlowFields {
  /** The flow code, where the server gives one. */
  businessTableName: string
  /** "1" for one that was applied for without funds being arranged. */
  paymentType: string
  /** A team's application has what is applied for in a record of its own. */
  teamPayApply?: { paymentType: string }
  processPhase: number | string | null
  engineeringName: string
  contractId: string
  contractCode: string
  contractName: string
  contractAmount: number
  payAccountName: string
  /** The supplier. */
  architectureUnitName: string
  /** The team. */
  architectureName: string
  /** What a team is paid for. */
  type: string
  applyUserName: string
  paymentDate: string
  applyDate: string
  remark: string
  /** When a supplier is to be paid. */
  requireDate: string
  /** When a team is to be paid. */
  payDate: string
  fileInfoList: FileRecord[] | null

  // What a team hands in
  periods: string
  wageFileInfo: FileRecord[] | null
  realNameCheckFileInfo: FileRecord[] | null
  finalStatementFileInfo: FileRecord[] | null
  clearanceCertificateFileInfo: FileRecord[] | null
  payWagesFileInfo: FileRecord[] | null
  receipt: FileRecord[] | null
  definedFileInfoList: FileGroup[] | null
}

interface FileGroup {
  definedFileName: string
  definedFileType: number | string
  fileInfoList: FileRecord[] | null
}

export const isArranged = (payment: ContractPayment) => (payment.teamPayApply ?? payment).paymentType !== '1'

/** Payments without an arrangement have a flow of their own. */
export const flowCodeOf = (payment: ContractPayment, usual: string) => payment.businessTableName || (isArranged(payment) ? usual : `${usual}_free`)

/** The papers that a team hands in, by the number that the server has for them. */
const papers = [
  { type: 3, label: '最终结算表', field: 'finalStatementFileInfo' },
  { type: 4, label: '结清证明', field: 'clearanceCertificateFileInfo' },
  { type: 5, label: '工人工资付款承诺书', field: 'payWagesFileInfo' },
  { type: 1, label: '工资表', field: 'wageFileInfo' },
  { type: 2, label: '实名制核对情况表', field: 'realNameCheckFileInfo' },
  { type: 7, label: '收据', field: 'receipt' },
  { type: 6, label: '其他', field: 'fileInfoList' },
] as const
const papersOf: Readonly<Record<string, readonly number[]>> = { 0: [7, 6], 1: [1, 2, 7, 6], 2: [3, 4, 5, 1, 7, 6] }

export const paperRows = papers.map(
  ({ type, label, field }) =>
    ({
      label,
      field,
      control: 'files',
      shown: (payment: ContractPayment) => (isArranged(payment) ? (papersOf[payment.periods] ?? []) : [1, 2]).includes(type),
    }) as const,
)

/** Papers that the company has named itself; all others have lists of their own. */
export const ownPapers = ({ definedFileInfoList }: ContractPayment) =>
  (definedFileInfoList ?? []).filter(({ definedFileType }) => Number(definedFileType) === 8)

/** The papers as the server takes them with an application. */
export function papersToSend(payment: ContractPayment): FileGroup[] {
  const types = papersOf[payment.periods]
  if (!types) return ownPapers(payment)
  return papers
    .filter(({ type }) => types.includes(type))
    .map(({ type, label, field }) => ({ definedFileName: label, definedFileType: type, fileInfoList: payment[field] }))
}
