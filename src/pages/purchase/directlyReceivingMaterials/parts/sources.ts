import { api, post } from '@/app'
import type { RichSelectOptions } from '@/components/KRichSelect/KRichSelect.vue'
import { specificationRows, type MaterialLine } from '@/form/materials/lines'

/** The part of a line that says where material from another project comes from. */
export interface Source {
  projectDeptId?: string
  projectDeptName?: string
  projectDeptMaterialsEquipmentLibraryId?: string
  projectDeptMaterialSpecification?: string | null
  projectDeptMaterialModel?: string | null
  projectDeptProcurementMethodCode?: string
  projectDeptMaterialUnit?: string | null
  projectDeptMaterialUnitCode?: string | null
  projectDeptLibraryCode?: string
  projectDeptMaterialStockType?: string
}

/** What a project has of a material. */
interface StockRow extends MaterialLine {
  engineeringId: string
  engineeringName: string
  inventoryNumber?: number | string
  procurementMethodCode?: string
  materialStockType?: string
  /** Tells the rows apart: a material is in the stores of several projects. */
  place: string
  disabled: boolean
}

const placeOf = (engineeringId?: string, materialId?: string) => `${engineeringId} ${materialId}`

/** All stores come with all that they have. A card is headed by its project, so those with the line's material come first, and its own project last. */
async function list(search: Record<string, string>, line: MaterialLine, engineeringId: string) {
  const reply = await post<StockRow[] | undefined>(api.inventoryManagement_getInventoryManagementList, { noPage: true, isDataPermission: '0', ...search })
  const rows = reply.data ?? []
  const distance = (row: StockRow) =>
    Number(row.materialsEquipmentLibraryId !== line.materialsEquipmentLibraryId) * 2 + Number(row.engineeringId === engineeringId)
  return {
    ...reply,
    data: rows
      .map((row) => ({ ...row, place: placeOf(row.engineeringId, row.materialsEquipmentLibraryId), disabled: Number(row.inventoryNumber) === 0 }))
      .sort((a, b) => distance(a) - distance(b)),
  }
}

/** Asks for a source; the present one is chosen. */
export const sourcesFor = (line: Source & MaterialLine, engineeringId: string): RichSelectOptions<StockRow> => ({
  title: '调出场所列表',
  height: '80vh',
  search: { vagueSearch: '模糊搜索' },
  list: (search) => list(search, line, engineeringId),
  selectKey: 'place',
  selectList: [{ place: placeOf(line.projectDeptId, line.projectDeptMaterialsEquipmentLibraryId) }],
  layout: {
    header: { textProp: 'engineeringName' },
    content: {
      list: [
        { label: '工料机名称', valueProp: 'name' },
        ...specificationRows.map(({ label, field }) => ({ label, valueProp: field })),
        // A 0 tells why the row can't be chosen.
        { label: '库存', valueFun: ({ inventoryNumber }) => String(inventoryNumber ?? '') },
      ],
    },
  },
})

export const sourceOf = (row: StockRow): Source => ({
  projectDeptId: row.engineeringId,
  projectDeptName: row.engineeringName,
  projectDeptMaterialsEquipmentLibraryId: row.materialsEquipmentLibraryId,
  projectDeptMaterialSpecification: row.materialSpecification,
  projectDeptMaterialModel: row.materialModel,
  projectDeptProcurementMethodCode: row.procurementMethodCode,
  projectDeptMaterialUnit: row.materialUnit,
  projectDeptMaterialUnitCode: row.materialUnitCode,
  projectDeptLibraryCode: row.libraryCode,
  projectDeptMaterialStockType: row.materialStockType,
})
