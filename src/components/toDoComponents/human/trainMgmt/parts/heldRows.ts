import type { Row } from '@/app'
import type { Held } from './training'

/** What the steps after the notice say of the training. */
export const heldRows = [
  { label: '课程名称', field: 'courseName' },
  { label: '培训日期', field: 'trainingDate' },
  { label: '培训时间', field: 'trainingTime' },
  { label: '培训地点', field: 'trainingSite' },
] as const satisfies Row<Held>[]
