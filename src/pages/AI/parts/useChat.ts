import { ref } from 'vue'
import { api, assign, dayjs, get, loading, parseTime, post, store, toast, type FileRecord } from '@/app'
import { deleteJSON, finishedRun, getJSON } from '@/common/aiReply'
import { fileAddress } from '@/common/files'
import { RequestError } from '@/common/request'
import type { Recognition } from './bills'

declare module '@/platform/pages' {
  interface PageOperations {
    /** Goes on with an earlier conversation with the assistant. */
    getHistoryChat(id: string): unknown
    /** The conversation has been deleted. */
    forgetChat(id: string): unknown
  }
}

export interface Message {
  isMine: boolean
  /** Of the turn: question and answer share it. */
  id?: string
  text: string
  time: string
  /** Addresses of the photos that were sent. */
  images?: string[]
  /** How an answer stands that isn't there. */
  state?: 'waiting' | 'failed'
  /** What an answer holds for the app. */
  data?: unknown
  /** What has been read from a photographed bill. */
  bill?: Recognition
  /** That the answer took. */
  seconds?: number
}

/** What the user sends, in one of the modes. */
export interface Question {
  text: string
  photos: FileRecord[]
  isNewTopic?: boolean
  /** The kind of bill on the photo. */
  billKind?: string
}

type Answer = Pick<Message, 'id' | 'text' | 'time' | 'data' | 'bill' | 'seconds'> & { conversation?: string }

interface StoredMessage {
  id: string
  query: string
  answer: string
  message_files?: { belongs_to: string; url: string }[] | null
  created_at: number
}
interface StoredBill {
  id: string
  sendMessage: string
  replyMessage: string
  sendTime: string
  replyTime: string
}

const greeting = `👷 **你好，我是AI助手小澜**
在现场需要快速处理事务？我提供三种高效方式：
### 🔜 **【快速发起】** 
→ 点击「**快速发起**」按钮
→ 说出需求（如："我要请假"）
→ **即刻打开对应表单**
### 🧠 **【智能填单】**
→ 点击「**智能填单**」按钮
→ 描述需求（如："采购10吨18螺纹钢"）
→ **自动解析并填充表单**，您只需确认
### 👁 **【隐患识别】（NEW！）**
→ 点击「**隐患识别**」按钮
→ 上传现场图片
→ **自动识别风险，给出整改建议**
🛠 试试看，让现场管理更轻松！`

const clock = (time: number | string = Date.now()) => parseTime(time, '{h}:{i}') ?? ''
const momentOf = (time: number) => (dayjs.unix(time).isSame(dayjs(), 'day') ? clock(time) : parseTime(time, '{y}-{m}-{d} {h}:{i}')!)

/** What the assistant's platform answers comes as text within the answer. */
function readJson<T extends object>(text: string | null | undefined): Partial<T> {
  try {
    return (JSON.parse(text || '{}') as T | null) ?? {}
  } catch {
    return {}
  }
}

async function ask({ text: taskContent, photos, isNewTopic }: Question, conversationId: string | null): Promise<Answer> {
  const { token, applyId } = store.user
  const { data } = await post<string | undefined>(api.dealVoice, {
    taskContent,
    photoUrls: photos.map(fileAddress),
    isNewVoice: photos.length ? 2 : isNewTopic ? 1 : undefined,
    token: `Bearer ${token}`,
    applyId,
    conversationId,
    apiType: '1',
  })
  const run = finishedRun(data)
  if (!run?.data?.outputs) {
    toast('小澜没有回答，请重试')
    throw new RequestError('No answer in the reply')
  }
  const { answer } = run.data.outputs
  return {
    conversation: run.conversation_id,
    id: run.message_id,
    text: deleteJSON(answer),
    data: getJSON(answer),
    time: clock(run.created_at),
    seconds: Math.floor(run.data.elapsed_time ?? 0),
  }
}

async function recognise({ text: content, photos: [photo], billKind: type }: Question, sessionId: string | null): Promise<Answer> {
  type Reply = Recognition & { sessionId: string; messageId: string; replyTime: string; costTime: number }
  const { data } = await post<Reply>(api.ocr_sendMessage, { content, fileUrl: fileAddress(photo!), sessionId, type })
  return { conversation: data.sessionId, id: data.messageId, text: '', bill: data, time: clock(data.replyTime), seconds: data.costTime }
}

