import type { Rules } from '@/common/validate'
import type { FileRecord } from '@/store'

// The flow engine's records

export interface FlowDefinition {
  formId?: string
  /** Missing while the flow isn't published. */
  processDefId?: string
  formItems?: FlowFormItem[]
  process?: FlowNode
}

/** A form field that the flow knows. */
export interface FlowFormItem {
  id: string
  /** The record's field. */
  name?: string
  title?: string
  /** "condition" when branches ask for it, "formUser" when it names people; several with commas. */
  keyType?: string
}

export type NodeType =
  'ROOT' | 'APPROVAL' | 'TASK' | 'CC' | 'DELAY' | 'TRIGGER' | 'EMPTY' | 'CONDITIONS' | 'INCLUSIVES' | 'CONCURRENTS' | 'CONDITION' | 'INCLUSIVE' | 'CONCURRENT'

export interface FlowNode {
  id: string
  type: NodeType
  name: string
  props?: NodeProps
  /** The one node that follows, after a fork the one behind it. */
  children?: FlowNode
  /** The ways of a fork. */
  branchs?: FlowNode[]
}

/** How a node's people are found. */
export type AssignedType =
  'ASSIGN_USER' | 'ASSIGN_LEADER' | 'SELF' | 'SELF_SELECT' | 'OTHER_SELECT' | 'LEADER_TOP' | 'LEADER' | 'ROLE' | 'FORM_USER' | 'FORM_DEPT' | 'REFUSE'

export interface NodeProps {
  assignedType?: AssignedType
  assignedUser?: AssignedUser[]
  assignedDept?: Position[]
  /** "0": each position has its own type, otherwise the type of them all. */
  assignedDeptType?: string
  /** The people that another node names are holders of `assignedDept`. */
  isAssignedDeptType?: boolean
  selfSelect?: { multiple?: boolean }
  otherSelect?: { multiple?: boolean }
  /** Nodes whose handler names the people of this one. */
  assignedNode?: string[]
  assignedNodeName?: string
  leader?: { level?: number }
  role?: { name: string }[]
  /** Form item that holds the people. */
  formUser?: string
  /** "AND" when all of its people must agree. */
  mode?: string
  nobody?: { nobodyFlag?: boolean; handler?: 'TO_PASS' | 'TO_REFUSE' | 'TO_ADMIN' | 'TO_USER'; assignedUser?: AssignedUser[] }
  shouldAdd?: boolean
  /** When a branch is taken; without groups it is for the rest. */
  groups?: ConditionGroup[]
  groupsType?: 'AND' | 'OR'
}

interface AssignedUser {
  id: string
  name: string
  avatar?: string
  type?: string
  deptId?: string
  deptName?: string
}

interface Position {
  /** Several with commas. */
  id?: string
  jobCode?: string
  typeId?: string
}

export interface ConditionGroup {
  groupType?: 'AND' | 'OR'
  conditions: Condition[]
}

export interface Condition {
  /** The form item that is tested. */
  id: string
  valueType: 'String' | 'Number' | 'User' | 'Date' | 'Dept' | 'Array' | 'Object' | 'DateRange'
  compare?: string
  /** Operands: a list, or a text with commas. */
  value?: unknown
  /** "1": the operand is the value of another form item. */
  valueSource?: string
}

export type ActionKey = 'agree' | 'refuse' | 'transfer' | 'afterAdd' | 'recall' | 'cancel' | 'revoke'

/** What a node lets its handler do. */
export type OperationPerm = Partial<Record<ActionKey, { show?: boolean; hidden?: boolean; alisa?: string }>>

/** Whom earlier submissions named: one node in each record. */
export type NodeUserChoice = Record<string, ChosenUser[]>

interface ChosenUser {
  id: string
  name?: string
  deptId?: string
  deptName?: string
  /** Where the choice was made. */
  submitNodeId?: string
}

/** A step that was taken, or that waits. */
export interface OperatedFlowEntry {
  flowId?: string
  /** The flow code. */
  tableName?: string
  /** The node; "root" is the start. */
  taskKey?: string
  taskNodeName?: string
  currentTaskId?: string
  handleById?: string
  handleBy?: string
  deptName?: string
  handleTime?: string
  handleResult?: string
  opinion?: string
  /** The engine took the step by itself. */
  isAuto?: boolean
  /** "1" while the step waits. */
  nextMark?: string | number
  fileInfoList?: FileRecord[]
  urgeProcesses?: UrgeRecord[]
}

