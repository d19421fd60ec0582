/*
 * Serves sample biddings and the approval forms for three of their phases, '1', '2' and '7'.
 * `step` builds such a form and ties its record to a bidding: as the record's flow moves, its
 * `changed` hook updates the shared `biddings` array, and an approved form raises the bidding's
 * phase by one and calls `ask` to announce what follows. The array has to exist before the forms,
 * because their titles and hooks look biddings up in it by id.
 */
import * as api from '@/api'
import { dictionary } from '../data/dictionaries'
import { suppliers } from '../data/suppliers'
import { announce, begun, reopenWithdrawn } from '../flow/firstStep'
import type { RecordType } from '../records'
import { approval, area, by, day, newId, person, projects, records, sent, task, type Body } from '../kit'

const buyer = person('尤购明')

/** What is put out to tender, as what, and which kind of supplier may bid. */
const tendered = [
  ['外墙保温', '专业分包', '专业分包'],
  ['塔吊租赁', '设备租赁', '租赁供应商'],
  ['钢筋采购', '材料采购', '材料供应商'],
  ['防水工程', '专业分包', '专业分包'],
  ['电梯采购', '材料采购', '材料供应商'],
] as const

/**
 * `place` wraps round both lists by remainder, so place 5 takes the first entry of `tendered`
 * again but is still named 6标段. The third entry of a `tendered` tuple has to be a `dictName` of
 * supplier_type, or the lookup throws while the module loads.
 */
const bidding = (place: number, flowStatus: string, more: object = {}): Body => {
  const { engineeringName, engineeringFullName, engineeringCode } = projects[place % projects.length]!
  const [biddingProject, biddingMethod, bidders] = tendered[place % tendered.length]!
  return {
    id: newId(),
    flowStatus,
    biddingBasic: { engineeringName, engineeringFullName, engineeringCode, createTime: day(-10) },
    biddingProject,
    tenderee: '示例建设集团有限公司',
    stageName: `${place + 1}标段`,
    stageRange: '施工图范围内全部内容',
    biddingMethod,
    biddingMethodCode: dictionary('supplier_type').find(({ dictName }) => dictName === bidders)!.serialNumber,
    biddingBy: buyer.nickName,
    biddingById: buyer.userId,
    nextStepPersonId: buyer.userId,
    ...more,
  }
}
/**
 * `place` picks from lists of four, so it has to stay within 0 to 3. Place 0 scores 92 and place 3
 * scores 89.
 */
const bidder = (place: number, trade: string, bidPrice: number, validFlag = '1') => ({
  supplierId: newId(),
  supplierName: `${['杭州恒信', '绍兴华越', '宁波甬固', '嘉兴南湖'][place]}${trade}有限公司`,
  supplierContact: ['高建成', '谢国平', '毛海宁', '沈一凡'][place],
  supplierPhone: `1395714000${place}`,
  bidPrice,
  tenderScore: 92 - place,
  validFlag,
})
const received: Record<string, Body> = {
  several: {
    biddingChooseSupplierList: [
      bidder(0, '钢铁贸易', 1_000_000),
      bidder(1, '钢铁贸易', 1_050_000),
      bidder(2, '钢铁贸易', 1_020_000),
      // Its bid didn't count.
      bidder(3, '钢铁贸易', 1, '0'),
    ],
  },
  single: { biddingChooseSupplierList: [bidder(0, '防水工程', 560_000), bidder(3, '防水工程', 1, '0')] },
}

const biddings = [
  bidding(0, '1'),
  bidding(1, '2'),
  bidding(2, '7', { biddingDocumentAcceptId: 'several' }),
  bidding(3, '7', { biddingDocumentAcceptId: 'single' }),
  bidding(4, '1'),
  ...['0', '3', '4', '5', '6', '8', '9', '10'].map((phase, index) => bidding(index, phase)),
]
const about = (id: string) => biddings.find((each) => each.id === id)!

const steps: Record<string, [code: string, name: string]> = {
  '1': ['b_bidding_document_compile', '招标文件编制'],
  '2': ['b_bidding_prequalification', '供应商资格预审'],
  '7': ['b_bidding_negotiation', '招标洽谈'],
}
const titleOf = ({ stageName, biddingProject }: Body, name: string) => `${biddingProject}${stageName}${name}`

/** What is due next stands in the to-do list of whoever answers for the bidding. */
function ask(one: Body) {
  // The empty array leaves both names undefined, so a bidding in a phase without a form, such as
  // '3', is passed over without an error.
  const [code, name] = steps[one.flowStatus] ?? []
  if (code && name) announce({ code, name, title: titleOf(one, name), businessId: one.id, handler: one.biddingById })
}

