import { newId, type Body } from '../basics'
import { person } from '../data/people'
import { by, defineFlow, flowOf, isDefined, task } from './definitions'
import { forgetProcesses, handleTask, processesOf, startProcess } from './engine'

type Start = Omit<Parameters<typeof startProcess>[0], 'initiator' | 'params' | 'record'>

const waiting = new Map<Body, Body>()

/** Shows a record in somebody's to-do list before its own flow has begun: it is he who starts that. */
export function awaitFirstStep(record: Body, { flow, ...about }: Start, handler: string) {
  const { name, listedAs = flow.formCode } = flow
  const code = `${listedAs}_first`
  if (!isDefined(code)) defineFlow(code, { name, listedAs, nodes: [task('发起', by.field('handler'), { id: newId() })] })
  const item = { handler }
  waiting.set(record, item)
  startProcess({ ...about, flow: flowOf(code), record: item, initiator: person('李建军') })
}

export const isAwaited = (record: Body) => waiting.has(record)

/** Starts a record's flow, or goes on with it. */
export function takeStep(record: Body, { processParam, ...about }: Start & { processParam: Body }, initiator: Parameters<typeof startProcess>[0]['initiator']) {
  const { processStartParams: params, processHandlerParams, taskId } = processParam
  if (processHandlerParams) return handleTask(processesOf(record).at(-1)!, initiator, processHandlerParams, { taskId })
  startProcess({ ...about, record, initiator, params })
  noteFirstStep(record)
}

/** A record's own flow has begun. */
export function noteFirstStep(record: Body) {
  const item = waiting.get(record)
  if (item) forgetProcesses(item)
  waiting.delete(record)
}
