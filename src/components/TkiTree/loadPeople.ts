import * as api from '@/api'
import { get, inPassing, post } from '@/common/request'
import { postShared } from '@/common/sharedAnswers'
import { store } from '@/store'
import type { ChosenPerson, Person } from '@/common/people'
import { recentId, type Entry } from './people'

/** Where the people come from: the first that is given, or else the whole organisation. */
export interface PeopleSource {
  /** Departments of a standard `type`. */
  isFilter?: boolean
  type?: number | string
  /** What a department belongs to. */
  deptId?: string
  deptIds?: string | readonly string[]
  userIds?: string | readonly string[]
  userList?: readonly Person[]
  /** Asks for people of its own each time the picker opens. */
  load?: () => Promise<readonly Person[]>
  /** Who may handle a node of a flow, as the flow describes them. */
  params?: object
  /** They come as a plain list, because the node names departments and jobs. */
  isDept?: boolean
  /** People above the whole organisation. */
  unshiftList?: readonly Person[]
}

export async function loadPeople(from: PeopleSource): Promise<Entry[]> {
  if (from.isFilter) return rows(get(api.orgDeptUser, { type: from.type ?? 0 }))
  if (from.deptId) return rows(post(api.getDeptSuperiorByDeptId, { deptIdList: from.deptId }))
  if (from.deptIds?.length) return rows(post(api.sysDeptByID, { deptIds: from.deptIds }))
  if (from.userIds?.length) return rows(post(api.getUserOption, { userIds: from.userIds }))
  if (from.userList) return [...from.userList]
  if (from.load) return [...(await from.load())]
  if (from.params) return from.isDept ? rows(post(api.orgUserList, from.params)) : handlers(from.params)
  return [...(from.unshiftList ?? []), ...(await rows(postShared(api.sysDeptList, { userFlag: 1 })))]
}

const rows = async (reply: Promise<{ data: unknown }>) => ((await reply).data ?? []) as Entry[]

async function handlers(params: object): Promise<Entry[]> {
  // The organisation holds them too.
  const recent = inPassing(() => rows(post(api.listCommonContact, { userId: store.user.userId })))
  const organisation = await rows(postShared(api.orgTree2, params))
  const userSimpleInfoVoList = (await recent) as Person[] | undefined
  if (!userSimpleInfoVoList?.length) return organisation
  return [{ deptId: recentId, deptName: '常用（自动保留10个最近选择的处理人）', userSimpleInfoVoList }, ...organisation]
}

const idsOf = (people: readonly ChosenPerson[]) => people.flatMap(({ userId }) => userId || [])

/** Keeps the chosen among the user's recent contacts. Nobody waits for it. */
export function rememberContacts(people: readonly ChosenPerson[], businessCode: string, nodeId: string) {
  const createById = store.user.userId
  const contacts = idsOf(people).map((userId) => ({ businessCode, nodeId, createById, userId }))
  void inPassing(() => post(api.saveCommonContact, contacts))
}

/** Gives each person the department that the server knows now. */
export async function withPresentDepartments(people: readonly ChosenPerson[]) {
  const { data } = await post<Pick<ChosenPerson, 'userId' | 'deptId' | 'deptName'>[] | undefined>(api.listUserDeptInfo, idsOf(people))
  return people.map((person) => {
    const known = data?.find(({ userId }) => userId === person.userId)
    return known ? { ...person, deptId: known.deptId, deptName: known.deptName } : person
  })
}
