import * as api from '@/api'
import { toast } from '@/platform/ui'
import { post, RequestError, type ApiPath } from './request'

/** An entry of a server's code list: records store the number, screens show the name. */
export interface DictItem {
  serialNumber: string
  dictName: string
  /** In tree dictionaries. */
  children?: DictItem[]
}

/** Entries of a code list as selects offer them. */
export const asOptions = (items: readonly DictItem[]) => items.map(({ serialNumber: value, dictName: label }) => ({ value, label }))

export interface TeamUser {
  userId: string
  name: string
  supplierId?: string
  supplierName?: string
  contractCode?: string
}

const load = async <T>(path: ApiPath, body: object) => (await post<T[] | undefined>(path, body)).data ?? []

async function loadCategory(path: ApiPath, regimentation: string) {
  if (!regimentation) throw new Error('缺少字典分类')
  return load<DictItem>(path, { regimentation, noPage: true, status: '0' })
}

export const getDataDictList = (category: string) => loadCategory(api.sysDictList, category)
export const getDataDictTreeList = (category: string) => loadCategory(api.queryDictTree, category)

/** The entries of a dictionary that a permission lets the user see. */
export async function getOtherDataDictList(params: { regimentation: string; perms: string; isHidden?: string }) {
  if (!params.regimentation || !params.perms) throw new Error('缺少字典分类或权限标识')
  return load<DictItem>(api.platDictList, { noPage: true, isHidden: '0', ...params })
}

/** The people of a project's teams who have an account. */
export const getTeamUser = (engineeringId: string | undefined) => getTeamUserWithObj({ engineeringId, filterAccount: '1' })

/** The people of a project's teams. */
export async function getTeamUserWithObj(params: { engineeringId?: string; [filter: string]: unknown }) {
  if (!params.engineeringId) {
    toast('暂无工程', { icon: 'error' })
    throw new RequestError('暂无工程')
  }
  return load<TeamUser>(api.listTeamUserVo, { noPage: true, type: '1', ...params })
}
