import { hasUserId } from '@/app'
import type { Opening } from '@/form/modes'

export interface Registered {
  status?: string | number | null
  createById?: string
}

/** A new record has no status yet; a stored one without any isn't a draft. */
const isDraft = ({ status = '0' }: Registered) => String(status) === '0'

/** Registers that nobody approves, `{ ...register }` in the form: a draft is its creator's, what has been submitted is only read. */
export const register = {
  formCode: undefined,
  panel: false,
  isDraft,
  mode: (record: Registered, { pending }: Opening) => (pending && isDraft(record) && hasUserId(record.createById) ? 'edit' : 'detail'),
  body: (copy: Record<string, unknown>) => void (copy.source = 1),
} as const
