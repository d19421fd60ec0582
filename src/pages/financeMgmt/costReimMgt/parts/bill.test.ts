/*
 * These tests pin down the arithmetic of a reimbursement bill and the form in which it travels.
 * Trips are settled one by one, totalsOf adds up trips or expenses and sets them off against
 * loans, and putTrip puts an edited draft back into its bill. The wire functions are checked in
 * both directions, and the texts and wheels for times at their edges. Sums of money come out as
 * strings with two decimals, while an empty sum is 0 or null, so the expected types matter as much
 * as the values.
 */
import { expect, test } from 'vitest'
import { putTrip, totalsOf, type Bill } from './bill'
import { draftOf, settled, timeOf, type Trip } from './trips'
import { turnWheels } from './wheels'
import { fromServer, toServer } from './wire'

/**
 * Gives the lists and the date that the functions read, and nothing else of a Bill; the cast hides
 * the rest.
 */
const bill = (fields: object) => ({ reimDetailList: [], reimBusinessTripList: [], reimLoanList: [], dataDate: '2024-03-05', ...fields }) as unknown as Bill
const expenses = (...amounts: unknown[]) => bill({ billTypeCode: 'simple', reimDetailList: amounts.map((amount) => ({ content: '纸', amount, fileNum: 1 })) })
const trip = (fields: object) => settled(fields as Trip)
const first = { trafficAmount: 100, dayNum: 3, standardTravelAllowanceAmount: 50.5, accommodationAmount: 80 }
const second = { trafficAmount: '40.5', fileNum: 2 }

// A total without items is the number 0 and not '0.00'. A null amount is passed over, and numbers
// mix with numeric strings.
test.each([
  [[], 0],
  [[0.1, 0.2], '0.30'],
  [['1234567.89', 286.5, null, 120], '1234974.39'],
])('expenses of %j make %s', (amounts, total) => expect(totalsOf(expenses(...amounts)).totalAmount).toBe(total))

test('a trip costs its amounts and the allowance of its days', () => {
  // 3 days * 50.5 = 151.50, and 100 + 151.50 + 80 = 331.50.
  expect(trip(first)).toMatchObject({ realTravelAllowanceAmount: '151.50', otherTotalAmount: '80.00', totalAmount: '331.50' })
  expect(trip({ ...first, dayNum: null })).toMatchObject({ realTravelAllowanceAmount: 0, totalAmount: '180.00' })
  // An allowance that is already there stays, although the days and the rate would give 151.50:
  // 100 + 303 + 80 = 483.
  expect(trip({ ...first, realTravelAllowanceAmount: 303 })).toMatchObject({ realTravelAllowanceAmount: 303, totalAmount: '483.00' })
  expect(trip({})).toMatchObject({ otherTotalAmount: null, totalAmount: 0 })
})

test('the columns of all trips are added up, and only those of trips', () => {
  const travelled = bill({ billTypeCode: 'businessTrip', reimBusinessTripList: [trip(first), trip(second)] })
  // The number of files goes through the same formatting as the amounts, hence '2.00', while the
  // days stay a plain number.
  const columns = {
    trafficAmountTotal: '140.50',
    realTravelAllowanceAmountTotal: '151.50',
    accommodationAmountTotal: '80.00',
    dayNumTotal: 3,
    fileNumTotal: '2.00',
  }
  expect(totalsOf(travelled)).toMatchObject({ ...columns, cityTrafficAmountTotal: null, thirdOtherAmountTotal: null, totalAmount: '372.00' })
  // The trips are still in the list, but the type decides: the expenses count now, and there are
  // none.
  expect(totalsOf({ ...travelled, billTypeCode: 'simple' })).toMatchObject({ trafficAmountTotal: null, dayNumTotal: null, totalAmount: 0 })
})

// A bill of 0 has a difference of 0 and not -300, so an empty bill demands nothing back. The case
// of 0.3 and 0.1 needs the decimal subtraction of cal, as plain floating point gives
// 0.19999999999999998.
test.each([
  [400, [300, 200], 500, -100],
  [650, [300, 200], 500, 150],
  [650, [], 0, 650],
  [0.3, ['0.1'], 0.1, 0.2],
  [0, [300], 300, 0],
])('a bill of %s against loans of %j', (total, loans, owed, difference) => {
  const { totalUnrefundAmount, diffAmount } = totalsOf({
    ...expenses(total),
    reimLoanList: loans.map((unrefundAmount) => ({ unrefundAmount })) as Bill['reimLoanList'],
  })
  expect([totalUnrefundAmount, diffAmount]).toEqual([owed, difference])
})

