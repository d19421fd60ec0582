/*
 * Builds the sample records for finance approvals and the handlers that serve them: other receipts
 * and refunds, owner invoices and collections, loans, and payments to teams and suppliers. Small
 * builder functions turn shared contract, balance and invoice figures into rows with the field
 * names each form reads, and `sent` puts a row into its flow. The rows are built while the module
 * loads, so the constants they use have to stand above the export. Sums that belong together, such
 * as the two collections on one invoice, come from the same constants so that the rows agree.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { accountOf, ownAccounts } from '../data/accounts'
import { balanceOf, contractOf, leaseContractOf, ownerContractOf, ownerContracts, retentionOf, supplyContractOf } from '../data/contracts'
import { invoiceNumber, serial, share } from '../data/money'
import { invoicedOf, periodOf } from '../data/ownerPayments'
import { processesOf } from '../flow/engine'
import { goesOnIn } from '../flow/secondFlow'
import { approval, area, by, day, defineFlow, newId, paper, pdf, projectOf, records, sent, task, type Body } from '../kit'

/**
 * The step's name also tells `by.finance` who handles it, so renaming a step can change its
 * handler as well as its label. The phase is 'audit' unless the caller gives another, such as
 * 'handle' or 'cashier'.
 */
const step = (name: string, phase = 'audit') => approval(name, by.finance(name), { phase })
/**
 * Puts 财务负责人审批 first in each flow built here and adds the given steps after it in order;
 * flow('预开票申请') therefore has that one step alone.
 */
const flow = (name: string, ...more: ReturnType<typeof step>[]) => ({ name, nodes: [step('财务负责人审批'), ...more] })

/** The account that pays and receives. */
const [{ stockId, accountName, bankAccounts, bank }] = ownAccounts as [(typeof ownAccounts)[number]]

/** A team has two names in these records. */
const teamOf = (contract: ReturnType<typeof contractOf>) => ({ architectureName: contract.supplierName, architectureUnitName: contract.supplierName })
const team = contractOf(0).supplierName
const files = { remark: '', fileInfoList: [pdf] }

/**
 * Builds one receipt in three layers, where a later one wins: defaults, the empty remark with its
 * file, then `more`. A caller that gives no amount gets 5,000, while the scrap sale replaces it
 * with 3,600.5. The type goes into the id as well, so two receipts of one type would share an id.
 */
const receipt = (type: string, title: string, more: object = {}) => ({
  ...{ otherReceiptsInfoId: `receipt${type}`, type, title, payeeCompanyName: '第一工程公司', proposedCollectionAmount: 5_000, deptName: '成本部' },
  ...files,
  ...more,
})
// The codes end in the receipt's type, and the `flowCode` of the receipts below builds the same
// string. A further type needs its digit here too, or its rows would point to a code that this
// loop has not defined.
for (const type of ['0', '1', '2', '3']) defineFlow(`f_other_receipts_info_${type}`, flow('其他收款', step('收款办理', 'handle')))

const temporary = { isRefund: '1', temporaryPaymentTypeName: '押金', hasContract: '0', paymentUnit: team }
/** What the company has received is entered at a PC. */
const entered = {
  ...{ receivedAmount: 50_000, paymentDate: day(-2), receiptsVoucherList: [paper('银行回单')] },
  ...{ receiptsAccountName: accountName, receiptsBankAccounts: bankAccounts, receiptsBank: bank },
}
const lent = { title: '临时设施使用押金', temporaryPaymentTypeName: '押金' }

/** What is due for the last period is invoiced in parts. */
const invoicing = (invoiceId: string, place: number) => {
  // The tax number and address are read from the `ownerContracts` entry itself, while the other
  // contract fields come through `ownerContractOf`. The `!` only quiets the compiler: a place past
  // the end of the list makes this destructuring throw while the module loads.
  const { taxpayerIdentification, address } = ownerContracts[place]!
  const contract = ownerContractOf(place)
  const { accountName: invoiceName, bank, bankAccounts: accountOpeningAnAccount } = accountOf(contract.architectureUnitName)
  const { due, invoiced, open, periodAmount } = invoicedOf(place)
  const { startDate: commencementStartDate, endDate: commencementEndDate } = periodOf(1)
  return {
    ...{ ...contract, invoiceId, secondPartyName: contract.companyName, receiptsPhase: '1', periods: '第 1 期' },
    ...{ commencementStartDate, commencementEndDate, periodAmount, currentInvoiceAmount: 1_000_000 },
    ...{ cumulativeSumReceivable: due, cumulativeAmountInvoice: invoiced, notMakeInvoiceAmount: open },
    ...{ invoiceTypeName: '增值税专用发票', addedTax: '9%', addedMethod: '一般计税', invoiceName, identificationNumber: taxpayerIdentification },
    ...{ bank, accountOpeningAnAccount, address, proceedsInvoiceDetailList: [], ...files },
  }
}
// `goesOnIn` names this code when an approved invoice request moves on. The nodes are written out
// instead of calling `flow`, which would put a financial approval in front of the issuing step.
defineFlow('f_proceeds_invoice_handle', { name: '开票办理', nodes: [step('开具发票', 'handle')] })

