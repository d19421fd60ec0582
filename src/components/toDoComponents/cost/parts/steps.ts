import { hasUserId } from '@/common/records'
import type { ApiPath } from '@/common/request'
import { modeBy, toPc, type ModeRule } from '@/form/modes'
import type { FlowFields } from '@/form/recordForm'
import { toast } from '@/platform/ui'

/** A record that goes from step to step, each with fields and an endpoint of its own. */
export interface SteppedRecord extends FlowFields {
  id: string
  /** The step that is due; "0" or nothing while the record is a draft. */
  processNode?: string
  /** "2" since the present flow engine. */
  dataVersion?: string
  /** "1" while an older record is under way. */
  state?: string
  /** How far the present engine has come with the record. */
  processPhase?: string

  // Of declarations
  /** Takes the place of `flowStatus`, also in older records. */
  processFlowStatus?: string
  /** Set once the schedule is uploaded. */
  progressConfirmationTime?: string
  /** Who still has to confirm the schedule: nothing is prepared before. */
  progressConfirmationHandledBy?: string
  assignDeptId?: string
}

export interface Step {
  /** `processNode` while the step is due: a number, or a name that all others follow. */
  node: number | string
  /** The engine's phase that the step belongs to. */
  phase?: number
  /** Tells it from other steps at the same node. */
  when?: (record: SteppedRecord) => boolean
  /** Tells whoever takes it when no department is assigned to the project. */
  needsDepartment?: boolean
  /** Where the step is sent. */
  send: ApiPath | ((record: SteppedRecord) => ApiPath)
}

/** By name. The form's mode is the name of the step that the user has to take. */
export type Steps = Readonly<Record<string, Step>>

const dueStep = (steps: Steps, record: SteppedRecord) =>
  Object.keys(steps).find((name) => String(steps[name]!.node) === record.processNode && (steps[name]!.when?.(record) ?? true))

const phaseRule = modeBy<SteppedRecord>({ drafts: 'pc, told to the initiator' })

/** Older records tell in other fields how far they are. */
const olderPhase = ({ processNode, state }: SteppedRecord) => (Number(processNode || 0) === 0 ? 'start' : state === '1' ? 'handle' : 'over')

/** Whoever holds the record takes the step that is due. Drafts, and steps that the form doesn't know, are for the PC. */
export function stepRule(steps: Steps): ModeRule<SteppedRecord> {
  return (record, opening) => {
    const isOlder = record.dataVersion !== '2'
    const flow = { ...record, flowStatus: isOlder ? olderPhase(record) : record.flowStatus || 'start' }
    // An older record is with its holder whichever list it is opened from.
    const mode = phaseRule(record, { ...opening, flow, pending: opening.pending || isOlder })
    if (mode !== 'handle') return mode
    const due = dueStep(steps, record)
    if (!due && !isOlder) toast('请前往PC端处理', { icon: 'error' })
    return due ?? 'detail'
  }
}

/** The same for declarations, whose `state` says whether they are under way. */
export function declarationRule(steps: Steps, noDepartment = '请前往PC端系统管理-组织管理-工程权限指派项目部'): ModeRule<SteppedRecord> {
  return (record, { pending }) => {
    const { state, processNode, createById, taskHandledById, assignDeptId } = record
    // A record that was returned to its initiator is a draft again.
    const isDraft = state === '0' || processNode === '0'
    if (pending && (!processNode || (isDraft && hasUserId(createById)))) return toPc()
    if (state !== '1' || !pending || !hasUserId(taskHandledById)) return 'detail'
    const due = dueStep(steps, record)
    if (due && steps[due]!.needsDepartment && !assignDeptId) toast(noDepartment)
    return due ?? 'detail'
  }
}

/** Whether the record has a step behind it, so that everybody may read what was entered there. */
export function isBehind(record: SteppedRecord, { node, phase = Infinity }: Step) {
  const { processNode, processPhase, processFlowStatus } = record
  const { dataVersion, flowStatus } = processFlowStatus === undefined ? record : { dataVersion: '2', flowStatus: processFlowStatus }
  const isPast = typeof node === 'number' ? Number(processNode) > node : !['', '0', 'start', node].includes(processNode ?? '')
  // What a phase has brought is approved within the same phase.
  const reached = dataVersion === '2' ? Number(processPhase) + (flowStatus === 'audit' ? 1 : 0) : 0
  return flowStatus === 'over' || isPast || reached > phase
}
