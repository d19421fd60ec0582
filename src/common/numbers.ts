import { cal, type Amount } from './cal'

/** An amount for reading: 1234.5 gives 1,234.50; nothing gives an empty text. */
export function toThousands(value: Amount | false, decimals = 2) {
  const number = Number(value)
  if ((!value && value !== 0) || Number.isNaN(number)) return ''
  const [whole = '', fraction] = number.toFixed(decimals).split('.')
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ',')
  return fraction ? `${grouped}.${fraction}` : grouped
}

export const numAdd = (...values: Amount[]) => values.reduce<number>((sum, value) => cal.accAdd(sum, value), 0)
export const numMulti = (...values: Amount[]) => values.reduce<number>((product, value) => cal.accMul(product, value), 1)

/** Cuts what is typed to a length, or else to a number of decimals. */
export function numInput(value: Amount, maxLength = 20, decimals = 2) {
  const text = String(value ?? '')
  const point = text.indexOf('.')
  if (text.length > maxLength) return text.slice(0, maxLength)
  return point < 0 ? text : text.slice(0, point + 1 + decimals)
}

/** Makes a decimal number without a sign of what is typed; nothing when no digit is left. */
export function decimalNum(value: Amount, decimals = 2) {
  const digits = String(value ?? '')
    .replace(/[^\d.]/g, '')
    .replace(/^0+(?=\d)/, '')
    .replace(/^\./, '0.')
  return new RegExp(`^\\d*\\.?\\d{0,${decimals}}`).exec(digits)?.[0] || null
}
