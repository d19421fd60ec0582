import type { Condition, ConditionGroup, FlowNode, FlowRecord } from '../types'
import { forEachNode } from './nodes'
import { listOf } from './values'

export interface ConditionContext {
  record: FlowRecord
  /** The record's field of each form item. */
  fields: Record<string, string>
  /** Who starts the process, and all departments that they belong to. */
  initiator: { userIds: string[]; deptIds: string[] }
}

/** An empty value is no number, although the language makes it 0. */
const toNumber = (value: unknown) => {
  const text = String(value ?? '').trim()
  return text ? Number(text) : NaN
}

const operandsOf = ({ value }: Condition): unknown[] => (Array.isArray(value) ? value : String(value ?? '').split(','))

/**
 * Tests branch conditions against a record. The texts that met one are kept by form item:
 * the flow engine gets them in place of the field's value.
 */
export function conditionTester({ record, fields, initiator }: ConditionContext) {
  const matched: Record<string, string[]> = {}
  const valueOf = (itemId: unknown) => record[fields[String(itemId)] ?? '']

  function numberHolds(condition: Condition) {
    const operands = operandsOf(condition)
    const [first = NaN, second = NaN] = operands.map(toNumber)
    const left = toNumber(valueOf(condition.id))
    const right = condition.valueSource === '1' ? toNumber(valueOf(operands[0])) : first
    switch (condition.compare) {
      case '>':
        return left > right
      case '<':
        return left < right
      case '=':
        return left === right
      case '>=':
        return left >= right
      case '<=':
        return left <= right
      case 'B':
        return first < left && left < second
      case 'AB':
        return first <= left && left < second
      case 'BA':
        return first < left && left <= second
      case 'ABA':
        return first <= left && left <= second
      case 'IN':
        return operands.map(String).includes(String(left))
      default:
        return false
    }
  }

  function stringHolds(condition: Condition) {
    const { id, compare } = condition
    const operands = operandsOf(condition)
      .map(String)
      .slice(0, compare === 'IN' ? undefined : compare === '=' ? 1 : 0)
    const match = listOf(valueOf(id)).find((text) => operands.includes(text))
    if (match === undefined) return false
    const earlier = matched[id] ?? []
    if (!earlier.includes(match)) matched[id] = [...earlier, match]
    return true
  }

  const userHolds = ({ value }: Condition) =>
    Array.isArray(value) && value.some(({ type, id }) => (type === 'user' ? initiator.userIds : initiator.deptIds).includes(id))

  function holds(condition: Condition) {
    switch (condition.valueType) {
      case 'Number':
        return numberHolds(condition)
      case 'String':
        return stringHolds(condition)
      case 'User':
        return userHolds(condition)
      default:
        return false
    }
  }

  function groupHolds({ groupType, conditions }: ConditionGroup) {
    if (groupType === 'OR') return conditions.some(holds)
    // Each condition is tested, for the sake of its texts. A group without a type goes by its last one.
    const results = conditions.map(holds)
    return groupType === 'AND' ? !results.includes(false) : results.at(-1) === true
  }

  /** Whether a branch is taken. */
  function branchHolds({ props: { groups = [], groupsType } = {} }: FlowNode) {
    return groupsType === 'OR' ? groups.some(groupHolds) : groupsType === 'AND' && groups.every(groupHolds)
  }

  return { branchHolds, matched }
}

/** Whether a branch depends on the initiator's department. */
export function asksForDepartment(process?: FlowNode) {
  let asks = false
  forEachNode(process, ({ props }) => {
    const conditions = props?.groups?.flatMap((group) => group.conditions) ?? []
    asks ||= conditions.some(({ valueType, value }) => valueType === 'User' && Array.isArray(value) && value.some(({ type }) => type !== 'user'))
  })
  return asks
}
