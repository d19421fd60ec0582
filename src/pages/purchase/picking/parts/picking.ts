import * as api from '@/api'
import type { HandleQuery } from '@/approval/types'
import { get, inPassing } from '@/common/request'
import { givenOf, picking, type StockApplication, type StockLine } from '@/form/materials/stock'

declare module '@/platform/pages' {
  interface PageOperations {
    /** Takes a row of the store into the line with this index. */
    getParams(picked: { value: StockLine; index: string }): unknown
  }
}

/** What keeps an application from being stored. Its last line may still be an empty one. */
export function checkPicking({ engineeringId, engineeringName, engineeringCode, inventoryPickingList }: StockApplication) {
  if (!engineeringId || !engineeringName || !engineeringCode) return '请选择工程'
  const empty = inventoryPickingList.slice(0, -1).find(({ inventoryQuantity }) => !(Number(inventoryQuantity) > 0))
  if (empty) return `${empty.name ?? ''}库存数量小于等于0，不能领料`
  const over = inventoryPickingList.find((line) => givenOf(inventoryPickingList, line, picking.given) > Number(line.inventoryQuantity))
  return over && `${over.name ?? ''}领料数量合计不能大于总库存数量`
}

/** Puts a row of the store into a line; tells why that can't be. */
export function fillLine(lines: StockLine[], index: number, row: StockLine) {
  const isSame = (line: StockLine) => line.materialsEquipmentLibraryId === row.materialsEquipmentLibraryId && line.engineeringId === row.engineeringId
  if (lines.some((line, place) => place !== index && isSame(line))) return '选择重复，请重新选择！'
  const asked = lines[index]?.applyPickingQuantity
  lines[index] = { ...row, ...(asked && Number(asked) <= Number(row.inventoryQuantity ?? 0) && { applyPickingQuantity: asked }) }
}

/** The library knows which materials have to come back. */
export const readReturns = ({ inventoryPickingList }: StockApplication) =>
  Promise.all(
    inventoryPickingList.map(async (line) => {
      const { materialsEquipmentLibraryId } = line
      if (!materialsEquipmentLibraryId) return
      // Without an answer of the library the material is handed out all the same, as its line says.
      const reply = await inPassing(() => get<{ isReturn?: string } | undefined>(api.right_library_detail, { materialsEquipmentLibraryId }))
      if (reply?.data?.isReturn) line.isReturn = reply.data.isReturn
    }),
  )

/** What the store sends back when it has handed out, with the slip that was signed for it. */
export const handover = (application: StockApplication & { status?: unknown }, transferTaskDto: HandleQuery) => {
  const { inventoryPickingApplyId, inventoryPickingList, fileInfoList, status, processParam, processInstanceId } = application
  return { inventoryPickingApplyId, inventoryPickingList, fileInfoList, status, transferTaskDto, processParam, processInstanceId }
}
