import { assign } from '@/common/assign'
import { cal } from '@/common/cal'
import type { StockRow } from '@/components/StockPicker/StockPicker.vue'
import { projectOf, type MaterialLine } from '@/form/materials/lines'
import type { Engineering, FileRecord } from '@/store'

/** What comes back of a borrowed material. */
export interface Return extends MaterialLine {
  inventoryReturnPickingId: string
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  createBy: string
  createById: string
  createTime: string
  status?: string
  fileInfoList: FileRecord[]

  /** The borrowed line, and what it says. */
  inventoryPickingId?: string
  borrowQuantity?: number | null
  teamName?: string
  noReturnPickingQuantity?: number
  inventoryReturnBorrowDetail?: StockRow

  returnPickingQuantity?: number | null
  remainingNoReturnPickingQuantity?: number | null
  cantReturnPickingQuantity?: number | null
  cantReturnCompensationAmount?: number | null
  returnPickingDate?: string
  contractId?: string
  contractName?: string
  contractCode?: string
  deductionDescription?: string
  deductionPhoto: FileRecord[]
}

/** A compensation is deducted from a contract. */
export const compensates = ({ cantReturnCompensationAmount }: Return) => Number(cantReturnCompensationAmount) > 0

const noMaterial = {
  inventoryPickingId: undefined,
  name: '',
  materialSpecification: '',
  materialModel: '',
  materialUnit: '',
  borrowQuantity: undefined,
  teamName: '',
  noReturnPickingQuantity: undefined,
  remainingNoReturnPickingQuantity: undefined,
}
const noContract = { contractId: '', contractName: '', contractCode: '' }

/** A return is made in the current project. What was borrowed or agreed in another one has no place in it. */
export const newReturn = (project: Engineering, { engineeringId }: Return) => ({
  ...projectOf(project),
  ...(engineeringId !== project.engineeringId && { ...noMaterial, ...noContract }),
})

/** What was lent tells its material, as far as it has a word of it; the return tells its maker and its files. */
export function withLent({ inventoryReturnBorrowDetail, ...record }: Return): Return {
  const told = Object.entries(inventoryReturnBorrowDetail ?? {}).filter(([, value]) => value != null && value !== '')
  return { ...record, ...Object.fromEntries(told), createById: record.createById, fileInfoList: record.fileInfoList }
}

export function takeLent(record: Return, row: StockRow) {
  const { name, materialSpecification, materialModel, materialUnit, borrowQuantity, teamName } = row
  assign(record, { name, materialSpecification, materialModel, materialUnit, borrowQuantity, teamName })
  record.inventoryPickingId = row.inventoryReturnBorrowDetailId
  record.noReturnPickingQuantity = row.noReturnQuantity
}

/** What is wrong with the quantities: no more can come back, or be missing, than was borrowed. */
function returnProblem({ returnPickingQuantity: back, cantReturnPickingQuantity: missing, noReturnPickingQuantity: open }: Return) {
  if (Number(back) < 0) return '本次归还数量不能小于0'
  if (Number(back) > Number(open)) return '本次归还数量不能大于未归还数量'
  if (Number(missing) && cal.accAdd(back, missing) > Number(open)) return '本次归还数量加无法归还数量不能大于未归还数量'
}

/** Tells what is still out. What can't come back is taken out of the record, and said why. */
export function checkReturn(record: Return) {
  const problem = returnProblem(record)
  if (problem) record.returnPickingQuantity = null
  const { noReturnPickingQuantity: open, returnPickingQuantity: back } = record
  record.remainingNoReturnPickingQuantity = problem || open == null ? null : cal.accSub(open, back)
  return problem
}
