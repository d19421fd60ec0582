/*
 * Serves three kinds of request for materials, which differ in their API, flow and rows but share
 * filter, view and completion through `requests`. A line joins a material from the library with
 * the project's amounts. Beside the requests stand two look-ups of amounts and prices, and a
 * matcher that reads a material out of a text and answers as a stream of events.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { materialCalled, materials, styleOf, type Material } from '../data/materials'
import { numberByTime } from '../data/money'
import { amountsOf } from '../data/stock'
import { approval, area, by, day, person, projects, records, sent, task, type Body, type RecordType } from '../kit'

/** What a material has cost before, around what it costs now. */
const pricesOf = ({ unitPrice }: Material) => {
  // The other prices are factors of the present one: 4000 gives a highest price of 4240, a lowest
  // of 3880 and an average of 4040.
  const times = (factor: number) => cal.getFloat(cal.accMul(unitPrice, factor))
  return { maxPrice: times(1.06), minPrice: times(0.97), avgPrice: times(1.01), lastPrice: unitPrice, projectUnitPrice: times(1.03) }
}

const { engineeringId, engineeringName, engineeringCode } = projects[0]!
/**
 * The amounts are looked up for the first project, the same one that `request` names. Names and
 * ids of the buildings are joined by commas in the same order.
 */
const line = (called: string, applyQuantity: number, detailedPosition = '二层梁板') => {
  const material = materialCalled(called)
  return {
    ...material,
    ...amountsOf(material, engineeringId),
    applyQuantity,
    planProcurementDate: day(5),
    buildingBasement: '1#楼,2#楼',
    buildingBasementId: '553100000000001001,553100000000001002',
    detailedPosition,
  }
}
const request = (...purchasePlanCategoryInfoList: object[]) => ({
  engineeringId,
  engineeringName,
  engineeringCode,
  fileInfoList: [],
  purchasePlanCategoryInfoList,
})

/** Fills in what the app doesn't send: who asks, and when. */
function complete(record: Body) {
  // Everything here is derived from `createBy`, `createById` and `createTime`, so these must be
  // set before. The department is that of the person's first job.
  record.applicationNo = numberByTime('SQ', record)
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
      // The first material is spread last, so its fields win where names coincide. This happens on
      // a new object, and the record keeps its own shape. Without any material nothing is added.
      return { ...record, ...record.purchasePlanCategoryInfoList[0] }
    },
    changed: complete,
    ...type,
  })

/** What the assistant finds: by a word of the request, one material, several or none. */
function propose(text: string) {
  // Each value runs from its label to the next full-width semicolon or the end. From
  // `材料名称：钢筋；型号：；规格：Φ14` come the name 钢筋, an empty model and the specification Φ14.
  const name = /材料名称：([^；]*)/.exec(text)?.[1] ?? ''
  const model = /型号：([^；]*)/.exec(text)?.[1]
  const specification = /规格：([^；]*)/.exec(text)?.[1]
  // The name may be part of a material's name, while model and specification must be equal. An
  // empty or absent one of these doesn't restrict the search, but without a name nothing is found.
  // At most three are proposed.
  return materials
    .filter(
      (each) =>
        name && each.name.includes(name) && (!model || each.materialModel === model) && (!specification || each.materialSpecification === specification),
    )
    .slice(0, 3)
    .map((each) => ({ 材料名称: each.name, 型号: each.materialModel, 规格: each.materialSpecification, 单位: each.materialUnit }))
}
/**
 * A server-sent event ends with an empty line. `JSON.stringify` escapes the line breaks inside the
 * answer, so they can't end the event early.
 */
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
    rows: [
      { ...request(line('热轧带肋钢筋 HRB400E Φ8', 12.5)), createBy: '李建军' },
      sent(request(line('热轧带肋钢筋 HRB400E Φ14', 40), line('普通混凝土 C30', 60)), '李建军', 1),
    ],
  }),
  requests({
    id: 'materialUsedApplyId',
    list: api.materialUse_list,
    detail: api.materialUse_get,
    save: api.materialUse_add,
    remove: api.materialUse_del,
    flowCode: 'p_material_used_apply',
    flow: { name: '用料申请', nodes: [approval('用料审批', by.people('周明远')), task('用料办理', by.people('云材广'), { phase: 'materialHandling' })] },
    rows: [{ ...request(line('热轧带肋钢筋 HRB400E Φ10', 3)), createBy: '李建军' }, sent(request(line('热轧带肋钢筋 HRB400E Φ16', 8)), '李建军', 1)],
  }),
  requests({
    id: 'materialSiteApplyId',
    list: api.getListMaterialSiteApply,
    detail: api.getMaterialSiteApply,
    save: api.saveOrUpdateMaterialSiteApply,
    remove: api.deleteMaterialSiteApply,
    flowCode: 'p_material_site_apply',
    flow: { name: '现场用料申请', nodes: [approval('项目经理审核', by.people('周明远')), task('材料办理', by.people('云材广'))] },
    rows: [
      { ...request(line('页岩多孔砖 240×115×90', 24000, '二至四层填充墙')), createBy: '李建军' },
      sent(request(line('热轧带肋钢筋 HRB400E Φ16', 10)), '李建军', 1),
    ],
  }),
  {
    [api.getAmountVoByEngineeringId]: ({ engineeringId, materialsEquipmentLibraryId: id }) => {
      const material = materials.find((each) => each.materialsEquipmentLibraryId === id)
      // An unknown material gives an empty object rather than a refusal.
      if (!material) return {}
      // One that was approved to the kilogram, and one that never was.
      const approved = { 'HRB400E Φ18': 12.3454, 'HRB400E Φ20': null }[styleOf(material)]
      // For other styles `approved` is undefined and the total from `amountsOf` stands. The test
      // is for undefined and not for a falsy value, so that null gets through and overwrites it.
      return { ...amountsOf(material, engineeringId), ...pricesOf(material), ...(approved !== undefined && { projectApprovalTotal: approved }) }
    },
    // Finds the material by its four descriptive fields instead of an id. A field that is missing
    // or null counts as an empty text on both sides, so a material without a model matches a body
    // that leaves it out.
    [api.getAmountVoByEngineeringIdV3]: (body) => {
      const isMeant = (each: Material) =>
        (['name', 'materialSpecification', 'materialModel', 'materialUnit'] as const).every((field) => (each[field] ?? '') === (body[field] ?? ''))
      const found = materials.find(isMeant)
      return found ? { ...found, ...amountsOf(found, body.engineeringId) } : {}
    },
  },
)
