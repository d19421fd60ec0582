/*
 * Handles the lease of machines for odd jobs and the record of the hours they worked. Leases go
 * through `records` and a flow, while the machines stand in a list of their own, tied to a lease
 * only by the id of one of its lines. A line therefore needs its id before a machine can be
 * entered for it. The remaining handlers read and change the machines and their works directly.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { numberByTime } from '../data/money'
import { teamMembers } from '../data/projects'
import { supplierCalled } from '../data/suppliers'
import { waitingNode } from '../flow/engine'
import { approval, area, branch, by, day, matches, newId, oneOf, page, photo, projects, records, Refusal, sent, task, when, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringCode, engineeringCompanyName } = projects[0]!

/** Machines with their work, by the line of the lease that they belong to. */
const machines: Body[] = []
const machinesOf = ({ purchasePlanCategoryInfoId: line }: Body) => machines.filter((each) => each.purchasePlanCategoryInfoId === line)
/**
 * Refuses an unknown id, so the handlers that use it can go on without a check of their own.
 */
const machine = (id: unknown) => {
  const found = machines.find((each) => each.materialSetSporadicMachineryEquipmentId === id)
  if (!found) throw new Refusal('设备不存在')
  return found
}
/** What the lists tell of a machine: its work is recorded when each record is complete. */
const outline = ({ works, ...rest }: Body) => ({ ...rest, status: works.length && works.every((work: Body) => work.status === '1') ? '1' : '0' })

/**
 * Enters a new machine and returns the stored object, so whatever a caller sets on it afterwards
 * is kept.
 */
const form = (purchasePlanCategoryInfoId: string, equipmentName = '', works: Body[] = []) => {
  // Counts the machines of the same line before the new one is added: after two, the next has
  // serial number 3 and, without a name, is called 设备3.
  const number = machinesOf({ purchasePlanCategoryInfoId }).length + 1
  const made = {
    materialSetSporadicMachineryEquipmentId: newId(),
    purchasePlanCategoryInfoId,
    equipmentSerialNo: String(number),
    equipmentName: equipmentName || `设备${number}`,
    works,
  }
  machines.push(made)
  return made
}

/**
 * Gives undefined for work without a start time, which the list of days then filters out.
 */
const dayOf = (work: Body) => work.detailStartTime?.slice(0, 10)
const line = (name: string, machineryTypeCode: string, machineryQuantity: number, more: object = {}) => ({
  id: newId(),
  name,
  machineryTypeCode,
  machineryQuantity,
  detailedPosition: '2#楼南侧道路',
  machineryRentPlanStartTime: `${day()} 08:00:00`,
  machineryRentPlanEndTime: `${day(2)} 18:00:00`,
  payingUnit: '天',
  payingUnitCode: '0',
  ...more,
})
const lease = (reasonsEmployment: string, ...purchasePlanCategoryInfoList: Body[]) => ({
  engineeringId,
  engineeringName,
  engineeringCode,
  companyName: engineeringCompanyName,
  reasonsEmployment,
  supplierMaterialStatus: '0',
  fileInfoList: [],
  purchasePlanCategoryInfoList,
})

/**
 * Kept as a constant because its id is needed twice, for the machine entered below and for the
 * lease among the rows.
 */
const worked = line('汽车吊 25 吨', '04', 1, {
  machineryRentPlanStartTime: `${day(-1)} 08:00:00`,
  machineryRentPlanEndTime: `${day(-1)} 18:00:00`,
  machinerySupplierName: supplierCalled('宁波港城机械租赁有限公司').supplierName,
  ...{ machineryRentQuantity: 1, machineryRealRentQuantity: 1 },
})
/**
 * The steel team of this very project, which bears the cost of the last lease among the rows.
 */
const { supplierId, supplierName } = teamMembers.find((member) => member.engineeringId === engineeringId && member.supplierType === '钢筋班组')!
form(worked.id, '浙B吊-07', [
  {
    ...{ equipmentTypeName: worked.name, workStartfileInfoList: [photo], workInfileInfoList: [photo], workEndfileInfoList: [photo] },
    ...{ detailStartTime: `${day(-1)} 08:00:00`, detailEndTime: `${day(-1)} 16:00:00`, detailTotalTime: 8, status: '1' },
  },
])

const equipment = [
  { id: newId(), name: '履带式挖掘机', propertyUnit: '示例建设集团设备公司', source: '1', manufacturer: '三一重工', mangerUserName: '许材良' },
  { id: newId(), name: '轮胎式装载机', propertyUnit: '第一工程公司设备部', source: '2', manufacturer: '徐工', mangerUserName: '云材广' },
]

/**
 * The keys have to match the names of the nodes in the flow below, as the phase is looked up by
 * the node that is waiting.
 */
const phases: Record<string, string> = { 登记: '1', 代工扣款办理: '2' }

