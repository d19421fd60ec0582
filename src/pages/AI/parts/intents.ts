import { menuObstacle } from '@/common/options'
import type { QueryInput, Route } from '@/platform/pages'
import { store, type MenuNode } from '@/store'

/** Something that the user may want to do, and the page for it. */
export interface Intent {
  /** Of the form, for messages. */
  name: string
  route: Route
  query?: QueryInput
  /** The user needs this button permission. */
  perm?: string
  /** The user needs this page in the menu, if not the form's own, */
  menu?: Route
  /** or this entry. */
  menuPerm?: string
}

const attendance = (name: string, openType: string, perm: string): Intent => ({
  name,
  route: '/pages/attend/attend-index',
  query: { openType },
  perm: `attendMgt:attend:${perm}`,
})

/** What a reply names, by its word for it. A text is the name of something that only the PC can do; a patrol begins with the kind of problem. */
const intents: Readonly<Record<string, Intent | { name: string; patrol: '0' | '1' } | string | undefined>> = {
  goOutAttendance: { name: '外勤打卡', route: '/pages/attend/punchCard/index' },
  goOut: attendance('外出', '0', 'goout'),
  businessTrip: attendance('出差', '1', 'trip'),
  overtimeWork: attendance('加班', '2', 'overtime'),
  leave: attendance('请假', '3', 'leave'),
  replacementCard: attendance('补卡', '4', 'reissueCard'),
  conferenceRoomReserve: { name: '发起会议', route: '/pages/meeting/addMeeting/index' },
  meetSummary: '会议纪要',
  loanBill: '借支',
  reimbursementBill: { name: '报销', route: '/pages/financeMgmt/costReimMgt/index', perm: 'app:financeMgmt:costReimMgt:add' },
  receviceMaterial: {
    name: '收料管理',
    route: '/pages/purchase/warehouse/detail',
    query: { type: 'add' },
    menu: '/pages/purchase/directlyReceivingMaterials/index',
  },
  pickingMaterial: { name: '领料', route: '/pages/purchase/picking/index' },
  teamRewardPenaltyDeduction: '奖罚扣',
  calculation: '盘点管理',
  qualityManage: { name: '质量日常巡检', patrol: '1' },
  safetyManage: { name: '安全日常巡检', patrol: '0' },
  examineInfo: { name: '绩效考核管理', route: '/pages/attend/investigate/index', perm: 'app:attendInvestigate:add' },
  materialUsedApply: { name: '现场用料申请', route: '/pages/purchase/sceneMaterialRequisition/index' },
}

/** What a reply proposes: those that the app can open come first. */
export function suggestionsIn(reply: string) {
  const found = reply.split(reply.includes(',') ? ',' : '，').flatMap((type) => (Object.hasOwn(intents, type) ? [intents[type]!] : []))
  const here = found.filter((intent) => typeof intent === 'object')
  return [
    ...here.map((intent, index) => ({ message: `${index ? '' : '好的~我已帮你找到'}[${intent.name}单]`, intent })),
    ...found.filter((intent) => typeof intent === 'string').map((name) => ({ message: `APP无${name}功能，可用PC端发起${name}`, intent: undefined })),
  ]
}

/** A form that a reply can fill in, by the type of its data. */
const filledIn: Readonly<Record<string, (Intent & { needsOneOf: readonly string[] }) | undefined>> = {
  materialUsedApply: {
    name: '用料申请',
    route: '/pages/purchase/sceneMaterialRequisition/add',
    query: { type: 'add' },
    menu: '/pages/purchase/sceneMaterialRequisition/index',
    needsOneOf: ['project_name', 'quantity', 'material_spec', 'material_model', 'material_name'],
  },
}

/** The form that a reply's data are for; nothing while they say too little. */
export function formFor(formType: string | undefined, reply: unknown) {
  const { type, data } = (reply ?? {}) as { type?: string; data?: Record<string, unknown> | null }
  const form = formType === type ? filledIn[type ?? ''] : undefined
  const isGiven = (value: unknown) => value === 0 || Boolean(value)
  return form?.needsOneOf.some((key) => isGiven(data?.[key])) ? form : undefined
}

export const patrols: Readonly<Record<'0' | '1', Intent>> = {
  '0': { name: '安全日常巡检', route: '/pages/securityMgmt/everyDay/add', menuPerm: 'app:securityMgmt:everyday' },
  '1': { name: '质量日常巡检', route: '/pages/securityMgmt/everyDay/add', menuPerm: 'app:qualityMgmt:everyday' },
}

const pagesIn = (menus: readonly MenuNode[] = []): MenuNode[] =>
  menus.flatMap((menu) => [...(menu.menuType === 'C' && menu.path ? [menu] : []), ...pagesIn(menu.children)])

/** Its entry on the work bench, after the group of that. */
function entryOf({ route, menu = route, menuPerm }: Intent) {
  const isMeant = ({ perms, path }: MenuNode) => (menuPerm ? perms === menuPerm : path!.split('?')[0] === menu)
  for (const group of store.user.appMenuList ?? []) {
    const entry = pagesIn([group]).find(isMeant)
    if (entry) return [group, entry] as const
  }
}

/** Why it can't be done for the project in the header: what the work bench says, too. */
export function projectObstacle(intent: Intent) {
  const entry = entryOf(intent)
  return entry && menuObstacle(...entry, store.engineerInfo, store.engineerType)
}

/** Why the user can't do it; nothing when he can. Here the right to everything is none: it must be this very one. */
export function obstacle(intent: Intent) {
  const { name, perm } = intent
  if (!entryOf(intent)) return `暂无 ${name}菜单权限，无法发起！`
  if (perm && !store.btnPermissions.includes(perm)) return `暂无${name}新增权限，请联系管理员添加权限！`
  return projectObstacle(intent)
}
