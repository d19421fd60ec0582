/*
 * Builds the menu trees that accounts get, once, when the module loads. Small helpers make the
 * nodes: `entry` for a page with its buttons, `group` for a heading, and both go through `node`
 * for the defaults and the running number. The groups are then combined into one menu for each
 * role, and `menusOf` picks among these by unit, product and user name. Menus share their group
 * objects, so a change to a node at run time would show in each menu that contains it.
 */
import type { RoutePath } from '@/pageTable'
import type { MenuNode } from '@/store/types'

/**
 * Counts nodes in the order they are built, which isn't always where they stand. Arguments are
 * evaluated first, so buttons get lower numbers than their entry, and entries lower ones than
 * their group.
 */
let order = 0
/**
 * `more` is spread last and so can replace any default, such as the type "C" that a page has. The
 * icon comes from the last part of the tag: "app:attend:goout" gives "goout.png", and tags with
 * the same ending share a picture.
 */
const node = (menuName: string, perms: string, more: Partial<MenuNode> = {}): MenuNode => ({
  menuName,
  perms,
  menuType: 'C',
  status: '0',
  visible: '0',
  orderNum: ++order,
  icon: `${perms.split(':').at(-1)}.png`,
  ...more,
})

/** A permission without a page. */
const button = (perms: string) => node(perms, perms, { menuType: 'F' })

/** An entry of the work bench: its name, which is its page's, its tag, its page, and the buttons that this offers. */
const entry = (menuName: string, perms: string, page: RoutePath | `${RoutePath}?${string}`, ...buttons: string[]) => {
  // Path and query are kept apart, and each gets its leading sign here:
  // "pages/attend/attend-index?openType=0" becomes "/pages/attend/attend-index" and "?openType=0".
  // A page without a query has no such key. In the list of applications below, `openType` is the
  // position in the array, so changing the order there would make entries open another type.
  const [path, query] = page.split('?')
  return node(menuName, perms, { path: `/${path}`, ...(query && { query: `?${query}` }), children: buttons.map(button) })
}

/**
 * A group has no path unless it is given one by other means; it only holds its children.
 */
const group = (menuName: string, perms: string, ...children: MenuNode[]) => node(menuName, perms, { menuType: 'M', children })

/** Each kind of application has an entry, and a right of its own. */
const attendance = [
  ['外出申请', 'goout'],
  ['出差申请', 'trip'],
  ['加班申请', 'overtime'],
  ['请假申请', 'leave'],
  ['补卡申请', 'reissueCard'],
  ['撤销申请', 'revocation'],
].map(([name = '', kind], openType) => entry(name, `app:attend:${kind}`, `pages/attend/attend-index?openType=${openType}`, `attendMgt:attend:${kind}`))

/**
 * The attendance entries were built before this call and already hold the numbers 1 to 12, each
 * button before its entry. The first entry here therefore gets 13, although it stands ahead of
 * them in the list.
 */
const general = group(
  '常用',
  'app:general',
  entry('待办事项', 'app:waitDone', 'components/toDo/toDo'),
  entry('通知公告', 'app:notice', 'pages/notice/index', 'app:notice:download'),
  entry('我的会议', 'app:myMeetings', 'pages/meeting/myMeetings/index'),
  entry('会议室预定', 'app:meeting:addMeeting', 'pages/meeting/addMeeting/index'),
  entry('会议预录入', 'app:meeting:preRecording', 'pages/meeting/preRecording/index', 'app:meeting:preRecording:add'),
  ...attendance,
  entry('考勤打卡', 'app:attend:clock', 'pages/attend/clock/clock'),
  entry('外勤打卡', 'app:attend:punchCard', 'pages/attend/punchCard/index'),
  entry('绩效考核', 'app:attendInvestigate', 'pages/attend/investigate/index', 'app:attendInvestigate:add', 'app:attendInvestigate:toExamination'),
  entry('工作标准', 'app:workStandards', 'pages/attend/workStandards/index'),
  entry('红线标准', 'app:redlineStandards', 'pages/attend/redlineStandards/index'),
  entry('用车申请', 'app:car', 'pages/car/index'),
  entry('通用审批', 'app:universal', 'pages/universal/index'),
  entry('任务安排', 'app:taskArrange', 'pages/taskArrange/index'),
  entry('意见箱', 'app:opinionBox', 'pages/opinionBox/index'),
  entry('费用报销', 'app:financeMgmt:costReimMgt', 'pages/financeMgmt/costReimMgt/index', 'app:financeMgmt:costReimMgt:add'),
)

