/*
 * Keeps one quick plan for each of eight departments' kinds and moves it through its flow. On
 * loading, every plan is set to wait for the same person's first step. Reading is left to records;
 * saving is handled here, since it both stores the form and takes that step on the same object.
 */
import * as api from '@/api'
import { savedField } from '@/components/ListCom/planItems'
import { flowOf } from '../flow/definitions'
import { awaitFirstStep, takeStep } from '../flow/firstStep'
import { area, day, newId, pdf, person, projects, records, type Body } from '../kit'

/** Each kind goes through a flow of its own, which the page knows. All of them are listed under one code. */
const kinds: Record<string, [name: string, formCode: string]> = {
  code_01: ['工程项目快速策划', 'e_engineering_plan_category1_pre'],
  code_02: ['商务项目快速策划', 'b_bidding_plan_category6'],
  code_03: ['采购项目快速策划', 'p_purchase_plan_category6'],
  code_04: ['人力项目快速策划', 'm_variety_fast_plan4'],
  code_05: ['行政项目快速策划', 'm_variety_fast_plan5'],
  code_06: ['财务项目快速策划', 'm_variety_fast_plan6'],
  code_07: ['经营项目快速策划', 'm_variety_fast_plan7'],
  code_08: ['BIM项目快速策划', 'e_engineering_plan_category6_pre'],
}
const owner = person('李建军')
/**
 * Only the code differs by kind: code_03 follows p_purchase_plan_category6, yet is listed under
 * m_variety_fast_plan like the others. The kind's name also replaces the name of the flow found.
 */
const flow = ({ type, projectName, varietyFastPlanId: businessId }: Body) => {
  const [name, formCode] = kinds[type]!
  return { flow: { ...flowOf(formCode), name, listedAs: 'm_variety_fast_plan' }, title: `${projectName}${name}`, businessId }
}

const lost = { referenceId: '660000000000000099', project: '临时用地报批', timeLimit: '20天', responsibilityDept: '工程管理中心', deptUserName: '周明远' }
/**
 * One plan for each key of kinds, so a kind added there gets its plan here. Only code_07 starts
 * with a line in its details.
 */
const plans: Body[] = Object.keys(kinds).map((type) => ({
  varietyFastPlanId: newId(),
  type,
  projectName: projects[0]!.engineeringName,
  projectCode: projects[0]!.engineeringCode,
  calculateDate: day(),
  planUserId: owner.userId,
  planUserName: owner.nickName,
  fileInfoList: [pdf],
  fastPlanDetailList: type === 'code_07' ? [{ ...lost, deptUserId: person('周明远').userId }] : [],
  createBy: owner.nickName,
  flowStatus: 'start',
}))
const detail = records({ id: 'varietyFastPlanId', detail: api.getVarietyFastPlan, rows: plans })
// Has to use the objects in plans themselves, as saving looks them up there to take the step.
for (const plan of plans) awaitFirstStep(plan, flow(plan), owner.userId)

export default area(detail, {
  [api.saveOrUpdateVarietyFastPlan]({ processParam, ...body }, { user }) {
    const plan = plans.find(({ varietyFastPlanId }) => varietyFastPlanId === body.varietyFastPlanId)!
    const { list: _, ...fields } = body
    // Which field holds the details depends on the plan's kind. The date of establishment is set
    // on the first save and kept from then on; as it comes after the form's fields, a date sent
    // along can't replace it.
    Object.assign(plan, fields, { fastPlanDetailList: body[savedField(plan.type)], establishmentDate: plan.establishmentDate || day() })
    // Comes after the assignment, because the flow's title is made from the project name just
    // stored.
    takeStep(plan, { ...flow(plan), processParam }, user)
  },
})
