import type { Engineering, MenuNode } from '@/store'

interface Option {
  value: string
  label: string
}

const sameLabel = (...labels: string[]): Option[] => labels.map((label) => ({ value: label, label }))

export const yesNoList: readonly Option[] = [
  { value: '1', label: '是' },
  { value: '0', label: '否' },
]
/** How a check of what was put right ends. */
export const reviewList: readonly Option[] = [
  { value: '0', label: '合格' },
  { value: '1', label: '不合格' },
]
export const degreeList: readonly Option[] = [
  { value: '1', label: '学士' },
  { value: '2', label: '硕士' },
  { value: '3', label: '博士' },
]
/** In the order of the levels, not of the codes. */
export const educationList: readonly Option[] = [
  { value: '1', label: '小学' },
  { value: '2', label: '初中' },
  { value: '7', label: '中专' },
  { value: '3', label: '高中' },
  { value: '4', label: '大专' },
  { value: '5', label: '本科' },
  { value: '6', label: '硕士' },
]
export const jobStatusList: readonly Option[] = [
  { value: '0', label: '在职' },
  { value: '1', label: '离职' },
  { value: '2', label: '黑名单' },
]
export const contractStatusList: readonly Option[] = [
  { value: '1', label: '固定期限' },
  { value: '2', label: '无固定期限' },
]
export const attributionStatus: readonly Option[] = [
  { value: '1', label: '公司员工' },
  { value: '2', label: '外部人员' },
]
export const trainFormList: readonly Option[] = [
  { value: '1', label: '线上' },
  { value: '2', label: '线下' },
  { value: '3', label: '其他' },
]
export const secondaryCustomerLevel: readonly Option[] = sameLabel('A级', 'B级', 'C级')
export const secondaryHeadLevel: readonly Option[] = sameLabel('A级', 'B级', 'C级')

/** Whether a value has a searched text in it, in capitals or not: a keyboard begins with one. */
export const hasText = (value: unknown, text: string) =>
  String(value ?? '')
    .toLowerCase()
    .includes(text.toLowerCase())

/** "0" self-run projects, "1" second-tier projects. */
export type EngineerType = '0' | '1'
/** Tags of menu groups, with the tags of the entries that are meant. */
type MenuMap = Readonly<Record<string, 'all' | readonly string[]>>

export const engType0: MenuMap = {
  'app:manageMgmt': ['app:management:manageMgmt', 'app:followRecord'],
  'app:purchase': 'all',
  'app:urgentNeed': 'all',
  'app:securityMgmt': 'all',
  'app:qualityMgmt': 'all',
  'app:cost': 'all',
  'app:companyInspection': ['app:companyInspection:monthlyRectification'],
  'app:progressReporting': 'all',
}
export const engType1: MenuMap = {
  'app:secondary': ['app:secondary:invoicing'],
}

/** Whether a menu entry works only with a project of the type. */
function isBoundTo(type: EngineerType, group: MenuNode, entry: MenuNode) {
  const tags = (type === '0' ? engType0 : engType1)[group.perms ?? '']
  return tags === 'all' || Boolean(tags?.includes(entry.perms ?? ''))
}

/** The types of projects that a user's menu has entries for. */
export const menuTypes = (menuTree: readonly MenuNode[]) =>
  (['0', '1'] as const).filter((type) => menuTree.some((group) => group.children?.some((entry) => isBoundTo(type, group, entry))))

/** What keeps a menu entry from opening with the current project, as the user is told; nothing when it opens. */
export function menuObstacle(group: MenuNode, entry: MenuNode, project: Engineering, projectType: string) {
  if (!project.engineeringId) return isBoundTo('0', group, entry) || isBoundTo('1', group, entry) ? '请选择工程!' : undefined
  return isBoundTo(projectType === '1' ? '0' : '1', group, entry) ? '请切换经营方式!' : undefined
}
