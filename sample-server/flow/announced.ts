import type { Body } from '../basics'
import { person } from '../data/people'
import { by, defineFlow, flowOf, isDefined, task } from './definitions'
import { forgetProcesses, startProcess } from './engine'

interface Step {
  /** Flow code of the step itself; it is announced with "_pre" behind that. */
  code: string
  name: string
  title: string
  /** The record that all steps belong to. */
  businessId: string
  handler: string
}

const waiting = new Map<string, Body>()

/** Shows a step in somebody's to-do list before there is a record of it. */
export function announce({ code, name, title, businessId, handler }: Step) {
  const announced = `${code}_pre`
  if (!isDefined(announced)) defineFlow(announced, { name, nodes: [task('登记', by.field('handler'))] })
  const record = { handler }
  waiting.set(`${code} ${businessId}`, record)
  startProcess({ flow: flowOf(announced), title, businessId, record, initiator: person('李建军') })
}

/** The step has a record that was submitted. */
export function begun(code: string, businessId: string) {
  const record = waiting.get(`${code} ${businessId}`)
  if (record) forgetProcesses(record)
}
