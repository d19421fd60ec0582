import type { MenuNode } from '@/store'

/** Icons by the folder of an entry's page; the server's menu names pictures that only the old client had. */
const icons: Readonly<Record<string, string>> = {
  'components/toDo': 'todo-list-o',
  'pages/notice': 'volume-o',
  'pages/meeting/myMeetings': 'friends-o',
  'pages/meeting': 'calendar-o',
  'pages/attend/clock': 'clock-o',
  'pages/attend/punchCard': 'location-o',
  'pages/attend/investigate': 'medal-o',
  'pages/attend/workStandards': 'records-o',
  'pages/attend/redlineStandards': 'warning-o',
  'pages/attend': 'calendar-o',
  'pages/car': 'logistics',
  'pages/universal': 'passed',
  'pages/taskArrange': 'flag-o',
  'pages/opinionBox': 'comment-o',
  'pages/financeMgmt': 'balance-list-o',
  'pages/securityMgmt/useFire': 'fire-o',
  'pages/securityMgmt/dormitory': 'hotel-o',
  'pages/securityMgmt/securityLog': 'notes-o',
  'pages/securityMgmt': 'shield-o',
  'pages/qualityMgmt/securityLog': 'notes-o',
  'pages/qualityMgmt': 'certificate',
  'pages/purchase/rebarCount': 'aim',
  'pages/purchase/inventory': 'orders-o',
  'pages/purchase': 'bag-o',
  'pages/supplier': 'shopping-cart-o',
  'pages/cost': 'gold-coin-o',
  'pages/projectMgmt': 'bulb-o',
  'pages/otherProject': 'chart-trending-o',
  'pages/companyInspection': 'search',
  'pages/workerMgmt': 'manager-o',
  'pages/secondary': 'cluster-o',
  'pages/management/manageMgmt': 'description-o',
  'pages/management/followRecord': 'edit',
  'pages/management/clientReview': 'phone-o',
  'pages/management': 'contact-o',
  'pages/bidding': 'award-o',
  'pages/reports': 'bar-chart-o',
}

export function menuIcon({ path = '' }: MenuNode) {
  const page = path.replace(/^\//, '')
  return icons[Object.keys(icons).find((folder) => page.startsWith(folder)) ?? ''] ?? 'apps-o'
}
