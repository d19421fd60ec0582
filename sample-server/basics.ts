import dayjs from 'dayjs'
import type { ApiPath } from '@/common/request'
import type { Person } from './data/people'
import type { SignIn } from './signIns'

/** The fields that the app sent, in the body or in the query string: whatever it took to be right. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Body = any

export interface Call {
  /** Who is signed in. */
  user: Person
  signIn: SignIn
  /** What stands behind a path that ends in "/". */
  id: string
  headers: Headers
  files: File[]
}

/** Answers an endpoint with the envelope's `data`. */
export type Handler = (body: Body, call: Call) => unknown
export type Area = { [P in ApiPath]?: Handler }

/** The endpoints of a business area: record types, and handlers by path. */
export const area = (...parts: Area[]): Area => Object.assign({}, ...parts)

/** Thrown by a handler: the call fails, and the user reads the message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

/** Returned by a handler that fills more of the envelope than `data`. */
export class Envelope {
  constructor(readonly fields: { code?: number; msg?: string; data?: unknown; total?: number }) {}
}

/** The asked-for page of the rows, with their number. */
export function page<T>(rows: T[], { page = 1, limit = 10, noPage }: Body = {}) {
  const start = (Number(page) - 1) * Number(limit)
  return new Envelope({ data: noPage && noPage !== 'false' ? rows : rows.slice(start, start + Number(limit)), total: rows.length })
}

/** Whether one of the fields holds the text; an empty text is everywhere. */
export function matches(row: object, text: unknown, fields = Object.keys(row)) {
  const wanted = String(text ?? '').trim()
  return !wanted || fields.some((field) => ['string', 'number'].includes(typeof row[field as never]) && String(row[field as never]).includes(wanted))
}

let lastId = 0
/** Too long for a number, as the ids of the real server are. */
export const newId = () => `88${String(++lastId).padStart(16, '0')}`

let clock: dayjs.Dayjs | undefined
const format = 'YYYY-MM-DD HH:mm:ss'
export const now = () => (clock ?? dayjs()).format(format)
/** A date so many days from today. */
export const day = (distance = 0) => (clock ?? dayjs()).add(distance, 'day').format('YYYY-MM-DD')

/** That a record was made then. One of last month keeps its present time: the lists that show a month would begin without it. */
export const madeOn = (date: string, time: string) => (date.slice(0, 7) === day().slice(0, 7) ? { createTime: `${date} ${time}` } : {})

/** Does the work as if it were another time. */
export function during<T>(time: string, work: () => T) {
  const before = clock
  clock = dayjs(time)
  try {
    return work()
  } finally {
    clock = before
  }
}

const [opens, closes] = [8, 18]
function workedUntil(time: dayjs.Dayjs) {
  const hour = time.diff(time.startOf('day'), 'hour', true)
  return time.startOf('day').diff('2000-01-01', 'day') * (closes - opens) + Math.min(Math.max(hour, opens), closes) - opens
}
/** The working hours since then, and the time so many of them ago. */
export const hoursSince = (time: string) => workedUntil(dayjs()) - workedUntil(dayjs(time))
export function hoursAgo(hours: number) {
  const worked = workedUntil(dayjs()) - hours
  const days = Math.floor(worked / (closes - opens))
  const seconds = (opens + worked - days * (closes - opens)) * 3600
  const time = dayjs('2000-01-01').add(days, 'day').add(Math.floor(seconds), 'second').format(format)
  const present = dayjs().format(format)
  // Before the day's work begins, its first hour is still to come.
  return time < present ? time : present
}

let turn = 0
/** Some of so many hours, others each time and the same in each run. */
export const someOf = (hours: number) => (hours * (10 + (turn = (turn + 617) % 1009))) / 1019

let isComplete = false
/** From here on the sample data live in the present. */
export const completeData = () => void (isComplete = true)
export const isSample = () => !isComplete
/** What begins while the sample data are made did so in the past days, each at a time of its own. */
export const inItsTime = <T>(work: () => T) => (isComplete || clock ? work() : during(hoursAgo(someOf(20)), work))

/** A list from a list, or from a text joined with commas. */
export const ids = (value: unknown): string[] => (Array.isArray(value) ? value : String(value ?? '').split(',')).map(String).filter(Boolean)
