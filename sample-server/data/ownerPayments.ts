import { cal } from '@/common/cal'
import { day } from '../basics'
import { share } from './money'
import { projectMoney } from './projectMoney'

// What the owners pay for the works, so that papers and reports say the same.

/** What is due by an output value and visas. */
export function amounts(productiveValueTotal: number, confirmVisa: number, paymentProportion: number, fine = 0, agencyCollection = 0) {
  const productiveValue = cal.accAdd(productiveValueTotal, confirmVisa)
  const receivables = share(productiveValue, paymentProportion)
  const actualProceeds = cal.accSub(receivables, cal.accAdd(fine, agencyCollection))
  return { productiveValueTotal, confirmVisa, productiveValue, paymentProportion, receivables, fine, agencyCollection, actualProceeds }
}

/** The days that a payment is for: the second one is being declared. */
export const periodOf = (phase: number) => ({ startDate: day(30 * (phase - 3) - 3), endDate: day(30 * (phase - 2) - 4) })

/** What the owners of the first two projects have confirmed for the first period. */
export const confirmed = [amounts(8_000_000, 200_000, 80, 0, 10_000), amounts(9_600_000, 150_000, 80)]

/** What a project had come to before its first declaration here: with this one it is what the reports say. */
export function openingOf(place: number) {
  const { 确认产值 = 0, 对甲变洽签 = 0, 应收金额 = 0 } = projectMoney[place]!.money
  const { productiveValue, confirmVisa, actualProceeds } = confirmed[place] ?? amounts(0, 0, 80)
  const [value, visas, due] = [确认产值 - productiveValue, 对甲变洽签 - confirmVisa, 应收金额 - actualProceeds]
  return {
    productiveValueTotal: value - visas,
    confirmVisa: visas,
    productiveValue: value,
    receivables: due,
    fine: 0,
    agencyCollection: 0,
    actualProceeds: due,
  }
}

/** The same with a declaration. */
export function sumsWith(declared: ReturnType<typeof amounts>, place: number) {
  const opening = Object.entries(openingOf(place))
  return Object.fromEntries(opening.map(([field, amount]) => [field, cal.accAdd(amount, declared[field as keyof typeof declared])]))
}

/** How far what is due has been invoiced and paid. Earlier periods are settled: what is open belongs to the first one here. */
export function invoicedOf(place: number) {
  const { 应收金额: due = 0, 已开票金额: invoiced = 0, 已收金额: collected = 0 } = projectMoney[place]!.money
  const periodAmount = confirmed[place]!.actualProceeds
  return { due, invoiced, open: due - invoiced, periodAmount, invoiceAmount: periodAmount - (due - invoiced), collected: periodAmount - (due - collected) }
}
