import { computed, ref, type Ref } from 'vue'
import { api, assign, cal, loading, parseTime, post, store, toast } from '@/app'
import type { Application } from './application'
import { cardTypes } from './cardTypes'
import type { Configuration } from './workingTime'

interface Replacements {
  repairNum?: number | string | null
  sysAttendanceGroupConfigure?: Configuration | null
}

export const noneLeft = '本月已无补卡次数'

/** How many cards the applicant can still replace in the month of the chosen day, and which the day has. */
export function useReplacements(record: Ref<Application>) {
  const clocksOfDay = ref<string | number>()
  const offered = computed(() =>
    !record.value.replacementCardTime || !clocksOfDay.value || Number(clocksOfDay.value) === 4
      ? cardTypes
      : cardTypes.filter(({ value }) => value === 'on_am' || value === 'off_pm'),
  )
  /** The server has said that there is none left; a number that is unknown says nothing. */
  const isUsedUp = ref(false)

  let latest = 0
  async function count() {
    const application = record.value
    const request = ++latest
    application.repairNum = null
    clocksOfDay.value = undefined
    isUsedUp.value = false
    if (!application.replacementCardTime) return
    application.replacementCardTime = parseTime(application.replacementCardTime, '{y}-{m}-{d}')!
    const { data } = await post<Replacements | undefined>(api.getPersonReplacementCardApply, {
      attendanceDate: application.replacementCardTime,
      personId: store.user.personId,
      id: application.id || undefined,
    })
    if (request !== latest) return
    const { repairNum, sysAttendanceGroupConfigure: hours } = data ?? {}
    const left = Number(repairNum) || 0
    isUsedUp.value = left <= 0
    if (isUsedUp.value) toast(noneLeft)
    clocksOfDay.value = hours?.clockTimesDays
    assign(application, {
      repairNum: left,
      replacementNum: cal.accAdd(cal.accSub(hours?.replacementCardTimesMonths, left), 1),
      attendanceGroupConfigureId: hours?.attendanceGroupConfigureId,
    })
    // The card may have been chosen among all of them, before the answer came.
    if (!offered.value.some(({ value }) => value === application.replacementCardType)) application.replacementCardType = ''
  }

  /** What keeps the application from being sent. As long as the number isn't known it is asked for again. */
  async function problem() {
    // Blocks the page while the answer takes its time: further taps would each send the application.
    if (record.value.replacementCardTime && !clocksOfDay.value) await loading(count())
    if (isUsedUp.value) return noneLeft
    if (!record.value.replacementCardTime) return '补卡时间不能为空'
    if (!record.value.replacementCardType) return '补卡类型不能为空'
  }

  return { offered, isUsedUp, count, problem }
}
