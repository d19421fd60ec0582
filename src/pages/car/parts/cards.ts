/*
 * Builds the rows of two cards: one in which a dispatcher assigns a car and its driver, one in
 * which a driver reports the return. A pick opens a chooser, compares the choice with the other
 * cards of the same application and only then writes it into the card. Picking a car also fills
 * the rows that have no control, and stores the car's own drivers for the driver pick to offer.
 * The return rows take their hours and distance from the rules in `./car`.
 */
import type { Ref } from 'vue'
import { api, assign, cardLayout, get, post, toast, type Row } from '@/app'
import type KRichSelect from '@/components/KRichSelect/KRichSelect.vue'
import type { Person } from '@/common/people'
import { inPassing } from '@/common/request'
import type TkiTree from '@/components/TkiTree/TkiTree.vue'
import { mileage, timeChanges, timeField, type Application, type Dispatch, type PoolCar, type Return } from './car'

/**
 * The two components may still be null while the rows are built. They are read only when something
 * is picked, and must be mounted by then.
 */
interface Pickers {
  record: Ref<Application>
  cars: Readonly<Ref<InstanceType<typeof KRichSelect> | null>>
  people: Readonly<Ref<InstanceType<typeof TkiTree> | null>>
}

const poolLayout = cardLayout<PoolCar>({
  header: { textProp: 'licensePlateNumber' },
  content: {
    list: [
      { label: '品牌型号', valueProp: 'vehicleModels' },
      { label: '座位数', valueProp: 'seating' },
      { label: '车辆存放处', valueProp: 'vehicleStorage' },
      { label: '剩余续航里程', valueProp: 'surplusMileage' },
    ],
  },
})

/** Rows of the card in which a dispatcher assigns a car and its driver. */
export function dispatchRows({ record, cars, people }: Pickers): Row<Dispatch>[] {
  // Compares by identity, so `car` must be the very object held in `vehicleBase`. A copy would
  // count as another card, and picking its own car again would be refused.
  const others = (car: Dispatch) => record.value.vehicleBase.filter((other) => other !== car)

  async function pickCar(car: Dispatch) {
    const choice = await cars.value!.show<PoolCar>({
      title: '选择车辆',
      list: () => get(api.getVehicleList),
      layout: poolLayout,
      selectKey: 'licensePlateNumber',
      selectList: [{ licensePlateNumber: car.licensePlateNumber }],
    })
    const chosen = choice?.[0]
    if (!chosen) return
    // In the pool `driverId` names the car's own drivers, but on a card it is the driver chosen
    // for the trip. Hence it is stored as `fixedDriverId`, and as an empty string where the pool
    // gives none.
    const { licensePlateNumber, vehicleModels, seating, gearboxType, vehicleStorage, vehicleId, surplusMileage, driverId = '' } = chosen
    // Returns before anything is written, so the card keeps the car it had.
    if (others(car).some((other) => other.licensePlateNumber === licensePlateNumber)) return toast('不能重复选择车牌号码')
    assign(car, { licensePlateNumber, vehicleModels, seating, gearboxType, vehicleStorage, vehicleId, surplusMileage, fixedDriverId: driverId })
  }

  async function pickDriver(car: Dispatch) {
    const { fixedDriverId: userIds } = car
    // Asked only for a car with drivers of its own. Without an answer the list stays undefined,
    // and the picker opens all the same.
    const fixed = userIds ? await inPassing(() => post<Person[] | undefined>(api.getUserOption, { userIds }, true)) : undefined
    const unshiftList = fixed?.data?.map((driver) => ({ ...driver, jobName: '专职驾驶员' }))
    // A picker closed without a choice yields an empty list here, so the card stays as it is.
    const [driver] = (await people.value!.show({ isSingle: true, list: car.driverId, unshiftList })) ?? []
    if (!driver) return
    if (others(car).some(({ driverId }) => driverId === driver.userId)) return toast('不可选择相同驾驶员')
    assign(car, { driver: driver.nickName, driverId: driver.userId })
  }

  return [
    { label: '号牌号码', field: 'licensePlateNumber', control: 'pick', pick: pickCar, required: true },
    { label: '品牌型号', field: 'vehicleModels', placeholder: '自动带出' },
    { label: '座位数', field: 'seating', placeholder: '自动带出' },
    { label: '变速箱类型', field: 'gearboxType', placeholder: '自动带出' },
    { label: '车辆存放处', field: 'vehicleStorage', placeholder: '自动带出' },
    { label: '剩余续航里程', field: 'surplusMileage', placeholder: '自动带出' },
    { label: '驾驶员', field: 'driver', control: 'pick', pick: pickDriver, required: true },
  ]
}

/**
 * Both date rows share this rule but name their own field, so the time that was just changed is
 * the one emptied. Leaving and returning at 08:00 makes 0 hours and is refused as well.
 */
const timeChange = timeChanges('departTime', 'returnTime', '还车时间不能小于出车时间')

/** Rows of the card in which a driver says how the car came back, while that is `open`. */
export const returnRows = (open: Readonly<Ref<boolean>>): Row<Return>[] => [
  { label: '号牌号码', field: 'licensePlateNumber' },
  { label: '驾驶员', field: 'driver' },
  { label: '出车时间', field: 'departTime', control: 'date', ...timeField, change: timeChange('departTime') },
  { label: '还车时间', field: 'returnTime', control: 'date', ...timeField, start: (car) => car.departTime, change: timeChange('returnTime') },
  { label: '用车时长(小时)', field: 'useTime', placeholder: '自动带出' },
  { label: '出车里程表数', field: 'departOdometer', control: 'number', precision: 0, min: 1, required: true },
  { label: '还车里程表数', field: 'returnOdometer', control: 'number', precision: 0, min: 1, required: true },
  { label: '用车里程数', field: 'returnOdometer', editable: false, text: (car) => mileage(car, open.value) },
  { label: '剩余续航里程', field: 'surplusMileage', control: 'number', precision: 0, min: 1, required: true },
  { label: '加油费(元)', field: 'fuelCost', control: 'number', precision: 2, min: 0, required: true },
  { label: '加油卡内余额(元)', field: 'cardBalance', control: 'number', precision: 2, min: 0 },
  { label: '路桥费(元)', field: 'tollCharge', control: 'number', precision: 2, min: 0, required: true },
  { label: '停车费(元)', field: 'parkingCharge', control: 'number', precision: 2, min: 0, required: true },
  { label: '附件列表', field: 'files', control: 'files' },
]
