import dayjs from 'dayjs'

export { dayjs }

const dayFormat = 'YYYY-MM-DD'
const weekdays = '日一二三四五六'
const partFormats: Record<string, string> = { y: 'YYYY', m: 'MM', d: 'DD', h: 'HH', i: 'mm', s: 'ss' }

function readTime(time: string | number | Date) {
  if (time instanceof Date || !/^\d+$/.test(String(time))) return dayjs(time)
  // Ten digits are seconds.
  return dayjs(Number(time) * (String(time).length === 10 ? 1000 : 1))
}

/** Writes a time by a pattern such as "{y}-{m}-{d} {h}:{i}:{s}"; "{a}" is the weekday's character. */
export function parseTime(time: string | number | Date | null | undefined, pattern = '{y}-{m}-{d} {h}:{i}:{s}') {
  if (!time) return null
  const date = readTime(time)
  return pattern.replace(/\{[ymdhisa]*([ymdhisa])\}/g, (_, part: string) => {
    if (part === 'a') return weekdays[date.day()] ?? ''
    return date.isValid() ? date.format(partFormats[part]) : '0'
  })
}

/** A time as the server takes it, with its seconds; the pickers leave them out. */
export const fullTime = (time: string | undefined) => parseTime(time, '{y}-{m}-{d} {h}:{i}:{s}') ?? ''

/** Now or a moment, as photos are stamped with it: 2024-05-06 星期一 08:05. */
export const stampTime = (at = Date.now()) => parseTime(at, '{y}-{m}-{d} 星期{a} {h}:{i}')!

/** Today. */
export const currentTime = () => fun_date(0)
/** The day so many days from today. */
export const fun_date = (days: number) => dayjs().add(days, 'day').format(dayFormat)

/** Every day from the first to the last. */
export function getDayAll(start: string, end: string) {
  const count = dayjs(end).diff(start, 'day') + 1
  return Array.from({ length: Math.max(0, count) }, (_, index) => dayjs(start).add(index, 'day').format(dayFormat))
}

/** Months and days with two digits. */
export const addWords = (value: number | string) => (Number(value) < 10 ? `0${value}` : value)

/** Writes a date by a pattern such as "yyyy-MM-dd hh:mm:ss"; "q" is the quarter, "S" the milliseconds. */
export function timeFormat(time: string, pattern: string) {
  const date = dayjs(time)
  const parts = { M: date.month() + 1, d: date.date(), h: date.hour(), m: date.minute(), s: date.second(), q: Math.ceil((date.month() + 1) / 3) }
  const text = pattern.replace(/y+/, (run) => date.format('YYYY').slice(-run.length)).replace('S', String(date.millisecond()))
  return Object.entries(parts).reduce(
    (text, [letter, value]) => text.replace(new RegExp(`${letter}+`), (run) => String(value).padStart(run.length > 1 ? 2 : 1, '0')),
    text,
  )
}
