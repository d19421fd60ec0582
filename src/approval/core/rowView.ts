import type { AuditStatus, FlowFormItem, FlowNodeRow, FlowRecord, NodeProps } from '../types'
import { agrees } from './actions'
import { fieldOf, listOf, titleOf } from './values'

export interface RowContext {
  /** The panel only shows. */
  detail: boolean
  /** Nobody learns who the initiator is. */
  anonymous: boolean
  auditStatus?: AuditStatus
  formItems?: readonly FlowFormItem[]
  record?: FlowRecord
}

/** What the panel draws for a node. */
export interface RowView {
  id: string
  title: string
  /** Somebody must be named. */
  required: boolean
  /** What happens when the node has nobody. */
  tip: string
  text: string
  /** The text says what is missing. */
  warning: boolean
  /** A tap chooses people. */
  choosable: boolean
}

export function rowView(row: FlowNodeRow, context: RowContext): RowView {
  const { id, title, isSelect, data: { assignedType, nobody } = {} } = row
  const inForm = peopleInForm(row, context)
  // Of a record that came back, the form may name somebody else by now.
  const isReplaced = assignedType === 'FORM_USER' && isSelect && !context.detail && !isSame(inForm, listOf(row.userId))
  const nickName = isReplaced ? '' : row.nickName
  const required = isRequired(row, context)
  const hint = nickName || context.detail ? '' : elsewhere(row, context.formItems)
  const choosable = isSelect && !context.detail && assignedType !== 'FORM_USER'
  const isHidden = context.anonymous && (row.nodeType === 'ROOT' || assignedType === 'SELF')
  return {
    id,
    title,
    required,
    tip: nobody?.nobodyFlag && !context.detail && !['CC', 'TASK'].includes(row.nodeType) ? nobodyTip(nobody) : '',
    text: hint || (isHidden ? '***' : nickName || (choosable ? row.placeholder || '请选择' : '/')),
    warning: (Boolean(hint) && !inForm.length) || (choosable && required && !nickName),
    choosable,
  }
}

/** A task needs somebody to do it, whatever the node says. Who refuses or returns a record needn't name the people that follow. */
const isRequired = ({ isSelect, nodeType, data }: FlowNodeRow, { detail, auditStatus }: RowContext) =>
  isSelect && !detail && data?.assignedType !== 'FORM_USER' && (!data?.nobody?.nobodyFlag || nodeType === 'TASK') && agrees(auditStatus)

/** Where people are named that the panel doesn't ask for. */
function elsewhere({ isSelect, data = {} }: FlowNodeRow, formItems: readonly FlowFormItem[] = []) {
  const { assignedType, assignedNodeName, formUser } = data
  if (assignedType === 'OTHER_SELECT' && !isSelect) return `由${assignedNodeName ? `（${assignedNodeName}）` : '其他'}节点指定`
  if (assignedType === 'FORM_USER' && isSelect) return `表单（${titleOf(formUser, formItems)}）内的人员`
  return ''
}

const isSame = (some: string[], others: string[]) => some.every((id) => others.includes(id)) && others.every((id) => some.includes(id))

/** Whom the form's field for a node's people names. */
function peopleInForm({ data }: FlowNodeRow, { formItems = [], record = {} }: RowContext) {
  const item = formItems.find(({ id }) => id === data?.formUser)
  return listOf(record[fieldOf(item)])
}

const nobodyTexts = { TO_PASS: '自动通过', TO_REFUSE: '自动驳回', TO_ADMIN: '转交审批管理员', TO_USER: '转交到指定人员' }

function nobodyTip({ handler, assignedUser }: NonNullable<NodeProps['nobody']>) {
  const user = handler === 'TO_USER' && assignedUser?.[0]?.name
  const text = user ? `转交到${user}` : handler && nobodyTexts[handler]
  return text ? `(为空时将${text})` : ''
}
