/*
 * Gives the dormitory inspection its record shape, a safety acceptance with a list of problems,
 * and the two required text inputs that locate a problem by building and room.
 */
import type { FileRecord, Row } from '@/app'
import type { Problem } from '@/form/inspection/problems'
import type { SafetyAcceptance } from '../../parts/safetyAcceptance'

/** A look at the rooms where a site's workers live. */
export interface DormitoryCheck extends SafetyAcceptance {
  inspectId?: string
  inspectTime?: string
  picFileList?: FileRecord[] | null
  dormitoryContentList: Problem[]
}

export const roomRows = [
  { label: '宿舍栋号', field: 'floorNum', control: 'input', required: true },
  { label: '房间号', field: 'roomNum', control: 'input', required: true },
] satisfies Row<Problem>[]
