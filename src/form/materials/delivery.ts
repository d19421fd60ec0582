import { assign } from '@/common/assign'
import type { DeliveryLine, FileRecord, MaterialReceipt, ReceivingLine } from '@/store'

/** Names delivered lines. The same material may go to two buildings, or come with two trucks: then those are named, too. */
export const namesOf = <L extends ReceivingLine>(lines: readonly L[], textOf: (line: L) => string) =>
  (['buildingBasement', 'deliveryNo'] as const).reduce((nameOf, field) => {
    const names = lines.map(nameOf)
    return (line) => {
      const name = nameOf(line)
      const isTold = line[field] && lines.some((other, index) => names[index] === name && other[field] !== line[field])
      return isTold ? `${name}（${line[field]}）` : name
    }
  }, textOf)

/** Notes in the delivery's own lines what was taken in or refused, and its photos: the page of the scan goes on from these lines. */
export function tellDelivery<R extends MaterialReceipt>(receipt: R): R {
  const { materialRvIntoStorageList, refusedMaterialRvIntoStorageList } = receipt
  const deliveryManageDetailList = receipt.deliveryManageDetailList?.map((delivered) => {
    const isSame = ({ deliveryManageDetailId: id }: ReceivingLine) => id === delivered.deliveryManageDetailId
    const agreed = materialRvIntoStorageList?.find(isSame)
    const refused = refusedMaterialRvIntoStorageList?.find(isSame)
    return {
      ...delivered,
      receiveStatus: refused ? (agreed ? '1' : '2') : agreed && '0',
      ...(agreed?.unloadingPhoto && { unloadingPhotoList: agreed.unloadingPhoto }),
      ...(refused?.unloadingPhoto && { refusesdUnloadingPhotoList: refused.unloadingPhoto }),
    }
  })
  return { ...receipt, deliveryManageDetailList }
}

const sides = ['materialRvIntoStorageList', 'refusedMaterialRvIntoStorageList'] as const
/** What is taken in, and after that what is refused. */
export const allLinesOf = (receipt: MaterialReceipt) => sides.flatMap((side) => receipt[side] ?? [])

/** The delivery's own lines are told by the supplier, the scales and other trucks, but for what the page of the scan says of them. */
const scannedOf = ({ deliveryManageDetailId, receiveStatus, unloadingPhotoList, refusesdUnloadingPhotoList }: DeliveryLine) => ({
  ...{ deliveryManageDetailId, receiveStatus, unloadingPhotoList, refusesdUnloadingPhotoList },
})
/** The totals of an order's line, with this receipt and without it, change with each other truck. */
const total = /^(old_\w+|count\w*Quantity|cumWeighQuantity|isCollectEnd)$/
const totalsOf = (line: ReceivingLine) => Object.fromEntries(Object.entries(line).filter(([name]) => total.test(name))) as ReceivingLine
/** Photos of the unloading are added beside the figures. */
const figuresOf = ({ unloadingPhoto, photosRead, ...line }: ReceivingLine) =>
  Object.fromEntries(
    Object.entries(line)
      .filter(([name]) => !total.test(name))
      .sort(),
  )
const idOf = ({ deliveryManageDetailId: id }: ReceivingLine) => String(id)
/** What of a receipt tells that somebody has changed it. Each page stores its lines in an order of its own. */
export const told = (receipt: MaterialReceipt) => ({
  ...receipt,
  deliveryManageDetailList: receipt.deliveryManageDetailList?.map(scannedOf),
  // Beside the lines: another one has the record read again, and nobody is asked whose figures count.
  unloadingPhotos: allLinesOf(receipt)
    .flatMap(({ unloadingPhoto }) => unloadingPhoto?.map(({ fileId }) => fileId) ?? [])
    .sort(),
  ...Object.fromEntries(sides.map((side) => [side, [...(receipt[side] ?? [])].sort((one, other) => idOf(one).localeCompare(idOf(other))).map(figuresOf)])),
})

export const joined = (...lists: (readonly FileRecord[] | null | undefined)[]) => [
  ...new Map(lists.flatMap((list) => list ?? []).map((file) => [file.fileId, file])).values(),
]
const ids = ['materialRvIntoStorageId', 'deliveryManageDetailId'] as const
/** Lets lines that were kept have the photos that were added since, the totals of now, and the ids without which they would be stored once more. */
export function joinLines(kept: MaterialReceipt, now: MaterialReceipt) {
  for (const side of sides) {
    for (const line of kept[side] ?? []) {
      const known = now[side]?.find((other) => ids.some((id) => other[id] && other[id] === line[id]))
      if (!known) continue
      // One that was there when the line was read, and is missing on either side by now, was deleted on purpose.
      const isLeft = ({ fileId: id }: FileRecord) =>
        !line.photosRead?.includes(id) || [known, line].every(({ unloadingPhoto }) => unloadingPhoto?.some(({ fileId }) => fileId === id))
      const unloadingPhoto = joined(known.unloadingPhoto, line.unloadingPhoto).filter(isLeft)
      assign(line, { ...totalsOf(known), materialRvIntoStorageId: known.materialRvIntoStorageId, photosRead: known.photosRead, unloadingPhoto })
    }
  }
}

/** The delivery lines that a receipt is about, as the server wants them beside it: those of its own lines, or else all. */
export function deliveredLineIds(receipt: MaterialReceipt) {
  const received = allLinesOf(receipt)
  const lines = received.length ? received : (receipt.deliveryManageDetailList ?? [])
  return [...new Set(lines.map((line) => line.deliveryManageDetailId))].join(',')
}
