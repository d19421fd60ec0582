import dayjs from 'dayjs'
import { day } from '../basics'

/** Days off that have the same date each year. */
const holidays = ['01-01', '05-01', '10-01', '10-02', '10-03']
export const isRestDay = (date: string) => [0, 6].includes(dayjs(date).day()) || holidays.includes(date.slice(5))

/** The working day that is about so many days away, or ago. */
export function workday(distance: number) {
  let away = distance
  while (isRestDay(day(away))) away += distance < 0 ? -1 : 1
  return day(away)
}

/** The number of a paper of that day, as an office counts them through the year: 示例建设〔2026〕361 号. */
export const paperNumber = (office: string, date: string) => `${office}〔${date.slice(0, 4)}〕${dayjs(date).diff(`${date.slice(0, 4)}-01-01`, 'day') + 1} 号`

const month = dayjs().month()
export const season = ['冬季', '春季', '夏季', '秋季'][Math.floor(((month + 1) % 12) / 3)]!
/** The last quarter that is over. */
export const lastQuarter = ['四', '一', '二', '三'][Math.floor(month / 3)] + '季度'
export const nextQuarter = ['二', '三', '四', '一'][Math.floor(month / 3)] + '季度'
