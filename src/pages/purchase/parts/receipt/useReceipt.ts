import { shallowRef, watch } from 'vue'
import { api, assign, currentTime, get, modeBy, pathWithId, post, replacePage, store, usePage, useRecordForm } from '@/app'
import { turnToProject } from '@/common/currentProject'
import { interruptWith } from '@/common/interruptedForms'
import { loadProjects } from '@/components/IndexEnginerr/projects'
import { isEditable } from '@/form/context'
import { allLinesOf, deliveredLineIds, joinLines, tellDelivery, told } from '@/form/materials/delivery'
import { isSubmitted, sharedTruck, useTruck } from '@/form/materials/truck'
import { useRemovedFiles } from '@/form/removedFiles'
import { leaveField } from '@/platform/keyboard'
import { onBackPress } from '@/platform/pages'
import type { Receipt, ReceiptKind } from './kinds'
import { countTotals, idsOf, inOrder, keyOf, linesOf, linesOverLimit, nameDelivery, noteEarlier, overLimitText, recount, type MaterialSettings } from './lines'
import { dropRemovedPhotos, joinPhotos, usePhotoRows } from './photos'

const received = () => ({ receivingBy: store.user.nickName, receivingById: store.user.userId, receivingDate: currentTime() })

/** What is added to the receipt of a scanned delivery. */
const scanned = () => ({ ...received(), isScan: '1' })

/** A truck that was put aside before 开始收料 has no lines yet: only the page of the scan knows what was refused of it. */
const isOnlyScanned = (receipt: Receipt) => !isSubmitted(receipt) && Boolean(receipt.deliveryManageDetailList?.length) && !allLinesOf(receipt).length

/** Lines whose way into the store is up to the user. Saved, his answer comes back like one that was given elsewhere; that of a truck with each way back. */
const undecidedOfTrucks = new Set<string>()

/** The list has only what came to the current project, which may be another one than the truck's. */
async function turnToSite({ engineeringId }: Receipt) {
  const { engineeringId: current } = store.engineerInfo
  if (!current || current === engineeringId) return
  const site = (await loadProjects('0')).find((project) => project.engineeringId === engineeringId)
  if (site) turnToProject(site, '0')
}

/** The life of a receipt; `scans` when it goes on with a scanned delivery. */
export function useReceipt(kind: ReceiptKind, scans: boolean) {
  const { visible } = usePage()
  const settings = shallowRef<MaterialSettings>()
  const photos = usePhotoRows()
  const deleteRemovedFiles = useRemovedFiles()
  const undecided = scans ? undecidedOfTrucks : new Set<string>()
  const form = useRecordForm<Receipt>({
    title: (_, mode) => kind.title(mode === 'add'),
    formCode: kind.formCode,
    idKey: 'materialReceiveId',
    create: () => ({ ...received(), receivedType: '0', materialRvIntoStorageList: [], refusedMaterialRvIntoStorageList: [] }),
    // Deliveries stay with the project that they came to.
    ofProject: ({ engineeringId, engineeringName }, receipt) => (scans || allLinesOf(receipt).length ? {} : { engineeringId, engineeringName }),
    load: ({ id }) => get<Receipt>(pathWithId(kind.detail, id)),
    told,
    join(kept, now) {
      joinLines(kept, now)
      // Only one of the sides may have been kept.
      countTotals(linesOf({ ...now, ...kept }))
    },
    // By its own id: the list of receipts leads here too.
    shared: scans ? { ...sharedTruck, by: ({ materialReceiveId }) => materialReceiveId } : undefined,
    prepare(receipt) {
      // As the page of the scan has stored it.
      if (scans && !receipt.isScan && !isSubmitted(receipt)) assign(receipt, scanned())
      joinPhotos(receipt)
      // One on its way has come along from the form, not from the server.
      for (const line of allLinesOf(receipt)) line.photosRead = line.unloadingPhoto?.flatMap(({ fileId, unsent }) => (unsent ? [] : fileId))
      nameDelivery(receipt, allLinesOf(receipt))
      const lines = linesOf(receipt)
      for (const line of lines.agreed) if (undecided.has(keyOf(line))) line.isDisabled = false
      noteEarlier(lines)
      // That has only quantities.
      if (scans) for (const side of ['agreed', 'refused'] as const) recount(lines, side)
      receipt.detailIdDtoList = idsOf(allLinesOf(receipt))
    },
    mode: (receipt, opening) => (scans && String(receipt.status) !== '1' ? 'edit' : modeBy<Receipt>()(receipt, opening)),
    async opened(receipt, mode) {
      if (!isEditable(mode)) return
      // Not after a save: there the former lines may just make way for others.
      if (!scans && form.state.value === 'loading' && isOnlyScanned(receipt)) {
        const { materialReceiveId } = receipt
        watch(visible, (isSeen) => isSeen && replacePage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { materialReceiveId }), { immediate: true })
      }
      settings.value ??= (await post<MaterialSettings | undefined>(api.material_settings_detail)).data ?? {}
    },
    saves: true,
    async check({ record, mode, submits, byItself }) {
      if (byItself || !isEditable(mode)) return
      if (!allLinesOf(record).length) return submits ? '请添加同意收料信息或者拒绝收料信息' : '请至少添加一条同意收料信息或拒绝收料信息'
      if (submits && linesOverLimit(linesOf(record)).length) return overLimitText(record)
      if (submits) await photos.settle(form.drawn.value!)
    },
    body(copy, { mode }) {
      const { agreed, refused } = linesOf(copy)
      for (const line of agreed) if (!line.isDisabled) undecided.add(keyOf(line))
      dropRemovedPhotos(copy)
      for (const line of allLinesOf(copy)) delete line.photosRead
      return {
        ...tellDelivery(copy),
        materialRvIntoStorageList: inOrder(agreed),
        refusedMaterialRvIntoStorageList: inOrder(refused),
        deliveryManageDetailIds: deliveredLineIds(copy),
        detailIdDtoList: idsOf(allLinesOf(copy)),
        ...(isEditable(mode) && { isWeigh: allLinesOf(copy).some(({ isWeigh }) => isWeigh === '1') ? '1' : '0' }),
      }
    },
    async send(body) {
      const reply = await post<string>(api.materialReceive_addMaterialReceive, body)
      deleteRemovedFiles(body)
      return reply
    },
    // Rented material has a list of its own.
    done: scans
      ? (_, { record }) => {
          void turnToSite(record)
          return interruptWith(`/pages/purchase/warehouse${record.procurementMethodCode === '2' ? 'Rent' : ''}/index`)
        }
      : undefined,
  })
  if (scans) {
    const truck = useTruck(form)
    // The page below reads from the server what was typed here.
    onBackPress((leave) => {
      leaveField()
      const stays = form.hasTyped()
      if (stays) void truck.leave(leave)
      return stays
    })
  }

  return { form, settings, photos: photos.rows }
}
