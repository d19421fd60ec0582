import type { Engineering } from '@/store'
import type { Row } from '../rows'

/** A line of a form that names a material of the library. */
export interface MaterialLine {
  materialsEquipmentLibraryId?: string
  materialsEquipmentCode?: string
  libraryCode?: string
  libraryName?: string
  name?: string | null
  materialSpecification?: string | null
  materialModel?: string | null
  materialUnit?: string | null
  materialUnitCode?: string | null
  /** Where it goes: names and ids, joined by commas. */
  buildingBasement?: string
  buildingBasementId?: string
}

/** What a form about a project's material takes over from it. */
export const projectOf = ({ engineeringId, engineeringName, engineeringCode }: Engineering) => ({ engineeringId, engineeringName, engineeringCode })

/** Whether a record moves from one project to another, which makes its lines worthless. Lines that were typed before it had a project stay. */
export const leavesProject = ({ engineeringId }: { engineeringId?: string }, project: Engineering) =>
  Boolean(engineeringId) && engineeringId !== project.engineeringId

/** A draft may have been stored before anything was chosen: its form goes on with an empty line. */
export const withLine =
  <Field extends string>(field: Field) =>
  (record: { [F in Field]?: object[] | null }) =>
    void (record[field]?.length || Object.assign(record, { [field]: [{}] }))

const placeholder = '自动带出'
/** What the material itself says. */
export const specificationRows = [
  { label: '规格', field: 'materialSpecification', placeholder },
  { label: '型号', field: 'materialModel', placeholder },
  { label: '计量单位', field: 'materialUnit', placeholder },
] as const satisfies readonly Row<MaterialLine>[]

/** Where the material of a line goes; `MaterialLines` asks. */
export const buildingRow = { label: '楼栋/地下室', field: 'buildingBasement', required: true } as const

/** Attachments that whoever handles the record may add to. */
export const attachmentRow = {
  label: '附件列表',
  field: 'fileInfoList',
  control: 'files',
  editable: (_: object, { mode }: { mode: string }) => mode !== 'detail',
} as const
