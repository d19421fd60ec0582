import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { isSample, type Body } from '../basics'
import { materialCalled, materials, type Material } from './materials'
import { orderLines } from './orders'
import { projects } from './projects'

/** What is in store, and what was received for the site, material by material in the order of the library. */
const quantities = [1, 263.53, 40, 0, 120, 18.6, 75, 9.25]
const received = [12, 300, 44.5, 8]

/** Tonnes stay as they are; of smaller things there are more, and no halves. */
const scaled = ({ materialUnit }: Material, tonnes: number) => (materialUnit === '吨' ? tonnes : 50 + Math.round(tonnes * 20))
const isKept = ({ materialTypeNames }: Material) => !materialTypeNames.includes('商品混凝土')

/** The stores of all projects. */
export const stock = projects.flatMap(({ engineeringId, engineeringName, engineeringCode }) =>
  materials.map((material, place) => {
    const inventoryNumber = isKept(material) ? scaled(material, quantities[place % quantities.length]!) : 0
    const receivingQuantity = scaled(material, received[place % received.length]!)
    const bought = cal.accAdd(inventoryNumber, receivingQuantity)
    return { ...material, engineeringId, engineeringName, engineeringCode, materialStockType: '1', inventoryNumber, receivingQuantity, bought }
  }),
)

export const stockOf = (engineeringId: unknown, materialId: unknown) =>
  stock.find((row) => row.engineeringId === engineeringId && row.materialsEquipmentLibraryId === materialId)

/** What a project was approved of a material, has bought by now and has in store. */
export function amountsOf({ materialsEquipmentLibraryId: id }: Material, engineeringId: unknown = projects[0]!.engineeringId) {
  const row = stockOf(engineeringId, id)
  const ordered = orderLines.filter((line) => line.materialsEquipmentLibraryId === id && line.engineeringId === engineeringId)
  const alreadyPurchaseTotal = numAdd(row?.bought, ...ordered.map(({ materialSetQuantity }) => materialSetQuantity))
  // A quarter more than that, and then some.
  const projectApprovalTotal = Math.ceil(alreadyPurchaseTotal / 80 + 1) * 100
  return { projectApprovalTotal, alreadyPurchaseTotal, stockNum: row?.inventoryNumber ?? 0 }
}

/** The first project's store of a material, as forms hold it. */
export function storedAs(name: string) {
  const { inventoryNumber: inventoryQuantity, ...row } = stockOf(projects[0]!.engineeringId, materialCalled(name).materialsEquipmentLibraryId)!
  return { ...row, inventoryQuantity }
}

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

/** For `changed` of a record type: books the materials of a record once, when it has been approved. What the sample's own records moved is in the store's figures. */
export const onceApproved = (book: (record: Body) => void) => (record: Body) => {
  if (record.flowStatus !== 'over' || record.endStatus !== '1' || record.isBooked) return
  record.isBooked = true
  if (!isSample()) book(record)
}
