/*
 * Checks which buttons `footerView` offers for a state, a form's inputs and an action table, and
 * in which order. The helper `buttons` completes a partial state with empty defaults and flattens
 * both button lists into strings. The cases compare these whole, so a button that is extra,
 * missing or out of order fails.
 */
import { expect, test } from 'vitest'
import type { FlowNodeRow, FooterInputs, HandleQuery, OperationPerm } from '../types'
import { footerView, newActionTable } from './actions'

const shown = { show: true }
/**
 * `afterAdd` is permitted here, yet no case expects 加签: its table row starts with `show` false,
 * and a permission alone doesn't bring up a button.
 */
const handler: Partial<HandleQuery> = {
  businessId: 'b',
  nodeId: 'n',
  returnNodeList: [{ id: 'root' } as FlowNodeRow],
  operationPerm: { agree: { show: true, alisa: '审核通过' }, refuse: shown, transfer: shown, recall: shown, afterAdd: shown },
}
const form: FooterInputs = { isSave: true, isSubmit: true, type: 'handle' }

/** The buttons of the bar, and those behind 更多. */
function buttons(state: Partial<HandleQuery>, inputs: FooterInputs = form, table = newActionTable()) {
  const { bar, more } = footerView({ tableData: [], showFlowList: [], returnNodeList: [], formItemData: {}, loading: false, ...state }, inputs, table)
  // A disabled button stands in parentheses: "(催办) 撤销" is a greyed 催办 before an active 撤销.
  const text = (list: typeof bar) => list.map(({ label, disabled }) => (disabled ? `(${label})` : label)).join(' ')
  return [text(bar), text(more)]
}
const pending: Partial<HandleQuery> = { urgeProcessVisible: true, urgeProcessDisabled: true, cancelVisible: true, revokeVisible: true }
const only = (permissions: OperationPerm) => ({ ...handler, operationPerm: permissions })

// In detail mode 催办 and 撤销 move from the menu to the bar, while 撤回 stays behind. `isCancel: false`
// wins over a true `cancelVisible`.
test.each<[string, Partial<HandleQuery>, FooterInputs, string, string]>([
  ['a new record', {}, form, '保存 提交', ''],
  ['a new record, to save only', {}, { isSave: true }, '保存', ''],
  ['a saved record', { businessId: 'b' }, { isSave: true }, '保存', ''],
  ['an unpublished flow', { hiddenSubmit: true }, form, '保存', ''],
  ['an unpublished flow of a saved record', { businessId: 'b', hiddenSubmit: true }, form, '保存', ''],
  ['a sent record without a submit', { businessId: 'b' }, { ...form, noSubmit: true }, '保存', ''],
  ['a new record, where only sent ones have no submit', {}, { ...form, noSubmit: true }, '保存 提交', ''],
  ['a handler', handler, form, '退回 拒绝 审核通过', '转交'],
  ['a handler of what goes back to nobody', { ...handler, returnNodeList: [] }, form, '拒绝 审核通过', '转交'],
  ['a handler who only looks', handler, { ...form, type: 'detail' }, '', ''],
  ['a new record to look at', {}, { ...form, type: 'detail' }, '', ''],
  ['the start', { ...handler, nodeId: 'root' }, form, '保存 提交', ''],
  ['a node without actions', only({}), form, '保存 提交', ''],
  ['a hidden action', only({ agree: { show: true, hidden: true }, refuse: shown }), form, '拒绝', ''],
  ['a report', handler, { ...form, reportBtnShow: true }, '退回 拒绝 审核通过', '转交 上报'],
  ['an urge alone', { urgeProcessVisible: true }, {}, '', ''],
  ['an urge among others', pending, {}, '', '(催办) 撤销 撤回'],
  ['the same to look at', pending, { type: 'detail' }, '(催办) 撤销', '撤回'],
  ['a form that forbids', { cancelVisible: true, revokeVisible: true }, { isCancel: false }, '', '撤回'],
  ['a flow from another record', {}, { cancelObj: { isCancel: true } }, '撤销', ''],
  ['a form that waits', {}, { ...form, saveDisabled: true }, '(保存) 提交', ''],
])('buttons for %s', (_name, state, inputs, bar, more) => expect(buttons(state, inputs)).toEqual([bar, more]))

test('a form narrows the actions by the table', () => {
  const table = newActionTable()
  // With 转交 alone left, the bar is empty: one permitted action rules out 保存 and 提交, even when it
  // sits in the menu.
  for (const row of table) row.show = row.label === '转交'
  expect(buttons(handler, form, table)).toEqual(['', '转交'])
  for (const row of table) row.show = false
  expect(buttons(handler, form, table)).toEqual(['保存 提交', ''])
  // A new table still shows four rows, so the changes above stayed in their own table.
  expect(newActionTable().filter(({ show }) => show)).toHaveLength(4)
})
