import { assign } from '@/common/assign'
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { toast } from '@/platform/ui'
import type { Material } from '@/components/MaterialLibrary/materials'
import { amountsOf, linesOf, materialOf, type Demand, type DemandLine } from '@/form/materials/demand'
import { sayEmptied } from '@/form/recordTexts'

/** Asks for what a site needs now. */
export interface Requisition extends Demand {
  materialSiteApplyId: string
  proposerId?: string
  planProcurementDate?: string
  processPhase?: string | number
  purchasePlanCategoryInfoList: Line[]
}
export interface Line extends DemandLine {
  monthlyPlanStatus?: string
  monthlyPlanUsage?: number
  transactor?: string
  transactorId?: string
  pickerName?: string
  pickerId?: string
  materialSiteHandlePurchaseQuantity?: number | null
  materialSiteHandleRentQuantity?: number | null
  materialSiteHandleTransferQuantity?: number | null
  materialSiteHandlePickQuantity?: number | null
}

/** Where the material comes from: a buyer sees to the first three, the store to the last. */
const bought = ['materialSiteHandlePurchaseQuantity', 'materialSiteHandleRentQuantity', 'materialSiteHandleTransferQuantity'] as const
const shares = [...bought, 'materialSiteHandlePickQuantity'] as const

export const needsBuyer = (line: Line) => bought.some((field) => Number(line[field]) > 0)
export const needsPicker = ({ materialSiteHandlePickQuantity }: Line) => Number(materialSiteHandlePickQuantity) > 0

export const startSplit = (lines: readonly Line[]) => lines.forEach((line) => shares.forEach((field) => (line[field] ||= 0)))

export const splitsEvenly = (line: Line) => numAdd(...shares.map((field) => line[field])) === Number(line.applyQuantity)

/** After a share has changed: the store gives no more than it has, and who has nothing left to do is let go. */
export function settle(line: Line) {
  const stock = line.stockNum || 0
  if (Number(line.materialSiteHandlePickQuantity) > stock) {
    toast('领料数量不能大于库存量', { duration: 3000 })
    line.materialSiteHandlePickQuantity = stock
  }
  if (!needsBuyer(line)) assign(line, { transactor: '', transactorId: '' })
  if (!needsPicker(line)) assign(line, { pickerName: '', pickerId: '' })
}

/** More than the project was approved and hasn't bought yet. */
export const exceedsPlan = ({ projectApprovalTotal, alreadyPurchaseTotal, applyQuantity }: DemandLine) =>
  cal.accSub(projectApprovalTotal, alreadyPurchaseTotal) < Number(applyQuantity)

export const lastDate = (lines: readonly Line[]) =>
  lines
    .flatMap(({ planProcurementDate }) => planProcurementDate || [])
    .sort()
    .at(-1)

/** What was filled in for the line stays. What only its former material had is emptied on the server too, and how that one was split. */
function replaceMaterial(line: Line, material: Line): Line {
  const next = { ...line, ...material }
  for (const field of [...shares, 'transactor', 'transactorId', 'pickerName', 'pickerId'] as const) next[field] = undefined
  sayEmptied(next, { ...line })
  return next
}

/** Puts picked materials where the line stands that asked for them. The first one keeps what was filled in there. */
export async function placeMaterials(record: Requisition, picked: (Material & Pick<Line, 'monthlyPlanStatus' | 'monthlyPlanUsage'>)[], index: string) {
  const asking = record.purchasePlanCategoryInfoList[Number(index)]
  const known = new Set(record.purchasePlanCategoryInfoList.map((line) => line.materialsEquipmentLibraryId))
  const others = picked.filter(({ materialsEquipmentLibraryId }) => !known.has(materialsEquipmentLibraryId))
  const made = await linesOf(others, async (material): Promise<Line> => {
    const { projectApprovalTotal, alreadyPurchaseTotal, stockNum } = await amountsOf(record.engineeringId, material)
    const { monthlyPlanStatus, monthlyPlanUsage } = material
    return { ...materialOf(material), monthlyPlanStatus, monthlyPlanUsage, projectApprovalTotal, alreadyPurchaseTotal, stockNum }
  })
  if (made.length) {
    record.purchasePlanCategoryInfoList = record.purchasePlanCategoryInfoList.flatMap((line) =>
      line === asking ? made.map((each, place) => (place ? each : replaceMaterial(line, each))) : line,
    )
  }
  if (others.length < picked.length) toast(others.length ? '已帮您去除重复的工料机' : '您所选的工料机都已存在，请重新选择')
}
