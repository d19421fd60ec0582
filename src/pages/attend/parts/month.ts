import { api, dayjs, post, store } from '@/app'

/** Asks for the user's own clocks of a month, and what they come to. */
export async function askMonth<T>(day: string) {
  const { personId, idCard } = store.user
  const [perYear, perMonth] = day.split('-')
  return (await post<T | undefined>(api.attendancePersonMonthRecord, { personId, idCard, perYear, perMonth })).data
}

/** The same day of another month, such as "2024-02", or that month's last. */
export const sameDayIn = (month: string, day: string) =>
  dayjs(month)
    .date(Math.min(dayjs(day).date(), dayjs(month).daysInMonth()))
    .format('YYYY-MM-DD')
