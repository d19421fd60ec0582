/*
 * Checks at which hours the periods change and which reason keeps work from starting, without a
 * page or a server.
 */
import { expect, test } from 'vitest'
import { periodAt, periods, startProblem, type OpenStarts } from './periods'

// The hours on both sides of each change: 0 and 1, 11 and 12, 17 and 18.
test.each([
  [0, '晚上'],
  [1, '上午'],
  [11, '上午'],
  [12, '下午'],
  [17, '下午'],
  [18, '晚上'],
  [23, '晚上'],
])('%i o’clock is %s', (hour, name) => {
  expect(periodAt(hour).name).toBe(name)
})

const [morning, afternoon] = periods
test.each<[string, OpenStarts, string | undefined]>([
  ['before the server has answered', {}, undefined],
  ['with nothing open', { isSignMorningWork: '0', isSignAfternoonWork: '0', isSignEveningWork: '0' }, undefined],
  ['with the morning open', { isSignMorningWork: '1' }, '已打过上午开始派工卡,请先打上午结束派工卡,再进行本次派工'],
  ['with the night open, as a number', { isSignEveningWork: 1 }, '已打过晚上开始派工卡,请先打晚上结束派工卡,再进行本次派工'],
])('the afternoon’s work starts %s', (_, openStarts, problem) => {
  // `undefined` means that work may start.
  expect(startProblem(afternoon, afternoon, openStarts)).toBe(problem)
})
test('no other period starts', () => {
  // The morning is open as well, but the wrong period is the reason that is told.
  expect(startProblem(afternoon, morning, { isSignMorningWork: '1' })).toBe('上午无法打下午开始派工卡')
})
