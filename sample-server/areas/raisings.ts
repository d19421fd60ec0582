/*
 * Sets up acceptance inspections on site, for quality and for safety, as one kind of inspection
 * with two flavours. The data type of a record decides its flavour, and through a common suffix
 * also its approval flow and its rectification flow. The handlers themselves are made by
 * inspections from the callbacks given here; only the list of plans to choose from is answered
 * directly.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, person, photo, projects, sent, task, type Body, type Handler } from '../kit'
import { problem } from '../data/problems'
import { defineRectification, inspections } from '../inspections'

const [project] = projects
const isQuality = ({ dataType }: Body) => dataType === '1'
/**
 * Has to return the suffixes used in the loop below: data type '1' leads to e_raising_quality,
 * anything else to e_raising.
 */
const suffixOf = (record: Body) => (isQuality(record) ? '_quality' : '')

// Each pass defines a pair of flows, one for the acceptance and one for rectifying what it found.
for (const [suffix, name] of [
  ['', '安全举牌验收'],
  ['_quality', '质量举牌验收'],
] as const) {
  defineFlow(`e_raising${suffix}`, {
    name,
    nodes: [task('举牌验收', by.field('safetyPersonnelId')), approval('项目经理审核', by.people('周明远'))],
    titles: { safetyPersonnelId: suffix ? '施工员' : '安全员' },
  })
  defineRectification(`e_rectification_task_raising${suffix}`, name)
}

/**
 * The index becomes the end of the id, so it has to be unique over all categories; hence 31 to 33
 * for one and 41 to 44 for the other.
 */
const entry = (acceptanceRequirements: string, place: string, index: number) => ({ acceptanceRequirements, place, placeId: `5590000000000000${index}` })
/** By the category of the plan: 3 is quality, 4 is safety. */
const plans: Record<string, Body[]> = {
  3: [entry('主体结构验收', '1#楼 1～5 层', 31), entry('', '样板间', 32), entry('屋面防水验收', '1#楼屋面', 33)],
  4: [entry('悬挑脚手架验收', '1#楼 6 层', 41), entry('', '临时道路', 42), entry('悬挑脚手架验收', '2#楼 6 层', 43), entry('卸料平台验收', '2#楼 8 层', 44)],
}

/**
 * Takes the first entry of the matching plan as its place: for '1' that is 1#楼 1～5 层. The fields
 * given last replace the defaults, such as the empty list of problems.
 */
const raising = (dataType: string, officer: string, fields: Body = {}) => {
  const [{ acceptanceRequirements, place, placeId }] = plans[dataType === '1' ? 3 : 4] as [Body]
  return {
    ...project,
    ...{ dataType, acceptanceRequirements, place, placeId, contentId: '', source: '1' },
    safetyPersonnelId: person(officer).userId,
    safetyPersonnelName: officer,
    projectAcceptanceDate: day(1),
    raisingProblemList: [],
    ...fields,
  }
}
const accepted = (description: string) => ({
  actualAcceptanceDate: day(),
  checkPhotoList: [photo],
  raisingProblemList: [problem(description, { constructionSite: '六层东侧' })],
})

/**
 * One sample for each stage: the first isn't sent at all, and the fourth has taken two steps, as
 * many as its flow has nodes.
 */
const rows: Body[] = [
  { ...raising('0', '水清源'), createBy: '李建军' },
  sent(raising('0', '水清源')),
  sent(raising('0', '水清源', accepted('连墙件缺失')), '李建军', 1),
  sent(raising('0', '水清源', accepted('悬挑钢梁锚固松动')), '李建军', 2),
  sent(raising('1', '李建军'), '窦质优'),
]
const type = inspections({
  name: '举牌验收',
  side: (record) => (isQuality(record) ? 'quality' : 'safety'),
  id: 'raisingId',
  problems: 'raisingProblemList',
  flowCode: (record) => `e_raising${suffixOf(record)}`,
  rectification: {
    flowCode: (record) => `e_rectification_task_raising${suffixOf(record)}`,
    title: (record) => `工程管理-${isQuality(record) ? '质量' : '安全'}管理-举牌验收-班组回复`,
  },
  title: ({ createBy }) => `${createBy}的举牌验收`,
  // Both flavours share one set of endpoints, so the list has to be narrowed to the data type
  // asked for.
  fits: (record, { dataType }) => record.dataType === dataType,
  list: api.listAppRaising,
  detail: api.getRaising,
  save: api.saveOrUpdateRaising,
  remove: api.deleteRaising,
  documents: [api.getRaisingRectificationPDF, api.getRaisingPDF],
  // The list calls the planned date planAcceptanceDate, while the record holds it as
  // projectAcceptanceDate.
  listed: ({ place, projectAcceptanceDate }) => ({ place, planAcceptanceDate: projectAcceptanceDate }),
  planned: ({ safetyPersonnelName }) => safetyPersonnelName,
  rows,
})

/**
 * Only the first project has plans; any other gets an empty list. Next to the category asked for
 * there is always a second group with one fixed entry.
 */
const plan: Handler = ({ planCategoryCode, engineeringId }) =>
  engineeringId === project!.engineeringId ? [{ childrenList: plans[planCategoryCode] }, { childrenList: [entry('其他计划', '其他部位', 99)] }] : []

export default area(type, { [api.eRaising_engineeringNameList]: plan })
