export interface NumberLimits {
  min?: number | string
  max?: number | string
  /** Decimals kept; further ones are cut, not rounded. */
  precision?: number
}

/** No amount or quantity is larger. */
const largest = 999_999_999_999_999

/** The number in what was typed; nothing when there is none. */
export function extractNumber(text: string, precision?: number) {
  const typed = text
    .replace(/[^\d.-]/g, '')
    .replace(/^(-?)0+(?=\d)/, '$1')
    .replace(/^(-?)\.(?=\d)/, '$10.')
  const decimals = precision && precision > 0 ? precision : 100
  const found = new RegExp(`^-?\\d+(\\.\\d{1,${decimals}})?`).exec(typed)?.[0]
  if (found === undefined) return undefined
  return precision === 0 ? Math.trunc(Number(found)) : Number(found)
}

/** What an entry hands on: its number within the limits, and what the user is told about it. */
export function readEntry(text: string, { min = -largest, max = largest, precision }: NumberLimits = {}): { value: number; tips?: string } | undefined {
  const value = extractNumber(text, precision)
  if (value === undefined) return undefined
  if (value < Number(min)) return { value: Number(min), tips: `请输入大于等于${plain(min)}的数字` }
  if (value > Number(max)) return { value: Number(max), tips: `请输入小于等于${plain(max)}的数字` }
  return { value, tips: /^-?\d*\.?\d*$/.test(text.replaceAll(',', '').trim()) ? undefined : '请输入数字' }
}

const plain = (bound: number | string) => Number(bound).toLocaleString('en-US', { useGrouping: false, maximumFractionDigits: 20 })
