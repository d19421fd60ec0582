/*
 * Checks where a tap on a to-do row leads, from the row's flow code, title and circumstances. Most
 * cases go through `address`, which runs `decide`, feeds it a made-up server record where one has
 * to be read first, and flattens the target into one line of text. Expected addresses therefore
 * fix the order of the query's keys as well as their values. One test instead compares the route
 * tables with the app's page table.
 */
import { expect, test, vi } from 'vitest'
import { pageTable } from '@/pageTable'
import { queryText } from '@/platform/pages/stack'
import type { TodoRow } from '@/store'
import { decide, type Circumstances } from './decide'
import { firstSteps, forms, inspections, rectifiedAcceptances, rectifiedInspections, rectifiedRecords, type BusinessRecord, type Target } from './routes'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))

/**
 * An undefined value must not show up in the text: `decide` passes `isRecord` as undefined for
 * ordinary steps, and the expected addresses don't have it.
 */
const asText = ({ route, query = {} }: Target) =>
  `${route}?${Object.entries(queryText(query))
    .map(([key, value]) => `${key}=${value}`)
    .join('&')}`

/** The address that a row leads to; `record` is what the server has on it. */
function address(row: TodoRow, circumstances: Circumstances = { tab: 0 }, record: BusinessRecord = {}) {
  // The row is spread last, so its own `businessId` or `transactionName` replaces these defaults.
  const decision = decide({ businessId: '42', transactionName: '审批', ...row }, circumstances)
  if (decision.kind === 'open') return asText(decision.to)
  if (decision.kind === 'read') return asText(decision.to(record))
  // Decisions without a page, such as "desktop", are told by their kind alone.
  return decision.kind
}

test('every flow leads to a page of the app', () => {
  const inspected = [...Object.values(inspections), ...Object.values(rectifiedInspections)]
  const routes = [
    ...Object.values(forms).map(({ route }) => route),
    ...Object.values(firstSteps).map(({ form }) => form.route),
    ...Object.values(rectifiedRecords),
    ...Object.values(rectifiedAcceptances),
    ...inspected.flatMap(({ form, notice }) => [form, notice]),
  ]
  // Whoever waits for a code that was lost here would be sent to the PC.
  expect(Object.keys(forms).length).toBeGreaterThanOrEqual(281)
  // The page table's keys have no leading slash. Comparing the filtered list with an empty one
  // makes a failure name the missing routes.
  expect(routes.filter((route) => !Object.hasOwn(pageTable, route.slice(1)))).toEqual([])
})

const leave = '/pages/attend/attend-add?id=42&openType=3'
// `type` and `handleType` are decided apart. Tab 2 or a carbon copy turns `type` into "detail",
// while "待处理" needs tab 0, no carbon copy and no "detail" mode. So a row that is only looked at
// keeps type=handle but says 已处理, and so does one without a tab.
test.each<[string, TodoRow, Circumstances, string]>([
  ['pending', {}, { tab: 0 }, `${leave}&type=handle&handleType=待处理`],
  ['handled', {}, { tab: 2 }, `${leave}&type=detail&handleType=已处理`],
  ['carbon copy', { type: '3' }, { tab: 0 }, `${leave}&type=detail&handleType=已处理`],
  ['only looked at', {}, { tab: 0, mode: 'detail' }, `${leave}&type=handle&handleType=已处理`],
  ['from no list', {}, {}, `${leave}&type=handle&handleType=已处理`],
])('a row that is %s', (_name, row, circumstances, expected) => {
  expect(address({ businessCode: 'leave_apply', ...row }, circumstances)).toBe(`${expected}&businessCode=leave_apply&transactionName=审批`)
})

// The third column is the code that the page is told. Plan codes lose their category, so
// "e_engineering_plan_category6_pre" becomes "e_engineering_plan_category", whereas
// "f_other_pay_info_3" borrows its family's form and keeps its own code. A cancellation has to be
// recognised before the category is cut off: "m_variety_fast_plan_e_engineering_plan_category3"
// splits after its fourth word into two known flows, but shortened first it would open the plan's
// form.
test.each([
  ['e_engineering_plan_category6_pre', '/components/toDoComponents/projectMgmt/projectPlan', 'e_engineering_plan_category'],
  ['b_bidding_plan_category6', '/components/toDoComponents/bidding/bidPlan', 'b_bidding_plan_category'],
  ['p_purchase_plan_category6', '/components/toDoComponents/purchase/purchasePlan', 'p_purchase_plan_category'],
  ['p_purchase_plan_category_info', '/pages/purchase/warehouse/detail', 'p_purchase_plan_category_info'],
  ['f_other_pay_info_3', '/components/toDoComponents/finance/otherPay/index', 'f_other_pay_info_3'],
  ['f_other_pay_info_collection', '/components/toDoComponents/finance/otherPay/receivePaymentModel', 'f_other_pay_info_collection'],
  ['f_other_receipts_refund_2', '/components/toDoComponents/finance/otherReceipts/receivePaymentModel', 'f_other_receipts_refund_2'],
  ['a_general_approval_99', '/pages/universal/add', 'a_general_approval_99'],
  ['m_variety_fast_plan_vora_recruitment_plan', '/components/toDo/cancelModel/CancelDialog', 'm_variety_fast_plan_vora_recruitment_plan'],
  ['m_variety_fast_plan_b_bidding_plan_category', '/components/toDo/cancelModel/CancelDialog', 'm_variety_fast_plan_b_bidding_plan_category'],
  ...['m_variety_fast_plan_e_engineering_plan_category3', 'e_engineering_plan_category6_m_variety_fast_plan'].map((code) => [
    code,
    '/components/toDo/cancelModel/CancelDialog',
    code,
  ]),
])('%s finds its form', (businessCode, route, told) => {
  expect(address({ businessCode })).toBe(`${route}?id=42&handleType=待处理&businessCode=${told}&transactionName=审批`)
})

