/*
 * Holds the data of a stock count and the rules for its lines. The calculation type selects one of
 * two kinds, which name the stock field and the difference field and know how to work out the
 * difference. takeStock fills a line from the stock and uses the kind to refresh a count that is
 * still valid. When a sheet is saved or read again, changedLines finds what differs from the
 * server's state and layOver puts local counts onto the newer sheet, both by calculationListingId.
 */
import type { FileRecord, FlowFields } from '@/app'
import { assign } from '@/common/assign'
import { cal } from '@/common/cal'
import type { CardStatus } from '@/form/flowTag'
import type { MaterialLine } from '@/form/materials/lines'
import { stockTag } from '../../parts/stockList'

/** Counts the material of a project: what is in its store ("1"), or what was received for the site ("2"). */
export interface Calculation extends FlowFields {
  calculationId: string
  calculationType: string
  calculationDate: string
  engineeringId?: string
  engineeringName: string
  engineeringCode: string
  stockmanBy?: string
  stockmanById?: string
  createBy: string
  multiCreateUserId?: string
  createTime: string
  endStatus?: string
  nextStepPersonId?: string
  fileInfoList: FileRecord[]
  calculationListingList: Line[]
}

export interface Line extends MaterialLine {
  calculationListingId?: string
  inventoryQuantity?: number
  receivingQuantity?: number
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  materialStockType?: string

  // The count
  calculationQuantity?: number | string | null
  /**
   * Counted minus stock, so a shortage is negative: 7 counted of 10 gives -3.
   */
  varianceQuantity?: number | null
  /**
   * Received minus what is still there: 10 received and 4 counted means 6 used.
   */
  usedQuantity?: number | null
  problemSolving?: string
  fileInfoList?: FileRecord[]
  fileInfoMaterialsList?: FileRecord[]
  fileInfoConfirmList?: FileRecord[]
}

const warehouse = {
  title: '仓储盘点',
  formCode: 'p_calculation_warehouse',
  isIntoStorage: '1',
  quantity: { label: '库存数量', field: 'inventoryQuantity' },
  difference: { label: '差异数量', field: 'varianceQuantity' },
  compare: (line: Line) => void (line.varianceQuantity = cal.accSub(line.calculationQuantity, line.inventoryQuantity)),
} as const
const site = {
  title: '现场盘点',
  formCode: 'p_calculation_scene',
  isIntoStorage: '0',
  quantity: { label: '收料数量', field: 'receivingQuantity' },
  difference: { label: '使用数量', field: 'usedQuantity' },
  compare: (line: Line) => void (line.usedQuantity = cal.accSub(line.receivingQuantity, line.calculationQuantity)),
} as const
/**
 * Any type other than "1" is treated as a count on site, also an empty one.
 */
export const kindOf = ({ calculationType }: Pick<Calculation, 'calculationType'>) => (calculationType === '1' ? warehouse : site)

/**
 * Only the wording for audit and handle differs from the common tag. Without a tag there is none
 * here either.
 */
export const tagOf = (row: Calculation): CardStatus | undefined => {
  const names: Record<string, string> = { audit: '待审核', handle: '待处理' }
  const tag = stockTag(row)
  return tag && { ...tag, text: names[row.flowStatus ?? ''] ?? tag.text }
}

/** A count of 0 is one. */
export const isCounted = ({ calculationQuantity }: Line) => calculationQuantity != null && calculationQuantity !== ''

/** Puts a row of the stock into a line. A sheet that came back may have been counted: that holds only for the same material. */
export function takeStock(line: Line, row: Line, { compare }: ReturnType<typeof kindOf>) {
  // The empty text replaces only undefined; a null from the stock is passed on.
  const { name, materialsEquipmentLibraryId, materialSpecification = '', materialModel = '', materialUnit, materialUnitCode } = row
  const { inventoryQuantity, receivingQuantity, engineeringId, engineeringCode, engineeringName, libraryCode, libraryName, materialStockType } = row
  // Has to come before the new id is assigned, because afterwards both ids are the same and an old
  // count would stay with another material.
  if (materialsEquipmentLibraryId !== line.materialsEquipmentLibraryId) {
    assign(line, { calculationQuantity: null, varianceQuantity: null, usedQuantity: null, problemSolving: '' })
    assign(line, { fileInfoList: [], fileInfoMaterialsList: [], fileInfoConfirmList: [] })
  }
  assign(line, { name, materialsEquipmentLibraryId, materialSpecification, materialModel, materialUnit, materialUnitCode })
  assign(line, { inventoryQuantity, receivingQuantity, engineeringCode, engineeringId, engineeringName, libraryCode, libraryName, materialStockType })
  // Runs last, as it reads the quantity just taken over. An uncounted line gets no difference,
  // which would look like a count of 0.
  if (isCounted(line)) compare(line)
}

/** The lines that are no longer as the server has told them. */
export function changedLines(sheet: readonly Line[], told: readonly Line[]) {
  // Lines are compared as JSON text, so a different order of the same fields also makes a line
  // count as changed.
  const texts = new Map(told.map((line) => [line.calculationListingId, JSON.stringify(line)]))
  // A line without an id is left out, while one whose id the server never told is kept.
  return sheet.filter((line) => line.calculationListingId && texts.get(line.calculationListingId) !== JSON.stringify(line))
}

/** The sheet as others have left it, with what was counted here. */
export const layOver = (sheet: readonly Line[], own: readonly Line[]) =>
  sheet.map((line) => own.find(({ calculationListingId: id }) => id && id === line.calculationListingId) ?? line)
