/*
 * Checks the rules for registering payments and for sending an application, without a page or a
 * server. The first half covers registrations: whether the rows differ from what was loaded, and
 * that one payment at most is the last. The second half covers which papers a team sends and which
 * flow a payment runs in.
 */
import { expect, test } from 'vitest'
import { flowCodeOf, papersToSend, type ContractPayment } from './contractPayment'
import { settle, stateOf, textOfRows, withOthers, type Registration } from './registrations'

/**
 * The cast lets a case name only the fields it is about; the others are undefined.
 */
const row = (more: Partial<Registration> = {}) => more as Registration
const empty = row({ status: null })
const stored = row({ payAmount: 60000, endPay: '0', status: '1' })

// The loaded rows are kept as text and compared with the present ones. Null, an empty text and an
// empty list count as nothing entered, even where `empty` lacks the field. Taking out a row is a
// change, even if it was blank.
test.each<[string, Registration[], Registration[], string]>([
  ['nothing was entered', [empty], [empty], 'unchanged'],
  ['what was entered is gone again', [empty], [row({ payAmount: null, applyDate: '', payFileInfoList: [] })], 'unchanged'],
  ['the row that was there is filled in', [empty], [row({ payAmount: 60000, endPay: '0' })], 'open'],
  ['it was the last payment', [stored], [stored, row({ payAmount: 40000, endPay: '1' })], 'settled'],
  ['a row was taken out', [stored, empty], [stored], 'open'],
])('when %s, the payments are %s', (_, loaded, rows, state) => expect(stateOf(rows, textOfRows(loaded))).toBe(state))

test('only one payment is the last', () => {
  const rows = [row({ endPay: '1' }), row({ endPay: '1' })]
  // `settle` changes the rows in place: the one passed stays the last, and the other goes from "1"
  // to "0".
  settle(rows, rows[1]!)
  expect(rows).toEqual([{ endPay: '0' }, { endPay: '1' }])
})

test('the last payment is the only one also among those that others have made', () => {
  const last = row({ payAmount: 40000, endPay: '1' })
  // A colleague's row comes from the server with `endPay` "1", but gives way to "0" because one's
  // own row is the last. Stored rows come first, the new one after them.
  expect(withOthers([stored, last], [stored, { ...stored, endPay: '1' }])).toEqual([stored, stored, last])
})

const own = { definedFileName: '考勤影像', definedFileType: '8', fileInfoList: [] }
// The order expected is that of `papers`, not that of the numbers in `papersOf`. A stage without
// an entry there, such as "", sends only the papers of type 8, whether that is a number or a text.
test.each([
  ['0', [7, 6]],
  ['1', [1, 2, 7, 6]],
  ['2', [3, 4, 5, 1, 7, 6]],
  ['', ['8']],
])('a team sends the papers of stage "%s"', (periods, types) => {
  const payment = { periods, definedFileInfoList: [own, { ...own, definedFileType: 1 }] } as unknown as ContractPayment
  expect(papersToSend(payment).map(({ definedFileType }) => definedFileType)).toEqual(types)
})

// What `teamPayApply` says counts before the payment's own `paymentType`, and a
// `businessTableName` counts before both.
test.each([
  [{ paymentType: '1' }, 'pay_free'],
  [{ paymentType: '0' }, 'pay'],
  [{ paymentType: '0', teamPayApply: { paymentType: '1' } }, 'pay_free'],
  [{ paymentType: '1', businessTableName: 'own' }, 'own'],
])('%o runs in the flow %s', (payment, code) => expect(flowCodeOf(payment as ContractPayment, 'pay')).toBe(code))
