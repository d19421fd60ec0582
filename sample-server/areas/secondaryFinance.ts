import * as api from '@/api'
import { Envelope, newId, type Call } from '../basics'
import { park, store } from '../data/secondTier'
import { approval, area, by, day, ids, pdf, photo, records, sent, task, type Body } from '../kit'
import invoicing from './secondaryInvoices'

const audit = approval('财务总监审批', by.finance('财务总监审批'))
const step = (name: string, phase = 'handle') => task(name, by.finance(name), { phase })
const flow = (name: string, ...more: ReturnType<typeof task>[]) => ({ name, nodes: [audit, ...more] })
const titled =
  (kind: string) =>
  ({ title, engineeringName }: Body) =>
    `${kind}：${title ?? engineeringName}`

const account = { collectMember: '东阳众创装饰工程有限公司', collectBank: '中国农业银行东阳横店支行', collectAccount: '19640101040056789' }
const extraFiles = { definedFileInfoList: [{ definedFileName: '请款依据', fileInfoList: [pdf] }], fileInfoList: [pdf] }

const collection = (receivableDate: string, receivableAmount: number, more: object = {}) => ({
  ...park,
  financeCollectionId: newId(),
  fundsPaymentType: '1',
  fundsPaymentTypeName: '工程款',
  receivableDate,
  receivableAmount,
  receivableTypeCode: 'receivable_01',
  receivableTypeName: '银行转账',
  contractId: '665000000000000101',
  contractCode: 'EJHT-2024-001',
  customerName: '东阳市横店影视文化发展有限公司',
  customerCode: 'KH-0001',
  secondAccountName: '第一工程公司一般户',
  secondBankAccounts: '33001616135053028888',
  secondBank: '中国建设银行杭州西湖支行',
  invoicingSituation: '已开票',
  salesmanUserName: '',
  fileInfoList: [pdf],
  financeCollectionInvoiceList: [
    {
      linkedInvoice: '24332000000012345678',
      invoiceAmount: 109_000,
      cancelledAmount: 109_000 - receivableAmount,
      cancelAmount: receivableAmount,
      unCancelAmount: 0,
    },
  ],
  ...more,
})
const bill = {
  receivableTypeCode: 'receivable_02',
  receivableTypeName: '承兑汇票',
  financeCollectionBillList: [
    {
      drawBillTypeName: '银行承兑汇票',
      billNumber: '110233100012320240511',
      drawBillBy: '横店集团控股有限公司',
      drawBillDate: day(-20),
      billExpireDate: day(160),
      billAmount: 49_000,
    },
  ],
}
const collected = [collection(day(-40), 60_000), collection(day(-12), 49_000, bill)]
const collections = records({
  detail: api.sFinanceCollection_getFinanceCollection,
  save: api.sFinanceCollection_saveOrUpdateFinanceCollection,
  id: 'financeCollectionId',
  flowCode: 's_finance_collection',
  title: titled('二级收款'),
  flow: flow('二级收款'),
  rows: [
    ...collected.map((row) => sent(row, '姜会平', 1)),
    sent(collection(day(-2), 35_000, bill), '姜会平'),
    sent(collection(day(-1), 2000, { fundsPaymentType: '2', fundsPaymentTypeName: '其他款项', collectionFileInfoList: [photo] }), '姜会平'),
  ],
})

const tax = (documentNo: string, more: object = {}) => ({
  ...park,
  financeTaxesId: newId(),
  documentNo,
  linkedInvoice: '24332000000055556666',
  purchaserUnitName: '东阳市横店影视文化发展有限公司',
  economicCertificatesCode: 'KQ-2024-0012',
  invoiceInclusiveTaxAmount: 109_000,
  invoiceExcludedTaxAmount: 100_000,
  addedTax: '9',
  addedMethod: '一般计税',
  latestPrePaymentDate: day(10),
  subcontractingFlag: '1',
  deductionAfterAmount: 80_000,
  applyBy: '姜会平',
  applyDate: day(-3),
  isFinishPay: '0',
  fileInfoList: [pdf],
  financeTaxesSubcontractingList: [
    {
      subcontractingTypeId: 'subcontracting_01',
      subcontractingTypeName: '专业分包',
      invoiceNumber: '24332000000077770001',
      subcontractingUnitName: '恒通机电安装有限公司',
      invoiceAmount: 20_000,
      invoiceFileInfoList: [pdf],
      taxPaymentCertificateFileInfoList: [],
    },
  ],
  financeTaxesDetailList: [
    { taxTypeName: '增值税', taxRate: '2', taxAmount: 1467.89, remark: '' },
    { taxTypeName: '城市维护建设税', taxRate: '7', taxAmount: 102.75, remark: '' },
  ],
  ...more,
})
const paidTaxes = [
  tax('YJ-2024-011', { prePaymentDate: day(-30), prePaymentOwningDate: day(-30).slice(0, 7) }),
  tax('YJ-2024-012', { subcontractingFlag: '0', prePaymentDate: day(-28), prePaymentOwningDate: day(-28).slice(0, 7) }),
]
const taxes = records({
  detail: api.sFinanceTaxes_getFinanceTaxes,
  save: api.sFinanceTaxes_saveOrUpdateFinanceTaxes,
  id: 'financeTaxesId',
  flowCode: 's_finance_taxes',
  title: titled('预缴税款'),
  flow: flow('预缴税款', step('预缴办理')),
  view: ({ flowStatus }, call) => ({
    processPhase: ['handle', 'over'].includes(flowStatus) ? '1' : '0',
    invoiceManagementDetails: invoicesOf(issued(call)),
  }),
  rows: [...paidTaxes.map((row) => sent(row, '姜会平', 2)), sent(tax('YJ-2024-013'), '姜会平'), sent(tax('YJ-2024-014'), '姜会平', 1)],
})

