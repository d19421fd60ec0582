import { nextTick } from 'vue'
import * as api from '@/api'
import { EventBus } from '@/common/eventBus'
import { forgetKeptOn, interruptWith } from '@/common/interruptedForms'
import { endTyping } from '@/common/refusedEntry'
import { fail, get, pathWithId, post } from '@/common/request'
import { currentPage, holdPage } from '@/platform/pages'
import { lacksFiles } from '@/common/upload'
import { loading, toast } from '@/platform/ui'
import { keep, type MaterialReceipt } from '@/store'
import { filesIn } from '../recordTexts'
import { receiptInHand, unsaved } from './receiptInHand'

/** One that was only looked at isn't stored: other phones would be refused. */
export const isBegun = (receipt = receiptInHand()) => Boolean(receipt.materialReceiveId ?? receipt.materialRvIntoStorageList?.[0] ?? filesIn(receipt)[0])

/** Stores the receipt in hand, which then stays within reach of every page. Only its own page has the photos that couldn't be sent. */
export async function putAside() {
  endTyping()
  // Lets the page keep what was typed last.
  await nextTick()
  const receipt = receiptInHand()
  if (!receipt.engineeringId) fail('请前往首页选择工程')
  await loading(holdPage(saveAndLink(receipt)), '保存中...')
  EventBus.emit('receiptStored', receipt.deliveryManageId)
  keep('showFloatReceipt', true)
}

async function saveAndLink(receipt: MaterialReceipt) {
  // Somebody else may have gone on with a receipt that was only looked at here.
  const isStored = receipt.materialReceiveId && !unsaved.has(receipt.deliveryManageId)
  const materialReceiveId = isStored ? receipt.materialReceiveId : await storeReceipt(draftOf(receipt))
  // The page doesn't learn the id. If it stays, its next save goes on with this receipt.
  noteLost(receipt)
  await post(api.material_user_delivery_save, { deliveryManageId: receipt.deliveryManageId, materialReceiveId })
}

/** Leads home after that. Other forms that are half filled in wait on their pages. */
export async function saveForLater() {
  const page = currentPage()
  if (await lacksFiles(receiptInHand())) fail('有文件没有上传', 3000)
  await putAside()
  toast('保存成功', { duration: 1000 })
  // A notice may have led the user away meanwhile.
  if (currentPage() === page) await interruptWith('/pages/index/index')
}

/** A receipt for the rest of a delivery, after an earlier one was submitted for a part of it. Only the phone keeps the earlier one's id. */
export interface InParts extends MaterialReceipt {
  receivedBefore?: MaterialReceipt['materialReceiveId']
}

/** Deliveries for which this phone may have made a receipt without knowing its id: the answer was lost, or the app ended before. */
const lost = new Set<string | undefined>()
export const noteLost = ({ deliveryManageId }: MaterialReceipt) => void lost.add(deliveryManageId)

/**
 * Stores the receipt of a scanned delivery and gives its id. "浮窗", "开始收料" and the form behind them all do it here:
 * whichever of them got no answer, the next one goes on with the receipt that was made. Another phone may have the delivery
 * open as well: what was submitted there stays so, and what was begun there goes on only where it can be seen.
 */
export async function storeReceipt({ receivedBefore, ...receipt }: InParts) {
  const materialReceiveId = receipt.materialReceiveId ?? (await findReceipt(receipt, receivedBefore))
  if (materialReceiveId) await goOnWith(materialReceiveId, receipt)
  noteLost(receipt)
  const { data } = await post<string | undefined>(api.materialReceive_addMaterialReceive, { ...receipt, materialReceiveId })
  lost.delete(receipt.deliveryManageId)
  unsaved.delete(receipt.deliveryManageId)
  // What the page of the scan has kept of it is older, and would come back where it is opened in another way.
  if (materialReceiveId) forgetKeptOn('pages/supplier/orderMgmt/deliveryMgmt/materialScan', ({ id }) => id === materialReceiveId)
  return data ?? materialReceiveId
}

async function findReceipt({ deliveryManageId }: MaterialReceipt, receivedBefore: InParts['receivedBefore']) {
  if (!deliveryManageId) return undefined
  const { data } = await get<MaterialReceipt | undefined>(pathWithId(api.supplier_deliveryManage_unit_getInfo, deliveryManageId))
  return data?.materialReceiveId === receivedBefore ? undefined : data?.materialReceiveId
}

async function goOnWith(id: string, receipt: MaterialReceipt) {
  const { data: stored } = await get<MaterialReceipt | undefined>(pathWithId(api.materialReceive_delivery_getMaterialRvIntoStorage, id))
  if (!stored) return
  if (isSubmitted(stored)) fail('该发货单的收料已提交，请到列表查看', 3000)
  if (!receipt.materialReceiveId && !lost.has(receipt.deliveryManageId)) fail('该发货单已在其他手机上开始收料，请重新扫码', 3000)
  // Without their ids the lines that the server has would be stored as new ones.
  for (const list of ['materialRvIntoStorageList', 'refusedMaterialRvIntoStorageList'] as const) {
    for (const line of receipt[list] ?? []) {
      const known = stored[list]?.find(({ deliveryManageDetailId }) => deliveryManageDetailId === line.deliveryManageDetailId)
      if (known) line.materialRvIntoStorageId ??= known.materialRvIntoStorageId
    }
  }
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
