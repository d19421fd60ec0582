import { toast } from '@/platform/ui'
import { RequestError } from './request'

export interface Rule {
  pattern?: RegExp | string
  required?: boolean
  message?: string
  /** Reports an error text, or nothing when the value is right. */
  validator?(rule: Rule, value: unknown, report: (error?: string) => void): void
}
export type Rules = Record<string, readonly Rule[]>

const isEmpty = (value: unknown) => !value && value !== 0
/** A fresh expression starts at the beginning, which one with the flag "g" doesn't at its second use. */
const matches = (pattern: RegExp | string, value: unknown) => new RegExp(pattern).test(String(value ?? ''))

function checkField(value: unknown, rules: readonly Rule[]) {
  const errors: string[] = []
  for (const rule of rules) {
    if ((rule.pattern && !matches(rule.pattern, value)) || (rule.required && isEmpty(value))) return [...errors, rule.message ?? '']
    rule.validator?.(rule, value, (error) => error && errors.push(error))
  }
  return errors
}

/**
 * Checks a record by a table of rules: every field, or those named in a list or a text with commas.
 * The first error is shown; all of them are the `answer` of what is thrown.
 */
export async function formValidate(values: object = {}, rules: Rules = {}, fields?: string | readonly string[]) {
  const picked = typeof fields === 'string' ? fields.split(',') : fields
  const errors = Object.entries(rules)
    .filter(([field]) => !picked?.length || picked.includes(field))
    .flatMap(([field, fieldRules]) => checkField(Reflect.get(values, field), fieldRules))
  if (!errors.length) return
  toast(errors[0]!)
  throw new RequestError(errors[0]!, errors)
}

/** What was typed, when it is empty or matches; otherwise nothing, and the user is told. */
export function inputValidate(value: string, pattern: RegExp, message = '输入错误') {
  if (!value || matches(pattern, value)) return value
  toast(message, { duration: 3000 })
}
