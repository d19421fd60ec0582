/*
 * Answers three requests from the shared project data: a searchable list, the details of one or
 * all projects, and the buildings of one. Whatever asks for a project by its id goes through one
 * lookup, which refuses an unknown id.
 */
import * as api from '@/api'
import { projects } from '../data/projects'
import { area, matches, page, Refusal } from '../kit'

const project = (id: string) => {
  const found = projects.find(({ engineeringId }) => engineeringId === id)
  if (!found) throw new Refusal('工程不存在')
  return found
}

export default area({
  // Whoever works on a project finds it first.
  [api.getEngineerAppList]: (body, { user }) => {
    const isOwn = ({ assignDeptId }: (typeof projects)[number]) => user.jobs.some(({ deptId }) => deptId === assignDeptId)
    // The filter makes a new array, so sorting leaves the shared list as it was. Own projects
    // count 1 and come first; among equals the order stays.
    return page(
      projects.filter((each) => matches(each, body.vagueSearch)).sort((one, other) => Number(isOwn(other)) - Number(isOwn(one))),
      body,
    )
  },
  // Even a single project is answered as a page, so the reply has one shape with and without an
  // id.
  [api.engineeringInfo_info]: ({ engineeringId, ...body }) => page(engineeringId ? [project(engineeringId)] : projects, body),
  [api.materialUse_base]: (_body, { id }) => project(id).engineeringBuildingInfoList,
})
