/*
 * Turns a scanned delivery into a receipt, tells what it still lacks and prepares it for
 * receiving. receiptOf builds the receipt with both storage lists empty; warningsOf and handOver
 * then read the receiveStatus, photos and counts set on its lines. handOver sorts the lines into
 * the two storage lists, and can run again on a receipt that already has them without losing
 * earlier entries. The functions return new objects and leave their input as it was.
 */
import { namesOf } from '@/form/materials/delivery'
import type { DeliveryLine, MaterialReceipt, ReceivingLine } from '@/store'

/** A line of the supplier's note with what else the server tells of it. */
export interface ScannedLine extends DeliveryLine {
  supplierId?: string | null
  supplierName?: string | null
  procurementMethodCode?: string
}
export interface Scanned extends MaterialReceipt {
  deliveryManageDetailList?: ScannedLine[] | null
}

/**
 * These fields are copied unchanged; one the delivery lacks is still present on the receipt, as
 * undefined.
 */
const taken = [
  ...(['materialReceiveId', 'deliveryManageId', 'deliveryManageDetailList', 'licensePlateNumber', 'receiptNo', 'engineeringId', 'engineeringName'] as const),
  ...(['receipts', 'weighingReceipts', 'acceptancePhotos', 'outPhoto', 'supplyMethodCode', 'supplyMethodName'] as const),
]
/**
 * A code outside this table gives undefined as the method's name.
 */
const methods: Readonly<Record<string, string>> = { 1: '采购', 2: '租赁', 3: '调拨' }

/**
 * Null and absent numbers drop out and the first occurrence sets the order: O1, null, O2, O1 gives
 * "O1,O2", and no numbers at all give an empty string.
 */
const distinct = (lines: readonly ScannedLine[], field: 'orderNumber' | 'deliveryNo') => [...new Set(lines.flatMap((line) => line[field] ?? []))].join(',')

/** The receipt that a delivery begins. */
export function receiptOf(delivery: Scanned): Scanned {
  const receipt: Scanned = Object.fromEntries(taken.map((field) => [field, delivery[field]]))
  // The first line speaks for the whole delivery on supplier and method, while order and delivery
  // numbers are gathered from all lines. With no lines, just the copied fields come back.
  const [first, ...others] = delivery.deliveryManageDetailList ?? []
  if (!first) return receipt
  // Some servers say of the delivery, not of each line, who has sent it and how.
  const procurementMethodCode = String(first.procurementMethodCode ?? delivery.procurementMethodCode ?? '')
  const deliveryNos = distinct([first, ...others], 'deliveryNo')
  // What another project hands over has no supplier.
  const supplier =
    procurementMethodCode === '3'
      ? { supplierId: null, supplierName: null, supplierContact: null }
      : { supplierId: first.supplierId ?? delivery.supplierId, supplierName: first.supplierName ?? delivery.supplierName }
  return {
    ...receipt,
    orderNumbers: distinct([first, ...others], 'orderNumber'),
    deliveryNos,
    hasDeliveryNos: deliveryNos ? '1' : '0',
    procurementMethodCode,
    procurementMethod: methods[procurementMethodCode],
    ...supplier,
    materialRvIntoStorageList: [],
    refusedMaterialRvIntoStorageList: [],
  }
}

export const isRebar = ({ type }: ScannedLine) => String(type) === '1'
/**
 * Status '0' is taken in whole, '1' is split and passes both this test and `refuses`, '2' is
 * refused whole. A missing status passes neither, so the line lands on no side. String() lets
 * numeric codes match too.
 */
export const takesIn = ({ receiveStatus }: ScannedLine) => ['0', '1'].includes(String(receiveStatus))
export const refuses = ({ receiveStatus }: ScannedLine) => ['1', '2'].includes(String(receiveStatus))

const lineText = ({ name, materialSpecification, materialModel }: ScannedLine) =>
  [name, materialSpecification, materialModel].map((part) => part || '/').join('，')
export const lineNames = ({ deliveryManageDetailList }: Scanned) => namesOf(deliveryManageDetailList ?? [], lineText)

export interface Warning {
  title: string
  tips?: string
}

