/*
 * Serves progress payments and final settlements declared to the owner, with sample rows at
 * several stages. Both kinds share changed, which stores amounts and translates the flow's node
 * into the page's node and phase, and both end with the steps in declaring. Their views look up
 * earlier amounts in the one payments array, so a settlement shows the progress payments that went
 * before it. Figures are held as entries, one for each filled column, and a further column is
 * filled as a declaration moves on.
 */
import * as api from '@/api'
import { jointVenture, ownerContractOf } from '../data/contracts'
import { keepAmounts, lastAmounts } from '../data/declarations'
import { amounts, confirmed, openingOf, periodOf, sumsWith } from '../data/ownerPayments'
import { projectMoney } from '../data/projectMoney'
import { waitingNode } from '../flow/engine'
import { approval, area, by, day, now, pdf, projects, records, sent, task, type Body } from '../kit'

/** `processNode` and `processPhase` by the flow's nodes. */
const places: Record<string, [node: string, phase: string]> = {
  发起人: ['0', '0'],
  进度确认: ['1', '0'],
  确认审核: ['1', '1'],
  项目申报: ['1', '2'],
  公司审批: ['2', '3'],
  甲方确认: ['3', '4'],
}

/**
 * Runs after a record changes. Amounts are kept first, before the early return, so a draft that
 * has no flow yet is covered as well.
 */
function changed(record: Body) {
  keepAmounts(record)
  const node = waitingNode(record)
  // Only a record with neither a waiting node nor a process instance is left alone. One with an
  // instance but no node has finished and goes on.
  if (!node && !record.processInstanceId) return
  // A finished flow has no node, finds no entry under the empty key and falls to node 4, phase 5.
  // A node name missing from places would land there too, so a new step needs an entry in the
  // table.
  const [processNode, processPhase] = places[node ?? ''] ?? ['4', '5']
  // These two steps exist only in the progress payment flow, so for settlements this stays false.
  const isConfirming = node === '进度确认' || node === '确认审核'
  // The handler of the confirmation is emptied once those steps are past. The time is blank while
  // 进度确认 waits and set when 确认审核 begins; afterwards the spread of false adds nothing, which keeps
  // the time already stored.
  Object.assign(record, {
    state: '1',
    processNode,
    processPhase,
    processFlowStatus: record.flowStatus,
    progressConfirmationHandledBy: isConfirming ? record.taskHandledById : '',
    ...(isConfirming && { progressConfirmationTime: node === '确认审核' ? now() : '' }),
  })
}

/**
 * The common end of both flows. Progress payments put two confirmation steps in front; settlements
 * start right here.
 */
const declaring = [
  task('项目申报', by.people('韩预珍')),
  approval('公司审批', by.people('赵铁柱')),
  task('甲方确认', by.people('周明远'), { phase: 'firstComfirm' }),
]

/** An entry for each column that is filled so far. */
const entries = (columns: number, category: string, figures: object) =>
  Array.from({ length: columns }, (_, index) => ({ category, type: String(index + 1), ...figures }))
/** Those of a payment, with what all of them come to. */
const paymentEntries = (columns: number, place: number, declared: ReturnType<typeof amounts>) => [
  ...entries(columns, '1', declared),
  ...entries(columns, '2', sumsWith(declared, place)),
]
/**
 * The opening figures of the record's project, repeated for four columns under category 2. The
 * project's place is found by engineeringId, because openingOf works by position. Both views hand
 * the result to lastAmounts along with the payments.
 */
const before = ({ engineeringId }: Body) => entries(4, '2', openingOf(projects.findIndex((project) => project.engineeringId === engineeringId)))

const declaration = (place: number, more: object = {}) => ({
  ...ownerContractOf(place),
  state: '0',
  architectureUnit: ownerContractOf(place).architectureUnitName,
  supervisionUnit: '浙江求实工程监理有限公司',
  constructionUnit: '示例建设集团有限公司',
  preparedBy: '韩预珍',
  preparedCompleteDate: day(4),
  files: [pdf],
  unionContractStatus: '0',
  unionDetailList: [],
  ...more,
})
/**
 * A progress payment of a given phase, whose period follows from the phase number. scheduleFiles
 * starts empty, as nothing has been uploaded before the confirmation step.
 */
const payment = (place: number, phase: number, more: object = {}) =>
  declaration(place, {
    ...{ declareType: '进度款', declareTypeCode: '1', phase, ...periodOf(phase) },
    ...{ progressConfirmationBy: '李建军', requirementConfirmationCompleteDate: day(2), scheduleFiles: [] },
    ...more,
  })
