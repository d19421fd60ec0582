/*
 * Readies an approval for the mode it was opened in. `open` takes one of two ways: an editable
 * approval gets the kinds to choose from and the job type, a submitted one its items and, when it
 * is being handled, the choices to hand out. Both write into the approval that was passed in,
 * while the two lists are held here for the form.
 */
import { shallowRef } from 'vue'
import { api, asOptions, currentTime, get, getOtherDataDictList, post, store } from '@/app'
import { isEditable } from '@/form/context'
import type { Mode } from '@/form/modes'
import type { SelectOption } from '@/form/rows'
import type { Approval, Item } from './approval'
import type { useKinds } from './kinds'
import { readItem } from './sending'

/** What an approval needs before somebody can work on it. */
export function useOpening({ kindOf, findKeeper }: ReturnType<typeof useKinds>) {
  const kinds = shallowRef<SelectOption[]>([])
  /** What there is to hand out. */
  const choices = shallowRef<Item[]>([])

  async function openDraft(approval: Approval) {
    // All three run at once. If one rejects, neither `kinds` nor the job type is set. The keeper
    // is looked up only when a certificate type is already there.
    const [offered, { data: jobType }] = await Promise.all([
      getOtherDataDictList({ regimentation: 'general_approval_type', perms: 'universal' }),
      get(api.listJobTypeByUserId, { userId: store.user.userId }),
      approval.certificateTypeCode && findKeeper(approval),
    ])
    kinds.value = asOptions(offered)
    approval.jobType = jobType
  }

  async function openSubmitted(approval: Approval, handles: boolean) {
    const { processNode, certificateAdministratorId, certificateTypeCode } = approval
    const { items, handling } = kindOf(approval)
    if (handles && handling?.startsToday && handling.nodes.includes(processNode)) approval[handling.key] = currentTime()
    if (!items || processNode === 'audit') return

    approval.list = approval[items.field]?.map(readItem) ?? []
    if (!handles || processNode !== 'handle') return
    // An empty row to fill in. Left without an id, it is dropped by `outcomeOf`.
    if (!approval.list.length) approval.list.push({})
    const range = items.label === '设备' ? { equipmentStatus: 1 } : { typeCode: certificateTypeCode }
    const { data } = await post<Item[] | null>(items.path, { ...range, state: 0, noPage: true, certificateAdministratorId })
    choices.value = data?.map(readItem) ?? []
  }

  const open = (approval: Approval, mode: Mode) => (isEditable(mode) ? openDraft(approval) : openSubmitted(approval, mode === 'handle'))
  return { kinds, choices, open }
}
