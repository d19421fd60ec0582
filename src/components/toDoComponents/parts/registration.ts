/*
 * Describes how the registration of a signed contract is shown, as lists of rows for its sections
 * and tables. The kind of the contract is boiled down to Terms, which a tier supplies through
 * termsOf; the row functions take these Terms and choose labels, order and visibility by them.
 * What depends on the single record is left to functions within the rows, which get the record,
 * and in some tables the whole registration as form. Nothing here loads, sends or changes data.
 */
import type { FileRecord, FlowFields, Row } from '@/app'
import type { RecordFormOptions } from '@/form/recordForm'
import type { AskedAccount } from './accounts'
import { isEstimate, isUnion, sideOf, type Parties } from './contract'

/** What a signed contract is registered with. Nearly all of it is only read. */
export interface Registration extends FlowFields {
  contractRegistrationId: string
  contractManagementId: string
  contractTypeId: string
  draftId: string | string[]
  draftName: string
  currentUserId: string | string[]
  createTime: string
  signingSite: string
  signingDate: string
  signingNumber: number
  valuationCode: string
  valuationName: string
  /**
   * A key of machines, '0' to '3'. With '0' the table of leased machines also takes the wording
   * and the extra columns for cranes.
   */
  mechanicalType: string
  remark: string
  fileInfoList: FileRecord[]
  nodeList: unknown[]
  contractManagement: RegisteredContract
  /**
   * May be missing or filled in just partly, which is why the texts that build sentences from it
   * fall back to an empty object.
   */
  registrationUndertake?: Partial<Undertaking>
  /** Kinds without terms about money may have none. */
  registrationPayment?: Payment | null
  registrationBilling?: Billing | null
  registrationMechanicalList?: Machine[]
  mechanicalTaxList?: Machine[]
  /**
   * The totals stand once beside the list, not in its entries; equipmentRows reads them from here
   * for each machine.
   */
  registrationEquipmentDto?: { registrationEquipmentList?: Equipment[]; totalHasTax?: number; totalExcludingTax?: number; tax?: number }
  registrationPumpList?: Pump[]
  registrationNodeList?: Milestone[]
  registrationCostList?: Cost[]
}

export interface RegisteredContract extends Parties {
  projectName: string
  projectCode: string
  contractName: string
  contractCode: string
  contractTypeId: string
  contractTypeName: string
  contractScope: string

  // Of the group
  contractGroupId?: string
  contractGroupName?: string
  contractTypeParentName?: string
  contractClassify?: string
  /**
   * This and the next two amounts are shown only for contracts that isUnion accepts.
   */
  winningBidPrice?: number
  unionContractAccumulativeAmount?: number
  unionContractAccumulativeUnAmount?: number

  // Of second-tier projects
  minProfitRate?: number
}

interface Undertaking {
  contractProject: string
  contractAmount: number
  contractLimit: number
  contractStartDate: string
  contractEndDate: string
  /**
   * Comes as text or number, so it is turned into text before it is compared with '0'.
   */
  advancePayment: string | number
  advancePaymentPercentage?: number
  advancePaymentMoney?: number
  projectLeaderSubsidy?: number
  projectTechnicalLeaderSubsidy?: number
  fullTimeSafetyOfficerSubsidy?: number
  eightSubsidy?: number
  otherSubsidy?: number
  travelExpensesReimbursementStandard?: number
}

interface Payment {
  qualityMonth?: number
  /**
   * Read only where the Terms name no unit of their own.
   */
  qualityUnit?: string
  /**
   * '0' is paid by month, '1' by milestone and '2' all at once; moneyRows doesn't tell '1' and '2'
   * apart when the group is paid.
   */
  methodPayment: string
  intervalDay?: number
  paymentProportion?: number
  settlementProportion?: number
  qualityPaymentProportion?: number
  qualityPaymentEndDate?: string
  contact?: string
  contactPhone?: string
  receivingUnit?: string
  openingBank?: string
  bankAccount?: string
}