/**
 * What a row holds once its progress was confirmed. Spread as more, it replaces the empty
 * scheduleFiles.
 */
const prepared = {
  createTime: `${day(-3)} 14:20:35`,
  ...{ outputValueFileInfoList: [pdf], preparedTime: day(-2), scheduleFiles: [pdf], preparedRemark: '工程量已与监理逐项核对' },
}

/**
 * A first-phase payment that is through. confirmed must have figures for the place, since the
 * lookup is asserted.
 */
const confirmedOne = (place: number) => {
  const declarationDetails = paymentEntries(4, place, confirmed[place]!)
  // Spread after prepared to replace its more recent createTime and preparedTime. The days run in
  // the order of the work: created, confirmed, prepared, completed.
  const dates = { createTime: `${day(-33)} 14:20:35`, requirementConfirmationCompleteDate: day(-31), preparedTime: day(-30), preparedCompleteDate: day(-29) }
  // The 5 equals the number of nodes in the flow, two confirmations and the three of declaring.
  return sent(payment(place, 1, { ...prepared, ...dates, declarationDetails }), '李建军', 5)
}
/**
 * An advance is paid before any work is done, so the output value and the money received are set
 * to 0 over what amounts returns.
 */
const advance = { ...amounts(37_800_000, 0, 30), productiveValue: 0, receivables: 0, actualProceeds: 0 }
const shared = { ...prepared, ...jointVenture }
/**
 * Read by the views of both record kinds, so a row added here can also change the earlier figures
 * shown for a settlement.
 */
const payments: Body[] = [
  sent(payment(0, 2), '李建军'),
  sent(payment(1, 2, prepared), '李建军', 2),
  sent(payment(2, 2, { ...shared, declarationDetails: paymentEntries(2, 2, amounts(6_000_000, 20_000.01, 80)) }), '李建军', 4),
  // Begun at a PC, which has worked nothing out.
  sent({ ...payment(3, 1), declareType: '预付款', declareTypeCode: '0', declarationDetails: entries(1, '1', advance) }, '李建军', 2),
  confirmedOne(0),
  confirmedOne(1),
]
/** The contract's price, and the visas that have been confirmed by now. */
const settled = (place: number, fine = 0) => amounts(ownerContractOf(place).contractAmount, projectMoney[place]!.money.对甲变洽签!, 97, fine)
/**
 * The number of columns grows with the stage: none for the first row, one for the row sent with 1
 * and two for the row sent with 2.
 */
const settlements: Body[] = [
  sent(declaration(0), '李建军'),
  sent(declaration(1, { ...prepared, declarationDetails: entries(1, '1', settled(1, 5_000)) }), '李建军', 1),
  sent(declaration(2, { ...shared, declarationDetails: entries(2, '1', settled(2)) }), '李建军', 2),
]

export default area(
  records({
    changed,
    detail: api.aProgress_detail,
    save: { [api.aProgress_upload]: ['进度确认'], [api.aProgress_upload_audit]: ['确认审核'], [api.aProgress_edit]: ['项目申报', '公司审批', '甲方确认'] },
    flowCode: 'c_first_party_progress_payment_declaration',
    title: ({ engineeringName, declareType, phase }) => `甲方${declareType}：${engineeringName}第${phase}期`,
    flow: {
      name: '甲方进度款申报',
      nodes: [task('进度确认', by.people('李建军')), approval('确认审核', by.people('周明远')), ...declaring],
    },
    view: (record) => ({ previousIssueDeclarationDetails: lastAmounts(payments, record, before(record)) }),
    rows: payments,
  }),
  records({
    changed,
    detail: api.aSettle_detail,
    save: api.aSettle_edit,
    flowCode: 'c_first_party_settlement_amount_declaration',
    title: ({ engineeringName }) => `甲方结算款：${engineeringName}`,
    flow: { name: '甲方结算款申报', nodes: declaring },
    // Looks in payments, not in settlements, because a settlement is compared with the progress
    // payments of its project.
    view: (record) => ({ progressPaymentDeclarationDetails: lastAmounts(payments, record, before(record)) }),
    rows: settlements,
  }),
  { [api.cDeclarationProductiveDetail_getCDeclarationProductiveDetailList]: ({ businessTypeCode }) => ({ isHaveDetail: businessTypeCode.includes('1-') }) },
)
