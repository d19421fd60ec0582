import type { MaterialReceipt, ReceivingLine } from '@/store'

/** Names the lines of a delivery. The same material may go to two buildings: then they are named, too. */
export function namesOf<L extends { buildingBasement?: string }>(lines: readonly L[], textOf: (line: L) => string) {
  const texts = lines.map(textOf)
  return (line: L) => {
    const text = textOf(line)
    return line.buildingBasement && texts.indexOf(text) !== texts.lastIndexOf(text) ? `${text}（${line.buildingBasement}）` : text
  }
}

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
