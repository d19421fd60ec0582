/** The periods of a day in which odd-job workers are sent out; each has a start and an end. */
export const periods = [
  { name: '上午', flag: 'isSignMorningWork', start: '1', end: '2' },
  { name: '下午', flag: 'isSignAfternoonWork', start: '3', end: '4' },
  { name: '晚上', flag: 'isSignEveningWork', start: '5', end: '6' },
] as const

export type Period = (typeof periods)[number]
/** "1" for a period with a start that has no end yet. Empty as long as the server hasn't answered. */
export type OpenStarts = Partial<Record<Period['flag'], string | number | null>>

/** The night lasts until one o'clock. */
export const periodAt = (hour: number): Period => periods[hour >= 1 && hour < 12 ? 0 : hour >= 12 && hour < 18 ? 1 : 2]

export const isOpen = ({ flag }: Period, openStarts: OpenStarts) => Number(openStarts[flag]) === 1

/** Why work can't start in a period. One open start keeps all others from beginning. */
export function startProblem(period: Period, current: Period, openStarts: OpenStarts) {
  if (period !== current) return `${current.name}无法打${period.name}开始派工卡`
  const open = periods.find((each) => isOpen(each, openStarts))
  return open && `已打过${open.name}开始派工卡,请先打${open.name}结束派工卡,再进行本次派工`
}
