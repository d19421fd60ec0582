/*
 * Serves the attendance applications, from going out to revoking, and the sums on working time
 * that their forms need. `application` hands each kind to `records` with shared settings, and
 * `tellState` turns the flow's fields into `auditStatus`, which the checks here go by. The row
 * lists are shared: the overlap check, the overtime sum, the card quota and the month record read
 * the same arrays that `records` is given. An approved revocation reaches its target through
 * `ranges`.
 */
import dayjs from 'dayjs'
import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import { people } from '../data/people'
import { allHours, hoursById, hoursIn, hoursOf, workedHours, type Hours } from '../data/attendance'
import { isRestDay } from '../data/calendar'
import { approval, area, branch, by, Envelope, oneOf, person, records, Refusal, sent, when, workday, type Body } from '../kit'
import { missedClock, monthRecord } from '../data/attendanceMonth'

/** Applications tell how far they are in `auditStatus` alone: the flow's usual fields are left out. */
function tellState(record: Body) {
  // Taken out first, because two of the three are deleted at the end.
  const { flowStatus, endStatus, processInstanceId } = record
  // A finished flow turns `endStatus` '1' into '2', '2' into '-2' and '3' into '4'. One that is
  // under way gives '1'. At `start`, a process instance makes the difference between '-1' and '0'.
  if (flowStatus === 'over') record.auditStatus = { '1': '2', '2': '-2', '3': '4' }[endStatus as '1']
  else if (flowStatus) record.auditStatus = flowStatus !== 'start' ? '1' : processInstanceId ? '-1' : '0'
  else record.auditStatus = String(record.auditStatus ?? '0')
  // With `flowStatus` gone, a second call takes the last branch above and leaves `auditStatus` as
  // it is.
  for (const field of ['flowStatus', 'processNode', 'endStatus', 'endState']) delete record[field]
}

/**
 * The person needs at least one job. Equal job names are given once, so two posts as 施工员 read as
 * one, while the department is that of the first job.
 */
const about = (nickName: string, more: object) => {
  const { personId, jobs } = person(nickName)
  const jobName = [...new Set(jobs.map((job) => job.jobName))].join(',')
  return { personId, personName: nickName, deptName: jobs[0]!.deptName, jobName, createById: person(nickName).userId, ...more }
}
/**
 * The usual flow of an application; `application` falls back on it when no `ways` are given.
 */
const nodes = [approval('项目经理审批', by.people('周明远'))]

const goOuts: Body[] = [
  about('李建军', {
    auditStatus: '0',
    startTime: `${workday(-1)} 14:00:00`,
    endTime: `${workday(-1)} 16:30:00`,
    duration: 2.5,
    reasonsOut: '到质监站送检钢筋试件',
    createBy: '李建军',
  }),
  sent(
    about('李建军', {
      startTime: `${workday(-4)} 09:00:00`,
      endTime: `${workday(-4)} 11:00:00`,
      duration: 2,
      reasonsOut: '甲方例会',
      createTime: `${workday(-5)} 16:20:00`,
    }),
    '李建军',
    1,
  ),
]
const trips: Body[] = [
  sent(
    about('李建军', {
      startTime: `${workday(21)} 08:30:00`,
      endTime: `${workday(21)} 18:00:00`,
      duration: 8,
      startProvinceCode: '330000',
      startProvinceName: '浙江省',
      startCityCode: '330100',
      startCityName: '杭州市',
      targetProvinceCode: '320000',
      targetProvinceName: '江苏省',
      targetCityCode: '320500',
      targetCityName: '苏州市',
      vehicle: '火车',
      reasonsBusinessTrip: '考察预制构件厂',
    }),
    '李建军',
  ),
]
const overtimes: Body[] = [
  sent(
    about('李建军', {
      startTime: `${workday(-2)} 18:00:00`,
      endTime: `${workday(-2)} 20:00:00`,
      duration: 2,
      createTime: `${workday(-2)} 15:10:00`,
      overTimePlace: '3#楼',
      reasonsOverTime: '顶板浇筑旁站',
    }),
    '李建军',
    1,
  ),
]
const leaves: Body[] = []
/**
 * May hold nothing. Spreading that adds no fields, and the `missed &&` below keeps the date from
 * being read off it.
 */
