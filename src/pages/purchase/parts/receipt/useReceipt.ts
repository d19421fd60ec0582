import { shallowRef, watch } from 'vue'
import { api, assign, currentTime, get, modeBy, pathWithId, post, store, usePage, useRecordForm, type Query } from '@/app'
import { interruptWith } from '@/common/interruptedForms'
import { deepCopy } from '@/common/records'
import { tellDelivery } from '@/form/materials/delivery'
import { receiptInHand, useReceiptInHand } from '@/form/materials/receiptInHand'
import { deliveredLineIds, isSubmitted, noteLost, storeReceipt } from '@/form/materials/scanReceipt'
import { useRemovedFiles } from '@/form/removedFiles'
import type { MaterialReceipt } from '@/store'
import type { Receipt, ReceiptKind } from './kinds'
import { allLinesOf, idsOf, inOrder, keyOf, linesOf, linesOverLimit, nameDelivery, noteEarlier, overLimitText, recount, type MaterialSettings } from './lines'
import { dropRemovedPhotos, joinPhotos, usePhotoRows } from './photos'

const isEditing = (mode: string) => mode === 'add' || mode === 'edit'
const received = () => ({ receivingBy: store.user.nickName, receivingById: store.user.userId, receivingDate: currentTime() })

/** What is added to the receipt of a scanned delivery. */
const scanned = () => ({ ...received(), isScan: '1' })

/** What the scan of a delivery has handed over. */
function handedOver({ materialReceiveId }: Query): MaterialReceipt | undefined {
  const receipt = receiptInHand()
  return receipt.deliveryManageId && (!materialReceiveId || materialReceiveId === String(receipt.materialReceiveId)) ? receipt : undefined
}

/** The life of a receipt; `scans` when it goes on with a scanned delivery. */
export function useReceipt(kind: ReceiptKind, scans: boolean) {
  const handed = scans ? handedOver(usePage().query) : undefined
  const settings = shallowRef<MaterialSettings>()
  const photos = usePhotoRows()
  const deleteRemovedFiles = useRemovedFiles()
  /** Lines whose way into the store is up to the user. Saved, his answer comes back like one that was given elsewhere. */
  const undecided = new Set<string>()
  const read = async (id: string | undefined) => (id ? (await get<Receipt>(pathWithId(kind.detail, id))).data : undefined)
  const form = useRecordForm<Receipt>({
    title: (_, mode) => kind.title(mode === 'add'),
    formCode: kind.formCode,
    idKey: 'materialReceiveId',
    create(query) {
      // After an interruption the scan has nothing to hand over: the stored receipt is read.
      if (scans) return handed ? { ...deepCopy(handed), ...scanned(), status: '0' } : read(query.materialReceiveId)
      return { ...received(), receivedType: '0', materialRvIntoStorageList: [], refusedMaterialRvIntoStorageList: [] }
    },
    // Deliveries stay with the project that they came to.
    ofProject: ({ engineeringId, engineeringName }, receipt) => (scans || allLinesOf(receipt).length ? {} : { engineeringId, engineeringName }),
    load: ({ id }) => get<Receipt>(pathWithId(kind.detail, id)),
    prepare(receipt) {
      // Read from the server, it may be as the page of the scan has stored it.
      if (scans && !receipt.isScan && !isSubmitted(receipt)) assign(receipt, scanned())
      joinPhotos(receipt)
      nameDelivery(receipt, allLinesOf(receipt))
      const lines = linesOf(receipt)
      for (const line of lines.agreed) if (undecided.has(keyOf(line))) line.isDisabled = false
      noteEarlier(lines)
      // What the scan handed over has only quantities.
      if (scans) for (const side of ['agreed', 'refused'] as const) recount(lines, side)
      receipt.detailIdDtoList = idsOf(allLinesOf(receipt))
    },
    mode: (receipt, opening) => (scans && String(receipt.status) !== '1' ? 'edit' : modeBy<Receipt>()(receipt, opening)),
    async opened(_, mode) {
      if (isEditing(mode)) settings.value ??= (await post<MaterialSettings | undefined>(api.material_settings_detail)).data ?? {}
    },
    saves: true,
    async check({ record, mode, submits, byItself }) {
      if (byItself || !isEditing(mode)) return
      if (!allLinesOf(record).length) return submits ? '请添加同意收料信息或者拒绝收料信息' : '请至少添加一条同意收料信息或拒绝收料信息'
      if (submits && linesOverLimit(linesOf(record)).length) return overLimitText(record)
      if (submits) await photos.settle(form.drawn.value!)
    },
    body(copy, { mode }) {
      const { agreed, refused } = linesOf(copy)
      for (const line of agreed) if (!line.isDisabled) undecided.add(keyOf(line))
      dropRemovedPhotos(copy)
      return {
        ...tellDelivery(copy),
        materialRvIntoStorageList: inOrder(agreed),
        refusedMaterialRvIntoStorageList: inOrder(refused),
        deliveryManageDetailIds: deliveredLineIds(copy),
        detailIdDtoList: idsOf(allLinesOf(copy)),
        ...(isEditing(mode) && { isWeigh: allLinesOf(copy).some(({ isWeigh }) => isWeigh === '1') ? '1' : '0' }),
      }
    },
    async send(body) {
      const reply = scans ? { code: 0, data: await storeReceipt(body) } : await post<string>(api.materialReceive_addMaterialReceive, body)
      deleteRemovedFiles(body)
      return reply
    },
    // Rented material has a list of its own.
    done: scans ? (_, { record }) => interruptWith(`/pages/purchase/warehouse${record.procurementMethodCode === '2' ? 'Rent' : ''}/index`) : undefined,
  })
  // The phone may have ended the app while it was being submitted.
  if (scans) watch(form.notice, (isBack) => isBack && noteLost(form.record.value), { flush: 'post' })
  // "浮窗" saves it as it stands, and the page of the scan goes on with it.
  if (scans) useReceiptInHand(form, (receipt) => tellDelivery({ ...handed, ...receipt }))

  return { form, settings, photos: photos.rows }
}
