/*
 * Takes car applications through two flows in turn, one to approve the trip and dispatch cars and
 * one to confirm their return. Both work on the same record, and `assignId`, set when the first
 * flow is approved, tells `changed` which of the two it is hearing from. The return flow starts
 * once the last car has a return time. The `rows` array is shared by the record handlers and
 * `find`, through which the other endpoints reach a record.
 */
import * as api from '@/api'
import dayjs from 'dayjs'
import { approval, area, by, defineFlow, newId, person, records, Refusal, sent, task, workday, type Body, type Handler } from '../kit'
import { flowOf } from '../flow/definitions'
import { handleTask, processesOf, startProcess } from '../flow/engine'
import { awaitFirstStep, noteFirstStep } from '../flow/firstStep'

const pool = [
  ['浙A·61T28', '别克 GL8', 7, '总部地下车库', '华司机'],
  ['浙A·9K305', '大众帕萨特', 5, '总部地下车库', ''],
  ['浙A·D7716', '江铃全顺', 15, '云湖花园一期项目部', ''],
  ['浙A·23F90', '比亚迪汉', 5, '总部地面停车场', ''],
].map(([licensePlateNumber, vehicleModels, seating, vehicleStorage, driver], index) => ({
  vehicleId: `vehicle-${index}`,
  licensePlateNumber,
  vehicleModels,
  seating,
  gearboxType: '自动挡',
  vehicleStorage,
  surplusMileage: 420 + 60 * index,
  driverId: driver ? person(String(driver)).userId : '',
}))

for (const [kind, name] of [
  ['01', '项目用车'],
  ['02', '集团用车'],
] as const) {
  // Suffix `_1` is the application and `_2` the return. Later code rebuilds these names from a
  // record's `applyTypeCode`, so the two have to agree.
  defineFlow(`vehicle_apply_${kind}_1`, {
    name,
    nodes: [approval('用车审批', by.people('周明远')), task('派车', by.people('周明远'))],
  })
  defineFlow(`vehicle_apply_${kind}_2`, { name: `${name}还车`, nodes: [approval('确认还车', by.people('周明远'))] })
}

/**
 * `distance` counts workdays from today, below zero for the past. `useTime` keeps fractions of an
 * hour because the last argument of `diff` is true: 13:30 to 17:00 gives 3.5.
 */
const application = (destination: string, vehicleUser: string, remark: string, distance: number, from: string, to: string, more: object = {}) => ({
  applyTypeCode: 'vehicle_apply_01',
  applyType: '项目用车',
  startTime: `${workday(distance)} ${from}:00`,
  endTime: `${workday(distance)} ${to}:00`,
  useTime: dayjs(`2000-01-01 ${to}`).diff(`2000-01-01 ${from}`, 'hour', true),
  placeDeparture: '集团总部',
  destination,
  vehicleTotal: 1,
  vehicleUser,
  vehicleUserId: person(vehicleUser).userId,
  passengers: 3,
  remark,
  ...more,
})

/** The record is in one flow at a time; what the flow says of it belongs to that one. */
function changed(record: Body) {
  // Has to be read before `assignId` is set further down, or the end of the application would be
  // written to `flowStatus2`.
  const isReturn = Boolean(record.assignId)
  record[isReturn ? 'flowStatus2' : 'flowStatus1'] = record.flowStatus
  record[isReturn ? 'taskHandledById2' : 'taskHandledById'] = record.taskHandledById
  if (isReturn || record.flowStatus !== 'over') return
  // Without approval no `assignId` is given, so no return begins.
  if (record.endStatus !== '1') return void (record.endMark = record.endStatus)
  // Approved and dispatched: the drivers have the cars now.
  record.assignId = newId()
  record.flowStatus2 = 'start'
  // Emptied so that `detail` leaves out the finished application's process data while the return
  // waits for its drivers.
  record.processInstanceId = ''
  record.vehicleReturn = record.vehicleBase.map(({ licensePlateNumber, driver, driverId }: Body) => ({ licensePlateNumber, driver, driverId, files: [] }))
  for (const car of record.vehicleReturn)
    awaitFirstStep(car, { flow: flowOf(`${record.applyTypeCode}_2`), title: `${car.licensePlateNumber}还车`, businessId: record.assignId }, car.driverId)
}

