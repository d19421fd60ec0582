import * as api from '@/api'
import { contractOf } from '../data/contracts'
import { approval, area, by, day, pdf, photo, records, sent, task } from '../kit'

const contract = (place: number, party: string) => {
  const { engineeringId, engineeringName, engineeringFullName, contractId, contractCode, contractAmount } = contractOf(place)
  return {
    engineeringId,
    engineeringName,
    engineeringFullName,
    contractId,
    contractCode,
    contractName: `${engineeringName}${party}合同`,
    contractAmount,
    riskInfoList: [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '分包单位付款比例超过合同约定' }],
  }
}

const invoice = (invoiceNumber: string, totalPriceTax: number, thisWriteOffAmount: number, earlier = 0) => ({
  obtainInvoiceWriteOffId: `w${invoiceNumber}`,
  obtainInvoiceId: `i${invoiceNumber}`,
  invoiceNumber,
  totalPriceTax,
  thisWriteOffAmount,
  alreadyWriteOffAmount: thisWriteOffAmount + earlier,
  unWriteOffAmount: totalPriceTax - thisWriteOffAmount - earlier,
  invoicePhoto: [photo],
  createBy: '姜会平',
})

const application = (place: number, architectureUnitName: string, payApplyAmount: number, more: object = {}) => ({
  ...contract(place, '采购'),
  payAccountName: '示例建设集团第一工程公司',
  payApplyOrderNo: `QK-2024-0${place + 1}8`,
  architectureUnitName,
  accumulativePayableAmount: 860_000,
  accumulativePaymentAmount: 400_000,
  accumulativeUnpaidAmount: 460_000,
  accumulativeApplyAmount: 400_000,
  billSituation: '发票已到',
  secondPartySubjectName: '钱多福',
  payApplyUserName: '李建军',
  payApplyDate: day(-1),
  remark: '',
  fileInfoList: [pdf],
  payApplyAmount,
  payReqDate: day(7),
  payMethodTypeName: '银行转账',
  payeeUserName: architectureUnitName,
  payeeBankName: '中国农业银行杭州余杭支行',
  payeeBankAccountName: '19085101040012345',
  obtainInvoiceWriteOffList: [invoice('24332000000088880001', 200_000, 120_000, 30_000), invoice('24332000000088880002', 90_000.55, 90_000.55)],
  ...more,
})

const flow = (name: string) => ({ name, nodes: [approval('项目经理审批', by.people('周明远')), approval('财务总监审批', by.people('魏金衡'))] })

const refund = (place: number, refundAmount: number, more: object) => ({
  ...contract(place, '采购'),
  orderNo: `TK-2024-0${place + 1}3`,
  collectionUnit: '示例建设集团第一工程公司',
  payApplyOrderNo: `QK-2024-0${place + 1}8`,
  actualPaymentAmount: 400_000,
  refundAmount,
  submitDate: day(-3),
  remark: '多付货款退回',
  fileInfoList: [pdf],
  obtainInvoiceWriteOffList: [invoice('24332000000088880009', 400_000, 400_000)],
  ...more,
})

const refunds = {
  flow: {
    name: '退款',
    nodes: [approval('部门负责人审批', by.people('周明远')), task('收款办理', by.finance('收款办理'))],
  },
  /** The receipt has handlers of its own; those of the approval stay. */
  view: ({ flowStatus, taskHandledById }: { flowStatus: string; taskHandledById: string }) =>
    flowStatus === 'handle' ? { handleById: taskHandledById, taskHandledById: '' } : {},
}
const receipt = {
  actualCollectionAmount: 36_000,
  collectionDate: day(-1),
  collectionAccountName: '示例建设集团基本户',
  collectionAccount: '33001616135053018888',
  collectionBank: '中国建设银行杭州西湖支行',
  collectionVoucher: [pdf],
}
const supplier = { supplier: '恒远建材有限公司', refundType: '1', refundTypeText: '退货退款', returnOrderNo: 'TH-2024-011' }
const team = { architectureUnitName: '杭州众诚劳务有限公司' }

export default area(
  records({
    detail: api.fPayPurchaseManger_getPayPurchaseApplyInfo,
    save: api.fPayPurchaseManger_saveOrUpdatePayPurchaseApply,
    id: 'payApplyId',
    flowCode: 'f_pay_purchase_apply',
    flow: flow('采购支付申请'),
    rows: [application(0, '恒远建材有限公司', 210_000.55), sent(application(0, '恒远建材有限公司', 210_000.55))],
  }),
  records({
    detail: api.f_purchase_pre_payment_detail,
    save: api.f_purchase_pre_payment_insertUpdate,
    id: 'payApplyId',
    flowCode: 'f_purchase_pre_payment',
    flow: flow('采购预付款申请'),
    rows: [
      sent(application(1, '恒远建材有限公司', 125_000, { totalThisAdvancePayAmount: 125_000, totalThisAdvancePayRate: 10, obtainInvoiceWriteOffList: [] })),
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
        application(2, '杭州众诚劳务有限公司', 86_500, {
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
      refund(0, 36_000, supplier),
      sent(refund(0, 36_000, supplier)),
      sent(refund(1, 5_200.5, { ...supplier, refundType: '2', refundTypeText: '多付退款' }), '李建军', 1),
      sent(refund(2, 36_000, { ...supplier, ...receipt }), '李建军', 2),
    ],
  }),
  records({
    detail: api.f_refund_team_detail,
    save: api.f_refund_team_insertUpdate,
    flowCode: 'f_pay_team_refund',
    ...refunds,
    rows: [sent(refund(3, 12_000, team)), sent(refund(3, 12_000, team), '李建军', 1)],
  }),
)
