import { computed, ref, shallowRef } from 'vue'
import { api, currentTime, post, store } from '@/app'

/** The day that is shown. The arrows lead through the days with patrols, and today. */
export function usePatrolDays(dataType: string) {
  const today = ref(currentTime())
  const day = ref(today.value)
  const isToday = computed(() => day.value === today.value)
  const recorded = shallowRef<string[]>([])

  async function load() {
    const { engineeringId } = store.engineerInfo
    const { data } = await post<string[] | undefined>(api.listDataTime, { noPage: true, dataType, engineeringId })
    // The user may have gone on to another project.
    if (engineeringId === store.engineerInfo.engineeringId) recorded.value = data ?? []
  }

  /** The page may have stood open past midnight: what showed today goes on with the new day. */
  function renew() {
    const now = currentTime()
    if (now === today.value) return
    if (isToday.value) day.value = now
    today.value = now
    void load()
  }

  const days = computed(() => [...new Set([...recorded.value, today.value])].sort())
  const before = computed(() => days.value.findLast((each) => each < day.value))
  const after = computed(() => days.value.find((each) => each > day.value))
  const marks = computed(() => Object.fromEntries(recorded.value.map((each) => [each, ['var(--primary)']])))

  return { day, load, renew, before, after, marks, isToday }
}
