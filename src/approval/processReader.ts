import { asksForDepartment, type ConditionContext } from './core/conditions'
import { applyChoices, named, startedBy, type PeopleContext } from './core/people'
import { previewProcess } from './core/preview'
import { fieldOf, listOf } from './core/values'
import type { Ports } from './ports'
import type {
  FlowDefinition,
  FlowNode,
  FlowNodeRow,
  FlowRecord,
  InitiatorOverrides,
  NodeUserChoice,
  OperatedFlowEntry,
  OperationPerm,
  PanelInputs,
  Person,
} from './types'

/** A flow, and its instance once it has started. */
export interface ProcessKey {
  formCode: string
  instanceId?: string
  /** Where it waits for the user. */
  nodeId?: string
}

export interface Process extends ProcessKey {
  definition: FlowDefinition
  /** The way that the record took when the process was read. */
  rows: FlowNodeRow[]
  /** What the node lets the user do; `null` when that can't be told. */
  permissions?: OperationPerm | null
  choices: NodeUserChoice[]
  conditions: Omit<ConditionContext, 'record'>
  people: PeopleContext
}

/** The rows of the way that the record takes, and its texts that met a condition. */
export function evaluate({ definition, conditions, people, choices, formCode, nodeId }: Omit<Process, 'rows'>, record: FlowRecord) {
  const { rows, matched } = previewProcess(definition.process, { ...conditions, record }, people)
  return { rows: applyChoices(rows, choices, nodeId).map((row) => ({ ...row, formCode })), matched }
}

/** Reads processes for a panel. */
export function processReader(inputs: PanelInputs, { api, user }: Ports) {
  const isOwn = () => ['add', 'edit'].includes(inputs.type ?? 'add')

  async function peopleWithDepartments(ids: unknown): Promise<Person[]> {
    const userIds = listOf(ids)
    return userIds.length ? api.departments(userIds).catch(() => []) : []
  }

  /** Who a process is shown to come from. */
  async function shownInitiator({ formCode, instanceId }: ProcessKey, steps: Promise<OperatedFlowEntry[]>, overrides: InitiatorOverrides = {}) {
    if (instanceId) return startedBy(await steps, formCode)
    if (isOwn()) return user()
    const { id, prop = 'createById' } = overrides[formCode] ?? {}
    return named(await peopleWithDepartments(id || inputs.query?.[prop]))
  }

  /** Whom the conditions take for the initiator. */
  async function initiator(process?: FlowNode) {
    if (isOwn()) {
      const { userId = '', deptIds } = user()
      return { userIds: [userId], deptIds }
    }
    const userIds = listOf(inputs.query?.[inputs.createByIdProp ?? 'createById'])
    const people = asksForDepartment(process) ? await peopleWithDepartments(userIds) : []
    return { userIds, deptIds: people.flatMap(({ deptId }) => listOf(deptId)) }
  }

  /**
   * Reads a process. Requests go out together, since each answer takes long on a slow
   * network; only the initiator's departments have to wait for one.
   */
  async function read(key: ProcessKey, steps: Promise<OperatedFlowEntry[]>, overrides?: InitiatorOverrides): Promise<Process> {
    const { formCode, instanceId, nodeId } = key
    const asked = api.definition(formCode, instanceId).then((definition) => {
      if (!definition.process) throw new Error('The server knows no such flow')
      return definition
    })
    const [definition, starter, shown, permissions, choices] = await Promise.all([
      asked,
      asked.then(({ process }) => initiator(process)),
      shownInitiator(key, steps, overrides),
      instanceId && nodeId ? api.permissions(instanceId, nodeId).catch(() => null) : undefined,
      instanceId ? api.choices(instanceId) : [],
    ])
    const fields = Object.fromEntries((definition.formItems ?? []).map((item) => [item.id, fieldOf(item)]))
    const process = {
      ...key,
      definition,
      permissions,
      choices,
      conditions: { fields, initiator: starter },
      people: { initiator: shown, nodeId: instanceId ? nodeId : 'root' },
    }
    return { ...process, rows: evaluate(process, inputs.query ?? {}).rows }
  }

  /** Reads processes side by side, and beside their steps. One that can't be read, or has no sense, is missing. */
  const readAll = (keys: ProcessKey[], steps: Promise<OperatedFlowEntry[]>, overrides = inputs.noInstanceIdCreateByIdShow) =>
    Promise.all(keys.map((key) => read(key, steps, overrides).catch((error) => void console.warn(key.formCode, error))))

  return { readAll }
}