interface Billing {
  /**
   * With '03' nothing but the name of the invoice type is shown.
   */
  invoiceTypeId: string
  invoiceTypeName: string
  rateName: string
  levyMethodName: string
  invoiceName?: string
  taxpayerIdentification?: string
  address?: string
  openingBank?: string
  bankAccount?: string
}

interface Machine {
  equipmentModel: string
  projectLimit: number
  appearance: number
  driverNumber: number
  driverAppearance: number
  /**
   * The two leader fields are shown for cranes only.
   */
  leaderNumber?: number
  leaderAppearance?: number
  rent: number
  rentCount: number
  subtotal: number
}

interface Equipment {
  equipmentName: string
  equipmentSpecification: string
  equipmentUnit: string
  equipmentNumber: number
  rentName: string
  unitPrice: number
  totalPrice: number
}

interface Pump {
  pumpMode: string
  fourPrice?: number
  eightPrice?: number
  /**
   * The price per m³. amountTwo is the least volume charged per hour, amountThre the volume below
   * which the shift is charged instead, and amountFour the volume from which it goes by m³.
   */
  amountOne?: number
  amountTwo?: number
  amountThre?: number
  amountFour?: number
}

interface Milestone {
  nodeName: string
  commencementDate: string
  completionDate: string
  structureCappingDate: string
  acceptanceDate: string
}

interface Cost {
  suppliesName: string
  specifications: string
  measuringUnit: string
  suppliesNumber: number
  tax: number
  unitPriceTax: number
  unitPrice: number
  totalPriceTax: number
  totalPrice: number
}

/** What the kind of a contract decides about its registration. */
export interface Terms {
  /** What is agreed on: works, a thing that is sold or lent, a service, or what projects need besides. */
  about: 'works' | 'subject' | 'service' | 'other'
  /**
   * Changes the labels of the start and end dates, and for works also brings in the row that names
   * the machine.
   */
  isLease?: boolean
  /** The list that belongs to the kind. */
  list?: 'lease' | 'milestones' | 'costs'
  /** Whether the group is paid or pays. Kinds without either have no terms about money. */
  money?: 'receipt' | 'payment'
  /** Who names the account that is paid to. */
  payee: '甲方' | '乙方'
  /** Stands before whom the invoice is made out to. */
  billed?: '甲方'
  /** Progress is declared monthly, however it is paid. */
  isMonthly?: boolean
  /** The group is guaranteed a profit. */
  isGrade?: boolean
  /** What the quality period is counted in, when the record doesn't say. */
  qualityUnit?: '年' | '月'
  /** Sentences leave out what is 0, too. */
  leavesOutZero?: boolean
}

/** What the registrations of a tier say differently. */
export interface RegistrationTier extends Pick<RecordFormOptions<Registration>, 'title' | 'load' | 'send'> {
  formCode: string
  /** Of the contract itself. */
  head: readonly Row<RegisteredContract>[]
  /**
   * Its result is what the row functions below take, so a new kind of contract needs its Terms
   * settled here before its rows come out right.
   */
  termsOf: (registration: Registration) => Terms
  accountsOf: (registration: Registration) => AskedAccount[]
  openContract: (record: { contractId?: string }) => unknown
  /** The handler may add attachments, and take them out. */
  changesFiles?: boolean
}

/**
 * The keys are texts at run time, so a mechanicalType of '1' finds 人货梯. A code that isn't listed
 * gives an empty text.
 */
const machines: Record<string, string> = { 0: '塔吊', 1: '人货梯', 2: '工程机械设备', 3: '砼输送泵车' }
const machineOf = ({ mechanicalType }: Registration) => machines[mechanicalType] ?? ''

/** A value within a sentence, with its unit; a blank where there is none. */
const said = (value: string | number | null | undefined, { leavesOutZero }: Terms, before = '', after = '') =>
  (value ?? '') === '' || (leavesOutZero && value === 0) ? ' ' : `${before}${value}${after}`

