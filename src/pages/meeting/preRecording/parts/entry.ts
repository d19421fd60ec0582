import { dayjs } from '@/app'

/** Someone responsible for an issue, and how far they are. */
interface Duty {
  dutyUserName: string
  dutyUserId: string
  [more: string]: unknown
}

/** An issue that a meeting is to settle. */
export interface Item {
  meetingContent?: string
  decisionItems?: string
  deadlineDate?: string
  /** Days until the deadline, where that is one of the usual terms. */
  dayNum?: number | null
  meetingDate?: string
  dutyUserName?: string
  dutyUserId?: string
  inspectUserName?: string
  inspectUserId?: string
  /** Departments of all who have ever been picked. */
  deptId?: string
  participants?: string
  meetingTypeCode?: string
  status?: string
  preMeetingMinutesContentId?: string
  preMeetingMinutesId?: string
  meetingMinutesContentId?: string
  preMeetingMinutesContentUserList?: Duty[]
}

/** What is written down before a meeting. */
export interface Entry {
  preMeetingMinutesId?: string
  meetingTypeCode?: string
  meetingType?: string
  meetingTypeCodes?: string[]
  meetingProjectTypeCode?: string
  meetingProjectName?: string
  bussDeptId?: string
  bussDeptName?: string
  bussProjectId?: string
  bussProjectName?: string
  remark?: string
  preMeetingMinutesContentList: Item[]
  createBy?: string
  createById?: string
  createTime?: string
  endStatus?: string
  // Known once the meeting has been held.
  moderatorDeptId?: string
  minutesDeptId?: string
  participantsDeptId?: string
  directUserName?: string
  meetingRecordUserName?: string
  attendeeUserName?: string
}

/** Kinds of meetings that belong to somebody. */
export const departmentMeeting = '3'
export const projectMeeting = '4'

const split = (...lists: (string | undefined)[]) => lists.flatMap((list) => list?.split(',') ?? []).filter(Boolean)
const distinct = (...lists: (string | undefined)[]) => [...new Set(split(...lists))]
export const join = (...lists: (string | undefined)[]) => distinct(...lists).join()

/** The people responsible come as a list, or as names and ids that belong together by their place. */
export function completePeople(item: Item) {
  const people = item.preMeetingMinutesContentUserList
  if (people?.length) {
    item.dutyUserName = people.map(({ dutyUserName }) => dutyUserName).join()
    item.dutyUserId = people.map(({ dutyUserId }) => dutyUserId).join()
  } else if (item.dutyUserName && item.dutyUserId) {
    const ids = distinct(item.dutyUserId)
    item.preMeetingMinutesContentUserList = split(item.dutyUserName).map((dutyUserName, index) => ({ dutyUserName, dutyUserId: ids[index] ?? '' }))
  }
}

/** Another kind of meeting has issues of its own: only the head stays. */
export const begunAnew = ({ meetingTypeCode = '', ...entry }: Entry): Entry => ({
  preMeetingMinutesId: entry.preMeetingMinutesId,
  // What goes is said to the server too: a draft that it has would keep it.
  meetingProjectTypeCode: '',
  meetingProjectName: '',
  meetingTypeCode,
  meetingType: entry.meetingType,
  meetingTypeCodes: [meetingTypeCode],
  bussDeptId: '',
  bussDeptName: '',
  bussProjectId: '',
  bussProjectName: '',
  // Written before any kind was chosen, it belongs to none.
  remark: entry.meetingTypeCodes?.length ? '' : entry.remark,
  createBy: entry.createBy,
  createTime: entry.createTime,
  preMeetingMinutesContentList: [],
})

/** The usual terms are stored with the deadline. */
export function termOf({ deadlineDate, meetingDate }: Item, today = dayjs().format('YYYY-MM-DD')) {
  const days = deadlineDate ? dayjs(deadlineDate).diff(dayjs(meetingDate || today).startOf('day'), 'day') : 0
  return [3, 7, 15, 30].includes(days) ? days : null
}

/** Tells each issue, and each person responsible for it, what the server files them under. */
export function completeItems(entry: Entry) {
  for (const item of entry.preMeetingMinutesContentList) {
    if (!item.preMeetingMinutesContentUserList?.length) continue
    const { preMeetingMinutesId, meetingMinutesContentId, status, inspectUserName, inspectUserId } = item
    item.deptId = join(entry.moderatorDeptId, entry.minutesDeptId, entry.participantsDeptId, item.deptId)
    item.participants = split(entry.directUserName, entry.meetingRecordUserName, entry.attendeeUserName, item.dutyUserName, inspectUserName).join()
    for (const duty of item.preMeetingMinutesContentUserList) {
      Object.assign(duty, { preMeetingMinutesId, meetingMinutesContentId, status, inspectUserName, inspectUserId })
    }
  }
}
