import { punishApiObj } from '@/api'
import type { ApiPath } from '@/common/request'
import type { QueryInput, Route } from '@/platform/pages'
import type { TodoQuery, TodoRow } from '@/store'
import {
  dailyInspection,
  firstSteps,
  forms,
  inspections,
  rectifiedAcceptances,
  rectifiedInspections,
  rectifiedRecords,
  type BusinessRecord,
  type Inspection,
  type RecordSource,
  type Target,
} from './routes'

export interface Circumstances {
  /** The list that the row stands in: 0 pending, 2 handled. */
  tab?: TodoQuery['type']
  /** "detail" when the user only wants to look. */
  mode?: 'handle' | 'detail'
}

export type Decision =
  | { readonly kind: 'open'; readonly to: Target }
  /** The record has to be read first: it tells the page. */
  | { readonly kind: 'read'; readonly from: RecordSource; readonly to: (record: BusinessRecord) => Target }
  /** There is no page, only a document. */
  | { readonly kind: 'notice'; readonly path: ApiPath; readonly body: object }
  /** Only the desktop client handles the row. */
  | { readonly kind: 'desktop' }

export const isCarbonCopy = (row: TodoRow) => row.type === '3'

/** Where a tap on a to-do row leads. */
export function decide(row: TodoRow, { tab, mode }: Circumstances): Decision {
  if (!row.businessCode) throw new Error(`To-do row ${row.id} has no flow code`)
  const { code, form } = findForm(row.businessCode)
  if (!form) return { kind: 'desktop' }

  const { businessId: id, title, transactionName } = row
  if (title?.endsWith('处罚通知')) {
    // Without a path the request fails, and the user is told so.
    return { kind: 'notice', path: (punishApiObj[code] ?? '') as ApiPath, body: { problemId: id } }
  }
  if (code === 'e_rectification_task') return rectification(row)

  const readOnly = tab === 2 || isCarbonCopy(row)
  const query = { id, ...form.query, ...(readOnly && { type: 'detail' }) }
  const inspection = inspections[code]
  if (inspection) return inspected(inspection, { id }, query)

  const handleType = tab === 0 && !isCarbonCopy(row) && mode !== 'detail' ? '待处理' : '已处理'
  const first = firstSteps[code]
  if (first) {
    return {
      kind: 'read',
      from: first.source(id),
      to: (record) =>
        first.isFirst(record)
          ? { route: first.form.route, query: { id, ...first.form.query, handleType } }
          : { route: form.route, query: { ...query, handleType } },
    }
  }
  const isRecord = transactionName?.includes('整改') ? false : undefined
  return open(form.route, { ...query, isRecord, handleType, businessCode: code, transactionName })
}

/** Flows whose variants have codes of their own but one form. */
const families = ['f_other_pay_info', 'f_other_receipts_info', 'f_other_receipts_refund', 'general_approval']

function findForm(businessCode: string): { code: string; form?: Target } {
  if (isCancellation(businessCode)) return { code: businessCode, form: { route: '/components/toDo/cancelModel/CancelDialog' } }
  const code = withoutCategory(businessCode)
  const family = families.find((part) => code.includes(part)) ?? code
  return { code, form: forms[code] ?? forms[family] }
}

/** The approval of a cancellation runs under the codes of both flows, joined. */
function isCancellation(code: string) {
  const words = code.split('_')
  const isFlow = (part: string[]) => Object.hasOwn(forms, withoutCategory(part.join('_')))
  return words.some((_, place) => isFlow(words.slice(0, place)) && isFlow(words.slice(place)))
}

/** The flow codes of plans name a category, which doesn't change their form. */
function withoutCategory(code: string) {
  if (code === 'e_engineering_plan_category1_detailed') return code
  if (code.includes('e_engineering_plan_category')) return 'e_engineering_plan_category'
  if (code.includes('b_bidding_plan_category')) return 'b_bidding_plan_category'
  if (code.includes('p_purchase_plan_category6')) return 'p_purchase_plan_category'
  return code
}

const open = (route: Route, query: QueryInput): Decision => ({ kind: 'open', to: { route, query } })

/** An inspection's record is found by its own id or by that of its rectification. */
function inspected({ path, idKey, form, notice }: Inspection, ids: { id?: string; dataId?: string }, query: QueryInput): Decision {
  return {
    kind: 'read',
    from: { path, body: { [idKey]: ids.id ?? null, dataId: ids.dataId ?? null } },
    // Dormitory checks have a number here, the other inspections a text.
    to: ({ source }) => ({ route: String(source) === '1' ? form : notice, query }),
  }
}

/** Where a rectification task leads. Rows don't reliably say whose turn it is: the form finds out from its record. */
function rectification(row: TodoRow): Decision {
  const { title = '', businessId: dataId } = row
  const record = rectifiedRecords[title]
  if (record) return open(record, { id: dataId, type: 'handle', current: '1' })

  // The pages find the record by its `dataId`, but take a missing `id` for a new record.
  const query = { id: 'null', source: '1', type: 'handle', dataId, isRecord: false }
  const acceptance = rectifiedAcceptances[title]
  if (acceptance) return open(acceptance, query)

  const known = rectifiedInspections[title]
  const type = !known && isCarbonCopy(row) ? 'detail' : 'handle'
  return inspected(known ?? dailyInspection, { dataId }, { ...query, type })
}
