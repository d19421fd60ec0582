import { dayjs, parseTime } from '@/common/time'

/** The weekday says enough of a message of this week, the date of one of this year. */
export function messageTime(createTime: string | number | undefined) {
  const time = dayjs(parseTime(createTime))
  if (!time.isValid()) return ''
  const today = dayjs().startOf('day')
  // Weeks begin on Monday.
  const monday = today.subtract((today.day() + 6) % 7, 'day')
  const isThisWeek = !time.isBefore(monday) && time.isBefore(monday.add(7, 'day'))
  const day = isThisWeek ? '星期{a}' : time.year() === today.year() ? '{m}-{d}' : '{y}-{m}-{d}'
  return parseTime(time.toDate(), `${day} {h}:{i}`)!
}
