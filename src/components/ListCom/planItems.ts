import { dayjs } from '@/common/time'

/** Something that a plan can take on. The ids are those of the standard library that it comes from. */
export interface PlanItem {
  /** Only the library's own items have it. */
  standardLibraryId?: string
  referenceId?: string
  project?: string
  /** Days, as a number or a text such as "30天". */
  timeLimit?: number | string | null
  responsibilityDept?: string
  responsibilityDeptId?: string
  nodeRequirements?: string
  /** The day when it has to be done. */
  completionTime?: string
  /** The person in charge. */
  deptUserName?: string
  deptUserId?: string
  checked?: boolean
}

interface Category {
  commencementDate?: string | null
}

/** What a plan's record has to do with its items. */
export interface PlanRecord {
  /** Everything that there is to choose from. */
  list?: PlanItem[] | null
  engineeringPlanCategory?: Category | null
  biddingPlanCategoryVo?: Category | null
  purchasePlanCategoryVo?: Category | null
  calculateDate?: string | null
  // What the plan has taken on; a kind of plan has one of these.
  engineeringFivePlanList?: PlanItem[] | null
  ppurchaseFivePlanList?: PlanItem[] | null
  bbiddingFivePlanList?: PlanItem[] | null
  fastPlanDetailList?: PlanItem[] | null
}

const savedFields = {
  code_01: 'engineeringFivePlanList',
  code_08: 'engineeringFivePlanList',
  code_02: 'bbiddingFivePlanList',
  code_03: 'ppurchaseFivePlanList',
} as const
/** The field from which a kind of plan is saved. */
export const savedField = (planType: string) => savedFields[planType as keyof typeof savedFields] ?? 'fastPlanDetailList'

export function startOf({ engineeringPlanCategory, biddingPlanCategoryVo, purchasePlanCategoryVo, calculateDate }: PlanRecord) {
  const category = engineeringPlanCategory ?? biddingPlanCategoryVo ?? purchasePlanCategoryVo
  return category ? category.commencementDate : calculateDate
}

function dueDate({ timeLimit, completionTime }: PlanItem, start: string | null | undefined) {
  const days = parseFloat(String(timeLimit))
  return days
    ? dayjs(start || undefined)
        .add(days, 'day')
        .format('YYYY-MM-DD')
    : completionTime
}

const idOf = ({ referenceId, standardLibraryId }: PlanItem) => String(referenceId || standardLibraryId)

/**
 * The library's items, with the ticked ones as the plan has them. What the library has lost since
 * stays below them: otherwise the plan would go on to hold it unseen, or lose it at the next tick.
 */
export function mergeItems(library: readonly PlanItem[], ticked: readonly PlanItem[], start?: string | null): PlanItem[] {
  const fresh = library.map((item) => ticked.find((own) => idOf(own) === idOf(item)) ?? { ...item, checked: false })
  const lost = ticked.filter((own) => !library.some((item) => idOf(item) === idOf(own)))
  return [...fresh, ...lost].map(({ standardLibraryId, ...item }) => ({
    ...item,
    referenceId: item.referenceId || standardLibraryId,
    completionTime: dueDate(item, start),
  }))
}
