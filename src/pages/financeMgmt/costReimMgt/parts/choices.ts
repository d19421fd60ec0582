import { api, asOptions, get, post, type DictItem } from '@/app'
import { loadedOptions } from '@/form/dictionaryOptions'
import type { Engineering } from '@/store'

interface Project extends Engineering {
  engineeringTypeCode?: string
}

/** Where the claimant has been paid before. */
export interface Account {
  collectMember: string
  collectAccount: string
  collectBank: string
}

export const loadAccounts = () =>
  post<Account[] | undefined>(api.reimbursementCollect_getList, { collectMember: null, collectBank: null, collectAccount: null, noPage: true })

export const projectOptions = () =>
  loadedOptions(async () => {
    const { data } = await post<Project[] | undefined>(api.getEngineerAppList, { noPage: true })
    return (data ?? []).map((project) => ({ ...project, value: project.engineeringId ?? '', label: project.engineeringName ?? '' }))
  })

const withBelow = (items: readonly DictItem[]): DictItem[] => items.flatMap((item) => [item, ...withBelow(item.children ?? [])])
export const payerOptions = () =>
  loadedOptions(async () => {
    const { data } = await get<DictItem[] | undefined>(api.basicDataList, { dictCode: 'subsidiary_company', status: '0', noPage: true })
    return asOptions(withBelow(data ?? []))
  })
