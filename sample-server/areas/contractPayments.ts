import * as api from '@/api'
import { contractOf } from '../data/contracts'
import { processesOf, waitingTasks } from '../flow/engine'
import { approval, area, by, day, pdf, records, sent, type Area, type Body, type Handler } from '../kit'

const application = (place: number, more: object) => {
  const { engineeringId, engineeringName, engineeringFullName, contractId, contractCode, contractAmount } = contractOf(place)
  return {
    ...{ engineeringId, engineeringName, engineeringFullName },
    ...{ contractId, contractCode, contractName: `${engineeringName}采购合同`, contractAmount },
    ...{ riskInfoList: [], paymentType: '0', payAccountName: '第一工程公司', remark: '', applyUserName: '尤购明' },
    ...{ cumulativePayable: 860_000, cumulativePayAmount: 500_000, notCumulativePayAmount: 360_000, payAmount: 100_000 },
    ...{ cumulativeSumArrange: 0, notCumulativeSum: 100_000, payMethodId: '', payMethodName: '' },
    ...{ payeeUserName: '恒远建材有限公司', bank: '中国农业银行杭州余杭支行', bankAccounts: '19085101040012345', fileInfoList: [pdf] },
    ...more,
  }
}

const paying = '付款办理'
const flow = (name: string, phase: string) => ({
  name,
  nodes: [approval('财务负责人审批', by.finance('财务负责人审批')), approval(paying, by.finance(paying), { phase })],
})

/** Takes in the payments that have been entered. */
const follow = (list: string) => (record: Body) => {
  const process = processesOf(record).at(-1)
  const isPaying = process && waitingTasks(process).some(({ node }) => node.name === paying)
  record.processPhase = process && (isPaying || process.endStatus === '1') ? '1' : '0'
  const payments: Body[] = record[list] ?? []
  for (const payment of payments) if (payment.payAmount) payment.status = '1'
  record.cumulativeSumArrange = payments.reduce((total, { payAmount }) => total + Number(payAmount ?? 0), 0)
  record.notCumulativeSum = record.payAmount - record.cumulativeSumArrange
}

const suppliers = records({
  detail: [api.purchasePayApply_getPurchasePayApply, api.purchasePayHandle_getPurchasePayHandle],
  save: [api.purchasePayApply_saveOrUpdatePurchasePayApply, api.purchasePayHandle_saveOrUpdatePurchasePayHandleList],
  id: 'purchasePayApplyId',
  flowCode: 'purchase_pay_apply',
  title: ({ engineeringName }) => `${engineeringName}采购付款`,
  flow: flow('采购支付申请', 'confirm'),
  changed: follow('purchasePayHandleList'),
  rows: [
    sent(application(0, { purchasePayApplyId: 'supplier1', architectureUnitName: '恒远建材有限公司', paymentDate: day(-2), requireDate: day(5) }), '尤购明'),
    sent(
      application(1, {
        ...{ purchasePayApplyId: 'supplier2', architectureUnitName: '恒远建材有限公司', paymentDate: day(-6), requireDate: day(1) },
        purchasePayHandleList: [{}],
      }),
      '尤购明',
      1,
    ),
  ],
})

const papers = {
  wageFileInfo: [pdf],
  realNameCheckFileInfo: [pdf],
  receipt: [pdf],
  finalStatementFileInfo: [],
  clearanceCertificateFileInfo: [],
  payWagesFileInfo: [],
}
const teams = records({
  detail: api.fTeamArrangementNew_getTeamApplyHandleMessageList,
  save: api.fTeamArrangementNew_saveOrUpdateTeamApplyHandleList,
  id: 'applyId',
  flowCode: 'f_team_pay_apply',
  title: ({ engineeringName }) => `${engineeringName}班组付款`,
  flow: flow('预结算支付申请', 'handle'),
  changed: follow('teamPayHandleList'),
  rows: [0, 1].map((steps) =>
    sent(
      application(steps + 2, {
        ...{ applyId: `team${steps + 1}`, architectureName: '杭州众诚劳务有限公司', architectureUnitName: '杭州众诚劳务有限公司' },
        ...{ type: '1', periods: '1', applyDate: day(-3), payDate: day(4), payeeUserName: '杭州众诚劳务有限公司', ...papers },
        definedFileInfoList: [
          { definedFileName: '工资表', definedFileType: 1, fileInfoList: [pdf] },
          { definedFileName: '工人考勤影像', definedFileType: '8', fileInfoList: [pdf] },
        ],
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
    const fields = Object.entries(teams[api.fTeamArrangementNew_getTeamApplyHandleMessageList]!(body, call) as Body)
    const part = (isInner: boolean) => Object.fromEntries(fields.filter(([field]) => inner.includes(field) === isInner))
    return { ...part(false), teamPayApply: part(true) }
  },
  [api.fTeamArrangementNew_saveOrUpdateTeamApplyInfo]: ({ teamPayApply, ...application }, call) =>
    teams[api.fTeamArrangementNew_saveOrUpdateTeamApplyHandleList]!({ ...application, ...teamPayApply }, call),
})
