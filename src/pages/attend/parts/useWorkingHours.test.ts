import { ref } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Application } from './application'
import { useWorkingHours } from './useWorkingHours'

const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/app', () => ({ api: {}, post, store: { user: { personId: '1' } }, toast: vi.fn(), dayjs: vi.fn() }))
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
  expect(await choose('2026-12-01', [group])).toBe('')
})
