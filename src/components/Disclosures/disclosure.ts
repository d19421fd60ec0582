/*
 * Describes a disclosure and gathers what a form or list needs to handle either kind of it. One
 * record type covers safety and quality, the row lists say which fields each kind fills in, and
 * `sides` ties a kind to its rows, api calls, flow and page. With a `Side` as the key, shared code
 * takes all of these from one entry and needs no branches of its own.
 */
import * as api from '@/api'
import { dictionaryOptions } from '@/form/dictionaryOptions'
import type { InspectionRecord } from '@/form/inspection/inspectionForm'
import type { Problem } from '@/form/inspection/problems'
import type { Row } from '@/form/rows'
import type { FileRecord } from '@/store'

/** Somebody tells those who do a piece of work what to mind, and notes the problems found on the way. */
export interface Disclosure extends InspectionRecord {
  disclosureId?: string
  dataType?: string
  /** "2": the problems are being put right. */
  processPhase?: string
  /**
   * People are held twice, as names and as ids. The rows point to both through `field` and `id`,
   * so the two have to change together.
   */
  disclosureBy?: string
  disclosureById?: string
  planDisclosureTime?: string
  actualDisclosureTime?: string
  picFileList?: FileRecord[]
  /** May answer for every rectifier. */
  fireTeamId?: string

  // Of safety
  disclosureType?: string
  disclosureTypeCode?: string
  disclosuredBy?: string
  disclosuredById?: string
  deptName?: string
  position?: string
  partProject?: string
  station?: string
  workType?: string
  /**
   * Which of the two problem lists belongs to a record is told by `problems` in `sides`.
   */
  disclosureContentList?: Problem[]

  // Of quality
  unitProject?: string
  divisionProject?: string
  itemProject?: string
  acceptBy?: string
  acceptById?: string
  qualityDisclosureContentList?: Problem[]
}

/**
 * Stands in both row lists, so a change here reaches both kinds. `satisfies` checks the row
 * against the record and still keeps its exact type.
 */
const discloserRow = { label: '交底人', field: 'disclosureBy', id: 'disclosureById', control: 'people', required: true } satisfies Row<Disclosure>
const plannedRow = { label: '计划交底日期', field: 'planDisclosureTime', control: 'date', required: true } satisfies Row<Disclosure>

/**
 * Builds the `shown` condition of a row. A record without a type counts as '', which none of the
 * lists below contain, so these rows stay hidden until a type is chosen. With '02', the rows for
 * `partProject` and `station` appear and the one for `workType` does not.
 */
const ofTypes =
  (...codes: string[]) =>
  ({ disclosureTypeCode = '' }: Disclosure) =>
    codes.includes(disclosureTypeCode)
/**
 * In the first row the code is the `field` and its text goes by `name`; in the rows for people it
 * is the text that is the `field`.
 */
const safetyRows: Row<Disclosure>[] = [
  {
    label: '安全交底类别',
    field: 'disclosureTypeCode',
    name: 'disclosureType',
    control: 'select',
    options: dictionaryOptions('safety_bot_type'),
    required: true,
  },
  discloserRow,
  plannedRow,
  { label: '被交底人', field: 'disclosuredBy', id: 'disclosuredById', control: 'people', multiple: true, required: true },
  { label: '部门', field: 'deptName', placeholder: '提交后自动带出', shown: ofTypes('01', '04') },
  { label: '职务（职称）', field: 'position', control: 'input', shown: ofTypes('01', '04'), required: true },
  { label: '分部分项工程', field: 'partProject', control: 'input', shown: ofTypes('02', '03'), required: true },
  { label: '岗位', field: 'station', control: 'input', shown: ofTypes('02'), required: true },
  { label: '工种', field: 'workType', control: 'input', shown: ofTypes('03'), required: true },
]
/**
 * No row here depends on the record: all are shown and all are required.
 */
const qualityRows: Row<Disclosure>[] = [
  { label: '单位工程', field: 'unitProject', control: 'input', required: true },
  { label: '分部（子分部）工程', field: 'divisionProject', control: 'input', required: true },
  { label: '分项工程', field: 'itemProject', control: 'input', required: true },
  discloserRow,
  plannedRow,
  { label: '接受人(班组)', field: 'acceptBy', id: 'acceptById', control: 'people', multiple: true, required: true },
]

/** In what disclosures of safety and of quality differ. */
export const sides = {
  safety: {
    title: '安全交底',
    name: 'disclosureType',
    rows: safetyRows,
    problems: 'disclosureContentList',
    flow: 'safety_disclosure',
    detail: api.getDisclosureInfo,
    save: api.saveOrUpdateDisclosure,
    list: api.getDisclosureList,
    remove: api.safetyDisclosure_deleteData,
    notices: 'securityBot',
    page: '/pages/securityMgmt/securityBot/add',
  },
  quality: {
    title: '技术交底',
    name: 'itemProject',
    rows: qualityRows,
    problems: 'qualityDisclosureContentList',
    flow: 'quality_disclosure',
    detail: api.quality_getDisclosureInfo,
    save: api.quality_saveOrUpdateDisclosure,
    list: api.quality_appDataList,
    remove: api.qualityDisclosure_deleteData,
    notices: 'technicalBot',
    page: '/pages/qualityMgmt/securityBot/add',
  },
} as const
/**
 * Taken from the keys, so an entry added to `sides` belongs to the type at once.
 */
export type Side = keyof typeof sides
