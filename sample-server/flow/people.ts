import { ids } from '../basics'
import { members, pathUp, people, withDepartments, type Person } from '../data/people'
import { projects } from '../data/projects'

/** Who holds posts: the types of posts, and the project or department whose holders count. */
export interface PostQuery {
  jobCodeMapList?: { jobIdList?: string[]; jobCodes?: string; typeId?: string }[]
  engineeringId?: string
  deptId?: string
}

/** The holders of the posts: of the project's or the department's own, when it has some, or else the group's. */
export function holdersOf({ jobCodeMapList = [], engineeringId, deptId }: PostQuery) {
  const codes = jobCodeMapList.flatMap(({ jobCodes }) => ids(jobCodes))
  const posts = jobCodeMapList.flatMap(({ jobIdList }) => ids(jobIdList))
  const holders = members.filter(({ jobCode, jobId }) => codes.includes(jobCode) || posts.includes(jobId))
  const places = [deptId, ...projects.filter((each) => ids(engineeringId).includes(each.engineeringId)).map(({ assignDeptId }) => assignDeptId)]
  const near = holders.filter((holder) => places.includes(holder.deptId))
  const found = near.length ? near : holders
  return people.filter(({ userId }) => found.some((holder) => holder.userId === userId)).map(withDepartments)
}

const leads = /总监|经理|董事长/

/** Who leads the person, from the next one up. */
export function leadersOf({ userId, jobs }: Person) {
  const chain = pathUp(jobs[0]!.deptId).flatMap(({ userSimpleInfoVoList }) => userSimpleInfoVoList.find(({ jobName }) => leads.test(jobName)) ?? [])
  return people.filter((each) => each.userId !== userId && chain.some((leader) => leader.userId === each.userId))
}