const market = group(
  '经营管理',
  'app:manageMgmt',
  entry('项目登记', 'app:management:manageMgmt', 'pages/management/manageMgmt/index'),
  entry('跟进记录', 'app:followRecord', 'pages/management/followRecord/index'),
  entry('客户登记', 'app:clientInfo', 'pages/management/clientInfo/index'),
  entry('客户回访', 'app:clientReview', 'pages/management/clientReview/index'),
  entry('供应商入库', 'app:bid', 'pages/bidding/index'),
)

/**
 * Gives both areas the same four entries, then the ones that are passed in. Those are built by the
 * caller beforehand, so their numbers are lower than those of the four.
 */
const site = (area: 'security' | 'quality', ...entries: MenuNode[]) => {
  // Inspection and sign acceptance use the pages under securityMgmt for both areas, and this value
  // in the query tells them apart. Rectification and punishment have a page for each area instead.
  const dataType = area === 'security' ? '0' : '1'
  const tag = `app:${area}Mgmt`
  const name = area === 'security' ? '安全' : '质量'
  return group(
    `${name}管理`,
    tag,
    entry(`${name}巡检`, `${tag}:everyday`, `pages/securityMgmt/everyDay/index?dataType=${dataType}`),
    entry('举牌验收', `${tag}:liftBrand`, `pages/securityMgmt/liftBrand/index?dataType=${dataType}`),
    entry(`${name}整改`, `${tag}:rectification`, `pages/${area}Mgmt/rectification/index`),
    entry(`${name}处罚`, `${tag}:punish`, `pages/${area}Mgmt/punish/index`),
    ...entries,
  )
}

/**
 * The extra entries spell out their whole tag, since the prefix that `site` makes applies only to
 * its own four.
 */
const security = site(
  'security',
  entry('安全日志', 'app:securityMgmt:securityLog', 'pages/securityMgmt/securityLog/index'),
  entry('安全交底', 'app:securityMgmt:securityBot', 'pages/securityMgmt/securityBot/index'),
  entry('安全培训', 'app:securityMgmt:securityTru', 'pages/securityMgmt/securityTru/index'),
  entry('基坑巡检', 'app:securityMgmt:foundationTrench', 'pages/securityMgmt/foundationTrench/index'),
  entry('高大模板', 'app:securityMgmt:bigTemplate', 'pages/securityMgmt/bigTemplate/index'),
  entry('宿舍检查', 'app:securityMgmt:dormitory', 'pages/securityMgmt/dormitory/index'),
  entry('动火管理', 'app:securityMgmt:useFire', 'pages/securityMgmt/useFire/index'),
)

/**
 * Several tags end as they do under security, securityLog for one. The icon is then the same,
 * while the right and the page differ.
 */
const quality = site(
  'quality',
  entry('施工日志', 'app:qualityMgmt:securityLog', 'pages/qualityMgmt/securityLog/index'),
  entry('技术交底', 'app:qualityMgmt:securityBot', 'pages/qualityMgmt/securityBot/index'),
  entry('质量培训', 'app:qualityMgmt:securityTru', 'pages/qualityMgmt/securityTru/index'),
  entry('坍落度', 'app:qualityMgmt:beton', 'pages/qualityMgmt/beton/index'),
  entry('工序交接验收', 'app:qualityMgmt:workstage', 'pages/qualityMgmt/workstage/index'),
  entry('隐蔽验收', 'app:qualityMgmt:hide', 'pages/qualityMgmt/hide/index'),
)

