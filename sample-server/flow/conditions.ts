import { ids, type Body } from '../basics'
import type { Condition, Flow, FlowNode, Group } from './definitions'

/** What the conditions look at. */
export interface Case {
  flow: Flow
  record: Body
  initiator: { userId: string; deptIds: string[] }
}

/** The branches of a fork that run. */
export function runningBranches({ type, branchs = [] }: FlowNode, about: Case) {
  if (type === 'CONCURRENTS') return branchs
  const fits = ({ props: { groups = [], groupsType } }: FlowNode) =>
    groups.length > 0 && combine(groupsType, groups, (group) => holds(group, about))
  const rest = branchs.filter(({ props }) => !props.groups?.length).slice(0, 1)
  const fitting = type === 'CONDITIONS' ? branchs.filter(fits).slice(0, 1) : branchs.filter(fits)
  return fitting.length ? fitting : rest
}

const combine = <T>(how: string | undefined, parts: T[], test: (part: T) => boolean) =>
  how === 'OR' ? parts.some(test) : how === 'AND' && parts.every(test)

const holds = ({ groupType, conditions }: Group, about: Case) =>
  combine(groupType, conditions, (condition) => fulfils(condition, about))

function fulfils({ id, valueType, compare, value, valueSource }: Condition, { flow, record, initiator }: Case) {
  const operands: unknown[] = Array.isArray(value) ? value : value.split(',')
  const field = (item: unknown) => record[flow.definition.formItems.find((each) => each.id === item)?.name.replace(/\s/g, '') ?? '']
  switch (valueType) {
    case 'Number': {
      const right = valueSource === '1' ? field(operands[0]) : operands[0]
      return compareNumbers(toNumber(field(id)), compare, toNumber(right), operands)
    }
    case 'String': {
      const wanted = compare === 'IN' ? operands : compare === '=' ? operands.slice(0, 1) : []
      return ids(field(id) || '').some((each) => wanted.map(String).includes(each))
    }
    case 'User':
      return (operands as { type: string; id: string }[]).some((each) =>
        each.type === 'user' ? each.id === initiator.userId : initiator.deptIds.includes(each.id),
      )
  }
}

/** Not a number when there is nothing: an empty field is not 0. */
const toNumber = (value: unknown) => (value === '' || value === null || value === undefined ? NaN : Number(value))

function compareNumbers(left: number, compare: string, right: number, operands: unknown[]) {
  if (Number.isNaN(left) || (compare !== 'IN' && Number.isNaN(right))) return false
  const [first = NaN, second = NaN] = operands.map(toNumber)
  switch (compare) {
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
