/*
 * Follows a withdrawal through its steps: look up the current task, ask the user, mark the form
 * busy, send. The tests set what the requests and the question answer, then read from the mocks
 * how far it went.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { hintSub } from '@/store/modal'
import { backProcess } from './flow'
import { post, RequestError } from './request'

vi.mock('@/store/modal', () => ({ hintSub: vi.fn() }))
vi.mock('./request', () => ({ post: vi.fn(), RequestError: class extends Error {} }))

const flow = { processInstanceId: 'p', currentUserId: 'u', businessCode: 'leave_apply', businessId: 'b' }
const busy = vi.fn()
const paths = () => vi.mocked(post).mock.calls.map(([path]) => path)

beforeEach(() => {
  busy.mockReset()
  // Any object means yes, whatever goNext says; undefined means no.
  vi.mocked(hintSub).mockResolvedValue({ goNext: false })
  vi.mocked(post)
    .mockReset()
    .mockResolvedValue({ code: 0, data: [{ taskId: 't' }] })
})

test('a withdrawal takes the current task back', async () => {
  expect(await backProcess(flow, busy)).toBe(true)
  const body = { taskId: 't', businessCode: 'leave_apply', businessId: 'b', processInstanceId: 'p', opinion: '撤回' }
  expect(post).toHaveBeenLastCalledWith('/task/getPreOneIncomeNode', body)
  expect(busy.mock.calls).toEqual([[true]])
})

test('without a running task, or when the user says no, nothing is taken back', async () => {
  // This answer serves one call; the second attempt gets the task from beforeEach and so reaches
  // the question.
  vi.mocked(post).mockResolvedValueOnce({ code: 0, data: [] })
  expect(await backProcess(flow, busy)).toBe(false)
  vi.mocked(hintSub).mockResolvedValue(undefined)
  expect(await backProcess(flow, busy)).toBe(false)
  expect(paths()).toEqual(['/task/getCurrentFlowNode', '/task/getCurrentFlowNode'])
  expect(busy).not.toHaveBeenCalled()
})

test('a failed withdrawal ends the busy mark', async () => {
  // The answers are used up in order: the lookup finds its task, then the withdrawal itself fails,
  // after busy was set.
  vi.mocked(post)
    .mockResolvedValueOnce({ code: 0, data: [{ taskId: 't' }] })
    .mockRejectedValueOnce(new RequestError('请求失败'))
  await expect(backProcess(flow, busy)).rejects.toBeInstanceOf(RequestError)
  expect(busy.mock.calls).toEqual([[true], [false]])
})