/**
 * Lets the check on the contract be used directly as the shown of a row about the registration.
 */
const isJoint = ({ contractManagement }: Registration) => isUnion(contractManagement)

/**
 * Of the Terms only isGrade matters here, for the guaranteed profit. The other conditions look at
 * the contract itself when the row is shown.
 */
export const signingRows = ({ isGrade }: Terms): Row<Registration>[] => [
  { label: '签订地点', field: 'signingSite' },
  {
    label: '合同类型',
    field: 'contractManagement.contractTypeName',
    // Leaves out the levels that are missing, so a group A and a type B without a parent give A/B
    // and not A//B.
    text: ({ contractManagement: of }) => [of.contractGroupName, of.contractTypeParentName, of.contractTypeName].filter(Boolean).join('/'),
  },
  { label: '签订日期', field: 'signingDate' },
  { label: '签订份数', field: 'signingNumber' },
  { label: '承包项目', field: 'contractManagement.contractScope' },
  { label: '中标价(元)', field: 'contractManagement.winningBidPrice', money: true, shown: isJoint },
  { label: '累计已签约合同价(元)', field: 'contractManagement.unionContractAccumulativeAmount', money: true, shown: isJoint },
  { label: '剩余未签约合同价(元)', field: 'contractManagement.unionContractAccumulativeUnAmount', money: true, shown: isJoint },
  { label: '甲方名称', field: 'contractManagement.firstPartyName' },
  { label: '甲方签约代表', field: 'contractManagement.firstPartySubjectName' },
  { label: '甲方联系电话', field: 'contractManagement.firstPartyPhone' },
  { label: '乙方名称', field: 'contractManagement.secondPartyName' },
  { label: '乙方签约代表', field: 'contractManagement.secondPartySubjectName' },
  { label: '乙方联系电话', field: 'contractManagement.secondPartyPhone' },
  { label: '登记人', field: 'draftName' },
  { label: '登记日期', field: 'createTime', control: 'date' },
  {
    label: '合同分类',
    field: 'contractManagement.contractClassify',
    text: ({ contractManagement }) => sideOf(contractManagement),
    // Only four kinds have a side to tell: those ending in TYPE_03 or TYPE_06 in group 01, and in
    // PROJECT_06 or PROJECT_08 in group 02. The group has to fit as well: TYPE_03 in group 02
    // stays hidden. Both ids are taken from the contract, not from the registration's own
    // contractTypeId.
    shown: ({ contractManagement: { contractGroupId: group, contractTypeId: kind } }) =>
      (group === '01' && /TYPE_0[36]$/.test(kind)) || (group === '02' && /PROJECT_0[68]$/.test(kind)),
  },
  { label: '保底利润', field: 'contractManagement.minProfitRate', shown: Boolean(isGrade) },
  { label: '备注', field: 'remark' },
]

/**
 * Wording by Terms.about. A new value there needs an entry here, as undertakingTitle and
 * undertakingRows look it up without a fallback.
 */
const undertaking = {
  works: { title: '承包信息', scope: '承包范围', start: '合同开工日期', end: '合同完工日期' },
  subject: { title: '主体信息', scope: '合同范围', start: '合同开始日期', end: '合同结束日期' },
  service: { title: '服务信息', scope: '服务范围', start: '合同开始日期', end: '合同结束日期' },
  other: { title: '承包信息', scope: '合同范围', start: '合同开始日期', end: '合同结束日期' },
}
export const undertakingTitle = ({ about }: Terms) => undertaking[about].title

/**
 * Works and the other kinds show much the same facts in another order. Works begin with the amount
 * and the duration and name the valuation after the dates; the others name the valuation first and
 * have no duration.
 */
