/*
 * Answers for payments asked for under contracts, in two sets of records: applications to
 * suppliers and applications of teams. Both take their sums from the contract's balance through
 * `application`, and both pass finance approval and then a payment step. Their `changed` hook,
 * made by `follow`, works out the phase and the running sums from the record's latest process and
 * its entered payments. The app reads and saves a team's application in a nested shape, so the
 * handlers at the end convert between that and the flat record.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { accountOf } from '../data/accounts'
import { balanceOf, contractOf, supplyContractOf } from '../data/contracts'
import { totalOf } from '../data/money'
import { processesOf, waitingTasks } from '../flow/engine'
import { approval, area, by, day, paper, pdf, records, sent, type Area, type Body, type Handler } from '../kit'

/**
 * Builds the fields that both kinds of application share. The new payment counts as applied for
 * already: with 500,000 due and 200,000 applied, the cumulative amount is 300,000 and 200,000
 * stays open. `more` is spread last, so its fields replace those of the same name.
 */
const application = (contract: ReturnType<typeof contractOf>, more: object) => {
  const { applied, due } = balanceOf(contract)
  const { accountName: payeeUserName, bank, bankAccounts } = accountOf(contract.supplierName)
  const payAmount = 100_000
  return {
    ...contract,
    ...{ architectureUnitName: contract.supplierName, paymentType: '0', remark: '', fileInfoList: [pdf] },
    payAccountName: contract.companyName,
    ...{ cumulativePayable: due, cumulativePayAmount: applied + payAmount, notCumulativePayAmount: due - applied - payAmount, payAmount },
    ...{ payMethodId: '', payMethodName: '', payeeUserName, bank, bankAccounts },
    ...more,
  }
}

const approving = ['发起人', '财务负责人审批']
/**
 * `follow` finds the payment step by this name, so the node and the comparison have to share it.
 */
const paying = '付款办理'
const flow = (name: string, phase: string) => ({
  name,
  nodes: [approval('财务负责人审批', by.finance('财务负责人审批')), approval(paying, by.finance(paying), { phase })],
})

/** Takes in the payments that have been entered. The sums are the contract's until it is paid, and those of this payment from then on. */
const follow = (list: string) => (record: Body) => {
  // The latest process decides. A record without one counts as not being paid and gets phase '0'.
  const process = processesOf(record).at(-1)
  // Phase '1' begins when the payment step waits and stays once the process has ended with '1',
  // when its tasks no longer tell.
  const isPaying = process && (process.endStatus === '1' || waitingTasks(process).some(({ node }) => node.name === paying))
  record.processPhase = isPaying ? '1' : '0'
  const payments: Body[] = record[list] ?? []
  // An entry without an amount, such as the blank one in the second supplier row, gets no status.
  for (const payment of payments) if (payment.payAmount) payment.status = '1'
  const made = totalOf(payments, 'payAmount')
  // This works on the record itself because `application` has copied the contract's fields into
  // it.
  const { due, paid } = balanceOf(record as { contractAmount: number })
  // Before the payment step, 200,000 paid of 500,000 due gives a sum of 200,000 and leaves
  // 300,000. In that step, 40,000 entered for an application of 100,000 gives 40,000 and leaves
  // 60,000.
  const [sum, all] = isPaying ? [made, record.payAmount] : [paid + made, due]
  Object.assign(record, { cumulativeSumArrange: sum, notCumulativeSum: cal.accSub(all, sum) })
}

const buyer = { applyUserName: '尤购明' }
/**
 * A distance of -6 puts the request six days back and the required date one day ahead.
 */
