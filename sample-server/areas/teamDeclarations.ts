/*
 * Handles two kinds of declaration for teams, progress payments and final settlements, which share
 * their confirming and preparing steps. `changed` runs for both and translates the waiting node of
 * the flow into the fields that the pages read. Earlier amounts are looked up in `payments` for
 * settlements as well, so that array has to stay the one the payment records use. Rewards and
 * penalties are made up from the contract code on request, and a declaration's links decide which
 * of them it shows.
 */
import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import { contractOf } from '../data/contracts'
import { keepAmounts, lastAmounts } from '../data/declarations'
import { waitingNode } from '../flow/engine'
import { approval, area, branch, by, day, now, oneOf, page, pdf, person, photo, records, sent, task, when, type Body } from '../kit'

/** `processNode` by the flow's nodes. */
const places: Record<string, string> = { 发起人: '0', 确认: '1', 确认审核: '1', 编制: '1', 产值审核: '2', 项目审批: '5', 公司审批: '6' }

/**
 * Keeps the page's fields in step with the flow. It derives them from the waiting node each time,
 * so it can run again without harm.
 */
function changed(record: Body) {
  // Comes before the early return, so a draft's amounts are kept as well.
  keepAmounts(record)
  // No waiting node can mean two things. Without a process the record is a draft and is left as it
  // is; with one the flow has run out, and the node becomes `'99'` below.
  const node = waitingNode(record)
  if (!node && !record.processInstanceId) return
  // The confirmation fields depend on this. While 确认 waits the time is empty; at 确认审核 it is the
  // date given, or now if there is none. Later steps clear the handler but leave the time as it
  // was.
  const isConfirming = node === '确认' || node === '确认审核'
  Object.assign(record, {
    state: '1',
    processNode: places[node ?? ''] ?? '99',
    progressConfirmationHandledBy: isConfirming ? record.taskHandledById : '',
    ...(isConfirming && { progressConfirmationTime: node === '确认审核' ? (record.progressConfirmationDate ?? now()) : '' }),
  })
}

/**
 * Used by both flows. The first step goes to whoever the record names in
 * `progressConfirmationById`, so that field must be set before sending.
 */
const confirming = [task('确认', by.field('progressConfirmationById')), approval('确认审核', by.people('周明远'))]
/**
 * Follows the confirmation, or stands alone for a payment type that skips it.
 */
const preparing = [
  task('编制', by.field('preparedById')),
  approval('产值审核', by.people('周明远')),
  approval('项目审批', by.people('赵铁柱')),
  approval('公司审批', by.people('周明远')),
]

/**
 * A draft with its contract, the two people and their deadlines. `more` comes last, so a caller
 * can replace any of it, as `byTeam` does with the person who confirms.
 */
const declaration = (place: number, contract: number, more: object = {}) => ({
  ...contractOf(place, contract),
  state: '0',
  progressConfirmationBy: '赵铁柱',
  progressConfirmationById: person('赵铁柱').userId,
  requirementConfirmationCompleteDate: day(3),
  preparedBy: '韩预珍',
  preparedById: person('韩预珍').userId,
  preparedCompleteDate: day(6),
  ...more,
})
/**
 * Each phase covers 30 days, and phase 4 would end today. Phase 3 runs from `day(-59)` to
 * `day(-30)` and phase 2 from `day(-89)` to `day(-60)`, so they follow one another without a gap.
 * `selectDate` is the first of the month in which the phase ends.
 */
const payment = (place: number, contract: number, phase: number, more: object = {}) =>
  declaration(place, contract, {
    ...{ declareTypeCode: '1', declareTypeName: '进度款', phase, selectDate: `${day(30 * (phase - 4)).slice(0, 7)}-01` },
    ...{ startDate: day(30 * (phase - 5) + 1), endDate: day(30 * (phase - 4)) },
    ...more,
  })