const missed = missedClock(person('李建军'))
const replacements: Body[] = [
  sent(
    about('李建军', {
      ...missed,
      ...(missed && { createTime: `${missed.replacementCardTime} 18:20:00` }),
      repairNum: Number(hoursOf(person('李建军'))[0]!.replacementCardTimesMonths),
      reasonsReplacementCard: '手机没电',
    }),
    '李建军',
  ),
]
const revokes: Body[] = []
/**
 * The order is a contract: `relevancyType` of a revocation is the place in this list, so '0' means
 * going out, '1' a trip, '2' overtime and '3' leave. Replacement cards have no range of time and
 * stay out.
 */
const ranges = [goOuts, trips, overtimes, leaves]

/** "-2" asks for what can still be revoked. */
const filter = (row: Body, { personId, auditStatus }: Body) =>
  row.personId === personId &&
  (auditStatus !== '-2' || (row.auditStatus === '2' && !revokes.some((each) => each.relevancyId === row.id && each.auditStatus === '1')))

/**
 * Just these two states take up time or quota. Once a revocation has set '3', the range can be
 * applied for again.
 */
const runs = ({ auditStatus }: Body) => ['1', '2'].includes(auditStatus)

/**
 * `tellState` must run first, as it sets the `auditStatus` tested next. Until the revocation
 * itself reaches '2', its target stays untouched.
 */
function revoked(record: Body) {
  tellState(record)
  if (record.auditStatus !== '2') return
  const linked = ranges[Number(record.relevancyType)]?.find(({ id }) => id === record.relevancyId)
  if (linked) linked.auditStatus = '3'
}

/** A range that meets another application of the person can't be applied for. */
function checkFree({ startTime, endTime, personId, id }: Body) {
  // Two ranges meet when each starts before the other ends: 16:00 to 17:00 meets 14:00 to 16:30,
  // but 16:30 to 18:00 doesn't, as touching is allowed. Times compare as text, which works while
  // all have the form `YYYY-MM-DD HH:mm:ss`. The id is compared so that an edited application
  // doesn't clash with itself.
  const other = ranges.flat().find((row) => row.id !== id && row.personId === personId && runs(row) && row.startTime < endTime && row.endTime > startTime)
  if (other) throw new Refusal(`与${other.startTime.slice(0, 16)}至${other.endTime.slice(0, 16)}的申请重叠`)
}

function message({ startTime, endTime, personId }: Body) {
  const hours = allHours(startTime, endTime)
  const month = startTime.slice(0, 7)
  const before = overtimes.filter((row) => row.personId === personId && runs(row) && row.startTime.startsWith(month))
  // Starts from the hours now asked for: 35 earlier ones and 2 new ones make 37 and bring the
  // warning, exactly 36 doesn't. `Number` keeps a duration that came as text from being joined on.
  const sum = before.reduce((total, row) => total + Number(row.duration), hours)
  // The month's warning goes before the day's. Both are only messages in a normal reply, so they
  // don't stop the application as a `Refusal` would.
  return new Envelope({ msg: sum > 36 ? `本月加班${sum}小时，已超过36小时` : hours > 3 ? '单日加班超过3小时，请注意休息' : '请求成功' })
}

/**
 * Takes running applications of that month off the quota: 3 allowed and 1 used leave 2. The
 * application being edited isn't counted, and a day without hours leaves 0.
 */
function replacementsLeft({ attendanceDate, personId, id }: Body) {
  const hours = hoursIn(byPersonId(personId), attendanceDate, attendanceDate)[0]
  const month = attendanceDate.slice(0, 7)
  const used = replacements.filter((row) => row.personId === personId && row.id !== id && runs(row) && row.replacementCardTime.startsWith(month)).length
  return { repairNum: hours ? Number(hours.replacementCardTimesMonths) - used : 0, sysAttendanceGroupConfigure: hours }
}

