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

/** The lunar day of a date such as "2024-05-06", and on the first of a month the month's name. */
export function lunarDay(date: string) {
  // Numbers only: some web views come without the rules that spell the names.
  const [month = '', day = ''] = chinese.format(new Date(date)).split('/')
  if (Number(day) !== 1) return dayName(Number(day))
  return `${month.endsWith('bis') ? '闰' : ''}${months[parseInt(month) - 1]}月`
}
