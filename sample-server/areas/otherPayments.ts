/*
 * Builds the sample payments of an area where one table, kinds, drives both the records and their
 * approval flows. The small builders at the top shape payees, taxes, costs and materials as plain
 * field sets, which the entries of kinds spread together. Later, payment turns an entry into a
 * full record and works out its amount, and defineFlow registers a flow for the same position. The
 * position in kinds, counted from 1, is the link between record, type code and flow code. Nearly
 * all of this runs as the module loads, so constants must stand above the entries that read them.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { accountOf } from '../data/accounts'
import { contractOf, leaseContractOf, officeContract, ownerContractOf } from '../data/contracts'
import { coveredBy, invoiceNumber, serial, share, totalOf } from '../data/money'
import { waitingNode } from '../flow/engine'
import { approval, area, by, day, defineFlow, department, paper, pdf, projectOf, records, sent, type Area, type Body } from '../kit'

/** Who is paid. */
const to = (name: string) => {
  // The bank that accountOf returns as bank leaves here as accountsBank, the name that the
  // payment's own fields use.
  const { accountName, bank: accountsBank, bankAccounts } = accountOf(name)
  return { accountName, accountTypeName: '银行账户', bankAccounts, accountsBank }
}
/** Lines have one field for both banks: the payee's until an account pays. */
const lineTo = (name: string) => {
  // Taking accountsBank out before the spread means a line carries the bank once, under bank, and
  // not under both names.
  const { accountsBank: bank, ...payee } = to(name)
  return { ...payee, bank }
}
const taxOffice = '国家税务总局杭州市西湖区税务局'
/**
 * The tax base is sales less deductions, and preQuota is the share of that base at preFee. With
 * 500,000 and 120,000 the base is 380,000, taken at the default rate of 2. The inputs are kept
 * next to the result so that a form can show how it came about.
 */
const tax = (saleQuota: number, deductAmount: number, preFee = 2) => ({
  ...{ linkedInvoice: invoiceNumber(), saleQuota, deductAmount, preFee },
  preQuota: share(cal.accSub(saleQuota, deductAmount), preFee),
})

/**
 * One tax line for a project, with the tax office as payee. Its preQuota is the column that sums
 * adds up for payTaxationList.
 */
const taxOf = (place: number, sales: number, deducted: number) => ({ ...projectOf(place), ...tax(sales, deducted), ...lineTo(taxOffice) })

/** A payment by a contract, of which something has been paid before. */
function other({ contractId, contractCode, contractAmount, riskInfoList }: Body, payeeName: string, applyAmount: number, cumulativePay: number) {
  // The payee is looked up once and serves both the account fields and the two collection fields
  // below.
  const payee = to(payeeName)
  // unCumulativePay is the contract amount less what was paid before; the applyAmount now asked
  // for is not taken off. Callers spread this result first where they want to add or replace
  // fields.
  return {
    ...{ ...payee, contractId, contractCode, contractAmount, riskInfoList, isContract: '1', cumulativePay, applyAmount },
    unCumulativePay: cal.accSub(contractAmount, cumulativePay),
    ...{ collectionUnitName: payee.accountName, collectionBy: payee.accountName },
  }
}
/**
 * other reads contractId, while the office contract holds its id as contractManagementId, so the
 * id is copied under the expected name.
 */
const office = { ...officeContract, contractId: officeContract.contractManagementId }
const landlord = officeContract.secondPartyName

/**
 * Splits a declaration between project and group. Both lines carry applyAmount, which sums adds
 * up, so 18,200 and 13,000 make a payment of 31,200.
 */
const costs = (ofProject: number, ofGroup: number) => [
  { costAttribution: '工程', costAttributionCode: '0', projectOrDeptName: '云湖花园一期', applyAmount: ofProject, remark: '' },
  { costAttribution: '集团', costAttributionCode: '1', projectOrDeptName: '财务管理中心', applyAmount: ofGroup, remark: '含补缴' },
]
/**
 * Reads month, which is declared just below. That works because the function is first called while
 * kinds is built, when month already has its value; a call placed above that declaration would
 * throw.
 */
const declared = (ofProject: number, ofGroup: number) => ({ peopleNum: 26, applyMonth: month, otherPayCostInfos: costs(ofProject, ofGroup) })
/**
 * Seven characters of the day leave year and month.
 */
const month = day().slice(0, 7)

const subcontracted = { receiveProjectQuota: 300_000, deductCost: 4_500, manageFee: 1.5 }
/**
 * What is due after both deductions: 300,000 less 4,500 leaves 295,500, and the fee's share of the
 * full 300,000, not of the remainder, comes off that. The entry uses the result as both shouldPay
 * and applyAmount.
 */
const shouldPay = subcontracted.receiveProjectQuota - subcontracted.deductCost - share(subcontracted.receiveProjectQuota, subcontracted.manageFee)

