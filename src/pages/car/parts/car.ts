import { cal, dayjs, fun_date, hasUserId, toast, type FileRecord, type FlowFields, type Mode } from '@/app'

/** A car of the pool, as it is assigned to an application. */
interface Car {
  licensePlateNumber?: string
  vehicleModels?: string
  seating?: string
  gearboxType?: string
  vehicleStorage?: string
  surplusMileage?: string | number
  vehicleId?: string
  /** Ids of the car's own drivers. */
  fixedDriverId?: string
}
export interface Dispatch extends Car {
  driver?: string
  driverId?: string
}
export interface PoolCar extends Omit<Car, 'fixedDriverId'> {
  driverId?: string
}

export interface Return {
  licensePlateNumber: string
  driver: string
  driverId: string
  departTime?: string
  returnTime?: string
  useTime?: number
  departOdometer?: number
  returnOdometer?: number
  surplusMileage?: number
  fuelCost?: number
  cardBalance?: number
  tollCharge?: number
  parkingCharge?: number
  files?: FileRecord[]
}

/** An application goes through two flows in turn: its approval with the dispatch, and the return of the cars. */
export interface Application extends FlowFields {
  applyId: string
  assignId: string
  applyTypeCode: string
  applyType: string
  startTime: string
  endTime: string
  useTime?: number
  placeDeparture: string
  destination: string
  vehicleTotal: number
  vehicleUser: string
  vehicleUserId: string
  passengers: number
  remark: string
  status: string | number
  flowStatus1?: string
  flowStatus2?: string
  /** "2" cancelled, "3" refused. */
  endMark?: string
  taskHandledById2?: string
  createBy: string
  createTime: string
  vehicleBase: Dispatch[]
  /** No returns before the cars are out. */
  vehicleReturn: Return[] | null
}

export const kinds = [
  { value: 'vehicle_apply_01', label: '项目用车' },
  { value: 'vehicle_apply_02', label: '集团用车' },
]

type Phases = Pick<Application, 'flowStatus1' | 'flowStatus2' | 'endMark'>
export const isDraft = ({ status, flowStatus1 }: Application) => !Number(status) || !flowStatus1 || flowStatus1 === 'start'
/** The cars are out: what ended without them never gets there. */
export const isReturning = ({ flowStatus1, endMark }: Phases) => flowStatus1 === 'over' && !['2', '3'].includes(endMark ?? '')
export const isDispatching = ({ flowStatus1 }: Phases) => flowStatus1 === 'handle'

/** The flow that an application is in, and the id that the flow knows it by. */
export const flowOf = (car: Application) => ({
  formCode: car.applyTypeCode && `${car.applyTypeCode}_${isReturning(car) ? 2 : 1}`,
  businessId: isReturning(car) ? car.assignId : car.applyId,
})

export function modeOf(car: Application, readsOnly: boolean): Mode {
  if (readsOnly) return 'detail'
  // An old application may lack its status, and go on in its flow all the same.
  if (isDraft(car) && hasUserId(car.createById)) return 'edit'
  const handles = !isReturning(car)
    ? !['', 'start', 'over'].includes(car.flowStatus1 ?? '') && hasUserId(car.taskHandledById)
    : car.flowStatus2 === 'start'
      ? ownReturns(car).length > 0
      : car.flowStatus2 !== 'over' && hasUserId(car.taskHandledById2)
  return handles ? 'handle' : 'detail'
}

export const ownReturns = ({ vehicleReturn }: Application) => (vehicleReturn ?? []).filter(({ driverId }) => hasUserId(driverId))

/** A card for each car that was asked for. */
export function withEmptyCards({ vehicleBase, vehicleTotal }: Application): Dispatch[] {
  const cars = vehicleBase ?? []
  return [...cars, ...Array.from({ length: Math.max(0, vehicleTotal - cars.length) }, () => ({}))]
}

const statuses: [(car: Application) => boolean, string, 'ready' | 'success' | 'refuse' | 'cancel'][] = [
  [({ endMark }) => endMark === '2', '已撤销', 'cancel'],
  [({ endMark }) => endMark === '3', '已拒绝', 'refuse'],
  [isDraft, '待修改', 'ready'],
  [isDispatching, '待派车', 'ready'],
  [({ flowStatus1 }) => flowStatus1 !== 'over', '待审核', 'ready'],
  [({ flowStatus2 }) => !flowStatus2 || flowStatus2 === 'start', '待还车', 'ready'],
  [({ flowStatus2 }) => flowStatus2 !== 'over', '待确认', 'ready'],
  [() => true, '已还车', 'success'],
]
export function statusOf(car: Application) {
  const [, text, className] = statuses.find(([holds]) => holds(car))!
  return { text, className }
}

/** When a car is to leave or return, or did. */
export const timeField = {
  type: 'datetime',
  minuteStep: 30,
  min: () => fun_date(-180),
  max: () => fun_date(180),
  required: true,
} as const

/** What the change of one of two times does: the hours between them follow, and a time that puts them the wrong way round goes. */
export const timeChanges =
  <Field extends string>(start: Field, end: Field, warning: string) =>
  (changed: Field) =>
  (record: { [field in Field]?: string } & { useTime?: number }) => {
    const hours = record[start] && record[end] ? dayjs(record[end]).diff(record[start], 'hour', true) : undefined
    record.useTime = hours && hours > 0 ? hours : undefined
    if (hours === undefined || hours > 0) return
    toast(warning)
    Object.assign(record, { [changed]: '' })
  }

/** What the odometer says. The driver sees by a negative distance that a reading is wrong; to others it says nothing. */
export function mileage({ departOdometer, returnOdometer }: Return, open: boolean) {
  const driven = departOdometer && returnOdometer ? cal.accSub(returnOdometer, departOdometer) : 0
  return open || driven > 0 ? driven || '0.0' : '/'
}
