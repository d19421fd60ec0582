/*
 * Checks the calculations behind the reports without a page: amounts as texts and as bars, the
 * colours of the indicators, the query made from a filter, and the wrapping of names beside the
 * chart.
 */
import { expect, test } from 'vitest'
import { axisLabel } from './chart'
import { noFilter, reportQuery, sortBy } from './filter'
import { barValue, reports, shownValue, targetsOf } from './reports'

// Cards round where bars cut off: -15,000 yuan are -1.5 units, shown as -2 but drawn as -1. Null
// gives an empty text, yet a bar of 0.
test.each([
  [2_345_678, '235', 234],
  [10_000, '1', 1],
  [9_999, '< 1', 0],
  [-9_999, '< 1', 0],
  [-15_000, '-2', -1],
  [123_456_789, '12,346', 12_345],
  ['2345678.00', '235', 234],
  [0, '0', 0],
  [null, '', 0],
])('%s yuan', (amount, shown, bar) => {
  expect([shownValue('cashFlow', amount), barValue(amount)]).toEqual([shown, bar])
})

test('a rate is shown as it comes', () => {
  expect([12.5, null].map((rate) => shownValue('paymentPercent', rate))).toEqual(['12.5%', '0%'])
})

test('an indicator keeps its colour whatever else is chosen, and counts where the app has no such column', () => {
  const props = ['receivedAmount', 'unknown', 'paymentAmount', 'otherPaymentAmount', 'hasReimAmount', 'cashFlow']
  const choose = (...chosen: string[]) =>
    targetsOf(
      reports.cash_input_and_recovery_balance!,
      ['totalPaymentAmount', ...props].map((customItemCode, index) => ({
        customItemCode,
        customItemString: '',
        isImportantSelect: index ? 1 : 0,
        isImportant: chosen.includes(customItemCode) ? 1 : 0,
      })),
    ).map(({ label, circleColor }) => `${label} ${circleColor}`)
  // Colours go by the place among the selectable columns, before unknown ones drop out. So
  // `unknown` uses up the second colour, and cashFlow, sixth with a palette of five, gets none.
  expect(choose(...props)).toEqual(['工程款收款 #5470C6', '工程款付款 #73C0DE', '其他付款 #785db0', '已付费用报销 #40B27D', '现金流 '])
  expect(choose('paymentAmount', 'totalPaymentAmount')).toEqual(['工程款付款 #73C0DE'])
})

test('the server is sent what is filled in, and the one sorted column', () => {
  const filter = noFilter(reports.cash_input_and_recovery_balance!)
  expect(reportQuery(filter)).toEqual({ headerSearchParamList: [], sortFiledName: '', sortFiledAscending: -1 })

  Object.assign(filter, { dates: ['2024-02-01', '2024-03-01'], codes: ['GC-1'] })
  // A missing lower bound is sent as a very large negative number, while 0 counts as a bound. The
  // entries follow the report's columns, not the order of filling in.
  Object.assign(filter.bounds, { cashFlow: [null, 0], paymentAmount: [5, 5] })
  sortBy(filter, 'engineeringName')
  sortBy(filter, 'cashFlow')
  // Pressing the same column again turns the order round, from 0 to 1; a third press, below, ends
  // the sorting.
  sortBy(filter, 'cashFlow')
  expect(reportQuery(filter)).toEqual({
    headerSearchParamList: [
      { headerSearchFiled: 'engineeringCode', headerSearchVagueStringList: ['GC-1'] },
      { headerSearchFiled: 'paymentAmount', headerSearchStartNumber: 5, headerSearchEndNumber: 5 },
      { headerSearchFiled: 'cashFlow', headerSearchStartNumber: -999_999_999_999, headerSearchEndNumber: 0 },
    ],
    searchStartDate: '2024-02-01',
    searchEndDate: '2024-03-01',
    sortFiledName: 'cashFlow',
    sortFiledAscending: 1,
  })
  sortBy(filter, 'cashFlow')
  expect(reportQuery(filter)).toMatchObject({ sortFiledName: '', sortFiledAscending: -1 })
})

test.each([
  ['云湖', 1, ''],
  ['云湖花园一二三四五六七', 3, '五六七'],
  ['云湖花园一二三四五六七八', 3, '五六七...'],
])('%s stands beside its bars in %i lines', (name, count, last) => {
  // There are four lines whatever the name, with four characters to a line. The twelfth character
  // no longer fits and turns the end into dots.
  const lines = axisLabel(name).split('\n')
  expect(lines).toHaveLength(4)
  expect(lines.filter((line) => line.startsWith('{text|'))).toHaveLength(count)
  if (last) expect(lines[2]).toBe(`{text|${last}}`)
})
