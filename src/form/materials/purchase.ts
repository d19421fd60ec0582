/*
 * Describes the lines of a purchase application and the form rows for them. One group of rows
 * tells what is asked for, and is built anew for each caller's label and picking function. The
 * other tells how it is supplied, and shares one set of conditions on phase and mode.
 */
import type { Row, RowPlace } from '../rows'
import { approvedRow, askedField, positionRow, type Demand, type DemandLine } from './demand'
import { buildingRow, specificationRows } from './lines'

/** Asks for material from outside. */
export interface PurchaseApplication extends Demand {
  materialSetApplyId: string
  purchasePlanCategoryInfoList: PurchaseLine[]
}
/** How a material is supplied, and who sees to it. */
export interface PurchaseLine extends DemandLine {
  procurementSubject?: string
  procurementSubjectCode?: string
  procurementMethod?: string
  procurementMethodCode?: string
  transactor?: string
  transactorId?: string
}

/**
 * Codes count from 1 in the order of the labels: 集团 is `1`, 项目部 is `2`. Putting a label in between
 * changes what the later codes mean.
 */
const options = (...labels: string[]) => labels.map((label, index) => ({ value: String(index + 1), label }))
/**
 * A place without a phase counts as an empty text, which is not in the list, so the supply rows
 * stay hidden there.
 */
const isSupplied = (_: PurchaseLine, { phase }: RowPlace) => ['choseHandle', 'subjectAudit', 'over'].includes(phase ?? '')
/**
 * Needs both: in `choseHandle` the rows are shown in other modes too, but can't be changed.
 */
const isChoosing = (_: PurchaseLine, { mode, phase }: RowPlace) => mode === 'handle' && phase === 'choseHandle'
const supply = { shown: isSupplied, editable: isChoosing, required: true } as const

export const subjectRow: Row<PurchaseLine> = {
  label: '供应主体',
  field: 'procurementSubjectCode',
  name: 'procurementSubject',
  control: 'select',
  options: options('集团', '项目部'),
  ...supply,
}
export const supplyRows: Row<PurchaseLine>[] = [
  { label: '供应方式', field: 'procurementMethodCode', name: 'procurementMethod', control: 'select', options: options('采购', '租赁', '调拨'), ...supply },
  { label: '采购员', field: 'transactor', id: 'transactorId', control: 'people', ...supply },
]

/** What is asked for. Forms that only show it have nothing to choose. */
export const purchaseRows = (bought: string, choose?: (line: PurchaseLine) => unknown): Row<PurchaseLine>[] => [
  { label: '工料机名称', field: 'name', control: 'pick', pick: (line) => choose?.(line), required: true },
  ...specificationRows,
  approvedRow,
  { label: bought, field: 'alreadyPurchaseTotal', placeholder: '自动带出' },
  { label: '申请数量', look: 'red', ...askedField },
  { label: '要求进场日期', field: 'planProcurementDate', control: 'date', required: true },
  buildingRow,
  positionRow,
]
