import * as api from '@/api'
import type { DictItem } from '@/common/dictionaries'

/** Where materials come from: a tree of categories and the materials of each. */
export interface Source {
  readonly name: string
  readonly tree: (typeof api)['materialType_list_dataTree' | 'materialEquipment_plan_list' | 'monthlyPlanMenuList' | 'materialEquipment_type_list']
  readonly list: (typeof api)['right_library_page' | 'materialEquipment_plan_page' | 'monthlyPlanDetailList' | 'materialEquipment_equipment_page']
  /** What both requests ask for besides. */
  readonly filter?: object
  readonly listFilter?: object
  /** The libraries that it has; without a word, all. */
  readonly libraries?: 'standard' | 'custom'
  /** What its materials carry, so that the form knows where they come from. */
  readonly mark?: object
  /** What an empty one says. */
  readonly hint?: string
}

const standard: Source = { name: '标准库', tree: api.materialType_list_dataTree, list: api.right_library_page, libraries: 'standard' }
const approved: Source = { name: '立项大清单', tree: api.materialEquipment_plan_list, list: api.materialEquipment_plan_page }
const monthly: Source = {
  name: '月计划清单',
  tree: api.monthlyPlanMenuList,
  list: api.monthlyPlanDetailList,
  libraries: 'standard',
  mark: { monthlyPlanStatus: '1' },
}
/** The users keep this one themselves. */
const custom: Source = { ...standard, name: '自定义类', listFilter: { isNormal: '0' }, libraries: 'custom' }
const own = { tree: api.materialEquipment_type_list, list: api.materialEquipment_equipment_page } as const
const usual: Source = { ...own, name: '常用', filter: { type: '0' }, hint: '提交过的工料机会出现在这里' }
const favourites: Source = { ...own, name: '收藏夹', filter: { type: '1' }, hint: '点亮星标的工料机会出现在这里' }

/** Where to choose from in a general request for material, and in one for what a site needs now. */
export const generalSources = [standard, approved, custom, usual, favourites]
export const siteSources = [approved, monthly, standard, custom, usual, favourites]

/**
 * Leaves out the standard library where the company allows only what a project has had
 * approved, and the approved materials on the form that asks for their approval.
 */
export const sourcesFor = (offered: readonly Source[], { hidesStandard = false, hidesApproved = false }) =>
  offered.filter((source) => !(hidesStandard && source === standard) && !(hidesApproved && source === approved))

const customCode = 'R'

export function librariesOf({ libraries }: Source, all: readonly DictItem[]): readonly DictItem[] {
  if (libraries === 'standard') return all.filter(({ serialNumber }) => serialNumber !== customCode)
  if (libraries !== 'custom') return all
  const found = all.filter(({ serialNumber }) => serialNumber === customCode)
  return found.length ? found : [{ serialNumber: customCode, dictName: '自定义类' }]
}