/** What is missing before the delivery can be received. */
export function warningsOf(receipt: Scanned, areAllPhotosNeeded = false): Warning[] {
  const lines = receipt.deliveryManageDetailList ?? []
  const nameOf = lineNames(receipt)
  // An absent count list and an empty one both mean that the rebar is still to be counted.
  const uncounted = lines.filter((line) => isRebar(line) && !line.materialRvIntoStorageReceiptList?.length)
  // Each entry is either false or a title, and the false ones are dropped when the result is put
  // together.
  const photos = [
    !receipt.receipts?.length && '未上传签字版送货单',
    areAllPhotosNeeded && !receipt.acceptancePhotos?.length && '未上传双人收料照片',
    areAllPhotosNeeded && !receipt.outPhoto?.length && '未上传进出场照片',
  ]
  return [
    ...uncounted.map((line) => ({ title: `${nameOf(line)}未点数`, tips: '若钢筋需拒收，如存在质量问题，也请拍摄识别根数，作为拒收依据' })),
    ...photos.flatMap((title) => (title ? [{ title }] : [])),
    ...lines.flatMap((line) => {
      // A split line needs photos for both sides, so it can give two warnings with this same tip.
      const tips = `若${line.name || '/'}需拒收，如有质量问题，也请拍摄照片，并标记为“拒收”`
      return [
        ...(takesIn(line) && !line.unloadingPhotoList?.length ? [{ title: `${nameOf(line)}未上传卸货照片`, tips }] : []),
        ...(refuses(line) && !line.refusesdUnloadingPhotoList?.length ? [{ title: `${nameOf(line)}未上传拒收照片`, tips }] : []),
      ]
    }),
  ]
}

/** What the server knows of a line's quantities. */
const quantities = [
  ...(['concreteWeight', 'countAgreedReceivingQuantity', 'countReceivingQuantity', 'countRefusedReceivingQuantity', 'cumWeighQuantity'] as const),
  ...(['deliveryQuantity', 'isIntoStorage', 'isWeigh', 'materialSetId', 'materialSetQuantity', 'transferOutNum', 'weighQuantity'] as const),
]
/**
 * The values are unknown here, which is why handOver has to cast the merged line.
 */
export type Quantities = Pick<ReceivingLine, 'deliveryManageDetailId'> & Partial<Record<(typeof quantities)[number], unknown>>

/** Hands the delivery over to receiving: its lines on the side that was chosen, over what an earlier try has left there. */
export function handOver(receipt: Scanned, known: readonly Quantities[]): MaterialReceipt {
  const lines = (receipt.deliveryManageDetailList ?? []).map((line) => {
    // If an id occurs more than once among the known quantities, the last entry wins.
    const found = known.findLast(({ deliveryManageDetailId }) => deliveryManageDetailId === line.deliveryManageDetailId)
    // A match replaces all the listed quantities, so a field it lacks becomes undefined on the
    // line; without a match the line keeps its own.
    return { ...line, ...(found && Object.fromEntries(quantities.map((field) => [field, found[field]]))) } as ScannedLine & ReceivingLine
  })
  // Both sides are looked up by id, because a line that changed sides needs the counts kept with
  // its entry on the other one.
  const before = (line: ReceivingLine) => {
    const isSame = ({ deliveryManageDetailId: id }: ReceivingLine) => id === line.deliveryManageDetailId
    return { agreed: receipt.materialRvIntoStorageList?.find(isSame), refused: receipt.refusedMaterialRvIntoStorageList?.find(isSame) }
  }
  return {
    ...receipt,
    receivedType: receipt.receivedType ?? '0',
    itemTypeCode: '6',
    itemType: '发货单',
    materialRvIntoStorageList: lines.filter(takesIn).map((line) => {
      const { agreed, refused } = before(line)
      // Nothing of it is refused any more: that counts no longer.
      const total = refused && !refuses(line) && { countRefusedReceivingQuantity: refused.old_countRefusedReceivingQuantity }
      // Later spreads win: the earlier entry goes over the line, so a typed 18 survives, then the
      // corrected count goes over that entry. The photos come last and so follow the line, even
      // when an earlier entry has others.
      return { ...line, ...agreed, ...total, unloadingPhoto: line.unloadingPhotoList ?? [] }
    }),
    refusedMaterialRvIntoStorageList: lines.filter(refuses).map((line) => {
      const { agreed, refused } = before(line)
      // Null or absent falls back to this delivery's number, but a 0 is kept. An earlier refused
      // entry with its own deliveryQuantity still overrides the result below.
      const deliveryQuantity = line.deliveryQuantity ?? line.thisDeliveryNumber
      // The mirror of the rule above: once a line is refused whole, the agreed count returns to
      // what it was before the earlier entry.
      const total = agreed && !takesIn(line) && { countAgreedReceivingQuantity: agreed.old_countAgreedReceivingQuantity }
      return { ...line, deliveryQuantity, ...refused, ...total, unloadingPhoto: line.refusesdUnloadingPhotoList ?? [] }
    }),
  }
}
