/** What a field must be. The first rule that fails tells its message. */
export interface FieldRule {
  required?: boolean
  pattern?: RegExp
  /** Says what is wrong, or nothing. */
  validator?: (value: unknown, model: object) => string | undefined
  message?: string
}

/** A field of the model: keys joined by dots, list positions also in brackets, or the keys themselves. */
export type ValuePath = string | readonly (string | number)[]

export const pathKeys = (path: ValuePath) => (typeof path === 'string' ? path.split(/[.[\]]+/).filter(Boolean) : path.map(String))

/** The value at a path; a missing step on the way gives nothing. */
export const valueAt = (model: unknown, path: ValuePath): unknown =>
  pathKeys(path).reduce<unknown>((value, key) => (value as Record<string, unknown> | null | undefined)?.[key], model)

/** Sets the value at a path. A record that is missing on the way is made. */
export function setValueAt(model: object, path: ValuePath, value: unknown) {
  const keys = pathKeys(path)
  const last = keys.pop()!
  const holder = keys.reduce((record, key) => (record[key] ??= {}) as Record<string, unknown>, model as Record<string, unknown>)
  holder[last] = value
}

/** 0 and false are answers. A list lacks something when it holds an empty text: a range without its end. */
export const isEmpty = (value: unknown): boolean =>
  value === undefined ||
  value === null ||
  Number.isNaN(value) ||
  (typeof value === 'string' && !value.trim()) ||
  (Array.isArray(value) && (!value.length || value.includes('')))

export const rulesWith = (required: unknown, rules: readonly FieldRule[] = []) => (required ? [{ required: true }, ...rules] : rules)

export function firstError(value: unknown, rules: readonly FieldRule[], model: object) {
  for (const { required, pattern, validator, message = '不能为空' } of rules) {
    if (required && isEmpty(value)) return message
    // What may be left out is only checked when it is there.
    if (pattern && !isEmpty(value) && !new RegExp(pattern).test(String(value))) return message
    const problem = validator?.(value, model)
    if (problem) return problem
  }
  return ''
}