export function undertakingRows(terms: Terms): Row<Registration>[] {
  const words = undertaking[terms.about]
  const isWorks = terms.about === 'works'
  // Placed twice in the list below: at the front for kinds other than works, and after the dates
  // with a shown that is true for works only. So it appears once in either case.
  const valuation: Row<Registration> = { label: '计价方式', field: 'valuationName' }
  const amount: Row<Registration> = {
    // A joint contract with an estimated price reads 本单位合同预估总价(元), one that is neither reads
    // 合同总价(元).
    label: (registration) => `${isJoint(registration) ? '本单位' : ''}合同${isEstimate(registration) ? '预估' : ''}总价(元)`,
    field: 'registrationUndertake.contractAmount',
    money: true,
  }
  return [
    { label: words.scope, field: 'registrationUndertake.contractProject' },
    ...(isWorks ? [amount, { label: '合同总工期(天)', field: 'registrationUndertake.contractLimit' } as const] : [valuation, amount]),
    { label: terms.isLease ? '租赁开始日期' : words.start, field: 'registrationUndertake.contractStartDate' },
    { label: terms.isLease ? '租赁期满日期' : words.end, field: 'registrationUndertake.contractEndDate' },
    { ...valuation, shown: isWorks },
    {
      label: terms.qualityUnit ? `质保期(${terms.qualityUnit})` : '质保期',
      field: 'registrationPayment.qualityMonth',
      // The unit stands either in the label or in the value. With 年 in the Terms, 2 is shown as 2
      // under 质保期(年); without it, the record's own unit follows, as in 2月. A missing payment gives
      // an empty text.
      text: ({ registrationPayment: of }) => `${of?.qualityMonth ?? ''}${terms.qualityUnit ? '' : (of?.qualityUnit ?? '')}`,
      shown: isWorks,
    },
    { label: '费用信息', field: 'mechanicalType', text: machineOf, shown: isWorks && Boolean(terms.isLease) },
    {
      label: '技术人员补贴标准',
      field: 'registrationUndertake.projectLeaderSubsidy',
      text({ registrationUndertake: of = {} }) {
        // The names on the left go by position, so the order of the fields has to stay the same as
        // theirs.
        const [leader, technician, safety, eight, other] = [
          ...[of.projectLeaderSubsidy, of.projectTechnicalLeaderSubsidy, of.fullTimeSafetyOfficerSubsidy, of.eightSubsidy, of.otherSubsidy],
        ].map((value) => said(value, terms))
        // A subsidy that is missing leaves a space before its unit, so the sentence stays whole. A
        // 0 is written out unless the Terms have leavesOutZero.
        return `按项目负责人${leader}元/月，项目技术负责人为${technician}元/月，专职安全员为${safety}元/月，八大员为${eight}元/月，其他为${other}元/月计算`
      },
      shown: Boolean(terms.isGrade),
    },
    {
      label: '差旅费报销标准',
      field: 'registrationUndertake.travelExpensesReimbursementStandard',
      text: ({ registrationUndertake: of = {} }) => `按${said(of.travelExpensesReimbursementStandard, terms)}元/人/次计算`,
      shown: Boolean(terms.isGrade),
    },
    {
      label: '预付款',
      field: 'registrationUndertake.advancePayment',
      text({ registrationUndertake: of = {} }) {
        // The words before and after belong to the value and vanish with it: 10 gives 合同总价10%, no
        // value gives just a space.
        const share = said(of.advancePaymentPercentage, terms, '合同总价', '%')
        // An advance of 10% and 5000 reads 有  合同总价10%  5000元. Both 0 and '0' read 无.
        return `${String(of.advancePayment) === '0' ? '无' : '有'}  ${share}  ${said(of.advancePaymentMoney, terms, '', '元')}`
      },
    },
  ]
}

// The lists

