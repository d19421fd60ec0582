import { dayjs } from '@/common/time'

const months = '正二三四五六七八九十冬腊'
const digits = '十一二三四五六七八九'
const tens = ['初', '十', '廿', '三']

// Days are read in UTC, so that the phone's own time zone doesn't move them.
const chinese = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })

function dayName(day: number) {
  if (day === 10) return '初十'
  if (day === 20) return '二十'
  if (day === 30) return '三十'
  return `${tens[Math.floor(day / 10)]}${digits[day % 10]}`
}

/** New years that web views miss by a day, since the new moon comes within minutes of midnight. */
const newYears: Readonly<Record<string, string>> = { 2027: '2027-02-06', 2030: '2030-02-03' }

/** The lunar day of a date such as "2024-05-06", and on the first of a month the month's name. */
export function lunarDay(date: string) {
  // Numbers only: some web views come without the rules that spell the names.
  const [month = '', day = ''] = chinese.format(new Date(date)).split('/')
  const newYear = newYears[date.slice(0, 4)]
  if (date === newYear) return '正月'
  // The day before the first is the thirtieth.
  if (newYear && month === '1') return dayName(dayjs(date).diff(newYear, 'day') + 1 || 30)
  if (Number(day) !== 1) return dayName(Number(day))
  return `${month.endsWith('bis') ? '闰' : ''}${months[parseInt(month) - 1]}月`
}
