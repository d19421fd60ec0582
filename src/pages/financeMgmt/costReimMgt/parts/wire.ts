/*
 * Translates a bill between the form of the screen and that of the server. On the way out the date
 * is split into year, month and day, and the list that fits the kind of bill is padded while the
 * other is sent empty. On the way in the date is joined again, and the padding is filtered out by
 * looking for rows with something in them.
 */
import { isTravel, type Bill, type Expense } from './bill'
import type { Trip } from './trips'

/** The printed bill has at least four lines, and the server keeps the empty ones too. */
const lines = 4
const expenseFields = ['subjects', 'subjectsCode', 'fileNum', 'content', 'amount'] as const satisfies (keyof Expense)[]
const tripFields = [
  ...['outMonth', 'outDay', 'outHour', 'outPlace', 'arriveMonth', 'arriveDay', 'arriveHour', 'arrivePlace'],
  ...['personNum', 'trafficTool', 'trafficToolCode', 'trafficAmount'],
  ...['dayNum', 'standardTravelAllowanceAmount', 'realTravelAllowanceAmount'],
  ...['accommodationAmount', 'cityTrafficAmount', 'firstOtherAmount', 'secondOtherAmount', 'thirdOtherAmount'],
  ...['totalAmount', 'fileNum', 'remark', 'unitId'],
]

/**
 * One row gets three empty ones, six rows get none. Each empty row is a copy of its own, so a
 * change to one doesn't show in the others.
 */
const fill = (rows: readonly object[], fields: readonly string[]) => {
  const empty = Object.fromEntries(fields.map((field) => [field, null]))
  return [...rows, ...Array.from({ length: Math.max(0, lines - rows.length) }, () => ({ ...empty }))]
}

/** The fields that the server has in another form than the screen. */
export function toServer(bill: Bill) {
  const [dataYear, dataMonth, dataDay] = bill.dataDate.split('-')
  return {
    dataDate: undefined,
    dataYear,
    dataMonth,
    dataDay,
    reimDetailList: isTravel(bill) ? [] : fill(bill.reimDetailList, expenseFields),
    reimBusinessTripList: isTravel(bill) ? fill(bill.reimBusinessTripList, tripFields) : [],
  }
}

/**
 * Zero counts as something entered; only undefined, null and an empty text don't.
 */
const has = (row: object, fields: readonly string[]) => fields.some((field) => ![undefined, null, ''].includes(Reflect.get(row, field)))
const countsForTrip = tripFields.filter((field) => !['accommodationAmount', 'unitId'].includes(field))

export function fromServer({ dataYear, dataMonth, dataDay, reimDetailList, reimBusinessTripList, reimLoanList }: Partial<Bill>) {
  return {
    dataDate: dataYear ? [dataYear, ...[dataMonth, dataDay].map((part) => String(part).padStart(2, '0'))].join('-') : '',
    reimDetailList: (reimDetailList ?? []).filter((row) => has(row, ['content', 'amount', 'fileNum'])),
    reimBusinessTripList: (reimBusinessTripList ?? []).filter((row: Trip) => has(row, countsForTrip)),
    reimLoanList: reimLoanList ?? [],
  }
}