/**
 * Buttons follow the page they belong to and become its children of type "F": the entry for waste
 * has one child, "app:purchase:waste:add". Entries without buttons get an empty list.
 */
const purchase = group(
  '采购管理',
  'app:purchase',
  entry('收料入库', 'app:purchase:warehouse', 'pages/purchase/warehouse/index'),
  entry('进场管理', 'app:purchase:warehouseRent', 'pages/purchase/warehouseRent/index'),
  entry('直接收料', 'app:purchase:directlyReceivingMaterials', 'pages/purchase/directlyReceivingMaterials/index'),
  entry('钢筋点数', 'app:purchase:rebarCount', 'pages/purchase/rebarCount/index'),
  entry('对外采购申请', 'app:purchase:materialApply', 'pages/purchase/materialApply/index', 'app:purchase:materialApply:add'),
  entry('领料管理', 'app:purchase:picking', 'pages/purchase/picking/index'),
  entry('借用管理', 'app:purchase:borrowMgmt', 'pages/purchase/borrowMgmt/index'),
  entry('归还管理', 'app:purchase:returnMgmt', 'pages/purchase/returnMgmt/index'),
  entry('盘点', 'app:purchase:inventory', 'pages/purchase/inventory/index'),
  entry('废品处理', 'app:purchase:waste', 'pages/purchase/waste/index', 'app:purchase:waste:add'),
  entry('用料申请', 'app:purchase:materialUseApply', 'pages/purchase/materialUseApply/index'),
  entry('零星机械租赁', 'app:purchase:miscellaneousMachinery', 'pages/purchase/miscellaneousMachinery/index', 'app:purchase:miscellaneousMachinery:add'),
  entry('现场用料申请', 'app:purchase:sceneMaterialRequisition', 'pages/purchase/sceneMaterialRequisition/index'),
)

/**
 * An array of groups and not a group itself. The menus have to spread it, which puts each of these
 * beside the other groups at the top level.
 */
const projects = [
  group(
    '急需解决问题',
    'app:urgentNeed',
    entry('急需解决问题', 'app:urgentNeed:index', 'pages/projectMgmt/urgentNeed/index'),
    entry('收尾销项', 'app:urgentNeed:endingRemove', 'pages/projectMgmt/endingRemove/index'),
  ),
  group(
    '成本管理',
    'app:cost',
    entry('进度款申报', 'app:cost:teamProgress', 'pages/cost/teamProgress/index'),
    entry('结算款申报', 'app:cost:teamSettle', 'pages/cost/teamSettle/index'),
  ),
  group('进度管理', 'app:progressReporting', entry('形象进度上报', 'app:progressReporting:index', 'pages/otherProject/progressReporting/index')),
  group(
    '检查管理',
    'app:companyInspection',
    entry('月检整改', 'app:companyInspection:monthlyRectification', 'pages/companyInspection/monthlyRectification/index'),
    entry('监督整改', 'app:companyInspection:superviseRect', 'pages/otherProject/superviseRect/index'),
  ),
  group(
    '劳务管理',
    'app:workerMgmt',
    entry('零工派工', 'app:workerMgmt:clockIn', 'pages/workerMgmt/clockIn/index'),
    entry('零代杂工管理', 'app:workerMgmt:handyman', 'pages/otherProject/handymanMgmt/index'),
  ),
]

/**
 * Turns one prefix into five button tags, from "app:secondary:customerDatabase:add" to
 * "app:secondary:customerDatabase:delete". Both databases below offer the same actions.
 */
