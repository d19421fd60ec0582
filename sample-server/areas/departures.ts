/*
 * Serves two kinds of requests about staff: departures, and appeals against points deducted for
 * overdue tasks. Each has a flow of two steps. The deductions in an appeal look up a process by
 * its form code, so that they can refer to a real record.
 */
import * as api from '@/api'
import { approval, area, by, newId, paper, person, records, sent, task, workday } from '../kit'
import { processes } from '../flow/engine'
import { plainStep } from '../inspections'

/**
 * Someone without an account, like the temporary worker below, has an empty `userId`.
 */
const departure = (nickName: string, userId = '') => ({ nickName, userId, archive: '0', departureDate: '', departureProve: '' })

const deduction = (jobCategory: string, formCode: string, score: number) => ({
  id: newId(),
  jobCategory,
  deductionReason: '待办超时 2 天未处理',
  deductionTime: `${workday(-3)} 18:00:00`,
  score,
  businessCode: formCode,
  // A getter, so that processes started after this module has loaded are found too. If no process
  // has the form code, each read gives a new id. Spreading a deduction into another object would
  // fix the value at that moment.
  get businessId() {
    return processes.find(({ flow }) => flow.formCode === formCode)?.businessId ?? newId()
  },
  sysErrFlag: '',
})
const appeal = (title: string, proof: string) => ({
  title,
  remark: `附${proof}。`,
  fileInfoList: [paper(proof)],
  sysErrFlag: '',
  itemList: [deduction('收文管理', 'incoming_dispatches_manage', 2), deduction('用章申请', 'f_no_such_form', 1)],
})

/**
 * The first appeal has passed its approval and waits for the points to be checked; the second
 * still waits for that approval.
 */
export default area(
  records({
    detail: api.getUnitPersonDeparture,
    save: api.saveOrUpdateUnitPersonDeparture,
    id: 'departureId',
    flowCode: 'vora_unit_person_departure',
    title: ({ nickName }) => `${nickName}的离职办理`,
    flow: {
      name: '离职办理',
      nodes: [task('填写离职信息', by.people('周明远'), { phase: 'start', actions: plainStep }), approval('人力总监审批', by.people('施仁和'))],
    },
    rows: [sent(departure('潘施行', person('潘施行').userId), '张招贤'), sent(departure('临时工王小二'), '张招贤')],
  }),
  records({
    detail: api.appeal_getDataInfo,
    save: api.saveOrUpdateData,
    id: 'appealId',
    flowCode: 'waiting_overtime_appeal',
    title: ({ createBy }) => `${createBy}的红灯申诉`,
    flow: { name: '红灯申诉', nodes: [approval('部门负责人审批', by.people('赵铁柱')), task('核实扣分', by.people('周明远'))] },
    rows: [sent(appeal('系统升级期间无法打开待办', '系统维护公告'), '李建军', 1), sent(appeal('出差途中没有网络', '出差行程单'), '水清源')],
  }),
)
