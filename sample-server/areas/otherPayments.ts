import * as api from '@/api'
import { waitingNode } from '../flow/engine'
import { approval, area, by, day, defineFlow, department, pdf, projects, records, sent, type Area, type Body } from '../kit'

const project = (place: number) => {
  const { engineeringId, engineeringName, engineeringFullName } = projects[place]!
  return { engineeringId, engineeringName, engineeringFullName }
}
const contract = {
  contractId: '67000000000000101',
  contractCode: 'HT-2024-101',
  riskInfoList: [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '分包单位付款比例超过合同约定' }],
}
const payee = {
  accountName: '杭州云湖置业有限公司',
  accountTypeName: '银行账户',
  bankAccounts: '19085101040012345',
  accountsBank: '中国农业银行杭州余杭支行',
}
const tax = { linkedInvoice: '24332000000088880001', saleQuota: 500_000, deductAmount: 120_000, preFee: 2, preQuota: 7_600 }
const invoice = {
  obtainInvoiceWriteOffId: 'w24332000000066660001',
  obtainInvoiceId: 'i24332000000066660001',
  invoiceNumber: '24332000000066660001',
  totalPriceTax: 30_000,
  thisWriteOffAmount: 26_800.5,
  alreadyWriteOffAmount: 26_800.5,
  unWriteOffAmount: 3_199.5,
  invoicePhoto: [pdf],
}
const other = {
  ...contract,
  isContract: '1',
  isSuspensePay: '1',
  suspensePayTypeName: '押金',
  collectionUnitName: payee.accountName,
  collectionBy: payee.accountName,
  contractAmount: 120_000,
  cumulativePay: 40_000,
  unCumulativePay: 80_000,
  billSituation: '发票已到',
  obtainInvoiceWriteOffList: [invoice],
}
/** One field for both banks: the payee's until an account pays. */
const { accountsBank: bank, ...sharedBank } = payee

const costs = [
  { costAttribution: '工程', costAttributionCode: '0', projectOrDeptName: '云湖花园', applyAmount: 700, remark: '' },
  { costAttribution: '集团', costAttributionCode: '1', projectOrDeptName: '财务管理中心', applyAmount: 500, remark: '含补缴' },
]
const declared = { applyAmount: 1_200, peopleNum: 26, applyMonth: day().slice(0, 7), otherPayCostInfos: costs }

type Kind = [payType: string, fields: object]
const kinds: Kind[] = [
  ['预缴税款（自营）', { prepay: '按月预缴', payTaxationList: [0, 1].map((place) => ({ ...project(place), ...tax, ...sharedBank, bank })) }],
  ['预缴税款（联营）', { ...project(1), ...tax, ...payee, prepay: '按次预缴', paymentStatus: '1' }],
  ['集团专项付款', { ...contract, ...payee, payDesc: '办公楼租金' }],
  ['月供&利息', { ...payee, payDesc: '项目贷款利息' }],
  [
    '内部材料采购',
    {
      ...payee,
      ...{ invoiceType: '增值税专用发票', taxPointType: '13', lowerRate: '2' },
      innerMaterialList: [
        {
          ...{ materialName: '镀锌钢管', materialUnit: '米', materialSpecification: 'DN50', materialModel: 'Q235', applyCount: 300, price: 42.5 },
          ...{ totalPrice: 12_750, supplierName: '恒远建材有限公司', quotePrice: 41.2, purchaseCount: 300, totalQuotePrice: 12_360, fileInfoList: [pdf] },
        },
      ],
    },
  ],
  [
    '二级分包款支付',
    {
      ...project(2),
      ...contract,
      ...payee,
      ...{ buildSituation: '在建', secondHead: '彭江涛', invoicingSituation: '已开票', receiveProjectQuota: 300_000, deductCost: 4_500, manageFee: 1.5 },
      shouldPay: 26_900,
    },
  ],
  [
    '联营委托代付款',
    {
      engineeringPayerInfoList: [{ ...project(1), applyQuota: 26_800.5, fundSource: '工程款', feeType: '材料费', ...sharedBank, bank, paymentMethodCode: '1' }],
    },
  ],
  ['公积金申报', declared],
  ['企业所得税', { applyMonth: day().slice(0, 7) }],
  ['社保申报', declared],
  ['增值税/附加税/印花税申报', { applyMonth: day().slice(0, 7) }],
  ['集团工资支付', { applyMonth: day().slice(0, 7) }],
  [
    '项目管理人员工资支付',
    {
      applyMonth: day().slice(0, 7),
      engineeringPayerInfoList: [
        { ...project(0), applyQuota: 26_800.5, wagesRemark: '项目部 12 人工资', checkingInFileInfoList: [pdf], wageFileInfoList: [pdf] },
      ],
    },
  ],
  ['差额征税', { engineeringPayerInfoList: [{ ...project(3), payUnitName: '第二工程公司', applyQuota: 26_800.5, ...payee }] }],
  ['集团其他付款', { ...payee, billSituation: '收据' }],
  ['项目其他付款', { ...project(0), ...payee, billSituation: '收据', payDesc: '临时用电押金' }],
  ['项目专项付款', { ...project(0), ...contract, ...payee, payDesc: '农民工工资保证金' }],
  ['集团其他付款', { ...other, ...payee, deptName: '行政管理中心' }],
  ['项目其他付款', { ...other, ...payee, ...project(2), payDesc: '围挡租赁押金' }],
  [
    '集团工资支付',
    {
      applyMonth: day().slice(0, 7),
      otherPayInfoDetails: [
        { paymentMethod: '银行代发', paymentMethodCode: '1', issuedBankName: '中国建设银行', issuedAmount: 26_000 },
        { paymentMethod: '现金发放', paymentMethodCode: '2', issuedBankName: '', issuedAmount: 800.5 },
      ],
    },
  ],
]

const payment = (code: number, more: object = {}) => {
  const [payType, fields] = kinds[code - 1]!
  return {
    otherPayInfoId: `pay${code}`,
    payTypeCode: String(code),
    payType,
    payTitle: `${payType}（${day().slice(0, 7)}）`,
    otherPayBill: `FK-2024-${String(code).padStart(3, '0')}`,
    payUnitId: department('第一工程公司').deptId,
    payUnitName: '第一工程公司',
    applyAmount: 26_800.5,
    remark: '',
    fileInfoList: [pdf],
    isImport: '0',
    ...fields,
    ...more,
  }
}

const steps = ['成本会计', '财务负责人', '出纳']
kinds.forEach(([name], index) =>
  defineFlow(`f_other_pay_info_${index + 1}`, { name, nodes: steps.map((step) => approval(step, by.finance(step), { phase: 'handle' })) }),
)

const payments = records({
  detail: api.otherPayInfo_getInfoByBusinessId,
  save: api.otherPayInfo_addOrEdit,
  id: 'otherPayInfoId',
  flowCode: ({ payTypeCode }) => `f_other_pay_info_${payTypeCode}`,
  title: ({ payTitle }) => payTitle,
  changed(record: Body) {
    if (!record.processInstanceId) return
    const node = waitingNode(record)
    record.processPhase = node ? String(steps.indexOf(node) + 1) : steps.length
  },
  /** Whose turn it is stands in a field of its own. */
  view: ({ taskHandledById }) => ({ nextStepPersonId: taskHandledById }),
  rows: kinds.map((_, index) => sent(payment(index + 1))),
}) as Required<Area>

export default area(payments, {
  [api.otherPayInfo_getInfoByBusinessId]: ({ businessId }, call) => payments[api.otherPayInfo_getInfoByBusinessId]({ id: businessId }, call),
})
