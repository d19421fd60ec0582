/*
 * Serves safety disclosures and technical disclosures, which differ in their fields, paths and the
 * name of their problem list but work alike. `disclosures` defines the flows of one kind and then
 * builds its handlers with `inspections`. A record goes to the person who makes the disclosure and
 * then to the project manager for approval. The helpers below it make the sample rows, from a plan
 * for tomorrow to a finished disclosure.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, ids, person, photo, projects, sent, task, type Body } from '../kit'
import { personById } from '../data/people'
import { ordered, problem } from '../data/problems'
import { defineRectification, inspections, outcomeOf, plainStep } from '../inspections'

const [project] = projects

/**
 * `flow` is the stem of both flow codes: 'safety_disclosure' gives `e_safety_disclosure` and
 * `e_rectification_task_safety_disclosure`. It also decides the side, as a stem that doesn't start
 * with 'safety' counts as quality.
 */
function disclosures(
  name: string,
  flow: string,
  problems: string,
  rows: Body[],
  paths: Pick<Parameters<typeof inspections>[0], 'list' | 'detail' | 'save' | 'remove' | 'documents'>,
) {
  // The first step goes to whoever the record names in `disclosureById`, so that field must be
  // filled before it is sent.
  defineFlow(`e_${flow}`, {
    name,
    nodes: [task('交底', by.field('disclosureById'), { actions: plainStep }), approval('项目经理审核', by.people('周明远'))],
    titles: { disclosureById: '交底人' },
  })
  defineRectification(`e_rectification_task_${flow}`, name)
  return inspections({
    ...paths,
    name,
    side: () => (flow.startsWith('safety') ? 'safety' : 'quality'),
    id: 'disclosureId',
    problems,
    flowCode: () => `e_${flow}`,
    rectification: { flowCode: () => `e_rectification_task_${flow}`, title: `${name}-问题整改` },
    title: ({ createBy }) => `${createBy}的${name}`,
    reviewer: ({ disclosureById }) => disclosureById,
    // The list shows the full record, and the outcome of its problems wins where both have a
    // field.
    listed: (record) => ({ ...record, ...outcomeOf(record[problems]) }),
    // The department is that of the first person's first job. One that is already set is kept, and
    // a person who isn't found leaves it undefined.
    changed: (record) => void (record.deptName ??= personById(ids(record.disclosuredById)[0])?.jobs[0]?.deptName),
    rows,
  })
}

/**
 * `named('罗大锤', 'acceptBy')` gives `acceptBy` with the name and `acceptById` with the user id, the
 * pair of fields that the flows and hooks read.
 */
const named = (name: string, field: string) => ({ [field]: name, [`${field}Id`]: person(name).userId })
/**
 * `fields` comes last, so `done` can replace the planned time of tomorrow with one two days ago.
 */
const plan = (discloser: string, fields: Body) => ({ ...project, dataType: '0', planDisclosureTime: day(1), ...named(discloser, 'disclosureBy'), ...fields })
const done = { planDisclosureTime: day(-2), actualDisclosureTime: day(-2), picFileList: [photo] }

/**
 * Type '01' is for managers and records a position. Other types are for workers and record the
 * part of the project and the trade, so `partProject` has no effect with '01'.
 */
const safety = (disclosureTypeCode: string, disclosureType: string, partProject = '', fields: Body = {}) =>
  plan('水清源', {
    disclosureTypeCode,
    disclosureType,
    ...(disclosureTypeCode === '01'
      ? { ...named('李建军', 'disclosuredBy'), position: '施工员' }
      : { ...named('罗大锤', 'disclosuredBy'), partProject, station: '泥工' }),
    ...fields,
  })
/**
 * A caller can replace the default recipient through `fields`, as the first technical row does.
 */
const quality = (itemProject: string, fields: Body = {}) =>
  plan('窦质优', { unitProject: '1#楼', divisionProject: '主体结构', itemProject, ...named('罗大锤', 'acceptBy'), ...fields })

/**
 * Each kind has three rows: one not sent yet, one waiting for the person who discloses, and one
 * that is two steps on and so past both. The finished safety row has a problem with an order and
 * one without; the technical one has an empty list.
 */
export default area(
  disclosures(
    '安全交底',
    'safety_disclosure',
    'disclosureContentList',
    [
      safety('01', '管理人员安全交底'),
      sent(safety('02', '分部分项工程安全交底', '砌体工程')),
      sent(
        safety('02', '分部分项工程安全交底', '外墙抹灰工程', {
          ...done,
          disclosureContentList: [problem('安全带未系挂'), problem('安全帽系带松脱', ordered('郝铁筋'))],
        }),
        '李建军',
        2,
      ),
    ],
    {
      list: [api.getDisclosureList, api.safetyDisclosure_appRectificationList, api.safetyDisclosure_appPunishmentList],
      detail: api.getDisclosureInfo,
      save: api.saveOrUpdateDisclosure,
      remove: api.safetyDisclosure_deleteData,
      documents: [api.safetyDisclosure_getRectificationPDF, api.safetyDisclosure_getPunishmentPDF],
    },
  ),
  disclosures(
    '技术交底',
    'quality_disclosure',
    'qualityDisclosureContentList',
    [
      quality('钢筋绑扎', named('郝铁筋', 'acceptBy')),
      sent(quality('砌体砌筑')),
      sent(quality('混凝土浇筑', { ...done, qualityDisclosureContentList: [] }), '李建军', 2),
    ],
    {
      list: [api.quality_appDataList, api.quality_appRectificationList, api.quality_appPunishmentList],
      detail: api.quality_getDisclosureInfo,
      save: api.quality_saveOrUpdateDisclosure,
      remove: api.qualityDisclosure_deleteData,
      documents: [api.qualityDisclosure_getRectificationPDF, api.qualityDisclosure_getPunishmentPDF],
    },
  ),
)
