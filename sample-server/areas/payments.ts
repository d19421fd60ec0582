/*
 * Holds sample requests to pay suppliers and teams, and refunds of such payments. application and
 * refund each start from a contract, take the running totals from balanceOf and let the caller add
 * or replace fields through a last argument. Three kinds of request share the two approvals made
 * by flow, and two kinds of refund share the title, flow and view in refunds. The rows at the end
 * combine these parts to show drafts, sent requests and refunds at successive steps.
 */
import * as api from '@/api'
import { accountOf } from '../data/accounts'
import { balanceOf, contractOf, supplyContractOf } from '../data/contracts'
import { coveredBy, percentOf, serial, totalOf } from '../data/money'
import { approval, area, by, day, paper, pdf, records, sent, task, type Body } from '../kit'

/** Asks for what the invoices come to, or for an advance. */
function application(contract: ReturnType<typeof contractOf>, invoices: Body[], more: Body = {}) {
  // The contract's supplier is the payee, and requests call it architectureUnitName.
  const { supplierName: architectureUnitName } = contract
  // Presence of this amount in more is what marks a request as an advance.
  const advance: number | undefined = more.totalThisAdvancePayAmount
  // An advance comes before anything is owed, so its running totals are 0 and the balance is not
  // looked up.
  const { due, applied, paid } = advance ? { due: 0, applied: 0, paid: 0 } : balanceOf(contract)
  const { bank, bankAccounts } = accountOf(architectureUnitName)
  // Unpaid and unapplied amounts are both measured from what is due. The amount asked for is the
  // advance or else the sum of thisWriteOffAmount over the invoices, and billSituation depends on
  // whether there are any invoices. more is spread last, so a caller can put its own order number
  // in place of the QK one.
  return {
    ...contract,
    payAccountName: contract.companyName,
    payApplyOrderNo: serial('QK'),
    architectureUnitName,
    accumulativePayableAmount: due,
    accumulativePaymentAmount: paid,
    accumulativeUnpaidAmount: due - paid,
    accumulativeApplyAmount: applied,
    accumulativeUnApplyAmount: due - applied,
    billSituation: invoices.length ? '发票已到' : '发票未到',
    payApplyUserName: '李建军',
    payApplyDate: day(-1),
    remark: '',
    fileInfoList: [pdf],
    payApplyAmount: advance ?? totalOf(invoices, 'thisWriteOffAmount'),
    payReqDate: day(7),
    payMethodTypeName: '银行转账',
    payeeUserName: architectureUnitName,
    payeeBankName: bank,
    payeeBankAccountName: bankAccounts,
    obtainInvoiceWriteOffList: invoices,
    ...more,
  }
}
/**
 * A function rather than a constant, so the draft and the sent request are separate objects with
 * order numbers of their own.
 */
const purchase = () => application(supplyContractOf(0), [coveredBy(200_000, 120_000, 30_000), coveredBy(90_000.55)])
/** Nothing has been paid for it yet. */
const prepaid = supplyContractOf(3)

/**
 * Two approvals in a row under the given name, for requests that differ only in what they pay.
 */
const flow = (name: string) => ({ name, nodes: [approval('项目经理审批', by.people('周明远')), approval('财务总监审批', by.people('魏金衡'))] })

/** Something of the last payment comes back. */
const refund = (contract: ReturnType<typeof contractOf>, refundAmount: number, more: object) => {
  // What was paid so far on the contract, used both as the actual payment and as the invoice cover
  // below.
  const { paid } = balanceOf(contract)
  // The money flows back, so the contract's own company is the collecting unit here and not the
  // supplier. more comes last and supplies the reason, or another order number.
  return {
    ...contract,
    orderNo: serial('TK'),
    collectionUnit: contract.companyName,
    payApplyOrderNo: serial('QK'),
    actualPaymentAmount: paid,
    refundAmount,
    submitDate: day(-3),
    fileInfoList: [pdf],
    obtainInvoiceWriteOffList: [coveredBy(paid)],
    ...more,
  }
}

/**
 * Spread into both refund kinds. An approval is followed by a receipt step run by finance. While
 * the status is handle, the view moves the current handler to handleById and blanks
 * taskHandledById, so the two are not shown as the same thing; in any other status it changes
 * nothing.
 */
