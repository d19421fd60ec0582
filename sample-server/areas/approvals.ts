/*
 * Describes the general approvals of the sample server: flow definitions, the things that can be
 * handed out, and the routes for both. A definition pairs its nodes with `ways`, functions that
 * name the branches a record takes by its fields. The records share one list and find their flow
 * by `typeCode`, which doubles as the flow's code. `settle` goes to `records` as `changed` and
 * works out the fields that follow from the flow's progress. The definitions run when the module
 * loads.
 */
import * as api from '@/api'
import {
  allOf,
  approval,
  area,
  branch,
  by,
  copy,
  day,
  defineFlow,
  department,
  eachOf,
  matches,
  newId,
  oneOf,
  page,
  pdf,
  person,
  records,
  sent,
  step,
  task,
  when,
  whenBy,
  whenField,
  type Body,
  type FlowNode,
  type Ways,
} from '../kit'
import { projects } from './clients'

// Everything that a definition can hold. A record of this flow is saved as a general approval with this `typeCode`.
defineFlow('demonstration', {
  name: '流程演示',
  ways: {
    // Checked in order, so a record over budget never counts as 大额: 60000 against a budget of
    // 50000 gives 超出预算, against 80000 it gives 大额, and 40000 against 80000 gives 其他. `Number` is
    // needed because two texts would compare letter by letter, '9' above '10'. Without a budget
    // the comparison with NaN is false and the amount alone decides.
    按金额审批: ({ amount, budget }) => (Number(amount) > Number(budget) ? '超出预算' : amount >= 50000 ? '大额' : '其他'),
    // Gives a list, since several branches of an `eachOf` can run side by side. The words must
    // equal the branch names in the node of the same name below.
    按类别会签({ kind, days }, { deptIds }) {
      // Kind `both` with 5 days takes all three branches. The last one needs either the department
      // or the days, and 3 and 7 themselves still count.
      const ways = [
        ...(kind === 'material' || kind === 'both' ? ['涉及材料'] : []),
        ...(kind === 'person' || kind === 'both' ? ['涉及人事'] : []),
        ...(deptIds.includes(department('工程管理中心').deptId) || (days >= 3 && days <= 7) ? ['工程中心或 3 至 7 天'] : []),
      ]
      // An empty array is truthy, so its length is tested. 其他 then stands alone and leads to the
      // empty step.
      return ways.length ? ways : '其他'
    },
    // 作废 leads to the approval that has `by.nobody` as its handler; 正常 adds no node.
    是否作废: ({ kind }) => (kind === 'void' ? '作废' : '正常'),
  },
  titles: { amount: '金额', budget: '预算', kind: '类别', days: '天数', checkerIds: '验收人员', targetDeptId: '接收部门', remark: '备注' },
  nodes: [
    approval('部门负责人审批', by.posts('工程经理', '部门经理'), { mode: 'AND' }),
    oneOf(
      '按金额审批',
      branch('超出预算', [whenField('amount', '>', 'budget')], approval('总经理审批', by.people('林国栋'), { id: 'chief' })),
      branch('大额', [when('amount', '>=', 50000)], approval('直接主管审批', by.leader(), { nobody: { nobodyFlag: true, handler: 'TO_PASS' } })),
      branch('其他', []),
    ),
    eachOf(
      '按类别会签',
      branch('涉及材料', [when('kind', 'IN', ['material', 'both'])], approval('材料部会签', by.role('部门经理'), { mode: 'OR' })),
      branch('涉及人事', [when('kind', 'IN', ['person', 'both'])], approval('人事会签', by.people('施仁和', '张招贤'), { mode: 'NEXT' })),
      branch(
        '工程中心或 3 至 7 天',
        {
          groupsType: 'OR',
          groups: [
            { groupType: 'AND', conditions: [whenBy({ type: 'dept', id: department('工程管理中心').deptId })] },
            { groupType: 'OR', conditions: [when('days', 'ABA', [3, 7])] },
          ],
        },
        approval('技术部会签', by.allLeaders, { nobody: { nobodyFlag: true, handler: 'TO_ADMIN' } }),
      ),
      branch('其他', [], step('EMPTY', '无需会签')),
    ),
    allOf(
      '并行办理',
      branch('验收', [], task('现场验收', by.field('checkerIds'))),
      branch('接收', [], task('部门接收', by.departmentField('targetDeptId'), { nobody: { nobodyFlag: true, handler: 'TO_USER' } })),
    ),
    step('DELAY', '等待 1 分钟'),
    step('TRIGGER', '通知外部系统'),
    task('指定人员办理', by.choice(true), { actions: { agree: false, refuse: false, transfer: false, afterAdd: false, recall: false } }),
    approval('复核', by.choiceAt('chief', '总经理审批', '成本会计'), { nobody: { nobodyFlag: true, handler: 'TO_PASS' } }),
    task('发起人确认', by.initiator, { phase: 'confirm' }),
    copy('抄送', by.people('苏婉清'), { shouldAdd: true }),
    oneOf('是否作废', branch('作废', [when('kind', '=', 'void')], approval('自动驳回', by.nobody)), branch('正常', [])),
  ],
})