/** The server doesn't know the type of every file. */
const confirmed = { progressConfirmationDate: day(-5), progressConfirmationTime: day(-5), scheduleFiles: [photo, { ...pdf, fileType: null }] }
/**
 * Includes what was confirmed, because preparing comes after confirming in the flow.
 */
const prepared = {
  ...confirmed,
  preparedDate: day(-3),
  outputValueFileInfoList: [pdf],
  rewardPenaltyDeductionProveList: [pdf],
  isSupplierOutputSeal: '0',
}

/**
 * The percentage is taken before rounding and the division by 100 after it, which leaves two
 * decimals: 80 percent of 250000.5 is 20000040 / 100 = 200000.4.
 */
const share = (value: number, percent: number) => Math.round(value * percent) / 100

/** The amounts of a payment to a team, and what all of them come to. */
const paid = (productiveValue: number, all = productiveValue, deductAgencyFee = 0, rewardsFines = 0) =>
  ['1', '2'].flatMap((type) =>
    [productiveValue, all].map((value, index) => ({
      category: String(index + 1),
      type,
      productiveValue: value,
      calculationPayables: share(value, 80),
      payablesAgencyFee: 0,
      calculationPayablesAgencyFee: 0,
      deductAgencyFee,
      rewardsFines,
      payables: share(value, 80) - deductAgencyFee + rewardsFines,
      ...(index ? { unpaid: share(value, 20) } : { paymentProportion: 80, payablesAgencyFeeApplyRate: 0 }),
    })),
  )

/**
 * The number at the end of `sent` says how many steps are behind the record, and the fields given
 * match that stage. For phase 2 the payable of this payment is 200000.4 - 1200 - 300 = 198500.4,
 * as the fine is negative and is added.
 */
const payments: Body[] = [
  sent(payment(0, 1, 3, confirmed), '李建军', 2),
  sent(payment(0, 1, 2, { ...prepared, declarationDetails: paid(250_000.5, 350_000.5, 1200, -300) }), '李建军', 3),
  sent(payment(0, 1, 1, { ...prepared, declarationDetails: paid(100_000) }), '李建军', 6),
  sent(payment(0, 2, 1), '李建军'),
]
/** What a team has had before its settlement. */
const before = ['1', '2'].map((type) => ({ category: '2', type, productiveValue: 600_000, deductAgencyFee: 100, rewardsFines: 20 }))
// Belongs to the contract of the first settlement below and gives it earlier amounts to show. It
// carries just the entries of category `'2'`.
payments.push(sent(payment(1, 1, 1, { ...prepared, declarationDetails: before }), '李建军', 6))

/** Confirmed by somebody from outside. */
const byTeam = { progressConfirmationBy: '罗大锤', progressConfirmationById: person('罗大锤').userId }
/**
 * The rows that have steps behind them hold the confirmation fields; those still at the start
 * don't.
 */
const settlements: Body[] = [
  sent(declaration(1, 1, confirmed), '李建军', 2),
  sent(declaration(2, 0, byTeam)),
  sent(declaration(0, 2, confirmed), '李建军', 2),
  sent(declaration(1, 0), '李建军'),
]

/** Rewards, penalties and deductions of each contract. */
const rewardOf = (contractCode: string) =>
  [
    { type: '奖励', amount: 100, description: '样板段提前完成' },
    { type: '罚款', amount: 30.5, description: '作业面未做到工完场清' },
    { type: '补贴', amount: '', description: '高温补贴，金额待定' },
    { type: '扣款', amount: 30, description: '工具赔偿' },
  ].map((reward, index) => ({
    id: `${contractCode}-${index}`,
    rewardPenaltyDeductionId: `${contractCode}-${index}-1`,
    number: `JF-${contractCode.slice(3)}-0${index + 1}`,
    createTime: `${day(-10)} 09:20:00`,
    ...reward,
  }))

/**
 * Collects the rewards that a declaration refers to in its details. The id may be that of a
 * payment or a settlement, so both are searched; an unknown one, or a record without details,
 * gives an empty list.
 */
