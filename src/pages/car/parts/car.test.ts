/*
 * Checks how a car application is presented: the mode, status and flow that each phase gives, the
 * padding with empty cards, the hours between two times and the distance on the odometer. The
 * mocked app module keeps the real time and calculation helpers, but the user is whoever an id
 * list names as `me`. So a case decides who may act just by the ids that it passes in.
 */
import { expect, test, vi } from 'vitest'
import { flowOf, mileage, modeOf, statusOf, timeChanges, withEmptyCards, type Application, type Return } from './car'

/**
 * `vi.mock` is lifted above the imports, so a plain constant would not exist yet when its factory
 * reads `toast`.
 */
const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('@/app', async () => ({
  toast,
  ...(await import('@/common/time')),
  ...(await import('@/common/cal')),
  hasUserId: (ids = '') => ids.split(',').includes('me'),
}))

/**
 * Without `flowStatus1` this is a draft, whatever its `status`, so cases past the draft have to
 * set it.
 */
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
  [car({ flowStatus1: 'over', flowStatus2: 'start', vehicleReturn: null }), 'detail', '待还车', 'c_2'],
  [car({ flowStatus1: 'over', flowStatus2: 'audit', taskHandledById2: 'me' }), 'handle', '待确认', 'c_2'],
  [car({ flowStatus1: 'over', flowStatus2: 'over', taskHandledById2: 'me' }), 'detail', '已还车', 'c_2'],
  // What was refused or cancelled never had cars to return.
  [car({ flowStatus1: 'over', endMark: '3', taskHandledById: 'me' }), 'detail', '已拒绝', 'c_1'],
  [car({ flowStatus1: 'over', endMark: '2' }), 'detail', '已撤销', 'c_1'],
])('%j', (application, mode, status, formCode) => {
  // An ended application stays in flow `c_1`: `endMark` "3" keeps `isReturning` false, and "over"
  // then rules out handling even for `me`.
  expect([modeOf(application, false), statusOf(application).text, flowOf(application).formCode]).toEqual([mode, status, formCode])
  // Reading only wins over everything, the user's own draft included.
  expect(modeOf(application, true)).toBe('detail')
})

test('there is a card for each car that was asked for, those that are assigned first', () => {
  expect(withEmptyCards(car({ vehicleTotal: 3, vehicleBase: [{ driver: 'a' }] }))).toEqual([{ driver: 'a' }, {}, {}])
})

test.each([
  ['2026-01-01 08:00', '2026-01-01 09:30', '2026-01-01 09:30', 1.5, []],
  // Only the time that was just chosen goes.
  ['2026-01-01 08:00', '2026-01-01 08:00', '', undefined, [['错了']]],
  ['2026-01-01 08:00', undefined, undefined, undefined, []],
])('from %s to %s', (start, end, kept, hours, told) => {
  // The mock is shared, so calls of an earlier case would be counted here too.
  toast.mockClear()
  // The 8 hours are stale on purpose: a case without a valid span must clear them. Equal times
  // give 0 hours, which counts as the wrong way round.
  const car = { start, end, useTime: 8 }
  timeChanges('start', 'end', '错了')('end')(car)
  expect(car).toEqual({ start, end: kept, useTime: hours })
  expect(toast.mock.calls).toEqual(told)
})

test.each([
  [1000, 1200, 200, 200],
  [1200, 1000, -200, '/'],
  [undefined, 1200, '0.0', '/'],
])('an odometer from %s to %s', (departOdometer, returnOdometer, forDriver, forOthers) => {
  const car = { departOdometer, returnOdometer } as Return
  // Going from 1200 to 1000 gives -200, which only the first call shows. A missing reading counts
  // as 0.
  expect([mileage(car, true), mileage(car, false)]).toEqual([forDriver, forOthers])
})
