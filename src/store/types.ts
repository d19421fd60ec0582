/** An uploaded file; `fileUrl` is relative to the server's base URL. */
export interface FileRecord {
  fileId: string
  fileUrl: string
  fileType?: string
  fileOriginalName?: string
  /** Bytes; only of a file that is still on the phone. */
  fileSize?: number
  /** Still on the phone, where `fileUrl` says: to be sent at once, on its way, or waiting for another try. No request takes it along. */
  unsent?: 'new' | 'failed'
}

export interface Job {
  jobId: string
  jobCode?: string
  jobName: string
  deptId?: string
  deptName?: string
}

export interface MenuNode {
  menuName: string
  icon?: string
  /** Route of the page; the sign-in appends the node's query. */
  path?: string
  query?: string
  perms?: string
  /** "F" is a permission without a page. */
  menuType?: string
  status?: string
  visible?: string
  orderNum?: number
  sortNum?: number
  nodeType?: string
  children?: MenuNode[]
}

interface UserProfile {
  deptId?: string
  deptName?: string
  deptIdList?: string[]
  deptNameList?: string[]
  centerName?: string
  jobList?: Job[]
  sysUserJobList?: { jobName?: string; deptName?: string }[]
  person?: { idCard?: string; avatar?: string; attributionStatus?: string }
  user?: { phoneNumber?: string }
}

export interface LoginUnit {
  value: string
  label: string
  disabled?: boolean
  /** For a disabled unit, why it can't be chosen. */
  extraParams?: string
  /** "2" is a supplier's unit. */
  unitBelongType?: string
  childrenList?: Product[]
}

/** A product; among a unit's own its value is the unit's and the product's id joined by "-". */
export interface Product {
  value: string
  label: string
  unitBelongType?: string
  /** JSON text with `applyId` and `unitProductName`. */
  extraParams?: string
}

/** The signed-in user; empty while nobody is signed in. */
export interface User {
  token?: string
  userId?: string
  nickName?: string
  personId?: string
  applyId?: string
  unitId?: string
  unitName?: string
  productId?: string
  productName?: string
  unitBelongType?: string
  products?: Product[]
  /** Sign-ins left with a weak password; 0 forces a change. */
  weakPassword?: number
  menuList?: MenuNode[]
  appMenuList?: MenuNode[]
  conversationId?: string
  userInfo?: UserProfile
  idCard?: string
  phoneNumber?: string
  jobName?: string
  unitList?: LoginUnit[]
  /** The report permissions of the units that the user has come from since the sign-in. */
  reportsByUnit?: Record<string, string[]>
}

/** A project ("engineering"). Second-tier projects keep their "project…" fields beside these. */
export interface Engineering {
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  engineeringFullName?: string
  engineeringCompanyId?: string
  engineeringCompanyName?: string
  companyName?: string
  engineeringType?: string
  engineeringAddress?: string
  assignDeptId?: string
  contractCode?: string
  /** The code that fines are paid with. */
  qrCode?: FileRecord[] | null
  engineeringBuildingInfoList?: { id: string; buildingName: string }[] | null
}

/** A pending or handled item of the to-do centre. */
export interface TodoRow {
  id?: string
  /** This user's handling of the task: two rows with the same one are the same item. */
  handleId?: string
  businessId?: string
  businessCode?: string
  /** "3" is a carbon copy. */
  type?: string
  title?: string
  transactionName?: string
  deadline?: string
  urgeTime?: string
  redLight?: string
  isShowAgree?: number | string
}

export interface TodoQuery {
  page?: number
  limit?: number
  /** 0 pending, 2 handled. */
  type?: 0 | 2
  vagueSearch?: string
  appType?: string
  appVersion?: string
  userId?: string
  codeList?: string[]
}

/** Somebody's way through the pending list. */
export interface TodoWalk {
  query: TodoQuery
  /** What is known of the list. What is handled on the way stays, so that places don't shift. */
  rows: readonly TodoRow[]
  /** Where he stands. */
  row: TodoRow
  /** The reading of further rows. */
  reading: Promise<unknown>
}

export interface PushPayload {
  content?: string
  taskCount?: number | string
  isExclusiveLogin?: boolean
  isPcRemoteLogin?: boolean
  /** The pending item to open. */
  id?: string
  /** Who was signed in when it came. */
  receiverId?: string
}
