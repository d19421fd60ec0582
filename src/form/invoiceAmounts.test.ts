/*
 * Changes one amount of an invoice per row and compares all four afterwards. The columns are the
 * field that was changed, the amounts as they then stand, the amounts expected, and the tax as it
 * was last derived.
 */
import { expect, test } from 'vitest'
import { deriveAmounts, type InvoiceAmounts, type InvoiceField } from './invoiceAmounts'

/** Net, rate, tax and total. */
type Amounts = [net?: number, tax?: number, taxAmount?: number, total?: number]

// A typed tax is measured against the last value: 9000.02 is more than a cent from 9000, so the
// net amount becomes 9000.02 / 0.09 = 100000.22, while 9000.01 changes nothing.
test.each<[string, InvoiceField, Amounts, Amounts, number?]>([
  ['the net amount', 'noTaxInvoiceAmount', [100, 13], [100, 13, 13, 113]],
  ['half a cent of tax, which is a cent', 'noTaxInvoiceAmount', [16.75, 6], [16.75, 6, 1.01, 17.76]],
  ['the total, less what the net amount is rounded to', 'totalPriceTax', [, 3, , 100], [97.09, 3, 2.91, 100]],
  ['nothing without a rate', 'totalPriceTax', [, , , 100], [, , , 100]],
  ['a tax that is a cent off: nothing', 'taxAmount', [100_000, 9, 9000.01, 109_000], [100_000, 9, 9000.01, 109_000], 9000],
  ['a tax that is two cents off', 'taxAmount', [100_000, 9, 9000.02, 109_000], [100_000.22, 9, 9000.02, 109_000.24], 9000],
  ['a new rate, by the net amount first', 'tax', [100, 6, 13, 113], [100, 6, 6, 106], 13],
  ['a new rate, where only the tax is known', 'tax', [, 13, 13], [100, 13, 13, 113], 13],
  ['a tax without a rate: nothing', 'taxAmount', [100, 0, 5, 100], [100, 0, 5, 100], 0],
  ['a red invoice', 'noTaxInvoiceAmount', [-16.75, 6], [-16.75, 6, -1.01, -17.76]],
])('from %s', (_, changed, [noTaxInvoiceAmount, tax, taxAmount, totalPriceTax], then, taxAmountOld) => {
  const invoice: InvoiceAmounts = { noTaxInvoiceAmount, tax, taxAmount, totalPriceTax, taxAmountOld }
  deriveAmounts(invoice, changed)
  // Spreading turns the gaps of a row into undefined, just as destructuring does for the amounts
  // that go in.
  expect([invoice.noTaxInvoiceAmount, invoice.tax, invoice.taxAmount, invoice.totalPriceTax]).toEqual([...then, ...Array(4 - then.length).fill(undefined)])
})
