import { computed, ref, type Ref } from 'vue'
import { api, assign, get, post, store, toast } from '@/app'
import { inPassing, isRefusal } from '@/common/request'
import { isEmpty } from '@/form/rules'
import type { Application } from './application'
import { kinds, type KindCode } from './kinds'
import { useWorkingHours } from './useWorkingHours'
import { earliestDay, isComplete, isReversed, type Range } from './workingTime'

const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : Boolean(value))

/** The time that is applied for. The server checks and measures it after each change. */
export function useRange(record: Ref<Application>, openType: KindCode) {
  const isOvertime = openType === '2'
  const hours = useWorkingHours(record, isOvertime)
  /** How the measuring of the hours stands. */
  const state = ref<'idle' | 'loading' | 'error'>('idle')

  const deadline = ref<string | number | null>()
  const earliest = computed(() => earliestDay(deadline.value))

  const set = (fields: Partial<Application>) => void assign(record.value, fields)

  /** The user has changed a field. Overtime has one day, which stands in both. */
  function change(field: keyof Range) {
    const isDay = field === 'sDate' || field === 'eDate'
    const { sDate, eDate } = record.value
    if (isOvertime && isDay) set({ eDate: sDate })
    // Put off past its last day, a leave is asked for a new one.
    else if (sDate && eDate && eDate < sDate) set({ eDate: null })
    // Hours and message belong to the former range.
    set({ duration: null, message: '' })
    const emptied: Partial<Range> = isOvertime && isDay ? { sDate: null, eDate: null } : { [field]: null }
    if (isReversed(record.value)) {
      toast('开始时间不能大于等于结束时间')
      set(emptied)
    }
    return check(isDay ? emptied : undefined)
  }

  let latest = 0
  /** Finds the working hours first: the range is measured by them. `emptied` takes back a day that was just chosen. */
  async function check(emptied?: Partial<Range>) {
    const request = ++latest
    const isCurrent = () => request === latest
    state.value = isComplete(record.value) ? 'loading' : 'idle'
    try {
      await hours.find(isCurrent, emptied)
      if (isCurrent()) await measure(isCurrent)
    } catch (error) {
      if (isCurrent()) state.value = 'error'
      throw error
    }
    if (!isCurrent()) return
    if (state.value === 'loading') state.value = 'idle'
    await askMessage(isCurrent)
  }

  const asked = ({ sDate, sTime, eDate, eTime, attendanceGroupConfigureId }: Application) => ({
    startTime: `${sDate} ${sTime}:00`,
    endTime: `${eDate} ${eTime}:00`,
    attendanceGroupConfigureId: attendanceGroupConfigureId || undefined,
  })

  async function measure(isCurrent: () => boolean) {
    if (!isComplete(record.value)) return
    const range = asked(record.value)
    let isAccepted = false
    try {
      const path = isOvertime ? api.checkOverTimeDateTime : api.checkSpecialDateTime
      const { data: objection } = await post(path, { ...range, personId: store.user.personId, id: record.value.id || undefined })
      if (!isCurrent()) return
      if (isFilled(objection)) return void (state.value = 'error')
      isAccepted = true
      const { data } = await get<number | undefined>(kinds[openType].hours!, { ...range, openType })
      if (!isCurrent()) return
      if (Number(data) < 0) toast('开始时间不能在结束时间之后')
      else set({ duration: data ?? 0 })
    } catch (error) {
      if (!isCurrent()) return
      if (isAccepted || !isRefusal(error)) throw error
      set({ sDate: null, sTime: null, eDate: null, eTime: null, startTime: null, endTime: null })
    }
  }

  let isEdited = false
  /** What the server has to say about overtime at that time. */
  async function askMessage(isCurrent: () => boolean) {
    const { personId } = record.value
    if (!isOvertime || !isComplete(record.value) || !personId) return
    const { startTime, endTime } = asked(record.value)
    const { msg } = await post(api.overTimeApply_message, { startTime, endTime, personId, pageType: isEdited ? '0' : '1' })
    if (!isCurrent() || !msg || msg === '请求成功') return
    set({ message: msg })
    if (!isEdited) toast(msg, { duration: 5000 })
  }

  /** The record is there. Its hours were measured when it was stored. */
  function open(edits: boolean) {
    isEdited = edits
    // It opens once more after a save.
    const opened = latest
    const isUntouched = () => latest === opened
    if (edits) void askDeadline()
    if (edits && kinds[openType].hours) {
      if (record.value.sDate) void hours.find(isUntouched)
      // The phone may have ended the app after they couldn't be measured.
      if (isComplete(record.value) && isEmpty(record.value.duration)) state.value = 'error'
    }
    set({ message: '' })
    void askMessage(isUntouched)
  }

  async function askDeadline() {
    const { personId } = store.user
    // Without it the days aren't limited here, and the form can be filled in all the same.
    const answer = await inPassing(() => post<{ applicationDeadlineNumber?: string } | undefined>(api.getSysAttendanceGroupConfigureByParam, { personId }))
    deadline.value = answer?.data?.applicationDeadlineNumber
  }

  return { earliest, slots: hours.slots, groupMessage: hours.message, state, change, check: () => check(), open }
}
