import { nextTick, ref } from 'vue'
import { api, post, type FileRecord, type Row } from '@/app'
import { orWithout } from '@/common/request'
import { joined } from '@/form/materials/delivery'
import type { MaterialReceipt } from '@/store'

type Photos = Pick<MaterialReceipt, 'receipts' | 'receiptsSecond' | 'weighingReceipts' | 'acceptancePhotos' | 'outPhoto' | 'receivingPhoto'>

/** The photos of every receipt. Who receives for a careful company shows the people and the truck too. */
export function usePhotoRows() {
  const code = 'material_receive_required'
  const areAllNeeded = ref<boolean>()
  async function ask() {
    const { data } = await post<{ exSettingsCode: string; exSettingsButton?: string }[] | undefined>(api.sysExSettings_page, { exSettingsCodeList: [code] })
    areAllNeeded.value = data?.find(({ exSettingsCode }) => exSettingsCode === code)?.exSettingsButton === '1'
  }
  void ask()
  /** Before a submit: the form was checked without knowing it. */
  async function settle(form: { validate(): Promise<unknown> }) {
    if (areAllNeeded.value !== undefined) return
    await orWithout(ask())
    await nextTick()
    await form.validate()
  }

  const photos = (label: string, field: 'receipts' | 'weighingReceipts' | 'acceptancePhotos' | 'outPhoto', required?: () => boolean) =>
    ({ label, field, control: 'photos', stamp: label, required }) satisfies Row<Photos>
  const rows = [
    photos('签字版送货单', 'receipts', () => true),
    photos('过磅单', 'weighingReceipts'),
    photos('双人收料照片', 'acceptancePhotos', () => areAllNeeded.value === true),
    photos('进出场照片', 'outPhoto', () => areAllNeeded.value === true),
  ]
  return { rows, settle }
}

/** Older receipts have some of these photos in a second list, and are sent back with both: the form shows each photo once. */
export function joinPhotos(receipt: Photos) {
  receipt.receipts = joined(receipt.receipts, receipt.receiptsSecond)
  receipt.outPhoto = joined(receipt.receivingPhoto, receipt.outPhoto)
}

/** What the user has taken out is gone from the second list too. */
export function dropRemovedPhotos(receipt: Photos) {
  const still = (list: readonly FileRecord[] | null | undefined, shown: readonly FileRecord[] | null | undefined) =>
    list?.filter(({ fileId }) => shown?.some((file) => file.fileId === fileId))
  receipt.receiptsSecond = still(receipt.receiptsSecond, receipt.receipts)
  receipt.receivingPhoto = still(receipt.receivingPhoto, receipt.outPhoto)
}
