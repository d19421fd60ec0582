import type { FileRecord } from './types'

type Quantity = number | string | null

/** A photo of bar ends that was counted for a delivery's line, or a row that was worked out by hand. */
export interface BarCount {
  materialRvIntoStorageReceiptId?: string
  /** In mm. */
  diameter?: Quantity
  /** In m. */
  length?: Quantity
  /** The length was typed, because none of the usual ones fits. */
  isOtherLength?: boolean
  treeNumber?: Quantity
  /** Theoretical weight in t. */
  receivedQuantity?: Quantity
}

interface MaterialOfLine {
  /** The order's line. */
  purchasePlanCategoryInfoId?: string
  deliveryManageId?: string
  buildingBasement?: string
  /** The delivery note's line. */
  deliveryManageDetailId?: string
  /** "1" straight rebar, "2" reel rebar, "3" concrete, anything else is other material. */
  type?: string
  name?: string
  materialSpecification?: string
  materialModel?: string
  materialUnit?: string
  orderNumber?: string
  deliveryNo?: string
  /** Photos that were taken of the delivery: what was taken in, and what was refused. */
  unloadingPhotoList?: FileRecord[] | null
  refusesdUnloadingPhotoList?: FileRecord[] | null
  materialRvIntoStorageReceiptList?: BarCount[] | null
}

/** A line of a supplier's delivery note. */
export interface DeliveryLine extends MaterialOfLine {
  materialsEquipmentLibraryId?: string
  thisDeliveryNumber?: Quantity
  /** "0" all is taken in, "1" some is refused, "2" all is. */
  receiveStatus?: string
}

/** A line of a receipt: what came of an order's line with one delivery note. */
export interface ReceivingLine extends MaterialOfLine {
  /** Known once it has been saved. */
  materialRvIntoStorageId?: string
  /** What the supplier says to have sent. */
  deliveryQuantity?: Quantity
  /** Weight of the counted bars in t. */
  receivedQuantity?: Quantity
  weighQuantity?: Quantity
  /** Weight of a unit of volume. */
  concreteWeight?: Quantity
  /** The weighed volume. */
  weighNum?: Quantity
  negativeTolerance?: Quantity
  weighbridgeStreamId?: string | null
  netWeight?: Quantity
  /** Taken in or refused with this receipt. */
  receivingQuantity?: Quantity
  /** Totals of the order's line over all its receipts. */
  countAgreedReceivingQuantity?: Quantity
  countRefusedReceivingQuantity?: Quantity
  cumWeighQuantity?: Quantity
  /** The same without this receipt. */
  old_countAgreedReceivingQuantity?: Quantity
  old_countRefusedReceivingQuantity?: Quantity
  old_cumWeighQuantity?: Quantity
  old_receivingQuantity?: Quantity
  materialSetQuantity?: Quantity
  materialSetBrand?: string
  transferOutNum?: Quantity
  isWeigh?: string
  isCollect?: string | null
  /** "0" while the order's line is open for receiving. */
  isCollectEnd?: string
  isIntoStorage?: string | null
  /** Whether the line goes into the store was decided before, and can't be changed here. */
  isDisabled?: boolean
  unloadingPhoto?: FileRecord[] | null
  /** Ids of the photos that it had when it was read; never sent. */
  photosRead?: string[]
  supplyMethodCode?: string
  supplyMethodName?: string
}

/** What a project takes into its store and what it refuses. */
export interface MaterialReceipt {
  /** Known once the receipt has been saved. */
  materialReceiveId?: string
  applicationNo?: string
  /** "0" saved, "1" submitted. */
  status?: string | number
  engineeringId?: string
  engineeringName?: string
  receivingBy?: string
  receivingById?: string
  receivingDate?: string
  /** "1" 采购, "2" 租赁, "3" 调拨. */
  procurementMethodCode?: string
  procurementMethod?: string
  supplierId?: string | null
  supplierName?: string | null
  supplierContact?: string | null
  supplyMethodCode?: string
  supplyMethodName?: string
  detailIdDtoList?: Pick<ReceivingLine, 'deliveryManageDetailId' | 'purchasePlanCategoryInfoId'>[]
  orderNumbers?: string
  deliveryNos?: string
  /** "0": the lines have no delivery number, and the user types one. */
  hasDeliveryNos?: string
  itemTypeCode?: string
  itemType?: string
  /** How much is received of materials that are neither rebar nor concrete: "0" what was sent, "1" what was weighed. */
  receivedType?: string
  isWeigh?: string
  receipts?: FileRecord[] | null
  receiptsSecond?: FileRecord[] | null
  weighingReceipts?: FileRecord[] | null
  acceptancePhotos?: FileRecord[] | null
  outPhoto?: FileRecord[] | null
  receivingPhoto?: FileRecord[] | null
  fileInfoList?: FileRecord[] | null
  remark?: string
  dataVersion?: number
  materialRvIntoStorageList?: ReceivingLine[] | null
  refusedMaterialRvIntoStorageList?: ReceivingLine[] | null

  /** "1": it came from a scanned delivery, of which the rest tells. */
  isScan?: string
  deliveryManageId?: string
  deliveryManageDetailList?: DeliveryLine[] | null
  licensePlateNumber?: string
  receiptNo?: string
}