const askedOn = (distance: number) => ({ createTime: `${day(distance)} 14:06:20`, paymentDate: day(distance), requireDate: day(distance + 7) })
const suppliers = records({
  detail: [api.purchasePayApply_getPurchasePayApply, api.purchasePayHandle_getPurchasePayHandle],
  save: { [api.purchasePayApply_saveOrUpdatePurchasePayApply]: approving, [api.purchasePayHandle_saveOrUpdatePurchasePayHandleList]: [paying] },
  id: 'purchasePayApplyId',
  flowCode: 'purchase_pay_apply',
  title: ({ engineeringName }) => `${engineeringName}采购付款`,
  flow: flow('采购支付申请', 'confirm'),
  changed: follow('purchasePayHandleList'),
  rows: [
    sent(application(supplyContractOf(0), { ...buyer, purchasePayApplyId: 'supplier1', ...askedOn(-2) }), '尤购明'),
    sent(
      application(supplyContractOf(1), {
        ...{ ...buyer, purchasePayApplyId: 'supplier2', ...askedOn(-6) },
        purchasePayHandleList: [{}],
      }),
      '尤购明',
      1,
    ),
  ],
})

const papers = {
  wageFileInfo: [paper('工资表')],
  realNameCheckFileInfo: [paper('实名制核对情况表')],
  receipt: [paper('收据')],
  finalStatementFileInfo: [],
  clearanceCertificateFileInfo: [],
  payWagesFileInfo: [],
}
/**
 * `view` drops entries of this type before it adds this one, so the images appear once even if a
 * saved list holds them already.
 */
const attendance = { definedFileName: '工人考勤影像', definedFileType: '8', fileInfoList: [paper('工人考勤影像')] }
const teams = records({
  detail: api.fTeamArrangementNew_getTeamApplyHandleMessageList,
  save: { [api.fTeamArrangementNew_saveOrUpdateTeamApplyInfo]: approving, [api.fTeamArrangementNew_saveOrUpdateTeamApplyHandleList]: [paying] },
  id: 'applyId',
  flowCode: 'f_team_pay_apply',
  title: ({ engineeringName }) => `${engineeringName}班组付款`,
  flow: flow('预结算支付申请', 'handle'),
  changed: follow('teamPayHandleList'),
  /** What the company has named itself stays with the application, which is sent without it, and the payments with it. */
  view: ({ definedFileInfoList }) => ({
    definedFileInfoList: [...definedFileInfoList.filter(({ definedFileType }: Body) => definedFileType !== attendance.definedFileType), attendance],
  }),
  rows: [0, 1].map((steps) =>
    sent(
      application(contractOf(steps + 2), {
        ...{ applyId: `team${steps + 1}`, architectureName: contractOf(steps + 2).supplierName, applyUserName: '韩预珍' },
        ...{ type: '1', periods: '1', applyDate: day(-3), payDate: day(4), ...papers },
        definedFileInfoList: [{ definedFileName: '工资表', definedFileType: 1, fileInfoList: [pdf] }],
      }),
      '韩预珍',
      steps,
    ),
  ),
}) as Record<string, Handler>

/** While it is approved, a team's application has what is applied for, and its flow, in a record of its own. */
const inner = ['paymentType', 'cumulativePayable', 'cumulativeSumArrange', 'notCumulativeSum', 'payAmount', 'cumulativePayAmount', 'notCumulativePayAmount']
  .concat(['payMethodName', 'payeeUserName', 'bank', 'bankAccounts'])
  .concat(['taskHandledById', 'processInstanceId', 'processParam', 'processMessagesList'])

export default area(suppliers, teams as Area, {
  [api.fTeamArrangementNew_getTeamPayInfo](body, call) {
    // The flat record is split by `inner`, so a field lands either beside `teamPayApply` or inside
    // it, not in both.
    const fields = Object.entries(teams[api.fTeamArrangementNew_getTeamApplyHandleMessageList]!(body, call) as Body)
    const part = (isInner: boolean) => Object.fromEntries(fields.filter(([field]) => inner.includes(field) === isInner))
    return { ...part(false), teamPayApply: part(true) }
  },
  // The reverse of the split above: the nested fields are spread last and win over outer ones of
  // the same name. A body without `teamPayApply` is stored as it came.
  [api.fTeamArrangementNew_saveOrUpdateTeamApplyInfo]: ({ teamPayApply, ...application }, call) =>
    teams[api.fTeamArrangementNew_saveOrUpdateTeamApplyInfo]!({ ...application, ...teamPayApply }, call),
})
