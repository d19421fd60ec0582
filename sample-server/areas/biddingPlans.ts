/*
 * Serves the bidding plans. Each holds a `biddingPlanCategory`, and the flow goes by that
 * category's id, not the plan's. `records` supplies the handlers in `plans`; the routes given to
 * `area` after it wrap them and translate ids and fields on the way in and out.
 */
import * as api from '@/api'
import { takenOn } from '../data/planLibrary'
import { area, approval, by, day, defineFlow, newId, person, projects, records, sent, task, type Body } from '../kit'
import type { RecordType } from '../records'

const preparer = person('尤购明')
/**
 * `place` must be a valid index in `projects`. `category` is spread last inside the category and
 * `more` last in the plan, so each can replace defaults, as the third row does with
 * `commencementDate`.
 */
const plan = (place: number, planCategoryCode: string, planCategory: string, category: object = {}, more: object = {}) => {
  const { engineeringId, engineeringName, engineeringFullName, engineeringCode, engineeringAddress, engineeringType } = projects[place]!
  return {
    ...{ engineeringId, engineeringName, engineeringFullName, engineeringCode, engineeringAddress, engineeringType },
    detailId: '',
    preparedById: preparer.userId,
    files: [],
    biddingInfoVos: [],
    bbiddingFivePlanList: [],
    biddingPlanCategory: {
      id: newId(),
      planCategoryCode,
      planCategory,
      planCompleteDate: day(10),
      preparedBy: preparer.nickName,
      preparedById: preparer.userId,
      commencementDate: '',
      engineeringId,
      ...category,
    },
    ...more,
  }
}
const row = (biddingProject: string, stageName: string, biddingProjectCode: string, templateSource: string) => ({
  ...{ biddingProject, stageName, biddingProjectCode, templateSource, biddingCodeName: '专业分包', tenderee: '示例建设集团有限公司' },
  ...{ stageRange: '全部楼栋', biddingMethod: '邀请招标', biddingBy: preparer.nickName },
  ...{ planStartDate: day(5), planCompileEndDate: day(12), planEndDate: day(30), planEnterDate: day(40) },
})
const filled = [row('外墙保温', '一标段', '1', '1'), row('屋面保温', '二标段', '1', '0')]

const calculation = takenOn('code_02', { 目标成本测算: '杨成本' })

/**
 * The ending is replaced whether it is there or not, so it never doubles: 专业分包 becomes 专业分包策划, and
 * 快速商务策划 stays the same.
 */
const title = ({ engineeringName, biddingPlanCategory }: Body) => `${engineeringName}${biddingPlanCategory.planCategory.replace(/(策划)?$/, '策划')}`
/**
 * Category '6' has a flow of its own that goes straight to the audit; the others begin with 策划编制.
 */
const codeOf = ({ biddingPlanCategory }: Body) => (biddingPlanCategory.planCategoryCode === '6' ? 'b_bidding_plan_category6' : 'b_bidding_plan_category')
const audit = approval('采购总监审批', by.people('秦采薇'))
defineFlow('b_bidding_plan_category', {
  name: '招标策划',
  nodes: [task('策划编制', by.field('preparedById')), audit],
  titles: { preparedById: '策划编制人' },
})
defineFlow('b_bidding_plan_category6', { name: '商务项目快速策划', nodes: [audit] })

/** The flow's fields stand in the category. */
const view = (record: Body) => {
  // Forms read `state` as text, while the record keeps `status`.
  const { biddingPlanCategory, processNode, taskHandledById, processInstanceId, status } = record
  return { state: String(status), biddingPlanCategoryVo: { ...biddingPlanCategory, processNode, taskHandledById, processInstanceId } }
}
/**
 * Kept under a name because the detail route below searches the same list by category id.
 */
const rows: RecordType['rows'] = [
  sent(plan(0, '2', '专业分包'), '沈算清'),
  sent(plan(1, '2', '专业分包', {}, { biddingInfoVos: filled }), '沈算清', 1),
  sent(plan(2, '6', '快速商务策划', { commencementDate: day() }, { bbiddingFivePlanList: calculation }), '沈算清'),
]
const plans = records({
  detail: api.getBidPlanDetail,
  save: { [api.addOrEditBid]: ['发起人'], [api.preparedBid]: ['采购总监审批'] },
  flowCode: codeOf,
  businessId: ({ biddingPlanCategory }) => biddingPlanCategory.id,
  title,
  view,
  rows,
})

export default area(plans, {
  [api.getBidPlanDetail](body, call) {
    // To-do items name a plan by the id of its category, which its flow goes by.
    const { id } = rows.find(({ biddingPlanCategory }: Body) => biddingPlanCategory.id === call.id) ?? call
    // An id that matches no category is passed on unchanged, so a plan's own id works too.
    // `processParam` is then moved from the top level into the category, next to the other flow
    // fields.
    const { processParam, ...record } = plans[api.getBidPlanDetail]!(body, { ...call, id }) as Body
    return { ...record, biddingPlanCategoryVo: { ...record.biddingPlanCategoryVo, processParam } }
  },
  // The reverse of `view`: the form's `state` is stored as `status`.
  [api.addOrEditBid]: (body, call) => plans[api.addOrEditBid]!({ ...body, status: body.state }, call),
  // The category sent along is left out of what is passed on, and the status is 1 whatever the
  // form says.
  [api.preparedBid]: ({ biddingPlanCategory: _, ...body }, call) => plans[api.preparedBid]!({ ...body, status: 1 }, call),
  [api.biddingPlanInfoTemplate_listData]: () => [
    { templateId: '1', projectName: '外墙保温', stageName: '' },
    { templateId: '2', projectName: '门窗工程', stageName: '' },
  ],
})
