import type { ApiPath } from '@/common/request'
import { newId, now, page, Refusal, type Area, type Body, type Call, type Handler } from './basics'
import { personById } from './data/people'
import { pdf } from './files'
import { by, defineFlow, flowOf, task } from './flow/definitions'
import { agreeForSample, flowOfRecord, handleTask, processesOf, startProcess, waitingTasks } from './flow/engine'
import { records, type RecordType } from './records'

export interface InspectionType extends Pick<RecordType, 'title' | 'rows' | 'changed' | 'remove'> {
  /** What lists call the kind, such as 日常巡检. */
  name: string
  side: (record: Body) => 'safety' | 'quality'
  id: string
  /** Field with the problems. */
  problems: string
  flowCode: (record: Body) => string
  /** The flow in which problems are put right, as the form knows it, and the title of its to-do items. */
  rectification: { flowCode: (record: Body) => string; title: string | ((record: Body) => string) }
  /** One path for the records, the rectifications and the punishments, told apart by `type`; or a path for each. */
  list: ApiPath | readonly [ApiPath, ApiPath, ApiPath]
  detail: ApiPath
  save: ApiPath
  /** The documents of notices. */
  documents: ApiPath[]
  /** Who looks at what was put right, when that isn't who inspected. */
  reviewer?: (record: Body) => string
  /** More for the rows of the records' list. */
  listed?: (record: Body) => object
  /** More for the rows of what has to be put right. */
  noticed?: (task: Body) => object
  /** Whom a list names until it is known what was found. */
  planned?: (record: Body) => string
  /** Which records a list of the project shows. */
  fits?: (record: Body, body: Body) => boolean
}

/** The notices of all kinds of inspections, for the lists of a side. */
const notices: { rectifications: (side: string) => Body[]; punishments: (side: string) => Body[] }[] = []
export const allRectifications = (side: string) => latestFirst(notices.flatMap((kind) => kind.rectifications(side)))
export const allPunishments = (side: string) => latestFirst(notices.flatMap((kind) => kind.punishments(side)))
const latestFirst = (rows: Body[]) => rows.sort((a, b) => b.createTime.localeCompare(a.createTime))

/** What was ordered (整改) and what was fined (处罚), counted through all kinds of inspections in the order of time. */
const counted: Readonly<Record<'ZG' | 'CF', Body[]>> = { ZG: [], CF: [] }
const numberOf = (kind: 'ZG' | 'CF', notice: Body) =>
  `${kind}-${String(counted[kind].length - latestFirst([...counted[kind]]).indexOf(notice)).padStart(3, '0')}`
/** Punishment notices that have been paid, by the problems that they are about. */
export const paid = new Set<string>()

export const isOrdered = ({ whetherRectification }: Body) => whetherRectification === '1'
export const isPunished = ({ whetherPunishment }: Body) => ['02', '03', '04'].includes(whetherPunishment)
const distinct = (values: string[]) => [...new Set(values.filter(Boolean))]

export const about = (problems: Body[]) => ({
  problemDescriptionList: problems.map(({ problemDescription }) => problemDescription),
  fileInfoList: problems.flatMap(({ problemPhotoList }) => problemPhotoList ?? []),
  supplierId: distinct(problems.map(({ supplierId }) => supplierId)).join(),
  supplierName: distinct(problems.map(({ supplierName }) => supplierName)).join(),
  rectificationTeamName: distinct(problems.map(({ rectificationTeamName }) => rectificationTeamName)).join(),
  rectificationPeriod: problems[0]?.rectificationPeriod,
  contentIds: problems.map(({ contentId }) => contentId).join(),
})

/** What came out of an inspection, for the kinds whose list tells it. */
export const outcomeOf = (problems: Body[] = []) => ({
  rectificationPunishResult: [problems.some(isOrdered) && '整改', problems.some(isPunished) && '处罚'].filter(Boolean).join('、'),
  problemPicList: about(problems).fileInfoList,
  rectificationOrPunishmentRemark: problems.some(isOrdered) ? `整改人：${about(problems.filter(isOrdered)).rectificationTeamName}` : '',
})

