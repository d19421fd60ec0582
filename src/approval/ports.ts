import * as api from '@/api'
import { EventBus } from '@/common/eventBus'
import { fail, get, post, storing } from '@/common/request'
import { postShared } from '@/common/sharedAnswers'
import { formValidate, type Rules } from '@/common/validate'
import { endTyping } from '@/common/refusedEntry'
import { holdPage, openPage, pageBelow } from '@/platform/pages'
import { fetching, loading, toast, type ToastOptions } from '@/platform/ui'
import { store } from '@/store'
import { hintSub, type Confirmation } from '@/store/modal'
import { peopleIn } from './core/people'
import type { FlowDefinition, FlowReference, JobUserQuery, NodeUserChoice, OperatedFlowEntry, OperationPerm, OrgNode, Person } from './types'

/** A running process, as the engine names it. */
interface ProcessReference {
  processInstanceId?: string
  businessId?: string
  businessCode?: string
}

interface UrgeBody extends ProcessReference {
  nodeId?: string
  nodeName: string
  content: string
  urgeUserTasks: { userId?: string; taskId?: string }[]
}

/** Asks for a flow to be cancelled that came from another record. */
export interface CancelRequest {
  preBusinessId?: string
  preBusinessCode?: string
  businessCode?: string
  businessId?: string
}

/** What the server says of such a cancellation; "1" is yes. */
interface CancelRules {
  allowCancel?: string
  /** The cancellation needs an approval of its own. */
  allowApprove?: string
  /** The cancellation needs a reason. */
  allowCause?: string
}

/** The server's part. A call that fails has told the user. */
export interface FlowApi {
  definition(formCode: string, instanceId?: string): Promise<FlowDefinition>
  permissions(instanceId: string, nodeId: string): Promise<OperationPerm>
  choices(instanceId: string): Promise<NodeUserChoice[]>
  operated(flow: FlowReference): Promise<OperatedFlowEntry[]>
  /** The same steps, as older forms ask for them. */
  steps(flow: { businessId?: string; tableName?: string }): Promise<OperatedFlowEntry[]>
  holders(query: JobUserQuery): Promise<Person[]>
  everyone(): Promise<Person[]>
  departments(userIds: string[]): Promise<Person[]>
  cancel(process: ProcessReference): Promise<unknown>
  revoke(process: ProcessReference): Promise<unknown>
  urge(body: UrgeBody): Promise<unknown>
  /** Nothing, when the user doesn't wait for them. */
  cancelRules(request: CancelRequest): Promise<CancelRules | undefined>
  requestCancel(request: CancelRequest & { isProcess: '0'; reason?: string; status?: '1' }): Promise<unknown>
}

interface SignedInUser extends Partial<Person> {
  deptIds: string[]
}

/** All that the two controllers know of the world. */
export interface Ports {
  api: FlowApi
  user(): SignedInUser
  toast(text: string, options?: ToastOptions): void
  /** Tells the user why something doesn't go on, and ends it. */
  refuse(text: string, duration?: number): never
  /** What is still being typed becomes the record's. Fails when it holds no number, as the user has been told. */
  endTyping(): void
  /** Asks before something is sent; a withdrawal has a question of its own. */
  confirm(question?: string, content?: string): Promise<Confirmation | undefined>
  checkRules(record: object, rules: Rules): Promise<void>
  openCancelPage(query: Record<string, string | undefined>): void
  /** An urge has been sent: panels show the new steps. */
  tellUrged(): void
  onUrged(listener: () => void): () => void
}

const one = async <T extends object>(answer: Promise<{ data?: T }>) => (await answer).data ?? ({} as T)
const list = async <T>(answer: Promise<{ data?: T[] }>) => (await answer).data ?? []

/** The user stays until it is known. When no answer comes he is asked to look into the list below, which is read again for that. */
const withdrawing = (word: '撤销' | '撤回', request: Promise<unknown>) =>
  holdPage(storing(request, { word, unanswered: () => pageBelow()?.operations.getList?.(1) }))

const flowApi: FlowApi = {
  definition: (formCode, instanceId) => one(get<FlowDefinition>(api.flowDetail, { formCode, instanceId: instanceId || undefined })),
  permissions: async (instanceId, nodeId) => (await one(get<{ operationPerm?: OperationPerm }>(api.flowProgress, { instanceId, nodeId }))).operationPerm ?? {},
  choices: (instanceId) => list(get<NodeUserChoice[]>(api.getAllUserTaskVariable, { instanceId })),
  operated: ({ formCode, businessId }) => list(get<OperatedFlowEntry[]>(api.listOperateFlow, { formCode, businessId })),
  steps: ({ businessId, tableName }) => list(get<OperatedFlowEntry[]>(api.listByBusinessIdAndTableName, { businessId, tableName })),
  holders: (query) => list(post<Person[]>(api.orgUserList, query)),
  everyone: async () => peopleIn(await list(postShared<OrgNode[]>(api.orgTree2, { type: 'user' }))),
  departments: (userIds) => list(post<Person[]>(api.listUserDeptInfo, userIds)),
  cancel: (process) => withdrawing('撤销', post(api.process_task_cancel, process)),
  revoke: (process) => withdrawing('撤回', post(api.process_task_revoke, process)),
  urge: (body) => loading(storing(post(api.processUrgeProcess, body)), '提交中...'),
  cancelRules: ({ preBusinessCode, businessCode }) => fetching(() => one(get<CancelRules>(api.pre_businessInfo_detail, { preBusinessCode, businessCode }))),
  requestCancel: (request) => loading(withdrawing('撤销', post(api.cancel_addOrUpdate, request)), '提交中...'),
}

export const appPorts: Ports = {
  api: flowApi,
  user() {
    const { userId, nickName, userInfo: { deptId, deptName, deptIdList } = {} } = store.user
    return { userId, nickName, deptId, deptName, deptIds: deptIdList ?? [] }
  },
  toast,
  refuse: (text, duration) => fail(text, duration),
  endTyping,
  confirm: (title, content) => hintSub(title ? { title, content } : undefined),
  checkRules: formValidate,
  openCancelPage: (query) => openPage('/components/toDo/cancelModel/CancelDialog', query),
  tellUrged: () => EventBus.emit('handleOpinionUrge'),
  onUrged: (listener) => EventBus.on('handleOpinionUrge', listener),
}
