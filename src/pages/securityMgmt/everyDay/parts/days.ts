import { computed, ref, shallowRef } from 'vue'
import { api, currentTime, post, store } from '@/app'

/** The day that is shown. The arrows lead through the days with patrols, and today. */
export function usePatrolDays(dataType: string) {
  const today = currentTime()
  const day = ref(today)
  const recorded = shallowRef<string[]>([])

  async function load() {
    const { engineeringId } = store.engineerInfo
    const { data } = await post<string[] | null>(api.listDataTime, { noPage: true, dataType, engineeringId })
    // The user may have gone on to another project.
    if (engineeringId === store.engineerInfo.engineeringId) recorded.value = data ?? []
  }

  const days = computed(() => [...new Set([...recorded.value, today])].sort())
  const before = computed(() => days.value.findLast((each) => each < day.value))
  const after = computed(() => days.value.find((each) => each > day.value))
  const marks = computed(() => Object.fromEntries(recorded.value.map((each) => [each, ['var(--primary)']])))

  return { day, load, before, after, marks, isToday: computed(() => day.value === today) }
}
