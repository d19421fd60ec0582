import { currentTime } from '@/app'
import type { Approval } from './approval'
import type { Kind } from './kinds'
import { readItem } from './sending'

/** What a submitted approval has handed out, and what its handler starts with. */
export function openSubmitted(approval: Approval, { items, handling }: Kind, handles: boolean) {
  const { processNode } = approval
  if (handles && handling?.startsToday && handling.nodes.includes(processNode)) approval[handling.key] = currentTime()
  if (!items || processNode === 'audit') return
  approval.list = approval[items.field]?.map(readItem) ?? []
  if (handles && processNode === 'handle' && !approval.list.length) approval.list.push({})
}
