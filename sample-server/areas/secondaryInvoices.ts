import * as api from '@/api'
import { newId, page } from '../basics'
import { approval, area, by, day, department, ids, matches, pdf, person, records, sent, task, type Body } from '../kit'

const application = (applyAmount: number | null, more: object = {}) => ({
  companyId: department('第一工程公司').deptId,
  companyName: '第一工程公司',
  engineeringId: '664000000000000001',
  engineeringName: '东阳影视产业园',
  engineeringCode: 'EJ-2024-001',
  engineeringAddress: '浙江省金华市婺城区宾虹路 1088 号',
  constructionStatus: '1',
  contractId: '665000000000000101',
  contractCode: 'EJHT-2024-001',
  contractAmount: 200_000,
  customersCode: 'KH-0001',
  collectionStageCode: '1',
  collectionStage: '进度款',
  isRedChongInvoice: '0',
  historyData: '0',
  applyAmount,
  applyAmountCompareContract: applyAmount && applyAmount / 2000,
  expectedReceiptDate: day(30),
  content: '建筑服务*工程款',
  invoiceTypeId: '01',
  invoiceTypeName: '增值税专用发票',
  addedTaxId: '03',
  addedTax: '9%',
  addedMethodId: '02',
  addedMethod: '一般计税',
  purchaserUnitsName: '东阳市横店影视文化发展有限公司',
  purchaserTaxpayerIdentification: '91330783MA2DXXXX1A',
  purchaserOpeningBank: '中国工商银行金华婺城支行',
  purchaserBankAccount: '1208012309200056789',
  purchaserAddress: '浙江省金华市婺城区双龙南街 800 号',
  detailList: [],
  fileInfoList: [pdf],
  ...more,
})

const handled = {
  collectMember: '第一工程公司一般户',
  collectBank: '中国建设银行杭州西湖支行',
  collectAccount: '33001616135053028888',
  isEconomicCertificates: '0',
}
const invoice = (invoiceNumber: string, noTaxInvoiceAmount: number, taxAmount: number) => ({
  invoiceManagementDetailId: newId(),
  invoiceDate: day(-40),
  invoiceCode: '033002300111',
  invoiceNumber,
  noTaxInvoiceAmount,
  tax: 9,
  taxAmount,
  totalPriceTax: noTaxInvoiceAmount + taxAmount,
  invoiceFileInfoList: [pdf],
})

/** Two invoices of a finished application; a red one that cancels the first is on its way. */
const wrong = { ...invoice('24332000000055556666', 100_000, 9000), invoiceManagementId: newId() }
const second = {
  companyId: department('第二工程公司').deptId,
  companyName: '第二工程公司',
  engineeringId: '664000000000000002',
  engineeringName: '义乌商贸仓储中心',
  engineeringCode: 'EJ-2024-002',
  contractId: '665000000000000201',
  contractCode: 'EJHT-2024-002',
  contractAmount: 12_350_000,
  purchaserUnitsName: '义乌市国际陆港集团有限公司',
}
const red = {
  ...second,
  ...handled,
  isRedChongInvoice: '1',
  invoiceManagementDetails: [{ ...wrong, purchaserUnitsName: second.purchaserUnitsName }],
  invoiceManagementDetailCodes: wrong.invoiceNumber,
  redChongReason: '开票信息有误，客户退回发票',
  applyAmountCompareContract: null,
  expectedReceiptDate: null,
  content: null,
}

const title = ({ engineeringName, isRedChongInvoice, applyAmount }: Body) => engineeringName + (isRedChongInvoice === '1' ? '红冲发票' : `开票${applyAmount}元`)

const rows: Body[] = [
  application(20_000),
  sent(application(36_000), '李建军'),
  sent(application(48_000), '李建军', 1),
  sent(application(109_000, handled), '李建军', 2),
  sent(application(50_000, { ...handled, detailList: [invoice('24332000000012345678', 45_871.56, 4128.44)] }), '李建军', 3),
  sent(
    application(218_000, {
      ...second,
      ...handled,
      invoiceManagementId: wrong.invoiceManagementId,
      detailList: [wrong, invoice('24332000000055556667', 100_000, 9000)],
    }),
    '李建军',
    3,
  ),
  sent(application(null, red), '李建军', 2),
  // Entered after the fact, by who is to complete it.
  application(30_000, {
    ...handled,
    historyData: '1',
    flowStatus: 'over',
    createBy: '周明远',
    detailList: [invoice('23332000000087654321', 27_522.94, 2477.06)],
  }),
]

const applications = records({
  list: api.invoiceManagement_page,
  detail: api.invoiceManagement_getInfo,
  save: api.invoiceManagement_addOrUpdate,
  remove: api.invoiceManagement_delete,
  id: 'invoiceManagementId',
  flowCode: 's_invoice_management',
  title,
  flow: {
    name: '二级开票申请',
    nodes: [
      approval('开票审批', by.finance('开票审批')),
      task('跨区涉税证办理', by.finance('跨区涉税证办理')),
      task('开票办理', by.finance('开票办理'), { phase: 'receivableHandle' }),
    ],
  },
  rows,
})