const borrower = accountOf('李建军')
/**
 * `auditAmount` and `handleState` start as null, for a loan without an approved amount. `more`
 * comes last so that `approvedLoan` can fill the amount in; placed earlier, it would be set back
 * to null.
 */
const loan = (loanBillId: string, loanReason: string, loanAmount: number, more: object = {}) => ({
  ...{ loanBillId, loanReason, loanCode: serial('JZ'), costAttribution: '工程', costAttributionCode: '0', belongDeptName: '云湖花园项目部' },
  ...{ loanType: '01', loanAmount, payWay: '银行转账', receiptAccountName: borrower.accountName, receiptAccount: borrower.bankAccounts },
  ...{ receiptAccountBank: borrower.bank, auditAmount: null, handleState: null, ...files, ...more },
})
const approvedLoan = (auditAmount: number) => ({ payAccountName: '第一工程公司', payAccountId: '1', auditAmount })

/** What the owner of the first project pays counts against the invoice, of which a part was paid before. */
const { invoiceAmount, collected } = invoicedOf(0)
/**
 * Drawn once, outside `collection`, because both collections count against the same invoice; a
 * call inside would ask for a number each time.
 */
const linkedInvoice = invoiceNumber()
/**
 * `cancelledAmount` is what had been set against the invoice before this collection. The first
 * call passes `collected`, the second `collected + drawn`. On an invoice of 3,000,000 with 500,000
 * collected, the first would leave 1,300,000 open and the second 950,000. Nothing stops the
 * remainder at zero, so the sums have to fit the invoice.
 */
const collection = (receivableAmount: number, cancelledAmount: number) => {
  return {
    ...{ ...ownerContractOf(0), receivableAmount, receivableDate: day(-2), secondAccountName: accountName, secondBankAccounts: bankAccounts },
    ...{ secondBank: bank, invoicingSituation: '已开票', ...files },
    proceedsFirstCollectionInvoiceList: [
      {
        ...{ linkedInvoice, invoiceAmount, cancelledAmount, cancelAmount: receivableAmount },
        unCancelAmount: invoiceAmount - cancelledAmount - receivableAmount,
      },
    ],
  }
}
const [drawn, deducted] = [1_200_000, 350_000]

const opening = (id: string) => {
  // What is due is taken as 80% of the production value, so the value is worked back by dividing:
  // 800,000 due gives 1,000,000. What has been paid fills both the payment and the accumulated
  // payment, which are therefore equal in an opening record.
  const { due: shouldPay, paid: paymentAmount } = balanceOf(contractOf(0))
  return {
    ...{ id, ...projectOf(0), fileInfoList: [pdf] },
    initialPaymentInputDetailList: [
      {
        ...{ ...contractOf(0), orderNo: serial('QC'), firstPartyName: '第一工程公司', secondPartyName: team, productiveValue: shouldPay / 0.8 },
        ...{ shouldPay, paymentAmount, accumulativePaymentAmount: paymentAmount, deadlineDate: day(-60) },
      },
    ],
  }
}

/** What a team is to be paid next, of what is still due to it. */
const arrangement = (place: number, paymentAmount: number) => {
  // Here the remainder counts what has been applied for, not what has been paid. With 900,000 due
  // and 600,000 applied for, `notSumArrangement` is 300,000; the `paymentAmount` of this
  // arrangement is not taken off it.
  const { due, applied } = balanceOf(contractOf(place))
  return {
    ...{ ...contractOf(place), ...teamOf(contractOf(place)), receiptsPhase: '1', periods: '2', phase: '2' },
    ...{ commencementStartDate: day(-40), commencementEndDate: day(-10), paymentAmount, currentInvoiceAmount: paymentAmount, payDate: day(6) },
    ...{ cumulativeSumPayment: due, cumulativeSumArrangement: applied, notSumArrangement: due - applied, settlement: '0' },
    ...{ arrangementRemark: '节前支付劳务工资', pushFinance: '1' },
  }
}
/** The last part of what was kept back from a team. */
function guarantee(place: number) {
  // The result of `arrangement` with a payment of 0 is the base, and the sums and texts for the
  // retention are laid over it. `paymentAmount` and `currentInvoiceAmount` therefore stay 0, while
  // `payAmount` carries the share of the contract amount.
  const payAmount = share(contractOf(place).contractAmount, 3)
  const sums = { payAmount, currentArrangeAmount: payAmount, cumulativeSumArrange: payAmount, notCumulativeSum: 0 }
  return { ...arrangement(place, 0), ...sums, receiptsPhase: '质保金', settlement: '1', arrangementRemark: '质保期满，无维修扣款' }
}