/**
 * Keeps two totals, by price and by quotePrice. The payment asks for the quoted one: 300 at 41.2
 * gives 12,360, while totalPrice is 12,750. accMul does the multiplying to avoid binary rounding
 * in the decimals.
 */
const material = (applyCount: number, price: number, quotePrice: number) => ({
  ...{ materialName: '镀锌钢管', materialUnit: '米', materialSpecification: 'DN50', materialModel: 'Q235', applyCount, price },
  ...{ totalPrice: cal.accMul(applyCount, price), supplierName: '恒远建材有限公司', quotePrice, purchaseCount: applyCount },
  ...{ totalQuotePrice: cal.accMul(applyCount, quotePrice), fileInfoList: [pdf] },
})

/** What a kind asks for is the sum of its lines, where it has any. */
type Kind = [payType: string, applicant: string, fields: Body]
/**
 * The order matters: an entry's place, from 1, becomes its payTypeCode, its id and the end of its
 * flow code. Inserting one in the middle renumbers all that follow, so new kinds belong at the
 * end. Names are no key, since 集团其他付款 stands at both 15 and 18. The second item is the person who
 * sends the sample.
 */
const kinds: Kind[] = [
  ['预缴税款（自营）', '韩预珍', { prepay: '按月预缴', payTaxationList: [taxOf(0, 500_000, 120_000), taxOf(1, 820_000, 260_000)] }],
  ['预缴税款（联营）', '韩预珍', { ...projectOf(1), ...tax(640_000, 150_000), ...to(taxOffice), prepay: '按次预缴', paymentStatus: '1' }],
  ['集团专项付款', '严文秘', { ...other(office, landlord, 300_000, 600_000), payTitle: '办公楼第四季度租金', payDesc: '每季度首月支付' }],
  ['月供&利息', '姜会平', { ...to('中国建设银行杭州西湖支行'), applyAmount: 26_800.5, payDesc: '项目贷款利息' }],
  [
    '内部材料采购',
    '尤购明',
    { ...to('恒远建材有限公司'), invoiceType: '增值税专用发票', taxPointType: '13', lowerRate: '2', innerMaterialList: [material(300, 42.5, 41.2)] },
  ],
  [
    '二级分包款支付',
    '韩预珍',
    {
      ...contractOf(2),
      ...to(contractOf(2).supplierName),
      ...{ buildSituation: '在建', secondHead: '彭江涛', invoicingSituation: '已开票' },
      ...{ ...subcontracted, shouldPay, applyAmount: shouldPay },
    },
  ],
  [
    '联营委托代付款',
    '韩预珍',
    {
      engineeringPayerInfoList: [
        { ...projectOf(1), applyQuota: 26_800.5, fundSource: '工程款', feeType: '材料费', ...lineTo('恒远建材有限公司'), paymentMethodCode: '1' },
      ],
    },
  ],
  ['公积金申报', '张招贤', declared(18_200, 13_000)],
  ['企业所得税', '姜会平', { applyMonth: month, applyAmount: 186_420 }],
  ['社保申报', '张招贤', declared(29_400, 21_000)],
  ['增值税/附加税/印花税申报', '姜会平', { applyMonth: month, applyAmount: 92_350.6 }],
  ['集团工资支付', '施仁和', { applyMonth: month, applyAmount: 1_286_400 }],
  [
    '项目管理人员工资支付',
    '李建军',
    {
      applyMonth: month,
      engineeringPayerInfoList: [
        {
          ...projectOf(0),
          applyQuota: 138_600,
          wagesRemark: '项目部 12 人工资',
          checkingInFileInfoList: [paper('员工月考勤表')],
          wageFileInfoList: [paper('员工工资表')],
        },
      ],
    },
  ],
  ['差额征税', '韩预珍', { engineeringPayerInfoList: [{ ...projectOf(3), payUnitName: '第二工程公司', applyQuota: 14_600, ...to(taxOffice) }] }],
  ['集团其他付款', '严文秘', { ...to('浙江省建筑业行业协会'), applyAmount: 20_000, billSituation: '收据', payTitle: '建筑业行业协会年度会费' }],
  [
    '项目其他付款',
    '李建军',
    {
      ...projectOf(0),
      ...to('国网浙江省电力有限公司杭州供电公司'),
      applyAmount: 30_000,
      billSituation: '收据',
      payTitle: '临时用电押金',
      payDesc: '竣工拆表后退回',
    },
  ],
  [
    '项目专项付款',
    '李建军',
    { ...ownerContractOf(0), ...to('杭州市西湖区农民工工资保证金专户'), applyAmount: 620_000, payTitle: '农民工工资保证金', payDesc: '合同价的 1%' },
  ],
  [
    '集团其他付款',
    '严文秘',
    {
      ...other(office, landlord, 26_800.5, 40_000),
      ...{
        isSuspensePay: '0',
        deptName: '行政管理中心',
        billSituation: '发票已到',
        payTitle: '办公楼物业费',
        obtainInvoiceWriteOffList: [coveredBy(30_000, 26_800.5)],
      },
    },
  ],
  [
    '项目其他付款',
    '李建军',
    {
      ...projectOf(2),
      ...other(leaseContractOf(2), leaseContractOf(2).supplierName, 50_000, 0),
      ...{
        isSuspensePay: '1',
        suspensePayTypeName: '押金',
        billSituation: '收据',
        payTitle: '塔吊租赁押金',
        payDesc: '退场后退回',
        obtainInvoiceWriteOffList: [],
      },
    },
  ],
  [
    '集团工资支付',
    '施仁和',
    {
      payTitle: '集团年终奖金',
      applyMonth: month,
      otherPayInfoDetails: [
        { paymentMethod: '银行代发', paymentMethodCode: '1', issuedBankName: '中国建设银行', issuedAmount: 1_242_000 },
        { paymentMethod: '现金发放', paymentMethodCode: '2', issuedBankName: '', issuedAmount: 8_600.5 },
      ],
    },
  ],
]
/** The lines of a payment with their amount. */
const sums = {
  payTaxationList: 'preQuota',
  innerMaterialList: 'totalQuotePrice',
  engineeringPayerInfoList: 'applyQuota',
  otherPayCostInfos: 'applyAmount',
  otherPayInfoDetails: 'issuedAmount',
}

