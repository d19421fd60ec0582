/*
 * Tables pin down the total hours of an odd job and what the user may do with it in each state of
 * its two flows. takeTotal writes into the job it is given, so the total is read back from there,
 * while modeOf returns its answer.
 */
import { expect, test, vi } from 'vitest'
import { modeOf, takeTotal, type OddJob } from './oddJob'

// The user is "me" here, and a comma-separated list of ids counts as theirs when "me" is among
// them.
vi.mock('@/common/records', () => ({ hasUserId: (ids = '') => ids.split(',').includes('me') }))

// 9.5 hours are floored to 9 before they are multiplied by 4, which gives 36. Nobody at all gives
// 0, whereas an empty range or an unknown number of people leaves the 7.
test.each([
  ['2024-05-06 08:00', '2024-05-06 17:30', 4, 36],
  ['2024-05-06 08:00:00', '2024-05-07 08:59:59', 1, 24],
  ['2024-05-06 08:00', '2024-05-06 17:30', 0, 0],
  ['', '', 4, 7],
  ['2024-05-06 08:00', '2024-05-06 17:30', undefined, 7],
])('from %s to %s, %s people work %s hours', (planWorkTimeStart, planWorkTimeEnd, workPersonNumber, total) => {
  const job: OddJob = { planWorkTimeStart, planWorkTimeEnd, workPersonNumber, applyTotalWorkTime: 7 }
  takeTotal(job)
  expect(job.applyTotalWorkTime).toBe(total)
})

// A refused application ("3") stays closed to its applicant until the registration has a process
// instance.
test.each<[string, OddJob]>([
  ['edit', { flowStatus: 'start', createById: 'me' }],
  ['detail', { flowStatus: 'start', createById: 'you' }],
  ['handle', { flowStatus: 'audit', createById: 'you', taskHandledById: 'me' }],
  ['edit', { flowStatus: 'over', createById: 'me' }],
  ['detail', { flowStatus: 'over', createById: 'you' }],
  ['detail', { flowStatus: 'over', endStatus: '3', createById: 'me' }],
  ['detail', { flowStatus: 'over', endStatus: '3', registerFlowStatus: 'start', createById: 'me' }],
  ['edit', { flowStatus: 'over', endStatus: '3', registerFlowStatus: 'start', registerProcessInstanceId: '1', createById: 'me' }],
  ['handle', { flowStatus: 'over', registerFlowStatus: 'handle', createById: 'you', taskHandledById: 'you,me' }],
  ['detail', { flowStatus: 'over', registerFlowStatus: 'over', createById: 'me', taskHandledById: 'me' }],
])('"%s" is what the user may do with %o', (mode, job) => {
  expect(modeOf(job, { query: {}, pending: true })).toBe(mode)
  expect(modeOf(job, { query: {}, pending: false })).toBe('detail')
})
