/*
 * Describes a sale of scrap, supplies the blank values a new one starts from, and does its sums. A
 * new sale has one empty line and two file groups of type '9'. total overwrites the amounts of the
 * lines and the sale's totalAmount in place, so it has to run again after a weight or price has
 * changed.
 */
import type { FileRecord, FlowFields } from '@/app'
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'

/** A sale of scrap. */
export interface Waste extends FlowFields {
  wasteId: string
  wasteNo: string
  engineeringId?: string
  engineeringName?: string
  engineeringCode?: string
  acquirerId?: string
  acquirer?: string
  weighUserId?: string
  weighUserName?: string
  weighDate?: string
  totalAmount?: number
  weighPhotoList: FileRecord[]
  wasteDetailList: Detail[]
  definedFileInfoList: NamedFiles[]
  createTime: string
  endStatus: string
}

export interface Detail {
  materialTypeId?: string
  materialTypeName?: string
  materialTypeIds?: string
  materialTypeNames?: string
  name?: string
  specificationModel?: string
  materialUnit?: string
  materialUnitCode?: string
  wasteNum?: number | null
  wastePrice?: number | null
  amount?: number
  photoList: FileRecord[]
}

interface NamedFiles {
  definedFileName: string
  /** "9": the form itself asks for them; "4": the user has added them. */
  definedFileType: string
  fileInfoList: FileRecord[]
}
/**
 * Whatever isn't '9' counts as the user's own, not just '4'.
 */
export const isOwn = ({ definedFileType }: NamedFiles) => definedFileType !== '9'
export const namedFiles = (definedFileName = '', definedFileType = '4'): NamedFiles => ({ definedFileName, definedFileType, fileInfoList: [] })

/**
 * Made anew on each call, so that no two lines share one photoList.
 */
export const newDetail = (): Detail => ({ photoList: [] })
export const newWaste = (): Partial<Waste> => ({
  weighPhotoList: [],
  wasteDetailList: [newDetail()],
  definedFileInfoList: [namedFiles('废品收购报价单', '9'), namedFiles('过磅单', '9')],
})

/** Works out what each line brings, and all of them. */
export function total(waste: Waste) {
  for (const detail of waste.wasteDetailList) detail.amount = cal.getFloat(cal.accMul(detail.wasteNum, detail.wastePrice))
  // Adds the rounded amounts, so the loop has to come first: two lines of 70.06652 give 140.14,
  // not 140.13.
  waste.totalAmount = cal.getFloat(numAdd(...waste.wasteDetailList.map(({ amount }) => amount)))
}
