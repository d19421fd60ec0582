import * as api from '@/api'
import { post } from '@/common/request'
import { currentTime } from '@/common/time'
import { openDialog } from '@/platform/ui'
import { store, type Engineering, type FileRecord } from '@/store'
import { projectRow } from '../commonRows'
import type { FlowFields } from '../recordForm'
import type { Row } from '../rows'
import { leavesProject, projectOf, type MaterialLine } from './lines'

/** A line that asks for a material, with what the project has of it. */
export interface DemandLine extends MaterialLine {
  projectApprovalTotal?: number
  alreadyPurchaseTotal?: number
  stockNum?: number
  applyQuantity?: number | string | null
  planProcurementDate?: string | null
  detailedPosition?: string
}

/** A material of the library that was picked for a line. */
type PickedMaterial = MaterialLine & { materialPlanSign?: string }

/** What a line keeps of the material that was chosen for it. */
export const materialOf = (material: MaterialLine) => ({
  name: material.name,
  materialsEquipmentLibraryId: material.materialsEquipmentLibraryId,
  materialsEquipmentCode: material.materialsEquipmentCode,
  libraryCode: material.libraryCode,
  libraryName: material.libraryName,
  materialSpecification: material.materialSpecification,
  materialModel: material.materialModel,
  materialUnit: material.materialUnit,
  materialUnitCode: material.materialUnitCode,
})

type Amounts = Pick<DemandLine, 'projectApprovalTotal' | 'alreadyPurchaseTotal' | 'stockNum'>

/** What a project was approved of a material, has bought and has in store. */
export async function amountsOf(engineeringId: string | undefined, { materialPlanSign, materialsEquipmentLibraryId }: PickedMaterial) {
  const { data } = await post<Amounts | undefined>(api.getAmountVoByEngineeringId, { engineeringId, materialPlanSign, materialsEquipmentLibraryId })
  return data ?? {}
}

/** Makes a line of each picked material. Those that a poor network has lost are named: among many nobody would miss them. */
export async function linesOf<Material extends MaterialLine, Line>(picked: readonly Material[], make: (material: Material) => Promise<Line>) {
  const lines = await Promise.all(picked.map((material) => make(material).catch(() => undefined)))
  const lost = picked.filter((_, place) => !lines[place])
  const names = lost.map(({ name, materialSpecification, materialModel }) => [name, materialModel, materialSpecification].filter(Boolean).join(' '))
  if (lost.length) void openDialog({ title: `${lost.length}项工料机未能带入，请重新选择`, content: names.join('\n'), confirmText: '知道了', cancelText: '' })
  return lines.filter((line) => line !== undefined)
}

/** Puts picked materials behind the other lines, in place of the one that asked for them. */
export async function takeMaterials(record: { engineeringId?: string; purchasePlanCategoryInfoList: DemandLine[] }, picked: PickedMaterial[], index: string) {
  const asking = record.purchasePlanCategoryInfoList[Number(index)]
  const made = await linesOf(picked, async (material): Promise<DemandLine> => {
    const { projectApprovalTotal, alreadyPurchaseTotal } = await amountsOf(record.engineeringId, material)
    return { ...materialOf(material), projectApprovalTotal, alreadyPurchaseTotal }
  })
  if (made.length) record.purchasePlanCategoryInfoList = [...record.purchasePlanCategoryInfoList.filter((line) => line !== asking), ...made]
}

/** Asks for materials of the library for a project. */
export interface Demand extends FlowFields, ReturnType<typeof projectOf> {
  applicationNo?: string
  proposer?: string
  deptName?: string
  applyDate?: string
  remark?: string
  fileInfoList: FileRecord[]
  nextStepPersonId?: string
  purchasePlanCategoryInfoList: DemandLine[]
}

const placeholder = '自动带出'
/** Who asks, for which project. */
export const applicantRows = [
  { ...projectRow, placeholder },
  { label: '工程编号', field: 'engineeringCode', placeholder },
  { label: '申请编号', field: 'applicationNo', placeholder: 'SQ+年月日+流水号' },
  { label: '申请人', field: 'proposer', placeholder },
  { label: '申请部门', field: 'deptName', placeholder },
  { label: '申请日期', field: 'applyDate', placeholder },
] as const satisfies readonly Row<Demand>[]

/** The departments of all posts that the signed-in user holds. */
export const departmentsOfUser = () => store.user.userInfo?.sysUserJobList?.map(({ deptName }) => deptName).join()

/** What the signed-in user begins with. */
export const newDemand = () => ({
  proposer: store.user.nickName,
  deptName: departmentsOfUser(),
  applyDate: currentTime(),
  fileInfoList: [],
  purchasePlanCategoryInfoList: [{}],
})

/** Puts a demand on the current project. Lines go when that changes: they tell what the former one has. */
export const demandFor = (project: Engineering, demand: Demand) => ({
  ...projectOf(project),
  ...(leavesProject(demand, project) && { purchasePlanCategoryInfoList: [{}] }),
})
/** The same for what a site needs, which also names the address that it is taken to. */
export const siteDemandFor = (project: Engineering, record: Demand) => ({
  ...demandFor(project, record),
  engineeringAddress: project.engineeringAddress,
  engineeringType: project.engineeringType,
})

// Rows of a line
export const approvedRow = { label: '立项数量', field: 'projectApprovalTotal', placeholder } as const
export const positionRow = { label: '详细部位', field: 'detailedPosition', control: 'input', required: true } as const
export const askedField = { field: 'applyQuantity', control: 'number', min: 0, precision: 4, required: true } as const
