import type { ActionRow, FlowNodeRow, FlowRecord, HandleQuery, HandlerParams, Person, ProcessBody, StartParams, UserEntry } from '../types'
import { agrees } from './actions'
import { distinct, fieldOf, listOf, titleOf } from './values'

/** State that the server gets in the parameters, or has no use for. */
const leftOut = new Set([
  'businessId',
  'flowData',
  'formCode',
  'formItemData',
  'instanceId',
  'nodeId',
  'processTabName',
  'returnNodeList',
  'showFlowList',
  'cancelVisible',
  'revokeVisible',
  'targetNodeName',
])

/** What a record is sent with to start its process or to take a step; or a text that says what it lacks. */
export function buildParams(state: HandleQuery, record: FlowRecord, deptId: string | undefined, table: readonly ActionRow[]): ProcessBody | string {
  const people = nodePeople(state, record)
  if (people.missing.length) return people.missing.map((title) => `${title}不能为空`).join('、')
  const params: StartParams = {
    deptId,
    formData: { ...formValues(state, record), ...people.formData },
    processUsers: people.processUsers,
    otherNodeUsers: people.otherNodeUsers,
    ...(state.targetListUserId?.length && { targetListUserId: state.targetListUserId }),
  }
  if (!state.instanceId) return { processStartParams: params }

  const rest = Object.fromEntries(Object.entries(state).filter(([field]) => !leftOut.has(field)))
  return { ...rest, processHandlerParams: { ...params, instanceId: state.instanceId, ...step(state, table) } }
}

/** What the handler does. */
function step(state: HandleQuery, table: readonly ActionRow[]): Omit<HandlerParams, keyof StartParams> {
  const { auditStatus, userId, targetNode, opinion, files = [] } = state
  return {
    action: table.find(({ value }) => value === auditStatus)?.prop,
    targetUser: auditStatus === '2' || auditStatus === '5' ? userId : undefined,
    targetNode: targetNode || undefined,
    comment: {
      text: opinion,
      // Read when the body is sent: until then the files may be on their way.
      get attachments() {
        return files.map(({ fileId, fileOriginalName, fileType, fileUrl }) => ({
          id: fileId,
          name: fileOriginalName,
          isImage: /^(jpe?g|png)$/i.test(fileType ?? ''),
          url: fileUrl,
        }))
      },
    },
    flowFileList: files,
  }
}

/** The record's values by form item. Where a condition was met, it is the texts that met it. */
function formValues({ flowData, formItemData }: HandleQuery, record: FlowRecord) {
  const values: Record<string, unknown> = {}
  for (const item of flowData?.formItems ?? []) {
    const value = record[fieldOf(item)]
    if (item.keyType?.includes('formUser') || (!value && value !== 0)) continue
    values[item.id] = formItemData[item.id]?.join() || value
  }
  return values
}

/** The people of the nodes that the user or the form names. */
function nodePeople(state: HandleQuery, record: FlowRecord) {
  const formItems = state.flowData?.formItems ?? []
  const processUsers: Record<string, UserEntry[]> = {}
  const otherNodeUsers: Record<string, string[]> = {}
  const formData: Record<string, UserEntry[]> = {}
  const missing: string[] = []

  // Who refuses, returns or passes on needn't say who would come next.
  const goesOn = agrees(state.auditStatus) || state.auditStatus === '6'
  const submitNodeId = state.nodeId || state.tableData.find(({ formCode }) => formCode === state.formCode)?.id
  /** A node without people has an empty entry. */
  const entry = ({ title }: FlowNodeRow, person?: Partial<Person>): UserEntry => ({
    id: person?.userId ?? '',
    name: person?.nickName ?? '',
    avatar: person?.avatar ?? '',
    type: 'user',
    deptId: person?.deptId ?? '',
    deptName: person?.deptName ?? '',
    submitNodeId,
    nodeName: title,
  })

  for (const row of state.tableData.filter(({ isSelect }) => isSelect)) {
    const { assignedType = '', formUser, nobody } = row.data ?? {}
    if (assignedType === 'FORM_USER') {
      const item = formItems.find(({ id }) => id === formUser)
      const ids = distinct(listOf(record[fieldOf(item)]))
      const mayBeEmpty = !formUser || (nobody?.nobodyFlag && row.nodeType !== 'TASK')
      if (!ids.length && !mayBeEmpty) {
        if (goesOn) missing.push(titleOf(formUser, formItems))
        continue
      }
      const users = ids.length ? ids.map((userId) => ({ ...entry(row, { userId }), isCheck: '1' as const })) : [entry(row)]
      processUsers[row.id] = users
      if (item?.keyType?.includes('formUser')) formData[item.id] = users
    } else if (['ASSIGN_LEADER', 'SELF_SELECT', 'OTHER_SELECT'].includes(assignedType)) {
      processUsers[row.id] = row.users.length ? row.users.map((person) => entry(row, person)) : [entry(row)]
      if (assignedType === 'OTHER_SELECT') otherNodeUsers[row.id] = row.users.map(({ userId }) => userId)
    }
  }
  return { processUsers, otherNodeUsers, formData, missing }
}
