/*
 * Supplies sample claims, changes, price adjustments, budgets and retention money towards the
 * owner of a contract, each with its flow. Every kind is described by a Kind object and handed to
 * stepped, which builds the flow from its steps and keeps the record's state fields in line with
 * the node it waits at. Rows start from base, which fills in the contract, and add what has been
 * entered by the step they have reached. The steps and nodes of a kind are tied by position, so
 * they must be edited together.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { jointVenture, ownerContractOf, retentionOf } from '../data/contracts'
import { waitingNode } from '../flow/engine'
import { approval, area, by, day, pdf, records, sent, task, type Body, type RecordType } from '../kit'

/**
 * The common start of a row. more is spread last, so a row can replace a default, as 塔吊基础移位 does
 * with dataVersion.
 */
const base = (place: number, more: object) => ({
  ...ownerContractOf(place),
  dataVersion: '2',
  state: '0',
  professionTypeName: '土建',
  preparedBy: '李建军',
  preparedCompleteDate: day(5),
  files: [pdf],
  unionContractStatus: '0',
  unionDetailList: [],
  ...more,
})
/**
 * Describes one kind of record for stepped. name and steps go into the flow, nodes stays with
 * changed, and the remaining fields pass straight to records.
 */
interface Kind {
  detail: RecordType['detail']
  /**
   * Either one call or a map from each call to the steps it belongs to. Step names in the map must
   * be spelled as in steps, and one call may serve several, as with retentions.
   */
  save: RecordType['save']
  flowCode: string
  name: string
  title: (record: Body) => string
  /** Who takes each step, and whether it is an approval. */
  steps: [name: string, who: string, approves?: 'approves'][]
  /** What the record says of itself at each step, and when it is through. */
  nodes: { processNode: string; processPhase?: string }[]
  /**
   * Samples, already wrapped by sent, so that each has a flow under way.
   */
  rows: Body[]
}
/** Records that go by the step that they are at. */
const stepped = ({ name, steps, nodes, ...kind }: Kind) =>
  records({
    ...kind,
    flow: { name, nodes: steps.map(([step, who, approves]) => (approves ? approval : task)(step, by.people(who))) },
    // Copies the flow's position into the fields that pages read. Rows start with state 0 from
    // base, and any record that has a process instance gets 1.
    changed(record: Body) {
      if (!record.processInstanceId) return
      const node = waitingNode(record)
      // The place is the index of the waiting step, or steps.length when nothing waits. nodes
      // therefore needs one entry more than steps, the last for a finished flow. A claim at 公司审批
      // has place 1 and gets node 2 in phase 1; a finished one has place 3 and gets node 4 in
      // phase 2. A node not among the steps gives -1.
      const place = node ? steps.findIndex(([step]) => step === node) : steps.length
      // Back with the initiator.
      Object.assign(record, { state: '1' }, place < 0 ? { processNode: '0' } : nodes[place])
    },
  })

/**
 * Shared by claims, changes and differences, which have three steps each; the fourth entry is for
 * the finished flow. The phase moves to 2 with the third step.
 */
const claimNodes = [
  { processNode: '1', processPhase: '1' },
  { processNode: '2', processPhase: '1' },
  { processNode: '3', processPhase: '2' },
  { processNode: '4', processPhase: '2' },
]
/**
 * What preparing a request leaves behind. Rows still at the first step go without it.
 */
const asked = { preparedDate: day(-3), letterOfIntentfiles: [pdf] }

/**
 * The rows show successive stages: the first has only its cause, while those sent with 1 and 2
 * also carry the amount and days claimed.
 */
const claims = stepped({
  detail: api.aClaim_detail,
  save: { [api.aClaim_pre]: ['索赔编制'], [api.aClaim_audit]: ['公司审批'], [api.aClaim_handle]: ['索赔办理'] },
  flowCode: 'c_claim_manage',
  name: '索赔管理',
  title: ({ claimCause }) => `索赔管理：${claimCause}`,
  steps: [
    ['索赔编制', '李建军'],
    ['公司审批', '周明远', 'approves'],
    ['索赔办理', '韩预珍'],
  ],
  nodes: claimNodes,
  rows: [
    sent(base(2, { claimCause: '沿江步道停工待图', ...jointVenture }), '韩预珍'),
    sent(base(0, { claimCause: '地下室降水延期', ...asked, applicationClaimAmount: 52_000, applicationClaimConstructionPeriod: 8 }), '韩预珍', 1),
    sent(
      base(0, { claimCause: '塔吊基础移位', dataVersion: '1', ...asked, applicationClaimAmount: 8_000, applicationClaimConstructionPeriod: 2 }),
      '韩预珍',
      2,
    ),
  ],
})

