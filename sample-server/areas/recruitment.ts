import * as api from '@/api'
import { approval, area, by, day, pdf, person, records, sent, task } from '../kit'

const confirmation = (personName: string, positiveDate?: string) => {
  const { userId, jobs } = person(personName)
  return {
    personName,
    personDeptName: jobs[0]!.deptName,
    personJobName: jobs[0]!.jobName,
    workPlanDate: day(-92),
    probation: '3个月',
    positiveDate,
    fileInfoList: [],
    candidateId: userId,
  }
}

const assessment = (probationName: string, more: object = {}) => {
  const { deptName, jobName } = person(probationName).jobs[0]!
  return {
    probationName,
    probationDeptName: deptName,
    probationJobName: jobName,
    workPlanDate: day(-85),
    checkName: '周明远',
    tutoringName: '赵铁柱',
    probation: '3个月',
    checkDate: day(5),
    conclusionFileInfoList: [pdf],
    fileInfoList: [],
    ...more,
  }
}
const scores = { responsibilityScore: 42, powerScore: 17.5, attitudeScore: 28, totalScore: 87.5, performance: '独立完成 3#楼测量放线，无返工。' }

export default area(
  records({
    detail: api.getVoraPersonPositiveByRecruitmentPositiveId,
    save: api.updateVoraPersonPositive,
    id: 'recruitmentPositiveId',
    flowCode: 'vora_person_positive',
    title: ({ personName }) => `${personName}的转正申请`,
    flow: { name: '转正办理', nodes: [approval('部门负责人审批', by.people('周明远')), approval('人事审批', by.people('施仁和'))] },
    rows: [{ ...confirmation('李建军'), createBy: '李建军' }, sent(confirmation('柏文书', day(3)), '柏文书')],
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
    rows: [sent(assessment('潘施行'), '张招贤'), sent(assessment('郎道平', { fileInfoList: [pdf], voraProbationScore: scores }), '张招贤', 2)],
  }),
)
