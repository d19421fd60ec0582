import { dayjs } from '@/common/time'

export type DateType = 'date' | 'month' | 'year' | 'datetime' | 'time'

const formats: Readonly<Record<DateType, string>> = {
  date: 'YYYY-MM-DD',
  month: 'YYYY-MM',
  year: 'YYYY',
  datetime: 'YYYY-MM-DD HH:mm',
  time: 'HH:mm',
}

/** Reads a date or a time. A time of day gets some date, because `dayjs` needs one. */
const read = (text: string | null | undefined, type: DateType) => {
  const moment = dayjs(text && type === 'time' ? `2000-01-01 ${text}` : text || Number.NaN)
  return moment.isValid() ? moment : undefined
}

/** A value as forms show and hold it; the server may have sent more than the type needs. */
export const shownDate = (value: string | null | undefined, type: DateType) => read(value, type)?.format(formats[type]) ?? ''

const units = ['年', '月', '日', '时', '分']
const unitsOf: Readonly<Record<DateType, readonly [number, number]>> = {
  date: [0, 3],
  month: [0, 2],
  year: [0, 1],
  datetime: [0, 5],
  time: [3, 5],
}
const partsOf = (moment: dayjs.Dayjs) => [moment.year(), moment.month() + 1, moment.date(), moment.hour(), moment.minute()]

export interface WheelLimits {
  type: DateType
  min?: string
  max?: string
  minuteStep?: number
}

/** A last day without a time is allowed up to its end. */
const endOf = (max: string | undefined, type: DateType) => (max?.includes(':') ? read(max, type) : read(max, type)?.endOf('day'))

/**
 * Where the wheels start: at the value, or at the hour when work starts, in the morning or after noon. Beyond a limit they start
 * there: wheel by wheel, a December before a first day in January would lead to the next December.
 */
export function startOf(value: string | null | undefined, { type, min, max }: WheelLimits, now = new Date()) {
  const today = dayjs(now)
  const usual = today.hour() < 12 ? today.hour(8).minute(30) : today.hour(12).minute(0)
  const start = read(value, type) ?? read(usual.format(formats[type === 'time' ? 'time' : 'datetime']), type)!
  const [lowest, highest] = [read(min, type), endOf(max, type)]
  const within = lowest?.isAfter(start) ? lowest : highest?.isBefore(start) ? highest : start
  return partsOf(within).slice(...unitsOf[type])
}

/** What the wheels offer where they stand, and where that makes them stand: on 31 January, a turn to February leads to its last day. */
export function turnWheels(stand: readonly number[], { type, min, max, minuteStep = 1 }: WheelLimits) {
  const [first, last] = unitsOf[type]
  const isTime = type === 'time'
  const lowest = partsOf(read(min, type) ?? dayjs(isTime ? '2000-01-01' : '1940-01-01'))
  const highest = partsOf(endOf(max, type) ?? (isTime ? dayjs('2000-01-01').endOf('day') : dayjs().add(30, 'year').endOf('year')))

  const values: number[] = []
  // A limit holds for a wheel as long as all wheels before it stand at the limit.
  let atLowest = true
  let atHighest = true
  const columns = units.slice(first, last).map((unit, index) => {
    const place = first + index
    const end = [0, 12, new Date(values[0]!, values[1]!, 0).getDate(), 23, 59][place]!
    const from = atLowest ? lowest[place]! : place === 1 || place === 2 ? 1 : 0
    const to = atHighest ? highest[place]! : end
    const all = Array.from({ length: Math.max(1, to - from + 1) }, (_, step) => from + step)
    const onStep = place === 4 ? all.filter((minute) => minute % minuteStep === 0) : all
    const offered = onStep.length ? onStep : all.slice(-1)

    const value = offered.filter((number) => number <= stand[index]!).at(-1) ?? offered[0]!
    values.push(value)
    atLowest &&= value === from
    atHighest &&= value === to
    return offered.map((number) => ({ text: `${String(number).padStart(2, '0')}${unit}`, value: number }))
  })
  return { columns, values }
}

/** The text of where the wheels stand. */
export function writeWheels(values: readonly number[], type: DateType) {
  const [year = 2000, month = 1, day = 1, hour = 0, minute = 0] = type === 'time' ? [2000, 1, 1, ...values] : values
  return dayjs(new Date(year, month - 1, day, hour, minute)).format(formats[type])
}

/**
 * The chosen date, and the same day of another year where that may be meant: on 31 December somebody turns month and day to 5 January
 * and leaves the year as it stood, or on 2 January turns back to December.
 */
export function datesMeant(values: readonly number[], start: readonly number[], limits: WheelLimits, now = new Date()) {
  const { type } = limits
  // A day that is planned lies further away than one that is written up late. Months are mostly looked back at.
  const ahead = type === 'month' ? 60 : 100
  function isNear(text: string) {
    const days = read(text, type)!.diff(now, 'day')
    return days >= -60 && days <= ahead
  }
  const chosen = writeWheels(values, type)
  if (values[0] !== start[0] || !isNear(writeWheels(start, type))) return [chosen]
  const date = read(chosen, type)!
  const other = date.add(date.isAfter(now) ? -1 : 1, 'year').format(formats[type])
  const isOffered = writeWheels(startOf(other, limits), type) === other
  return isNear(other) && isOffered ? [chosen, other].sort() : [chosen]
}
