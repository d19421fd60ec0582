/*
 * Keeps hot-work permits in memory and runs two flows over the same record: first the approval and
 * watch of the permit, then the putting right of what the watch found. A problem that demands
 * rectification reopens a finished permit by way of `teamFlowStatus`, and from then on the flow
 * code and title change with it. Reading and saving go through wrappers around the handlers that
 * `records` makes, while the lists are computed from `rows` at each call.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, madeOn, page, person, photo, projects, records, sent, task, type Body, type Handler } from '../kit'
import { personById } from '../data/people'
import { problem } from '../data/problems'
import { about, document, isOrdered, isPunished, outcomeOf, plainStep } from '../inspections'

const [project] = projects

defineFlow('e_fire_work', {
  name: '动火管理',
  nodes: [approval('项目经理审批', by.people('周明远')), task('安全员监护', by.field('safetyPersonId'), { actions: plainStep })],
  titles: { safetyPersonId: '安全员' },
})
// Begins with the first answer of whoever follows up.
defineFlow('e_rectification_task_5', {
  name: '动火整改',
  nodes: [approval('整改复核', by.field('safetyPersonId'), { phase: 'review' })],
  titles: { safetyPersonId: '安全员' },
})

const rectifier = person('罗大锤')
const officer = person('水清源')
/**
 * `more` is spread last, so a row can override any default, such as the fire level, or add what
 * was found at the site.
 */
const permit = (firePart: string, more: Body = {}): Body => ({
  ...project,
  fireTypeCode: '02',
  fireType: '气割二级动火区',
  fireLevelCode: '02',
  fireLevel: '二级',
  buildingBasementId: project!.engineeringBuildingInfoList[0]!.id,
  buildingBasement: '1#楼',
  firePart,
  supplierId: '77520000000000000',
  supplierName: '杭州众诚劳务有限公司',
  supplierFollowUpId: rectifier.userId,
  supplierFollowUpName: rectifier.nickName,
  fireStartTime: `${day(1)} 08:00`,
  fireEndTime: `${day(2)} 17:00`,
  remark: '预埋件切割，配灭火器两具、接火斗一只',
  safetyPersonId: officer.userId,
  safetyPersonName: officer.nickName,
  followUpType: '1',
  fireTeamId: rectifier.userId,
  fireTeamName: rectifier.nickName,
  ...more,
})

/** Work that is under way, and was looked at. */
const watched = { ...madeOn(day(-1), '07:10:00'), fireStartTime: `${day(-1)} 08:00`, fireEndTime: `${day()} 17:00`, picList: [photo] }
const ordered = { ...watched, whetherRectification: '1', punishmentAmount: 0, fireContentList: [problem('接火斗未设置')] }
/**
 * The first-level permit ends at 07:00 on its second day, 23 hours after its start at 08:00. The
 * default end of 17:00 would make it 33 hours.
 */
const rows: Body[] = [
  permit('二层梁底', {
    createBy: '李建军',
    fireTypeCode: '01',
    fireType: '高处电焊一级动火区',
    fireLevelCode: '01',
    fireLevel: '一级',
    fireEndTime: `${day(2)} 07:00`,
  }),
  sent(permit('屋面女儿墙')),
  sent(permit('地下室集水井'), '李建军', 1),
  sent(permit('楼梯间扶手', ordered), '李建军', 2),
]
/**
 * Looking at the first problem is enough, because `changed` writes the same status to all problems
 * of a record.
 */
const isAnswered = ({ fireContentList }: Body) => Boolean(fireContentList?.[0]?.flowStatus)

/**
 * Keeps three statuses in step: the record's `flowStatus`, its `teamFlowStatus` and the
 * `flowStatus` of each problem. The first branch follows a rectification that is open, the second
 * opens one.
 */
function changed(record: Body) {
  const problems: Body[] = record.fireContentList ?? []
  const tell = (status: string) => {
    record.teamFlowStatus = status
    for (const each of problems) each.flowStatus = status
  }
  if (record.teamFlowStatus === 'reply' || record.teamFlowStatus === 'review') {
    // A rectification that is sent back goes to whoever has answered it. The permit doesn't become a draft again.
    if (record.flowStatus === 'start') record.flowStatus = 'reply'
    // A permit that has just been reopened still reads `over` but has an empty
    // `processInstanceId`. Without this test a second call would close the rectification before
    // anybody answered. Once a new process has an id, its `over` is passed on.
    if (record.flowStatus !== 'over' || record.processInstanceId) tell(record.flowStatus)
  } else if (record.flowStatus === 'over' && record.endStatus === '1' && !record.teamFlowStatus && problems.some(isOrdered)) {
    // Opening needs a finished permit with `endStatus` '1', no earlier rectification and at least
    // one ordered problem. As `tell` fills `teamFlowStatus`, the same permit can't be opened here
    // twice.
    tell('reply')
    // Cutting the tie to the finished process is what marks the rectification as not yet started,
    // both for the test above and for `detail`.
    record.processInstanceId = ''
  }
}

