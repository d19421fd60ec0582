import { ifAgreed, unlessRefused, type FileRecord } from '@/app'
import { numAdd } from '@/common/numbers'
import {
  complete,
  entriesOf,
  follow,
  goOnFromLast,
  newTable,
  place,
  placeOwn,
  type AmountEntry,
  type AmountRules,
  type Column,
} from '@/components/AmountGrid/amounts'
import type { Mode } from '@/form/modes'
import type { RecordFormOptions } from '@/form/recordForm'
import type { SharedContract } from './contract'
import type { OwnerAmount } from './ownerAmounts'
import type { OwnerShare } from './ownerShares'
import { declarationRule, type SteppedRecord, type Steps } from './steps'
import { useStepForm } from './stepForm'

/** What a project declares to the owner: a payment, or the settlement. */
export interface OwnerDeclaration extends SteppedRecord, SharedContract {
  architectureUnit: string
  preparedBy: string
  preparedCompleteDate: string
  preparedTime: string
  preparedRemark: string
  createBy: string
  createTime: string
  outputValueFileInfoList: FileRecord[]
  files: FileRecord[]
  unionDetailList: OwnerShare[] | null
  /** Missing for a moment whenever the declaration is read again. */
  detailsTable: OwnerAmount[]
  declarationDetails?: AmountEntry[] | null
  /** The amounts can't be changed. */
  isBeforeHandleNode?: boolean
  /** Nothing is returned to this node or one before it. */
  comfirmNodeId?: string
}

/** The columns that a step fills in. */
export const columnsOf: Readonly<Partial<Record<Mode, readonly Column[]>>> = { declare: ['C'], approve: ['D'], confirm: ['E', 'F'] }

interface Options<R extends OwnerDeclaration> extends Pick<RecordFormOptions<R>, 'title' | 'formCode' | 'load' | 'prepare' | 'body'> {
  steps: Steps
  rules: AmountRules<OwnerAmount>
  /** The entries of the last declaration. */
  last: (declaration: R) => AmountEntry[] | null | undefined
}

export function useOwnerDeclaration<R extends OwnerDeclaration>({ steps, rules, last, body, ...options }: Options<R>) {
  return useStepForm<R>({
    ...options,
    steps,
    mode: declarationRule(steps),
    opened(declaration, mode) {
      const table = newTable(rules.rows)
      const due = columnsOf[mode] ?? []
      const earlier = (last(declaration) ?? []).map((entry) => ({ ...entry, category: '0' }))
      place(table, earlier, rules.types)
      placeOwn(rules, table, declaration.declarationDetails ?? [], due)
      for (const column of due) complete(rules, table, column)
      // Entered at a PC, an output value may come with results of 0: nothing would be declared due. What later steps make 0 stays so.
      const [value, visas, total] = [7, 8, 9].map((row) => table[row]!.C)
      if (mode === 'declare' && !Number(total) && numAdd(value, visas)) follow(rules, table, 'C', 7)
      declaration.detailsTable = table
    },
    join: (kept, now) => goOnFromLast(rules, kept.detailsTable, now.detailsTable),
    panel: ({ comfirmNodeId }) => (comfirmNodeId ? { recallNodesIdRange: [`(${comfirmNodeId},all]`] } : {}),
    body(copy, sending) {
      const { mode } = sending
      // What the project declares is its own work. Later steps begin with proposed amounts, which would read as confirmed.
      const isConfirming = mode === 'approve' || mode === 'confirm'
      const { detailsTable, ...rest } = (isConfirming ? ifAgreed : unlessRefused)(copy, sending)
      // What was attached goes along also with a refusal: it may say why.
      rest.files = copy.files
      const due = columnsOf[mode]
      // A record that goes out as it was loaded has no table yet.
      if (due && detailsTable) rest.declarationDetails = entriesOf(rules, detailsTable, due, copy.declarationDetails ?? [])
      return body?.(rest as unknown as typeof copy, sending) ?? rest
    },
  })
}

/** What the amounts rest on, from the project. */
export const outputRow = {
  label: '产值明细',
  field: 'outputValueFileInfoList',
  control: 'files',
  required: true,
  editable: (_: OwnerDeclaration, { mode }: { mode: Mode }) => mode === 'declare',
} as const
