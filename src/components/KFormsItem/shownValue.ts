import { toThousands } from '@/common/numbers'
import { valueAt, type ValuePath } from '@/form/rules'

const isGiven = (value: unknown) => value === 0 || Boolean(value)

interface Sources {
  /** What is given to be shown wins over what the record holds, also when it is nothing: `''`. */
  cnt?: unknown
  query?: object
  name?: ValuePath
}

export const rowValue = ({ cnt, query, name }: Sources) => (cnt !== undefined ? cnt : name !== undefined ? valueAt(query, name) : undefined)

/** A value as a read-only row shows it: 0 is a value, nothing stays empty. */
export function shownText(value: unknown, valType?: 'money') {
  if (valType === 'money') return toThousands(value as string)
  if (Array.isArray(value)) return value.filter(isGiven).join('、')
  return isGiven(value) ? String(value) : ''
}
