import * as api from '@/api'
import { approval, area, by, day, person, records, sent } from '../kit'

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
)
