const upTo = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

/** Wheels for a month, a day and an hour. A turn to a shorter month leads to its last day. */
export function turnWheels([month = 1, day = 1, hour = 0]: readonly number[], year = new Date().getFullYear()) {
  const lastDay = new Date(year, month, 0).getDate()
  const column = (numbers: number[], unit: string) => numbers.map((value) => ({ value, text: `${value}${unit}` }))
  return {
    columns: [column(upTo(1, 12), '月'), column(upTo(1, lastDay), '日'), column(upTo(0, 23), '时')],
    values: [month, Math.min(day, lastDay), hour],
  }
}