const certificate = {
  ...park,
  contractId: '665000000000000101',
  contractCode: 'EJHT-2024-001',
  contractAmount: 200_000,
  economicCertificatesCode: 'KQ-2024-0012',
  economicCertificatesAmount: 200_000,
  invoiceAmount: 0,
  invoicedAmount: 109_000,
  unInvoicedAmount: 91_000,
  startDate: day(-90),
  endDate: day(90),
  isDeclareTax: '1',
  taxOffice: '国家税务总局东阳市税务局',
  taxDeclareDay: '5',
  remark: '',
  fileInfoList: [pdf],
}
const certificates = records({
  detail: api.economicCertificates_detail,
  save: api.economicCertificates_addOrUpdate,
  id: 'economicCertificatesId',
  flowCode: 's_economic_certificates',
  title: titled('跨区涉税证'),
  flow: flow('跨区涉税证'),
  rows: [sent(certificate, '姜会平')],
})
/** What is done about a certificate later: a record within it, with a flow of its own. */
function steps(
  part: string,
  id: string,
  flowCode: string,
  name: string,
  detail: typeof api.economicCertificates_detail | SavePath,
  save: SavePath,
  rows: Body[],
) {
  const own = records({ detail, save, id, flowCode, title: () => `${park.projectName}${name}`, flow: flow(name), rows })
  return {
    [detail]: (body: Body, call: Call) => ({ ...certificate, flowStatus: 'over', endStatus: '1', createBy: '姜会平', [part]: own[detail]!(body, call) }),
    [save]: (body: Body, call: Call) => own[save]!(body[part], call),
  }
}
type SavePath =
  | typeof api.economic_certificates_write_off_save_update
  | typeof api.economic_certificates_write_off_detail
  | typeof api.economic_certificates_tax_approval_update
  | typeof api.economic_certificates_tax_detail

const refundRows = (more: object = {}) => ({
  ...park,
  orderNo: 'TK-2024-006',
  title: '投标保证金退回',
  accountVo: {
    ...store,
    totalRefundedAmount: 20_000,
    remainUnRefundAmount: 80_000,
    payment: '义乌市国际陆港集团有限公司',
    paymentDeposit: '中国银行义乌分行',
    paymentAccount: '350661020222',
  },
  createDeptName: '财务管理中心',
  remark: '',
  fileInfoList: [pdf],
  allowRefundAmount: 80_000,
  amount: 80_000,
  remainRefundAmount: 0,
  ...more,
})

const receipt = {
  ...store,
  id: newId(),
  title: '投标保证金',
  orderNo: 'WL-2024-003',
  amount: 100_000,
  totalAmount: 100_000,
  remainUnRefundAmount: 80_000,
  accountName: '第一工程公司一般户',
  bank: '中国建设银行杭州西湖支行',
  bankAccounts: '33001616135053028888',
  collectionDate: day(-60),
  amountFiles: [photo],
  payment: '义乌市国际陆港集团有限公司',
  paymentDeposit: '中国银行义乌分行',
  paymentAccount: '350661020222',
  createDeptName: '财务管理中心',
  remark: '',
  fileInfoList: [],
}

