import { hasText } from '@/common/options'
import type { ChosenPerson, Person } from '@/common/people'
import { flatten, pathTo, type TreeItem, type TreeNode } from '../FlatTree/flatTree'

export interface Department {
  deptId: string
  deptName: string
  childrenList?: Department[] | null
  userSimpleInfoVoList?: Person[] | null
  sysJobList?: { jobCode?: string; jobName: string }[] | null
  checked?: boolean
}

/** Id of the group of those that the user chose last, which stands above the organisation. */
export const recentId = '11110000'

/** How a caller wants the tree drawn. */
export interface PeopleLook {
  /** Without it the tree is a chart to read, which fills its page. */
  isSelect?: boolean
  /** Departments with somebody in them can be chosen too. */
  selectParent?: boolean
  /** Draws departments like people. */
  isAllSame?: boolean
  /** "supplier" shows who the members of a project's teams are. */
  mulParams?: string
  confirmColor?: string
  // Pictures, or names of icons, of an open and a closed department and of what stands in none.
  currentIcon?: string
  defaultIcon?: string
  lastIcon?: string
}

/** What the tree holds. */
export type Entry = Person | Department
type EntryNode = TreeNode<Entry>

export const isPerson = (entry: Entry): entry is Person => 'nickName' in entry

/** `opensEmpty`: a department with nobody in it opens on nothing; otherwise it can be chosen like a person. */
export function readEntry(entry: Entry, opensEmpty: boolean): TreeItem<Entry> {
  if (isPerson(entry)) return { id: entry.userId, name: entry.nickName }
  const children = [...(entry.childrenList ?? []), ...(entry.userSimpleInfoVoList ?? [])]
  return { id: entry.deptId, name: entry.deptName, children, isBranch: opensEmpty || undefined }
}

/** Puts people above a tree that it doesn't hold: who has left the company stays chosen until somebody removes him. */
export function withPeople(tree: Entry[], people: readonly Person[] = []) {
  const offered = new Set(flatten<Entry>(tree, (entry) => readEntry(entry, true)).map(({ id }) => id))
  return [...people.filter(({ userId }) => !offered.has(userId)), ...tree]
}

/** Somebody's job. Where he doesn't stand below his department it is named too: four managers in one list, or two people of one name, read the same. */
export function placeOf({ source, parent }: EntryNode) {
  if (!isPerson(source)) return ''
  const isBelowIt = parent && parent.id !== recentId
  return [source.jobName, !isBelowIt && source.deptName].filter(Boolean).join(' · ')
}

const jobsOf = (entry: Entry) => (isPerson(entry) ? (entry.jobNames || entry.jobName || '').split(',').filter(Boolean) : [])

/** The jobs that there are, to filter by. */
export const jobsIn = (nodes: readonly EntryNode[]) => [
  ...new Set(nodes.flatMap(({ source }) => (isPerson(source) ? jobsOf(source) : (source.sysJobList ?? []).map(({ jobName }) => jobName)))),
]

/** Judges nodes by a part of the name, the job or the team, and by the chosen jobs. Without both there is nothing to look for. */
export function matcher(text: string, jobs: readonly string[]) {
  if (!text && !jobs.length) return undefined
  return ({ name, source }: EntryNode) =>
    (!jobs.length || jobsOf(source).some((own) => jobs.some((job) => own.includes(job)))) &&
    (hasText(name, text) || (isPerson(source) && [source.jobName, source.supplierName, source.supplierType].some((place) => hasText(place, text))))
}

function record(node: EntryNode): ChosenPerson {
  const { childrenList: _, ...fields } = node.source as ChosenPerson & Department
  return {
    ...fields,
    type: fields.type ?? (isPerson(node.source) ? 'user' : 'dept'),
    parents: pathTo(node).map(({ id, name }) => ({ deptId: id, deptName: name })),
  }
}

/** Tells who a node stands for: the same for all places of a person. Someone without an account has no id, and is known by the node itself. */
export const whom = (node: EntryNode) => (isPerson(node.source) ? node.source.userId || node : node.id)

/** What the ticked nodes stand for. */
export function chosenPeople(marked: readonly EntryNode[]): ChosenPerson[] {
  const places = new Map<unknown, ChosenPerson[]>()
  for (const node of marked) {
    const key = isPerson(node.source) ? whom(node) : 'departments'
    places.set(key, [...(places.get(key) ?? []), record(node)])
  }
  return [...places.values()].map((records) => {
    const joined = (field: 'deptId' | 'deptName' | 'jobCode' | 'jobName') => [...new Set(records.map((each) => each[field]).filter(Boolean))].join(',')
    return { ...records[0]!, deptId: joined('deptId'), deptName: joined('deptName'), jobCode: joined('jobCode'), jobName: joined('jobName') }
  })
}
