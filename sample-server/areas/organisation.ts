/*
 * Answers questions about departments, people and project teams. What a caller sees starts from
 * the tree of the unit they signed in to, which is flattened for searches and lists. Lookups by id
 * go to the shared people and departments instead. The only state kept here is the list of
 * handlers that each user chose lately.
 */
import * as api from '@/api'
import { crowdedOrganisation } from '../data/crowd'
import { department, departments, members, organisation, people, person, personById, withDepartments, type Department, type Member } from '../data/people'
import { projects, teamMembers } from '../data/projects'
import { crowded } from '../data/units'
import { holdersOf } from '../flow/people'
import { area, ids, matches, page, Refusal, type Body, type Call } from '../kit'

/**
 * One unit has a generated, crowded tree; all others share the ordinary one. The root comes in an
 * array, as the callers expect a list.
 */
const tree = ({ signIn }: Call) => [signIn.unitId === crowded.value ? crowdedOrganisation() : organisation]
/** The people of the unit, each in the first of their places. */
function everyone(call: Call) {
  // A department's own people come before those of the departments below it.
  const below = (each: Department): Member[] => [...each.userSimpleInfoVoList, ...each.childrenList.flatMap(below)]
  return [...new Map(below(tree(call)[0]!).map((member) => [member.userId, member])).values()]
}

/**
 * Made once and shared, since building a collator for each comparison would be slow.
 */
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
/** In the order in which the names sound. */
const bySound = (list: Member[]) => list.sort((one, other) => compare(one.nickName, other.nickName))

/** The tree with all posts of each person. */
const withPosts = (each: Department): Department => ({
  ...each,
  childrenList: each.childrenList.map(withPosts),
  userSimpleInfoVoList: each.userSimpleInfoVoList.map((member) => ({ ...member, sysUserJobList: personById(member.userId)?.jobs })),
})

/**
 * The result follows the order of people, not that of the ids, and unknown ids are left out.
 */
const peopleById = (list: unknown) => people.filter(({ userId }) => ids(list).includes(userId)).map(withDepartments)
const departmentsById = (list: unknown) => departments.filter(({ deptId }) => ids(list).includes(deptId))
/**
 * Looks among the known people first, then in the caller's own tree, which can hold members that
 * the first list lacks. Somebody in neither is refused.
 */
export function fullPerson(personId: unknown, call: Call) {
  const isMeant = (each: { personId: string }) => each.personId === personId
  const found = people.find(isMeant) ?? everyone(call).find(isMeant)
  if (!found) throw new Refusal('人员不存在')
  // Plain members carry no list of jobs, so one is made from the member itself, with the
  // department serving as the centre as well.
  const sysUserJobList = 'jobs' in found ? found.jobs : [{ ...found, centerId: found.deptId }]
  return { ...found, sysUserJobList, voraBaseJob: { laborRelationsName: organisation.deptName } }
}

/** Whom each user chose last as a handler, the latest first. */
const contacts = new Map([[person('周明远').userId, ['何安平', '沈算清', '林国栋'].map((name) => person(name).userId)]])

/** The project's own people, beside those of its teams. */
const staff = (engineeringId: string) => {
  // A project's own staff are those in the department assigned to it.
  const project = projects.find((each) => each.engineeringId === engineeringId)
  // Renames the fields to those of team members, so that both kinds can go through the same
  // filters and lists.
  return members
    .filter(({ deptId }) => deptId === project?.assignDeptId)
    .map(({ userId, nickName, jobName, phoneNumber }) => ({ id: userId, userId, name: nickName, userType: '2', type: jobName, phone: phoneNumber }))
}
/**
 * Each criterion counts only if given, and all given ones must hold. A filterAccount of "1" leaves
 * out workers without a user id. The extra people in more pass the same checks, except for the
 * project.
 */
