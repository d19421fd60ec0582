/*
 * Supplies the register of letters received, each with its number, dates and attached paper, and
 * the flow in which one person proposes how to handle a letter and another deals with it.
 */
import * as api from '@/api'
import { lastQuarter, paperNumber } from '../data/calendar'
import { approval, area, by, paper, records, sent, task, workday } from '../kit'

/**
 * Counts on across all letters in the order they are built, and doesn't start again with a new
 * day.
 */
let received = 0
/**
 * `distance` is the workday of receipt, and the letter was published four workdays earlier: -1
 * gives -5. A receipt on 2024-05-06 that is the first gets `SW-20240506-1`.
 */
const incoming = (title: string, publishUnit: string, office: string, distance: number, more: object = {}) => ({
  title,
  documentNumber: paperNumber(office, workday(distance - 4)),
  publishUnit,
  publishDate: workday(distance - 4),
  receiptNumber: `SW-${workday(distance).replaceAll('-', '')}-${++received}`,
  receiptDate: workday(distance),
  createTime: `${workday(distance)} 10:35:00`,
  fileTotal: 1,
  emergencyDegree: '普通',
  confidentialLevel: '内部',
  isNeedHandle: '1',
  remark: '',
  files: [paper(title)],
  ...more,
})

export default area(
  records({
    detail: api.collectText_detail,
    save: api.collectText_add,
    flowCode: 'incoming_dispatches_manage',
    title: ({ title }) => `收文：${title}`,
    flow: { name: '收文管理', nodes: [approval('行政总监拟办', by.people('曹行简')), task('主办人办理', by.people('周明远'))] },
    rows: [
      incoming(`关于报送${lastQuarter}农民工工资支付情况的函`, '示例区人力资源和社会保障局', '示人社函', -1, { createBy: '严文秘' }),
      sent(
        incoming('关于进一步加强全市建筑工地扬尘污染防治和非道路移动机械排放监管工作的通知', '示例市住房和城乡建设局、示例市生态环境局', '示建发', -2, {
          emergencyDegree: '特急',
        }),
        '严文秘',
        1,
      ),
      sent(incoming('关于举办安全生产知识竞赛的通知', '示例市建筑业协会', '示建协', -5, { isNeedHandle: '0', files: [] }), '严文秘'),
    ],
  }),
)
