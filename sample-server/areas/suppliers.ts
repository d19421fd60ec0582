/*
 * Takes suppliers from entry through inspection to admission. Suppliers and inspections are two
 * sets of records linked by `supplierId`: saving an inspection runs `follow`, which writes its
 * state onto each supplier in it and, once it has ended well, makes the supplier wait for the
 * first step of the admission flow. That flow is not started by saving the supplier; `handle`
 * takes its steps when an opinion or a storage form comes in. All of this works on the objects in
 * `suppliers`, changed in place.
 */
import * as api from '@/api'
import { supplierOf, suppliers as admitted } from '../data/suppliers'
import { flowOf } from '../flow/definitions'
import { processesOf } from '../flow/engine'
import { awaitFirstStep, isAwaited, takeStep } from '../flow/firstStep'
import { approval, area, branch, by, day, defineFlow, oneOf, person, records, sent, task, when, type Body, type Handler } from '../kit'

/**
 * Spread after `supplierOf`, so these values replace those that it gives.
 */
const entered = { status: 1, flowStatus: 'start', createBy: '李建军' }
const yuecheng = '330602 浙江省 绍兴市 越城区'
/**
 * Has a name of its own because the sample inspection at the end refers to its id.
 */
const inspected = {
  ...supplierOf('越州模板工程有限公司', '0301 劳务分包/木工', '建筑劳务分包，模板脚手架作业', `${yuecheng} 解放北路 18 号`, '陶立模 13957130001 经理', 45),
  ...entered,
  createTime: `${day(-9)} 10:08:00`,
}

/**
 * The newly entered ones come first and those already admitted last, in one array that lookups and
 * lists share.
 */
const suppliers: Body[] = [
  {
    ...supplierOf('绍兴宏达劳务有限公司', '0302 劳务分包/钢筋工', '建筑劳务分包，钢筋制作与绑扎', `${yuecheng} 胜利西路 368 号`, '倪宏达 13957530012 经理', 60),
    ...entered,
  },
  {
    ...supplierOf('嘉兴锦程装饰材料有限公司', '0103 材料供应商/木材', '木材、板材', '330402 浙江省 嘉兴市 南湖区 中环南路 1206 号', '谭锦程 13957330045 经理'),
    ...entered,
  },
  {
    ...supplierOf(
      '湖州永固脚手架租赁有限公司',
      '0201 租赁供应商/周转材料',
      '脚手架租赁',
      '330502 浙江省 湖州市 吴兴区 二环东路 77 号',
      '闵永固 13957230008 经理',
    ),
    ...{ ...entered, status: 0, flowStatus: '' },
  },
  inspected,
  ...admitted,
]
/**
 * The `!` is a promise by the callers: they use the result at once, so the id must belong to a
 * supplier in the list.
 */
const find = (id: unknown) => suppliers.find(({ supplierId }) => supplierId === id)!

defineFlow('b_supplier', {
  name: '供应商入库',
  nodes: [
    approval('采购部审批', by.people('秦采薇')),
    oneOf(
      '考察结果',
      branch('合格', [when('inspectResult', '=', '1')], task('入库办理', by.people('云材广'), { phase: 'supplierStorage' })),
      branch('不合格', []),
    ),
  ],
  ways: { 考察结果: ({ inspectResult }) => (inspectResult === '1' ? '合格' : '不合格') },
})

/**
 * The flow, title and business id must be the same when a process is prepared and when a step is
 * taken, so both places get them from here.
 */
const flow = (record: Body) => ({ flow: flowOf('b_supplier'), title: `${record.supplierName}供应商入库`, businessId: record.supplierId })

/** What becomes of the suppliers of an inspection. */
function follow({ supplierInspectionId, flowStatus, endStatus, inspectionPersonId, inspectionPersonName, supplierList }: Body) {
  for (const { supplierId } of supplierList) {
    const one = find(supplierId)
    // Happens at each change of the inspection, whatever its state, so the supplier shows how far
    // it has come.
    Object.assign(one, { supplierInspectionId, supplierInspectionFlowStatus: flowStatus, inspectionStatus: '1' })
    // Goes on only when the inspection is over, and skips a supplier that is already awaited or
    // has a process. A repeated change of the same inspection thus starts no second admission.
    if (flowStatus !== 'over' || isAwaited(one) || processesOf(one).length) continue
    if (endStatus === '1') {
      // The next person is put on the supplier first, and the same person is then named for the
      // first step.
      Object.assign(one, { nextStepPersonId: inspectionPersonId, nextStepPersonName: inspectionPersonName })
      awaitFirstStep(one, flow(one), inspectionPersonId)
    } else Object.assign(one, { supplierInspectionId: '', supplierInspectionFlowStatus: '', inspectionStatus: '0' })
  }
}

const handle: Handler = ({ processParam, ...body }, { user }) => {
  const record = find(body.supplierId)
  // The form's fields go onto the record before the step is taken, so `inspectResult` is there
  // when the flow has to choose between 合格 and 不合格.
  Object.assign(record, body)
  // Passed along with the step; it sets the status to 1, the value that entered suppliers have.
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
    // Stored as a number, as in the rows above, but sent as a string.
    view: ({ status }) => ({ status: String(status) }),
    // A supplier saved with a status other than 0 gets the flow status `start` if it has none. One
    // with status 0, like the scaffolding firm above, keeps its empty one.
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
    // Reads the first supplier, so the list mustn't be empty. The sample below, with one supplier,
    // is titled 越州模板工程有限公司等1家供应商考察.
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