defineFlow('unpublished', { name: '未发布流程', published: false, nodes: [approval('部门负责人审批', by.people('赵铁柱'))] })

/**
 * `kind('07')` gives `general_approval_type_07`. Definitions and sample rows both build their
 * codes here, so a record's `typeCode` finds its flow.
 */
const kind = (code: string) => `general_approval_type_${code}`
/**
 * One node object opens each flow made by `define`, so a change to it reaches them all.
 */
const audit = approval('部门负责人审批', by.people('周明远'))
const titles = { certificateAdministratorId: '证章管理人', dataDealById: '资料办理人', hasDealById: '是否移交资料' }
/**
 * The value may come as the number 1 or the text '1'; `String` makes them equal. A missing value
 * becomes 'undefined' and so takes 不移交.
 */
const ways: Ways = { 是否移交: ({ hasDealById }) => (String(hasDealById) === '1' ? '移交' : '不移交') }
/**
 * Each flow gets the same titles and ways, though only the one with code 16 has a node named 是否移交
 * that uses them.
 */
const define = (code: string, name: string, ...nodes: FlowNode[]) => defineFlow(kind(code), { name, titles, ways, nodes: [audit, ...nodes] })

/**
 * Reads the handler from the record itself, so the request must name its administrator. The
 * `borrowing` rows below do so with the user id of 金证齐.
 */
const keeper = by.field('certificateAdministratorId')
for (const [code, name] of [
  ['01', '借证申请'],
  ['02', '借章申请'],
] as const)
  define(code, name, task('证章管理人办理', keeper), task('归还', keeper, { phase: 'return' }))
define('04', '办公设备申请', task('行政部办理', by.people('严文秘')))
define('06', '离职申请', task('工作交接', by.people('孔培英'), { phase: 'confirm' }))
define('07', '普通用印', task('用印办理', by.people('严文秘')))
// Bids are judged by those who hold the post in the project.
for (const [code, name] of [
  ['08', '投标用印'],
  ['09', '合同用印'],
] as const)
  define(code, name, approval('项目经理审批', by.posts('项目经理')), task('用印办理', by.people('严文秘')))
define('11', '设备申购', task('申购办理', by.people('尤购明')))
define('12', '刻章申请', task('刻章办理', by.people('严文秘')))
define('13', '请示报告', approval('总经理审批', by.people('林国栋')), copy('抄送', by.people('苏婉清')))
define('14', '开票申请', task('开票办理', by.people('姜会平')))
// The branch reads `hasDealById` and the task after it reads its handler from `dataDealById`, so
// both must be in the record by the time 指定资料办理人 is done. The phase `deptHandle` is the word that
// `settle` looks for in `processNode`; rename both together.
define(
  '16',
  '资料移交',
  task('指定资料办理人', by.people('曹行简')),
  oneOf('是否移交', branch('移交', [when('hasDealById', '=', '1')], task('移交资料', by.field('dataDealById'), { phase: 'deptHandle' })), branch('不移交', [])),
)

/**
 * `more` is spread last and so can replace the defaults. It brings the `typeCode` that the list
 * routes filter by.
 */
const item = (name: string, number: string, more: object) => ({ id: newId(), name, number, state: '0', ...more })
const certificates = [
  item('营业执照正本', 'ZZ-2019-001', { type: '营业执照', typeCode: '01' }),
  item('营业执照副本（2-1）', 'ZZ-2019-002', { type: '营业执照', typeCode: '01' }),
  item('建筑工程施工总承包壹级资质证书副本', 'ZZ-2021-017', { type: '资质证书', typeCode: '02' }),
  item('安全生产许可证副本', 'ZZ-2022-003', { type: '安全生产许可证', typeCode: '03' }),
]
const seals = [item('集团公章', 'YZ-001', { type: '1', typeCode: '01' }), item('第一工程公司公章', 'YZ-002', { type: '0', typeCode: '01' })]
/**
 * The type is '1' unless given, as for the printer, which passes '2'.
 */
const device = (equipmentName: string, equipmentCode: string, equipmentStyle: string, equipmentType = '1') => ({
  id: newId(),
  equipmentName,
  equipmentCode,
  equipmentStyle,
  equipmentType,
  equipmentStatus: '1',
  state: '0',
})
const devices = [
  device('笔记本电脑', 'SB-0031', 'ThinkPad T14 16G/512G'),
  device('笔记本电脑', 'SB-0032', 'ThinkPad T14 16G/512G'),
  device('打印机', 'SB-0107', 'A3 彩色激光', '2'),
]

