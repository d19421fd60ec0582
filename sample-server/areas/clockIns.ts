/*
 * Keeps two lists in memory, clock-ins away from the office and attendance on odd jobs. New
 * entries go to the front of both, and the attendance lookups rely on that: the first match for a
 * user is the latest.
 */
import * as api from '@/api'
import { area, newId, now, page, person, photo, Refusal, workday, type Body } from '../kit'
import { rows as oddJobs } from './oddJobs'

/** Clock-ins away from the office. */
const clockIns: Body[] = [
  { id: newId(), personId: person('李建军').personId, recordDate: `${workday(-1)} 14:05:12`, reasonsOut: '到质监站送检', fileInfoList: [photo] },
]

/**
 * `signType` counts from 1, so '1' is 上午开始 and '7' is 派工中.
 */
const kinds = ['上午开始', '上午结束', '下午开始', '下午结束', '晚上开始', '晚上结束', '派工中']
const dispatches: Body[] = []
const of = (userId: string) => dispatches.filter((each) => each.createById === userId)

function openStarts(userId: string) {
  // The user's latest entry of the pair decides: '1' followed by '2' gives '0', while '1' alone
  // gives '1'. No entry gives '0' as well. The comparison is strict, so `signType` has to be
  // stored as text.
  const isOpen = (start: string, end: string) => (of(userId).find(({ signType }) => signType === start || signType === end)?.signType === start ? '1' : '0')
  return { isSignMorningWork: isOpen('1', '2'), isSignAfternoonWork: isOpen('3', '4'), isSignEveningWork: isOpen('5', '6') }
}

const found = (rows: Body[], id: unknown) => {
  const row = rows.find((each) => each.id === id)
  if (!row) throw new Refusal('记录不存在')
  return row
}

export default area({
  [api.saveGoOutAttendance]: (body) => void clockIns.unshift({ id: newId(), ...body }),
  [api.listGoOutAttendance]: ({ personId, ...body }) =>
    page(
      clockIns.filter((each) => each.personId === personId),
      body,
    ),
  [api.getGoOutAttendance]: ({ id }) => found(clockIns, id),

  [api.temporaryWorkerAttendanceRecord_checkAttendance]: (_body, { user }) => openStarts(user.userId),
  [api.temporaryWorkerAttendanceRecord_getList]: (body, { user }) => page(of(user.userId), body),
  [api.temporaryWorkerAttendanceRecord_getInfo]: (_body, { id }) => found(dispatches, id),
  [api.temporaryWorkerAttendanceRecord_getRecentlySignApplyId]: (_body, { user }) => of(user.userId)[0]?.temporaryWorkerApplyId,
  [api.temporaryWorkerAttendanceRecord_attendanceLog]: (body, { user }) => {
    if (!body.temporaryWorkerApplyId) throw new Refusal('请选择所属用工')
    const { reason, employmentSite, createBy } = found(oddJobs, body.temporaryWorkerApplyId)
    const more = { reason, employmentSite, confirmUserName: createBy, signTypeName: kinds[body.signType - 1], createTime: now(), createById: user.userId }
    // `more` is spread last, so the time, the user and the facts of the job win over what the body
    // says.
    dispatches.unshift({ id: newId(), signStatus: '0', ...body, ...more })
  },
})
