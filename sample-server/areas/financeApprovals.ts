import * as api from '@/api'
import { contractOf } from '../data/contracts'
import { processesOf } from '../flow/engine'
import { goesOnIn } from '../flow/secondFlow'
import { approval, area, by, day, defineFlow, newId, pdf, projectOf, records, sent, task, type Body } from '../kit'

const step = (name: string, phase = 'audit') => approval(name, by.finance(name), { phase })
const flow = (name: string, ...more: ReturnType<typeof step>[]) => ({ name, nodes: [step('财务负责人审批'), ...more] })

const contract = (place: number) => {
  const { contractId, contractCode, contractName } = contractOf(place)
  const riskInfoList = [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '分包单位付款比例超过合同约定' }]
  return { ...projectOf(place), contractId, contractCode, contractName, riskInfoList }
}
const owner = { architectureUnitName: '杭州云湖置业有限公司' }
const team = { architectureName: '杭州众诚劳务有限公司', architectureUnitName: '杭州众诚劳务有限公司' }
const files = { remark: '', fileInfoList: [pdf] }

const receipt = (type: string, title: string, more: object = {}) => ({
  ...{ otherReceiptsInfoId: `receipt${type}`, type, title, payeeCompanyName: '第一工程公司', proposedCollectionAmount: 3_600.5, deptName: '成本部' },
  ...files,
  ...more,
})
for (const type of ['0', '1', '2', '3']) defineFlow(`f_other_receipts_info_${type}`, flow('其他收款', step('收款办理', 'handle')))

const temporary = { isRefund: '1', temporaryPaymentTypeName: '投标保证金', hasContract: '0', paymentUnit: '恒远建材有限公司' }

const invoicing = (invoiceId: string, place: number) => ({
  ...contract(place),
  ...{ invoiceId, secondPartyName: '第一工程公司', companyName: '第一工程公司', currentInvoiceAmount: 1_000, receiptsPhase: '1', periods: '第 3 期' },
  ...{ commencementStartDate: day(-30), commencementEndDate: day(-1), periodAmount: 1_000, cumulativeSumReceivable: 5_000, cumulativeAmountInvoice: 4_000 },
  ...{ notMakeInvoiceAmount: 1_000, invoiceTypeName: '增值税专用发票', addedTax: '9%', addedMethod: '一般计税', invoiceName: owner.architectureUnitName },
  ...{ identificationNumber: '91330106MA2AAAAA0X', bank: '中国工商银行杭州西湖支行', accountOpeningAnAccount: '1202020019900088888' },
  ...{ address: '浙江省杭州市西湖区云湖路 1 号', proceedsInvoiceDetailList: [], ...owner, ...files },
})
defineFlow('f_proceeds_invoice_handle', { name: '开票办理', nodes: [step('开具发票', 'handle')] })

const loan = (loanBillId: string, loanReason: string, more: object = {}) => ({
  ...{ loanBillId, loanReason, loanCode: 'JZ-2024-016', costAttribution: '工程', costAttributionCode: '0', belongDeptName: '云湖花园项目部' },
  ...{ loanType: '01', loanAmount: 5_000, payWay: '银行转账', receiptAccountName: '李建军', receiptAccount: '6217001540012345678' },
  ...{ receiptAccountBank: '中国建设银行杭州西湖支行', auditAmount: null, handleState: null, ...files, ...more },
})
const paidLoan = { payAccountName: '第一工程公司', payAccountId: '1', auditAmount: 4_800, stockId: '680000000000000001', accountName: '示例建设集团基本户' }

const collection = {
  ...{ ...contract(0), companyName: '第一工程公司', ...owner, receivableAmount: 860_000, receivableDate: day(-2), secondAccountName: '示例建设集团基本户' },
  ...{ secondBankAccounts: '33001616135053018888', secondBank: '中国建设银行杭州西湖支行', invoicingSituation: '已开票', ...files },
  proceedsFirstCollectionInvoiceList: [
    { linkedInvoice: '24332000000088880001', invoiceAmount: 900_000, cancelledAmount: 40_000, cancelAmount: 860_000, unCancelAmount: 0 },
  ],
}

const opening = (id: string) => ({
  ...{ id, ...projectOf(0), fileInfoList: [pdf] },
  initialPaymentInputDetailList: [
    {
      ...{ orderNo: 'QC-001', ...contract(0), firstPartyName: '第一工程公司', secondPartyName: team.architectureName, productiveValue: 520_000 },
      ...{ shouldPay: 416_000, paymentAmount: 300_000, accumulativePaymentAmount: 300_000, deadlineDate: day(-60) },
    },
  ],
})

const arrangement = (place: number) => ({
  ...{ ...contract(place), ...team, receiptsPhase: '1', periods: '2', phase: '2', commencementStartDate: day(-40), commencementEndDate: day(-10) },
  ...{ paymentAmount: 120_000, currentInvoiceAmount: 120_000, currentArrangeAmount: 60_000, payDate: day(6), payAmount: 60_000, settlement: '0' },
  ...{ cumulativeSumPayment: 300_000, cumulativeSumArrangement: 180_000, notSumArrangement: 120_000, cumulativeSumArrange: 60_000, notCumulativeSum: 0 },
  ...{ arrangementRemark: '节前支付劳务工资', pushFinance: '' },
})

