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

/** The branches of a fork that run. */
export function runningBranches(fork: FlowNode, { flow, record, initiator }: Case) {
  const fields = Object.fromEntries(flow.definition.formItems.map(({ id, name }) => [id, name.replace(/\s/g, '')]))
  const { branchHolds } = conditionTester({ record, fields, initiator: { userIds: [initiator.userId], deptIds: initiator.deptIds } })
  return taken(fork, branchHolds) as FlowNode[]
}
