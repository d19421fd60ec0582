/*
 * Holds what the pages for a material plan and for its amendments share: the shape of their
 * records, the rule that picks the mode of a page, and the rows to show. A page gives `planRule`
 * its own tests for a draft and for the phase that is due, and gets back a rule for its records.
 */
import { hasUserId, toPc, type FileRecord, type FlowFields, type Row } from '@/app'
import type { OperatedFlowEntry } from '@/approval/types'
import type { ModeRule } from '@/form/modes'

/** What a project's material plan and its amendments have in common. */
export interface MaterialPlan extends FlowFields {
  projectName: string
  projectCode: string
  ruleTypeName: string
  buildingName: string
  materialTypeName: string
  fileInfoList: FileRecord[]
  flowList?: OperatedFlowEntry[]
  endStatus: string
}

export interface PlannedMaterial {
  materialName: string
  materialSpecification: string
  materialModel: string
  materialUnit: string
  /**
   * The figures may be missing; `materialRows` can then show a text in place of the price and the
   * total.
   */
  planCount: number | null
  price: number | null
  totalPrice: number | null
  brand: string
}

/** Drafts are for the PC, and a step is open in one phase only. */
export const planRule =
  <R extends MaterialPlan>(isDraft: (plan: R) => boolean, isDue: (plan: R) => boolean): ModeRule<R> =>
  (plan, { pending }) => {
    // Asked first, so a draft that isn't pending is shown and sends nobody to the PC.
    if (!pending) return 'detail'
    // A draft goes to the PC only if its creator's id passes the user check; for others the next
    // line decides.
    if (isDraft(plan) && hasUserId(plan.createById)) return toPc()
    // All three conditions have to hold for handling; if one fails, the plan can only be read.
    return isDue(plan) && plan.endStatus === '0' && hasUserId(plan.taskHandledById) ? 'handle' : 'detail'
  }

export const planRows = [
  { label: '工程名称', field: 'projectName', mark: 'project' },
  { label: '工程编号', field: 'projectCode' },
  { label: '立项规则', field: 'ruleTypeName' },
  { label: '楼栋或地下室', field: 'buildingName', empty: '/' },
  { label: '立项材料类型', field: 'materialTypeName' },
] as const satisfies readonly Row<MaterialPlan>[]

export const fileRows: Row<MaterialPlan>[] = [{ label: '附件列表', field: 'fileInfoList', control: 'files' }]

/** The rows of a material; `free` stands where a price is missing. */
export const materialRows = (free?: string): Row<PlannedMaterial>[] => [
  { label: '工料机名称', field: 'materialName' },
  { label: '规格', field: 'materialSpecification' },
  { label: '型号', field: 'materialModel' },
  { label: '计量单位', field: 'materialUnit' },
  { label: '计划数量', field: 'planCount' },
  { label: '单价(元)', field: 'price', money: true, empty: free },
  { label: '合价(元)', field: 'totalPrice', money: true, empty: free },
  { label: '品牌', field: 'brand' },
]
