/*
 * Sorts node types into groups, walks a flow by them and maps process and task states to what is
 * displayed. The walk follows `children` along a line and descends into `branchs` at a fork.
 */
import type { FlowNode, NodeType } from '../types'

const isOneOf =
  (...types: NodeType[]) =>
  (node?: FlowNode) =>
    Boolean(node && types.includes(node.type))

export const isPrimaryNode = isOneOf('ROOT', 'APPROVAL', 'CC', 'DELAY', 'TASK', 'TRIGGER')
export const isBranchNode = isOneOf('CONDITIONS', 'CONCURRENTS', 'INCLUSIVES')
export const isBranchSubNode = isOneOf('CONDITION', 'CONCURRENT', 'INCLUSIVE')
export const isEmptyNode = isOneOf('EMPTY')

const isKnown = (node: FlowNode) => [isPrimaryNode, isBranchNode, isBranchSubNode, isEmptyNode].some((test) => test(node))

/** Visits the nodes in the order of the flow. A visitor that returns `true` goes no further on that line. */
export function forEachNode(first: FlowNode | undefined, visit: (node: FlowNode) => unknown) {
  // An unknown type ends its line just as `true` does, so the nodes behind it are not visited. At
  // a fork, `true` also skips the branches, which lets a visitor walk them itself.
  for (let node = first; node && isKnown(node) && visit(node) !== true; node = node.children) {
    // A branch that stops early ends alone; its siblings and the nodes after the fork are still
    // visited.
    if (isBranchNode(node)) node.branchs?.forEach((branch) => forEachNode(branch, visit))
  }
}

type DisplayKind = '' | 'success' | 'info' | 'danger' | 'warning' | 'primary'

const processKinds: Record<string, DisplayKind> = { RUNNING: '', COMPLETE: 'success', PASS: 'success', CANCEL: 'info', REFUSE: 'danger' }
/** How the status of a process is shown. */
export const getProcTag = (status: string) => processKinds[status]

/**
 * A result missing from this table reads as running, even with a finish time.
 */
const taskResults: Record<string, { text: string; kind: DisplayKind }> = {
  agree: { text: '已同意', kind: 'success' },
  refuse: { text: '已拒绝', kind: 'danger' },
  transfer: { text: '已转交', kind: 'primary' },
  recall: { text: '已退回', kind: 'warning' },
}
const cancelled = { text: '已取消', kind: 'info' } as const
const running = { text: '处理中', kind: 'primary' } as const

/** What came of a task. */
export const getTaskResult = ({ result, finishTime }: { result?: string; finishTime?: string }) =>
  taskResults[result ?? ''] ?? (finishTime && !result ? cancelled : running)
