import type { ActionKey, ActionRow, AuditStatus, FooterInputs, HandleQuery } from '../types'
import { isDetail } from './values'

const action = (label: string, value: AuditStatus, prop: ActionKey, show = true): ActionRow => ({ label, value, prop, show })

/** What a footer can offer. Each has a table of its own, since forms change `show`. */
export const newActionTable = () => [
  action('同意', '1', 'agree'),
  action('拒绝', '-1', 'refuse'),
  action('转交', '2', 'transfer'),
  action('加签', '5', 'afterAdd', false),
  action('退回', '0', 'recall'),
  action('撤销', '3', 'cancel', false),
  action('撤回', '4', 'revoke', false),
  action('上报', '6', 'agree', false),
]

/** Whoever agrees answers for the record. So does a plain submit, which a node without actions of its own has. */
export const agrees = (action?: string) => !action || action === '1'

/** The state before an action is chosen. */
export const noAction = (): Partial<HandleQuery> => ({
  auditStatus: '',
  auditResult: '',
  userId: undefined,
  userName: undefined,
  targetNode: undefined,
  targetNodeName: undefined,
  targetListUserId: [],
  targetListUserNames: '',
})

export type ButtonKey = ActionKey | 'report' | 'urge' | 'save' | 'submit'

export const rowFor = (table: readonly ActionRow[], key: ButtonKey) => table.find(({ prop, value }) => (key === 'report' ? value === '6' : prop === key))!

export interface FooterButton {
  key: ButtonKey
  label: string
  /** Greyed; 保存 still answers a tap, with the reason. */
  disabled: boolean
}

export interface FooterView {
  /** The record has been sent before: what leads to its steps stands at the left. */
  left: boolean
  /** 处理记录. */
  records: boolean
  /** Buttons behind 更多, which is there when this has any. */
  more: FooterButton[]
  bar: FooterButton[]
  /** Text over the busy bar. */
  busy: string
}

/** Which buttons a footer shows, in their order. */
export function footerView(state: HandleQuery, inputs: FooterInputs, table: readonly ActionRow[]): FooterView {
  const detail = isDetail(inputs)
  const left = state.showFlowList.length > 0 || Boolean(state.businessId)

  const isPermitted = ({ prop, show }: ActionRow) => {
    const permission = state.operationPerm?.[prop]
    return Boolean((inputs.actions?.includes(prop) ?? show) && permission?.show && !permission.hidden && state.nodeId !== 'root')
  }
  const labelOf = (key: ActionKey) => state.operationPerm?.[key]?.alisa || rowFor(table, key).label
  const nodeAction = (key: ActionKey) => button(key, labelOf(key), !detail && isPermitted(rowFor(table, key)))
  const urge = (shown?: boolean) => button('urge', '催办', told(inputs.isUrge, shown), told(inputs.isUrgeDisabled, state.urgeProcessDisabled))
  const cancel = (shown?: boolean) => button('cancel', labelOf('cancel'), told(inputs.isCancel, shown))

  const more = [
    nodeAction('transfer'),
    nodeAction('afterAdd'),
    urge(!detail && state.urgeProcessVisible),
    cancel(!detail && state.cancelVisible),
    button('revoke', labelOf('revoke'), told(inputs.isRevoke, state.revokeVisible)),
    button('report', '上报', !detail && inputs.reportBtnShow),
  ].flat()
  // A node with actions of its own has no plain submit.
  const isPlain = !detail && !table.some(isPermitted)
  const canSubmit = isPlain && inputs.isSubmit && !state.hiddenSubmit
  const bar = [
    // Some records never go back to their initiator: whoever comes first after him would choose from an empty list.
    state.returnNodeList.length ? nodeAction('recall') : [],
    nodeAction('refuse'),
    nodeAction('agree'),
    urge(detail && state.urgeProcessVisible),
    cancel((detail && state.cancelVisible) || inputs.cancelObj?.isCancel),
    // 保存 is offered also where no flow can be started: what was typed must not be lost.
    button('save', inputs.savePlaceholder || '保存', isPlain && inputs.isSave, inputs.saveDisabled),
    button('submit', inputs.submitPlaceholder || '提交', canSubmit && !(left && inputs.noSubmit)),
  ].flat()

  return {
    left,
    records: left && (inputs.isShowFlow !== false || state.showFlowList.length > 0),
    // 催办 and 上报 come with the others, but are no reason for a menu.
    more: more.some(({ key }) => key !== 'urge' && key !== 'report') ? more : [],
    bar,
    busy: inputs.sent ? '' : inputs.loading ? inputs.loadingText || '正在提交，请耐心等待...' : state.loading ? '加载中 ...' : '',
  }
}

const button = (key: ButtonKey, label: string, shown: unknown, disabled?: unknown): FooterButton[] =>
  shown ? [{ key, label, disabled: Boolean(disabled) }] : []

/** What the form says, or else what the state does. */
const told = (given?: boolean, own?: boolean) => Boolean(given ?? own)
