import { expect, test, vi } from 'vitest'
import { flowOf, hoursBetween, isReversed, modeOf, statusOf, withEmptyCards, type Application } from './car'

vi.mock('@/app', async () => ({
  ...(await import('@/common/time')),
  ...(await import('@/common/cal')),
  hasUserId: (ids = '') => ids.split(',').includes('me'),
}))

const car = (fields: Partial<Application>) => ({ status: '1', applyId: 'apply', assignId: 'assign', applyTypeCode: 'c', ...fields }) as Application
const returns = (...driverIds: string[]) => driverIds.map((driverId) => ({ driverId, driver: '', licensePlateNumber: '' }))

test.each([
  [car({ status: '0', createById: 'me' }), 'edit', '待修改', 'c_1'],
  [car({ status: '0', createById: 'you' }), 'detail', '待修改', 'c_1'],
  [car({ flowStatus1: 'audit', taskHandledById: 'you,me' }), 'handle', '待审核', 'c_1'],
  [car({ flowStatus1: 'check', createById: 'me' }), 'detail', '待审核', 'c_1'],
  [car({ flowStatus1: 'handle', taskHandledById: 'me' }), 'handle', '待派车', 'c_1'],
  [car({ flowStatus1: 'over', flowStatus2: 'start', vehicleReturn: returns('you', 'me') }), 'handle', '待还车', 'c_2'],
  [car({ flowStatus1: 'over', flowStatus2: 'start', vehicleReturn: returns('you') }), 'detail', '待还车', 'c_2'],
  [car({ flowStatus1: 'over', flowStatus2: 'audit', taskHandledById2: 'me' }), 'handle', '待确认', 'c_2'],
  [car({ flowStatus1: 'over', flowStatus2: 'over', taskHandledById2: 'me' }), 'detail', '已还车', 'c_2'],
  // What was refused or cancelled never had cars to return.
  [car({ flowStatus1: 'over', endMark: '3', taskHandledById: 'me' }), 'detail', '已拒绝', 'c_1'],
  [car({ flowStatus1: 'over', endMark: '2' }), 'detail', '已撤销', 'c_1'],
])('%j', (application, mode, status, formCode) => {
  expect([modeOf(application, false), statusOf(application).text, flowOf(application).formCode]).toEqual([mode, status, formCode])
  expect(modeOf(application, true)).toBe('detail')
})

test('there is a card for each car that was asked for, those that are assigned first', () => {
  expect(withEmptyCards(car({ vehicleTotal: 3, vehicleBase: [{ driver: 'a' }] }))).toEqual([{ driver: 'a' }, {}, {}])
})

test.each([
  ['2026-01-01 08:00', '2026-01-01 09:30', 1.5, false],
  ['2026-01-01 08:00', '2026-01-01 08:00', undefined, true],
  ['2026-01-01 08:00', undefined, undefined, false],
])('from %s to %s', (start, end, hours, reversed) => {
  expect([hoursBetween(start, end), isReversed(start, end)]).toEqual([hours, reversed])
})
