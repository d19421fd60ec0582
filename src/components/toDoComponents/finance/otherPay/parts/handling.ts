import { amountField, cal, yesNoList } from '@/app'
import { forgetAccounts, split, type Part } from './accounts'
import { at, costSubject, isHandling, stepOf, type Handled, type Line, type Payment, type PaymentRow } from './payment'

export interface Pickers {
  pickSubjects(handled: Handled): unknown
  pickAccount(handled: Payment | Line, payment: Payment, part?: Part): unknown
}

/** How a payment is handled that is made as a whole. */
export interface Handling {
  /** Whose costs it is, "0" a project's or "1" the company's, unless its lines say so. */
  costs?: '0' | '1'
  /** The step that it begins with, if not the first. */
  from?: number
  /** The step from which on the payment itself is entered. */
  pays: number
  /** The amount that is paid, and what a message calls it. */
  total?: readonly ['applyAmount' | 'actualApplyAmount' | 'preQuota', string]
  dated?: true
  /** It may go to an account that is only for wages. */
  wages?: true
  /** It may have been made before it was applied for. */
  madeBefore?: true
  costSubject?: true
}

const methods = [
  { value: '1', label: '银行' },
  { value: '2', label: '现金' },
  { value: '3', label: '银行+现金' },
]
const answer = { control: 'select', options: yesNoList } as const
const isYes = (value: string) => (value === '1' ? '是' : '否')

export function handlingRows({ costs, pays, total = ['applyAmount', '申请金额'], ...asks }: Handling, pickers: Pickers): PaymentRow[] {
  const isPaid = (payment: Payment) => stepOf(payment) >= pays
  const isPaidBy = (method: string) => (payment: Payment) => isPaid(payment) && payment.paymentMethodCode === method
  const entry = { editable: isHandling, required: true } as const
  const account = (label: string, field: 'stockAccountName' | 'bankStockAccountName' | 'cashStockAccountName', part?: Part) =>
    ({ label, field, control: 'pick', pick: (payment: Payment) => pickers.pickAccount(payment, payment, part), ...entry }) as const
  /** The split may be that of a payment which came back and asks for less since. A tax may have been counted beyond the cent. */
  const addsUp = ({ [total[0]]: sum, bankPaymentAmount, cashPaymentAmount }: Payment) =>
    Math.abs(cal.accSub(cal.accAdd(bankPaymentAmount, cashPaymentAmount), sum)) < 0.01
  const share = (label: string, part: 'bank' | 'cash') =>
    ({
      label,
      field: `${part}PaymentAmount`,
      ...amountField,
      ...entry,
      rules: [{ validator: (_: unknown, payment: object) => (addsUp(payment as Payment) ? undefined : `两项金额之和须等于${total[1]}`) }],
      shown: isPaidBy('3'),
      change: (payment: Payment) => split(payment, part, payment[total[0]], total[1]),
    }) as const

  return [
    { label: '费用归属', field: 'costAttribution', shown: Boolean(costs) },
    {
      label: '费用科目',
      field: 'costSubjects',
      control: 'pick',
      pick: (payment) => pickers.pickSubjects(payment),
      ...at(1),
      shown: ({ costAttributionCode }) => Boolean(costs && costAttributionCode),
    },
    { label: '付款日期', field: 'payDate', control: 'date', ...entry, shown: (payment) => Boolean(asks.dated) && isPaid(payment) },
    {
      label: '付款方式',
      field: 'paymentMethodCode',
      name: 'paymentMethod',
      control: 'select',
      options: methods,
      ...entry,
      shown: isPaid,
      change: forgetAccounts,
    },
    { ...account('付款账户名称', 'stockAccountName'), shown: (payment) => isPaid(payment) && payment.paymentMethodCode !== '3' },
    { label: '付款银行账号', field: 'stockBankAccounts', placeholder: '自动带出', editable: isHandling, shown: isPaidBy('1') },
    { ...account('银行付款账户', 'bankStockAccountName', 'bank'), shown: isPaidBy('3') },
    share('银行付款金额(元)', 'bank'),
    { ...account('现金付款账户', 'cashStockAccountName', 'cash'), shown: isPaidBy('3') },
    share('现金付款金额(元)', 'cash'),
    { label: '付款银行账号', field: 'bankStockBankAccounts', placeholder: '自动带出', editable: isHandling, shown: isPaidBy('3') },
    {
      label: '个人工资专用账户',
      field: 'personalAccountStatus',
      ...answer,
      text: ({ personalAccountStatus }) => isYes(personalAccountStatus),
      shown: Boolean(asks.wages),
      editable: (_, { mode }) => mode === 'handle',
      required: true,
    },
    {
      label: '是否属于已支付补单',
      field: 'paidReplacementOrderStatus',
      ...answer,
      text: ({ paidReplacementOrderStatus }) => isYes(paidReplacementOrderStatus),
      ...at(2),
      shown: (payment) => Boolean(asks.madeBefore) && stepOf(payment) >= 2,
    },
    { ...costSubject, shown: (payment, place) => Boolean(asks.costSubject) && costSubject.shown(payment, place) },
  ]
}
