import { api, get, pathWithId, post, type FileRecord, type FlowFields } from '@/app'
import { hasUserId } from '@/common/records'
import type { ApiPath, ResponseEnvelope } from '@/common/request'
import type { ModeRule } from '@/form/modes'
import type { Route } from '@/platform/pages'

/** Somebody to turn to at a client or a head. */
export interface Contact {
  personId?: string
  personName?: string
  phoneNumber?: string
  /** "1": has an account made for him. */
  accountCreateStatus?: string
  /** It was made before. */
  isAlreadySelect?: boolean
  email?: string
  jobName?: string
  remark?: string
}

/** A client of the second tier, or a head who runs its projects. */
export interface Party extends FlowFields {
  /** The library that it is in. */
  type?: string
  businessCode?: string
  status?: number | string
  endStatus?: string
  createBy?: string
  createTime?: string
  provinceCode?: string
  province?: string
  cityCode?: string
  city?: string
  areaCode?: string
  area?: string
  address?: string
  businessScope?: string
  remark?: string
  secondaryPersonList?: Contact[] | null
  businessTypeCode?: string
  businessTypeName?: string
  chargePersonName?: string
  chargePersonIdCardNo?: string | null
  chargePersonCreditCode?: string | null
  investigationFileList?: FileRecord[]
  certificateFileList?: FileRecord[]
  businessFileList?: FileRecord[]
  backgroundInvestigationDescription?: string
  reviewScore?: number | null
  reviewComments?: string | null
  attachmentFileList?: FileRecord[]

  typeName?: string

  customerId?: string
  customerName?: string
  customerCode?: string
  customerNatureCode?: string
  customerNatureName?: string
  customerLevelCode?: string
  customerLevelName?: string
  customerLevel?: string
  customerEnterpriseTypeCode?: string
  customerEnterpriseTypeName?: string
  secondaryPersonDeleteIds?: string[]

  // As lists have him: somebody to turn to
  personName?: string
  phoneNumber?: string

  headId?: string
  headName?: string
  minProfitRate?: number | null
  headLevel?: string
  recommendUserId?: string
  recommendUsername?: string
  recommendDeptId?: string
  recommendDeptName?: string
  personDeleteIds?: string[]
}

/** What tells clients from heads, beside the rows of their forms. */
export interface Kind {
  noun: string
  idKey: 'customerId' | 'headId'
  nameKey: 'customerName' | 'headName'
  removedKey: 'secondaryPersonDeleteIds' | 'personDeleteIds'
  /** Of the intake; each library has one of its own. */
  flowCode: string
  detail: ApiPath
  save: ApiPath
  update: ApiPath
  block: ApiPath
  reevaluate: ApiPath
  remove(id: string): Promise<unknown>
  page(query: object): Promise<ResponseEnvelope<Party[] | undefined>>
  intake: Route
  library: Route
}

export const client = {
  noun: '客户',
  idKey: 'customerId',
  nameKey: 'customerName',
  removedKey: 'secondaryPersonDeleteIds',
  flowCode: 's_customer_management',
  detail: api.customer_management_detail,
  save: api.customer_management_addOrUpdate,
  update: api.customer_management_update,
  remove: (id) => get(pathWithId(api.customer_management_delete, id)),
  block: api.customer_management_block,
  reevaluate: api.customer_management_reevaluate,
  page: (query) => get(api.customer_management_page, query),
  intake: '/pages/secondary/customerInventory/add',
  library: '/pages/secondary/customerDatabase/add',
} as const satisfies Kind

export const head = {
  noun: '二级负责人',
  idKey: 'headId',
  nameKey: 'headName',
  removedKey: 'personDeleteIds',
  flowCode: 's_head_management',
  detail: api.head_management_detail,
  save: api.head_management_addOrUpdate,
  update: api.head_management_update,
  remove: (id) => get(pathWithId(api.head_management_delete, id)),
  block: api.head_management_block,
  reevaluate: api.head_management_reevaluate,
  page: (query) => post(api.head_management_page, query),
  intake: '/pages/secondary/headInventory/add',
  library: '/pages/secondary/headDatabase/add',
} as const satisfies Kind

export const isReviewing = ({ flowStatus }: Party) => flowStatus === 'handle'

/** What is in a library is changed by whoever its list lets in; on its way there, the page that opens it knows. */
export const libraryMode: ModeRule<Party> = ({ flowStatus, createById }, { pending, query }) => {
  if (!pending) return 'detail'
  if (flowStatus === 'over' || (flowStatus === 'start' && hasUserId(createById))) return 'edit'
  return flowStatus === 'start' ? 'detail' : (query.type ?? 'detail')
}

/** Accounts are told apart by the telephone number. */
export function hasRepeatedPhone({ secondaryPersonList }: Party) {
  const numbers = (secondaryPersonList ?? []).flatMap(({ phoneNumber }) => phoneNumber || [])
  return new Set(numbers).size < numbers.length
}