/**
 * costConstructionPeriod tells whether a change touches cost and time. The row with 0 has no
 * amounts; the one with 1 has both the figures applied for and those confirmed by the company,
 * 18,000 against 17,500.
 */
const changes = stepped({
  detail: api.aChange_detail,
  save: { [api.aChange_edit]: ['变更编制'], [api.aChange_audit]: ['公司审批'], [api.aChange_handle]: ['变更办理'] },
  flowCode: 'c_first_party_change',
  name: '甲方变更',
  title: ({ changePart }) => `甲方变更：${changePart}`,
  steps: [
    ['变更编制', '李建军'],
    ['公司审批', '周明远', 'approves'],
    ['变更办理', '韩预珍'],
  ],
  nodes: claimNodes,
  rows: [
    sent(base(0, { changePart: '2#楼外墙', number: 'BG-03' }), '韩预珍'),
    sent(base(1, { changePart: '门卫室', number: 'BG-02', costConstructionPeriod: '0', preparedDate: day(-2) }), '韩预珍', 1),
    sent(
      base(2, {
        changePart: '景观桥栏杆',
        number: 'BG-01',
        costConstructionPeriod: '1',
        preparedDate: day(-6),
        appliedChangeAmount: 18_000,
        appliedChangeConstructionPeriod: 5,
        companyConfirmAmount: 17_500,
        companyConfirmConstructionPeriod: 5,
        ...jointVenture,
      }),
      '韩预珍',
      2,
    ),
  ],
})

/**
 * Works out an adjustment by unit price: quantity times the rise in price. For 1,200 at 86 raised
 * to 92 that is 7,200. The company's confirmed figures start equal to those applied for.
 */
const priced = (quantitiesInvolved: number, originalUnitPriceTotalPrice: number, applicationUnitPriceTotalPrice: number) => ({
  ...asked,
  differenceAdjustmentModeCode: '1',
  differenceAdjustmentMode: '单价调差',
  quantitiesInvolved,
  originalUnitPriceTotalPrice,
  applicationUnitPriceTotalPrice,
  applicationAmount: cal.accMul(quantitiesInvolved, cal.accSub(applicationUnitPriceTotalPrice, originalUnitPriceTotalPrice)),
  companyConfirmQuantitiesInvolved: quantitiesInvolved,
  companyConfirmUnitPriceTotalPrice: applicationUnitPriceTotalPrice,
})
/**
 * The last row adjusts by total price, so its two prices are totals and the amount is their
 * difference, 136,000 less 121,600, or 14,400. It has to be spread after priced, whose formula
 * would multiply that difference by the quantity of 3,200.
 */
const differences = stepped({
  detail: api.aDiffer_detail,
  save: { [api.aDiffer_pre]: ['调差编制'], [api.aDiffer_audit]: ['公司审批'], [api.aDiffer_handle]: ['调差办理'] },
  flowCode: 'c_first_party_price_difference_adjustment',
  name: '甲方调差',
  title: ({ differenceAdjustmentCause }) => `甲方调差：${differenceAdjustmentCause}`,
  steps: [
    ['调差编制', '李建军'],
    ['公司审批', '周明远', 'approves'],
    ['调差办理', '韩预珍'],
  ],
  nodes: claimNodes,
  rows: [
    sent(base(0, { differenceAdjustmentCause: '商品混凝土涨价' }), '韩预珍'),
    sent(base(0, { differenceAdjustmentCause: '保温板涨价', ...priced(1_200, 86, 92) }), '韩预珍', 1),
    sent(
      base(0, {
        ...{ differenceAdjustmentCause: '防水卷材涨价', ...priced(3_200, 121_600, 136_000) },
        ...{ differenceAdjustmentModeCode: '2', differenceAdjustmentMode: '总价调差', applicationAmount: 14_400 },
      }),
      '韩预珍',
      1,
    ),
  ],
})

