import { store } from '@/store'

/** Whether the user holds one of the tags; "*:*:*" holds them all. For `v-if` on a guarded element. */
export function hasPermi(tags: readonly string[]) {
  if (!tags.length) throw new Error('请设置操作权限标签值')
  return store.btnPermissions.some((held) => held === '*:*:*' || tags.includes(held))
}