/** Of tower cranes, and of hoists, which need nobody to signal. */
export const machineRows: Row<Machine, Registration>[] = [
  { label: '设备型号', field: 'equipmentModel' },
  { label: (_, { form }) => (isCrane(form) ? '工期(月)' : '租赁周期(月)'), field: 'projectLimit' },
  { label: '进出场费(元/台)', field: 'appearance' },
  { label: '司机人数', field: 'driverNumber' },
  { label: '司机(元/人月)', field: 'driverAppearance' },
  { label: '指挥人数', field: 'leaderNumber', shown: (_, { form }) => isCrane(form) },
  { label: '指挥(元/人月)', field: 'leaderAppearance', shown: (_, { form }) => isCrane(form) },
  { label: (_, { form }) => (isCrane(form) ? '租赁费(元/月)' : '机器租赁费(元/月)'), field: 'rent' },
  { label: '数量', field: 'rentCount' },
  { label: '小计(元)', field: 'subtotal' },
]
/**
 * Asks the registration and not the machine, which has no type of its own. It may stand below
 * machineRows because the rows call it only when they are shown.
 */
const isCrane = ({ mechanicalType }: Registration) => mechanicalType === '0'

/**
 * The last three rows share the field totalPrice with the subtotal, but their text replaces it
 * with a total of the registration, or 0 where there is none.
 */
export const equipmentRows: Row<Equipment, Registration>[] = [
  { label: '设备名称', field: 'equipmentName' },
  { label: '规格型号', field: 'equipmentSpecification' },
  { label: '单位(台)', field: 'equipmentUnit' },
  { label: '数量', field: 'equipmentNumber' },
  { label: '租金计算方式', field: 'rentName' },
  { label: '单价(元)', field: 'unitPrice' },
  { label: '小计(元)', field: 'totalPrice' },
  // The totals of the whole list, which each machine repeats.
  { label: '含税费用合计(元)', field: 'totalPrice', text: (_, { form }) => form.registrationEquipmentDto?.totalHasTax || 0 },
  { label: '不含税费用合计(元)', field: 'totalPrice', text: (_, { form }) => form.registrationEquipmentDto?.totalExcludingTax || 0 },
  { label: '税金(元)', field: 'totalPrice', text: (_, { form }) => form.registrationEquipmentDto?.tax || 0 },
]

/**
 * A function, unlike the other lists, because its sentences need the Terms to decide whether a 0
 * is written out.
 */
export const pumpRows = (terms: Terms): Row<Pump>[] => [
  { label: '机械型号', field: 'pumpMode' },
  {
    label: '台版计算',
    field: 'fourPrice',
    text: ({ fourPrice, eightPrice }) => `出车保底4小时${said(fourPrice, terms)} 元，8小时${said(eightPrice, terms)}元`,
  },
  {
    label: '方量计算',
    field: 'amountOne',
    text({ amountOne, amountTwo, amountThre, amountFour }) {
      // Taken apart by position again. With 30, 40, 100 and 100 the sentence says 30 per m³, at
      // least 40 m³ an hour, by the shift below 100 m³ and by volume from 100 m³.
      const [price, least, below, from] = [amountOne, amountTwo, amountThre, amountFour].map((value) => said(value, terms))
      return `${price}元/m³，每小时保底 ${least}m³，不足${below}m³按台班计算，${from}m³的按方量计算`
    },
  },
]

export const milestoneRows: Row<Milestone>[] = [
  { label: '节点名称', field: 'nodeName' },
  { label: '开工日期', field: 'commencementDate' },
  { label: '±0.00完成日期', field: 'completionDate' },
  { label: '结构封顶日期', field: 'structureCappingDate' },
  { label: '完工验收日期', field: 'acceptanceDate' },
]

/**
 * The prices with and without tax are both read from the record; none is worked out from the rate
 * here.
 */
export const costRows: Row<Cost>[] = [
  { label: '物资名称', field: 'suppliesName' },
  { label: '规格型号', field: 'specifications' },
  { label: '计量单位', field: 'measuringUnit' },
  { label: '数量', field: 'suppliesNumber' },
  { label: '税点(%)', field: 'tax' },
  { label: '含税单价(元)', field: 'unitPriceTax' },
  { label: '不含税单价(元)', field: 'unitPrice' },
  { label: '含税总价(元)', field: 'totalPriceTax' },
  { label: '不含税总价(元)', field: 'totalPrice' },
]

