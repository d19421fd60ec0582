/*
 * Describes the form of a declaration as rows of data: which field a row shows, when it is
 * visible, who may edit it, and what text stands in for a value that is still awaited. One set
 * serves whoever starts a declaration, another those who go on with it, and two more cover
 * confirming the work and preparing the amounts. Their conditions look at the declaration's
 * progress and at the mode of the place, so one set can serve several steps. Whether the user is
 * an employee decides which paper rows are used, and a user without loaded details counts as from
 * outside.
 */
import { agrees, assign, contractRow, openContract, projectRow, store, yesNoList, type Row } from '@/app'
import type { RowPlace } from '@/form/rows'
import { hasConfirmation, isDraft, isPrepared, isPreparing, type Declaration, type Kind } from './declaration'

type Condition = (declaration: Declaration, place: RowPlace) => boolean

/** People from outside confirm on paper, and see what is prepared once it is approved. */
export const isEmployee = () => store.user.userInfo?.person?.attributionStatus === '1'

const supplementRow: Row<Declaration> = {
  label: '补充合同编号',
  field: 'supplementalContractCode',
  shown: ({ supplementalContractCode }) => Boolean(supplementalContractCode),
}

/** What whoever starts a declaration says. */
export const startRows = (kind: Kind, pickContract: (declaration: Declaration) => unknown): Row<Declaration>[] => [
  {
    label: '申报类型',
    field: 'declareTypeCode',
    name: 'declareTypeName',
    control: 'select',
    options: [
      { value: '0', label: '预付款' },
      { value: '1', label: '进度款' },
    ],
    required: true,
    shown: kind.isPayment,
    // Changing the type can take the period off the form, so the dates and the confirmer are
    // cleared instead of staying behind unseen. Switching back therefore starts with empty fields.
    change: (declaration) =>
      assign(declaration, {
        ...{ startDate: '', endDate: '' },
        ...{ progressConfirmationBy: '', progressConfirmationById: '', requirementConfirmationCompleteDate: '' },
      }),
  },
  { label: '合同编号', field: 'contractCode', control: 'pick', pick: pickContract, required: true },
  supplementRow,
  { label: '乙方签约代表', field: 'secondPartySubjectName', placeholder: '系统自动带出' },
  { label: '期数', field: 'phase', text: ({ year, month, phase }) => `${year}年${month}月${phase || '自动算'}期`, shown: kind.isPayment },
  {
    label: '进度款起止日期',
    field: 'startDate',
    end: 'endDate',
    control: 'period',
    required: true,
    shown: (declaration) => kind.isPayment && hasConfirmation(declaration, kind),
  },
]

/** What a declaration is about, to those who go on with it. */
export function aboutRows(kind: Kind): Row<Declaration>[] {
  const { texts, isPayment } = kind
  const isWork: Condition = (declaration) => isPayment && hasConfirmation(declaration, kind)
  // These rows describe a finished confirmation, so they wait for progressConfirmationTime and
  // stay hidden where the declaration has no confirmation at all.
  const isConfirmed: Condition = (declaration) => Boolean(declaration.progressConfirmationTime) && hasConfirmation(declaration, kind)
  return [
    { label: '申报类型', field: 'declareTypeName', shown: isPayment },
    projectRow,
    { label: '班组名称', field: 'supplierName' },
    { ...contractRow, tap: openContract },
    supplementRow,
    { label: '乙方签约代表', field: 'secondPartySubjectName' },
    { label: '期数', field: 'phase', text: ({ selectDate, phase }) => `${selectDate ?? ''} ${phase ?? ''}期`, shown: isPayment },
    { label: '进度款起止日期', field: 'startDate', text: ({ startDate, endDate }) => `${startDate ?? ''}~${endDate ?? ''}`, shown: isWork },
    { label: texts.confirmer, field: 'progressConfirmationBy', shown: isConfirmed },
    { label: texts.confirmBy, field: 'requirementConfirmationCompleteDate', shown: isConfirmed },
    { label: '实际确认完成日期', field: isPayment ? 'progressConfirmationTime' : 'progressConfirmationDate', shown: isConfirmed },
    { label: texts.proof, field: 'scheduleFiles', control: 'photos', shown: isConfirmed },
  ]
}

/** Who confirms the work until when, and then that it is done. */
export function confirmationRows({ texts }: Kind): Row<Declaration>[] {
  // The test is on progressConfirmationTime, not on the progressConfirmationDate that is filled in
  // here. Otherwise the field would lock as soon as a date was picked.
  const isConfirming: Condition = ({ progressConfirmationTime }, { mode }) => mode === 'confirm' && !progressConfirmationTime && isEmployee()
  // Anyone but the confirmer sees the waiting text at node 1. The confirmer is left out because
  // that user needs the input itself.
  const isAwaited: Condition = (declaration, place) =>
    declaration.processNode === '1' && !declaration.progressConfirmationDate && !isConfirming(declaration, place)
  const awaited = '进度确认中'
  const isSent: Condition = (declaration) => !isDraft(declaration)
  return [
    { label: texts.confirmer, field: 'progressConfirmationBy', id: 'progressConfirmationById', control: 'people', required: true },
    { label: texts.confirmBy, field: 'requirementConfirmationCompleteDate', control: 'date', required: true },
    {
      label: '实际确认完成日期',
      field: 'progressConfirmationDate',
      control: 'date',
      required: 'always',
      editable: isConfirming,
      // Text and look ask the same condition, so the waiting text and its red colour come and go
      // together.
      text: (...about) => (isAwaited(...about) ? awaited : undefined),
      look: (...about) => (isAwaited(...about) ? 'red' : undefined),
      shown: isSent,
    },
    {
      label: texts.proof,
      field: 'scheduleFiles',
      control: 'photos',
      stamp: '',
      required: 'always',
      editable: isConfirming,
      // Two rows share scheduleFiles: this one holds the photos, the next one just the waiting
      // text. isAwaited decides between them, so they never appear together.
      shown: (...about) => isSent(...about) && !isAwaited(...about),
    },
    { label: texts.proof, field: 'scheduleFiles', text: () => awaited, look: 'red', required: 'always', shown: isAwaited },
  ]
}

