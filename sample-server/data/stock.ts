import { cal } from '@/common/cal'
import type { Body } from '../basics'
import { materials } from './materials'
import { projects } from './projects'

/** What is in store, and what was received for the site, material by material in the order of the library. */
const quantities = [1, 263.53, 40, 0, 120, 18.6, 75, 9.25]
const received = [12, 300, 44.5, 8]

/** The stores of all projects. */
export const stock = projects.flatMap(({ engineeringId, engineeringName, engineeringCode }) =>
  materials.map((material, place) => ({
    ...material,
    engineeringId,
    engineeringName,
    engineeringCode,
    materialStockType: '1',
    inventoryNumber: quantities[place % quantities.length]!,
    receivingQuantity: received[place % received.length]!,
  })),
)

export const stockOf = (engineeringId: unknown, materialId: unknown) =>
  stock.find((row) => row.engineeringId === engineeringId && row.materialsEquipmentLibraryId === materialId)

/** Takes a quantity out of the store; a negative one goes into it. */
export function takeFromStock(engineeringId: unknown, materialId: unknown, quantity: unknown) {
  const row = stockOf(engineeringId, materialId)
  if (row) row.inventoryNumber = cal.accSub(row.inventoryNumber, quantity as number)
}

/** Puts down what was received: in the store, or as used on the site. */
export function receive(engineeringId: unknown, { materialsEquipmentLibraryId, receivingQuantity, isIntoStorage }: Body) {
  const row = stockOf(engineeringId, materialsEquipmentLibraryId)
  const field = isIntoStorage === '1' ? 'inventoryNumber' : 'receivingQuantity'
  if (row) row[field] = cal.accAdd(row[field], receivingQuantity)
}

/** For `changed` of a record type: books the materials of a record once, when it has been approved. */
export const onceApproved = (book: (record: Body) => void) => (record: Body) => {
  if (record.flowStatus !== 'over' || record.endStatus !== '1' || record.isBooked) return
  record.isBooked = true
  book(record)
}
