/*
 * Serves the safety and construction logs of the first project, kept in one list and told apart by
 * `dataType`. Each kind has its own flow with one approval, and once that is over the record is
 * stamped with the reviewer. The list has a handler of its own, which filters the same `rows` that
 * records() is given.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, page, person, photo, projects, records, sent, type Body } from '../kit'

const [project] = projects

for (const [code, name] of [
  ['e_inspect_log', '安全日志'],
  ['e_inspect_log_quality', '施工日志'],
] as const) {
  defineFlow(code, { name, nodes: [approval('项目负责人审阅', by.people('周明远'))] })
}

/**
 * A past log's minute is the day of the month plus 10, so the 5th gives 17:15 and the 31st 17:41,
 * which keeps it at two digits. `more` is spread last and can replace the other fields.
 */
const log = (dataType: string, securityName: string, constructionDate: string, more: Body = {}) => ({
  ...project,
  dataType,
  constructionDate,
  week: `星期${'日一二三四五六'[new Date(constructionDate).getDay()]}`,
  weatherId: '01',
  weatherName: '晴',
  securityName,
  securityId: person(securityName).userId,
  imageFileInfoList: [photo],
  // Written when the day's work is over.
  ...(constructionDate < day() && { createTime: `${constructionDate} 17:${Number(constructionDate.slice(-2)) + 10}:00` }),
  ...more,
})
const rows: Body[] = [
  log('0', '水清源', day(), { createBy: '水清源' }),
  sent(log('0', '水清源', day(-1)), '水清源'),
  sent(log('0', '水清源', day(-2)), '水清源', 1),
  log('1', '李建军', day(), { createBy: '李建军' }),
  sent(log('1', '李建军', day(-1)), '李建军'),
  ...Array.from({ length: 14 }, (_, index) => sent(log('1', '李建军', day(-2 - index), { remark: '已补浇养护' }), '李建军', 1)),
]

export default area(
  records({
    detail: api.getInspectLog,
    save: api.addInspectLog,
    remove: api.deleteInspectLog,
    id: 'logId',
    flowCode: ({ dataType }) => (dataType === '0' ? 'e_inspect_log' : 'e_inspect_log_quality'),
    title: ({ createBy, dataType }) => `${createBy}的${dataType === '0' ? '安全' : '施工'}日志`,
    changed(record) {
      if (record.flowStatus !== 'over') return
      const director = person('周明远')
      Object.assign(record, { archive: record.endStatus, projectDirectorName: director.nickName, projectDirectorId: director.userId, reviewDate: day() })
    },
    rows,
  }),
  {
    // `yearMonth` is matched as the start of the date, so an empty string lets every month
    // through, while a missing one is compared as the text "undefined" and matches none.
    [api.listInspectLog]: ({ dataType, engineeringId, yearMonth, ...body }) =>
      page(
        rows.filter((row) => row.dataType === dataType && row.engineeringId === engineeringId && row.constructionDate.startsWith(yearMonth)),
        body,
      ),
  },
)
