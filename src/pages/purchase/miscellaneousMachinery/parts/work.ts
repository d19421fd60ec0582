import type { FileRecord } from '@/app'
import { cal } from '@/common/cal'
import { dayjs } from '@/common/time'

export interface Machine {
  materialSetSporadicMachineryEquipmentId: string
  equipmentName: string
  equipmentSerialNo?: string
  /** "1": its work has been recorded. */
  status?: string
}

/** When a machine has worked, with photos of the start, the work and the end. */
export interface Work {
  materialSetSporadicMachineryEquipmentDetailId?: string
  equipmentTypeName?: string
  workStartfileInfoList?: FileRecord[]
  detailStartTime?: string
  workInfileInfoList?: FileRecord[]
  workEndfileInfoList?: FileRecord[]
  detailEndTime?: string
  detailTotalTime?: number | null
  status?: string
}

const hasPhoto = (photos: readonly FileRecord[] = []) => photos.some(({ unsent }) => !unsent)
export const isComplete = (work: Work) =>
  Boolean(work.detailStartTime && work.detailEndTime) &&
  [work.workStartfileInfoList, work.workInfileInfoList, work.workEndfileInfoList].every((photos) => hasPhoto(photos))

/** Times with and without seconds compare by this. */
const at = (time: string | undefined) => (time ? dayjs(time).valueOf() : Number.NaN)

const overlap = (one: Work, other: Work) => at(one.detailStartTime) < at(other.detailEndTime) && at(other.detailStartTime) < at(one.detailEndTime)

/** Puts a record's times in order after one has changed; tells what was wrong with them. One machine can't work twice at a time. */
export function settleTimes(work: Work, all: readonly Work[]) {
  let problem: string | undefined
  if (at(work.detailEndTime) <= at(work.detailStartTime)) {
    work.detailEndTime = ''
    problem = '结束时间必须大于开始时间'
  }
  if (all.some((other) => other !== work && overlap(work, other))) {
    work.detailStartTime = ''
    work.detailEndTime = ''
    problem = '工作记录的起止时间不能冲突！'
  }
  const hours = (at(work.detailEndTime) - at(work.detailStartTime)) / 3_600_000
  work.detailTotalTime = Number.isNaN(hours) ? null : cal.getFloat(hours)
  return problem
}