const teams = ({ engineeringId, filterAccount, name, supplierName, userId, userType, vagueSearch }: Body, more: object[] = []) =>
  [...teamMembers.filter((each) => each.engineeringId === engineeringId), ...(more as typeof teamMembers)].filter(
    (each) =>
      (filterAccount !== '1' || each.userId) &&
      (!userId || each.userId === userId) &&
      (!userType || each.userType === userType) &&
      matches(each, name, ['name']) &&
      matches(each, supplierName, ['supplierName']) &&
      matches(each, vagueSearch),
  )

export default area({
  [api.sysDeptList]: (_body, call) => tree(call),
  [api.orgTree2]: (_body, call) => tree(call),
  // Makes new departments and members on the way down, so the shared tree stays without the posts.
  [api.orgDeptUser]: (_body, call) => tree(call).map(withPosts),
  [api.sysDeptByID]: ({ deptIds }) => departmentsById(deptIds),
  [api.getDeptSuperiorByDeptId]: ({ deptIdList }) => departmentsById(deptIdList),
  [api.getProjectDept]: () => projects.map(({ assignDeptId, engineeringName }) => ({ id: assignDeptId, name: `${engineeringName}项目部` })),
  // The id here is the project's, and the answer is its department's.
  [api.loanBill_getProjectDept]: (_body, { id }) => projects.find(({ engineeringId }) => engineeringId === id)?.assignDeptId,
  [api.meetingMinutes_getUserCommonUseSysDept]: () => ['工程管理中心', '商务管理中心'].map(department),
  [api.saveOrUpdateBusinessSundryContext]: () => {},
  // Goes by the first job alone; an unknown person or one without jobs gives undefined.
  [api.getTypeIdByUserId]: ({ userId }) => departmentsById(personById(userId)?.jobs[0]?.deptId)[0]?.typeId,
  [api.listJobTypeByUserId]: ({ userId }) => personById(userId)?.jobs[0]?.jobType,
  // An unknown department gives an empty page rather than an error.
  [api.listByDeptId]: ({ deptId, ...body }) => page(departments.find((each) => each.deptId === deptId)?.sysJobList ?? [], body),

  // Given ids win over the search, and they are looked up among all people, not just the caller's
  // unit.
  [api.getUserOption]: ({ userIds, vagueSearch }, call) => (userIds ? peopleById(userIds) : everyone(call).filter((each) => matches(each, vagueSearch))),
  [api.orgUserList]: (body) => holdersOf(body),
  [api.listUserDeptInfo]: peopleById,
  // An id without a person turns into an empty list, which flatMap drops, so nobody undefined
  // reaches the next step.
  [api.listCommonContact]: ({ userId }) => (contacts.get(userId) ?? []).flatMap((each) => personById(each) ?? []).map(withDepartments),
  [api.saveCommonContact]: (chosen: { createById: string; userId: string }[]) => {
    for (const { createById, userId } of chosen) {
      // Taking the person out first avoids duplicates: choosing B from A, B gives B, A. Of several
      // chosen at once, the last ends up in front. Ten are kept.
      const others = (contacts.get(createById) ?? []).filter((each) => each !== userId)
      contacts.set(createById, [userId, ...others].slice(0, 10))
    }
  },

  // Sorting works in place, which is fine here because filter has made a new array. The body comes
  // last, so a caller can still ask for pages.
  [api.addressBookPersonList]: (body, call) => page(bySound(everyone(call).filter((each) => matches(each, body.vagueSearch))), { noPage: true, ...body }),
  [api.getCertificateAdministrator]: () => [withDepartments(person('金证齐'))],

  [api.listTeamUserVo]: (body) => page(teams(body), body),
  // Differs from the one above only in adding the project's own staff after the team members.
  [api.listTeamUserAndDirectorVo]: (body) => page(teams(body, staff(body.engineeringId)), body),
  [api.listUserByEngineeringId]: (body) => page(staff(body.engineeringId), { noPage: true, ...body }),
})
