import type { FlowFormItem, ModeInputs } from '../types'

/** Ids and texts come as a list, or joined by commas. */
export function listOf(value: unknown): string[] {
  const list = Array.isArray(value) ? value : value ? String(value).split(',') : []
  return list.map(String).filter(Boolean)
}

export const distinct = <T>(list: readonly T[]) => [...new Set(list)]
export const distinctBy = <T>(list: readonly T[], key: (entry: T) => unknown) => [...new Map(list.map((entry) => [key(entry), entry])).values()]

/** The record's field of a form item. The names were typed by hand, blanks included. */
export const fieldOf = (item?: FlowFormItem) => item?.name?.replace(/\s/g, '') ?? ''

export const titleOf = (itemId: string | undefined, formItems: readonly FlowFormItem[]) => formItems.find(({ id }) => id === itemId)?.title || '/'

export const isDetail = ({ type = 'add', detailTypeList = ['detail'] }: ModeInputs) => detailTypeList.includes(type)
