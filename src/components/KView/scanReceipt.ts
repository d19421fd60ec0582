import { shallowRef } from 'vue'
import * as api from '@/api'
import { post } from '@/common/request'
import { restartAt } from '@/platform/pages'
import { loading, toast } from '@/platform/ui'
import { keep } from '@/store'

interface ReceiptLine {
  deliveryManageDetailId?: string
}

/** A receipt that is being made from a scanned delivery. */
export interface ScanReceipt {
  /** Known once the receipt has been saved. */
  materialReceiveId?: string
  engineeringId?: string
  deliveryManageId?: string
  /** Accepted and refused lines, and those of the delivery. */
  materialRvIntoStorageList?: ReceiptLine[]
  refusedMaterialRvIntoStorageList?: ReceiptLine[]
  deliveryManageDetailList?: ReceiptLine[]
}

/** The receipt in hand. The pages that work on it keep it current, so that "浮窗" can save it from each of them. */
export const scanReceipt = shallowRef<ScanReceipt>({})

let saving = false

/** Saves the receipt in hand for later; it stays within reach of every page. */
export async function saveForLater() {
  if (saving) return
  if (!scanReceipt.value.engineeringId) return toast('请前往首页选择工程')
  saving = true
  try {
    await loading(saveAndLink(scanReceipt.value), '保存中...')
  } finally {
    saving = false
  }
  toast('保存成功', { duration: 1000 })
  keep('showFloatReceipt', true)
  restartAt('/pages/index/index')
}

async function saveAndLink(receipt: ScanReceipt) {
  const { data: materialReceiveId } = await post<string>(api.materialReceive_addMaterialReceive, {
    ...receipt,
    status: 0,
    deliveryManageDetailIds: lineIds(receipt),
  })
  // Kept at once: should the second request fail, the next try must not make another receipt.
  scanReceipt.value = { ...receipt, materialReceiveId }
  await post(api.material_user_delivery_save, { deliveryManageId: receipt.deliveryManageId, materialReceiveId })
}

function lineIds({ materialRvIntoStorageList = [], refusedMaterialRvIntoStorageList = [], deliveryManageDetailList = [] }: ScanReceipt) {
  const received = [...materialRvIntoStorageList, ...refusedMaterialRvIntoStorageList]
  const lines = received.length ? received : deliveryManageDetailList
  return [...new Set(lines.map((line) => line.deliveryManageDetailId))].join(',')
}
