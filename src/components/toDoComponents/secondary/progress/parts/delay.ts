import { dayjs } from '@/common/time'

/** How the day on which a task was done stands to the planned one, as the record says it. */
export function delayOf(planned: string | null | undefined, done: string) {
  const days = planned ? dayjs(done).diff(dayjs(planned).startOf('day'), 'day') : null
  return { nodeType: days && days > 0 ? 1 : 2, changeDay: days && Math.abs(days) }
}
