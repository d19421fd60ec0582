/*
 * Handles the closing items of projects, from drafts gathered in a plan to items in a flow of work
 * and inspection. The plan is not stored as such: `draft` puts it together from the items that
 * have no process yet, and `plans` just remembers an id for it. `save` takes a plan apart and
 * saves its items one by one through `ofItems`. The `items` array also serves as the rows of
 * `ofItems`, so it has to be changed in place.
 */
import * as api from '@/api'
import { approval, area, by, day, newId, page, person, photo, projectOf, records, Refusal, sent, task, type Area, type Body, type Call } from '../kit'

/**
 * `teamUserId` joins the ids of the responsible person and the team with a comma, and the 销项 task
 * takes its people from it. `more` comes last, so a sample can put one person in for both.
 */
const item = (place: number, outputContent: string, outputLocation: string, more: object = {}) => {
  const [responsible, team, inspector] = ['李建军', '罗大锤', '窦质优'].map(person)
  return {
    ...projectOf(place),
    ...{ outputContent, outputLocation, deadline: day(7), updateDate: day(-1), finishStatusValue: '待提交', problemPhotoList: [photo] },
    ...{ responsibleUserId: responsible!.userId, responsibleUserName: responsible!.nickName },
    ...{ teamConstructionUserId: team!.userId, teamConstructionUserName: team!.nickName, supplierName: '杭州众诚劳务有限公司' },
    ...{ inspectionUserId: inspector!.userId, inspectionUserName: inspector!.nickName },
    // Each of them sends the whole item, with what the other has not done yet.
    ...{ responsibleUserFinishDate: null, responsibleUserOutputPhotoList: [], responsibleUserFinishRemark: null },
    ...{ teamFinishDate: null, teamOutputPhotoList: [], teamFinishRemark: null },
    ...{ teamUserId: `${responsible!.userId},${team!.userId}`, teamUserName: `${responsible!.nickName},${team!.nickName}` },
    ...more,
  }
}

/** The responsible person does the work too. */
const alone = {
  teamConstructionUserId: person('李建军').userId,
  teamConstructionUserName: '李建军',
  teamUserId: person('李建军').userId,
  teamUserName: '李建军',
}

/** Both have done their part, and it is to be looked at. */
const finished = {
  ...{ responsibleUserFinishDate: day(-1), responsibleUserOutputPhotoList: [photo], responsibleUserFinishRemark: '已复查，色泽一致' },
  ...{ teamFinishDate: day(-1), teamOutputPhotoList: [photo], teamFinishRemark: '已补刷两遍' },
}

const statuses: Record<string, string> = { start: '待提交', handle: '待销项', confirm: '待确认' }
const ends: Record<string, string> = { '2': '已撤销', '3': '已拒绝' }
const items: Body[] = [
  sent(item(0, '屋面防水局部起鼓返修', '售楼处屋面')),
  sent(item(0, '女儿墙涂料补刷', '售楼处屋面', finished), '李建军', 2),
  item(1, '地下车库地坪修补', '地下室 B 区', { createBy: '李建军' }),
  item(1, '配电房门锁更换', '1#楼配电房', { createBy: '李建军', ...alone }),
]

const ofItems = records({
  id: 'closingOutputManagementDetailId',
  detail: api.closing_output_management_detail,
  save: api.closing_output_management_detail_saveOrUpdateData,
  flowCode: 'e_closing_output_management_detail',
  title: ({ outputContent }) => `收尾销项：${outputContent}`,
  flow: {
    name: '收尾销项',
    titles: { teamUserId: '责任人和责任班组', inspectionUserId: '检查人' },
    nodes: [task('销项', by.field('teamUserId'), { mode: 'AND' }), approval('检查', by.field('inspectionUserId'), { phase: 'confirm' })],
  },
  // The phase is looked up first, then the way the flow ended. 'over' is not in `statuses`, so
  // with `endStatus` '3' it becomes 已拒绝 and with '1' it falls through to 已销项.
  changed: (record) => void (record.finishStatusValue = statuses[record.flowStatus] ?? ends[record.endStatus] ?? '已销项'),
  rows: items,
})

/** A project's items that are still being prepared, under the id of their plan. */
const plans = new Map<string, string>()
const draftsOf = (engineeringId: string) => items.filter((each) => each.engineeringId === engineeringId && !each.processInstanceId)

function draft({ engineeringId }: Body) {
  const detailList = draftsOf(engineeringId)
  if (!detailList.length) return null
  const { engineeringName, engineeringCode } = detailList[0]!
  // Made on first use and kept, so the plan has the same id while its items change.
  if (!plans.has(engineeringId)) plans.set(engineeringId, newId())
  return { closingOutputManagementId: plans.get(engineeringId), engineeringId, engineeringName, engineeringCode, detailList }
}

/**
 * `filter` lists what goes before the first `splice`, so removing elements doesn't disturb the
 * walk.
 */
const remove = (isGone: (each: Body) => boolean) => items.filter(isGone).forEach((each) => items.splice(items.indexOf(each), 1))

function save({ detailList = [], closingOutputManagementDetailDeleteIds: gone = [], status, ...plan }: Body, call: Call) {
  if (!plan.engineeringId) throw new Refusal('工程不能为空')
  const { engineeringId, engineeringName, engineeringCode } = plan
  remove(({ closingOutputManagementDetailId: id }) => gone.includes(id))
  // Spread last over the items below, so the plan's project and status win over an item's own.
  const about = { engineeringId, engineeringName, engineeringCode, updateDate: day(), status }
  for (const each of detailList) (ofItems as Required<Area>)[api.closing_output_management_detail_saveOrUpdateData]({ ...each, ...about }, call)
  // Worked out after saving: a plan sent without an id gets that of its remaining drafts, or a
  // fresh one if none are left.
  return plan.closingOutputManagementId ?? draft(plan)?.closingOutputManagementId ?? newId()
}

export default area(ofItems, {
  [api.closing_output_management_app_detail_page]: ({ engineeringId, ...paging }) =>
    page(
      items.filter((each) => each.engineeringId === engineeringId),
      paging,
    ),
  [api.closing_output_management_engineering_draft]: draft,
  [api.closing_output_management_saveOrUpdateData]: save,
  // `id` is the project's id here, not the plan's. Items already in a flow stay.
  [api.closing_output_management_delete]: (_body, { id }) => remove((each) => draftsOf(id).includes(each)),
})