const out = { ...pool[3]!, driver: '李建军', driverId: person('李建军').userId }
const rows: Body[] = [
  application('云湖花园一期', '李建军', '接监理单位到现场验收', 1, '13:30', '17:00'),
  sent(application('科技产业园', '李建军', '参观样板工地', 2, '08:00', '17:30'), '李建军'),
  sent(application('人民医院扩建', '赵铁柱', '现场协调', 1, '08:30', '12:00'), '李建军', 1),
  // Out, until its driver has returned it.
  sent(application('市质监站', '李建军', '送检钢筋试件', -1, '14:00', '16:30', { vehicleBase: [out], createTime: `${workday(-2)} 10:20:00` }), '李建军', 2),
]
const types = records({
  list: api.getAppCarList,
  detail: api.getCarDetail,
  save: api.addOrEditCar,
  remove: api.vehicleApply_remove,
  id: 'applyId',
  flowCode: ({ applyTypeCode }) => `${applyTypeCode}_1`,
  title: ({ createBy, destination }) => `${createBy}申请用车去${destination}`,
  filter: () => true,
  changed,
  rows,
})

const find = (id: string) => {
  // An application not yet dispatched has no `assignId`, so without the test of `id` a missing id
  // would match it.
  const found = rows.find(({ applyId, assignId }) => id && (applyId === id || assignId === id))
  if (!found) throw new Refusal('用车申请不存在')
  return found
}

const detail: Handler = ({ businessId }, call) => {
  const { applyId, processInstanceId } = find(businessId)
  // Each of the two flows has a phase of its own, and none has this name.
  const { flowStatus: _, ...record } = types[api.getCarDetail]!({ applyId }, call) as Body
  // The return has no process before a driver has submitted one.
  return processInstanceId ? record : { ...record, processParam: {} }
}

export default area(types, {
  [api.getCarDetail]: detail,
  [api.getVehicleList]: () => pool,
  [api.assignVehicle]: ({ applyId, vehicles, processParam }, { user }) => {
    const record = find(applyId)
    // Stored before the task is handled, because `changed` builds the return list from
    // `vehicleBase` when the flow ends. An empty list leaves earlier cars in place.
    if (vehicles.length) record.vehicleBase = vehicles
    handleTask(processesOf(record).at(-1)!, user, processParam.processHandlerParams, { taskId: processParam.taskId })
    return applyId
  },
  [api.returnVehicle]: ({ applyId, vehicleReturnInfo, processParam }, { user }) => {
    const record = find(applyId)
    const { processStartParams: params, processHandlerParams } = processParam
    if (processHandlerParams) handleTask(processesOf(record).at(-1)!, user, processHandlerParams, { taskId: processParam.taskId })
    const returned = new Map<string, Body>(vehicleReturnInfo.map((each: Body) => [each.licensePlateNumber, each]))
    // Keeps the car objects that `awaitFirstStep` was given, since the next line puts the sent
    // ones in their place.
    const out = record.vehicleReturn
    record.vehicleReturn = record.vehicleReturn.map((each: Body) => returned.get(each.licensePlateNumber) ?? each)
    // Handling a task of a running return stops here; the rest is for drivers handing in their
    // cars.
    if (processHandlerParams) return applyId
    // The last driver's return goes on to be confirmed.
    if (record.vehicleReturn.every(({ returnTime }: Body) => returnTime)) {
      const flow = flowOf(`${record.applyTypeCode}_2`)
      startProcess({ flow, title: `${record.createBy}的用车已还`, businessId: record.assignId, record, initiator: user, params, changed })
    }
    // With two cars and one handed in, no return process starts yet, and just that car's step is
    // noted.
    for (const car of out) if (returned.has(car.licensePlateNumber)) noteFirstStep(car, record)
    return applyId
  },
})
