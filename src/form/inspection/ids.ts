import type { Query } from '@/platform/pages'

/** What an inspection is asked for by: its own id, or that of what one person puts right, which some addresses have in its place. */
export function idsOf({ id, dataId, businessCode = '', current }: Query, idKey = 'parentId') {
  if (businessCode.startsWith('e_rectification_task') || current === '1') return { dataId: id }
  return dataId && dataId !== 'null' && !businessCode ? { dataId } : { [idKey]: id }
}
