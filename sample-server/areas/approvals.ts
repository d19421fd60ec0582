import * as api from '@/api'
import {
  allOf,
  approval,
  area,
  branch,
  by,
  copy,
  defineFlow,
  department,
  eachOf,
  oneOf,
  photo,
  records,
  sent,
  step,
  task,
  when,
  whenBy,
  whenField,
} from '../kit'

// Everything that a definition can hold. A record of this flow is saved as a general approval with this `typeCode`.
defineFlow('demonstration', {
  name: '流程演示',
  titles: { amount: '金额', budget: '预算', kind: '类别', days: '天数', checkerIds: '验收人员', targetDeptId: '接收部门', remark: '备注' },
  nodes: [
    approval('部门负责人审批', by.posts('工程经理', '部门经理'), { mode: 'AND', quickAgree: true }),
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

export default area(
  records({
    list: api.generalApproval_list,
    detail: api.generalApproval_get,
    save: api.generalApproval_addOrEdit,
    remove: api.generalApproval_remove,
    flowCode: ({ typeCode }) => typeCode,
    title: ({ title, createBy }) => title ?? `${createBy}提交的审批`,
    reply: 'record',
    rows: [
      { typeCode: 'general_approval_type_03', type: '通用审批', title: '关于增加塔吊的请示', content: '拟在 3#楼增加一台塔吊。', createBy: '周明远' },
      sent({ typeCode: 'general_approval_type_07', type: '普通用印', title: '云湖花园一期监理函件用印', dataTypeCode: '03', dataType: '函件', photos: [photo] }, '李建军', 1),
      sent({ typeCode: 'general_approval_type_13', type: '请示报告', title: '关于项目部食堂改造的请示' }, '苏大力', 2),
    ],
  }),
)
