import { conditionTester } from '@/approval/core/conditions'
import type { Body } from '../basics'
import type { Flow, FlowNode } from './definitions'

/** What the conditions look at. */
export interface Case {
  flow: Flow
  record: Body
  initiator: { userId: string; deptIds: string[] }
}

/** The branches of a fork that run. */
export function runningBranches({ type, branchs = [] }: FlowNode, { flow, record, initiator }: Case) {
  if (type === 'CONCURRENTS') return branchs
  const fields = Object.fromEntries(flow.definition.formItems.map(({ id, name }) => [id, name.replace(/\s/g, '')]))
  const { branchHolds } = conditionTester({ record, fields, initiator: { userIds: [initiator.userId], deptIds: initiator.deptIds } })
  const fitting = branchs.filter((branch) => branch.props.groups?.length && branchHolds(branch))
  if (!fitting.length) return branchs.filter(({ props }) => !props.groups?.length).slice(0, 1)
  return type === 'CONDITIONS' ? fitting.slice(0, 1) : fitting
}
