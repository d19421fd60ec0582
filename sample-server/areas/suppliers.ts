import * as api from '@/api'
import { suppliers as admitted } from '../data/suppliers'
import { flowOf } from '../flow/definitions'
import { processesOf } from '../flow/engine'
import { awaitFirstStep, isAwaited, takeStep } from '../flow/firstStep'
import { approval, area, branch, by, day, defineFlow, newId, oneOf, pdf, person, records, sent, task, when, type Body, type Handler } from '../kit'

const supplier = (supplierName: string, more: object = {}): Body => ({
  supplierId: newId(),
  supplierName,
  ...{ supplierTypeCode: '0301', supplierType: '劳务分包/木工', supplierTaxCode: '3', supplierTaxName: '小规模纳税人', tax: 3, laborsNumber: 45 },
  ...{ cooperationAreaCode: '330000,320000', cooperationArea: '浙江省,江苏省' },
  ...{ provinceCode: '330000', province: '浙江省', cityCode: '330600', city: '绍兴市', areaCode: '330602', area: '越城区', address: '解放北路 18 号' },
  ...{ businessScope: '建筑劳务分包，模板脚手架作业', referrerName: '云材广', referrerDeptName: '材料部', remark: '', fileInfoList: [pdf] },
  supplierContactList: [{ name: '陶师傅', phone: '13957130001', email: '', job: '经理', remark: '' }],
  status: 1,
  flowStatus: 'start',
  createBy: '李建军',
  ...more,
})
const inspected = supplier('越州模板工程有限公司')

const suppliers: Body[] = [
  supplier('绍兴宏达劳务有限公司'),
  supplier('嘉兴锦程装饰材料有限公司', { supplierType: '材料供应商/木材', supplierTypeCode: '0103', laborsNumber: '', businessScope: '木材、板材' }),
  supplier('湖州永固脚手架租赁有限公司', { status: 0, flowStatus: '' }),
  inspected,
  ...admitted,
]
const find = (id: unknown) => suppliers.find(({ supplierId }) => supplierId === id)!

defineFlow('b_supplier', {
  name: '供应商入库',
  nodes: [
    approval('采购部审批', by.people('周明远')),
    oneOf(
      '考察结果',
      branch('合格', [when('inspectResult', '=', '1')], task('入库办理', by.people('云材广'), { phase: 'supplierStorage' })),
      branch('不合格', []),
    ),
  ],
  ways: { 考察结果: ({ inspectResult }) => (inspectResult === '1' ? '合格' : '不合格') },
})

const flow = (record: Body) => ({ flow: flowOf('b_supplier'), title: `${record.supplierName}供应商入库`, businessId: record.supplierId })

/** What becomes of the suppliers of an inspection. */
function follow({ supplierInspectionId, flowStatus, endStatus, inspectionPersonId, inspectionPersonName, supplierList }: Body) {
  for (const { supplierId } of supplierList) {
    const one = find(supplierId)
    Object.assign(one, { supplierInspectionId, supplierInspectionFlowStatus: flowStatus, inspectionStatus: '1' })
    if (flowStatus !== 'over' || isAwaited(one) || processesOf(one).length) continue
    if (endStatus === '1') {
      Object.assign(one, { nextStepPersonId: inspectionPersonId, nextStepPersonName: inspectionPersonName })
      awaitFirstStep(one, flow(one), inspectionPersonId)
    } else Object.assign(one, { supplierInspectionId: '', supplierInspectionFlowStatus: '', inspectionStatus: '0' })
  }
}

const handle: Handler = ({ processParam, ...body }, { user }) => {
  const record = find(body.supplierId)
  Object.assign(record, body)
  const changed = (one: Body) => void (one.status = 1)
  takeStep(record, { ...flow(record), processParam, changed }, user)
}

export default area(
  records({
    id: 'supplierId',
    list: api.supplier_getList,
    detail: api.supplier_getInfo,
    save: api.supplier_addOrEdit,
    remove: api.supplier_del,
    reply: 'record',
    // Who chooses a supplier finds those that are admitted.
    filter: ({ endStatus }, { perms }) => perms === 'app:bid' || endStatus === '1',
    view: ({ status }) => ({ status: String(status) }),
    changed: (record) => void (Number(record.status) && (record.flowStatus ||= 'start')),
    rows: suppliers,
  }),
  { [api.supplier_addObservationOpinion]: handle, [api.supplier_addPutInStorage]: handle },
  records({
    id: 'supplierInspectionId',
    detail: api.upplierInspection_getInfo,
    save: api.upplierInspection_addOrEdit,
    flowCode: 'b_supplier_inspection',
    flow: {
      name: '供应商考察',
      nodes: [
        approval('考察会签', by.people('赵铁柱', '云材广'), { phase: 'countersign', mode: 'AND' }),
        approval('分管领导审批', by.people('周明远'), { phase: 'audit' }),
      ],
    },
    title: ({ supplierList }) => `${supplierList[0].supplierName}等${supplierList.length}家供应商考察`,
    view: ({ status }) => ({ status: String(status) }),
    changed: follow,
    rows: [
      sent(
        {
          inspectionPersonId: person('周明远').userId,
          inspectionPersonName: '周明远',
          ...{ inspectStartDate: day(-6), inspectEndDate: day(-5) },
          supplierList: [{ supplierId: inspected.supplierId, supplierName: inspected.supplierName, inspectDate: day(-5), inspectTimeType: '1' }],
        },
        '李建军',
        3,
      ),
    ],
  }),
)
