import { api, asOptions, get, getDataDictList, post, type DictItem } from '@/app'
import type { SelectOption } from '@/form/rows'
import type { Engineering } from '@/store'

export interface Project extends Engineering {
  engineeringTypeCode?: string
}

/** Where the claimant has been paid before. */
export interface Account {
  collectMember: string
  collectAccount: string
  collectBank: string
}

const dictionary = async (category: string) => asOptions(await getDataDictList(category))
const withBelow = (items: readonly DictItem[]): DictItem[] => items.flatMap((item) => [item, ...withBelow(item.children ?? [])])

const loadProjects = async () => (await post<Project[] | null>(api.getEngineerAppList, { noPage: true })).data ?? []
const loadPayers = async () =>
  asOptions(withBelow((await get<DictItem[] | null>(api.basicDataList, { dictCode: 'subsidiary_company', status: '0', noPage: true })).data ?? []))
export const loadAccounts = () =>
  post<Account[] | null>(api.reimbursementCollect_getList, { collectMember: null, collectBank: null, collectAccount: null, noPage: true })

/** All that a bill is filled in from. */
export async function loadChoices() {
  const [types, attributions, expenseTypes, vehicles, payers, projects, { data: accounts }] = await Promise.all([
    dictionary('bill_type'),
    dictionary('cost_attribution'),
    dictionary('reim_cost_type'),
    dictionary('reim_traffic_tools'),
    loadPayers(),
    loadProjects(),
    loadAccounts(),
  ])
  const projectOptions: SelectOption[] = projects.map(({ engineeringId = '', engineeringName = '' }) => ({ value: engineeringId, label: engineeringName }))
  return { types, attributions, expenseTypes, vehicles, payers, projects, projectOptions, accounts: accounts ?? [] }
}
export type Choices = Awaited<ReturnType<typeof loadChoices>>
