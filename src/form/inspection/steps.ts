import type { CardStatus } from '../flowTag'
import type { Mode } from '../modes'

/** The steps of an acceptance's own flow. */
type Step = 'draft' | 'acceptance' | 'audit' | 'approval' | 'later'

/** The kinds name the nodes of their flows in their own ways. */
export function stepOf(flowStatus: string | null | undefined): Step {
  if (!flowStatus || flowStatus === 'start') return 'draft'
  if (['submit', 'disclosure', 'handle'].includes(flowStatus)) return 'acceptance'
  return flowStatus.startsWith('audit') ? 'audit' : flowStatus.startsWith('approval') ? 'approval' : 'later'
}

const waiting: Readonly<Record<Step, string | undefined>> = {
  draft: '待提交',
  acceptance: '待验收',
  audit: '待审核',
  approval: '待审批',
  later: undefined,
}
/** What a list says an acceptance waits for. */
export function waitingFor(flowStatus: string | null | undefined): CardStatus | undefined {
  const text = waiting[stepOf(flowStatus)]
  return text ? { text, className: text === '待提交' ? 'ready' : 'refuse' } : undefined
}

/** Whether a card still tells what is planned: as long as nothing has been found. */
export const isPlanned = ({ flowStatus, problemDescriptionList }: { flowStatus?: string; problemDescriptionList?: string[] | null }) =>
  ['draft', 'acceptance'].includes(stepOf(flowStatus)) || !problemDescriptionList?.length

/** Whether the problems are in view, and can be recorded. `fromStart`: already by whoever plans the acceptance. */
export function problemsIn(flowStatus: string | null | undefined, mode: Mode, fromStart = false) {
  const step = stepOf(flowStatus)
  const acts = mode !== 'detail'
  const isOpen = step === 'draft' ? fromStart : flowStatus === 'handle'
  return { shown: step === 'draft' ? fromStart && acts : acts || step !== 'acceptance', recorded: acts && isOpen }
}
