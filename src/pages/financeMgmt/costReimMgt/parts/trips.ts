import { cal, type Amount } from '@/common/cal'
import { numAdd } from '@/common/numbers'

const places = ['first', 'second', 'third'] as const
type Place = (typeof places)[number]

/** Names of up to three kinds of costs besides lodging and city traffic. The first trip gives them, for all trips of the bill. */
export type CostNames = Record<`${Place}OtherRemark`, string | null>

export type End = 'out' | 'arrive'

type Part = string | number | null | undefined

/** A leg of a business trip. Month, day and hour are entered as texts; the server and the assistant have numbers, too. */
export interface Trip
  extends CostNames, Record<`${Place}OtherAmount`, Amount>, Record<`${End}Place`, string | null>, Record<`${End}${'Month' | 'Day' | 'Hour'}`, Part> {
  personNum: Amount
  trafficToolCode: string
  trafficTool: string
  trafficAmount: Amount
  dayNum: Amount
  /** For a day. */
  standardTravelAllowanceAmount: Amount
  realTravelAllowanceAmount: Amount
  accommodationAmount: Amount
  cityTrafficAmount: Amount
  otherTotalAmount: Amount
  totalAmount: Amount
  fileNum: Amount
}

const otherAmounts = ['accommodationAmount', 'cityTrafficAmount', 'firstOtherAmount', 'secondOtherAmount', 'thirdOtherAmount'] as const
/** What a trip costs, part by part. */
export const tripAmounts = ['trafficAmount', 'realTravelAllowanceAmount', ...otherAmounts] as const

/** An amount as the server has it, or what stands for none. */
export const money = <None>(amount: number, none: None) => (amount > 0 ? amount.toFixed(2) : none)

/** What a trip's sums follow from are its amounts, and they are never entered. An allowance that is there stays: a PC may have set it for two people. */
export function settled(trip: Trip): Trip {
  const realTravelAllowanceAmount = trip.realTravelAllowanceAmount ?? money(cal.accMul(trip.dayNum, trip.standardTravelAllowanceAmount), 0)
  const sum = (fields: readonly (keyof Trip)[]) => numAdd(...fields.map((field) => ({ ...trip, realTravelAllowanceAmount })[field]))
  return { ...trip, realTravelAllowanceAmount, otherTotalAmount: money(sum(otherAmounts), null), totalAmount: money(sum(tripAmounts), 0) }
}

const twoDigits = (part: Part) => String(part ?? '').padStart(2, '0')
const isGiven = (part: Part) => (part ?? '') !== ''

/** A time as trips have it: 03-05 08:00. */
export const timeOf = (trip: Trip, end: End) => {
  const parts = [trip[`${end}Month`], trip[`${end}Day`], trip[`${end}Hour`]]
  const [month, day, hour] = parts.map((part) => (isGiven(part) ? twoDigits(part) : '/'))
  return parts.some(isGiven) ? `${month}-${day} ${hour === '/' ? hour : `${hour}:00`}` : ''
}

/** A named kind of costs while a trip is edited. */
export interface OtherCost {
  name: string
  amount: Amount
  /** Where the bill's other trips have theirs. For a new one they have none. */
  from?: number
}

export interface TripDraft extends Trip {
  otherCosts: OtherCost[]
}

/** A trip as it is edited, with the named costs of its bill. */
export const draftOf = (names: Partial<CostNames>, trip: Partial<Trip> = {}) =>
  ({
    ...trip,
    otherCosts: places.flatMap((place, from) => {
      const name = names[`${place}OtherRemark`] ?? ''
      const amount = trip[`${place}OtherAmount`]
      return name || amount ? [{ name, amount, from }] : []
    }),
  }) as TripDraft

export const namesOf = (costs: readonly OtherCost[]) =>
  Object.fromEntries(places.map((place, index) => [`${place}OtherRemark`, costs[index]?.name ?? null])) as CostNames
const amountsOf = (costs: readonly OtherCost[]) => Object.fromEntries(places.map((place, index) => [`${place}OtherAmount`, costs[index]?.amount || null]))

export const tripOf = ({ otherCosts, ...trip }: TripDraft) => settled({ ...trip, ...namesOf(otherCosts), ...amountsOf(otherCosts) })

/** Gives another trip the named costs that the first one now has. Each of its amounts moves with its name. */
export const renamed = (trip: Trip, costs: readonly OtherCost[]) =>
  tripOf({ ...trip, otherCosts: costs.map(({ name, from }) => ({ name, amount: from === undefined ? null : trip[`${places[from]!}OtherAmount`] })) })
