/*
 * Loads what the form of a bill offers for choice: accounts, open loans, projects and paying
 * units. The first two hand on the server's answer as it is, so a caller has to expect undefined
 * data. The other two wrap their request in loadedOptions and turn a missing list into an empty
 * one.
 */
import { api, asOptions, get, post, store, type DictItem } from '@/app'
import { loadedOptions } from '@/form/dictionaryOptions'
import type { Engineering } from '@/store'
import type { Bill, Loan } from './bill'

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

/** A loan as the list of the claimant's loans has it. */
export interface OpenLoan extends Loan {
  createTime: string
}
/** Those that aren't paid back yet. */
export const loadLoans = ({ costAttributionCode }: Bill) =>
  post<OpenLoan[] | undefined>(api.reimbursementBill_getListByUserId, { page: 1, limit: 12, noPage: true, userId: store.user.userId, costAttributionCode })

export const projectOptions = () =>
  loadedOptions(async () => {
    const { data } = await post<Project[] | undefined>(api.getEngineerAppList, { noPage: true })
    // The spread keeps the whole project on its option, so that a choice can fill other fields
    // too.
    return (data ?? []).map((project) => ({ ...project, value: project.engineeringId ?? '', label: project.engineeringName ?? '' }))
  })

/**
 * Flattens the tree with each parent ahead of its children: A with child B, followed by C, gives
 * A, B, C.
 */
const withBelow = (items: readonly DictItem[]): DictItem[] => items.flatMap((item) => [item, ...withBelow(item.children ?? [])])
export const payerOptions = () =>
  loadedOptions(async () => {
    const { data } = await get<DictItem[] | undefined>(api.basicDataList, { dictCode: 'subsidiary_company', status: '0', noPage: true })
    return asOptions(withBelow(data ?? []))
  })
