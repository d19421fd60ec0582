/*
 * Sets up safety and quality trainings as two kinds of inspections with the same course of work.
 * `trainings` defines the flow of a training and that of its rectification, builds the sample rows
 * and hands both codes to `inspections`. The two kinds differ in names, codes, API paths, trainer
 * and the field that holds the problems.
 */
import * as api from '@/api'
import { approval, area, by, defineFlow, person, photo, projects, sent, task, workday, type Body } from '../kit'
import { problem } from '../data/problems'
import { answersOnly, defineRectification, inspections, outcomeOf } from '../inspections'

const [project] = projects

/** How far a rectification is, as the lists of notices have it. */
const statuses: Record<string, string> = { reply: '0', review: '1', over: '3' }

/**
 * `problems` is the name of a field, not a list: the rows below write to it and `listed` reads
 * from it, so both kinds can share this code.
 */
function trainings(
  name: string,
  flow: string,
  problems: string,
  trainBy: string,
  paths: Pick<Parameters<typeof inspections>[0], 'list' | 'detail' | 'save' | 'remove' | 'documents'>,
) {
  // Both flow codes are put together from `flow` here and again in the call of `inspections`, and
  // must come out the same: 'safety_train' gives 'e_safety_train' and
  // 'e_rectification_task_safety_train'.
  defineFlow(`e_${flow}`, {
    name,
    nodes: [task('开展培训', by.field('trainById'), { actions: answersOnly }), approval('项目经理检查', by.people('周明远'))],
    titles: { trainById: '主讲人' },
  })
  defineRectification(`e_rectification_task_${flow}`, name)
  const plan = (trainTopic: string, more: Body = {}) => ({
    ...project,
    trainTopic,
    trainPlace: '项目部会议室',
    trainBy,
    trainById: person(trainBy).userId,
    planTrainTime: workday(1),
    trainPersonNames: '李建军,章资料',
    trainPersonIds: [person('李建军'), person('章资料')].map(({ userId }) => userId).join(),
    ...more,
  })
  // A problem that is only noted: flag '0', with no period and no team. The held training has it
  // beside one with the defaults of `problem`.
  const noted = problem('签到表缺两人', { whetherRectification: '0', rectificationPeriod: '', rectificationTeamId: '', rectificationTeamName: '' })
  const held = {
    createTime: `${workday(-5)} 09:15:00`,
    planTrainTime: workday(-1),
    actualTrainTime: workday(-1),
    actualParticipateNum: '2',
    picFileList: [photo],
    whetherRectification: '1',
    punishmentAmount: 0,
  }
  return inspections({
    ...paths,
    name,
    // Decided by the start of the code alone; whatever doesn't begin with 'safety' counts as
    // quality.
    side: () => (flow.startsWith('safety') ? 'safety' : 'quality'),
    id: 'trainId',
    problems,
    flowCode: () => `e_${flow}`,
    rectification: { flowCode: () => `e_rectification_task_${flow}`, title: `${name}-问题整改` },
    title: ({ createBy }) => `${createBy}的${name}`,
    reviewer: ({ trainById }) => trainById,
    // The outcome is worked out from the problems for each listing and spread last, so it wins
    // over stored fields of the same name.
    listed: (record) => ({ ...record, ...outcomeOf(record[problems]) }),
    // A `teamFlowStatus` without an entry in `statuses` leaves `flowStatus` undefined.
    noticed: ({ teamFlowStatus }) => ({ flowStatus: statuses[teamFlowStatus] }),
    rows: [plan('季度培训'), sent(plan('新工人进场教育')), sent(plan('专项培训', { ...held, [problems]: [noted, problem('班组考核试卷未交')] }), '李建军', 2)],
  })
}

export default area(
  trainings('安全培训', 'safety_train', 'trainContentList', '水清源', {
    list: [api.safetyTrain_appDataList, api.safetyTrain_appRectificationList, api.safetyTrain_appPunishmentList],
    detail: api.safetyTrain_getTrainInfo,
    save: api.safetyTrain_saveOrUpdateTrain,
    remove: api.safetyTrain_deleteData,
    documents: [api.safetyTrain_getRectificationPDF, api.safetyTrain_getPunishmentPDF],
  }),
  trainings('质量培训', 'quality_train', 'qualityTrainContentList', '窦质优', {
    list: [api.qualityTrain_appDataList, api.qualityTrain_appRectificationList, api.qualityTrain_appPunishmentList],
    detail: api.qualityTrain_getTrainInfo,
    save: api.qualityTrain_saveOrUpdateTrain,
    remove: api.qualityTrain_deleteData,
    documents: [api.qualityTrain_getRectificationPDF, api.qualityTrain_getPunishmentPDF],
  }),
)