/**
 * An unknown or missing id falls back on 李建军, so callers have a person to work with.
 */
const byPersonId = (personId: unknown) => people.find((each) => each.personId === personId) ?? person('李建军')
/**
 * Takes the attendance group's hours into account, unlike `getSubSeconds` below, which goes by the
 * two times alone.
 */
const measure = ({ startTime, endTime, attendanceGroupConfigureId }: Body) => workedHours(startTime, endTime, hoursById(attendanceGroupConfigureId))

/**
 * The four paths go by position: list, detail, save, remove. They have one type, so the compiler
 * won't notice a swap.
 */
const application = (flowCode: string, name: string, rows: Body[], [list, detail, save, remove]: ApiPath[], { changed = tellState, ways = nodes } = {}) =>
  records({ list, detail, save, remove, flowCode, flow: { name, nodes: ways }, rows, filter, reply: 'record', changed })
/** Applications of people whose post has no level go to the company. */
const byLevel = [oneOf('按岗位级别', branch('项目人员', [when('jobType', '=', '3')], ...nodes), branch('其他', [], approval('公司审批', by.people('赵铁柱'))))]

export default area(
  application('go_out_apply', '外出申请', goOuts, [api.goOut_list, api.goOut_detail, api.goOut_add, api.deleteGoOutApply]),
  application('business_trip_apply', '出差申请', trips, [api.trip_list, api.trip_detail, api.trip_add, api.deleteBusinessTripApply]),
  application('over_time_apply', '加班申请', overtimes, [api.workOver_list, api.workOver_detail, api.workOver_add, api.deleteOverTimeApply]),
  application('leave_apply', '请假申请', leaves, [api.leave_list, api.leave_detail, api.leave_add, api.deleteLeaveApply], { ways: byLevel }),
  application('replacement_card_apply', '补卡申请', replacements, [api.repCard_list, api.repCard_detail, api.repCard_add, api.deleteReplacementCardApply]),
  application('quash_apply', '撤销申请', revokes, [api.revoke_list, api.revoke_detail, api.revoke_add, api.deleteQuashApply], { changed: revoked }),
  {
    // A person without hours gives an empty reply; the `&&` keeps the deadline from being sent
    // alone.
    [api.getSysAttendanceGroupConfigureByParam]: ({ personId }) => {
      const [hours] = hoursOf(byPersonId(personId))
      return hours && { ...hours, applicationDeadlineNumber: '5' }
    },
    // Cuts the times to their first ten characters, the day, as `hoursIn` is asked by day here.
    [api.getSysAttendanceGroupConfigureListByParam]: ({ personId, startTime, endTime }): Hours[] =>
      hoursIn(byPersonId(personId), startTime.slice(0, 10), endTime.slice(0, 10)),
    [api.checkSpecialDateTime]: checkFree,
    [api.checkOverTimeDateTime]: checkFree,
    [api.attend_seconds]: measure,
    [api.getAttendancePersonDateSubHours]: measure,
    [api.getSubSeconds]: ({ startTime, endTime }) => allHours(startTime, endTime),
    [api.overTimeApply_message]: message,
    [api.getPersonReplacementCardApply]: replacementsLeft,
    [api.isHoliday]: ({ curDate }) => isRestDay(curDate),
    // Builds each day of the month that `date` falls in, from `index + 1` = 1 up to its length,
    // and keeps the rest days.
    [api.holiday_day_two]: ({ date }) =>
      Array.from({ length: dayjs(date).daysInMonth() }, (_, index) =>
        dayjs(date)
          .date(index + 1)
          .format('YYYY-MM-DD'),
      ).filter(isRestDay),
    // Revocations aren't passed on: an application that was revoked carries '3' itself.
    [api.attendancePersonMonthRecord]: ({ personId, perYear, perMonth }) =>
      monthRecord(byPersonId(personId), `${perYear}-${perMonth}`, { goOuts, trips, overtimes, leaves, replacements }),
  },
)
