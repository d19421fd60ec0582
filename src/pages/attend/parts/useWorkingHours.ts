import { computed, ref, shallowRef, type Ref } from 'vue'
import { api, assign, post, store, toast } from '@/app'
import { RequestError } from '@/common/request'
import type { Application } from './application'
import { overtimeSlots, severalGroups, usualHours, withPlainTimes, workingSlots, type Configuration, type Range } from './workingTime'

const midnight = (date: string) => `${date}T00:00:00.000Z`

/** The working hours of the chosen days. They have to be those of one attendance group, and the same on all of them. */
export function useWorkingHours(record: Ref<Application>, isOvertime: boolean) {
  const hours = shallowRef(usualHours)
  /** Why there are none. It keeps the application from being sent. */
  const message = ref('')
  /** Of the day of overtime; nothing until the server has been asked. */
  const isHoliday = ref<boolean>()

  const slots = computed(() => {
    const work = workingSlots(hours.value)
    return isOvertime ? overtimeSlots(hours.value, Boolean(isHoliday.value), record.value) : { start: work, end: work }
  })

  /** The days that `hours` were found for. */
  let foundFor = ''
  /** The times were chosen for another day, which may have been a holiday. */
  let hasOldTimes = false

  const noTimes = { sTime: null, eTime: null, duration: null }
  const set = (fields: Partial<Application>) => void assign(record.value, fields)

  /** `emptied` takes back the day that the user has just chosen. */
  async function find(isCurrent: () => boolean, emptied?: Partial<Range>) {
    const { sDate, eDate, sTime, eTime } = record.value
    if (emptied) hasOldTimes ||= isHoliday.value !== undefined || Boolean(sTime || eTime)
    if (!sDate || !eDate) return set(noTimes)
    if (foundFor === `${sDate}~${eDate}`) return
    // Whoever comes back to these days later has them looked up again, or an objection to others would stay.
    foundFor = ''
    message.value = ''
    const rows = await ask(sDate, eDate)
    if (!isCurrent()) return
    if (!rows) {
      // The former ones may not hold on these days. Without them the server finds the right ones.
      if (emptied) delete record.value.attendanceGroupConfigureId
      return
    }
    const [row] = rows
    if (row && rows.length === 1) {
      foundFor = `${sDate}~${eDate}`
      hours.value = withPlainTimes(row)
      set({ attendanceGroupConfigureId: row.attendanceGroupConfigureId })
      return isOvertime ? askHoliday(eDate, isCurrent) : undefined
    }
    message.value = row ? severalGroups(rows, record.value) : '无考勤组,请加入考勤组后再提交！'
    set({ ...(row && emptied), ...noTimes })
    toast(message.value)
  }

  async function ask(start: string, end: string) {
    const days = { startTime: midnight(start), endTime: midnight(end) }
    try {
      const { data } = await post<Configuration[] | undefined>(api.getSysAttendanceGroupConfigureListByParam, { personId: store.user.personId, ...days })
      return data ?? []
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
    }
  }

  async function askHoliday(curDate: string, isCurrent: () => boolean) {
    const { holidayRangeType } = hours.value
    if (!holidayRangeType) return
    const answer = await post<boolean>(api.isHoliday, { curDate, holidayRangeType }).catch(() => undefined)
    if (!isCurrent()) return
    // The next change asks again, or a holiday would keep the times of a working day.
    if (!answer) return void (foundFor = '')
    isHoliday.value = answer.data
    if (hasOldTimes) set(noTimes)
    hasOldTimes = false
  }

  return { slots, message, find }
}
