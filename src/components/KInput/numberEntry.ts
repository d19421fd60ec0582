import { cal } from '@/common/cal'

export interface NumberLimits {
  min?: number | string
  max?: number | string
  /** Decimals kept; further ones are cut, not rounded. */
  precision?: number
}

/** No amount or quantity is larger. */
const largest = 999_999_999_999_999
const digits = new Intl.NumberFormat('en-US', { useGrouping: false, maximumFractionDigits: 20 })

/**
 * A keyboard that is set to Chinese types 。 for the point, and wide digits: dropped, they would make 12.5 a 125 or a 2. A blank parts
 * thousands, as a comma does. Documents write a minus as a dash, accounts as (12.5): dropped, it would make a deduction a claim.
 */
const inAscii = (text: string) =>
  text
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replaceAll('。', '.')
    .replace(/^\s*[−–—]/, '-')
    .replace(/^\s*\(([\d,. ]+)\)\s*$/, '-$1')
    .replace(/(\d)\p{Zs}(?=\d)/gu, '$1,')

/** Commas that part thousands; as a decimal point a comma would make 1234,56 a 123456. */
const isGrouped = (typed: string) => !typed.includes(',') || /^-?\d{1,3}(,\d{3})+(\.\d*)?$/.test(typed)

/** The number in what was typed; nothing when there is none. */
export function extractNumber(text: string, precision?: number) {
  const ascii = inAscii(text)
  const entry = ascii.replace(/[^\d.,-]/g, '')
  // 12万 and 12w are no 12, though 12千克 and 12kW are, and 45+38.5 are two numbers.
  if (!/\d/.test(entry) || !isGrouped(entry) || /\d\s*([十百千万亿](?![克米瓦])|[kw](?![a-z]))|\d.*[^\d., ].*\d/i.test(ascii)) return undefined
  const typed = entry
    .replaceAll(',', '')
    .replace(/^(-?)0+(?=\d)/, '$1')
    .replace(/^(-?)\./, '$10.')
  const decimals = precision && precision > 0 ? precision : 100
  const found = new RegExp(`^-?\\d+(\\.\\d{1,${decimals}})?`).exec(typed)?.[0]
  if (found === undefined) return undefined
  // Not -0, which would show its sign.
  return (precision === 0 ? Math.trunc(Number(found)) : Number(found)) || 0
}

/** What was typed where 万元 are asked for. A tender names its own unit: 50万元 and 500000元 are both 50. */
export function inTenThousands(text: string) {
  if (/\d\s*万/.test(text)) return text.replace(/\s*万元?/, '')
  const yuan = /[¥￥]|\d\s*元/.test(text) && extractNumber(text)
  return yuan ? String(cal.accDiv(yuan, 10_000)) : text
}

/** A stored value as its field shows it: small numbers in digits too, and no rests of a calculation. */
export function writeNumber(value: string | number | null | undefined, precision?: number) {
  if (value === undefined || value === null || value === '') return ''
  const number = extractNumber(typeof value === 'number' ? digits.format(value) : value, precision)
  return number === undefined ? String(value) : digits.format(number)
}

/**
 * What an entry hands on: its number within the limits, and what the user is told about it.
 * While it is typed, a number that further digits may bring within the limits is left alone: 1 becomes 15.
 */
export function readEntry(text: string, { min = -largest, max = largest, precision }: NumberLimits = {}, isTyping = false): { value?: number; tips?: string } {
  const value = extractNumber(text, precision)
  // What is typed so far may become one.
  if (value === undefined) return isTyping ? {} : { tips: '请输入数字' }
  const bound = Number(value < Number(min) ? min : value > Number(max) ? max : value)
  if (bound !== value && !(isTyping && Math.abs(value) < Math.abs(bound))) {
    return { value: bound, tips: `请输入${value < bound ? '大于' : '小于'}等于${digits.format(bound)}的数字` }
  }
  return { value, tips: /^-?\d*\.?\d*$/.test(inAscii(text).replaceAll(',', '').trim()) ? undefined : '请输入数字' }
}
