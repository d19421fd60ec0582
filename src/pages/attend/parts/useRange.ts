import { computed, ref, shallowRef, type Ref } from 'vue'
import { api, get, post, store, toast } from '@/app'
import { RequestError, SignInEnded } from '@/common/request'
import type { Application } from './application'
import { kinds, type KindCode } from './kinds'
import {
  earliestDay,
  isComplete,
  isReversed,
  overtimeSlots,
  severalGroups,
  usualHours,
  withPlainTimes,
  workingSlots,
  type Configuration,
  type Range,
} from './workingTime'

/** The server has looked at the range and doesn't take it. A lost connection says nothing about it. */
const isRefusal = (error: unknown) =>
  error instanceof RequestError && !(error instanceof SignInEnded) && typeof error.answer === 'object' && error.answer !== null

const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : Boolean(value))

/**
 * The time that is applied for. It must lie within one configuration of one attendance group; the server checks and measures it
 * after each change.
 */
export function useRange(record: Ref<Application>, openType: KindCode) {
  const kind = kinds[openType]
  const isOvertime = openType === '2'

  const hours = shallowRef(usualHours)
  const deadline = ref<string | number | null>()
  /** Keeps the application from being sent. */
  const groupMessage = ref('')
  /** The hours could not be asked for. */
  const failed = ref(false)
  /** Nothing until the server has been asked. */
  const isHoliday = ref<boolean>()

  const earliest = computed(() => earliestDay(deadline.value))
  const slots = computed(() => {
    const work = workingSlots(hours.value)
    return isOvertime ? overtimeSlots(hours.value, Boolean(isHoliday.value), record.value) : { start: work, end: work }
  })

  const set = (fields: Partial<Application>) => void Object.assign(record.value, fields)
  const noTimes = { sTime: null, eTime: null, duration: null }

  let latest = 0
  /** The days that `hours` were found for. */
  let checkedDays = ''
  /** The times were chosen for another day of overtime, which may have been a holiday. */
  let hasOldTimes = false

  /** The user has changed a field. Overtime has one day, which stands in both. */
  function change(field: keyof Range) {
    const application = record.value
    const isDay = field === 'sDate' || field === 'eDate'
    const emptied: Partial<Range> = isOvertime && isDay ? { sDate: null, eDate: null } : { [field]: null }
    if (isOvertime && isDay) {
      application.eDate = application.sDate
      hasOldTimes ||= isHoliday.value !== undefined || Boolean(application.sTime || application.eTime)
    }
    // They belong to the former range.
    set({ duration: null, message: '' })
    if (isReversed(application)) {
      toast('开始时间不能大于等于结束时间')
      set(emptied)
    }
    return check(isDay ? emptied : undefined)
  }

  /** Asks the server about the range. `emptied` takes back a day that the user has just chosen. */
  async function check(emptied?: Partial<Range>) {
    const request = ++latest
    const isCurrent = () => request === latest
    failed.value = false
    const { sDate, eDate } = record.value
    if (!sDate || !eDate) set(noTimes)
    else if (checkedDays !== `${sDate}~${eDate}`) await findHours(isCurrent, emptied)
    if (isCurrent()) await measure(isCurrent)
    if (isCurrent()) await askMessage(isCurrent)
  }

  /** Finds the working hours of the chosen days. */
  async function findHours(isCurrent: () => boolean, emptied?: Partial<Range>) {
    const { sDate, eDate } = record.value
    const { personId } = store.user
    groupMessage.value = ''
    let rows: Configuration[]
    try {
      const midnight = (date: unknown) => `${date}T00:00:00.000Z`
      rows =
        (await post<Configuration[] | null>(api.getSysAttendanceGroupConfigureListByParam, { personId, startTime: midnight(sDate), endTime: midnight(eDate) }))
          .data ?? []
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      // Those of other days may not hold here: the server finds the right ones by itself.
      if (isCurrent() && emptied) record.value.attendanceGroupConfigureId = undefined
      return
    }
    if (!isCurrent()) return
    checkedDays = `${sDate}~${eDate}`
    const [row] = rows
    if (row && rows.length === 1) {
      hours.value = withPlainTimes(row)
      record.value.attendanceGroupConfigureId = row.attendanceGroupConfigureId
      return isOvertime ? askHoliday(isCurrent) : undefined
    }
    groupMessage.value = row ? severalGroups(rows, record.value) : '无考勤组,请加入考勤组后再提交！'
    set({ ...(row && emptied), ...noTimes })
    toast(groupMessage.value)
  }

  async function askHoliday(isCurrent: () => boolean) {
    const { holidayRangeType } = hours.value
    if (!holidayRangeType) return
    const answer = await post<boolean>(api.isHoliday, { curDate: record.value.eDate, holidayRangeType }).catch(() => undefined)
    if (!answer || !isCurrent()) return
    isHoliday.value = answer.data
    if (hasOldTimes) set(noTimes)
    hasOldTimes = false
  }

  const asked = ({ sDate, sTime, eDate, eTime, attendanceGroupConfigureId }: Application) => ({
    startTime: `${sDate} ${sTime}:00`,
    endTime: `${eDate} ${eTime}:00`,
    attendanceGroupConfigureId: attendanceGroupConfigureId || undefined,
  })

  async function measure(isCurrent: () => boolean) {
    const application = record.value
    if (!isComplete(application)) return set({ duration: null })
    const range = asked(application)
    try {
      const path = isOvertime ? api.checkOverTimeDateTime : api.checkSpecialDateTime
      const { data } = await post(path, { ...range, personId: store.user.personId, id: application.id || undefined })
      if (!isCurrent() || isFilled(data)) return
    } catch (error) {
      if (!isCurrent()) return
      if (isRefusal(error)) return set({ sDate: null, eDate: null, ...noTimes, startTime: null, endTime: null })
      failed.value = true
      throw error
    }
    try {
      const { data } = await get<number | null>(kind.hours!, { ...range, openType })
      if (!isCurrent()) return
      if (Number(data) < 0) toast('开始时间不能在结束时间之后')
      else application.duration = data ?? 0
    } catch (error) {
      if (isCurrent()) failed.value = true
      throw error
    }
  }

  /** What the server has to say about overtime at that time. */
  async function askMessage(isCurrent = () => true) {
    const application = record.value
    application.message = ''
    if (!isOvertime || !isComplete(application) || !application.personId) return
    const { startTime, endTime } = asked(application)
    const answer = await post(api.overTimeApply_message, {
      startTime,
      endTime,
      personId: application.personId,
      pageType: isEdited ? '0' : '1',
    }).catch(() => undefined)
    if (!isCurrent() || !answer?.msg || answer.msg === '请求成功') return
    application.message = answer.msg
    if (!isEdited) toast(answer.msg, { duration: 5000 })
  }

  let isEdited = false
  /** The record is there. Its hours were measured when it was stored. */
  function open(edits: boolean) {
    isEdited = edits
    const isUntouched = () => !latest
    if (edits) void askDeadline()
    if (edits && kind.hours && record.value.sDate && record.value.eDate) void findHours(isUntouched)
    void askMessage(isUntouched)
  }

  async function askDeadline() {
    const { data } = await post<{ applicationDeadlineNumber?: string } | null>(api.getSysAttendanceGroupConfigureByParam, { personId: store.user.personId })
    deadline.value = data?.applicationDeadlineNumber
  }

  return { earliest, slots, groupMessage, failed, change, check: () => check(), open }
}