/**
 * Budgets name their nodes in words and have no phase. With two steps, the third node, over, is
 * the finished flow.
 */
const budgets = stepped({
  detail: api.aBudget_detail,
  save: { [api.aBudget_edit]: ['预算编制'], [api.aBudget_add]: ['公司审批'] },
  flowCode: 'c_first_party_budget_prepared',
  name: '重计量预算编制',
  title: ({ engineeringName }) => `重计量预算：${engineeringName}`,
  steps: [
    ['预算编制', '李建军'],
    ['公司审批', '周明远', 'approves'],
  ],
  nodes: [{ processNode: 'preparedHandling' }, { processNode: 'audit' }, { processNode: 'over' }],
  rows: [sent(base(0, { winningBidPrice: ownerContractOf(0).contractAmount }), '韩预珍'), sent(base(2, jointVenture), '韩预珍')],
})

/**
 * The empty preparedCompleteDate clears the date that base sets, since these records run by their
 * registration date instead.
 */
const registered = (distance: number) => ({ registerBy: '李建军', registerCompleteDate: day(distance), preparedCompleteDate: '' })
/**
 * Both approvals save through the same call, so the map lists two steps for it. Three steps need
 * the four nodes given.
 */
const retentions = stepped({
  detail: api.aRetention_detail,
  save: { [api.aRetention_reg]: ['质保金登记'], [api.aRetention_add]: ['项目审核', '公司审批'] },
  flowCode: 'c_first_party_quality_guarantee_deposit',
  name: '甲方质保金登记',
  title: ({ engineeringName }) => `甲方质保金：${engineeringName}`,
  steps: [
    ['质保金登记', '李建军'],
    ['项目审核', '韩预珍', 'approves'],
    ['公司审批', '周明远', 'approves'],
  ],
  nodes: [{ processNode: '1' }, { processNode: '2' }, { processNode: '3' }, { processNode: '4' }],
  rows: [
    sent(base(0, registered(6)), '韩预珍'),
    // The settlement was entered at a PC.
    sent(
      base(2, {
        ...{ ...registered(9), ...jointVenture, receivableGuaranteeDeposit: 0 },
        ...{ settlementAmount: retentionOf(2).settlementAmount, guaranteeDepositRatio: retentionOf(2).guaranteeDepositRatio },
      }),
      '韩预珍',
    ),
  ],
})

/**
 * An application for part of the retention money. In phase 1 nothing can have been collected, so
 * cumulativeCollect is 0; later phases take what retentionOf reports as received. The phase is
 * compared as a string, so a number would miss the first case.
 */
const application = (place: number, phase: string, applyGuaranteeDeposit: number, more: object = {}) => {
  const { receivable, received } = retentionOf(place)
  return base(place, {
    ...{ receivableGuaranteeDeposit: receivable, cumulativeCollect: phase === '1' ? 0 : received, phase, finallyOnePhase: '0' },
    ...{ applyGuaranteeDeposit, applyDate: day(-2), createTime: `${day(-2)} 10:06:12`, guaranteeDepositApplicationFiles: [pdf], ...more },
  })
}
/**
 * Here the initiator fills in the application before the first listed step. 发起人 is thus a key in
 * save but not in steps, and a record returned there gets processNode 0 through the -1 case in
 * stepped. That is why nodes begins at 2 for 公司审批.
 */
const applications = stepped({
  detail: api.aRetention_apply_detail,
  save: { [api.aRetention_apply]: ['发起人'], [api.aRetention_audit]: ['公司审批'], [api.aRetention_handle]: ['质保金办理'] },
  flowCode: 'c_first_party_quality_guarantee_deposit_apply',
  name: '甲方质保金申请',
  title: ({ engineeringName, phase }) => `甲方质保金申请：${engineeringName}第${phase}期`,
  steps: [
    ['公司审批', '周明远', 'approves'],
    ['质保金办理', '韩预珍'],
  ],
  nodes: [{ processNode: '2' }, { processNode: '3' }, { processNode: '4' }],
  rows: [sent(application(0, '2', 310_000), '李建军'), sent(application(2, '1', 600_000, jointVenture), '李建军', 1)],
})

export default area(claims, changes, differences, budgets, retentions, applications)
