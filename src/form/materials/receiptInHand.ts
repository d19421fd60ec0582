import { watch } from 'vue'
import { useEvent } from '@/common/eventBus'
import { leaveField } from '@/platform/keyboard'
import { onBackPress, pages, usePage, type PageEntry } from '@/platform/pages'
import type { MaterialReceipt } from '@/store'
import type { RecordForm } from '../recordForm'

/** The receipt of a scanned delivery that an open page works on. With the page it goes, and nothing is put back. */
const receipts = new WeakMap<PageEntry, MaterialReceipt>()
const openOn = (delivery: string | undefined) => pages.filter((page) => delivery && receipts.get(page)?.deliveryManageId === delivery)

/**
 * Keeps what a page has made of its receipt; all open pages on the same delivery have it from then on. The topmost has the last
 * word: what still comes in on a covered one, such as a photo that was on its way, is older.
 */
export function keepReceipt(page: PageEntry, receipt: MaterialReceipt) {
  const others = openOn(receipt.deliveryManageId)
  const above = others.find((other) => pages.indexOf(other) > pages.indexOf(page))
  const latest = (above && receipts.get(above)) ?? receipt
  for (const each of [page, ...others]) receipts.set(each, latest)
}

/** The receipt of the topmost page that works on one: "浮窗" saves it, bars are counted for it. */
export const receiptInHand = (): MaterialReceipt => pages.map((page) => receipts.get(page)).findLast(Boolean) ?? {}

/** What the open pages have made of a delivery's receipt; nothing where none works on it. */
export const latestReceipt = (delivery: string | undefined) => openOn(delivery).map((page) => receipts.get(page))[0]

/** Deliveries for which something was entered on the open pages that isn't stored yet. */
export const unsaved = new Set<string | undefined>()

/** The pages that ask before this is given up. The list of a delivery's lines has a receipt in hand too, and doesn't. */
const forms = new WeakSet<PageEntry>()

/** Shares the receipt of a page's form with the other open pages on its delivery, as `tell` makes it out of the record. */
export function useReceiptInHand<R extends MaterialReceipt>(
  { record, state, noteStored, forget, isStored }: RecordForm<R>,
  tell = (receipt: R): MaterialReceipt => receipt,
) {
  const { entry, visible } = usePage()
  forms.add(entry)
  let own: MaterialReceipt = {}
  // Until the delivery is in, "浮窗" would save the one of a page below.
  keepReceipt(entry, own)
  function share() {
    if (state.value !== 'done') return
    own = tell(record.value)
    // What was typed before was given up with its pages.
    if (!latestReceipt(own.deliveryManageId)) unsaved.delete(own.deliveryManageId)
    // Asked until something is: it compares the whole receipt.
    if (!unsaved.has(own.deliveryManageId) && !isStored()) unsaved.add(own.deliveryManageId)
    keepReceipt(entry, own)
  }
  watch([record, state], share, { deep: true })
  useEvent('receiptStored', (delivery) => delivery === own.deliveryManageId && noteStored())
  watch(visible, (isBack) => {
    const latest = latestReceipt(own.deliveryManageId)
    // What is still loading has none: nothing of it is stored, and what was kept for it waits.
    if (!isBack || !latest || latest === own) return
    // Not a copy: a photo that is on its way must be seen to arrive.
    Object.assign(record.value, latest)
    if (!unsaved.has(own.deliveryManageId)) noteStored()
  })
  onBackPress(() => {
    // Takes along what is being typed.
    leaveField()
    share()
    // A form below on the same delivery has all of it, and asks in its turn. Kept here, it would come back in place of what is changed there.
    if (openOn(own.deliveryManageId).filter((page) => forms.has(page)).length > 1) forget()
    return false
  })
}
