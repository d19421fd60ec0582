/*
 * Shows how far each building has come against its plan, storey by storey, and takes in reports of
 * finished work. A plan holds stages, and a stage holds storeys or groups whose parts are kept
 * apart in `groups`. A report finds its storey through both and changes it in place, so the next
 * reading of the stages shows the new colour.
 */
import * as api from '@/api'
import { area, day, newId, page, photo, projects, type Body } from '../kit'

const [first, second] = projects

/** The lead over the plan in days, below zero for a delay, as a colour. */
const colorOf = (lagDays: number) => (lagDays < 0 ? 'red' : lagDays > 0 ? 'blue' : 'green')

const storey = (name: string, color: string, days: number, more: Body = {}): Body => ({
  name,
  color,
  nodeId: newId(),
  planFinishDate: day(days),
  isLate: '0',
  ...more,
})
/**
 * The finish is the planned day less the lead. The second floor is due on day -9 with a lead of
 * -2, so it was finished on day -7 and is red.
 */
const reported = (name: string, days: number, lagDays: number, more: Body = {}) =>
  storey(name, colorOf(lagDays), days, { acceptanceId: newId(), actualFinishDate: day(days - lagDays), lagDays, fileInfoList: [photo], ...more })
/** When a storey is due: each a week after the one below. */
const dueOf = (floor: number) => -2 + (floor - 3) * 7

/** The parts of the plan's groups, which are asked for by the group's `taskId`. */
const groups = new Map<string, Body[]>()
/**
 * The plan gets only the name and `taskId`; the parts must be in the map for `showBaseDetail` and
 * `storeysOf` to reach them.
 */
function group(parts: Body[]) {
  const taskId = newId()
  groups.set(taskId, parts)
  return { name: 'basic', taskId }
}

/**
 * Storeys run from the top down. With 4 `floors` the grey ones are 7 to 4, followed by the third,
 * which is late, and those already reported. There is no storey 0, so the basements take
 * `dueOf(0)` and `dueOf(-1)` to keep the weekly steps.
 */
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
        ...Array.from({ length: floors }, (_, index) => floors + 3 - index).map((floor) => storey(`${floor}层`, 'grey', dueOf(floor))),
        storey('3层', 'azure', dueOf(3), { isLate: '1' }),
        reported('2层', dueOf(2), -2, { lagReason: '连续降雨' }),
        reported('1层', dueOf(1), 0),
        reported('-1层', dueOf(0), 3),
        reported('-2层', dueOf(-1), 0),
      ],
    },
    { infoId: newId(), nodeName: '基础工程', detailVoList: [group([reported('承台', -45, 0), reported('桩基', -75, 5)])] },
    { infoId: newId(), nodeName: '装饰装修', detailVoList: [storey('外墙', 'grey', dueOf(floors + 3) + 60), { name: '门窗', color: 'grey' }] },
  ] as Body[],
})
const plans = [plan(first!.engineeringId, '1#楼', 30), plan(first!.engineeringId, '2#楼', 4), plan(second!.engineeringId, '1#楼', 6)]
const menus = new Map<string, Body[]>()

const planOf = (totalId: string) => plans.find((each) => each.totalId === totalId)!
/**
 * Puts the parts of a group in its place and leaves other entries as they are. These are the
 * stored objects, not copies, which the saving of a report relies on.
 */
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
  // `infoId` is the `nodeId` of a storey here, not the id of a stage.
  [api.scheduleImageProgressAcceptance_saveOrUpdateData]: ({ totalId, infoId, finishDate, fileInfoList, lagReason, stageInfoList }) => {
    const found = storeysOf(planOf(totalId)).find(({ nodeId }) => nodeId === infoId)!
    // Planned for the 10th and finished on the 12th gives -2, which is red.
    const lagDays = Math.round((Date.parse(found.planFinishDate) - Date.parse(finishDate)) / 86_400_000)
    Object.assign(found, { acceptanceId: newId(), actualFinishDate: finishDate, lagDays, color: colorOf(lagDays), fileInfoList, lagReason, stageInfoList })
  },
  // Until a menu has been saved, one is made from the plan's stages with no `flag` set. A saved
  // menu replaces it whole.
  [api.scheduleImageProgressMenu_getInfo]: (_body, { id }) =>
    page(menus.get(id) ?? planOf(id).stages.map(({ infoId, nodeName }) => ({ infoId, infoName: nodeName, flag: false, totalId: id })), { noPage: true }),
  [api.scheduleImageProgressMenu_saveOrUpdateData]: (nodes: Body[]) => void menus.set(nodes[0].totalId, nodes),
})
