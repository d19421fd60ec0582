import { expect, test } from 'vitest'
import { problemsIn, waitingFor } from './steps'

const nothing = { shown: false, recorded: false }
const read = { shown: true, recorded: false }
const recorded = { shown: true, recorded: true }

test.each([
  // Where the record stands, then what the one whose turn it is and others see of the problems, and what they would of a check
  // whose planner records them already.
  ['', '待提交', nothing, nothing, recorded],
  ['start', '待提交', nothing, nothing, recorded],
  ['submit', '待验收', read, nothing, read],
  ['disclosure', '待验收', read, nothing, read],
  ['handle', '待验收', recorded, nothing, recorded],
  ['audit', '待审核', read, read, read],
  ['audit_safetySupervisor', '待审核', read, read, read],
  ['approval_manager', '待审批', read, read, read],
  ['over', undefined, read, read, read],
])('at "%s" a record waits for %s', (flowStatus, text, own, others, fromStart) => {
  expect(waitingFor(flowStatus)?.text).toBe(text)
  expect(problemsIn(flowStatus, 'handle')).toEqual(own)
  expect(problemsIn(flowStatus, 'detail')).toEqual(others)
  expect(problemsIn(flowStatus, 'edit', true)).toEqual(fromStart)
  expect(problemsIn(flowStatus, 'detail', true)).toEqual(others)
})
