/*
 * Provides sample records and handlers for second-tier inspections, overdue tasks, schedule nodes,
 * profit distribution and information management. Most of it is built with `records`, which takes
 * a detail path, a save path, a flow and rows. An inspection goes on in a second flow for
 * rectification, whose status and files are written back to or read into the inspection. Overdue
 * tasks are handled outside `records`: their processes are started while the module loads and kept
 * in a list parallel to the records.
 */
import * as api from '@/api'
import { newId, Refusal, type Call } from '../basics'
import { person } from '../data/people'
import { accountOf } from '../data/accounts'
import { clientContractOf, park, store } from '../data/secondTier'
import { flowOf } from '../flow/definitions'
import { handleTask, processesOf, startProcess } from '../flow/engine'
import { goesOnIn } from '../flow/secondFlow'
import { approval, area, by, day, defineFlow, pdf, photo, records, sent, task, type Body } from '../kit'

const manager = by.people('周明远')

/**
 * `more` is spread last so that a row can replace defaults, as the distribution box problem does
 * with its `inspectTypeName`.
 */
const problem = (problemDescription: string, followedBy: string, more: object = {}) => ({
  contentId: newId(),
  problemPhotoList: [photo],
  problemDescription,
  typeName: '安全',
  inspectTypeName: '临边防护',
  whetherRectification: '1',
  rectificationPeriod: day(3),
  rectificationUserId: person(followedBy).userId,
  rectificationUserName: followedBy,
  rectificationPhotoList: [],
  ...more,
})
/**
 * Advice needs no rectification, so the deadline and the person that `problem` filled in are
 * blanked again.
 */
const advice = (problemDescription: string) => ({
  ...problem(problemDescription, '李建军'),
  ...{ whetherRectification: '0', rectificationPeriod: '', rectificationUserId: '', rectificationUserName: '' },
})
/**
 * The ids of those who must act are joined by commas in the order of the problems. The reply step
 * of the rectification flow is assigned through this field.
 */
const inspection = (place: typeof park, ...problems: ReturnType<typeof problem>[]) => ({
  ...place,
  checkDate: day(-1),
  fileInfoList: [pdf, photo],
  inspectContentList: problems,
  followedById: problems.map(({ rectificationUserId }) => rectificationUserId).join(),
})

defineFlow('s_daily_inspect', { name: '二级巡检', nodes: [approval('巡检审批', manager)] })
defineFlow('s_rectification_task_inspect', {
  name: '二级巡检整改',
  begins: '下发整改',
  nodes: [task('整改回复', by.field('followedById'), { phase: 'reply', mode: 'AND' }), approval('整改复核', by.people('赵铁柱'), { phase: 'review' })],
})

const title = ({ engineeringName }: Body) => `安全质量巡检：${engineeringName}`
/**
 * Kept as a named array because the detail handler in the export also searches it by `dataId`.
 */
const inspections: Body[] = [
  sent(inspection(park, problem('三层楼梯口缺少防护栏杆', '李建军'), problem('配电箱门未关', '凤施工', { inspectTypeName: '临时用电' })), '何安平'),
  sent(inspection(store, problem('钢梁焊缝未打磨', '李建军', { typeName: '质量', inspectTypeName: '' }), advice('材料标识牌褪色')), '何安平'),
]
const inspecting = records({
  detail: api.dailyInspectGetDailyInspect,
  save: api.dailyInspectSaveOrUpdateDailyInspect,
  flowCode: 's_daily_inspect',
  title,
  /** What was found is put right in a flow of its own, which knows the record by another id. */
  changed: goesOnIn('s_rectification_task_inspect', (record) => {
    // The new `dataId` has to be set before the return, since `businessId` reads it.
    Object.assign(record, { dataId: newId(), instanceStatus: '2' })
    return {
      title: title(record),
      businessId: record.dataId,
      changed(each) {
        // Must come before the next line, which overwrites the status. A rectification at 'review'
        // leaves 'review' here and 'over' in `flowStatus`, so the inspection itself still reads as
        // finished.
        each.teamFlowStatus = each.flowStatus
        each.flowStatus = 'over'
      },
    }
  }),
  /** What the steps of that flow came with. */
  view(record) {
    // Index 1 is the second process of the record. Until there is one, the steps are empty and so
    // are both file lists.
    const steps = processesOf(record)[1]?.entries ?? []
    // Matches on the node names defined for 's_rectification_task_inspect', so renaming a node
    // there means renaming it in `view` too. Files of several replies are flattened into one list.
    const filesOf = (name: string) => steps.filter(({ taskNodeName }) => taskNodeName === name).flatMap(({ fileInfoList }) => fileInfoList)
    return { replyFileInfoList: filesOf('整改回复'), reviewFileInfoList: filesOf('整改复核') }
  },
  rows: inspections,
})

/** A task that is overdue waits for a report; nothing is approved. */
const delayCode = 's_node_schedule_management_delay_task'
defineFlow(delayCode, { name: '超时任务', nodes: [task('填报完成情况', manager)] })
/**
 * The first date agrees with the milestone of the same name: 195 days after a start at `day(-200)`
 * is `day(-5)`.
 */
