/*
 * Rooms are booked by half hours. Each is named by its start: 9 begins at nine, 9.5 at half past nine.
 */

export interface Span {
  startTime: string
  endTime: string
}

const halfHours = (from: number, to: number) => Array.from({ length: Math.max(0, (to - from) * 2) }, (_, index) => from + index / 2)

export const opens = 7
export const closes = 23
/** The half hours of a day in which rooms can be booked. */
export const slots: readonly number[] = halfHours(opens, closes)

export const timeOf = (slot: number) => `${String(Math.floor(slot)).padStart(2, '0')}:${slot % 1 ? '30' : '00'}`

/** Of a time such as "2024-05-06 09:00:01". */
function slotAt(time: string) {
  const [hour = 0, minute = 0] = time.slice(11, 16).split(':').map(Number)
  return hour + (minute ? 0.5 : 0)
}

export const hoursOf = ({ startTime, endTime }: Span) => (startTime && endTime ? slotAt(endTime) - slotAt(startTime) : 0)
export const slotsOf = ({ startTime, endTime }: Partial<Span>) => (startTime && endTime ? halfHours(slotAt(startTime), slotAt(endTime)) : [])
/** The half hours that are taken by other bookings than the one that is being changed: that may grow from where it is. */
export const takenBy = (bookings: (Partial<Span> & { id?: string })[] | undefined, changed?: string) =>
  (bookings ?? []).filter(({ id }) => !changed || id !== changed).flatMap(slotsOf)

/** Whether a half hour of a day has passed; the one that is running can still be booked. `now` is as long as "2024-05-06 09:10". */
export const isOver = (slot: number, date: string, now: string) => `${date} ${timeOf(slot + 0.5)}` <= now

/** A day's time from the first half hour of a run to the end of its last one. */
export const spanOf = (run: readonly number[], date: string): Span => ({
  startTime: `${date} ${timeOf(run[0]!)}`,
  endTime: `${date} ${timeOf(run.at(-1)! + 0.5)}`,
})

/**
 * The chosen run after a tap on a free half hour. A new one draws the run out as far as itself, or begins another
 * where a booking lies between. One that is chosen leaves the run, and takes the shorter end along.
 */
export function tapSlot(run: readonly number[], slot: number, booked: readonly number[]) {
  const place = run.indexOf(slot)
  if (place >= 0) return place < run.length / 2 ? run.slice(place + 1) : run.slice(0, place)
  const drawnOut = halfHours(Math.min(slot, ...run), Math.max(slot, ...run) + 0.5)
  return drawnOut.some((each) => booked.includes(each)) ? [slot] : drawnOut
}
