/*
 * Supplies the overall plans for projects that were won, at different points of a flow with one
 * joint signing and three approvals. Each row takes its project from the clients' list and is then
 * sent on its way.
 */
import * as api from '@/api'
import { approval, area, by, day, records, sent, task, type Body } from '../kit'
import { projects } from './clients'

/**
 * `place` is the position in that list, and `more` overrides the rest. The bid is 96 % of the cost
 * in whole units plus a half, so it has a fraction to show: a cost of 1000 gives 960.5.
 */
const plan = (place: number, more: object = {}) => {
  const { projectName, projectCode, address, projectCost } = projects[place]!
  const won = { guaranteedBidPrice: Math.round(Number(projectCost) * 0.96) + 0.5, tenderOpenTime: `${day(-20)} 09:30:00` }
  return { projectName, projectCode, address, ...won, founder: '谢标书', deptName: '经营管理中心', launchDate: day(-2), ...more }
}

export default area(
  records({
    id: 'generalProjectPlanId',
    detail: api.projectPlan_node_detail,
    flowCode: 'm_general_project_plan',
    title: ({ projectName }: Body) => `${projectName}总策划`,
    // Its phases are numbers.
    flow: {
      name: '项目总策划',
      nodes: [
        task('策划会签', by.people('周明远'), { phase: '1' }),
        approval('工程总监审批', by.people('周明远'), { phase: '2' }),
        approval('总经理审批', by.people('林国栋'), { phase: '3' }),
        approval('董事长审批', by.people('陈志远'), { phase: '4' }),
      ],
    },
    rows: [
      sent(plan(8), '谢标书'),
      sent(plan(9), '谢标书', 1),
      sent(plan(10), '谢标书', 1),
      sent(plan(11), '谢标书', 2),
      sent(plan(12), '谢标书', 3),
      sent(plan(13), '谢标书', 4),
    ],
  }),
)
