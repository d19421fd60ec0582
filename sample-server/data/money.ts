import { cal, type Amount } from '@/common/cal'
import { day, isSample, type Body } from '../basics'
import { picture } from '../files'

/** So many percent of an amount, to the cent. */
export const share = (amount: Amount, percent: Amount) => cal.getFloat(cal.accDiv(cal.accMul(amount, percent), 100))

/** How many percent of the whole a part is. */
export const percentOf = (part: Amount, whole: Amount) => (Number(whole) ? cal.getFloat(cal.accMul(cal.accDiv(part, whole), 100)) : 0)

export const totalOf = (lines: Body[], field: string): number => lines.reduce((sum, line) => cal.accAdd(sum, line[field]), 0)

const last = new Map<string, number>()
function next(kind: string) {
  const number = (last.get(kind) ?? 0) + 1
  last.set(kind, number)
  return number
}
/** The next number of a kind of paper, such as "QK-2026-103". Sample rows stand with the latest first, so they count down. */
export const serial = (kind: string) => `${kind}-${day().slice(0, 4)}-${String(isSample() ? 101 - next(kind) : 100 + next(`new ${kind}`)).padStart(3, '0')}`

/** The number of a paper that goes by when it was made, such as "SQ202612291020". */
export const numberByTime = (kind: string, { createTime }: Body) => `${kind}${createTime.replace(/\D/g, '').slice(0, 12)}`

/** Electronic invoices have twenty digits, the year first. */
export const invoiceNumber = () => `${day().slice(2, 4)}3320000000${String(88_880_000 + next('invoice'))}`

/** What an invoice says of its amount; tax is a part of it. */
export function taxed(totalPriceTax: number, tax = 9) {
  const noTaxInvoiceAmount = cal.getFloat(totalPriceTax / (1 + tax / 100))
  return { noTaxInvoiceAmount, tax, taxAmount: cal.accSub(totalPriceTax, noTaxInvoiceAmount), totalPriceTax }
}

/** An invoice of others that covers a payment, in part or as a whole; some of it may have covered earlier ones. */
export const coveredBy = (totalPriceTax: number, thisWriteOffAmount = totalPriceTax, earlier = 0) => {
  const number = invoiceNumber()
  const alreadyWriteOffAmount = cal.accAdd(thisWriteOffAmount, earlier)
  return {
    obtainInvoiceWriteOffId: `w${number}`,
    obtainInvoiceId: `i${number}`,
    invoiceNumber: number,
    totalPriceTax,
    thisWriteOffAmount,
    alreadyWriteOffAmount,
    unWriteOffAmount: cal.accSub(totalPriceTax, alreadyWriteOffAmount),
    invoicePhoto: [picture(`发票${number}`)],
    createBy: '姜会平',
  }
}