// These miss the form table: the "_detailed" code is exempt from shortening, purchase plans are
// shortened for category 6 only, and the lookup minds upper and lower case.
test.each(['e_engineering_plan_category1_detailed', 'p_purchase_plan_category7', 'LEAVE_APPLY'])('%s is left to the desktop client', (businessCode) =>
  expect(address({ businessCode })).toBe('desktop'),
)

test('a rectification step shows no record of its own', () => {
  expect(address({ businessCode: 'e_fire_work', transactionName: '动火整改' })).toBe(
    '/pages/securityMgmt/useFire/add?id=42&type=handle&isRecord=false&handleType=待处理&businessCode=e_fire_work&transactionName=动火整改',
  )
})

// The first step's form is chosen by the record. A null or missing `processPhase` doesn't count as
// phase 0 and leads to the handling page.
test.each<[string, BusinessRecord, string]>([
  ['p_calculation_scene', { flowStatus: 'start' }, '/pages/purchase/inventory/add?id=42&type=edit'],
  ['p_calculation_scene', { flowStatus: 'audit' }, '/pages/purchase/inventory/detail?id=42&type=handle'],
  ['purchase_pay_apply', { processPhase: '0' }, '/components/toDoComponents/finance/procurementPaymentMgt?id=42'],
  ['purchase_pay_apply', { processPhase: '1' }, '/components/toDoComponents/finance/procurementPaymentHandle?id=42'],
  ['purchase_pay_apply', { processPhase: null }, '/components/toDoComponents/finance/procurementPaymentHandle?id=42'],
  ['f_team_pay_apply_free', { processPhase: 0 }, '/components/toDoComponents/finance/budgetAndSettlementPaymentMgt?id=42'],
  ['f_team_pay_apply_free', {}, '/components/toDoComponents/finance/budgetAndSettlementPaymentHandle?id=42'],
])('the record of %s with %o decides', (businessCode, record, expected) => {
  // Flows with a first step pass on neither `businessCode` nor `transactionName`, so the address
  // ends with `handleType`.
  expect(address({ businessCode }, { tab: 0 }, record)).toBe(`${expected}&handleType=待处理`)
})

test.each(['1', 1])('a dormitory that was checked with the app, as the server says by %o, is put right in its form', (source) => {
  // `task` and `asTask` are declared further down. That works inside this callback, which runs
  // after the module has been evaluated, but not in the table above.
  expect(address({ ...task, title: '宿舍检查-问题整改' }, { tab: 0 }, { source })).toBe(`/pages/securityMgmt/dormitory/add${asTask('handle')}`)
})

test('inspections that the app did not fill in go on on their notice page', () => {
  const row = { businessCode: 'e_foundation_inspection', businessId: '42' }
  expect(address(row, { tab: 0 }, { source: '1' })).toBe('/pages/securityMgmt/foundationTrench/add?id=42&source=1&type=handle')
  // The record's source "2" only picks the notice page; the source=1 in the address belongs to the
  // form's fixed query and stays.
  expect(address(row, { tab: 2 }, { source: '2' })).toBe('/pages/securityMgmt/foundationTrench/components/abarAndPun?id=42&source=1&type=detail')
  expect(decide(row, {})).toMatchObject({ from: { path: '/eFoundationInspection/getFoundationInspection', body: { inspectionId: '42', dataId: null } } })
})

/**
 * An id other than the default 42 shows that the row's own one is used.
 */
const task = { businessCode: 'e_rectification_task', businessId: '77' }
/**
 * The id is the text "null", because the pages take a missing one for a new record.
 */
const asTask = (type: string) => `?id=null&source=1&type=${type}&dataId=77&isRecord=false`

// Titles are looked up exactly, first among records, then acceptances, then inspections; what
// matches none is treated as a daily inspection. The trailing space in the last row is enough for
// that. A carbon copy becomes "detail" only in this fallback, so the dormitory's copy still says
// "handle".
test.each<[TodoRow, string]>([
  [{ title: '安全培训-问题整改' }, '/pages/securityMgmt/securityTru/add?id=77&type=handle&current=1'],
  [{ title: '高大模板-整改复核' }, `/pages/securityMgmt/bigTemplate/add${asTask('handle')}`],
  [{ title: '宿舍检查-问题整改', type: '3' }, `/pages/securityMgmt/dormitory/add${asTask('handle')}`],
  [{ title: '日常巡检-问题整改' }, `/pages/securityMgmt/everyDay/add${asTask('handle')}`],
  [{ title: '日常巡检-问题整改', type: '3' }, `/pages/securityMgmt/everyDay/add${asTask('detail')}`],
  [{ title: '宿舍检查-问题整改 ' }, `/pages/securityMgmt/everyDay/add${asTask('handle')}`],
])('the title of a rectification task tells its page: %o', (row, expected) => {
  expect(address({ ...task, ...row }, { tab: 0 }, { source: '1' })).toBe(expected)
})

test('a punishment notice is a document', () => {
  // The title's ending outranks the flow's own form, which "e_fire_work" has. The row's
  // `businessId` goes out as `problemId`.
  expect(decide({ businessCode: 'e_fire_work', businessId: '42', title: '动火作业处罚通知' }, {})).toEqual({
    kind: 'notice',
    path: '/fireWork/getPunishmentPDF',
    body: { problemId: '42' },
  })
})
