import { cal } from '@/common/cal'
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
