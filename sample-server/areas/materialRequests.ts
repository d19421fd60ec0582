import * as api from '@/api'
import { materials, type Material } from '../data/materials'
import { stockOf } from '../data/stock'
import { approval, area, by, day, person, projects, records, sent, task, type Body, type RecordType } from '../kit'

const amounts = (engineeringId: unknown, materialsEquipmentLibraryId: unknown) => ({
  projectApprovalTotal: 500,
  alreadyPurchaseTotal: 120,
  stockNum: stockOf(engineeringId, materialsEquipmentLibraryId)?.inventoryNumber ?? 0,
})

const prices = { maxPrice: 4120, minPrice: 3680.5, avgPrice: 3865.25, lastPrice: 3790, projectUnitPrice: 3900 }

const { engineeringId, engineeringName, engineeringCode } = projects[0]!
const line = (place: number, applyQuantity: number, more: object = {}) => {
  const { materialsEquipmentLibraryId, ...material } = materials[place]!
  return {
    ...material,
    materialsEquipmentLibraryId,
    ...amounts(engineeringId, materialsEquipmentLibraryId),
    applyQuantity,
    planProcurementDate: day(5),
    buildingBasement: '1#楼,2#楼',
    buildingBasementId: '553100000000001001,553100000000001002',
    detailedPosition: '二层梁板',
    ...more,
  }
}
const request = (...purchasePlanCategoryInfoList: object[]) => ({
  engineeringId,
  engineeringName,
  engineeringCode,
  fileInfoList: [],
  purchasePlanCategoryInfoList,
})

let number = 0
/** Fills in what the app doesn't send: who asks, and when. */
function complete(record: Body) {
  record.applicationNo ||= `SQ${day().replaceAll('-', '')}${String(++number).padStart(3, '0')}`
  record.proposer = record.createBy
  record.proposerId = record.createById
  record.deptName = person(record.createBy).jobs[0]!.deptName
  record.applyDate = record.createTime.slice(0, 10)
}

/** The lists show a request with its first material. */
const requests = (type: RecordType) =>
  records({
    reply: 'record',
    filter: (row, body) => row.engineeringId === body.engineeringId,
    view(record) {
      complete(record)
      return { ...record, ...record.purchasePlanCategoryInfoList[0] }
    },
    changed: complete,
    ...type,
  })

/** What the assistant finds: by a word of the request, one material, several or none. */
function propose(text: string) {
  const name = /材料名称：([^；]*)/.exec(text)?.[1] ?? ''
  const model = /型号：([^；]*)/.exec(text)?.[1]
  const specification = /规格：([^；]*)/.exec(text)?.[1]
  return materials
    .filter(
      (each) =>
        name && each.name.includes(name) && (!model || each.materialModel === model) && (!specification || each.materialSpecification === specification),
    )
    .slice(0, 3)
    .map((each) => ({ 材料名称: each.name, 型号: each.materialModel, 规格: each.materialSpecification, 单位: each.materialUnit }))
}
const event = (name: string, answer: string) => `data: ${JSON.stringify({ event: name, data: { outputs: { answer }, elapsed_time: 1.8 } })}\n\n`
export const matchMaterials = (taskContent = '') =>
  event('text_chunk', taskContent) + event('workflow_finished', `找到的材料：\n\`\`\`json\n${JSON.stringify(propose(taskContent))}\n\`\`\``)

export default area(
  requests({
    id: 'materialSetApplyId',
    list: api.materialSetApply_getList,
    detail: api.materialSetApply_getInfo,
    save: api.materialSetApply_addOrEdit,
    remove: api.materialSetApply_del,
    flowCode: 'p_material_set_apply',
    flow: { name: '对外采购申请', nodes: [approval('项目经理审核', by.people('周明远')), task('采购办理', by.people('尤购明'), { phase: 'choseHandle' })] },
    rows: [{ ...request(line(0, 12.5)), createBy: '李建军' }, sent(request(line(3, 40), line(22, 60)), '李建军', 1)],
  }),
  requests({
    id: 'materialUsedApplyId',
    list: api.materialUse_list,
    detail: api.materialUse_get,
    save: api.materialUse_add,
    remove: api.materialUse_del,
    flowCode: 'p_material_used_apply',
    flow: { name: '用料申请', nodes: [approval('用料审批', by.people('周明远')), task('用料办理', by.people('云材广'), { phase: 'materialHandling' })] },
    rows: [{ ...request(line(1, 3)), createBy: '李建军' }, sent(request(line(4, 8)), '李建军', 1)],
  }),
  requests({
    id: 'materialSiteApplyId',
    list: api.getListMaterialSiteApply,
    detail: api.getMaterialSiteApply,
    save: api.saveOrUpdateMaterialSiteApply,
    remove: api.deleteMaterialSiteApply,
    flowCode: 'p_material_site_apply',
    flow: { name: '现场用料申请', nodes: [approval('项目经理审核', by.people('周明远')), task('材料办理', by.people('云材广'))] },
    rows: [{ ...request(line(2, 450)), createBy: '李建军' }, sent(request(line(4, 10)), '李建军', 1)],
  }),
  {
    [api.getAmountVoByEngineeringId]: ({ engineeringId, materialsEquipmentLibraryId: id }) => ({
      ...amounts(engineeringId, id),
      ...prices,
      // One that was approved to the kilogram, and one that never was.
      ...(id === materials[5]!.materialsEquipmentLibraryId && { projectApprovalTotal: 12.3454 }),
      ...(id === materials[6]!.materialsEquipmentLibraryId && { projectApprovalTotal: null }),
    }),
    [api.getAmountVoByEngineeringIdV3]: (body) => {
      const isMeant = (each: Material) =>
        (['name', 'materialSpecification', 'materialModel', 'materialUnit'] as const).every((field) => (each[field] ?? '') === (body[field] ?? ''))
      const found = materials.find(isMeant)
      return found ? { ...found, ...amounts(body.engineeringId, found.materialsEquipmentLibraryId) } : {}
    },
  },
)