export interface UrgeRecord {
  id: string
  createBy: string
  createTime: string
  content?: string
}

/** Positions whose holders are asked for, in the project or the department that is named. */
export interface JobUserQuery {
  jobCodeMapList: { jobIdList: string[]; jobCodes: string; typeId?: string }[]
  engineeringId?: unknown
  [deptField: string]: unknown
}

export interface Person {
  userId: string
  nickName: string
  avatar?: string
  type?: string
  /** Several with commas, like the names. */
  deptId?: string
  deptName?: string
}

export interface OrgNode {
  userSimpleInfoVoList?: Person[]
  childrenList?: OrgNode[]
  sysJobList?: OrgNode[]
}

// The form's record

export interface FlowReference {
  formCode: string
  businessId: string
}

/** A business record under approval. The flow's conditions read its other fields. */
export interface FlowRecord {
  processInstanceId?: string
  /** The user's task on the running process. */
  processParam?: {
    nodeId?: string
    taskId?: string
    cancelVisible?: boolean
    revokeVisible?: boolean
    urgeProcessVisible?: boolean
    urgeProcessDisabled?: boolean
    refuseVisible?: boolean
  }
  /** The record's processes, those of other flows as well. */
  processMessagesList?: (FlowReference & { instanceId?: string; flowStatus?: string; version?: string })[]
  [field: string]: unknown
}

// The approval state

/** A node on the way that the record will take, with its people. */
export interface FlowNodeRow {
  id: string
  title: string
  /** What its people are: 发起人, 审批人, 办理人 or 抄送人. */
  name: string
  nodeType: NodeType
  data?: NodeProps
  mode?: string
  multiple?: boolean
  /** The user names the people. */
  isSelect: boolean
  users: Person[]
  // The same people, joined by commas.
  userId?: string
  nickName?: string
  deptId?: string
  deptName?: string
  type?: string
  desc?: string
  /** Why nobody can be chosen. */
  placeholder?: string
  formCode?: string
  /** The innermost fork around the node. */
  branchType?: NodeType
  branchId?: string
}

/** "" no action, 1 agree, -1 refuse, 2 transfer, 5 add signer, 0 return, 3 cancel, 4 revoke, 6 report. */
export type AuditStatus = '' | '1' | '-1' | '2' | '5' | '0' | '3' | '4' | '6'

/**
 * The state that a form shares with its panel and its footer. Some forms send it whole,
 * so the server knows these names.
 */
export interface HandleQuery {
  tableData: FlowNodeRow[]
  showFlowList: OperatedFlowEntry[]
  returnNodeList: FlowNodeRow[]
  /** Texts of the record that met a condition, by form item. */
  formItemData: Record<string, string[]>
  loading: boolean

  // From the panel
  formCode?: string
  businessId?: string
  instanceId?: string
  nodeId?: string
  taskId?: string
  processTabName?: string
  flowData?: FlowDefinition
  operationPerm?: OperationPerm
  /** There is no flow that a submit could start. */
  hiddenSubmit?: boolean
  cancelVisible?: boolean
  revokeVisible?: boolean
  urgeProcessVisible?: boolean
  urgeProcessDisabled?: boolean

  // From the footer: the chosen action
  auditStatus?: AuditStatus
  auditResult?: string
  opinion?: string
  files?: FileRecord[]
  /** To whom the task is transferred. */
  userId?: string
  userName?: string
  /** Where it is returned to. */
  targetNode?: string
  targetNodeName?: string
  targetListUserId?: string[]
  targetListUserNames?: string
}

// What a form tells its panel and its footer

export interface ModeInputs {
  /** The form's mode, "add" unless told otherwise. */
  type?: string
  /** The modes that only show. */
  detailTypeList?: string[]
}

/** Whom to show as the initiator of a flow that hasn't started: ids, or the field that holds them. */
export type InitiatorOverrides = Record<string, { id?: string | string[]; prop?: string }>

