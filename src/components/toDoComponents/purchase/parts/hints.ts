import { cal } from '@/common/cal'

/** What a project was approved of a material and has bought, and what it cost before. */
export interface Hints {
  projectApprovalTotal?: number | null
  alreadyPurchaseTotal?: number | null
  maxPrice?: number | null
  minPrice?: number | null
  avgPrice?: number | null
  lastPrice?: number | null
  projectUnitPrice?: number | null
}

const entry = (name: string, value: string | number | null | undefined) => ({ name, value: value ?? '' })

export const quantityHints = (hints: Hints | undefined) =>
  hints && [entry('立项数量', cal.getFloat(hints.projectApprovalTotal ?? 0, 3)), entry('已采购量', hints.alreadyPurchaseTotal)]

/** `kind` is 采购, 租赁 or 调拨. */
export const priceHints = (hints: Hints | undefined, kind: string) =>
  hints && [
    entry('历史最高价', hints.maxPrice),
    entry('历史最低价', hints.minPrice),
    entry('历史平均价', hints.avgPrice),
    entry(`上次${kind}价`, hints.lastPrice),
    ...(kind === '采购' ? [entry('立项单价', hints.projectUnitPrice)] : []),
  ]

/** Compares what was approved exactly, not as it is shown. */
export const isTooMuch = (quantity: number | string | null, hints: Hints | undefined) =>
  Boolean(hints) && Number(quantity) > Number(hints!.projectApprovalTotal ?? 0)