const storedTurn = ({ id, query, answer, message_files, created_at }: StoredMessage): Message[] => {
  const images = (message_files ?? []).filter(({ belongs_to }) => belongs_to === 'user').map(({ url }) => url)
  const time = momentOf(created_at)
  return [
    { isMine: true, id, text: query, images, time },
    { isMine: false, id, text: deleteJSON(answer), data: getJSON(answer), time },
  ]
}
const storedBill = ({ id, sendMessage, replyMessage, sendTime, replyTime }: StoredBill): Message[] => {
  const { content = '', fileUrl } = readJson<{ content: string; fileUrl: string }>(sendMessage)
  return [
    { isMine: true, id, text: content, images: fileUrl ? [fileUrl] : [], time: sendTime },
    { isMine: false, id, text: '', bill: readJson<Recognition>(replyMessage), time: replyTime },
  ]
}

/** A conversation with the assistant, about anything or about bills. The server keeps it. */
export function useChat() {
  const messages = ref<Message[]>([])
  /** Nothing while it is new. */
  const conversation = ref<string | null>(null)
  const isBusy = ref(false)
  /** The form that the conversation is about, as the assistant sees it. */
  const formType = ref<string>()
  /** Where the next older messages end; nothing when all are here. */
  let oldest: string | null = null
  /** Changes with each turn and conversation: answers to an earlier one come too late. */
  let latest = 0

  function begin() {
    latest++
    isBusy.value = false
    conversation.value = null
    oldest = null
    messages.value = [{ isMine: false, text: greeting, time: clock() }]
  }
  begin()

  async function loadVariables() {
    const conversationId = conversation.value
    const { data } = await post<string | undefined>(api.queryConversationVariables, { conversationId, limit: 100, apiType: '1' })
    if (conversationId !== conversation.value) return
    formType.value = readJson<{ data: { name: string; value: string }[] }>(data).data?.find(({ name }) => name === 'type')?.value
  }

  /** Sends a question. Says how it has ended; nothing when the user has gone on to another conversation. */
  async function send(question: Question): Promise<'answered' | 'failed' | undefined> {
    const turn = ++latest
    const time = clock()
    messages.value.push(
      { isMine: true, text: question.text, images: question.photos.map(fileAddress), time },
      { isMine: false, text: '', time, state: 'waiting' },
    )
    const [asked, reply] = messages.value.slice(-2)
    isBusy.value = true
    try {
      const { conversation: id, ...answer } = await (question.billKind ? recognise : ask)(question, conversation.value)
      if (turn !== latest) return undefined
      conversation.value = id ?? null
      asked!.id = answer.id
      assign(reply!, answer, { state: undefined })
      if (!question.billKind) void loadVariables()
      return 'answered'
    } catch (error) {
      if (!(error instanceof RequestError)) console.error(error)
      if (turn !== latest) return undefined
      reply!.state = 'failed'
      return 'failed'
    } finally {
      if (turn === latest) isBusy.value = false
    }
  }

  async function storedMessages(conversationId: string, firstId: string | null) {
    const { data } = await post<string | undefined>(api.queryConversationMessages, { conversationId, limit: 10, firstId, apiType: '1' })
    const { data: rows, has_more } = readJson<{ data: StoredMessage[]; has_more: boolean }>(data)
    // A refusal of the assistant's platform comes as text too.
    if (!rows) {
      toast('会话读取失败，请重试')
      throw new RequestError('No messages in the reply')
    }
    return { rows: rows.flatMap(storedTurn), next: has_more ? (rows[0]?.id ?? null) : null }
  }

  /** Goes on with an earlier conversation, or reads the present one again: the server may have an answer that was lost. */
  async function open(id: string, isAboutBills: boolean) {
    if (id === conversation.value && isBusy.value) return
    const { rows, next } = await loading(
      isAboutBills
        ? get<StoredBill[] | undefined>(api.ocr_listBySessionId, { sessionId: id }).then(({ data }) => ({ rows: (data ?? []).flatMap(storedBill), next: null }))
        : storedMessages(id, null),
    )
    latest++
    isBusy.value = false
    conversation.value = id
    oldest = next
    messages.value = rows
    if (!isAboutBills) void loadVariables()
  }

  /** Says whether any have come. */
  async function loadOlder() {
    if (isBusy.value || !oldest) return false
    const turn = ++latest
    isBusy.value = true
    try {
      const { rows, next } = await storedMessages(conversation.value!, oldest)
      if (turn !== latest) return false
      oldest = next
      messages.value = [...rows, ...messages.value]
      return true
    } finally {
      if (turn === latest) isBusy.value = false
    }
  }

  return { messages, conversation, isBusy, formType, begin, send, open, loadOlder }
}
