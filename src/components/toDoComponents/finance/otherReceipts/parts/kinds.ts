/*
 * Gives, by the code of a receipt's kind, its title and the rows that show it. Rows that several
 * kinds share are constants, and `other` builds the two lists that differ only in whether they
 * name a project and an amount. Everything here is plain data whose order is the order of the
 * rows, so a row put into a shared constant changes every list that uses it. `unknownKind` is for
 * a code that `kinds` has no entry for.
 */
import { contractRow, projectRow, type FileRecord, type FlowFields, type Row } from '@/app'
import { yesNo } from '../../../parts/yesNo'

/** Money that comes in outside the contracts with owners. */
export interface Receipt extends FlowFields {
  otherReceiptsInfoId: string
  type: string
  title: string
  typeName: string
  attributionName: string
  engineeringName: string
  assignDeptName: string
  payeeCompanyName: string
  supplierName: string
  /**
   * One field under different labels: 拟收款金额 for waste and for projects, 罚扣金额 for a team's penalty.
   * The group's own receipts have no row for it.
   */
  proposedCollectionAmount: number
  paymentUnit: string
  isRefund: string
  temporaryPaymentTypeName: string
  hasContract: string
  contractCode: string
  constructionTeamRewardPenaltyDeductionNumber: string
  architectureUnitName: string
  transactionTypeName: string
  createBy: string
  deptName: string
  createTime: string
  remark: string
  fileInfoList: FileRecord[]
  definedFileInfoList: { definedFileName: string; fileInfoList: FileRecord[] }[] | null

  // What has come in
  receivedAmount: number | null
  paymentDate: string
  receiptsStockId: string
  receiptsAccountName: string
  receiptsBankAccounts: string
  receiptsBank: string
  receiptsVoucherList: FileRecord[] | null
}

interface Kind {
  title: string
  rows: readonly Row<Receipt>[]
}

/**
 * Spread last into a row, so that its `empty` wins over one that a shared row such as `projectRow`
 * might bring along.
 */
const or = { empty: '/' } as const
const title = { label: '收款标题', field: 'title', ...or } as const
const payee = { label: '收款单位', field: 'payeeCompanyName', ...or } as const
const initiator = { label: '发起人', field: 'createBy' } as const
const date = { label: '发起日期', field: 'createTime', control: 'date' } as const
const remark = { label: '备注', field: 'remark' } as const
const files = { label: '附件列表', field: 'fileInfoList', control: 'files' } as const

/**
 * The project's rows go in after the payee and the amount's after the paying unit. Empty lists
 * leave no gap: `other([], [])` gives 12 rows, and with one of each it gives 14.
 */
const other = (project: readonly Row<Receipt>[], amount: readonly Row<Receipt>[]): readonly Row<Receipt>[] => [
  title,
  payee,
  ...project,
  { label: '付款单位', field: 'paymentUnit', ...or },
  ...amount,
  { label: '是否暂收待退', field: 'isRefund', text: ({ isRefund }) => yesNo(isRefund) },
  { label: '暂收款类型', field: 'temporaryPaymentTypeName', ...or },
  { label: '是否有合同', field: 'hasContract', text: ({ hasContract }) => yesNo(hasContract) },
  { ...contractRow, ...or },
  initiator,
  { label: '发起部门', field: 'deptName' },
  date,
  remark,
  files,
]

/** The kinds of receipt, by their code. */
export const kinds: Readonly<Record<string, Kind>> = {
  0: {
    title: '废品收入',
    rows: [
      title,
      { label: '收入归属', field: 'attributionName', ...or },
      { ...projectRow, label: '归属工程', ...or },
      { label: '归属项目部', field: 'assignDeptName', ...or },
      payee,
      { label: '收购商', field: 'supplierName', ...or },
      { label: '拟收款金额(元)', field: 'proposedCollectionAmount', money: true },
      initiator,
      date,
    ],
  },
  1: { title: '集团其他收款', rows: other([], []) },
  2: { title: '项目其他收款', rows: other([{ ...projectRow, ...or }], [{ label: '拟收款金额(元)', field: 'proposedCollectionAmount', ...or }]) },
  3: {
    title: '班组罚扣收款',
    rows: [
      title,
      { label: '收款类型', field: 'typeName', ...or },
      payee,
      { label: '罚扣编号', field: 'constructionTeamRewardPenaltyDeductionNumber', ...or },
      { ...projectRow, ...or },
      { ...contractRow, ...or },
      { label: '班组/分包单位', field: 'architectureUnitName', ...or },
      { label: '罚扣金额(元)', field: 'proposedCollectionAmount', money: true },
      { label: '交易方式', field: 'transactionTypeName', ...or },
      initiator,
      date,
      remark,
      files,
    ],
  },
}
/**
 * `kinds['4']` is undefined, and this is what can stand in for it. It uses only the shared rows,
 * none that belongs to a single kind.
 */
export const unknownKind: Kind = { title: '其他收款', rows: [title, payee, initiator, date, remark, files] }