const loan = (more: object = {}) => ({
  ...park,
  ...account,
  ...extraFiles,
  projectLoanId: newId(),
  title: '春节前工人工资周转',
  orderNo: 'JK-2024-002',
  isImportData: '0',
  loanAmount: 300_000,
  loanMonthlyInterestRate: 0.5,
  interestStartDate: day(-30),
  interestEndDate: day(60),
  interest: 4500,
  totalBorrowedAmount: 300_000,
  totalRepaidAmount: 0,
  remainingOutstandingAmount: 300_000,
  deptName: '第一工程公司',
  remark: '',
  ...more,
})
const lent = loan({ stockAccountName: '第一工程公司一般户', bank: '中国建设银行杭州西湖支行', stockBankAccounts: '33001616135053028888' })

const accounting = (orderNo: string, fundSource: number, fundSourceName: string, more: object = {}) => ({
  ...park,
  orderNo,
  title: `${park.projectName} ${orderNo}`,
  fundSource,
  fundSourceName,
  contractAmount: 200_000,
  collectionAmount: 109_000,
  collectionIds: collected.map(({ financeCollectionId }) => financeCollectionId),
  totalCollectionAmount: 109_000,
  totalCollectionRate: 54.5,
  invoiceText: '是',
  invoiceAmount: 50_000,
  totalInvoiceAmount: 109_000,
  totalInvoiceUnPayment: 0,
  totalInvoiceRate: 54.5,
  // A-B-C1-E2+F1 of the lists below.
  payableAmount: 377_010,
  totalPayableAmount: 377_010,
  createDeptName: '财务管理中心',
  remark: '',
  fileInfoList: [pdf],
  invoiceItemList: [
    {
      invoiceDate: day(-40),
      invoiceCode: '',
      invoiceNumber: '24332000000012345678',
      noTaxInvoiceAmount: 45_871.56,
      tax: 9,
      taxAmount: 4128.44,
      totalPriceTax: 50_000,
    },
  ],
  deductionItem: [
    { deductionTypeName: '管理费', deductionRate: 8, deductionAmount: 8720, totalDeductionAmount: 8720, remainUnDeductionAmount: 7280, remark: '' },
  ],
  temporaryItem: [{ temporaryTypeName: '质量保证金', temporaryRate: 3, temporaryAmount: 3270, totalTemporaryAmount: 3270, remainUnReturnAmount: 3270 }],
  returnDutyItem: [],
  cashItem: [
    {
      projectAccountId: receipt.id,
      projectAccountOrderNo: receipt.orderNo,
      collectionAmount: 100_000,
      refundAmount: 20_000,
      totalRefundedAmount: 20_000,
      remainUnRefundAmount: 80_000,
    },
  ],
  loanItem: [{ projectLoanId: lent.projectLoanId, projectLoanOrderNo: lent.orderNo, loanAmount: 300_000, returnAmount: 0, remainUnReturnAmount: 300_000 }],
  ...more,
})

const accounted = { ...accounting('HS-2024-001', 1, '工程款'), id: newId() }
const nothingCollected = { collectionAmount: 0, collectionIds: [] }

/** Applications whose invoices have been issued. */
const issued = (call: Call): Body[] => {
  const all = invoicing[api.invoiceManagement_page]!({ noPage: true }, call) as Envelope
  return (all.fields.data as Body[]).filter(({ endStatus, detailList }) => endStatus === '1' && detailList.length)
}

const invoicesOf = (applications: Body[]) =>
  applications.map(({ invoiceManagementId, detailList }) => ({ invoiceManagementId, invoiceNumber: detailList[0].invoiceNumber }))

const writeOff = (invoiceNumber: string, totalPriceTax: number, thisWriteOffAmount: number) => ({
  obtainInvoiceWriteOffId: `w${invoiceNumber}`,
  obtainInvoiceId: `i${invoiceNumber}`,
  invoiceNumber,
  totalPriceTax,
  thisWriteOffAmount,
  alreadyWriteOffAmount: thisWriteOffAmount,
  unWriteOffAmount: totalPriceTax - thisWriteOffAmount,
  invoicePhoto: [photo],
  createBy: '姜会平',
})
const covered = {
  obtainInvoiceWriteOffList: [writeOff('24332000000099990001', 60_000, 50_000)],
  otherWriteOffList: [{ reason: '零星材料，无发票', writeOffAmount: 1200, fileInfoList: [photo] }],
}

