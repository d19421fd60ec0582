/*
 * Keeps training plans and the single trainings, each as records with a flow of their own. Once a
 * plan is approved, its `changed` saves every course in it as a training. The app handles a
 * training in parts, so the handlers cut one record into notice, implementation, assessment and
 * archive, and write each part back through `store`. `trainings` itself is not passed to `area`;
 * its two routes are answered by handlers that call it.
 */
import * as api from '@/api'
import { approval, area, by, day, department, ids, newId, person, records, sent, task, workday, type Body, type Call, type Handler } from '../kit'
import { personById } from '../data/people'
import { plainStep } from '../inspections'
import { signInOf } from './trainingSignIn'

/**
 * All steps of a training fall to the same person, the one in `notificationId`; only name and
 * phase differ.
 */
const step = (name: string, phase: string) => task(name, by.field('notificationId'), { phase, actions: plainStep })

const course = (courseName: string, more: object = {}) => ({
  courseName,
  courseTarget: '参训人员全部掌握',
  plannedTrainingDate: workday(5),
  plannedTrainingHours: 3,
  realityCourseHours: 2.5,
  trainingObjects: '项目部全体管理人员',
  trainingForm: '2',
  lecturer: '孔培英',
  lecturerId: person('孔培英').userId,
  trainingSite: '项目部会议室',
  notificationName: '周明远',
  notificationId: person('周明远').userId,
  remark: '',
  isNotEdit: '0',
  ...more,
})
const trainees = {
  trainingObject: '李建军,水清源',
  trainingObjectId: ['李建军', '水清源'].map((name) => person(name).userId).join(),
}
const notice = {
  trainingNotificationId: newId(),
  trainingDate: workday(-2),
  trainingTime: '14:00',
  trainingSite: '项目部会议室',
  participants: ids(trainees.trainingObjectId).length,
  fileInfoList: [],
}
const { trainingDate, trainingTime, trainingSite, participants } = notice
const announced = {
  ...trainees,
  notice,
  createTime: `${workday(-8)} 09:15:00`,
  plannedTrainingDate: trainingDate,
  heldUntil: `${trainingDate} 16:30:00`,
  qrCodeStartTime: `${trainingDate} 13:30:00`,
  qrCodeEndTime: `${trainingDate} 14:30:00`,
  qrCodeSignTime: `${trainingDate} 13:30 至 14:30`,
}
const held = { courseName: '临时用电安全', trainingDate, trainingTime, trainingSite, participants, remark: '', imageFileInfoList: [] }

// A training has one record here; the app reads it in parts, step by step.
const rows: Body[] = [
  sent(course('脚手架搭设与验收'), '孔培英'),
  sent(course('消防演练', announced), '孔培英', 1),
  sent(course('临时用电安全', { ...announced, implementation: held }), '孔培英', 2),
  sent(course('塔吊司索指挥', { ...announced, implementation: { ...held, courseName: '塔吊司索指挥' } }), '孔培英', 3),
]
const trainings = records({
  detail: api.trainMgt_detail,
  save: api.trainMgt_add,
  id: 'trainingPlanSignId',
  flowCode: 'vora_training_plan_sign',
  title: ({ courseName }) => `培训：${courseName}`,
  flow: {
    name: '培训管理',
    titles: { notificationId: '负责人' },
    nodes: [step('培训通知', 'start'), step('培训实施', 'implementation'), step('培训考核', 'assess'), step('培训归档', 'archive')],
  },
  rows,
})
/**
 * The detail route takes the id from the call and not from the body, hence the copy of the call
 * with another `id`.
 */
const read = (id: string, call: Call): Body => trainings[api.trainMgt_detail]!({}, { ...call, id })
/** Stores a part of a training, and moves its flow. */
const store = (id: string, part: object, { status, processParam }: Body, call: Call) =>
  trainings[api.trainMgt_add]!({ ...part, trainingPlanSignId: id, status, processParam }, call)

/** The record of a step gets its id with the first save. */
const saveStep =
  (name: string, idKey: string): Handler =>
  ({ status, processParam, ...record }, call) => {
    // An id that is sent stays, so saving again keeps the identity of the part; an empty or
    // missing one is replaced by a new id. `status` and `processParam` have been taken out before,
    // since they move the flow of the whole training and don't belong to the part.
    const stored = { ...record, [idKey]: record[idKey] || newId() }
    store(record.trainingPlanSignId, { [name]: stored }, { status, processParam }, call)
    return stored
  }

/**
 * A category starts with status '0' and gets '1' when its department signs.
 */
const planned = (dept: string, charger: string) => ({
  trainingPlanCategoryId: newId(),
  categoryDeptId: department(dept).deptId,
  categoryName: `${dept}培训策划`,
  categoryChargerId: person(charger).userId,
  categoryChargerName: charger,
  remark: '',
  status: '0',
})
/**
 * `signPersonId` joins the chargers of all categories with commas, and the countersigning step
 * finds its handlers through this field. A category added without its charger in there would have
 * nobody to sign for it.
 */
