import { store } from '@/app'
import type { Phase } from '@/form/inspection/phase'
import type { Pit } from './pit'

/** A patrol of the pit that wasn't made with the app. It tells in other words how far it is. */
export interface PcPit extends Pit {
  inspectionUserName?: string
  /** The process of the rectification. */
  teamProcessInstanceId?: string
}

const rectification: Readonly<Record<string, Phase>> = { '': 'reply', '0': 'reply', '1': 'review' }

export function phaseOf({ flowStatus, teamFlowStatus }: Pick<PcPit, 'flowStatus' | 'teamFlowStatus'>): Phase {
  if (!flowStatus || flowStatus === 'start') return 'draft'
  return flowStatus === 'finish' ? (rectification[teamFlowStatus ?? ''] ?? 'over') : 'flow'
}

export const isRectifying = (pit: PcPit) => !['draft', 'flow'].includes(phaseOf(pit))

/** Who may submit: one person, and only at a step of the app's. */
export function isSubmitter(pit: PcPit, isNotice: boolean) {
  const isMe = (userId?: string) => userId === store.user.userId
  switch (phaseOf(pit)) {
    case 'draft':
      return isMe(pit.createById)
    case 'flow':
      return isMe(pit.taskHandledById) && /audit_|approval_/.test(pit.flowStatus!)
    case 'reply':
      return isNotice && isMe(pit.rectificationTeamId)
    case 'review':
      return isNotice && isMe(pit.taskHandledById)
    default:
      return false
  }
}
