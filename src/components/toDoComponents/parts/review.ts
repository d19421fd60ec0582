import { toPc, type FlowFields } from '@/app'
import type { ModeRule } from '@/form/modes'

/** Records that are made at a PC and don't say whose turn it is: whoever has the item waiting handles it. */
export const reviewMode: ModeRule<object> = (record, { pending, flow = record as FlowFields }) => {
  if (!pending || ['finish', 'over'].includes(flow.flowStatus ?? '')) return 'detail'
  return flow.flowStatus === 'start' ? toPc() : 'handle'
}
