import { store, type FileRecord, type FlowFields } from '@/app'
import type { Range } from './workingTime'

type TextField =
  | 'personId'
  | 'personName'
  | 'deptName'
  | 'centerName'
  | 'jobName'
  | 'startProvinceCode'
  | 'startProvinceName'
  | 'startCityCode'
  | 'startCityName'
  | 'targetProvinceCode'
  | 'targetProvinceName'
  | 'targetCityCode'
  | 'targetCityName'
  | 'vehicle'
  | 'overTimePlace'
  | 'leaveType'
  | 'reasonsOut'
  | 'reasonsBusinessTrip'
  | 'reasonsOverTime'
  | 'reasonsLeave'
  | 'reasonsReplacementCard'
  | 'reasonsQuash'
  | 'remark'
  | 'replacementCardTime'
  | 'replacementCardType'
  | 'relevancyId'
  | 'name'

/** An application to be away, to work overtime, to replace a missing clock, or to revoke such an application. */
export interface Application extends FlowFields, Range, Record<TextField, string> {
  id: string
  startTime: string | null
  endTime: string | null
  /** Hours. */
  duration: number | null
  attendanceGroupConfigureId?: string
  /** What the server has to say about overtime. */
  message: string
  // The applicant's post and department: the flow asks for them.
  jobType: unknown
  typeId: unknown
  /** "0" and "-1" wait for the applicant, "1" for a handler. */
  auditStatus: string | number
  /** How many cards can still be replaced in the month; nothing as long as that isn't known. */
  repairNum?: number | null
  replacementNum?: number
  /** Kind of the application that is revoked. */
  relevancyType?: number
  fileInfoList: FileRecord[]
  createTime: string
}

/** A new application is the signed-in user's own. */
export function ownApplication(): Partial<Application> {
  const { personId, nickName, userInfo } = store.user
  return {
    sDate: '',
    sTime: '',
    eDate: '',
    eTime: '',
    duration: null,
    personId,
    personName: nickName,
    deptName: userInfo?.deptName,
    centerName: userInfo?.centerName,
    jobName: [...new Set(store.jobList.map(({ jobName }) => jobName))].join(','),
  }
}
