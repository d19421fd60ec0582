import * as api from '@/api'
import { area, day, newId, page, photo, projects, type Body } from '../kit'

const [first, second] = projects

const storey = (name: string, color: string, days: number, more: Body = {}): Body => ({
  name,
  color,
  nodeId: newId(),
  planFinishDate: day(days),
  isLate: '0',
  ...more,
})
const reported = (name: string, color: string, lagDays: number, more: Body = {}) =>
  storey(name, color, -20, { acceptanceId: newId(), actualFinishDate: day(-20 - lagDays), lagDays, fileInfoList: [photo], ...more })

/** The parts of the plan's groups, which are asked for by the group's `taskId`. */
const groups = new Map<string, Body[]>()
function group(parts: Body[]) {
  const taskId = newId()
  groups.set(taskId, parts)
  return { name: 'basic', taskId }
}

const plan = (engineeringId: string, place: string, floors: number) => ({
  engineeringId,
  place,
  totalId: newId(),
  stages: [
    {
      infoId: newId(),
      nodeName: '主体结构',
      underFloorNum: 2,
      detailVoList: [
        ...Array.from({ length: floors }, (_, index) => storey(`${floors + 3 - index}层`, 'grey', 20 - index * 2)),
        storey('3层', 'azure', -2, { isLate: '1' }),
        reported('2层', 'red', -2, { lagReason: '连续降雨' }),
        reported('1层', 'green', 0),
        reported('-1层', 'blue', 3),
        reported('-2层', 'green', 0),
      ],
    },
    { infoId: newId(), nodeName: '基础工程', detailVoList: [group([reported('承台', 'green', 0), reported('桩基', 'blue', 5)])] },
    { infoId: newId(), nodeName: '装饰装修', detailVoList: [storey('外墙', 'grey', 60), { name: '门窗', color: 'grey' }] },
  ] as Body[],
})
const plans = [plan(first!.engineeringId, '1#楼', 30), plan(first!.engineeringId, '2#楼', 4), plan(second!.engineeringId, '1#楼', 6)]
const menus = new Map<string, Body[]>()

const planOf = (totalId: string) => plans.find((each) => each.totalId === totalId)!
const storeysOf = ({ stages }: Body): Body[] =>
  stages.flatMap(({ detailVoList }: Body) => detailVoList.flatMap((each: Body) => groups.get(each.taskId) ?? [each]))

export default area({
  [api.listScheduleProgressTotal]: ({ engineeringId, ...body }) =>
    page(
      plans.filter((each) => each.engineeringId === engineeringId).map(({ place, totalId }) => ({ place, totalId })),
      body,
    ),
  [api.showImageProgress]: ({ totalId }) => planOf(totalId).stages,
  [api.showBaseDetail]: ({ taskId }) => groups.get(taskId) ?? [],
  [api.scheduleImageProgressAcceptance_saveOrUpdateData]: ({ totalId, infoId, finishDate, fileInfoList, lagReason, stageInfoList }) => {
    const found = storeysOf(planOf(totalId)).find(({ nodeId }) => nodeId === infoId)!
    const lagDays = Math.round((Date.parse(found.planFinishDate) - Date.parse(finishDate)) / 86_400_000)
    const color = lagDays < 0 ? 'red' : lagDays > 0 ? 'blue' : 'green'
    Object.assign(found, { acceptanceId: newId(), actualFinishDate: finishDate, lagDays, color, fileInfoList, lagReason, stageInfoList })
  },
  [api.scheduleImageProgressMenu_getInfo]: (_body, { id }) =>
    page(menus.get(id) ?? planOf(id).stages.map(({ infoId, nodeName }) => ({ infoId, infoName: nodeName, flag: false, totalId: id })), { noPage: true }),
  [api.scheduleImageProgressMenu_saveOrUpdateData]: (nodes: Body[]) => void menus.set(nodes[0].totalId, nodes),
})