const refunds = {
  title: ({ engineeringName }: Body) => `${engineeringName}退款`,
  flow: {
    name: '退款',
    nodes: [approval('部门负责人审批', by.people('周明远')), task('收款办理', by.finance('收款办理'))],
  },
  /** The receipt has handlers of its own; those of the approval stay. */
  view: ({ flowStatus, taskHandledById }: { flowStatus: string; taskHandledById: string }) =>
    flowStatus === 'handle' ? { handleById: taskHandledById, taskHandledById: '' } : {},
}
/**
 * The fields that the receipt step fills in, with the group's basic account as the receiving one.
 * The row for 18,400 passes that amount twice, as the refund and as the sum received, and the two
 * should agree.
 */
const received = (amount: number) => {
  const { accountName: collectionAccountName, bankAccounts: collectionAccount, bank: collectionBank } = accountOf('示例建设集团基本户')
  return {
    actualCollectionAmount: amount,
    collectionDate: day(-1),
    collectionAccountName,
    collectionAccount,
    collectionBank,
    collectionVoucher: [paper('银行回单')],
  }
}
/**
 * A refund of an overpayment, type 2. It holds no serial number, so one shared object is enough.
 */
const supplier = { supplier: '恒远建材有限公司', refundType: '2', refundTypeText: '多付退款', remark: '多付货款退回' }
/**
 * Starts from supplier and turns it into a return of goods, type 1, with the number of the return
 * order. It is a function so that serial runs for each refund.
 */
const returned = () => ({ ...supplier, refundType: '1', refundTypeText: '退货退款', returnOrderNo: serial('TH'), remark: '不合格材料已退场' })
/**
 * Replaces the payApplyOrderNo that refund sets with a BF number, the prefix that team payment
 * requests use above.
 */
const team = () => ({ orderNo: serial('TB'), payApplyOrderNo: serial('BF'), architectureUnitName: '杭州众诚劳务有限公司', remark: '重复计量的工程量已核减' })

/**
 * In the refund kinds the shared part is spread before rows. The third argument of sent rises from
 * row to row, and the receipt fields appear only in the row with 2.
 */
export default area(
  records({
    detail: api.fPayPurchaseManger_getPayPurchaseApplyInfo,
    save: api.fPayPurchaseManger_saveOrUpdatePayPurchaseApply,
    id: 'payApplyId',
    flowCode: 'f_pay_purchase_apply',
    flow: flow('采购支付申请'),
    rows: [purchase(), sent(purchase())],
  }),
  records({
    detail: api.f_purchase_pre_payment_detail,
    save: api.f_purchase_pre_payment_insertUpdate,
    id: 'payApplyId',
    flowCode: 'f_purchase_pre_payment',
    flow: flow('采购预付款申请'),
    rows: [
      sent(
        application(prepaid, [], {
          payApplyOrderNo: serial('YF'),
          totalThisAdvancePayAmount: 125_000,
          totalThisAdvancePayRate: percentOf(125_000, prepaid.contractAmount),
        }),
      ),
    ],
  }),
  records({
    detail: api.fPayTeamManger_getPayTeamApplyInfo,
    save: api.fPayTeamManger_saveOrUpdatePayTeamApply,
    id: 'payApplyId',
    flowCode: 'f_pay_team_apply',
    flow: flow('班组支付申请'),
    rows: [
      sent(
        application(contractOf(2), [coveredBy(86_500)], {
          payApplyOrderNo: serial('BF'),
          payTypeCode: '1',
          isPartyAPay: '0',
          definedFileInfoList: [
            { definedFileName: '工资发放表', fileInfoList: [pdf] },
            { definedFileName: '实名制考勤表', fileInfoList: [] },
          ],
        }),
      ),
    ],
  }),
  records({
    detail: api.f_purchase_refund_detail,
    save: api.f_purchase_refund_insertUpdate,
    flowCode: 'f_pay_purchase_refund',
    ...refunds,
    rows: [
      refund(supplyContractOf(0), 36_000, returned()),
      sent(refund(supplyContractOf(0), 36_000, returned())),
      sent(refund(supplyContractOf(1), 5_200.5, supplier), '李建军', 1),
      sent(refund(supplyContractOf(2), 18_400, { ...returned(), ...received(18_400) }), '李建军', 2),
    ],
  }),
  records({
    detail: api.f_refund_team_detail,
    save: api.f_refund_team_insertUpdate,
    flowCode: 'f_pay_team_refund',
    ...refunds,
    rows: [sent(refund(contractOf(3), 12_000, team())), sent(refund(contractOf(0), 8_600, team()), '李建军', 1)],
  }),
)
