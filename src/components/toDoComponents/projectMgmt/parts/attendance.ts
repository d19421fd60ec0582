import type { FileRecord } from '@/app'
import { groupsOf } from './groups'

export interface SignIn {
  realPersonId: string
  realPersonName: string
  teamName: string
  signTypeName: string
  signTime: string | null
  signPhotoList: FileRecord[] | null
  /** "0" waits, "1" is passed, "2" refused. */
  signStatus: string
  signStatusName?: string
  checked?: boolean
}

/** An odd job with what its workers have clocked in for it. */
export interface Job {
  id: string
  workOrderNumber: string
  engineeringName: string
  engineeringCode: string
  reason: string
  employmentSite: string
  planWorkTimeStart: string
  planWorkTimeEnd: string
  applyTotalWorkTime: number
  workPersonNumber: number
  isBelongSubstituteWork: string
  responsiblePartyName: string
  createBy: string
  createTime: string
  temporaryWorkerAttendanceRecordCorrectDTOList: SignIn[] | null
}

export const signInsOf = (job: Job) => job.temporaryWorkerAttendanceRecordCorrectDTOList ?? []
export const workersOf = (job: Job) => groupsOf(signInsOf(job), ({ realPersonId }) => realPersonId)

export function countsOf(rows: readonly SignIn[]) {
  const having = (status: string) => rows.filter(({ signStatus }) => signStatus === status).length
  return { pass: having('1'), clockIn: rows.length, confirm: having('0') }
}

/** What is sent when the chosen rows are passed or refused; those on the screen stay as they are. */
export const decided = (job: Job, signStatus: string) => ({
  ...job,
  ...countsOf(signInsOf(job)),
  temporaryWorkerAttendanceRecordCorrectDTOList: signInsOf(job).map(({ signStatusName: _, ...row }) => (row.checked ? { ...row, signStatus } : row)),
})
