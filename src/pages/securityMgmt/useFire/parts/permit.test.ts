/*
 * Checks how a permit gets its level, how long its work may last, and which phase its problems put
 * it in.
 */
import { expect, test, vi } from 'vitest'
import { phaseOf, takeLevel, timeProblem, type Permit } from './permit'

vi.mock('@/common/records', () => ({}))

// The level is read near the end of the name: in 三级热熔二级动火区 the last five characters but three are
// 二级, so the 三级 at the front doesn't count.
test.each([
  ['高处电焊一级动火区', '01'],
  ['三级热熔二级动火区', '02'],
  ['其他明火作业', ''],
])('%s has level "%s", and its time is asked for anew', (fireType, fireLevelCode) => {
  const permit: Permit = { fireType, fireStartTime: '2024-05-06 08:00', fireEndTime: '2024-05-06 09:00' }
  takeLevel(permit)
  expect(permit).toMatchObject({ fireLevelCode, fireStartTime: '', fireEndTime: '' })
})

// The limit itself is allowed: 24 hours pass for "01", one minute more doesn't.
test.each([
  ['01', '2024-05-06 08:00', '开始时间不能大于等于结束时间'],
  ['01', '2024-05-07 08:00', undefined],
  ['01', '2024-05-07 08:01', '请选择时间间隔一天之内'],
  ['02', '2024-05-09 08:01', '请选择时间间隔三天之内'],
  ['03', '2024-05-13 08:00', undefined],
  ['03', '2024-05-13 08:01', '请选择时间间隔七天之内'],
  ['', '2024-06-13 08:01', undefined],
  ['', '2024-05-05 17:00', '开始时间不能大于等于结束时间'],
])('work of level "%s" from May 6th, 08:00 to %s: %s', (fireLevelCode, fireEndTime, problem) => {
  expect(timeProblem({ fireLevelCode, fireStartTime: '2024-05-06 08:00', fireEndTime })).toBe(problem)
})

test('problems are put right also when the first needn’t be', () => {
  const fireContentList = [{ whetherRectification: '0' }, { whetherRectification: '1', flowStatus: 'reply' }]
  expect(phaseOf({ flowStatus: 'over', whetherRectification: '1', fireContentList })).toBe('reply')
})