const plan = (...categories: ReturnType<typeof planned>[]) => ({
  startDate: day(10),
  endDate: day(100),
  founder: '周明远',
  launchDate: day(),
  trainingPlanCategoryList: categories,
  centerGroupTrainingPlanSignList: [],
  signPersonId: categories.map(({ categoryChargerId }) => categoryChargerId).join(),
})

/**
 * Two routes save the same record, each listed with the steps it serves, so that the
 * countersigning departments have a form of their own.
 */
const plans = records({
  detail: api.trainingPlanGetInfo,
  save: { [api.saveOrUpdateTrainingPlan]: ['发起人', '编制策划', '人力总监审批'], [api.saveOrUpdateTrainingPlanSign]: ['部门会签'] },
  id: 'trainingPlanId',
  flowCode: 'vora_training_plan',
  reply: 'record',
  // Takes the first seven characters, which are year and month in a date written YYYY-MM-DD.
  title: ({ startDate }) => `${String(startDate).slice(0, 7)}培训策划`,
  flow: {
    name: '培训策划',
    titles: { signPersonId: '策划负责人' },
    nodes: [
      task('编制策划', by.people('周明远'), { phase: 'start', actions: plainStep }),
      task('部门会签', by.field('signPersonId'), { phase: 'sign', mode: 'AND', actions: { refuse: false, afterAdd: false, recall: false } }),
      approval('人力总监审批', by.people('施仁和')),
    ],
  },
  view: ({ taskHandledById, taskHandledBy }) => ({ nextStepPersonId: taskHandledById, nextStepPersonName: taskHandledBy }),
  rows: [
    sent(plan(planned('工程管理中心', '周明远'), planned('人力资源管理中心', '孔培英')), '周明远'),
    sent({ ...plan(planned('质量安全部', '何安平'), planned('技术部', '冯技明')), startDate: day(100), endDate: day(190) }, '周明远', 1),
  ],
  /** Each course of an approved plan becomes a training. */
  changed(record) {
    // `isStarted` is set before the courses are saved, and keeps a further change of the approved
    // plan from adding them all a second time.
    if (record.endStatus !== '1' || record.isStarted) return
    record.isStarted = true
    // No request of a user stands behind these saves, so the plan's creator takes that place, in a
    // call that carries nothing but `user`.
    const user = personById(record.createById)!
    // The courses lie two levels deep, in one block for each department. `uuid` is left out of
    // what is saved, and `status: 1` submits each training at once instead of leaving a draft.
    for (const { trainingPlanSignList } of record.centerGroupTrainingPlanSignList)
      for (const { uuid, ...planned } of trainingPlanSignList)
        trainings[api.trainMgt_add]!({ isNotEdit: '0', ...planned, status: 1, processParam: { processStartParams: {} } }, { user } as Call)
  },
})

