import { hasUserId } from '@/app'
import type { Opening } from '@/form/modes'

export interface Registered {
  status?: string | number
  createById?: string
}

/** A stored record without a status isn't a draft. */
const isDraft = ({ status }: Registered) => String(status) === '0'

/** Registers that nobody approves, `{ ...register }` in the form: a draft is its creator's, what has been submitted is only read. */
export const register = {
  formCode: undefined,
  panel: false,
  // A new one has no status yet.
  isDraft: (record: Registered) => record.status === undefined || isDraft(record),
  mode: (record: Registered, { pending }: Opening) => (pending && isDraft(record) && hasUserId(record.createById) ? 'edit' : 'detail'),
  body: (copy: Record<string, unknown>) => void (copy.source = 1),
} as const