test('the first trip names the other costs of all trips, and each amount moves with its name', () => {
  const names = { firstOtherRemark: '洗衣', secondOtherRemark: '托运', thirdOtherRemark: '签证' }
  const amounts = { firstOtherAmount: 1, secondOtherAmount: 20, thirdOtherAmount: 300 }
  const travelled = bill({ ...names, reimBusinessTripList: [trip({ ...names, ...amounts }), trip({ ...names, ...amounts, trafficAmount: 5 })] })

  const draft = draftOf(travelled, travelled.reimBusinessTripList[0])
  // Dropping the first cost moves the others up: 20 goes from second to first place and 300 from
  // third to second. The new cost takes the third place.
  draft.otherCosts.splice(0, 1)
  draft.otherCosts[0]!.name = '行李'
  draft.otherCosts.push({ name: '保险', amount: 4 })
  putTrip(travelled, 0, draft)
  const named = { firstOtherRemark: '行李', secondOtherRemark: '签证', thirdOtherRemark: '保险' }
  expect(travelled).toMatchObject(named)
  // The second trip follows the edit of the first: it loses its 1, keeps 20 and 300 under the
  // moved names and has nothing for the new one, so 20 + 300 + 5 = 325.
  expect(travelled.reimBusinessTripList).toMatchObject([
    { ...named, firstOtherAmount: 20, secondOtherAmount: 300, thirdOtherAmount: 4, totalAmount: '324.00' },
    { ...named, firstOtherAmount: 20, secondOtherAmount: 300, thirdOtherAmount: null, totalAmount: '325.00' },
  ])
})

test('a later trip takes the names and leaves the others alone', () => {
  const travelled = bill({ firstOtherRemark: '托运', reimBusinessTripList: [trip(first)] })
  // Index 1 is one past the end, so the trip is appended. Only index 0 renames the costs of the
  // other trips.
  putTrip(travelled, 1, draftOf(travelled))
  expect(travelled.reimBusinessTripList[0]).toEqual(trip(first))
  expect(travelled.reimBusinessTripList[1]).toMatchObject({ firstOtherRemark: '托运', firstOtherAmount: null })
})

test('the server keeps four lines and the date in parts', () => {
  // The trip is there to be dropped: a simple bill sends an empty list of trips.
  const sent = toServer({ ...expenses(1, 2, 3), reimBusinessTripList: [trip(first)] })
  expect(sent).toMatchObject({ dataYear: '2024', dataMonth: '03', dataDay: '05', reimBusinessTripList: [] })
  expect(sent.reimDetailList).toHaveLength(4)
  expect(sent.reimDetailList[3]).toEqual({ subjects: null, subjectsCode: null, fileNum: null, content: null, amount: null })

  const travelled = toServer(bill({ billTypeCode: 'businessTrip', reimBusinessTripList: [trip(first)] })).reimBusinessTripList
  expect(Object.keys(travelled[3]!)).toHaveLength(24)
  // Reading reverses the sending: the empty lines go, the month and day get their zeros back, and
  // lists that didn't come become empty ones.
  const read = fromServer({ dataYear: '2024', dataMonth: '3', dataDay: '5', reimBusinessTripList: travelled as Trip[] })
  expect(read).toEqual({ dataDate: '2024-03-05', reimDetailList: [], reimBusinessTripList: [trip(first)], reimLoanList: [] })
})

// Hour 0 is midnight and has to be told from a missing hour, which reads as a slash.
test.each([
  [{ outMonth: '3', outDay: '7', outHour: '9' }, '03-07 09:00'],
  [{ outMonth: 3, outDay: 7, outHour: 0 }, '03-07 00:00'],
  [{ outMonth: '3', outDay: '7' }, '03-07 /'],
  [{}, ''],
])('%j reads %s', (parts, text) => expect(timeOf(parts as unknown as Trip, 'out')).toBe(text))

test.each([
  [[2, 31, 9], 2024, 29],
  [[2, 31, 9], 2023, 28],
  [[4, 5, 9], 2023, 30],
])('the wheels at %j in %s offer %s days', (stand, year, days) => {
  const { columns, values } = turnWheels(stand, year)
  expect(columns[1]).toHaveLength(days)
  // A day beyond the end of the month falls back to the last one, 31 to 29 in February 2024; the
  // 5th of April stays.
  expect(values[1]).toBe(Math.min(stand[1]!, days))
})
