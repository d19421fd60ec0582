/*
 * Turns the progress of a declaration into the tag on its card. The order of the checks matters,
 * as the first match wins: a draft, a withdrawn or a refused one is settled before the node is
 * looked at. When nothing matches, the result is undefined, as for node 4 with endStatus '0'.
 */
import type { CardStatus } from '@/form/flowTag'
import { isDraft, type Declaration } from './declaration'

export interface Listed extends Declaration {
  createTime: string
}

/** How far a declaration is. People from outside are told less. */
export function statusOf(declaration: Partial<Listed>, employee: boolean): CardStatus | undefined {
  const { endStatus, processNode = '', declareTypeCode, progressConfirmationTime, progressConfirmationHandledBy } = declaration
  // Without a second argument, people from outside read 审批中, whatever the employee is told.
  const waiting = (text: string, outside = '审批中') => ({ text: employee ? text : outside, className: 'refuse' }) as const
  if (isDraft(declaration)) return { text: '待提交', className: 'refuse' }
  if (endStatus === '2') return { text: '已撤销', className: 'refuse' }
  if (endStatus === '3') return { text: '已拒绝', className: 'refuse' }
  if (processNode === '1') {
    // A payment ahead of the work has nothing to confirm.
    const isConfirmed = declareTypeCode === '0' || (progressConfirmationTime && !progressConfirmationHandledBy)
    return isConfirmed ? waiting('待编制') : waiting('待进度确认', '进度确认中')
  }
  if (endStatus === '0' && processNode !== '4') return waiting('待审批')
  if (endStatus === '1') return { text: '已归档', className: 'cancel' }
}
