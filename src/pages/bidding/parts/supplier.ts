import type { FileRecord, FlowFields } from '@/app'
import type { DictItem } from '@/common/dictionaries'
import type { Contact } from '@/components/ContactCards/contacts'
import type { TreeChoice } from '@/components/TreeSelect/treeSheet'

/** A supplier on its way from the first entry to admission. Codes and names of several are joined by commas. */
export interface Supplier extends FlowFields {
  supplierId: string
  supplierName: string
  supplierTypeCode: string
  /** Nothing in a draft that was saved without one. */
  supplierType: string | null
  supplierTaxCode: string
  supplierTaxName: string
  tax: string | number
  cooperationAreaCode: string
  cooperationArea: string
  laborsNumber: string
  provinceCode: string
  province: string
  cityCode: string
  city: string
  areaCode: string
  area: string
  address: string
  businessScope: string
  referrerName: string
  referrerDeptName: string
  remark: string
  fileInfoList: FileRecord[]
  supplierContactList?: Contact[] | null
  inspectScore: string
  /** "1" passed, "0" failed. */
  inspectResult: string
  inspectOpinion: string
  businessTypeCode: string
  businessType: string
  principal: string
  idCard: string
  legalPerson: string
  unitCode: string
  certFileInfoList: FileRecord[]
  businessLicenseFileInfoList: FileRecord[]
  /** "0" saved, "1" submitted. */
  status: string
  endStatus: string
  /** The inspection that the supplier is in, and how far that is. */
  supplierInspectionId: string
  supplierInspectionFlowStatus: string
  inspectionStatus: string
  nextStepPersonId: string
  nextStepPersonName: string
  userId: string
}

const has = (codes: string | undefined, code: string) => (codes ?? '').split(',').includes(code)

/** The types as they are offered. Stored as a whole, one with others below it means all of those. */
export const typesToTick = (types: readonly DictItem[], codes: string | undefined) =>
  types.map((type) => ({
    ...type,
    checked: has(codes, type.serialNumber) && !type.children?.length,
    children: type.children?.map((below) => ({ ...below, checked: has(codes, type.serialNumber) || has(codes, below.serialNumber) })),
  }))

export const chosenTypes = (choice: readonly TreeChoice<DictItem>[]) => ({
  supplierTypeCode: choice.map(({ serialNumber }) => serialNumber).join(),
  supplierType: choice.map(({ dictName, parents }) => [...parents.map((above) => above.dictName), dictName].join('/')).join(),
})

/** Subcontractors say how many people they have. */
export const isSubcontractor = ({ supplierType }: Partial<Supplier>) =>
  (supplierType ?? '').split(/[,/]/).some((name) => name === '专业分包' || name === '劳务分包')

/** The score that passes, out of the dictionary's remark. */
export function passMark(entries: readonly (DictItem & { remark?: string })[]) {
  const mark = parseFloat(entries.find(({ dictName }) => dictName === '合格')?.remark ?? '')
  return Number.isNaN(mark) ? 60 : mark
}

export const resultOf = (score: string | undefined, mark: number) => (Number(score || 0) >= mark ? '1' : '0')

/** A stored one without a status isn't a draft. */
export const isDraft = ({ status }: Partial<Supplier>) => String(status) === '0'
