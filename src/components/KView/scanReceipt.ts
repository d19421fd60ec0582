import * as api from '@/api'
import { post } from '@/common/request'
import { restartAt } from '@/platform/pages'
import { loading, toast } from '@/platform/ui'
import { keep, store, type MaterialReceipt } from '@/store'

let saving = false

/** Saves the receipt in hand for later; it stays within reach of every page. */
export async function saveForLater(lacksFiles = false) {
  if (saving) return
  // They would go with the page.
  if (lacksFiles) return toast('有文件没有上传', { duration: 3000 })
  if (!store.materialScanData.engineeringId) return toast('请前往首页选择工程')
  saving = true
  try {
    await loading(saveAndLink(store.materialScanData), '保存中...')
  } finally {
    saving = false
  }
  toast('保存成功', { duration: 1000 })
  keep('showFloatReceipt', true)
  restartAt('/pages/index/index')
}

async function saveAndLink(receipt: MaterialReceipt) {
  const { data: materialReceiveId } = await post<string>(api.materialReceive_addMaterialReceive, {
    ...receipt,
    status: 0,
    deliveryManageDetailIds: deliveredLineIds(receipt),
  })
  // Kept at once: should the second request fail, the next try must not make another receipt.
  store.materialScanData = { ...receipt, materialReceiveId }
  await post(api.material_user_delivery_save, { deliveryManageId: receipt.deliveryManageId, materialReceiveId })
}

/** The delivery lines that a receipt is about, as the server wants them beside it: those of its own lines, or else all. */
export function deliveredLineIds({ materialRvIntoStorageList, refusedMaterialRvIntoStorageList, deliveryManageDetailList }: MaterialReceipt) {
  const received = [...(materialRvIntoStorageList ?? []), ...(refusedMaterialRvIntoStorageList ?? [])]
  const lines = received.length ? received : (deliveryManageDetailList ?? [])
  return [...new Set(lines.map((line) => line.deliveryManageDetailId))].join(',')
}