const library = (tags: string) => ['add', 'edit', 'black', 'again', 'delete'].map((action) => `${tags}:${action}`)
const secondary = group(
  '二级管理',
  'app:secondary',
  entry('开票管理', 'app:secondary:invoicing', 'pages/secondary/invoicing/index'),
  entry('工程备案', 'app:secondary:engineering', 'pages/secondary/engineering/index', 'app:secondary:engineering:cancel'),
  entry('客户入库', 'app:secondary:customerInventory', 'pages/secondary/customerInventory/index'),
  entry('客户库', 'app:secondary:customerDatabase', 'pages/secondary/customerDatabase/index', ...library('app:secondary:customerDatabase')),
  entry('负责人入库', 'app:secondary:headInventory', 'pages/secondary/headInventory/index'),
  entry('负责人库', 'app:secondary:headDatabase', 'pages/secondary/headDatabase/index', ...library('pages:secondary:headDatabase')),
)

/** Groups that the work bench doesn't show: tags for the whole app. */
const rights = (...tags: string[]) => group('工作台', 'app:work', entry('工作台', 'app:work:index', 'pages/index/index', ...tags))

/**
 * The root of the app's tree, with the groups directly below it.
 */
const appMenu = (...groups: MenuNode[]) => node('APP', 'app', { path: '/appMenu', menuType: 'M', children: groups })

/**
 * A second root beside the app's. Its children have no path, and their code serves as the name,
 * the end of the tag and the icon.
 */
const reports = node('统计报表', 'statisticAnalysis', {
  path: '/statisticAnalysis/index',
  menuType: 'M',
  children: [
    'cash_input_and_recovery_balance',
    'multidimensional_accounts_receivable_analysis',
    'analysis_table_of_advance_funding_situation',
    'overall_business_analysis_report',
    'gross_profit_analysis_report',
  ].map((code) => node(code, `statisticAnalysis:${code}`)),
})

/**
 * `rights` is called anew for each menu, so the tags for the whole app can differ between roles
 * even though the other groups are shared.
 */
const managerMenu = [
  appMenu(rights('app:select:engineer', 'app:addressBook', 'app:reports'), general, market, security, quality, purchase, ...projects, secondary),
  reports,
]
/**
 * Leaves out the market and secondary groups, the reports root and the tag "app:reports".
 */
const engineerMenu = [appMenu(rights('app:select:engineer', 'app:addressBook'), general, security, quality, purchase, ...projects)]
/**
 * Serves two cases in `menusOf`: the office product and the user "weak".
 */
const officeMenu = [appMenu(rights('app:addressBook'), general)]
/**
 * Has a root of its own and none of the shared groups, so it also lacks the tags for the whole
 * app, such as "app:addressBook".
 */
const supplierMenu = [
  node('供应商', 'appSupplier', {
    path: '/appSupplier',
    menuType: 'M',
    children: [
      group(
        '订单管理',
        'app:supplier',
        entry('采购订单', 'app:supplier:purchaseOrder', 'pages/supplier/orderMgmt/purchaseOrder/index'),
        entry('租赁订单', 'app:supplier:leaseOrder', 'pages/supplier/orderMgmt/leaseOrder/index'),
        entry('退货单', 'app:supplier:returnOrder', 'pages/supplier/orderMgmt/returnOrderMgmt/index'),
        entry('对账单', 'app:supplier:statement', 'pages/supplier/orderMgmt/statementMgmt/index'),
        entry('发货管理', 'app:supplier:delivery', 'pages/supplier/orderMgmt/deliveryMgmt/index'),
      ),
    ],
  }),
]

/** What an account may see; a product narrows it. */
export function menusOf(userName: string, productId: string, unitBelongType: string): MenuNode[] {
  // The order of the checks decides: a supplier's unit comes before the product, and the product
  // before the name. A manager in the office product therefore gets the office menu.
  if (unitBelongType === '2') return supplierMenu
  if (productId === 'office') return officeMenu
  // Any name other than these two gets the engineer's menu, unknown ones included.
  return userName === 'manager' ? managerMenu : userName === 'weak' ? officeMenu : engineerMenu
}