const material = { name: '镀锌钢管', materialSpecification: 'DN50', materialModel: 'Q235', materialUnit: '米' }
const scaffold = { name: '盘扣式脚手架', materialSpecification: 'φ48×3.2', materialModel: 'B 型', materialUnit: '吨' }
/** By the way that something is procured: the paper, what it lists, how much of it at which price, and who is paid. */
const procured = {
  采购: {
    itemType: '收料单',
    what: material,
    quantity: 300,
    price: 42.5,
    payee: supplyContractOf(1).supplierName,
    contractNo: supplyContractOf(1).contractCode,
  },
  租赁: { itemType: '租赁单', what: scaffold, quantity: 45, price: 180, payee: leaseContractOf(1).supplierName, contractNo: leaseContractOf(1).contractCode },
  调拨: { itemType: '调拨单', what: material, quantity: 120, price: 38, payee: '云湖花园项目部', contractNo: '' },
}
const purchase = (purchasePayId: string, procurementMethod: keyof typeof procured) => {
  const { itemType, what, quantity, price, payee, contractNo } = procured[procurementMethod]
  // One total serves as the quota, the receiving price and the approved amount, which agree
  // because other expenses are 0. The purchase comes to 300 × 42.5 = 12,750, the lease to 45 × 180
  // = 8,100 and the transfer to 120 × 38 = 4,560.
  const total = cal.accMul(quantity, price)
  return {
    ...{ purchasePayId, ...projectOf(1), procurementMethod, payWay: '银行转账', supplierName: payee, rentStartDate: day(-30), rentEndDate: day() },
    ...{ isLastRent: '0', outPlace: '云湖花园一期', payee, payoffApplicant: '范仓实', pushFinance: '1', payAcctUnit: '第一工程公司' },
    ...{ payeeUser: payee, payQuota: total },
    materialExpenseInfoListVoList: [
      {
        ...{ id: newId(), itemNo: serial('DZ'), contractNo, itemType, ...what, receivingQuantity: quantity, currentRentQuantity: quantity },
        ...{ receivingTotalPrice: total, otherExpenses: 0, approvalAmount: total, costSubjects: procurementMethod === '租赁' ? '周转材料租赁费' : '材料费' },
      },
    ],
  }
}

