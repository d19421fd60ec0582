import * as api from '@/api'
import { approval, area, by, day, person, photo, records, sent, task } from '../kit'

const arrangement = (description: string, responsibilityName: string, confirmName = '林国栋') => ({
  description,
  deadlineDate: day(5),
  imageFileInfoList: [photo],
  fileInfoList: [],
  responsibilityName,
  responsibilityId: person(responsibilityName).userId,
  confirmName,
  confirmId: person(confirmName).userId,
})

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
      arrangement('整理竣工资料', '柏文书'),
      sent(arrangement('组织高支模专项方案论证', '赵铁柱'), '林国栋'),
      sent(arrangement('复核三季度产值', '周明远'), '林国栋', 1),
      sent(arrangement('更新安全警示标志', '李建军', '周明远'), '赵铁柱', 2),
      sent(arrangement('清理基坑周边堆土', '李建军'), '林国栋', 1),
      sent(arrangement('采购防汛物资', '秦采薇'), '周明远', 3),
    ],
  }),
)