export default area(
  records({
    id: 'materialSetSporadicMachineryId',
    list: api.listMaterialSetSporadicMachinery,
    detail: api.getMaterialSetSporadicMachinery,
    save: api.saveOrUpdateMaterialSetSporadicMachinery,
    remove: api.deleteMaterialSetSporadicMachinery,
    reply: 'record',
    flowCode: 'p_material_set_sporadic_machinery',
    flow: {
      name: '零星机械租赁',
      nodes: [
        task('登记', by.people('云材广')),
        approval('项目经理审批', by.people('周明远')),
        oneOf('费用承担', branch('班组承担', [when('supplierMaterialStatus', '=', '1')], task('代工扣款办理', by.people('韩预珍'))), branch('公司承担', [])),
      ],
      ways: { 费用承担: ({ supplierMaterialStatus }) => (supplierMaterialStatus === '1' ? '班组承担' : '公司承担') },
    },
    // Leases are listed for one project at a time.
    filter: (row, body) => row.engineeringId === body.engineeringId,
    view: (record) => ({ orderNumber: numberByTime('JX', record) }),
    changed(record) {
      record.orderNumber = numberByTime('JX', record)
      // Only lines without an id get one. Replacing an existing id would cut off the machines that
      // were entered for the line.
      record.purchasePlanCategoryInfoList?.forEach((each: Body) => (each.id ||= newId()))
      // A node that isn't in `phases` leaves the phase alone. It is '1' at 登记, stays '1' during
      // the manager's approval, and becomes '2' only if the team bears the cost and 代工扣款办理 is
      // waiting.
      record.processPhase = phases[waitingNode(record) ?? ''] ?? record.processPhase
    },
    rows: [
      { ...lease('清运地下室淤泥', line('挖掘机 60 型', '01', 1)), createBy: '李建军' },
      sent(lease('场地平整', line('挖掘机 200 型', '02', 1), line('装载机', '03', 1, { payingUnit: '台班', payingUnitCode: '2' }))),
      sent({ ...lease('钢筋返工，重新吊运', worked), supplierMaterialStatus: '1', supplierId, supplierName, fileInfoList: [photo] }, '李建军', 2),
    ],
  }),
  {
    [api.listMaterialSetSporadicMachineryEquipment]: (body) => page(machinesOf(body).map(outline), body),
    // Gives the same machines as the handler above, but as a plain array without paging.
    [api.listNoSubmitMaterialSetSporadicMachineryEquipment]: (body) => machinesOf(body).map(outline),
    // Adds up the hours of all machines on the line, not of a single one: 8 and 4 give 12, and a
    // line without machines gives 0.
    [api.getMaterialSetSporadicMachineryEquipmentDetailTotalTime]: (body) =>
      machinesOf(body)
        .flatMap(({ works }) => works)
        .reduce((sum: number, work: Body) => cal.accAdd(sum, work.detailTotalTime), 0),
    // Without a start the whole record is returned. Otherwise both limits are inclusive and apply
    // to the time the work began, so work that begins within them counts even if it ends later.
    // The times are compared as text, which needs the same format on both sides.
    [api.listMaterialSetSporadicMachineryEquipmentDetail]: ({ materialSetSporadicMachineryEquipmentId, detailStartTime, detailEndTime }) =>
      machine(materialSetSporadicMachineryEquipmentId).works.filter(
        (work: Body) => !detailStartTime || (work.detailStartTime >= detailStartTime && work.detailStartTime <= detailEndTime),
      ),
    // Names each day once, however many works began on it.
    [api.listMaterialSetSporadicMachineryEquipmentDetailDate]: ({ materialSetSporadicMachineryEquipmentId }) => [
      ...new Set(machine(materialSetSporadicMachineryEquipmentId).works.map(dayOf).filter(Boolean)),
    ],
    [api.saveOrUpdateMaterialSetSporadicMachineryEquipment]: ({ materialSetSporadicMachineryEquipmentId: id, ...body }) => {
      // An id means a change to a known machine, no id a new one, which is entered first and then
      // filled in like the other.
      const known = id ? machine(id) : form(body.purchasePlanCategoryInfoId, body.equipmentName)
      // The list sent replaces the former works entirely, so a work that is left out is gone.
      known.works = body.materialSetSporadicMachineryEquipmentDetailList
      // Works that were saved before keep their id, new ones receive theirs here.
      known.works.forEach((work: Body) => (work.materialSetSporadicMachineryEquipmentDetailId ||= newId()))
      // An empty name keeps the present one, which for a new machine may be the numbered name from
      // `form`.
      known.equipmentName = body.equipmentName || known.equipmentName
    },
    [api.saveOrUpdateBatchSingleMaterialSetSporadicMachineryEquipment]: (renamed: Body[]) =>
      renamed.forEach((each) => (machine(each.materialSetSporadicMachineryEquipmentId).equipmentName = each.equipmentName)),
    [api.eEquipmentManage_list]: (body) =>
      page(
        equipment.filter((row) => matches(row, body.vagueSearch)),
        body,
      ),
  },
)