const purchase = (purchasePayId: string, procurementMethod: string) => ({
  ...{ purchasePayId, ...projectOf(1), procurementMethod, payWay: '银行转账', supplierName: '恒远建材有限公司', rentStartDate: day(-30), rentEndDate: day() },
  ...{ isLastRent: '0', outPlace: '云湖花园一期', payee: '云湖花园项目部', payoffApplicant: '范仓实', pushFinance: '1', payAcctUnit: '第一工程公司' },
  ...{ payeeUser: '恒远建材有限公司', payQuota: 12_750 },
  materialExpenseInfoListVoList: [
    {
      ...{ id: newId(), itemNo: 'SL-2024-031', contractNo: 'HT-2024-201', itemType: '收料单', name: '镀锌钢管', materialSpecification: 'DN50' },
      ...{ materialModel: 'Q235', receivingQuantity: 300, materialUnit: '米', receivingTotalPrice: 12_750, otherExpenses: 0, approvalAmount: 12_750 },
      ...{ currentRentQuantity: 300, costSubjects: '材料费' },
    },
  ],
})

export default area(
  records({
    detail: api.otherReceipts_detail,
    save: api.otherReceipts_addOrUpdate,
    id: 'otherReceiptsInfoId',
    flowCode: ({ type }) => `f_other_receipts_info_${type}`,
    title: ({ title }) => title,
    rows: [
      receipt('0', '废钢筋出售', {
        ...{ ...projectOf(0), attributionName: '工程', assignDeptName: '云湖花园项目部', supplierName: '杭州再生资源有限公司' },
        definedFileInfoList: [{ definedFileName: '过磅单', fileInfoList: [pdf] }],
      }),
      receipt('1', '退回投标保证金', temporary),
      receipt('2', '临时用电押金退回', { ...temporary, ...projectOf(1) }),
      receipt('3', '班组违章罚扣', {
        ...{ ...contract(2), ...team, typeName: '罚扣款', transactionTypeName: '现金', constructionTeamRewardPenaltyDeductionNumber: 'FK-2024-009' },
      }),
    ].map((each) => sent(each, '韩预珍', 1)),
  }),
  records({
    detail: api.otherReceipts_refund_detail,
    save: api.otherReceipts_refund_addOrUpdate,
    id: 'refundId',
    flowCode: 'f_other_receipts_refund_2',
    title: ({ title }) => `${title}退款`,
    flow: flow('其他收款退款'),
    rows: [
      sent({
        ...{ refundId: 'refund1', type: '2', title: '临时用电押金', payeeCompanyName: '第一工程公司', ...projectOf(1), temporaryPaymentTypeName: '押金' },
        ...{ collectionAmount: 5_000, accumulatedRefundAmount: 0, remainingUnreturnedAmount: 5_000, refundAmount: 5_000, refundDate: day(-1) },
        ...{ collectMember: '恒远建材有限公司', collectBank: '', paymentVoucherList: [pdf], ...files },
      }),
    ],
  }),
  records({
    detail: api.fOtherPayInfoCollection_getOtherPayInfoCollection,
    save: api.fOtherPayInfoCollection_saveOrUpdateOtherPayInfoCollection,
    id: 'otherPayInfoCollectionId',
    flowCode: 'f_other_pay_info_collection',
    title: ({ payTitle }) => `${payTitle}收回`,
    flow: flow('其他付款收款'),
    rows: [
      sent({
        ...{ otherPayInfoCollectionId: 'back1', payTypeCode: '19', payTitle: '围挡租赁押金', payUnitName: '第一工程公司', ...projectOf(2) },
        ...{ suspensePayTypeName: '押金', paymentAmount: 8_000, cumulativeCollect: 3_000, unCumulativeCollect: 5_000, collectAmount: 5_000 },
        ...{ paymentDate: day(-1), accountName: '示例建设集团基本户', payFileInfoList: [pdf], ...files },
      }),
    ],
  }),
  records({
    detail: api.getFProceedsInvoice,
    save: api.fProceedsInvoice_saveOrUpdateFProceedsInvoice,
    id: 'invoiceId',
    flowCode: 'f_proceeds_invoice',
    title: ({ engineeringName }) => `${engineeringName}预开票`,
    flow: flow('预开票申请'),
    /** What has been approved is issued in a flow of its own. */
    changed: goesOnIn('f_proceeds_invoice_handle', ({ engineeringName, invoiceId: businessId }) => ({ title: `${engineeringName}预开票`, businessId })),
    rows: [sent(invoicing('invoicing1', 0), '韩预珍'), sent(invoicing('invoicing2', 1), '韩预珍', 1)],
  }),
  records({
    detail: api.getLoanBillInfo,
    save: api.saveOrUpdateLoanBill,
    id: 'loanBillId',
    flowCode: 'f_loan_bill',
    title: ({ loanReason }) => `借支：${loanReason}`,
    flow: flow('借支申请', step('核定付款单位', 'check'), step('出纳付款', 'cashier'), approval('到账确认', by.initiator, { phase: 'confirm' })),
    changed: (record) => void (record.flowList = processesOf(record).flatMap(({ entries }) => entries.map(({ id: flowId }) => ({ flowId })))),
    rows: ['工地零星采购', '项目部办公用品', '应急排水设备租赁', '工伤垫付'].map((reason, steps) =>
      sent(loan(`loan${steps + 1}`, reason, steps > 1 ? paidLoan : {}), '李建军', steps),
    ),
  }),
  records({
    detail: api.getProceedsFirstCollection,
    save: api.saveOrUpdateProceedsFirstCollection,
    id: 'proceedsFirstCollectionId',
    flowCode: 'f_proceeds_first_collection',
    title: ({ engineeringName }) => `${engineeringName}甲方收款`,
    flow: flow('甲方收款'),
    rows: [
      sent({
        ...{ proceedsFirstCollectionId: 'collection1', ...collection },
        ...{ receivableTypeCode: 'first_collection_receivable_02', receivableTypeName: '承兑汇票' },
        proceedsFirstCollectionBillList: [
          {
            ...{ drawBillTypeName: '银行承兑汇票', billNumber: '130233100001620240101', drawBillBy: owner.architectureUnitName },
            ...{ drawBillDate: day(-10), billExpireDate: day(170), billAmount: 860_000 },
          },
        ],
      }),
      sent({
        ...{ proceedsFirstCollectionId: 'collection2', ...collection, deductionTypeName: '甲供材抵款' },
        ...{ receivableTypeCode: 'first_collection_receivable_03', receivableTypeName: '抵减' },
      }),
    ],
  }),
  records({
    detail: api.fProceedsFirstProceed_getFProceedsFirstProceed,
    save: api.fProceedsFirstProceed_saveOrUpdateFProceedsFirstProceed,
    id: 'proceedId',
    flowCode: 'f_proceeds_first_proceed',
    title: ({ engineeringName }) => `${engineeringName}甲方到款`,
    flow: flow('甲方收款管理'),
    rows: [
      sent({
        ...{ proceedId: 'proceed1', ...contract(0), ...owner, ...files, invoiceAmount: 620_000, invoiceNumber: '24332000000088880007' },
        ...{ invoiceDate: day(-9), payeeUser: '沈经办', receiptDate: day(-7) },
      }),
    ],
  }),
  records({
    detail: api.paymentInputGetInfo,
    save: api.submitFlow,
    flowCode: ({ id }) => (id === 'opening2' ? 'team_initial_payment_input' : 'initial_payment_input'),
    title: ({ engineeringName }) => `${engineeringName}期初实付`,
    reply: 'record',
    rows: [{ ...opening('opening1'), createBy: '姜会平' }, sent(opening('opening2'), '姜会平')],
  }),
  records({
    detail: api.getTeamArrangement,
    id: 'arrangementId',
    flowCode: 'f_team_arrangement',
    title: ({ engineeringName }) => `${engineeringName}资金安排`,
    flow: flow('预(结)算资金安排'),
    rows: [sent({ arrangementId: 'arrangement1', ...arrangement(0) }, '韩预珍')],
  }),
  records({
    detail: api.getTeamGuarantee,
    id: 'guaranteeId',
    flowCode: 'f_team_guarantee',
    title: ({ engineeringName }) => `${engineeringName}质保金安排`,
    flow: flow('质保金资金安排'),
    rows: [sent({ guaranteeId: 'guarantee1', ...arrangement(1), receiptsPhase: '质保金' }, '韩预珍')],
  }),
  records({
    detail: api.getPurchasePay,
    id: 'purchasePayId',
    flowCode: 'purchase_pay',
    title: ({ procurementMethod }) => `材料${procurementMethod}支付`,
    flow: { name: '采购支付', nodes: [task('成本会计审批', by.finance('成本会计审批'), { phase: '1' }), step('财务负责人审批', '2')] },
    /** These records write the field's name with a small "i". */
    view: ({ processInstanceId }) => ({ processinstanceId: processInstanceId, processInstanceId: undefined }),
    rows: ['采购', '租赁', '调拨'].map((method, index) => sent(purchase(`purchase${index + 1}`, method), '范仓实')),
  }),
  {
    [api.getTeamPay]: ({ applyId }: Body) => ({
      ...arrangement(0),
      createBy: '韩预珍',
      createTime: day(-8),
      teamPayApply: {
        ...{ applyId, flowStatus: '2', payAmount: 60_000, cumulativeSumArrange: 180_000, notCumulativeSum: 120_000, settlement: '0' },
        ...{ payMethodName: '网银支付', payeeUserName: team.architectureName },
      },
    }),
  },
)
