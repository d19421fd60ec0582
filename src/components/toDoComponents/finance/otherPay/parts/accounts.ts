import { assign, cal, toast } from '@/app'
import type { FundAccount } from '@/components/SelectFund/SelectFund.vue'
import { isLine, type Line, type Payment } from './payment'

/** What an account pays: all of it, or one part of a payment by bank and in cash. */
export type Part = '' | 'bank' | 'cash'

const accountFields = ({ stockId = '', accountName = '', bankAccounts = '', bank = '' }: Partial<FundAccount>, part: Part) =>
  part
    ? { [`${part}StockId`]: stockId, [`${part}StockAccountName`]: accountName, [`${part}StockBankAccounts`]: bankAccounts, [`${part}Bank`]: bank }
    : { stockId, stockAccountName: accountName, stockBankAccounts: bankAccounts, bank }

export function takeAccount(handled: Payment | Line, account: Partial<FundAccount>, part: Part = '') {
  const { accountName: payee, accountsBank, bank } = handled
  // A line may have a single field for both banks. It stays the payee's, which the cashier needs.
  const isPayees = isLine(handled) && payee && !accountsBank
  Object.assign(handled, accountFields(account, part), isPayees && { bank })
}

/** Another way to pay needs other accounts. */
export function forgetAccounts(payment: Payment) {
  for (const part of ['', 'bank', 'cash'] as const) takeAccount(payment, {}, part)
  assign(payment, { bankPaymentAmount: null, cashPaymentAmount: null })
}

/** What is paid in one way leaves the rest for the other. */
export function split(payment: Payment, part: 'bank' | 'cash', total: number | null | undefined, totalLabel: string) {
  const [field, rest] = part === 'bank' ? (['bankPaymentAmount', 'cashPaymentAmount'] as const) : (['cashPaymentAmount', 'bankPaymentAmount'] as const)
  if (Number(payment[field]) > Number(total ?? 0)) {
    payment[field] = null
    return toast(`${part === 'bank' ? '银行付款金额' : '现金付款金额'}不能超过${totalLabel}`)
  }
  payment[rest] = cal.getFloat(cal.accSub(total, payment[field]))
}
