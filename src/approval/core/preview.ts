import type { FlowNode, FlowNodeRow } from '../types'
import { conditionTester, type ConditionContext } from './conditions'
import { forEachNode, isBranchNode } from './nodes'
import { nodeRow, type PeopleContext } from './people'

/** The way that a record will take through a process, node by node. */
export function previewProcess(process: FlowNode | undefined, conditions: ConditionContext, people: PeopleContext) {
  const { branchHolds, matched } = conditionTester(conditions)

  function line(first?: FlowNode) {
    const rows: FlowNodeRow[] = []
    forEachNode(first, (node) => {
      if (!isBranchNode(node)) return void rows.push(...nodeRow(node, people))
      rows.push(...forkRows(node), ...line(node.children))
      return true
    })
    return rows
  }

  function forkRows(fork: FlowNode) {
    const running = runningBranches(fork, branchHolds)
    return (fork.branchs ?? []).flatMap((branch) => {
      // Conditions within a branch that doesn't run count as well for the texts that the engine gets.
      const rows = line(branch.children)
      return running.includes(branch) ? rows.map((row) => ({ branchType: fork.type, branchId: fork.id, ...row })) : []
    })
  }

  return { rows: line(process), matched }
}

/** The branches of a fork that are taken. */
export function runningBranches({ type, branchs = [] }: FlowNode, holds: (branch: FlowNode) => boolean) {
  if (type === 'CONCURRENTS') return branchs
  const rest = branchs.filter(({ props }) => !props?.groups?.length)
  const fits = (branch: FlowNode) => !rest.includes(branch) && holds(branch)
  const fitting = type === 'INCLUSIVES' ? branchs.filter(fits) : [branchs.find(fits)].filter((branch) => branch !== undefined)
  return fitting.length ? fitting : rest.slice(0, 1)
}
