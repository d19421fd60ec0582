import * as api from '@/api'
import { approval, area, by, day, pdf, records, sent, task } from '../kit'

const incoming = (title: string, publishUnit: string, more: object = {}) => ({
  title,
  documentNumber: '示建发〔2024〕36 号',
  publishUnit,
  publishDate: day(-6),
  receiptNumber: `SW-${day(-2).replaceAll('-', '')}`,
  receiptDate: day(-2),
  fileTotal: 2,
  emergencyDegree: '普通',
  confidentialLevel: '内部',
  isNeedHandle: '1',
  remark: '',
  files: [pdf],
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
      incoming('关于报送三季度农民工工资支付情况的函', '示例区人力资源和社会保障局', { createBy: '严文秘' }),
      sent(
        incoming('关于进一步加强全市建筑工地扬尘污染防治和非道路移动机械排放监管工作的通知', '示例市住房和城乡建设局、示例市生态环境局', {
          emergencyDegree: '特急',
        }),
        '严文秘',
        1,
      ),
      sent(incoming('关于举办安全生产知识竞赛的通知', '示例市建筑业协会', { isNeedHandle: '0', files: [] }), '严文秘'),
    ],
  }),
)