// The money

const ways: Record<string, string> = { 0: '按月支付', 1: '按节点支付', 2: '一次性支付' }
/**
 * Compares with the text '0', so a number 0 would not count as monthly.
 */
const isByMonth = ({ methodPayment }: Payment) => methodPayment === '0'

/**
 * Who pays decides most of the wording. When the group is paid, the account labels begin with 收款;
 * when it pays, they begin with the payee, as in 乙方指定开户行名称. The contact rows name the payee in
 * both cases.
 */
export function moneyRows({ money, payee, list, isMonthly, isGrade }: Terms): Row<Payment>[] {
  const receives = money === 'receipt'
  const account = receives ? '收款' : `${payee}指定`
  // The three shares are shown when the group is paid, and when it pays only for kinds with a list
  // of milestones.
  const hasShares = receives || list === 'milestones'
  // When the group is paid, whatever isn't monthly is called 按节点支付, so '2' reads that way too.
  // When it pays, '2' reads 一次性支付 and an unknown code stays empty.
  return [
    { label: '支付方式', field: 'methodPayment', text: (payment) => (receives && !isByMonth(payment) ? ways[1] : (ways[payment.methodPayment] ?? '')) },
    {
      label: '进度款计算周期',
      field: 'intervalDay',
      text: ({ intervalDay }) => `进度款申报时间为每月${intervalDay ?? ''}日`,
      // isMonthly keeps the day of the declaration visible even where the payment itself goes by
      // milestones.
      shown: (payment) => isByMonth(payment) || Boolean(isMonthly),
    },
    { label: '进度款支付比例(%)', field: 'paymentProportion', shown: hasShares },
    { label: '结算款支付比例(%)', field: 'settlementProportion', shown: hasShares },
    { label: '质量保修金比例(%)', field: 'qualityPaymentProportion', shown: hasShares },
    { label: '质保金到期日期', field: 'qualityPaymentEndDate', shown: Boolean(isGrade) },
    { label: `${payee}指定联系人`, field: 'contact' },
    { label: `${payee}指定联系方式`, field: 'contactPhone' },
    { label: receives ? '收款单位名称' : `${account}收款单位名称`, field: 'receivingUnit', shown: !isGrade },
    { label: `${account}开户行名称`, field: 'openingBank' },
    { label: `${account}开户行账号`, field: 'bankAccount' },
  ]
}

/**
 * billed puts 甲方 before the labels. With isGrade three of them get shorter names without it, while
 * the taxpayer's number keeps the prefix.
 */
export function billingRows({ billed, isGrade }: Terms): Row<Billing>[] {
  const prefix = billed ?? ''
  const rows: Row<Billing>[] = [
    { label: '增值税税率', field: 'rateName' },
    { label: '增值税税征方法', field: 'levyMethodName' },
    { label: isGrade ? '开票名称' : `${prefix}开票抬头名称`, field: 'invoiceName' },
    { label: `${prefix}纳税人识别号`, field: 'taxpayerIdentification' },
    { label: '地址', field: 'address' },
    { label: isGrade ? '开户行' : `${prefix}开户行名称`, field: 'openingBank' },
    { label: isGrade ? '开户账户' : `${prefix}开户行账号`, field: 'bankAccount' },
  ]
  // The type stands outside the condition, so it remains when '03' hides all the rows after it.
  // They get their condition here in one place, so a row added to the list above is hidden with
  // them.
  return [
    { label: '增值税发票类型', field: 'invoiceTypeName' },
    ...rows.map((row) => ({ ...row, shown: ({ invoiceTypeId }: Billing) => invoiceTypeId !== '03' })),
  ]
}
