import { api, get, storing } from '@/app'
import { postFile } from '@/common/request'
import { pages } from '@/platform/pages'
import type { BarCount, FileRecord, MaterialReceipt } from '@/store'
import type { RebarMark } from './marks'

/** A photo, with the bar ends that are marked on it. */
export interface CountedPhoto {
  file: string
  marks: readonly RebarMark[]
}

/** A photo of this phone, as it is sent. */
const photoFile = (path: string) => ({ path, name: 'photo.jpg', size: 0, type: 'image/jpeg' })

export async function findBars(file: string): Promise<CountedPhoto> {
  const { data } = await postFile<{ results?: RebarMark[] | null } | undefined>(api.reinforcingBar_aiDiscern, photoFile(file))
  return { file, marks: data?.results ?? [] }
}

/** Photos that are taken one after the other make a round. */
export const nextRound = async () => Number((await get<number | string | undefined>(api.getCurrRoundNum)).data ?? 0) + 1

const countOf = ({ marks }: CountedPhoto) => ({ reinforcingBarNum: marks.length, responseResult: JSON.stringify(marks) })

export function savePhoto(photo: CountedPhoto, roundNum: number) {
  const { reinforcingBarNum, responseResult } = countOf(photo)
  const fields = { roundNum: String(roundNum), reinforcingBarNum: String(reinforcingBarNum), responseResult }
  return storing(postFile(api.reinforcingBar_insert, photoFile(photo.file), fields))
}

declare module '@/platform/pages' {
  interface PageOperations {
    receipt(): MaterialReceipt
  }
}
/** The receipt for which bars are counted. Sent back to who made it, it is no truck in hand any more. */
export function receiptToCount(): MaterialReceipt {
  const { truck, receipt } = pages.findLast(({ operations }) => operations.truck ?? operations.receipt)?.operations ?? {}
  return truck?.().receipt() ?? receipt?.() ?? {}
}

/** Bars of a delivery's line. */
export interface LineCount extends BarCount {
  deliveryManageDetailId?: string
  materialSpecification?: string
  materialModel?: string
  materialUnit?: string
}

const entered: Record<string, LineCount> = {}
/** What was entered about the bars of a delivery. A photo that is given up takes nothing of it along. */
export const enteredFor = ({ deliveryManageId = '' }: MaterialReceipt) => (entered[deliveryManageId] ??= {})

export function saveForLine(photo: CountedPhoto, roundNum: number, { deliveryManageDetailId, diameter, treeNumber, length, receivedQuantity }: LineCount) {
  const count = { deliveryManageDetailId, diameter, treeNumber, length, receivedQuantity, roundNum, ...countOf(photo) }
  return storing(postFile(api.material_into_storage_receipt_save, photoFile(photo.file), { materialRvIntoStorageReceipt: JSON.stringify(count) }))
}

interface SavedCount extends LineCount {
  responseResult?: string | null
  fileInfoList?: FileRecord[] | null
}

export const readCount = async (id: string | undefined, isOfLine: boolean) =>
  (isOfLine
    ? await get<SavedCount | undefined>(api.material_into_storage_receipt_detail, { materialRvIntoStorageReceiptId: id })
    : await get<SavedCount | undefined>(api.reinforcingBar_detail, { id })
  ).data

/** How many photos have been counted for a delivery's line. */
export const countPhotos = async (deliveryManageDetailId: string) =>
  Number((await get<number | string | undefined>(api.material_into_storage_receipt_count, { deliveryManageDetailId })).data ?? 0)