const payment = (more: object = {}) => ({
  ...store,
  ...covered,
  ...extraFiles,
  title: '装饰材料款',
  dataVersion: 1,
  isHaveContract: '1',
  contractCode: 'EJHT-2024-201',
  contractTotalAmount: 360_000,
  contractUnPayment: 310_000,
  billSituation: '发票已到',
  costAttribution: '材料费',
  principalName: '金华卓越建设管理有限公司',
  collectionUnitName: '东阳众创装饰工程有限公司',
  collectionAccountName: '东阳众创装饰工程有限公司',
  bank: '中国农业银行东阳横店支行',
  bankAccount: '19640101040056789',
  amount: 51_200,
  contractPaymentTotalAmount: 50_000,
  totalAmount: 860_000.5,
  remainPayableLimit: 96_400,
  belongDeptName: '第一工程公司',
  remark: '',
  ...more,
})

const otherPay = (otherPayType: string, otherPayTypeName: string, more: object = {}) => ({
  ...park,
  orderNo: `QT-2024-00${otherPayType}`,
  title: `${otherPayTypeName}付款`,
  otherPayType,
  otherPayTypeName,
  otherPayAmount: 3141.28,
  deptName: '财务管理中心',
  reasonPayment: '按期缴纳',
  fileInfoList: [],
  relevancePrePayAmount: 3141.28,
  taxationDetailList: paidTaxes.map(({ financeTaxesId, documentNo }) => ({ financeTaxesId, documentNo })),
  detailList: [{ ...account, payAmount: 3141.28, remark: '' }],
  ...more,
})

const fee = (more: object) => ({
  interestBase: 300_000,
  interestRate: 0.5,
  interestStartDate: day(-30),
  interestEndDate: day(),
  periods: 1,
  interest: 1500,
  ...more,
})

const finance = flow('二级财务', step('付款办理'))