/**
 * Makes the record of one kind. Defaults come first, then the kind's own fields, then more, so a
 * later source replaces an earlier one.
 */
const payment = (code: number, more: object = {}) => {
  // Codes count from 1 and the array from 0. The assertion holds for codes from 1 to the length of
  // kinds.
  const [payType, , fields] = kinds[code - 1]!
  // Picks the first list named in sums that the kind has, as a pair of list name and amount
  // column. An empty list would count as present too.
  const lines = Object.entries(sums).find(([list]) => fields[list])
  // With lines, the amount is their total: 1,242,000 and 8,600.5 give 1,250,600.5 for the bonus.
  // Without lines it falls back to preQuota, which serves 预缴税款（联营）. A kind that states its own
  // applyAmount overrides either, because fields is spread afterwards.
  return {
    otherPayInfoId: `pay${code}`,
    payTypeCode: String(code),
    payType,
    payTitle: `${payType}（${day().slice(0, 7)}）`,
    otherPayBill: serial('FK'),
    payUnitId: department('第一工程公司').deptId,
    payUnitName: '第一工程公司',
    applyAmount: lines ? totalOf(fields[lines[0]], lines[1]) : fields.preQuota,
    remark: '',
    fileInfoList: [pdf],
    isImport: '0',
    ...fields,
    ...more,
  }
}

/**
 * The same names serve as node names, as keys for the finance handlers and, by position, as the
 * phases worked out in changed.
 */
const steps = ['成本会计', '财务负责人', '出纳']
// Registers one flow per entry under index + 1, the number that payment uses as payTypeCode. Both
// must count alike or a record would point at another kind's flow.
kinds.forEach(([name], index) =>
  defineFlow(`f_other_pay_info_${index + 1}`, { name, nodes: steps.map((step) => approval(step, by.finance(step), { phase: 'handle' })) }),
)

/**
 * The cast to Required lets the detail handler be called below without a check for undefined.
 */
const payments = records({
  detail: api.otherPayInfo_getInfoByBusinessId,
  save: api.otherPayInfo_addOrEdit,
  id: 'otherPayInfoId',
  // The flow depends on the record, so the code is built from its payTypeCode and must match the
  // names registered above.
  flowCode: ({ payTypeCode }) => `f_other_pay_info_${payTypeCode}`,
  title: ({ payTitle }) => payTitle,
  // Derives the phase from the flow after a change. A record without a process instance has not
  // been sent and keeps its fields.
  changed(record: Body) {
    if (!record.processInstanceId) return
    const node = waitingNode(record)
    // Waiting at 财务负责人 gives phase 2. A node outside steps, such as a return to the initiator, has
    // index -1 and so gives 0. A finished flow has no waiting node and stays at the last phase, 3.
    record.processPhase = node ? String(steps.indexOf(node) + 1) : steps.length
  },
  /** Whose turn it is stands in a field of its own. */
  view: ({ taskHandledById }) => ({ nextStepPersonId: taskHandledById }),
  rows: kinds.map(([, applicant], index) => sent(payment(index + 1), applicant)),
}) as Required<Area>

export default area(payments, {
  // Callers send businessId, whereas the handler made by records looks for id. This entry renames
  // the key and passes the call on, so the lookup itself stays in one place.
  [api.otherPayInfo_getInfoByBusinessId]: ({ businessId }, call) => payments[api.otherPayInfo_getInfoByBusinessId]({ id: businessId }, call),
})
