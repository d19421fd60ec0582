import { dayjs } from '@/common/time'

export type DateType = 'date' | 'month' | 'year' | 'datetime' | 'time'

export const formats: Readonly<Record<DateType, string>> = {
  date: 'YYYY-MM-DD',
  month: 'YYYY-MM',
  year: 'YYYY',
  datetime: 'YYYY-MM-DD HH:mm',
  time: 'HH:mm',
}

/** Columns of the wheels for a value, which the server may have sent with more than the type needs. */
export function columnsOf(value: string | undefined, type: DateType, fallback: Date) {
  const time = dayjs(value && type === 'time' ? `2000-01-01 ${value}` : value || fallback)
  const moment = time.isValid() ? time : dayjs(fallback)
  return { date: moment.format('YYYY-MM-DD').split('-'), time: moment.format('HH:mm').split(':') }
}

/** The value as a form shows it. */
export function shownDate(value: string | undefined, type: DateType) {
  if (!value || type === 'time') return value ?? ''
  const time = dayjs(value)
  return time.isValid() ? time.format(formats[type]) : value
}