const delayed = [
  { nodeName: '主体结构封顶', endDate: day(-5) },
  { nodeName: '砌体工程验收', endDate: day(-3) },
].map((node) => ({ ...park, ...node, id: newId(), projectTypeName: '建筑工程', nodeType: null, fileInfoList: [] }) as Body)
/**
 * One process for each record, in the same order; `findDelayed` pairs them by position, so neither
 * list may be reordered or filtered alone.
 */
const items = delayed.map((record) =>
  startProcess({
    flow: flowOf(delayCode),
    title: `超时任务：${record.nodeName}`,
    businessId: record.id,
    record: { flowStatus: '' },
    initiator: person('姜会平'),
  }),
)
const findDelayed = ({ id }: Body) => {
  const place = delayed.findIndex((each) => each.id === id)
  // `findIndex` gives -1 for an unknown id, which has to be refused before it is used as an index.
  if (place < 0) throw new Refusal('任务不存在')
  return { record: delayed[place]!, item: items[place]! }
}

/** By how many days from the start they are due. */
const milestones: [string, number][] = [
  ['基础工程完工', 90],
  ['主体结构封顶', 195],
]
const shareOf = (assigner: string, distributionRatio: number) => {
  const { accountName: bankName, bank: bankAddress, bankAccounts: bankAccount } = accountOf(assigner)
  return { assigner, bankName, bankAddress, bankAccount, distributionRatio }
}
/**
 * The cost is the contract amount divided by 10,000, and the two shares, 60 and 40, add up to 100.
 */
const sharedOut = (project: typeof park) => ({
  ...project,
  projectCost: clientContractOf(project).contractAmount / 10_000,
  introduceUserName: '邹客来',
  guaranteedProfit: 8,
  fileInfoList: [pdf],
  itemList: [shareOf('邹客来', 60), shareOf('谢标书', 40)],
})

export default area(
  inspecting,
  {
    [api.dailyInspectGetDailyInspect]({ inspectId, dataId }: Body, call: Call) {
      // A caller that comes from the rectification flow may only know `dataId`, so the record's
      // own id is looked up from it. If neither matches, `id` is undefined.
      const id = inspectId ?? inspections.find((each) => each.dataId === dataId)?.id
      return inspecting[api.dailyInspectGetDailyInspect]!({ id }, call)
    },
    [api.nodeScheduleManagementDelayTaskDetail]: (body) => findDelayed(body).record,
    [api.nodeScheduleManagementReport](body, { user }) {
      const { record, item } = findDelayed(body)
      // The lookup above throws for an unknown id, so no task is handled and no record is changed
      // in that case.
      handleTask(item, user, {})
      // The reported fields are merged into the stored record itself, so the next detail request
      // shows them.
      return Object.assign(record, body).id
    },
  },
  records({
    detail: api.nodeScheduleManagementDetail,
    save: api.nodeScheduleManagementInsertUpdate,
    flowCode: 's_node_schedule_management',
    // The figures in the row fit together: from `day(-200)` to `day(340)` are the 540 days of
    // `workDay`, and a milestone due after 90 days falls on `day(-110)`.
    title: ({ projectName }) => `任务节点：${projectName}`,
    flow: { name: '任务节点', nodes: [approval('经营总监审批', by.people('戚经纬'))] },
    rows: [
      sent(
        {
          ...park,
          projectTypeName: '建筑工程',
          startDate: day(-200),
          completeDate: day(340),
          workDay: 540,
          fileInfoList: [],
          itemList: milestones.map(([nodeName, days], index) => ({
            taskNum: index + 1,
            nodeName,
            remark: `开工后 ${days} 日内完成，遇雨季顺延，并报公司备案`,
            endDate: day(days - 200),
          })),
        },
        '姜会平',
      ),
    ],
  }),
  records({
    detail: api.distributionManagementDetail,
    save: api.distributionManagementInsertUpdate,
    flowCode: 's_profit_distribution_management',
    title: ({ projectName }) => `利润分配：${projectName}`,
    flow: { name: '利润分配', nodes: [approval('经营总监审批', by.people('戚经纬'))] },
    rows: [
      sent(sharedOut(store), '姜会平'),
      // By this one something has been paid since.
      sent({ ...sharedOut(park), createTime: `${day(-9)} 15:32:00` }, '姜会平', 1),
    ],
  }),
  records({
    detail: api.informationManagement_detail,
    save: api.informationManagement_saveOrUpdateData,
    flowCode: 'secondary_information_management',
    // The destructured `title` is the record's field and hides the function of that name above.
    title: ({ title }) => `资料：${title}`,
    flow: { name: '二级资料管理', nodes: [approval('资料审批', manager)] },
    view: ({ id }) => ({ informationId: id }),
    rows: [sent({ ...store, title: '幕墙专项施工方案', fileType: '施工方案', fileInfoList: [pdf] }, '马文档')],
  }),
)