const linked = ({ businessId, type }: Body) => {
  const record = [...payments, ...settlements].find(({ id }) => id === businessId)
  const links: Body[] = (record?.declarationDetails ?? []).flatMap((entry: Body) => entry.teamRewardPenaltyDeductionIds ?? [])
  // Without a `type` all links pass. The link's type is turned into a string first, because it may
  // be stored as a number.
  return links.filter((link) => !type || String(link.type) === type).map((link) => link.rewardPenaltyDeductionId)
}

/**
 * Both kinds of declaration have the same steps under different paths. Each path is tied to the
 * steps whose form it saves: 确认审核 has a path of its own, while 编制 and 产值审核 share one.
 */
const stepsAt = (add: ApiPath, upload: ApiPath, approveUpload: ApiPath, prepare: ApiPath) => ({
  [add]: ['发起人', '项目审批', '公司审批'],
  [upload]: ['确认'],
  [approveUpload]: ['确认审核'],
  [prepare]: ['编制', '产值审核'],
})
/**
 * Names the fields from which the flow takes a person, for both flows.
 */
const titles = { progressConfirmationById: '确认人', preparedById: '编制人' }
const common = {
  changed,
  // A project is required to match; without a search text the empty default is contained in each
  // name, so nothing is left out.
  filter: (row: Body, { engineeringId, vagueSearch = '' }: Body) => row.engineeringId === engineeringId && row.supplierName.includes(vagueSearch),
}

export default area(
  records({
    ...common,
    list: api.teamProcess_list,
    detail: api.teamProcess_detail,
    save: stepsAt(api.teamProcess_add, api.teamProcess_upload, api.teamProcess_upload_audit, api.teamProcess_edit),
    flowCode: 'c_construction_team_progress_payment_declaration',
    // The phase is part of the title because one contract has several payments.
    title: ({ engineeringName, supplierName, phase }) => `班组进度款：${engineeringName}，${supplierName}第${phase}期`,
    flow: {
      name: '班组进度款申报',
      titles,
      nodes: [oneOf('按申报类型', branch('进度款', [when('declareTypeCode', '=', '1')], ...confirming), branch('预付款', [])), ...preparing],
    },
    // Looked up when the record is viewed and not stored, so it follows later changes to earlier
    // payments.
    view: (record) => ({ previousIssueDeclarationDetails: lastAmounts(payments, record) }),
    rows: payments,
  }),
  records({
    ...common,
    list: api.teamSettle_list,
    detail: api.teamSettle_detail,
    save: stepsAt(api.teamSettle_add, api.teamSettle_upload, api.teamSettle_upload_audit, api.teamSettle_pre),
    flowCode: 'c_construction_team_settlement_amount_declaration',
    // No phase here, unlike the payments' title.
    title: ({ supplierName }) => `班组结算：${supplierName}`,
    flow: { name: '班组结算款申报', titles, nodes: [...confirming, ...preparing] },
    // Searches `payments` and not `settlements`: what precedes a settlement are the payments made
    // on it.
    view: (record) => ({ previousIssueDeclarationDetails: lastAmounts(payments, record) }),
    rows: settlements,
  }),
  {
    // The highest phase so far. The 0 covers a contract without payments, for which `Math.max`
    // would give -Infinity; the contract with phases 1, 2 and 3 above gives 3.
    [api.teamProcess_phase]: (_body, { id }) => Math.max(0, ...payments.filter(({ contractId }) => contractId === id).map(({ phase }) => Number(phase))),
    // With `queryFlag` `'1'` all rewards of the contract are given and the links are not looked
    // at.
    [api.querycConstructionTeamRewardPenaltyDeductionList]: (body) =>
      page(
        rewardOf(body.contractCode).filter(({ id }) => body.queryFlag === '1' || linked(body).includes(id)),
        body,
      ),
  },
)