const totalOf = (invoices: Body[]) => Math.round(invoices.reduce((sum, { totalPriceTax }) => sum + Number(totalPriceTax || 0), 0) * 100) / 100
const issued = () =>
  rows.flatMap(({ endStatus, engineeringId, contractId, purchaserUnitsName, invoiceManagementId, detailList }) =>
    endStatus === '1' ? (detailList as Body[]).map((each) => ({ ...each, engineeringId, contractId, purchaserUnitsName, invoiceManagementId })) : [],
  )
const cancelled = (except: string) =>
  rows.flatMap(({ invoiceManagementId, invoiceManagementDetails }) =>
    invoiceManagementId === except ? [] : ((invoiceManagementDetails ?? []) as Body[]).map((each) => each.invoiceManagementDetailId),
  )

const unpaid = (place: string, more: object = {}) => ({
  invoiceManagePaymentId: `66700000000000000${place}`,
  ...wrong,
  collectionAmount: 40_000,
  uncollectedAmount: 69_000,
  invoiceManagement: { ...application(218_000, { ...second, ...handled }), detailList: [wrong] },
  ...more,
})
const uncollected = records({
  detail: api.invoice_manage_payment_detail,
  save: api.invoice_manage_payment_process_update,
  id: 'invoiceManagePaymentId',
  flowCode: 's_invoice_manage_payment',
  flow: { name: '已开票未收款', nodes: [approval('财务审批', by.finance('财务审批'))] },
  title: ({ invoiceNumber }) => `已开票未收款：${invoiceNumber}`,
  /** Who is asked for the reason. */
  view: ({ flowStatus, taskHandledById }) => ({ taskHandledById: taskHandledById ?? (flowStatus === 'start' ? person('周明远').userId : '') }),
  rows: [unpaid('1'), sent(unpaid('2', { reason: '建设单位资金计划调整，承诺下月 15 日前付款。' }), '李建军')],
})

const certificates = [
  { economicCertificatesId: '668000000000000001', economicCertificatesCode: 'KQ-2024-0012', contractId: '665000000000000101' },
  { economicCertificatesId: '668000000000000002', economicCertificatesCode: 'KQ-2024-0031', contractId: '665000000000000201' },
  { economicCertificatesId: '668000000000000003', economicCertificatesCode: 'KQ-2024-0032', contractId: '665000000000000201' },
].map((each) => ({ ...each, invoicedAmount: 50_000, unInvoicedAmount: 150_000, endDate: day(120) }))

export default area(applications, uncollected, {
  [api.invoiceManagement_addOrUpdate](body, call) {
    const save = applications[api.invoiceManagement_addOrUpdate]!
    if (body.historyData !== '1') return save(body, call)
    // What was entered after the fact has no flow.
    const id = save({ ...body, status: 0 }, call)
    if (Number(body.status) === 1)
      Object.assign(
        rows.find(({ invoiceManagementId }) => invoiceManagementId === id)!,
        { endStatus: '1', flowStatus: 'over', status: 1 },
      )
    return id
  },
  [api.invoiceManagement_queryInvoiceAmount]({ engineeringId, contractAmount }) {
    const countApplyAmount = totalOf(issued().filter((each) => each.engineeringId === engineeringId))
    const sumReceiptAmount = countApplyAmount * 0.6
    return {
      countApplyAmount,
      countApplyAmountCompareContract: Number(contractAmount) ? Math.round((countApplyAmount / contractAmount) * 10_000) / 100 : 0,
      unReceiptAmount: countApplyAmount - sumReceiptAmount,
      sumReceiptAmount,
    }
  },
  [api.invoiceManagementDetail_page]({ contractId, invoiceManagementId, vagueSearch }) {
    const locked = cancelled(invoiceManagementId)
    const list = issued()
      .filter((each) => each.contractId === contractId && each.totalPriceTax > 0 && matches(each, vagueSearch))
      .map((each) => ({ ...each, lock: locked.includes(each.invoiceManagementDetailId) ? '1' : '0' }))
    return { detailPageInfo: { list } }
  },
  /** Tax has been paid in advance for the invoices that end in 7. */
  [api.invoiceManagementDetail_isExistFinanceTaxes]: (invoices) =>
    issued().filter((each) => ids(invoices).includes(each.invoiceManagementDetailId) && each.invoiceNumber.endsWith('7')),
  [api.economicCertificates_page]: ({ contractId, vagueSearch, ...body }) =>
    page(
      certificates.filter((each) => each.contractId === contractId && matches(each, vagueSearch)),
      body,
    ),
})
