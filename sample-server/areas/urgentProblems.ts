/*
 * Keeps the urgent problems of the projects as records with a flow. The first approver settles a
 * problem or passes it up, and only with `projectProduction` '6' does the project manager get it.
 * The photo handler reads from the same `problems` array that the records are built on.
 */
import * as api from '@/api'
import { approval, area, branch, by, oneOf, photo, projectOf, records, sent, when, type Body } from '../kit'

const problem = (place: number, remark: string, more: object = {}) => ({
  ...projectOf(place),
  ...{ remark, state: '1', anonymityFlag: '0', problemPhotos: [photo] },
  ...more,
})

const problems: Body[] = [
  problem(0, '塔吊基础积水，水泵损坏无法排水', { createBy: '李建军', state: '0' }),
  sent(problem(0, '3#楼钢筋进场延误，木工班组停工待料'), '李建军'),
  sent(problem(0, '夜间施工许可尚未办妥', { anonymityFlag: '1', problemPhotos: [] }), '李建军', 1),
  sent(problem(1, '临时用电容量不足'), '潘施行'),
]

export default area(
  records({
    list: api.urgentProblem_list,
    detail: api.urgentProblem_get,
    save: api.urgentProblem_addOrEdit,
    flowCode: 'e_urgent_problem_manage',
    title: ({ remark }) => `急需解决问题：${remark}`,
    flow: {
      name: '急需解决问题',
      nodes: [
        approval('生产负责人处理', by.people('赵铁柱'), { phase: 'projectProduction' }),
        oneOf(
          '是否上报',
          branch('上报', [when('projectProduction', '=', '6')], approval('项目经理处理', by.people('周明远'), { phase: 'projectManager' })),
          branch('已解决', []),
        ),
      ],
    },
    changed(record: Body) {
      // Kept as it was sent, and told as a text.
      record.state = String(record.state)
      // `??=` sets the submit time once, from the creation time, and later steps leave it alone.
      // While `flowStatus` is 'start' nothing is set.
      if (record.flowStatus !== 'start') record.submitTime ??= record.createTime
    },
    filter: (row, { engineeringId }) => row.engineeringId === engineeringId,
    rows: problems,
  }),
  { [api.getProblemPhoto]: (_body, { id }) => problems.find((problem) => problem.id === id)?.problemPhotos },
)
