import type { FlowNodeRow, NodeType, OperatedFlowEntry } from '../types'

interface ReturnLimits {
  ignore?: readonly NodeType[]
  /** Such as "[root,node_5)"; without any, all nodes are open. */
  ranges?: readonly string[]
}

/** The nodes that a record may be returned to, and what is wrong with the ranges. */
export function returnTargets(rows: readonly FlowNodeRow[], entries: readonly OperatedFlowEntry[], nodeId: string, { ignore = [], ranges = [] }: ReturnLimits) {
  const current = rows.findIndex(({ id }) => id === nodeId)
  const automatic = automaticSteps(entries)
  const candidates = rows
    .slice(0, current < 0 ? undefined : current)
    .filter(({ nodeType, branchType }) => nodeType !== 'CC' && !ignore.includes(nodeType) && branchType !== 'CONCURRENTS')
    .filter(({ id }) => !automatic.has(id))
  if (!ranges.length || !candidates.length) return { targets: candidates, errors: [] }

  const results = ranges.map((range) => rowsWithin(range, candidates))
  const allowed = results.flatMap((result) => (typeof result === 'string' ? [] : result))
  return {
    targets: candidates.filter((row) => allowed.includes(row)),
    errors: results.filter((result) => typeof result === 'string'),
  }
}

/** Nodes that were passed without anybody, the last time that the record came by. */
function automaticSteps(entries: readonly OperatedFlowEntry[]) {
  const automatic = new Set<string>()
  for (const { taskKey, isAuto } of entries) {
    if (taskKey) isAuto ? automatic.add(taskKey) : automatic.delete(taskKey)
  }
  return automatic
}

/** The rows of a range, or what is wrong with it. An end that isn't there leaves out the last row. */
function rowsWithin(range: string, rows: readonly FlowNodeRow[]): FlowNodeRow[] | string {
  if (!/^[[(].*[\])]$/s.test(range)) return '区间格式不正确，缺少左右区间符号！'
  const ids = range.slice(1, -1).split(',')
  if (ids.length !== 2) return '区间格式不正确，缺少逗号！'
  const [start, end] = ids
  if (!start || !end) return '区间格式不正确，缺少左右区间nodeId！'

  const last = rows.length - 1
  const from = start === 'all' ? 0 : rows.findIndex(({ id }) => id === start)
  const to = end === 'all' ? last : rows.findIndex(({ id }, index) => index >= from && id === end)
  if (from < 0) return []
  // From the last row to "all" there is nothing behind the start.
  const endCounts = range.endsWith(']') && !(end === 'all' && start === rows[last]!.id)
  return rows.filter((_, index) => {
    if (index === from && range.startsWith('[')) return true
    if (index === to) return endCounts
    return index > from && index < (to < 0 ? last : to)
  })
}
