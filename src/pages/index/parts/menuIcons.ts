/*
 * Finds the picture of a menu entry by the page that it opens. The keys of the table are page
 * paths without a leading slash, some with a query, so that one page opened in several ways can
 * have several pictures. menuIcon tries the whole address first and then the page alone. Pictures
 * do recur in the table: the rectification pages of security and quality both have "passed". So a
 * new entry needs a picture that differs from those beside it in its own group.
 */
import type { RoutePath } from '@/pageTable'
import type { MenuNode } from '@/store'

/** By page, since the menu names pictures that this app doesn't have. People find an entry by its picture, so neighbours never share one. */
const icons: { readonly [page in RoutePath | `${RoutePath}?${string}`]?: string } = {
  'components/toDo/toDo': 'todo-list-o',
  'pages/notice/index': 'volume-o',
  'pages/meeting/myMeetings/index': 'friends-o',
  'pages/meeting/addMeeting/index': 'hotel-o',
  'pages/meeting/preRecording/index': 'tv-o',
  'pages/attend/attend-index': 'calendar-o',
  'pages/attend/attend-index?openType=0': 'guide-o',
  'pages/attend/attend-index?openType=1': 'bag-o',
  'pages/attend/attend-index?openType=2': 'bulb-o',
  'pages/attend/attend-index?openType=4': 'add-o',
  'pages/attend/attend-index?openType=5': 'revoke',
  'pages/attend/clock/clock': 'clock-o',
  'pages/attend/punchCard/index': 'location-o',
  'pages/attend/investigate/index': 'medal-o',
  'pages/attend/workStandards/index': 'records-o',
  'pages/attend/redlineStandards/index': 'warning-o',
  'pages/car/index': 'logistics',
  'pages/universal/index': 'passed',
  'pages/taskArrange/index': 'flag-o',
  'pages/opinionBox/index': 'comment-o',
  'pages/financeMgmt/costReimMgt/index': 'balance-list-o',

  'pages/management/manageMgmt/index': 'description-o',
  'pages/management/followRecord/index': 'edit',
  'pages/management/clientInfo/index': 'contact-o',
  'pages/management/clientReview/index': 'phone-o',
  'pages/bidding/index': 'award-o',

  'pages/securityMgmt/everyDay/index': 'shield-o',
  'pages/securityMgmt/liftBrand/index': 'upgrade',
  'pages/securityMgmt/rectification/index': 'passed',
  'pages/securityMgmt/punish/index': 'gold-coin-o',
  'pages/securityMgmt/securityLog/index': 'notes-o',
  'pages/securityMgmt/securityBot/index': 'bullhorn-o',
  'pages/securityMgmt/securityTru/index': 'play-circle-o',
  'pages/securityMgmt/foundationTrench/index': 'descending',
  'pages/securityMgmt/bigTemplate/index': 'column',
  'pages/securityMgmt/dormitory/index': 'hotel-o',
  'pages/securityMgmt/useFire/index': 'fire-o',

  'pages/qualityMgmt/rectification/index': 'passed',
  'pages/qualityMgmt/punish/index': 'gold-coin-o',
  'pages/qualityMgmt/securityLog/index': 'notes-o',
  'pages/qualityMgmt/securityBot/index': 'bullhorn-o',
  'pages/qualityMgmt/securityTru/index': 'play-circle-o',
  'pages/qualityMgmt/beton/index': 'filter-o',
  'pages/qualityMgmt/workstage/index': 'certificate',
  'pages/qualityMgmt/hide/index': 'closed-eye',

  'pages/purchase/warehouse/index': 'bag-o',
  'pages/purchase/warehouseRent/index': 'underway-o',
  'pages/purchase/directlyReceivingMaterials/index': 'down',
  'pages/purchase/rebarCount/index': 'aim',
  'pages/purchase/materialApply/index': 'cart-o',
  'pages/purchase/picking/index': 'goods-collect-o',
  'pages/purchase/borrowMgmt/index': 'exchange',
  'pages/purchase/returnMgmt/index': 'revoke',
  'pages/purchase/inventory/index': 'orders-o',
  'pages/purchase/waste/index': 'delete-o',
  'pages/purchase/materialUseApply/index': 'label-o',
  'pages/purchase/miscellaneousMachinery/index': 'setting-o',
  'pages/purchase/sceneMaterialRequisition/index': 'map-marked',

  'pages/projectMgmt/urgentNeed/index': 'bulb-o',
  'pages/projectMgmt/endingRemove/index': 'completed-o',
  'pages/cost/teamProgress/index': 'gold-coin-o',
  'pages/cost/teamSettle/index': 'balance-o',
  'pages/otherProject/progressReporting/index': 'chart-trending-o',
  'pages/companyInspection/monthlyRectification/index': 'search',
  'pages/otherProject/superviseRect/index': 'eye-o',
  'pages/workerMgmt/clockIn/index': 'sign',
  'pages/otherProject/handymanMgmt/index': 'manager-o',

  'pages/secondary/invoicing/index': 'bill-o',
  'pages/secondary/engineering/index': 'cluster-o',
  'pages/secondary/customerInventory/index': 'bars',
  'pages/secondary/customerDatabase/index': 'user-circle-o',
  'pages/secondary/headInventory/index': 'idcard',
  'pages/secondary/headDatabase/index': 'vip-card-o',

  'pages/supplier/orderMgmt/purchaseOrder/index': 'shopping-cart-o',
  'pages/supplier/orderMgmt/leaseOrder/index': 'underway-o',
  'pages/supplier/orderMgmt/returnOrderMgmt/index': 'after-sale',
  'pages/supplier/orderMgmt/statementMgmt/index': 'balance-list-o',
  'pages/supplier/orderMgmt/deliveryMgmt/index': 'logistics',
}

/** The query stands with the path once the user has signed in. Without a picture, the entry shows the first character of its name. */
export function menuIcon({ path = '', query = '' }: MenuNode) {
  // A path that already has a query is taken as it is, since adding the query again would match no
  // key. Both "/pages/attend/attend-index" with the query "?openType=1" and the two in one path
  // become "pages/attend/attend-index?openType=1". Nothing is put between path and query, so a
  // separate query has to bring its own question mark. One leading slash is removed, as the keys
  // have none. An entry with neither path nor query gives an empty address, which finds no
  // picture.
  const address = (path.includes('?') ? path : path + query).replace(/^\//, '')
  // The order matters: with openType=1 the attendance page has "bag-o", and asking for the page
  // first would give "calendar-o" each time. A query without a key of its own, such as openType=3,
  // falls back to "calendar-o". So does openType=1 with a further parameter, because the whole
  // text has to match. The casts only satisfy the type check: an address that the table doesn't
  // have gives undefined.
  return icons[address as RoutePath] ?? icons[address.split('?')[0] as RoutePath]
}