/** What a record's list says whom it concerns. */
const targetOf = (problems: Body[]) =>
  [problems.some(isOrdered) && '整改', problems.some(isPunished) && '处罚'].filter(Boolean).join('或').replace(/.+/, '$&对象:')

/**
 * A kind of inspection. Its record goes through its own flow, and then a rectification begins for each person who was named:
 * a record of its own, with `dataId`, that this person answers and the inspector reviews.
 */
export function inspections({ problems: listKey, id: idKey, rectification, fits = () => true, rows = [], ...type }: InspectionType): Area {
  const rectifications: Body[] = []
  const punishments: Body[] = []
  const problemsOf = (record: Body, rectificationTeamId?: string): Body[] =>
    (record[listKey] ?? []).filter((problem: Body) => !rectificationTeamId || (isOrdered(problem) && problem.rectificationTeamId === rectificationTeamId))
  const titleOf = (record: Body) => (typeof rectification.title === 'string' ? rectification.title : rectification.title(record))
  const of = (record: Body) => rectifications.filter(({ inspection }) => inspection === record)

  function begin(inspection: Body, rectificationTeamId: string) {
    const formCode = rectification.flowCode(inspection)
    const professionalId = type.reviewer?.(inspection) ?? inspection.createById
    const record: Body = { dataId: newId(), inspection, rectificationTeamId, professionalId, createTime: now() }
    rectifications.unshift(record)
    counted.ZG.unshift(record)
    const process = startProcess({
      flow: flowOf(formCode),
      title: titleOf(inspection),
      businessId: record.dataId,
      record,
      initiator: personById(inspection.createById)!,
      params: { processUsers: { reply: [{ id: rectificationTeamId }], review: [{ id: professionalId }] } },
      changed(each) {
        // The inspection's own flow is over; this one has a status beside it.
        each.teamFlowStatus = each.flowStatus
        each.flowStatus = 'over'
      },
    })
    // Only samples come with what has been put right, and judged.
    const problems = problemsOf(inspection, rectificationTeamId)
    if (problems.every(({ rectificationPhotoList }) => rectificationPhotoList?.length)) agreeForSample(process)
    if (problems.every(({ reviewOpinions }) => reviewOpinions)) agreeForSample(process)
  }

  function fine(inspection: Body, supplierId: string) {
    const punishment = { inspection, supplierId, createTime: now() }
    punishments.unshift(punishment)
    counted.CF.unshift(punishment)
  }

  const noticed = new Set<Body>()
  function changed(record: Body) {
    for (const problem of problemsOf(record)) problem.contentId ??= newId()
    type.changed?.(record)
    if (record.flowStatus !== 'over' || record.endStatus !== '1' || noticed.has(record)) return
    noticed.add(record)
    const named = (concerns: (problem: Body) => boolean, field: string) =>
      distinct(
        problemsOf(record)
          .filter(concerns)
          .map((problem) => problem[field]),
      )
    named(isOrdered, 'rectificationTeamId').forEach((userId) => begin(record, userId))
    named(isPunished, 'supplierId').forEach((supplierId) => fine(record, supplierId))
  }

  /** How far a record's rectifications are, the last of them. */
  function standing(record: Body) {
    const open = of(record).filter(({ teamFlowStatus }) => teamFlowStatus !== 'over')
    const due = open.filter(({ teamFlowStatus }) => teamFlowStatus === 'reply')
    if (!of(record).length) return {}
    return {
      processPhase: '2',
      teamFlowStatus: due.length ? 'reply' : open.length ? 'review' : 'over',
      teamTaskHandledById: distinct(open.map(({ taskHandledById }) => taskHandledById)).join(),
      rectificationTeamId: due.map(({ rectificationTeamId }) => rectificationTeamId).join(),
      taskHandledById: distinct(open.filter((each) => !due.includes(each)).map(({ taskHandledById }) => taskHandledById)).join(),
    }
  }

  const own = records({
    ...type,
    monthly: true,
    list: undefined,
    detail: type.detail,
    save: type.save,
    id: idKey,
    rows,
    changed,
  })
  const at = (path: ApiPath) => own[path]!

  const find = (id: string) => {
    const found = rows.find((record) => record[idKey] === id)
    if (!found) throw new Refusal('记录不存在')
    return found
  }

  /** The rectifications in which it is somebody's turn. */
  const tasksOf = (record: Body, userId: string) =>
    of(record).filter((each) => waitingTasks(processesOf(each)[0]!).some(({ handler }) => handler.id === userId))

  /** Where a rectification stands, behind the flow of its inspection. */
  const flowsOf = (task: Body, user: Call['user']) => ({
    dataId: task.dataId,
    processInstanceId: task.processInstanceId,
    ...flowOfRecord(task, user),
    processMessagesList: [task.inspection, task].flatMap((record) => flowOfRecord(record, user).processMessagesList ?? []),
  })

  const detail: Handler = (body, call) => {
    const task = rectifications.find(({ dataId }) => dataId === body.dataId)
    if (!task) {
      const record = at(type.detail)({ [idKey]: body[idKey] ?? body.parentId }, call) as Body
      const own = find(record[idKey])
      // The record's flow goes on in that of a rectification: the user's own, or else the latest.
      const latest = tasksOf(own, call.user.userId)[0] ?? of(own)[0]
      return latest ? { ...record, ...standing(own), ...flowsOf(latest, call.user) } : { ...record, archive: own.endStatus }
    }
    const { inspection, ...fields } = task
    const problems = problemsOf(inspection, task.rectificationTeamId)
    return {
      ...inspection,
      ...fields,
      instanceStatus: '2',
      processPhase: '2',
      teamTaskHandledById: task.taskHandledById,
      [listKey]: problems,
      ...flowsOf(task, call.user),
    }
  }

  const save: Handler = (body, call) => {
    const record = body[idKey] && find(body[idKey])
    // Its own flow is over, and what was ordered goes on.
    if (!record || !of(record).length) return at(type.save)(body, call)
    const answers: Body[] = body[listKey]
    const answerTo = (problem: Body) => answers.find(({ contentId }) => contentId === problem.contentId)
    const due = tasksOf(record, call.user.userId)
    // A whole record may hold the verdicts on several at once. Its form names one of their tasks.
    const answered = due.filter(({ rectificationTeamId, teamFlowStatus }) =>
      problemsOf(record, rectificationTeamId).every((problem) => (teamFlowStatus === 'review' ? answerTo(problem)?.reviewOpinions : answerTo(problem))),
    )
    const { processHandlerParams = {}, taskId } = body.processParam ?? {}
    const isOpen = !taskId || due.flatMap((each) => waitingTasks(processesOf(each)[0]!)).some((task) => task.taskId === taskId)
    if (!answered.length || !isOpen) throw new Refusal('该待办已被处理')
    for (const task of answered) {
      const problems = problemsOf(record, task.rectificationTeamId)
      for (const problem of problems) {
        const { rectificationPhotoList, reviewOpinions } = answerTo(problem)!
        Object.assign(problem, { rectificationPhotoList, reviewOpinions })
      }
      const hasFailed = task.teamFlowStatus === 'review' && problems.some(({ reviewOpinions }) => reviewOpinions === '1')
      const params = hasFailed ? { ...processHandlerParams, action: 'recall', targetNode: 'reply' } : processHandlerParams
      handleTask(processesOf(task)[0]!, call.user, params)
    }
    return record[idKey]
  }

  const row = (record: Body) => {
    const problems = problemsOf(record)
    const { flowStatus, endStatus, status, source, createById, taskHandledById, createTime, processInstanceId } = record
    // A record that was sent back has a process, and is no draft.
    const isDraft = flowStatus === 'start' && !processInstanceId
    const listed: Body = type.listed?.(record) ?? {}
    return {
      ...listed,
      ...{ flowStatus, endStatus: of(record).some(({ teamFlowStatus }) => teamFlowStatus !== 'over') ? '0' : endStatus, status: String(status) },
      ...{ source, createById, taskHandledById, createTime },
      ...about(problems),
      ...standing(record),
      ...(type.planned && ['start', 'submit', 'handle'].includes(flowStatus) && { rectificationTeamName: type.planned(record) }),
      inspectId: record[idKey],
      // Drafts can be submitted together with others, and are named by this id then.
      contentId: isDraft ? problems[0]?.contentId : undefined,
      typeName: distinct(problems.map(({ typeName }) => typeName)).join() || listed.typeName || type.name,
      rectificationName: targetOf(problems),
      ...(of(record).length && { dataStatus: { reply: '待整改', review: '待复核', over: '已整改' }[standing(record).teamFlowStatus!] }),
    }
  }

  const noticeOf = (inspection: Body) => ({
    businessTypeName: type.name,
    businessTypeCode: type.flowCode(inspection),
    businessId: inspection[idKey],
    inspectId: inspection[idKey],
    source: inspection.source,
    engineeringId: inspection.engineeringId,
    dataType: inspection.dataType,
  })
  const rectificationRows = () =>
    latestFirst(
      rectifications.map((notice) => {
        const { inspection, ...task } = notice
        return {
          ...task,
          ...noticeOf(inspection),
          ...about(problemsOf(inspection, task.rectificationTeamId)),
          flowTitle: titleOf(inspection),
          ...type.noticed?.(task),
          dataNum: numberOf('ZG', notice),
        }
      }),
    )
  const punishmentRows = () =>
    latestFirst(
      punishments.map((notice) => {
        const { inspection, supplierId, createTime } = notice
        const problems = problemsOf(inspection).filter((problem) => isPunished(problem) && problem.supplierId === supplierId)
        const task = of(inspection).find(({ rectificationTeamId }) => problems.some((problem) => problem.rectificationTeamId === rectificationTeamId))
        const concerned = about(problems)
        return {
          ...noticeOf(inspection),
          ...concerned,
          dataId: task?.dataId,
          rectificationTeamId: supplierId,
          createTime,
          dataNum: numberOf('CF', notice),
          punishmentAmountList: problems.map(({ punishmentAmount }) => Number(punishmentAmount) || 0),
          scoreList: problems.map(({ score }) => Number(score) || 0),
          scanStatus: paid.has(concerned.contentIds) ? '1' : '0',
        }
      }),
    )

  notices.push({
    rectifications: (side) =>
      rectificationRows()
        .filter(({ businessId }) => type.side(find(businessId)) === side)
        .map((each) => ({ ...each, businessTypeCode: 'e_rectification_task' })),
    punishments: (side) => punishmentRows().filter(({ businessId }) => type.side(find(businessId)) === side),
  })

  const ofProject = (body: Body) => (each: Body) => !body.engineeringId || each.engineeringId === body.engineeringId
  const lists: Handler[] = [
    (body) =>
      page(
        rows
          .filter(ofProject(body))
          .filter((record) => fits(record, body))
          .map(row),
        body,
      ),
    ...[rectificationRows, punishmentRows].map(
      (all): Handler =>
        (body) =>
          page(
            all().filter(
              (each) => ofProject(body)(each) && each.createTime.startsWith(body.yearMonth ?? '') && (!body.dataType || each.dataType === body.dataType),
            ),
            body,
          ),
    ),
  ]
  const listed: Area =
    typeof type.list === 'string'
      ? { [type.list]: (body: Body, call: Call) => lists[Number(body.type)]!(body, call) }
      : Object.fromEntries(type.list.map((path, index) => [path, lists[index]!]))

  return { ...own, ...listed, [type.detail]: detail, [type.save]: save, ...Object.fromEntries(type.documents.map((path) => [path, document])) }
}

export const document = () => ({ fileUrl: pdf.fileUrl })

/** The flow of a rectification, under the code that its form knows it by. */
export const defineRectification = (formCode: string, name: string) =>
  defineFlow(formCode, {
    name,
    listedAs: 'e_rectification_task',
    begins: '下发整改',
    nodes: [
      task('问题整改', by.field('rectificationTeamId'), { id: 'reply', phase: 'reply', actions: answersOnly }),
      task('整改复核', by.field('professionalId'), { id: 'review', phase: 'review', actions: answersOnly }),
    ],
  })
export const answersOnly = { refuse: false, transfer: false, afterAdd: false, recall: false } as const
/** The `actions` of a step that has none of an approval's: its form offers 保存 and 提交. */
export const plainStep = { ...answersOnly, agree: false } as const
