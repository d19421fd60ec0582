import { toPc, type FlowFields } from '@/app'
import type { ModeRule } from '@/form/modes'

/** Records of the older flows say how far they are, not whose turn it is: whoever has one among his pending items handles it. */
export const olderRule: ModeRule<FlowFields> = ({ flowStatus = '' }, { pending }) => {
  if (!pending || ['finish', 'over'].includes(flowStatus)) return 'detail'
  return flowStatus === 'start' ? toPc() : 'handle'
}