export interface PanelInputs extends ModeInputs {
  query?: FlowRecord
  businessId?: string
  formCode?: string
  /** Flows whose steps are shown together. */
  flowListParams?: FlowReference[]
  /** Steps that the record has with it. */
  flowList?: OperatedFlowEntry[]
  processTabName?: string
  /** Kinds of nodes that nothing is returned to. */
  recallNodesIgnore?: NodeType[]
  /** Where something may be returned to, such as "[root,node_5)"; "all" is the first or the last node. */
  recallNodesIdRange?: string[]
  // Fields of the record
  engineeringProp?: string
  deptProp?: string
  createByIdProp?: string
  /** The department is asked for under the name of its field. */
  useDeptProp?: boolean
  /** Nobody learns who the initiator is. */
  rootAnonymity?: boolean
  noInstanceIdCreateByIdShow?: InitiatorOverrides
}

type Replaceable = 'formCode' | 'businessId' | 'flowListParams' | 'recallNodesIgnore' | 'recallNodesIdRange' | 'noInstanceIdCreateByIdShow'

export interface GetFlowParams extends Pick<PanelInputs, Replaceable> {
  instanceId?: string
  nodeId?: string
  /** Goes into the approval state. */
  handleQuery?: Record<string, unknown>
  /** Load again, even when nothing has changed. */
  isRefresh?: boolean
}

export interface FooterInputs extends ModeInputs {
  query?: FlowRecord
  isSave?: boolean
  isSubmit?: boolean
  /** No submit once the record has been sent. */
  noSubmit?: boolean
  savePlaceholder?: string
  submitPlaceholder?: string
  saveDisabled?: boolean
  saveDisabledTips?: string
  /** Offers 上报. */
  reportBtnShow?: boolean
  /** Offers the steps also when there are none. */
  isShowFlow?: boolean
  /** What must be right before an approval; the first that is given counts. */
  formDom?: {
    validate(): Promise<unknown>
    /** Brings into sight whom the panel still asks for. */
    showAskedPeople?(): unknown
  }
  rules?: Rules
  checkFormRules?: RequiredValues
  /** The form is busy. */
  loading?: boolean
  loadingText?: string
  /** The record is stored, and its page about to leave: until then nothing more can be done with it. */
  sent?: boolean
  /** A submit goes to the form alone. */
  submitNoRulesFlow?: boolean
  // In place of what the approval state says.
  isUrge?: boolean
  isUrgeDisabled?: boolean
  isRevoke?: boolean
  isCancel?: boolean
  /** The action needs attachments; "agree": only agreeing does. */
  isFiles?: boolean | 'agree'
  /** The comment that is proposed to whoever agrees, in place of the action's name. */
  opinion?: string
  /** Of the actions that the node permits, those that the form offers in place of the usual ones. */
  actions?: readonly ActionKey[]
  /** The flow came from another record: cancelling it is asked for there. */
  cancelObj?: { isCancel?: boolean; preBusinessCode?: string; preBusinessId?: string; method?: string }
}

/** Fields that need a value, with their labels: of a record, and of each row of a list. */
export interface RequiredValues {
  objectRules?: Record<string, string>
  objectQuery?: object
  arrayRules?: Record<string, string>
  arrayQuery?: object[]
  /** Stands before the number of the row. */
  arrayTip?: string
}

/** A row of the footer's action table. Forms change `show`. */
export interface ActionRow {
  label: string
  value: AuditStatus
  prop: ActionKey
  show: boolean
}

// What goes to the server

export interface UserEntry {
  id: string
  name: string
  avatar: string
  type: 'user'
  deptId: string
  deptName: string
  submitNodeId?: string
  nodeName: string
  /** The person comes from a field of the form. */
  isCheck?: '1'
}

export interface StartParams {
  deptId?: string
  formData: Record<string, unknown>
  processUsers: Record<string, UserEntry[]>
  otherNodeUsers: Record<string, string[]>
  instanceId?: string
  targetListUserId?: string[]
}

export interface HandlerParams extends StartParams {
  action?: ActionKey
  targetUser?: string
  targetNode?: string
  comment: { text?: string; attachments: { id: string; name?: string; isImage: boolean; url: string }[] }
  flowFileList: FileRecord[]
}

/** What a form sends as its record's `processParam`: it starts a process, or goes on with one. */
export type ProcessBody = { processStartParams: StartParams } | (Record<string, unknown> & { processHandlerParams: HandlerParams })
