import { getUuid, hasUserId } from '@/common/records'
import type { FlowFields } from '@/form/recordForm'

/** What a department plans, and who is in charge of it. */
export interface Category {
  trainingPlanCategoryId?: string
  categoryDeptId?: string
  categoryName?: string
  categoryChargerId?: string
  categoryChargerName?: string
  remark?: string
  status?: string
}

export interface Course {
  uuid: string
  courseName?: string
  courseTarget?: string
  plannedTrainingDate?: string
  plannedTrainingHours?: number
  realityCourseHours?: number
  trainingObjects?: string
  trainingForm?: string
  lecturer?: string
  lecturerId?: string
  trainingSite?: string
  notificationName?: string
  notificationId?: string
  remark?: string
}

/** The courses of a department. Only who is in charge of them may "add". */
export interface Block extends Pick<Category, 'status' | 'categoryChargerId' | 'categoryDeptId' | 'categoryName'> {
  type: 'add' | 'detail'
  trainingPlanSignList: Course[]
}

export interface TrainingPlan extends FlowFields {
  trainingPlanId: string
  nextStepPersonId: string
  nextStepPersonName: string
  startDate: string
  endDate: string
  founder: string
  launchDate: string
  trainingPlanCategoryList: Category[]
  /** Who has to co-sign: everybody in charge of a category. */
  signPersonId?: string
  trainingPlanCategoryIds?: string[]
  centerGroupTrainingPlanSignList: Block[]
}

export const newCourse = (): Course => ({ uuid: getUuid() })

/** A block for each category, with the courses that its department has stored. */
export const blocksOf = ({ trainingPlanCategoryList, centerGroupTrainingPlanSignList: stored }: TrainingPlan): Block[] =>
  (trainingPlanCategoryList ?? []).map(({ status, categoryChargerId, categoryDeptId, categoryName }) => ({
    status,
    categoryChargerId,
    categoryDeptId,
    categoryName,
    type: hasUserId(categoryChargerId) ? 'add' : 'detail',
    trainingPlanSignList: (stored?.find((block) => block.categoryDeptId === categoryDeptId)?.trainingPlanSignList ?? []).map((course) => ({
      ...course,
      ...newCourse(),
    })),
  }))

export const isOwn = ({ type }: Block) => type === 'add'

/** What the user's departments have stored. */
export const ownCourses = (plan: TrainingPlan) =>
  blocksOf(plan)
    .filter(isOwn)
    .flatMap(({ trainingPlanSignList }) => trainingPlanSignList.map(({ uuid, ...course }) => course))

/** The blocks as others have left them, with the user's own courses. */
export const withOwn = (blocks: Block[], kept: Block[]) =>
  blocks.map((block) => (isOwn(block) && kept.find(({ categoryDeptId }) => categoryDeptId === block.categoryDeptId)) || block)

/** What a co-signature sends beside the plan: the courses of all, and the departments that it is about. */
export const signatureOf = ({ trainingPlanCategoryList, centerGroupTrainingPlanSignList }: TrainingPlan) => ({
  trainingPlanSignList: centerGroupTrainingPlanSignList.flatMap(({ categoryDeptId, categoryName, trainingPlanSignList }) =>
    trainingPlanSignList.map((course) => ({ ...course, categoryDeptId, categoryName })),
  ),
  categoryDeptIdList: trainingPlanCategoryList.filter(({ categoryChargerId }) => hasUserId(categoryChargerId)).map(({ categoryDeptId }) => categoryDeptId),
})

/** The present handlers without the one who hands over, and with the one who takes over. */
export const handedOver = (present: string | null | undefined, from: string | undefined, to: string | undefined) =>
  [...(present ?? '').split(',').filter((each) => each && each !== from), to].filter(Boolean).join()
