import * as api from '@/api'
import { get, pathWithId, post, RequestError } from '@/common/request'
import { holdPage, restartAt } from '@/platform/pages'
import { nameLines } from '@/form/lineIds'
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
    await loading(holdPage(saveAndLink(store.materialScanData)), '保存中...')
  } finally {
    saving = false
  }
  toast('保存成功', { duration: 1000 })
  keep('showFloatReceipt', true)
  restartAt('/pages/index/index')
}

async function saveAndLink(receipt: MaterialReceipt) {
  const { deliveryManageId } = receipt
  const materialReceiveId = await storeReceipt(draftOf(receipt))
  // Kept at once: should the second request fail, the next try must not make another receipt.
  store.materialScanData = { ...receipt, materialReceiveId }
  unsure.add(deliveryManageId)
  await post(api.material_user_delivery_save, { deliveryManageId, materialReceiveId })
  unsure.delete(deliveryManageId)
}

/** A receipt of what an earlier one, which is submitted, has left of the delivery. It stays on the phone that there was one. */
export interface InParts extends MaterialReceipt {
  receivedBefore?: MaterialReceipt['materialReceiveId']
}

/** Deliveries whose receipt the server may know better than the phone: an answer was lost. */
const unsure = new Set<string | undefined>()
/** Has the next save of a delivery's receipt look first: the server may have more of it than the phone knows, such as its lines' ids. */
export const lookFirst = ({ deliveryManageId }: MaterialReceipt) => void unsure.add(deliveryManageId)

/**
 * Stores the receipt of a scanned delivery and gives its id. "浮窗", "开始收料" and the form behind them all do it here:
 * whichever of them got no answer, the next one goes on with the receipt that was made, and leaves a submitted one alone.
 */
export async function storeReceipt({ receivedBefore, ...receipt }: InParts) {
  const { deliveryManageId } = receipt
  const materialReceiveId = unsure.has(deliveryManageId) ? await findDraft(receipt, receivedBefore) : receipt.materialReceiveId
  if (deliveryManageId) unsure.add(deliveryManageId)
  const { data } = await post<string | null>(api.materialReceive_addMaterialReceive, { ...receipt, materialReceiveId })
  unsure.delete(deliveryManageId)
  return data ?? materialReceiveId
}

async function findDraft(receipt: MaterialReceipt, receivedBefore: InParts['receivedBefore']) {
  const { deliveryManageId, materialReceiveId } = receipt
  const askForId = () => get<MaterialReceipt | null>(pathWithId(api.supplier_deliveryManage_unit_getInfo, deliveryManageId))
  const id = materialReceiveId ?? (await askForId()).data?.materialReceiveId
  if (!id || id === receivedBefore) return undefined
  const { data: stored } = await get<MaterialReceipt | null>(pathWithId(api.materialReceive_delivery_getMaterialRvIntoStorage, id))
  if (!stored || !isSubmitted(stored)) {
    // Its lines may be there as well.
    nameLines({ ...receipt }, { ...stored })
    return id
  }
  const problem = '该发货单的收料已提交，请到列表查看'
  toast(problem, { duration: 3000 })
  throw new RequestError(problem)
}

export const isSubmitted = ({ status, materialReceiveId }: MaterialReceipt) => String(status) === '1' && Boolean(materialReceiveId)

/** What is sent to keep a receipt without submitting it. */
export const draftOf = (receipt: MaterialReceipt) => ({ ...receipt, status: 0, deliveryManageDetailIds: deliveredLineIds(receipt) })

/** The delivery lines that a receipt is about, as the server wants them beside it: those of its own lines, or else all. */
export function deliveredLineIds({ materialRvIntoStorageList, refusedMaterialRvIntoStorageList, deliveryManageDetailList }: MaterialReceipt) {
  const received = [...(materialRvIntoStorageList ?? []), ...(refusedMaterialRvIntoStorageList ?? [])]
  const lines = received.length ? received : (deliveryManageDetailList ?? [])
  return [...new Set(lines.map((line) => line.deliveryManageDetailId))].join(',')
}
