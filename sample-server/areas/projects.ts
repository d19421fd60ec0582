import * as api from '@/api'
import { projects, secondTierProjects } from '../data/projects'
import { area, matches, page, records, Refusal, sent } from '../kit'

const project = (id: string) => {
  const found = projects.find(({ engineeringId }) => engineeringId === id)
  if (!found) throw new Refusal('工程不存在')
  return found
}

const secondTier = records({
  list: api.sProjectRecord_page,
  detail: api.sProjectRecord_detail,
  save: api.sProjectRecord_insertUpdate,
  flowCode: 's_project_record',
  title: ({ projectName }) => `工程备案：${projectName}`,
  rows: secondTierProjects.map((each) => sent(each, '戚经纬', 2)),
})

export default area(secondTier, {
  [api.getEngineerAppList]: (body) =>
    page(
      projects.filter((each) => matches(each, body.vagueSearch)),
      body,
    ),
  [api.engineeringInfo_info]: ({ engineeringId, ...body }) => page(engineeringId ? [project(engineeringId)] : projects, body),
  [api.materialUse_base]: (_body, { id }) => project(id).engineeringBuildingInfoList,
})
