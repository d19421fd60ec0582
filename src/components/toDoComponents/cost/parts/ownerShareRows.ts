/*
 * Builds the input rows of one member's card, for a settlement or for the current period. The
 * prefix `of` and the amount's name together make the field, such as "settlementFine", which is
 * how `followShare` finds the same amounts when a row changes.
 */
import { amountField, type Row } from '@/app'
import { memberContractRow } from './claims'
import { mayBeNegative } from './ownerAmounts'
import { followShare, type OwnerShare } from './ownerShares'

const placeholder = '自动带出'
const contractAmount = { label: '单位合同总价', field: 'unitContractAmount', money: true, placeholder } as const

/** The rows of a member's card, by the words of the declaration. */
export function ownerShareRows(of: 'settlement' | 'current'): Row<OwnerShare>[] {
  const isSettlement = of === 'settlement'
  const [word, tag] = isSettlement ? ['结算', 'A'] : ['本期', 'B']
  // Only the visa and the collected amounts get an open lower limit. Their names begin with a
  // capital here and with a small letter in the table, which is why `mayBeNegative` ignores case.
  const row = (label: string, amount: string): Row<OwnerShare> => ({
    label,
    field: of + amount,
    ...(amount === 'PaymentRate' ? ({ control: 'number' } as const) : amountField),
    min: mayBeNegative(amount) ? -Infinity : undefined,
    required: true,
    placeholder: '请输入, 若无请填0',
    // Changes the share in place: 100 and a visa of 20 at 80% give 96 receivable, and a fine of 6
    // leaves 90.
    change: (share) => followShare(of, share, amount),
  })
  return [
    memberContractRow,
    ...(isSettlement ? [contractAmount] : []),
    row(`${word}产值(不含签证) ${tag}1`, 'ProductiveValue'),
    row(`${word}确认签证 ${tag}2`, 'ConfirmVisa'),
    row(`${isSettlement ? '结算总价' : '本期产值小计'} ${tag}=${tag}1+${tag}2`, 'ProductiveValueSubtotal'),
    row('支付比例(%) n', 'PaymentRate'),
    row(`${word}计算应收款 ${tag}3=${tag}*n/100`, 'Receivables'),
    row(`${word}罚款 ${tag}4`, 'Fine'),
    row(`${word}代扣代收款 ${tag}5`, 'AgencyCollection'),
    row(`${word}应收款 ${tag}0=${tag}3-${tag}4-${tag}5`, 'ActualProceeds'),
    ...(isSettlement
      ? []
      : ([
          { label: '累计至本期应收款', field: 'accumulativeBeforeCurrentActualProceeds', money: true, placeholder },
          contractAmount,
          { label: '累计至本期应收款比例(%)', field: 'accumulativeBeforeCurrentActualProceedsRate', placeholder },
        ] as const)),
  ]
}
