/*
 * Keeps three kinds of records about teams' money: retained deposits, rewards with penalties and
 * deductions, and price adjustments. Each is a set of records with its own flow, and all three end
 * with the same two approvals. After a change `state` marks whether a process exists, and the
 * price adjustments also translate the waiting node into a number. The first two add the entries
 * of their processes when a record is viewed.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { contractOf } from '../data/contracts'
import { serial, share } from '../data/money'
import { processesOf, waitingNode } from '../flow/engine'
import { approval, area, by, day, pdf, photo, records, sent, task, type Body } from '../kit'

// What teams are paid or pay beside their declarations.

const state = (record: Body) => void (record.state = record.processInstanceId ? '1' : '0')
/**
 * Shared by the three flows; the price adjustment puts its preparing step in front.
 */
const twice = [approval('项目审批', by.people('赵铁柱')), approval('公司审批', by.people('周明远'))]

/** For the older pages, which nothing leads to: `/components/toDoComponents/cost/teamReward?id=1`, and `teamRetentionApply` the same. */
const flows = (record: Body) => ({ flows: processesOf(record).flatMap(({ entries }) => entries) })

/**
 * The deposit is worked out from the contract's amount by `share` with 3, so it follows the
 * contract data. The amounts applied for are fixed, and `more` can add the approved ones for a
 * record that is further on.
 */
const retention = (place: number, more: object = {}) => ({
  ...contractOf(place),
  qualityGuaranteeDeposit: share(contractOf(place).contractAmount, 3),
  cumulativeApprovalGuaranteeDeposit: 12_500.5,
  phase: 2,
  finallyOnePhase: '0',
  applyGuaranteeDeposit: 3000,
  applyDeductionAmount: 200,
  cause: '保修期满一年，无质量问题',
  files: [pdf],
  ...more,
})

/**
 * One detail line carries the whole amount, so the head and its details agree. `line` is spread
 * into the detail and not the head, which lets a detail have a `type` such as 安全 beside the head's
 * 处罚.
 */
const reward = (typeCode: string, type: string, amount: number, line: object) => ({
  ...contractOf(0, 1),
  typeCode,
  type,
  number: serial('JF'),
  cause: '月度现场评比',
  amount,
  files: [],
  rewardPenaltyDeductionDetails: [{ id: '1', constructionSite: '3#楼 6 层', amount, files: [photo], ...line }],
})

/**
 * Has no amounts yet; they come with the preparing step, through `more`.
 */
const difference = (place: number, more: object = {}) => ({
  ...contractOf(place),
  differenceAdjustmentCause: '模板人工费上涨超过合同约定幅度',
  preparedBy: '韩预珍',
  preparedCompleteDate: day(5),
  files: [pdf],
  ...more,
})
/**
 * The two prices are used as prices for one unit: the difference times the quantity is the amount.
 * For the sample below that is 2400 × (55 - 50) = 12000.
 */
const prepared = (quantitiesInvolved: number, originalUnitPriceTotalPrice: number, applicationUnitPriceTotalPrice: number) => ({
  preparedDate: day(-1),
  differenceAdjustmentModeCode: '1',
  differenceAdjustmentMode: '单价调差',
  ...{ quantitiesInvolved, originalUnitPriceTotalPrice, applicationUnitPriceTotalPrice },
  applicationAmount: cal.accMul(quantitiesInvolved, cal.accSub(applicationUnitPriceTotalPrice, originalUnitPriceTotalPrice)),
})
/**
 * The keys must be the names of the nodes in the flow below, plus 发起人 for the start.
 */
const steps: Record<string, string> = { 发起人: '0', 调差编制: '1', 项目审批: '2', 公司审批: '3' }

export default area(
  records({
    changed: state,
    detail: api.teamRetention_detail,
    save: api.teamRetention_audit,
    flowCode: 'c_construction_team_quality_guarantee_deposit',
    // The supplier's name comes from the contract that was spread into the record.
    title: ({ supplierName }) => `班组质保金：${supplierName}`,
    flow: { name: '班组质保金', nodes: twice },
    view: flows,
    rows: [sent(retention(0, { id: '1' })), sent(retention(1, { approvalGuaranteeDeposit: 3000, approvalDeductionAmount: 0 }), '李建军', 2)],
  }),
  records({
    changed: state,
    detail: api.teamReward_detail,
    save: api.teamReward_add,
    flowCode: 'c_construction_team_reward_penalty_deduction',
    // The type is part of the title, so one flow can serve all three: 处罚, for instance, gives
    // 班组处罚.
    title: ({ type, supplierName }) => `班组${type}：${supplierName}`,
    flow: { name: '班组奖罚扣', nodes: twice },
    view: flows,
    rows: [
      sent({ id: '1', ...reward('2', '处罚', 500, { description: '临边防护未及时恢复', type: '安全', score: 2 }) }),
      sent(reward('1', '奖励', 1000, { description: '样板段提前完成' })),
      sent(reward('3', '扣款', 320.5, { description: '水电费', deductType: '代扣代缴' }), '李建军', 1),
    ],
  }),
  records({
    // Takes the place of `state` and therefore calls it itself.
    changed(record: Body) {
      state(record)
      // A draft gets no `processNode`. With a process but no waiting node the lookup fails and
      // gives `'4'`, one past the last approval.
      if (record.processInstanceId) record.processNode = steps[waitingNode(record) ?? ''] ?? '4'
    },
    detail: api.teamDiffer_detail,
    save: { [api.teamDiffer_pre]: ['发起人', '调差编制'], [api.teamDiffer_audit]: ['项目审批', '公司审批'] },
    flowCode: 'c_construction_team_price_difference_adjustment',
    // Prefixed for the kind, so that it can be told from a deposit or a reward of the same
    // supplier.
    title: ({ supplierName }) => `班组调差：${supplierName}`,
    flow: { name: '班组调差', nodes: [task('调差编制', by.people('韩预珍')), ...twice] },
    rows: [sent(difference(0)), sent(difference(1, prepared(2_400, 50, 55)), '李建军', 1)],
  }),
)