export default area(plans, {
  // Merges the categories sent with those stored. Say A, B and C are stored, A is on the deletion
  // list, and B comes along with a new one without an id: then C is kept, and the result is C, B
  // and the new one. A plan without an id has nothing stored to read.
  [api.saveOrUpdateTrainingPlan](body, call) {
    const gone = (body.trainingPlanCategoryDelList ?? []).map((each: Body) => each.trainingPlanCategoryId)
    const before: Body[] = body.trainingPlanId
      ? (plans[api.trainingPlanGetInfo]!({}, { ...call, id: body.trainingPlanId }) as Body).trainingPlanCategoryList
      : []
    const sentIds = body.trainingPlanCategoryList.map((each: Body) => each.trainingPlanCategoryId)
    const kept = before.filter((each) => ![...gone, ...sentIds].includes(each.trainingPlanCategoryId))
    // The order of the spread matters: a status that is sent wins over '0', while the id is set
    // last, so that an empty one gives way to a new id.
    const named = body.trainingPlanCategoryList.map((each: Body) => ({ status: '0', ...each, trainingPlanCategoryId: each.trainingPlanCategoryId || newId() }))
    return plans[api.saveOrUpdateTrainingPlan]!({ ...body, trainingPlanCategoryList: [...kept, ...named] }, call)
  },
  /** Of all courses that come, only those of the departments that sign are stored. */
  [api.saveOrUpdateTrainingPlanSign](body, call) {
    const known = plans[api.trainingPlanGetInfo]!({}, { ...call, id: body.trainingPlanId }) as Body
    const signed = ids(body.categoryDeptIdList)
    // Builds the blocks from the stored categories, in their order. If only the second of two
    // departments signs, its courses come from the body, and the first keeps those it had, or an
    // empty list if it has none yet. Without that, one department's signature would drop the
    // courses of the others.
    const blocks = known.trainingPlanCategoryList.map(({ categoryDeptId }: Body) => ({
      categoryDeptId,
      trainingPlanSignList: signed.includes(categoryDeptId)
        ? body.trainingPlanSignList.filter((each: Body) => each.categoryDeptId === categoryDeptId)
        : (known.centerGroupTrainingPlanSignList.find((each: Body) => each.categoryDeptId === categoryDeptId)?.trainingPlanSignList ?? []),
    }))
    // Signing departments take over what was sent for them, and '1' comes last so that it wins
    // over any status in the body. The others stay as they are.
    const trainingPlanCategoryList = known.trainingPlanCategoryList.map((each: Body) => {
      const sent = body.trainingPlanCategoryList.find(({ categoryDeptId }: Body) => categoryDeptId === each.categoryDeptId)
      return signed.includes(each.categoryDeptId) ? { ...each, ...sent, status: '1' } : each
    })
    // Only these fields go on to the save; whatever else the body holds, such as the dates of the
    // plan, is not passed along.
    const { trainingPlanId, status, processParam } = body
    return plans[api.saveOrUpdateTrainingPlanSign]!(
      { trainingPlanId, status, processParam, trainingPlanCategoryList, centerGroupTrainingPlanSignList: blocks },
      call,
    )
  },

  [api.trainMgt_detail](_body, call) {
    // An id outside `rows` is answered with the sign-in data alone, before `read` looks for a
    // record.
    if (!rows.some(({ trainingPlanSignId }) => trainingPlanSignId === call.id)) return signInOf(call.user, call.id)
    const { notice, implementation, trainingAssess, trainingArchive, processInstanceId, processParam, processMessagesList, ...row } = read(call.id, call)
    // Later spreads win. The sign-in data come first, then the planned date, then the stored
    // notice, whose own `trainingDate` replaces both. While there is no notice, spreading
    // undefined adds nothing, and the planned date stands.
    return {
      ...signInOf(call.user, call.id),
      trainingDate: row.plannedTrainingDate,
      ...notice,
      trainingPlanSign: row,
      processInstanceId,
      processParam,
      processMessagesList,
    }
  },
  // The reverse of the detail handler: the outer fields become the `notice`, and those of
  // `trainingPlanSign` go straight into the training. `transferTaskDto` and `trainingType` are
  // named only to keep them out of the notice.
  [api.trainMgt_add]({ trainingPlanSign, transferTaskDto, trainingType, status, processParam, ...notice }, call) {
    // The number of participants is counted from the trainee ids and overrides one sent in the
    // body.
    const stored = { ...notice, trainingNotificationId: notice.trainingNotificationId || newId(), participants: ids(trainingPlanSign.trainingObjectId).length }
    const { plannedTrainingDate } = notice
    const { qrCodeStartTime, qrCodeEndTime } = trainingPlanSign
    // Sixteen characters reach up to the minutes, so 13:30:00 is shown as 13:30. Without a start
    // time no text is made; with one, the end time has to be there too.
    const qrCodeSignTime = qrCodeStartTime && `${qrCodeStartTime.slice(0, 16)} 至 ${qrCodeEndTime.slice(0, 16)}`
    store(notice.trainingPlanSignId, { ...trainingPlanSign, plannedTrainingDate, qrCodeSignTime, notice: stored }, { status, processParam }, call)
    return stored.trainingNotificationId
  },
  [api.getByTrainingPlanSignId]: ({ trainingPlanSignId }, call) => {
    // Before the first save of an implementation the answer is null, and not an object with
    // nothing but flow fields.
    const { implementation, processInstanceId, processParam } = read(trainingPlanSignId, call)
    return implementation ? { ...implementation, trainingPlanSignId, processInstanceId, processParam } : null
  },
  [api.getTrainingPlanSign](_body, call) {
    const { implementation, trainingAssess, trainingArchive, processParam, ...more } = read(call.id, call)
    const { processInstanceId, notificationId, processMessagesList } = more
    // Accepts a part that isn't saved yet: spreading undefined is harmless, so each part is an
    // object with at least the training's id and its flow.
    const withFlow = (record: object | undefined) => ({ ...record, trainingPlanSignId: call.id, processInstanceId, processParam })
    return {
      implementation: withFlow(implementation),
      trainingAssess: withFlow(trainingAssess),
      trainingArchive: withFlow(trainingArchive),
      processInstanceId,
      notificationId,
      processMessagesList,
    }
  },
  [api.voraTrainingPlanSignPerson_getList]({ trainingPlanSignId }, call) {
    const { trainingObjectId, trainingAssess } = read(trainingPlanSignId, call)
    // Once the assessment holds a list of persons, that list is the answer. Until then one row is
    // made for each trainee id, with the fields of the person's first job and an empty
    // `isQualified`; each id must belong to a known person.
    const results = trainingAssess?.trainingPlanSignPersonList
    return (
      results ?? ids(trainingObjectId).map((userId) => ({ userId, personName: personById(userId)!.nickName, ...personById(userId)!.jobs[0], isQualified: '' }))
    )
  },
  [api.addVoraTrainingImplementation]: saveStep('implementation', 'implementationId'),
  [api.addTrainingAssess]: saveStep('trainingAssess', 'assessId'),
  [api.addTrainingArchive]: saveStep('trainingArchive', 'archiveId'),
})
