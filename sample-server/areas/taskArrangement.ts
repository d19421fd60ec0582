/*
 * Keeps task arrangements, each passing from an approval to the person responsible and then to the
 * one who confirms. The last two people are not fixed in the flow but read from the record's
 * `responsibilityId` and `confirmId`, so both must be filled in before those steps are reached.
 * The samples put the tasks at different stages, with deadlines counted in workdays from today.
 */
import * as api from '@/api'
import { lastQuarter } from '../data/calendar'
import { approval, area, by, person, photo, records, sent, task, workday } from '../kit'

/**
 * Fills in both people with name and id together, since the flow goes by the ids. A negative
 * distance means an overdue task: for -3 the deadline is three workdays back, and the creation
 * time is set to `workday(-8)` so that it comes before the deadline.
 */
const arrangement = (description: string, responsibilityName: string, distance: number, more: { confirmName?: string; imageFileInfoList?: object[] } = {}) => {
  // Each default applies on its own, so a caller can give pictures and still leave the confirmer
  // to 林国栋.
  const { confirmName = '林国栋', imageFileInfoList = [] } = more
  return {
    description,
    ...(distance < 0 && { createTime: `${workday(distance - 5)} 09:30:00` }),
    deadlineDate: workday(distance),
    imageFileInfoList,
    fileInfoList: [],
    responsibilityName,
    responsibilityId: person(responsibilityName).userId,
    confirmName,
    confirmId: person(confirmName).userId,
  }
}

export default area(
  records({
    list: api.listVoraTaskArrangement,
    detail: api.getVoraTaskArrangement,
    save: api.addVoraTaskArrangement,
    remove: api.deleteVoraTaskArrangement,
    id: 'taskArrangementId',
    flowCode: 'vora_task_arrangement',
    title: ({ description }) => `任务安排：${description}`,
    flow: {
      name: '任务安排',
      titles: { responsibilityId: '责任人', confirmId: '确认人' },
      nodes: [
        approval('审核', by.people('周明远')),
        task('责任人办理', by.field('responsibilityId'), { mode: 'AND' }),
        approval('确认人确认', by.field('confirmId'), { phase: 'confirm' }),
      ],
    },
    rows: [
      arrangement('整理竣工资料', '柏文书', 20),
      sent(arrangement('组织高支模专项方案论证', '赵铁柱', 7), '林国栋'),
      sent(arrangement(`复核${lastQuarter}产值`, '周明远', 4), '林国栋', 1),
      sent(arrangement('更新安全警示标志', '李建军', 2, { confirmName: '周明远', imageFileInfoList: [photo] }), '赵铁柱', 2),
      sent(arrangement('清理基坑周边堆土', '李建军', 3, { imageFileInfoList: [photo] }), '林国栋', 1),
      sent(arrangement('补充消防器材', '秦采薇', -3), '周明远', 3),
    ],
  }),
)
