import { newId, now, type Body } from '../basics'
import { person } from '../data/people'
import { by, defineFlow, flowOf, isDefined, task, type FlowSettings } from './definitions'
import { forgetProcesses, handleTask, processesOf, startProcess } from './engine'

type Start = Omit<Parameters<typeof startProcess>[0], 'initiator' | 'params' | 'record'>

/** The items that stand in to-do lists meanwhile, by the record or the step that they ask for. */
const waiting = new Map<Body | string, Body>()

function ask(what: Body | string, code: string, flow: Pick<FlowSettings, 'name' | 'listedAs'>, about: Omit<Start, 'flow'>, handler: string) {
  if (!isDefined(code)) defineFlow(code, { ...flow, nodes: [task('发起', by.field('handler'), { id: newId() })] })
  const item = { handler }
  waiting.set(what, item)
  startProcess({ ...about, flow: flowOf(code), record: item, initiator: person('李建军') })
}

/** Shows a record in somebody's to-do list before its own flow has begun: it is he who starts that. */
export function awaitFirstStep(record: Body, { flow, ...about }: Start, handler: string) {
  const { name, listedAs = flow.formCode } = flow
  ask(record, `${listedAs}_${flow.formCode}_first`, { name, listedAs }, about, handler)
}

export const isAwaited = (record: Body) => waiting.has(record)

/** Starts a record's flow, or goes on with it. */
export function takeStep(record: Body, { processParam, ...about }: Start & { processParam: Body }, initiator: Parameters<typeof startProcess>[0]['initiator']) {
  const { processStartParams: params, processHandlerParams, taskId } = processParam
  if (processHandlerParams) return handleTask(processesOf(record).at(-1)!, initiator, processHandlerParams, { taskId })
  startProcess({ ...about, record, initiator, params })
  noteFirstStep(record)
}

/** A record's own flow has begun. Who began it from his list finds it there among what he has handled. */
export function noteFirstStep(what: Body | string, record: Body = what) {
  const item = waiting.get(what)
  if (!item) return
  const process = processesOf(record).at(-1)
  const task = processesOf(item)[0]!.tasks.find(({ handler }) => handler.id === process?.initiator.userId)
  if (process && task) process.tasks.push({ ...task, process, doneTime: now() })
  forgetProcesses(item)
  waiting.delete(what)
}

interface Step {
  /** Flow code of the step itself; it is announced with "_pre" behind that. */
  code: string
  name: string
  title: string
  /** The record that all steps belong to. */
  businessId: string
  handler: string
}

/** Shows a step in somebody's to-do list before there is a record of it. */
export const announce = ({ code, name, handler, ...about }: Step) => ask(`${code} ${about.businessId}`, `${code}_pre`, { name }, about, handler)

/** The step has a record that was submitted. */
export const begun = (code: string, businessId: string, record?: Body) => noteFirstStep(`${code} ${businessId}`, record)

/** Who withdraws a step finds it as he wrote it: it is still due. */
export function reopenWithdrawn(record: Body) {
  if (record.endStatus !== '2') return false
  forgetProcesses(record)
  Object.assign(record, { status: 0, flowStatus: 'start', endStatus: '0', processInstanceId: '' })
  return true
}
