import { isDropped, isRectified, type Phase } from '@/form/inspection/phase'
import type { Pit } from './pit'

/** A patrol of the pit that wasn't made with the app. It tells in other words how far it is. */
export interface PcPit extends Pit {
  inspectionUserName?: string
  /** The process of the rectification. */
  teamProcessInstanceId?: string
}

const rectification: Readonly<Record<string, Phase>> = { '': 'reply', '0': 'reply', '1': 'review' }

const isRefused = ({ flowStatus, archive }: PcPit) => flowStatus === 'finish' && isDropped({ flowStatus: 'over', archive })

export function phaseOf(pit: PcPit): Phase {
  const { flowStatus, teamFlowStatus } = pit
  if (!flowStatus || flowStatus === 'start') return 'draft'
  if (isRefused(pit)) return 'over'
  return flowStatus === 'finish' ? (rectification[teamFlowStatus ?? ''] ?? 'over') : 'flow'
}

export const isRectifying = (pit: PcPit) => isRectified(phaseOf(pit)) && !isRefused(pit)
