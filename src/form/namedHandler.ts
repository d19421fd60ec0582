import type { HandleQuery } from '@/approval/types'

/** Whom the footer has named for the next step. These records tell it in fields of their own. */
export const namedHandler = ({ userId = '', userName = '' }: HandleQuery) => ({ taskHandledById: userId, taskHandledBy: userName })
