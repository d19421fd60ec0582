import { flowTag, type FlowFields } from '@/app'
import { hasUserId } from '@/common/records'
import type { CardStatus } from '@/form/flowTag'
import { isDraft } from '@/form/modes'

// A register says in a field of its own how a record has ended: "0" is without a result.

/** How the list opens a record: one that has ended may still be changed, unless it came to a result. */
export function openingType({ flowStatus, createById, taskHandledById }: FlowFields, end?: string) {
  const isOver = flowStatus === 'over'
  const waits = isOver || isDraft({ flowStatus }) ? end === '0' && (isOver || hasUserId(createById)) : hasUserId(taskHandledById)
  return waits ? 'handle' : 'detail'
}

/** What the list says of a record's stage. */
export function stageTag({ flowStatus }: FlowFields, end?: string, passed = '审批通过'): CardStatus | undefined {
  if (end === '0' && (flowStatus === 'over' || isDraft({ flowStatus }))) return { text: '待提交', className: 'refuse' }
  return flowTag(
    { flowStatus, endStatus: end },
    { start: '', handle: '待评审' },
    { '1': { text: passed, className: 'success' }, '4': { text: '已作废', className: 'refuse' } },
  )
}
