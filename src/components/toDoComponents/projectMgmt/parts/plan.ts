import type { PlanRecord } from '@/components/ListCom/planItems'
import { toPc, type ModeRule } from '@/form/modes'
import type { FlowFields } from '@/form/recordForm'
import type { OperatedFlowEntry } from '@/approval/types'
import { groupsOf } from './groups'

interface PlanCategory extends FlowFields {
  id: string
  planCategory: string
  /** "1" and "6" are quick plans, "2" progress, "3" and "4" acceptances, "5" schemes. */
  planCategoryCode: string
  /** How far it is: below "2" its plan is drawn up, from "4" on it is approved. */
  processNode?: string
  state: string
  preparedBy: string
  planCompleteDate: string
  commencementDate: string
}

export interface Progress {
  place: string
  commencementDate: string
  completionDate: string
  establishmentUserName: string
  establishmentDate: string
}

interface Acceptance {
  planSubentry: string
  acceptanceRequirements: string
  acceptanceCategory: string
  place: string
  acceptanceNumber: number
  acceptanceInit: number
}

interface Scheme {
  schemeTypeName: string
  divisionComponent: string
  schemeNameName: string
  establishmentUserName: string
  establishmentDate: string
}

export interface Plan extends PlanRecord {
  id: string
  engineeringName: string
  engineeringCode: string
  engineeringAddress: string
  engineeringType: string
  createBy: string
  createTime: string
  flowStatus?: string
  engineeringPlanCategory: PlanCategory
  engineeringProgressPlanList: Progress[] | null
  engineeringQualitySafetyPlan: Acceptance[] | null
  engineeringProgressTechnicalList: Scheme[] | null
  flows: OperatedFlowEntry[]
}

/** By category: what the library has for it. */
const quickPlans: Readonly<Record<string, { title: string; library: string }>> = {
  '1': { title: '工程项目快速策划', library: 'code_01' },
  '6': { title: 'BIM项目快速策划', library: 'code_08' },
}
export const quickPlanOf = ({ engineeringPlanCategory }: Partial<Plan>) => quickPlans[engineeringPlanCategory?.planCategoryCode ?? '']

/** It is still to be drawn up, or was sent back for that. */
export const isUnwritten = ({ processNode, state }: Partial<PlanCategory>) => ['', '0', '1'].includes(processNode ?? '') || state === '0'

/** A quick plan is drawn up here as well, the others at a PC. */
export const planMode: ModeRule<Plan> = (plan, { pending }) => {
  const { processNode } = plan.engineeringPlanCategory
  if (!pending) return 'detail'
  if (quickPlanOf(plan)) return Number(processNode) && plan.flowStatus !== 'start' ? 'handle' : 'edit'
  if (Number(processNode) > 1 && Number(processNode) < 4) return 'handle'
  return isUnwritten(plan.engineeringPlanCategory) ? toPc() : 'detail'
}

export const acceptanceGroups = (plan: Plan) => groupsOf(plan.engineeringQualitySafetyPlan, (row) => row.acceptanceRequirements)
export const schemeGroups = (plan: Plan) => groupsOf(plan.engineeringProgressTechnicalList, (row) => [row.schemeTypeName, row.divisionComponent])

/** Proposes how often to accept to the first who reviews the plan. From then on a 0 is his word. */
export function proposeCounts({ engineeringPlanCategory: { processNode }, engineeringQualitySafetyPlan: rows }: Plan) {
  const isReviewed = Number(processNode) > 2
  for (const row of rows ?? []) row.acceptanceNumber = Number(row.acceptanceNumber || (!isReviewed && row.acceptanceInit)) || 0
}

/** What whoever handles a plan sends of it. */
export function handledPlan(plan: Plan): Partial<Plan> {
  switch (plan.engineeringPlanCategory.planCategoryCode) {
    case '2':
      return { engineeringProgressPlanList: plan.engineeringProgressPlanList }
    case '3':
    case '4':
      return { engineeringQualitySafetyPlan: acceptanceGroups(plan).flat() }
    case '5':
      return { engineeringProgressTechnicalList: plan.engineeringProgressTechnicalList }
    default:
      return { engineeringFivePlanList: plan.engineeringFivePlanList }
  }
}