const type = records({
  detail: api.getFireInfo,
  save: api.saveOrUpdateFire,
  remove: api.deleteFire,
  id: 'fireId',
  // Both the code and the title are worked out from the record as it stands, so they switch
  // together as soon as the problems carry a status.
  flowCode: (record) => (isAnswered(record) ? 'e_rectification_task_5' : 'e_fire_work'),
  title: (record) => `${record.createBy}的${isAnswered(record) ? '动火整改' : '动火作业'}`,
  changed,
  monthly: true,
  rows,
})

const detail: Handler = (body, call) => {
  const record = type[api.getFireInfo]!(body, call) as Body
  // A record past its draft without a process gets an empty `processParam`, set on a copy so that
  // the stored record stays as it was.
  return record.processInstanceId || record.flowStatus === 'start' ? record : { ...record, processParam: {} }
}

/** What was put right badly goes back to whoever has answered, though the reviewer agrees. */
const save: Handler = (body, call) => {
  // The stored row decides whether this is a review, and it has to be read before the save below
  // moves the status on.
  const isReview = rows.find(({ fireId }) => fireId === body.fireId)?.teamFlowStatus === 'review'
  const params = body.processParam?.processHandlerParams
  // One problem with `reviewOpinions` '1' is enough to send the whole record back. The parameters
  // are changed in place, so the handler called next sees a recall to the root instead of the
  // action that was sent.
  if (isReview && params && body.fireContentList.some(({ reviewOpinions }: Body) => reviewOpinions === '1'))
    Object.assign(params, { action: 'recall', targetNode: 'root' })
  return type[api.saveOrUpdateFire]!(body, call)
}

const texts: Record<string, string> = { start: '待提交', audit: '待审批', handle: '待监护', reply: '待整改', review: '待复核', over: '已审批' }
/**
 * Builds a list handler from two functions: `concerns` picks the problems that count, `of` adds
 * the fields peculiar to the list. Drafts are left out, and so are permits with `endStatus` '0'
 * unless a rectification has begun. `yearMonth` is compared as the beginning of `createTime`.
 */
const notices =
  (concerns: (each: Body) => boolean, of: (problems: Body[]) => object): Handler =>
  ({ engineeringId, yearMonth, ...body }) =>
    page(
      rows
        .filter(
          (row) =>
            row.flowStatus !== 'start' &&
            row.engineeringId === engineeringId &&
            row.createTime.startsWith(yearMonth) &&
            (row.endStatus !== '0' || row.teamFlowStatus),
        )
        .flatMap((row) => {
          const problems = (row.fireContentList ?? []).filter(concerns)
          // A permit without a problem of the wanted kind yields no entry, otherwise one entry
          // stands for all its problems.
          if (!problems.length) return []
          // The status shown is that of the rectification, not that of the permit.
          const { fireId: businessId, createTime, fireTeamName, teamFlowStatus: flowStatus } = row
          return [
            {
              ...about(problems),
              businessTypeName: '动火管理',
              businessTypeCode: 'e_fire_work',
              businessId,
              createTime,
              flowStatus,
              rectificationTeamName: fireTeamName,
              supplierName: row.supplierName,
              ...of(problems),
            },
          ]
        }),
      body,
    )

export default area(type, {
  [api.getFireInfo]: detail,
  [api.saveOrUpdateFire]: save,
  [api.appFireList]: ({ engineeringId, ...body }) =>
    page(
      rows
        .filter((row) => row.engineeringId === engineeringId)
        .map((row) => {
          const { rectificationPunishResult: rectificationPunishmentResult, ...outcome } = outcomeOf(row.fireContentList)
          const { fileInfoList, problemDescriptionList } = about(row.fireContentList ?? [])
          // An open rectification makes a finished permit count as unfinished: `endStatus` '1'
          // with `teamFlowStatus` 'reply' is listed as '0', and as '1' again once the team's
          // status is 'over'.
          const endStatus = row.teamFlowStatus && row.teamFlowStatus !== 'over' ? '0' : row.endStatus
          return { ...row, ...outcome, fileInfoList, problemDescriptionList, rectificationPunishmentResult, endStatus, flowStatus: texts[row.flowStatus] }
        }),
      body,
    ),
  [api.appRectificationList]: notices(isOrdered, () => ({})),
  [api.appPunishmentList]: notices(isPunished, (problems) => ({
    punishmentAmountList: problems.map(({ punishmentAmount }) => Number(punishmentAmount) || 0),
    scoreList: problems.map(({ score }) => Number(score) || 0),
  })),
  [api.getRectificationPDF]: document,
  [api.getPunishmentPDF]: document,
  [api.getUserList]: ({ userId }) => {
    const found = personById(userId)
    // One of the foremen has no account.
    return found && found.nickName !== '安木林' ? [{ userId, nickName: found.nickName }] : []
  },
})
