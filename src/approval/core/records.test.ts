/*
 * Checks the texts and lists made from a record's history: how an entry reads, who can be urged
 * and for which tasks, and how a task's state is named.
 */
import { expect, test } from 'vitest'
import { getTaskResult } from './nodes'
import { outcome, urgeLine } from './records'
import { pendingHandlers, urgedNames, urgeTasks } from './urge'

// While `nextMark` is 1 the entry reads as unhandled, even if a result and an opinion are present.
test.each([
  [{ nextMark: 1, handleResult: '同意', opinion: '好' }, '未处理'],
  [{ nextMark: '0', handleResult: '同意' }, '同意。'],
  [{ handleResult: '同意', opinion: '好' }, '同意。好'],
  [{ opinion: '好' }, '好'],
  [{}, ''],
])('%o reads "%s"', (entry, text) => expect(outcome(entry)).toBe(text))

test('an urge without a text', () => {
  expect(urgeLine({ id: '1', createBy: '周明远', createTime: '2024-05-06 08:05:00' }, 0)).toBe('1、周明远：2024-05-06, ')
})

test('others who keep a record waiting are urged, each for all of their tasks', () => {
  const waiting = (handleById: string, currentTaskId: string) => ({ nextMark: '1', handleById, handleBy: `${handleById}的名字`, currentTaskId })
  // "me" is left out, and so is "c", whose entry has no `nextMark`. "a" stays twice, once per
  // task, yet is named once below.
  const pending = pendingHandlers([waiting('a', 't1'), waiting('me', 't2'), waiting('a', 't3'), waiting('b', 't4'), { handleById: 'c' }], 'me')
  expect(pending.map(({ currentTaskId }) => currentTaskId)).toEqual(['t1', 't3', 't4'])
  expect(urgedNames(pending, ['a', 'stranger'])).toBe('a的名字')
  expect(urgeTasks(pending, ['a', 'stranger'])).toEqual([
    { userId: 'a', taskId: 't1' },
    { userId: 'a', taskId: 't3' },
  ])
})

// A result outranks the finish time; a finish time alone means cancelled.
test.each([
  [{ result: 'recall', finishTime: '2024-05-06' }, '已退回'],
  [{ finishTime: '2024-05-06' }, '已取消'],
  [{}, '处理中'],
])('the task %o is %s', (task, text) => expect(getTaskResult(task).text).toBe(text))
