import { conditionTester } from '@/approval/core/conditions'
import { runningBranches as taken } from '@/approval/core/preview'
import type { Body } from '../basics'
import type { Flow, FlowNode } from './definitions'

/** What the conditions look at. */
export interface Case {
  flow: Flow
  record: Body
  initiator: { userId: string; deptIds: string[] }
}

/** The branches of a fork that run: as the flow's own definition says, or else as the app's code reads the conditions. */
export function runningBranches(fork: FlowNode, about: Case) {
  const way = about.flow.ways[fork.name]?.(about.record, about.initiator)
  if (way === undefined) return previewedBranches(fork, about)
  return [way].flat().map((name) => fork.branchs!.find((branch) => branch.name === name) ?? noBranch(fork, name))
}

const noBranch = (fork: FlowNode, name: string): never => {
  throw new Error(`${fork.name} has no branch ${name}`)
}

/** The branches that the app shows as running. */
export function previewedBranches(fork: FlowNode, { flow, record, initiator }: Case) {
  const fields = Object.fromEntries(flow.definition.formItems.map(({ id, name }) => [id, name.replace(/\s/g, '')]))
  const { branchHolds } = conditionTester({ record, fields, initiator: { userIds: [initiator.userId], deptIds: initiator.deptIds } })
  return taken(fork, branchHolds) as FlowNode[]
}
