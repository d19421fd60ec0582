import { pages, type PageEntry } from '@/platform/pages'
import type { MaterialReceipt } from '@/store'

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