export default area(
  collections,
  taxes,
  certificates,
  steps(
    'economicCertificatesWriteOff',
    'economicWriteOffId',
    's_economic_certificates_write_off',
    '跨区涉税证核销',
    api.economic_certificates_write_off_detail,
    api.economic_certificates_write_off_save_update,
    [{ createBy: '周明远' }, sent({ writeOffDate: day(-1), fileInfoList: [pdf] }, '姜会平')],
  ),
  steps(
    'economicTaxProcessing',
    'economicTaxProcessingId',
    's_economic_tax_processing',
    '个税办理',
    api.economic_certificates_tax_detail,
    api.economic_certificates_tax_approval_update,
    [
      { createBy: '周明远', processingMonth: day().slice(0, 7) },
      sent({ processingMonth: day(-31).slice(0, 7), processingDate: day(-26), fileInfoList: [pdf] }, '姜会平'),
    ],
  ),
  records({
    detail: api.sProjectAccount_detail,
    save: api.sProjectAccount_insertUpdate,
    flowCode: 's_project_account',
    title: titled('收往来款'),
    flow: flow('收往来款'),
    rows: [sent(receipt, '姜会平', 1), sent({ ...receipt, id: newId(), title: '履约保证金', orderNo: 'WL-2024-004' }, '姜会平')],
  }),
  records({
    detail: api.sProjectAccountRefund_detail,
    save: api.sProjectAccountRefund_insertUpdate,
    flowCode: 's_project_account_refund',
    title: titled('往来款退款'),
    flow: flow('往来款退款', step('退款办理')),
    rows: [sent(refundRows(), '姜会平')],
  }),
  records({
    detail: api.projectLoan_getInfo,
    save: api.projectLoan_addOrUpdate,
    id: 'projectLoanId',
    flowCode: 's_project_loan',
    title: titled('项目借款'),
    flow: finance,
    rows: [sent(lent, '姜会平', 2), sent(loan(), '姜会平', 1)],
  }),
  records({
    detail: api.projectDeduction_getInfo,
    save: api.projectDeduction_addOrUpdate,
    id: 'projectDeductionId',
    flowCode: 's_project_deduction',
    title: titled('项目扣款'),
    flow: flow('项目扣款'),
    rows: [
      sent(
        {
          ...park,
          ...extraFiles,
          title: '五月资金占用费',
          orderNo: 'KK-2024-005',
          deductionType: '1',
          deductionTypeName: '资金占用费',
          deductionAmount: 1500,
          deptName: '财务管理中心',
          projectDeductionDetailList: [
            fee({ isHasLoan: '1', relevanceOrderNo: lent.orderNo, projectLoanId: lent.projectLoanId }),
            fee({ isHasLoan: '0', interestRate: 0, interest: 0 }),
          ],
        },
        '姜会平',
      ),
    ],
  }),
  records({
    detail: api.sProjectFinancialAccount_detail,
    save: api.sProjectFinancialAccount_insertUpdate,
    flowCode: 's_project_financial_account',
    title: titled('项目财务核算'),
    flow: finance,
    view: (_, call) => ({ invoiceIds: issued(call).map(({ invoiceManagementId }) => invoiceManagementId) }),
    rows: [
      sent(accounted, '姜会平'),
      sent(accounting('HS-2024-002', 2, '往来款', { ...nothingCollected, payableAmount: 100_000, totalPayableAmount: 100_000 }), '姜会平'),
      sent(accounting('HS-2024-004', 4, '借款', { ...nothingCollected, payableAmount: 300_000, totalPayableAmount: 300_000 }), '姜会平'),
      sent(accounting('HS-2024-007', 7, '甲方代付'), '姜会平', 1),
    ],
  }),
  records({
    detail: api.sProjectPayment_detail,
    save: api.sProjectPayment_insertUpdate,
    flowCode: 's_project_payment',
    title: titled('项目付款'),
    flow: finance,
    rows: [sent(payment(), '姜会平'), sent(payment({ isHaveContract: '0', obtainInvoiceWriteOffList: [] }), '姜会平', 1)],
  }),
  records({
    detail: api.projectOtherPay_getInfo,
    save: api.projectOtherPay_addOrUpdate,
    id: 'projectOtherPayId',
    flowCode: 's_project_other_pay',
    title: titled('其他付款'),
    flow: flow('其他付款', step('付款办理'), step('预缴办理', 'handleTax')),
    rows: [
      sent(otherPay('1', '预缴税费'), '姜会平', 1),
      sent(otherPay('1', '预缴税费', { stockId: '1', stockAccountName: '第一工程公司一般户', stockDate: day(-1) }), '姜会平', 2),
      sent(
        otherPay('2', '业务分配利润', {
          contractCode: 'EJHT-2024-001',
          relevanceOrderNo: 'HS-2024-001',
          guaranteedProfitAmount: 16_000,
          guaranteedProfitPayableAmount: 8720,
          guaranteedProfitPaidAmount: 0,
          guaranteedProfitUnpaidAmount: 8720,
          detailList: [
            {
              ...account,
              relevanceOrderNo: 'HS-2024-001',
              relevanceBusinessId: accounted.id,
              distributionRatio: 40,
              payableAmount: 3488,
              payAmount: 3141.28,
              unCumulativePay: 346.72,
            },
          ],
        }),
        '姜会平',
      ),
      sent(otherPay('3', '其他', { otherPayAmount: null }), '姜会平'),
    ],
  }),
  records({
    detail: api.obtainInvoiceWriteOffSupplement_getInfo,
    save: api.obtainInvoiceWriteOffSupplement_addOrUpdate,
    id: 'obtainInvoiceWriteOffSupplementId',
    flowCode: 'obtain_invoice_write_off_supplement',
    title: ({ applicationNo }) => `后补发票核销：${applicationNo}`,
    flow: flow('后补发票核销'),
    rows: ['5', '15'].map((sourceSubclassType) =>
      sent(
        {
          ...park,
          ...covered,
          sourceSubclassType,
          payAccountName: '第一工程公司',
          costAttribution: '材料费',
          belongDeptName: '第一工程公司',
          applicationNo: `FK-2024-0${sourceSubclassType}`,
          collectionUnitName: '东阳众创装饰工程有限公司',
          paymentAmount: 51_200,
          paymentUnWriteOff: 0,
          fileInfoList: [],
        },
        '姜会平',
      ),
    ),
  }),
  records({
    detail: api.sPaymentInitialDataEntry_detail,
    save: api.sPaymentInitialDataEntry_insertUpdate,
    flowCode: 's_payment_initial_data_entry',
    title: titled('期初实付录入'),
    flow: flow('期初实付录入'),
    rows: [
      sent(
        {
          ...store,
          remainPayableLimit: 125_600.5,
          fileInfoList: [pdf],
          items: [
            {
              contractCode: 'EJHT-2024-201',
              contractName: '义乌商贸仓储中心幕墙工程合同',
              firstPartyName: '示例建设集团第一工程公司',
              secondPartyName: '恒通机电安装有限公司',
              contractAmount: 1234.5,
              payAmount: 1234.5,
              deadlineDate: day(-30),
            },
          ],
        },
        '姜会平',
      ),
    ],
  }),
  {
    [api.sFinanceCollection_listCollectionDate]: (wanted) => collected.filter(({ financeCollectionId }) => ids(wanted).includes(financeCollectionId)),
    [api.invoiceManagement_listInvoiceNumber]: (wanted, call) =>
      invoicesOf(issued(call).filter(({ invoiceManagementId }) => ids(wanted).includes(invoiceManagementId))),
  },
)