/** Notes in the record what the handler has handed out, and how far its flow is. */
function settle(record: Body) {
  // Both fields are read before they are deleted: they tell what was chosen in this step and
  // shouldn't stay in the record.
  const { businessIds, businessMap, processNode } = record
  delete record.businessIds
  delete record.businessMap
  // A step that sends no ids leaves the three lists as they were, so what was handed out earlier
  // isn't wiped. With ids, all three are replaced, and one without a match becomes empty.
  if (businessIds?.length) {
    // The ids don't say what kind of thing they mean, so each list is searched for all of them. An
    // id found nowhere is dropped silently.
    const handedOut = <T extends { id: string }>(list: T[]) => list.filter(({ id }) => businessIds.includes(id))
    record.unitCertificate = handedOut(certificates)
    record.unitSeal = handedOut(seals)
    // Each device is copied before it gets its `backFlag`; otherwise the flag would land in the
    // shared `devices` and show in every other record. `businessMap` must come along whenever a
    // device is among the ids, for it is read by device id.
    record.officeEquipmentInfos = handedOut(devices).map((each) => ({ ...each, backFlag: businessMap[each.id] }))
  }
  // Becomes true when the flow with code 16 reaches `deptHandle` and stays true once it is over.
  // For the other codes it is false.
  record.isAfterHandle = record.typeCode === kind('16') && ['deptHandle', 'over'].includes(processNode)
  // Empty while the flow is at `start` or `audit`, and cleared again if it goes back there.
  record.auditTime = ['start', 'audit'].includes(processNode) ? '' : day()
  // A record that returns to `start` gets '0' back, the state that `request` gives a new one.
  record.state = processNode === 'start' ? '0' : '1'
}

/**
 * Takes the short code, such as '07', and stores the long one. Fields in `more` win over the
 * defaults, so a row can bring its own `files`.
 */
const request = (code: string, type: string, title: string, more: object = {}) => ({ typeCode: kind(code), type, title, state: '0', files: [], ...more })
const borrowing = {
  certificateTypeCode: '01',
  certificateType: '营业执照',
  certificateAdministratorId: person('金证齐').userId,
  certificateAdministratorName: '金证齐',
}
/** Those that the group has signed up for, the first one just now. */
const signedUp = projects.slice(2)
/**
 * Needs at least three projects: `slice(2)` would otherwise be empty and this line would throw
 * while the module loads.
 */
const { projectId: bidFileId, projectName: bidFile, projectCost } = signedUp[0]
/**
 * The project's cost is multiplied by 10,000 to get the amount, so 1200 becomes 12,000,000.
 */
const bid = { bidFile, bidFileId, bidType: '经济标', bidTypeCode: '2', amount: projectCost * 10_000 }

export default area(
  records({
    list: api.generalApproval_list,
    detail: api.generalApproval_get,
    save: api.generalApproval_addOrEdit,
    remove: api.generalApproval_remove,
    // No single flow serves this list: each record names its own.
    flowCode: ({ typeCode }) => typeCode,
    // The fallback is for a missing title only; an empty text is kept as it is.
    title: ({ title, createBy }) => title ?? `${createBy}提交的审批`,
    changed: settle,
    rows: [
      request('03', '通用审批', '关于增加塔吊的请示', {
        // Written on a PC.
        content: '<p style="text-indent: 2em;">拟在3#楼增加一台塔吊。</p><p>月租&lt;5万元。</p>',
        createBy: '周明远',
      }),
      sent(request('07', '普通用印', '云湖花园一期监理函件用印', { dataTypeCode: '03', dataType: '函件' }), '李建军', 1),
      sent(request('13', '请示报告', '关于项目部食堂改造的请示'), '苏大力', 2),
      sent(request('01', '借证申请', '投标借用营业执照', borrowing), '李建军', 1),
      sent(request('02', '借章申请', '竣工验收盖章', { ...borrowing, certificateType: '公章' }), '李建军', 2),
      sent(request('04', '办公设备申请', '新到岗施工员办公设备', { estimatedPrice: 6500 }), '李建军', 1),
      sent(request('06', '离职申请', '本人因家庭原因申请离职'), '潘施行', 1),
      sent(request('08', '投标用印', `${bidFile}投标文件用印`, { ...bid, files: [pdf] }), '李建军'),
      sent(
        request('16', '资料移交', '调取云湖花园一期竣工图', { dataName: '竣工图', dataDeptName: '技术部', dataDeptId: department('技术部').deptId }),
        '李建军',
        1,
      ),
    ],
  }),
  {
    // `typeCode` is taken out for the filter, and `page` gets just the rest of the body.
    [api.unitCertificate_list]: ({ typeCode, ...body }) =>
      page(
        certificates.filter((each) => matches(each, typeCode, ['typeCode'])),
        body,
      ),
    // Works as for the certificates. Both seals have `typeCode` '01', so that code finds the two
    // of them.
    [api.unitSeal_list]: ({ typeCode, ...body }) =>
      page(
        seals.filter((each) => matches(each, typeCode, ['typeCode'])),
        body,
      ),
    // The whole list goes to `page`, including devices that a record already holds, since `settle`
    // doesn't mark them as handed out.
    [api.officeEquipmentInfo_getList]: (body) => page(devices, body),
    // Offers the same projects that the sample bid takes its file from, so the bid's `bidFileId`
    // can be found in this list.
    [api.listAboveSignup]: (body) => page(signedUp, body),
  },
)