/** Who prepares the amounts until when, and then the papers that belong to them. */
export const preparationRows = (kind: Kind): Row<Declaration>[] => [
  { label: '编制人', field: 'preparedBy', id: 'preparedById', control: 'people', required: true },
  { label: '计划编制完成日期', field: 'preparedCompleteDate', control: 'date', required: true },
  ...(isEmployee() ? paperRows(kind) : approvedPaperRows),
]

/**
 * confirmationRows has a constant of the same name with another text, which hides this one there.
 */
const awaited = '审批中'

function paperRows({ isPayment }: Kind): Row<Declaration>[] {
  const isPreparer: Condition = (_, { mode }) => mode === 'prepare'
  // The preparer gets inputs while everyone else reads that the papers are awaited, so both
  // conditions must keep excluding each other.
  const isAwaited: Condition = (declaration, place) => isPreparing(declaration) && !isPreparer(declaration, place)
  const shown: Condition = (declaration) => isPreparing(declaration) || isPrepared(declaration)
  // Shared by the two file rows that belong to each preparation, so that they appear and can be
  // edited together. The seal file further down has rules of its own.
  const papers = { control: 'files', required: isPayment || 'always', editable: isPreparer, shown } as const
  const needsSeal: Condition = ({ isSupplierOutputSeal }) => isSupplierOutputSeal === '1'
  return [
    {
      label: '实际编制完成日期',
      field: 'preparedDate',
      control: 'date',
      required: true,
      editable: isPreparer,
      text: (...about) => (isAwaited(...about) ? awaited : undefined),
      look: (...about) => (isAwaited(...about) ? 'red' : undefined),
      shown: (declaration) => !isDraft(declaration),
    },
    { label: '产值明细', field: 'outputValueFileInfoList', ...papers },
    {
      label: '是否需要后补“产值盖章文件”',
      field: 'isSupplierOutputSeal',
      control: 'select',
      options: yesNoList,
      empty: '/',
      required: true,
      editable: isPreparer,
      shown,
      // The person responsible is shown for the answer '1' alone. Clearing both id and name keeps
      // a former choice from lingering in a hidden row.
      change: (declaration) => assign(declaration, { leaderId: '', leaderName: '' }),
    },
    {
      label: '后补责任人',
      field: 'leaderName',
      id: 'leaderId',
      control: 'people',
      required: true,
      editable: isPreparer,
      shown: (...about) => shown(...about) && needsSeal(...about),
    },
    {
      label: '产值盖章文件',
      field: 'outputSealFileList',
      control: 'files',
      // This file may come later than the other papers, so it is open in each mode except detail
      // until afterOutputSeal is set.
      editable: ({ afterOutputSeal }, { mode }) => mode !== 'detail' && !afterOutputSeal,
      // The file is demanded just when someone agrees at node 6. Other actions, and approvals at
      // other nodes, go through without it.
      required: ({ processNode }, { mode, action }) => mode === 'approve' && processNode === '6' && agrees(action) && 'always',
      // The preparer does not see this row, and others see it once afterPrepared is set; about[0]
      // is the declaration.
      shown: (...about) => needsSeal(...about) && !isPreparer(...about) && Boolean(about[0].afterPrepared),
    },
    { label: '奖罚扣代结清证明', field: 'rewardPenaltyDeductionProveList', ...papers },
  ]
}

/**
 * What people from outside see. Each file field becomes a pair of rows, a red waiting text during
 * preparation and the files after it. preparationRows uses this constant from further up, which
 * works as long as it is not called before the module has loaded.
 */
const approvedPaperRows: Row<Declaration>[] = [
  {
    label: '实际编制完成日期',
    field: 'preparedDate',
    // The waiting text stands until isPrepared holds, but red is kept for the preparation itself.
    // A declaration that is sent but not yet being prepared has the text without the colour.
    text: (declaration) => (isPrepared(declaration) ? undefined : awaited),
    look: (declaration) => (isPreparing(declaration) ? 'red' : undefined),
    shown: (declaration) => !isDraft(declaration),
  },
  ...(
    [
      { label: '产值明细', field: 'outputValueFileInfoList' },
      { label: '奖罚扣代结清证明', field: 'rewardPenaltyDeductionProveList' },
    ] as const
  ).flatMap((row): Row<Declaration>[] => [
    { ...row, text: () => awaited, look: 'red', shown: isPreparing },
    { ...row, control: 'files', shown: isPrepared },
  ]),
]
