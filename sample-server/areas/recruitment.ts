/*
 * Serves sample records for two staff flows: confirming somebody after probation and assessing
 * them during it. The helpers look a person up, take the first of their jobs, derive the probation
 * dates and return a plain record, which the area hands to records together with endpoints, title
 * and flow. The rows are built once, when the module loads, so their dates are fixed from then on.
 */
import dayjs from 'dayjs'
import * as api from '@/api'
import { approval, area, by, day, paper, person, records, sent, task, workday } from '../kit'

/** The probation of somebody who came so many days ago. */
function probationSince(days: number) {
  // The end keeps the day of the month, and dayjs falls back to the last day of a shorter month.
  const workPlanDate = day(-days)
  return { workPlanDate, probation: '3个月', ends: dayjs(workPlanDate).add(3, 'month').format('YYYY-MM-DD') }
}

const confirmation = (personName: string, isDated = false) => {
  // Three months are 89 to 92 days, so after 88 days the end is still one to four days ahead.
  const { ends, ...probation } = probationSince(88)
  const { userId, jobs } = person(personName)
  return {
    personName,
    personDeptName: jobs[0]!.deptName,
    personJobName: jobs[0]!.jobName,
    ...probation,
    positiveDate: isDated ? ends : undefined,
    fileInfoList: [],
    candidateId: userId,
  }
}

const assessment = (probationName: string, more: object = {}) => {
  const { deptName, jobName } = person(probationName).jobs[0]!
  // The end is taken out here, as the spread would otherwise put it into the record.
  const { ends: _, ...probation } = probationSince(85)
  return {
    probationName,
    probationDeptName: deptName,
    probationJobName: jobName,
    ...probation,
    checkName: '周明远',
    tutoringName: '赵铁柱',
    checkDate: workday(3),
    conclusionFileInfoList: [paper('试用期工作总结')],
    fileInfoList: [],
    ...more,
  }
}
/** Of 40, 20 and 40 points for those who lead nobody. */
const points = { responsibilityScore: 36, powerScore: 17.5, attitudeScore: 34 }
/**
 * 36 + 17.5 + 34 gives 87.5.
 */
const totalScore = Object.values(points).reduce((sum, score) => sum + score)
const scores = { ...points, totalScore, performance: '独立完成江晖路段测量放线，无返工。' }

export default area(
  records({
    detail: api.getVoraPersonPositiveByRecruitmentPositiveId,
    save: api.updateVoraPersonPositive,
    id: 'recruitmentPositiveId',
    flowCode: 'vora_person_positive',
    title: ({ personName }) => `${personName}的转正申请`,
    flow: { name: '转正办理', nodes: [approval('部门负责人审批', by.people('周明远')), approval('人事审批', by.people('施仁和'))] },
    rows: [{ ...confirmation('李建军'), createBy: '李建军' }, sent(confirmation('柏文书', true), '柏文书')],
  }),
  records({
    detail: api.getVoraRecruitmentManageProbation,
    save: api.addVoraRecruitmentManageProbation,
    id: 'manageProbationId',
    flowCode: 'vora_recruitment_manage_probation',
    title: ({ probationName }) => `${probationName}的试用期考核`,
    flow: {
      name: '试用期考核',
      nodes: [
        approval('考核人考评', by.people('周明远'), { phase: 'assessment' }),
        approval('人力总监审批', by.people('施仁和')),
        task('登记考核结果', by.people('周明远')),
      ],
    },
    rows: [
      sent(assessment('任施展'), '张招贤'),
      sent(assessment('郎道平', { fileInfoList: [paper('测量放线记录')], voraProbationScore: scores }), '张招贤', 2),
    ],
  }),
)
