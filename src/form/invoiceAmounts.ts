import { cal } from '@/common/cal'

type Amount = number | string | null | undefined

/** An issued invoice, whose amounts follow from each other. */
export interface InvoiceAmounts {
  noTaxInvoiceAmount?: Amount
  /** In percent. */
  tax?: Amount
  taxAmount?: Amount
  /** As it was last derived or loaded. */
  taxAmountOld?: Amount
  totalPriceTax?: Amount
}
export type InvoiceField = 'noTaxInvoiceAmount' | 'tax' | 'taxAmount' | 'totalPriceTax'

const isGiven = (amount: Amount): amount is number | string => amount === 0 || Boolean(amount)

/** Works out the other amounts of an invoice after one of them has changed. */
export function deriveAmounts(invoice: InvoiceAmounts, changed: InvoiceField) {
  const { noTaxInvoiceAmount: net, tax, taxAmount, taxAmountOld, totalPriceTax: total } = invoice
  if (!isGiven(tax)) return
  const rate = cal.accDiv(tax, 100)
  const settle = (net: Amount, taxAmount: Amount, total: Amount) =>
    Object.assign(invoice, { noTaxInvoiceAmount: net, taxAmount, taxAmountOld: taxAmount, totalPriceTax: total })

  const from = changed !== 'tax' ? changed : isGiven(net) ? 'noTaxInvoiceAmount' : isGiven(total) ? 'totalPriceTax' : 'taxAmount'
  if (from === 'noTaxInvoiceAmount' && isGiven(net)) {
    const derived = cal.roundToCents(cal.accMul(net, rate))
    settle(net, derived, cal.accAdd(net, derived))
  }
  if (from === 'totalPriceTax' && isGiven(total)) {
    const derived = cal.roundToCents(cal.accDiv(total, cal.accAdd(1, rate)))
    settle(derived, cal.accSub(total, derived), total)
  }
  if (from === 'taxAmount' && isGiven(taxAmount)) {
    // A correction of the tax by a cent changes nothing else: invoices are that much off what follows
    // from their rate. At a rate of 0 the tax tells nothing about the net amount.
    const isTyped = changed === 'tax' || Math.abs(cal.accSub(taxAmount, taxAmountOld || 0)) > 0.01
    if (!isTyped || !rate) return
    const derived = cal.roundToCents(cal.accDiv(taxAmount, rate))
    settle(derived, taxAmount, cal.accAdd(derived, taxAmount))
  }
}
