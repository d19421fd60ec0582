import type { FlowFields } from '@/app'

/**
 * Whether an invoice that was applied for is to be issued, which is a flow of its own.
 * A refused application is over as well, in its own flow.
 */
export const isGranted = ({ flowStatus = '', processInstanceId, processMessagesList: flows }: FlowFields, applying: string) =>
  ['handle', 'confirm', 'over'].includes(flowStatus) &&
  !(flowStatus === 'over' && flows?.some(({ formCode, instanceId }) => formCode === applying && instanceId === processInstanceId))
