/** A number, or a text that holds one; nothing and an empty text count as 0. */
export type Amount = number | string | null | undefined

const toNumber = (value: Amount) => Number(value || 0)
const tenTo = (power: number) => Number(`1e${power}`)

function countDecimals(value: number) {
  const [mantissa = '', exponent = 0] = String(value).split('e')
  return Math.max(0, (mantissa.split('.')[1]?.length ?? 0) - Number(exponent))
}

/** The digits without the point: 1.25 gives 125. */
function toInteger(value: number) {
  const text = String(value)
  return text.includes('e') ? Math.round(value * tenTo(countDecimals(value))) : Number(text.replace('.', ''))
}

/** Beyond 2^53 the integers lose digits, and plain arithmetic is nearer. */
const nearer = (scaled: number, plain: number) => (Math.abs(scaled - plain) > 1 ? plain : scaled)

function multiply(x: number, y: number) {
  const scaled = (toInteger(x) * toInteger(y)) / tenTo(countDecimals(x) + countDecimals(y))
  return nearer(scaled, x * y)
}

function add(x: number, y: number) {
  const scale = tenTo(Math.max(countDecimals(x), countDecimals(y)) + 1)
  const scaled = (multiply(x || 0, scale) + multiply(y || 0, scale)) / scale
  return nearer(scaled, x + y)
}

function divide(x: number, y: number) {
  if (y === 0) return x ? NaN : 0
  const quotient = toInteger(x) / toInteger(y)
  return nearer(multiply(quotient || 0, tenTo(countDecimals(y) - countDecimals(x))), x / y)
}

/** Decimal arithmetic for money and quantities: 0.1 and 0.2 make 0.3. */
export const cal = {
  accAdd: (a?: Amount, b?: Amount) => add(toNumber(a), toNumber(b)),
  accSub: (a?: Amount, b?: Amount) => add(toNumber(a), -toNumber(b)),
  accMul: (a?: Amount, b?: Amount) => multiply(toNumber(a), toNumber(b)),
  accDiv: (a?: Amount, b?: Amount) => divide(toNumber(a), toNumber(b)),

  /** Rounds to cents as people do, half a cent up: 1.005 gives 1.01. Below zero alike, so that a red invoice cancels the other one exactly. */
  roundToCents(value: Amount) {
    const number = toNumber(value)
    return (Math.sign(number) * Math.round(multiply(Math.abs(number), 100))) / 100
  },

  /** Rounds the number that the computer holds. That may be a little less than was written: 1.005 gives 1. */
  getFloat(value: Amount, places: number | string = 2) {
    const scale = tenTo(Math.max(0, Math.trunc(Number(places)) || 0))
    return Math.round(Number(value) * scale) / scale
  },

  /** The text with exactly so many decimals; further ones are cut, not rounded. */
  toFixedReg(value: Amount, places = 2) {
    const number = Number(value)
    if (value == null || Number.isNaN(number)) return ''
    // A tiny rest is written as 1e-7, whose first digits say nothing.
    const [, whole = '', decimals = ''] = /^([^\d.]*\d*)\.?(\d*)/.exec(Math.abs(number) < 1e-6 ? '0' : String(value))!
    return `${whole || '0'}.${decimals.slice(0, places).padEnd(places, '0')}`
  },
}
