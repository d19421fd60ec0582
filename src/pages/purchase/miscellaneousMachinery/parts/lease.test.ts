/*
 * Checks the rules for charging a lease and settling work times on plain objects, with neither a
 * server nor a screen. Most tests are tables in which a row holds the input and the expected
 * result. Several functions change the object they are given, so those tests read the result from
 * that object and not from a return value.
 */
import { expect, test } from 'vitest'
import { changeUnit, charge, hasReached, isRegistration, leaseFor, usualQuantities, type Lease, type LeaseLine } from './lease'
import { settleTimes, type Work } from './work'

// Hours are divided by the hours of the unit and rounded to two places: 9.5 / 8 = 1.1875 makes
// 1.19, and 7 / 240 makes 0.03. No hours make 0, but no unit makes null.
test.each([
  ['0', 12, 1.5],
  ['0', 9.5, 1.19],
  ['1', 12, 0.05],
  ['1', 7, 0.03],
  ['2', 12, 1.5],
  ['3', 12, 12],
  ['0', null, 0],
  ['', 12, null],
])('charged by unit %j, %j hours make %j', (payingUnitCode, hours, quantity) => {
  // 7 is a quantity that no row results in, so the first charge has to replace both fields.
  const line: LeaseLine = { payingUnitCode, machineryRentQuantity: 7, machineryRealRentQuantity: 7 }
  charge(line, hours)
  expect([line.machineryRentQuantity, line.machineryRealRentQuantity]).toEqual([quantity, quantity])
  // What is typed then holds as long as the hours are the same.
  line.machineryRealRentQuantity = 2
  // The calculated quantity still fits the hours, so this second charge leaves the typed 2 alone.
  charge(line, hours)
  expect([line.machineryRentQuantity, line.machineryRealRentQuantity]).toEqual([quantity, 2])
})

test.each([
  [12, 0.05],
  [undefined, null],
])('1.5 days for %j recorded hours are no 1.5 months, once the lease is back and charged by month', (detailTotalTime, quantity) => {
  const line: LeaseLine = { payingUnitCode: '1', detailTotalTime, machineryRentQuantity: 1.5, machineryRealRentQuantity: 1.5 }
  changeUnit(line)
  expect(line).toMatchObject({ machineryRentQuantity: quantity, machineryRealRentQuantity: quantity })
})

test('what a day is depends on the unit', () => {
  const days = (payingUnitCode: string) => usualQuantities({ payingUnitCode }).map(({ quantity }) => quantity)
  expect(['0', '1', '2', '3', ''].map(days)).toEqual([[0.5, 1, 2], [0.02, 0.03, 0.07], [0.5, 1, 2], [4, 8, 16], []])
})

// Phase 2 as a draft has passed phase 1 but not reached phase 2. Without a phase the number is
// NaN, and every comparison with it is false.
test.each([
  ['1', 'start', [false, false], false],
  ['1', 'handle', [true, false], true],
  [1, 'handle', [true, false], true],
  ['2', 'start', [true, false], false],
  ['2', 'over', [true, true], false],
  [undefined, 'audit', [false, false], false],
] as const)('a lease of phase %j in %j has reached the two phases: %j, and is registered: %j', (processPhase, flowStatus, reached, isRegistered) => {
  const lease = { processPhase, flowStatus }
  expect([[hasReached(lease, 1), hasReached(lease, 2)], isRegistration(lease)]).toEqual([reached, isRegistered])
})

test.each([
  ['a', '1'],
  ['b', ''],
])('a lease for team a that is then for team %s is charged to contract %j', (supplierId, contractId) => {
  const lease = { supplierId: 'a', contractId: '1' } as Lease
  expect(leaseFor(lease, { supplierId })).toMatchObject({ supplierId, contractId })
})

const work = (start: string, end: string): Work => ({ detailStartTime: start && `2024-05-06 ${start}`, detailEndTime: end && `2024-05-06 ${end}` })

test.each([
  ['08:00', '17:30', [9.5, undefined]],
  ['08:00:00', '08:20', [0.33, undefined]],
  ['08:00', '', [null, undefined]],
  ['08:00', '08:00', [null, '结束时间必须大于开始时间']],
])('work from %s to %s takes %j hours', (start, end, result) => {
  const record = work(start, end)
  const problem = settleTimes(record, [record])
  expect([record.detailTotalTime, problem]).toEqual(result)
})

// Work may begin the minute other work ends. A conflict shows in the emptied start time, and only
// the record being settled loses its times.
test.each([
  ['12:00', '17:00', false],
  ['11:59', '13:00', true],
  ['07:00', '20:00', true],
  ['11:00', '', false],
])('beside work from 08:00 to 12:00, %s to %s conflicts: %j', (start, end, conflicts) => {
  const record = work(start, end)
  const other = work('08:00:00', '12:00:00')
  settleTimes(record, [other, record])
  expect(!record.detailStartTime).toBe(conflicts)
  expect(other).toEqual(work('08:00:00', '12:00:00'))
})