export default area(
  records({
    detail: api.otherReceipts_detail,
    save: api.otherReceipts_addOrUpdate,
    id: 'otherReceiptsInfoId',
    // Picked from the row itself, so one set of handlers serves several flows: type '2' runs in
    // f_other_receipts_info_2.
    flowCode: ({ type }) => `f_other_receipts_info_${type}`,
    title: ({ title }) => title,
    rows: [
      receipt('0', '废钢筋出售', {
        ...{ ...projectOf(0), attributionName: '工程', assignDeptName: '云湖花园项目部', supplierName: '杭州绿源再生资源回收有限公司' },
        proposedCollectionAmount: 3_600.5,
        definedFileInfoList: [{ definedFileName: '过磅单', fileInfoList: [pdf] }],
      }),
      receipt('1', '材料采购投标保证金', {
        ...temporary,
        ...entered,
        proposedCollectionAmount: entered.receivedAmount,
        temporaryPaymentTypeName: '投标保证金',
        paymentUnit: '恒远建材有限公司',
      }),
      receipt('2', lent.title, { ...temporary, ...projectOf(1) }),
      receipt('3', '班组违章罚扣', {
        ...{ ...contractOf(2), ...teamOf(contractOf(2)), typeName: '罚扣款', transactionTypeName: '现金', proposedCollectionAmount: 3_600.5 },
        constructionTeamRewardPenaltyDeductionNumber: `JF-${contractOf(2).contractCode.slice(3)}-05`,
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
        ...{ refundId: 'refund1', type: '2', ...lent, payeeCompanyName: '第一工程公司', ...projectOf(0) },
        ...{ collectionAmount: 8_000, accumulatedRefundAmount: 3_000, remainingUnreturnedAmount: 5_000, refundAmount: 5_000, refundDate: day(-1) },
        ...{ collectMember: team, collectBank: accountOf(team).bank, collectAccount: accountOf(team).bankAccounts },
        ...{ refundAccountName: accountName, refundBankAccounts: bankAccounts, refundBank: bank, paymentVoucherList: [paper('银行回单')], ...files },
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
        ...{ paymentDate: day(-1), accountName, bankAccounts, accountBankName: bank, payFileInfoList: [paper('银行回单')], ...files },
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
    // The list is rebuilt from scratch on each call, so calling it again adds no duplicates.
    // `flatMap` joins the entries of the record's processes into one list, and only the id of each
    // is kept, as `flowId`. `void` makes the callback return undefined, where the assignment alone
    // would hand back the array.
    changed: (record) => void (record.flowList = processesOf(record).flatMap(({ entries }) => entries.map(({ id: flowId }) => ({ flowId })))),
    rows: [
      sent(loan('loan1', '工地零星采购', 5_000)),
      sent(loan('loan2', '项目部办公用品', 1_200), '李建军', 1),
      sent(loan('loan3', '应急排水设备租赁', 6_800, { ...approvedLoan(6_800), loanType: '03' }), '李建军', 2),
      sent(loan('loan4', '工伤垫付', 10_000, { ...approvedLoan(8_000), stockId, accountName, bankAccounts, bank }), '李建军', 3),
    ],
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
        ...{ proceedsFirstCollectionId: 'collection1', ...collection(drawn, collected) },
        ...{ receivableTypeCode: 'first_collection_receivable_02', receivableTypeName: '承兑汇票' },
        proceedsFirstCollectionBillList: [
          {
            ...{
              drawBillTypeName: '银行承兑汇票',
              billNumber: `1302331000016${day(-10).replaceAll('-', '')}1`,
              drawBillBy: ownerContractOf(0).architectureUnitName,
            },
            ...{ drawBillDate: day(-10), billExpireDate: day(170), billAmount: drawn },
          },
        ],
      }),
      sent({
        ...{ proceedsFirstCollectionId: 'collection2', ...collection(deducted, collected + drawn), deductionTypeName: '甲供材抵款' },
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
        ...{ proceedId: 'proceed1', ...ownerContractOf(0), ...files, invoiceAmount: retentionOf(0).received, invoiceNumber: invoiceNumber() },
        ...{ invoiceDate: day(-9), payeeUser: '沈经办', receiptDate: day(-7) },
      }),
    ],
  }),
  records({
    detail: api.paymentInputGetInfo,
    save: api.submitFlow,
    // The id decides, not a field of the form: 'opening2' goes through the team's flow and any
    // other id through the general one.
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
    rows: [sent({ arrangementId: 'arrangement1', ...arrangement(0, 120_000) }, '韩预珍')],
  }),
  records({
    detail: api.getTeamGuarantee,
    id: 'guaranteeId',
    flowCode: 'f_team_guarantee',
    title: ({ engineeringName }) => `${engineeringName}质保金安排`,
    flow: flow('质保金资金安排'),
    rows: [sent({ guaranteeId: 'guarantee1', ...guarantee(1) }, '韩预珍')],
  }),
  records({
    detail: api.getPurchasePay,
    id: 'purchasePayId',
    flowCode: 'purchase_pay',
    title: ({ procurementMethod }) => `材料${procurementMethod}支付`,
    flow: { name: '采购支付', nodes: [task('成本会计审批', by.finance('成本会计审批'), { phase: '1' }), step('财务负责人审批', '2')] },
    /** These records write the field's name with a small "i". */
    view: ({ processInstanceId }) => ({ processinstanceId: processInstanceId, processInstanceId: undefined }),
    rows: (['采购', '租赁', '调拨'] as const).map((method, index) => sent(purchase(`purchase${index + 1}`, method), '范仓实')),
  }),
  {
    // Gives the same sums for any `applyId` and only echoes the id back. The 60,000 applied for is
    // half of the 120,000 arranged. The cumulative sum is what has been paid and the remainder is
    // `due - paid`, unlike in `arrangement`, which counts what has been applied for.
    [api.getTeamPay]({ applyId }: Body) {
      const { due, paid } = balanceOf(contractOf(0))
      return {
        ...arrangement(0, 120_000),
        ...{ currentArrangeAmount: 120_000, createBy: '韩预珍', createTime: day(-8) },
        teamPayApply: {
          ...{ applyId, flowStatus: '2', payAmount: 60_000, cumulativeSumArrange: paid, notCumulativeSum: due - paid, settlement: '0' },
          ...{ payMethodName: '网银支付', payeeUserName: team },
        },
      }
    },
  },
)
