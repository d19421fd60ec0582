/*
 * Checks for which days the working hours are asked for, and when they are asked for again. The
 * server is a mock that hands out queued answers in the order of the calls. It is shared by the
 * tests and isn't reset, so a test has to queue as many answers as it uses up.
 */
import { ref } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Application } from './application'
import { useWorkingHours } from './useWorkingHours'

/**
 * Mock factories run before the imports, so what they use has to be hoisted with them.
 */
const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/app', async () => ({ ...(await import('@/common/assign')), api: {}, post, store: { user: { personId: '1' } }, toast: vi.fn(), dayjs: vi.fn() }))
vi.mock('@/common/request', () => ({ RequestError: class extends Error {} }))

test('an objection to some days goes when the user comes back to others', async () => {
  const record = ref({ sDate: '2026-12-01', eDate: '2026-12-01' } as Application)
  const hours = useWorkingHours(record, false)
  const choose = async (day: string, rows: object[]) => {
    Object.assign(record.value, { sDate: day, eDate: day })
    post.mockResolvedValueOnce({ data: rows })
    await hours.find(() => true, { eDate: null })
    return hours.message.value
  }
  const group = { attendanceGroupConfigureId: 'a', morningWorkingTime: '8:30:00' }
  expect(await choose('2026-12-01', [group])).toBe('')
  expect(await choose('2026-12-02', [])).toBe('无考勤组,请加入考勤组后再提交！')
  // The objection to the second day has cleared the remembered days, so the first day is looked up
  // again. Otherwise the search would return early and leave the message standing.
  expect(await choose('2026-12-01', [group])).toBe('')
})

test('a leave has the working hours of all its days', async () => {
  // An empty answer will do, as only the request is looked at.
  post.mockResolvedValueOnce({ data: [] })
  await useWorkingHours(ref({ sDate: '2026-12-01', eDate: '2026-12-03' } as Application), false).find(() => true)
  expect(post.mock.lastCall![1]).toMatchObject({ startTime: '2026-12-01T00:00:00.000Z', endTime: '2026-12-03T00:00:00.000Z' })
})

test('a lost answer about a holiday is asked for again when the same day is chosen', async () => {
  const record = ref({ sDate: '2026-12-26', eDate: '2026-12-26' } as Application)
  const hours = useWorkingHours(record, true)
  const groups = { data: [{ holidayRangeType: '0', isLunchBreakCountOvertime: '1', morningWorkingTime: '08:30', workingOvertimeStartTime: '18:00' }] }
  // The first answer gives the hours, the second is the lost one about the holiday. That failure
  // is swallowed, so the search still resolves.
  post.mockResolvedValueOnce(groups).mockRejectedValueOnce(new Error())
  await hours.find(() => true, { eDate: null })
  // Unanswered, the day counts as a working day, with one slot before 08:30 and one from 18:00.
  expect(hours.slots.value.start).toHaveLength(2)
  post.mockResolvedValueOnce(groups).mockResolvedValueOnce({ data: true })
  await hours.find(() => true, { eDate: null })
  expect(hours.slots.value.start).toEqual(['00:00 - 24:00'])
})