interface Step extends RecordType {
  phase: string
  id: string
  nodes: NonNullable<RecordType['flow']>['nodes']
}
function step({ phase, nodes, ...type }: Step) {
  const [code, name] = steps[phase]!
  return records({
    ...type,
    flowCode: code,
    flow: { name, nodes, titles: { signerId: '编制责任人' } },
    businessId: ({ biddingInfoId }) => biddingInfoId,
    title: ({ biddingInfoId }) => titleOf(about(biddingInfoId), name),
    view: ({ status }) => ({ status: String(status) }),
    // Stands after the spread of `type` and so replaces a `changed` given there, which is why that
    // one is called by hand below.
    changed(record) {
      const one = about(record.biddingInfoId)
      one[type.id] = record[type.id]
      type.changed?.(record)
      // A draft, with status 0 or none, is linked to its bidding but doesn't touch the to-do list
      // or the next person.
      if (!Number(record.status)) return
      begun(code, one.id, record)
      one.nextStepPersonId = record.taskHandledById || one.biddingById
      if (reopenWithdrawn(record)) return ask(one)
      // `isThrough` lets a record advance its bidding once, even if the hook runs again after
      // approval.
      if (record.endStatus !== '1' || record.isThrough) return
      record.isThrough = true
      // Approving phase '1' gives '2', which has an entry in `steps`, so `ask` announces the
      // prequalification. '2' gives '3' and '7' gives '8', for which nothing is announced.
      Object.assign(one, { flowStatus: String(Number(phase) + 1), nextStepPersonId: one.biddingById })
      ask(one)
    },
  })
}

const documents = ['招标项目清单', '结算方式', '付款方式', '技术要求', '施工图/深化图纸', '工期要求', '界面划分表', '供应商资格预审名单'].map(
  (documentName, index) => {
    const { userId, nickName, jobs } = person(index % 4 ? '冯技明' : '褚图南')
    const { deptId, deptName } = jobs[0]!
    return { documentName, deptId, deptName, compileDutyPersonId: userId, compileDutyPersonName: nickName, requiredCompletionDate: day(6), documentCode: '1' }
  },
)

const compilations = step({
  phase: '1',
  id: 'biddingDocumentCompileId',
  reply: 'record',
  detail: api.biddingDocumentCompile_getInfo,
  save: {
    [api.biddingDocumentCompile_addOrEdit]: ['发起人', '采购总监审批'],
    [api.biddingDocumentCompile_addOrEditBiddingDocumentInfo]: ['编制责任人确认'],
  },
  nodes: [task('编制责任人确认', by.field('signerId'), { phase: 'sign', mode: 'AND' }), approval('采购总监审批', by.people('秦采薇'), { phase: 'audit' })],
  changed: ({ biddingDocumentInfoList: documents = [] }) => documents.forEach((each: Body) => (each.biddingDocumentInfoId ||= newId())),
  rows: [
    sent(
      {
        biddingInfoId: biddings[4]!.id,
        biddingDocumentInfoList: documents,
        signerId: [...new Set(documents.map(({ compileDutyPersonId }) => compileDutyPersonId))].join(),
      },
      '尤购明',
    ),
  ],
})

// Has to come after `compilations`, as it tests the link that the form's `changed` writes: a
// bidding that already has a compilation is not announced as due.
for (const one of biddings) if (!one.biddingDocumentCompileId) ask(one)

export default area(
  compilations,
  {
    [api.biddingInfo_getInfo]: (_body, { id }) => about(id),
    /** A signer sends his own documents only. */
    [api.biddingDocumentCompile_addOrEditBiddingDocumentInfo]({ biddingDocumentInfoList: own, ...body }, call) {
      const id = body.biddingDocumentCompileId
      const known = compilations[api.biddingDocumentCompile_getInfo]!({}, { ...call, id }) as Body
      // Walks the stored list, so its order and the other signers' documents survive. With A and B
      // stored and a new B sent, the result is the stored A and the sent B; a sent document with
      // an unknown id is left out.
      const all = known.biddingDocumentInfoList.map(
        (each: Body) => own.find(({ biddingDocumentInfoId }: Body) => biddingDocumentInfoId === each.biddingDocumentInfoId) ?? each,
      )
      // Calls the handler that `compilations` holds under this same path, so the full list is
      // saved and this wrapper doesn't call itself.
      return compilations[api.biddingDocumentCompile_addOrEditBiddingDocumentInfo]!({ ...body, biddingDocumentInfoList: all }, call)
    },
    [api.supplier_otherList]: () => suppliers,
    [api.biddingDocumentAccept_getInfo]: (_body, { id }) => received[id],
  },
  step({
    phase: '2',
    id: 'biddingPrequalificationId',
    detail: api.biddingPrequalification_getInfo,
    save: api.biddingPrequalification_saveOrUpdateData,
    nodes: [approval('采购总监审批', by.people('秦采薇'))],
  }),
  step({
    phase: '7',
    id: 'biddingNegotiationId',
    reply: 'record',
    detail: api.biddingNegotiation_getInfo,
    save: api.biddingNegotiation_addOrEdit,
    nodes: [approval('采购总监审批', by.people('秦采薇'))],
  }),
)
