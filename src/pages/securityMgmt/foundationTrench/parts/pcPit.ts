import { isRectified, type Phase } from '@/form/inspection/phase'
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

export const isRectifying = (pit: PcPit) => isRectified(phaseOf(pit))
