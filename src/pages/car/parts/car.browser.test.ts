/*
 * Follows a car application through dispatch, return and confirmation in the browser, with the
 * users taking turns on one test server. The helper open finds an application by its phase and
 * opens the form that belongs to it, so a step works only once the step before has brought that
 * phase about. Other tests cover the ends without a car, refusal and passing on, and a submit
 * whose answer was lost.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { addOrEditCar, assignVehicle, getAppCarList, getCarDetail, returnVehicle } from '@/api'
import { post } from '@/common/request'
import {
  agree,
  answerWith,
  button,
  enter,
  formClosed,
  freshServer,
  passOn,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
} from '../../../../tests/screen'
import { flowOf, type Application } from './car'

// The tests look for applications by phase, so one that was moved on in an earlier test must not
// be left over.
beforeEach(freshServer)

/**
 * The list is read as the user signed in at the time, so signIn comes first. At least one
 * application has to match all given fields; the first one is taken.
 */
async function open(phase: Partial<Application>) {
  const { data } = await post<Application[]>(getAppCarList, { noPage: true })
  const car = data.find((each) => Object.entries(phase).every(([field, value]) => each[field as keyof Application] === value))!
  const { formCode: businessCode, businessId: id } = flowOf(car)
  showPage('/pages/car/add', { id, type: 'handle', businessCode })
}

test('a dispatched car is returned by its driver, and the return confirmed', async () => {
  // Whoever waits for a car sees no empty cards.
  await signIn('engineer')
  await open({ flowStatus1: 'handle' })
  await expect.element(page.getByText('现场协调')).toBeVisible()
  // This looks once and doesn't wait, so it means something only after the line above has seen the
  // form loaded.
  expect(page.getByText('派车信息').elements()).toHaveLength(0)

  await signIn('manager')
  await open({ flowStatus1: 'handle' })
  await userEvent.click(page.getByRole('button', { name: '号牌号码' }))
  await userEvent.click(page.getByText('浙A·61T28'))
  await userEvent.click(button('确认'))
  await userEvent.click(page.getByRole('button', { name: '驾驶员' }))
  // The car's own driver stands first.
  await userEvent.click(page.getByText('专职驾驶员'))
  await userEvent.click(button('确认'))
  await takeStep('提交')
  await formClosed()
  const [dispatch] = await requestsOf<{ vehicles: object[] }>(assignVehicle)
  // Exactly one vehicle may be sent, with the driver chosen for it.
  expect(dispatch!.vehicles).toEqual([expect.objectContaining({ licensePlateNumber: '浙A·61T28', driver: '华司机' })])

  // Another driver has a car of the same application.
  const { data: cars } = await post<Application[]>(getAppCarList, { noPage: true })
  const { assignId: businessId } = cars.find(({ flowStatus2 }) => flowStatus2 === 'start')!
  const { data: dispatched } = await post<Application>(getCarDetail, { businessId })
  // The other driver is put first, so a form that simply took the first entry would send the wrong
  // one.
  const vehicleReturn = [{ driver: '郝铁筋', driverId: 'other' }, ...dispatched.vehicleReturn!]
  // Set up only after the real detail has been read, because that read would otherwise use up the
  // prepared answer.
  await answerWith(getCarDetail, { answer: { data: { ...dispatched, vehicleReturn } } })
  await signIn('华司机')
  await open({ flowStatus2: 'start' })
  const values = { 出车里程表数: '1000', 还车里程表数: '1200', 剩余续航里程: '300', '加油费(元)': '0', '路桥费(元)': '12.25', '停车费(元)': '7.5' }
  for (const [label, value] of Object.entries(values)) await userEvent.fill(page.getByLabelText(label, { exact: true }), value)
  // The distance is worked out from the two readings: 1200 - 1000 = 200.
  await expect.element(page.getByText('200', { exact: true })).toBeVisible()
  await userEvent.click(page.getByRole('button', { name: '出车时间' }))
  await userEvent.click(button('确定'))
  await userEvent.click(page.getByRole('button', { name: '还车时间' }))
  // The wheels start at half past eight or at noon.
  await userEvent.click(page.getByText(new Date().getHours() < 12 ? '09时' : '13时').last())
  await userEvent.click(button('确定'))
  await submit()
  await formClosed()
  const [sent] = await requestsOf<{ vehicleReturnInfo: object[] }>(returnVehicle)
  // Of the two drivers in the form only his own entry is sent. The readings typed as text arrive
  // as numbers, and the time ends in whole minutes.
  expect(sent?.vehicleReturnInfo).toEqual([
    expect.objectContaining({
      driver: '华司机',
      useTime: expect.any(Number),
      departOdometer: 1000,
      tollCharge: 12.25,
      departTime: expect.stringMatching(/ \d\d:\d\d:00$/),
    }),
  ])

  await signIn('manager')
  await open({ flowStatus2: 'audit' })
  // Sending it back puts the return into the phase "start" again, where the driver can open and
  // correct it.
  await sendBack('请核对里程')
  await signIn('华司机')
  await open({ flowStatus2: 'start' })
  // Only this reading changes; the other values must have been kept, or the submit would not go
  // through.
  await enter('还车里程表数', '1150')
  await submit()
  await formClosed()

  await signIn('manager')
  await open({ flowStatus2: 'audit' })
  await expect.element(page.getByText('1150', { exact: true })).toBeVisible()
  await takeStep('同意')
  await formClosed()
  const { data } = await post<Application[]>(getAppCarList, { noPage: true })
  expect(data.some(({ flowStatus2 }) => flowStatus2 === 'over')).toBe(true)
})

test('a refused application has no cars', async () => {
  await signIn('manager')
  await open({ flowStatus1: 'handle' })
  await userEvent.click(page.getByRole('button', { name: '号牌号码' }))
  await userEvent.click(page.getByText('浙A·61T28'))
  await userEvent.click(button('确认'))
  // A car has been chosen by now, yet the refusal must not take it along.
  await takeStep('拒绝')
  expect(await requestsOf(assignVehicle)).toMatchObject([{ auditStatus: '-1', vehicles: [] }])
})

test('a dispatcher who passes an application on has assigned no cars, not even a blank one', async () => {
  await signIn('manager')
  await open({ flowStatus1: 'handle' })
  await passOn('何安平', '今天由他派车')
  // No car was chosen here, so the untouched card of the form has to be left out of the request.
  expect(await requestsOf(assignVehicle)).toMatchObject([{ auditStatus: '2', vehicles: [] }])
})

test('an application whose submit arrived without an answer is not sent again, but shown as it is by now', async () => {
  await signIn('engineer')
  const { data } = await post<Application[]>(getAppCarList, { noPage: true })
  // An existing application lends its values, so the draft is complete enough to be submitted
  // straight from the form.
  const { applyTypeCode, startTime, endTime, placeDeparture, destination, vehicleTotal, vehicleUser, vehicleUserId, passengers } = data[0]!
  const draft = { applyTypeCode, startTime, endTime, placeDeparture, destination, vehicleTotal, vehicleUser, vehicleUserId, passengers, remark: '接人' }
  const { data: id } = await post<string>(addOrEditCar, { ...draft, status: 0 })
  showPage('/pages/car/add', { id, type: 'handle' })
  // The server receives this submit and acts on it; only the answer gets lost.
  await answerWith(addOrEditCar, { answer: 'unheard' })
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('记录已提交，请到列表查看')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  // The two requests are the draft saved above and the first submit. The second press found the
  // record already submitted and sent nothing.
  expect(await requestsOf(addOrEditCar)).toHaveLength(2)
})
