import { cal, type Amount } from '@/common/cal'
import { toast } from '@/platform/ui'
import type { Engineering, FileRecord } from '@/store'
import type { FlowFields } from '../recordForm'
import { leavesProject, projectOf, type MaterialLine } from './lines'

/** A row of a project's store, and what a form has made of it. */
export interface StockLine extends MaterialLine {
  engineeringId?: string
  /** What was in store when the row was chosen. */
  inventoryQuantity?: number
  remainingInventoryQuantity?: number | null
  applyPickingQuantity?: number | null
  pickingQuantity?: number | null
  applyBorrowQuantity?: number | null
  borrowQuantity?: number | null
  /** "1": it has to come back. */
  isReturn?: string
}

/** Asks for material out of the store, for good or to be brought back. */
export interface StockApplication extends FlowFields {
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  /** The project's department, for which its own staff take material. */
  assignDeptId?: string
  procurementReason: string
  teamId: string
  teamName: string
  remark: string
  createBy: string
  createTime: string
  fileInfoList: FileRecord[]

  // Picking
  inventoryPickingApplyId: string
  inventoryPickingBillCode: string
  inventoryPickingList: StockLine[]
  pickingBy: string
  pickingById: string
  submitTime: string
  nextStepPersonId: string

  // Borrowing
  inventoryReturnBorrowId: string
  inventoryBorrowBillCode: string
  detailList: StockLine[]
  borrowBy: string
  borrowById: string
}

interface Quantity {
  field: 'applyPickingQuantity' | 'pickingQuantity' | 'applyBorrowQuantity' | 'borrowQuantity'
  label: string
}

/** Picking or borrowing, the two ways out of the store: what each is called, and which fields hold what both have. */
export interface Outlet {
  word: string
  lines: 'inventoryPickingList' | 'detailList'
  person: 'pickingBy' | 'createBy'
  date: 'submitTime' | 'createTime'
  /** What is asked for, and what the store hands out. */
  asked: Quantity
  given: Quantity
}
export const picking: Outlet = {
  word: '领料',
  lines: 'inventoryPickingList',
  person: 'pickingBy',
  date: 'submitTime',
  asked: { field: 'applyPickingQuantity', label: '申请领用数量' },
  given: { field: 'pickingQuantity', label: '领料数量' },
}
export const borrowing: Outlet = {
  word: '借用',
  lines: 'detailList',
  person: 'createBy',
  date: 'createTime',
  asked: { field: 'applyBorrowQuantity', label: '申请借用数量' },
  given: { field: 'borrowQuantity', label: '借用数量' },
}

/** A new application is for the current project. When that changes, team and lines go: they belong to the former one. */
export const applyFor =
  ({ lines }: Outlet) =>
  (project: Engineering, application: StockApplication) => ({
    ...projectOf(project),
    ...(leavesProject(application, project) && { teamId: '', teamName: '', [lines]: [{}] }),
  })

/** What keeps a quantity from being taken out of the store. A line without a material has no stock to compare with. */
function stockProblem(label: string, quantity: Amount, stock?: Amount) {
  if (!(Number(quantity) > 0)) return `${label}不能小于等于0`
  if (stock != null && Number(quantity) > Number(stock)) return `${label}不能大于总库存数量`
}

/** Refuses what the store can't give, as soon as it is entered. */
export function checkAsked(line: StockLine, { field, label }: Quantity) {
  const problem = stockProblem(label, line[field], line.materialsEquipmentLibraryId ? (line.inventoryQuantity ?? 0) : undefined)
  if (!problem) return
  toast(problem)
  line[field] = null
}

/** The lines with the same material, which may go to two buildings. */
const sameMaterial = (lines: readonly StockLine[], line: StockLine) =>
  lines.filter(
    (other) =>
      other === line ||
      (line.materialsEquipmentLibraryId &&
        other.materialsEquipmentLibraryId === line.materialsEquipmentLibraryId &&
        other.engineeringId === line.engineeringId),
  )
/** What is handed out of a line's material. */
export const givenOf = (lines: readonly StockLine[], line: StockLine, { field }: Quantity) =>
  sameMaterial(lines, line).reduce((total, each) => cal.accAdd(total, each[field]), 0)

/** Refuses to hand out more than the store has, and notes in all lines of the material what is left. */
export function checkGiven(line: StockLine, given: Quantity, lines: readonly StockLine[]) {
  const { field, label } = given
  const stock = line.inventoryQuantity ?? 0
  const problem = stockProblem(label, line[field]) ?? stockProblem(label, givenOf(lines, line, given), stock)
  if (problem) {
    toast(problem)
    line[field] = null
  }
  const left = cal.accSub(stock, givenOf(lines, line, given))
  for (const each of sameMaterial(lines, line)) each.remainingInventoryQuantity = each[field] == null ? null : left
}

/** Back with whoever asks for the material: he may want less now, and the store would find its former quantities filled in. */
export const forgetGiven =
  ({ lines, given }: Outlet) =>
  (application: StockApplication) =>
    application[lines].forEach((line) => (line[given.field] = line.remainingInventoryQuantity = null))
