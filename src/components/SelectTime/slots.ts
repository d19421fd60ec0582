const minutes = (time: string) => Number(time.trim().replace(':', ''))

/** Half-hour slots from "00:00" to "24:00" that lie in one of the ranges, such as "08:30 - 12:00"; in any without ranges. */
export function slotsIn(ranges: readonly string[]) {
  const all = Array.from({ length: 49 }, (_, index) => `${String(index >> 1).padStart(2, '0')}:${index % 2 ? '30' : '00'}`)
  if (!ranges.length) return all
  const limits = ranges.map((range) => range.split('-').map(minutes))
  return all.filter((slot) => limits.some(([start = 0, end = 2400]) => start <= minutes(slot) && minutes(slot) <= end))
}
