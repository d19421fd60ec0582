import * as api from '@/api'
import { area, newId, now, Refusal, type Body, type Call } from '../kit'
import { matchMaterials } from './materialRequests'

interface Turn {
  id: string
  query: string
  answer: string
  message_files: { belongs_to: string; url: string }[]
  created_at: number
}
interface Conversation {
  id: string
  owner: string
  name: string
  updated_at: number
  turns: Turn[]
}

const seconds = () => Math.floor(Date.now() / 1000)
const json = (data: object) => `\`\`\`json\n${JSON.stringify(data)}\n\`\`\``

const words: Record<string, string> = {
  请假: 'leave',
  外出: 'goOut',
  出差: 'businessTrip',
  报销: 'reimbursementBill',
  借支: 'loanBill',
  会议: 'conferenceRoomReserve',
  安全巡检: 'safetyManage',
}

/** A hazard on a photo, a request for material, forms by name, or talk. */
function answerTo({ taskContent = '', photoUrls = [] }: Body) {
  if (photoUrls.length) {
    const content = '二层楼梯口未设置防护栏杆，存在坠落风险。'
    return `### 隐患分析\n${content}\n\n**整改建议**：立即加装定型化护栏。\n### JSON数据\n${json({ type: 'everyday', content })}`
  }
  const [, position = '', quantity, model] = /^(.*?)(\d+)方(C\d+)混凝土/.exec(taskContent) ?? []
  if (quantity) {
    const data = { material_name: '普通混凝土', material_spec: model, quantity: Number(quantity), detailed_position: position }
    return `已整理好用料信息：\n\n| 材料 | 数量 |\n| --- | --- |\n| ${model}混凝土 | ${quantity}方 |\n\n${json({ type: 'materialUsedApply', data })}`
  }
  const named = Object.keys(words).filter((word) => taskContent.includes(word))
  if (named.length) return named.map((word) => words[word]).join(',')
  return '你好，我可以帮你**发起流程**、填单和识别隐患。\n\n```js\nconst 标高 = 3.6 // 米\nconsole.log(标高)\n```\n\n详见 https://example.com/help'
}

const turnOf = (query: string, answer: string, message_files: Turn['message_files'] = [], created_at = seconds()): Turn => ({
  id: newId(),
  query,
  answer,
  message_files,
  created_at,
})
const long: Conversation = {
  id: newId(),
  owner: '李建军',
  name: '混凝土养护要多久',
  updated_at: seconds() - 86_400,
  turns: Array.from({ length: 14 }, (_, index) => turnOf(`第${index + 1}个问题`, `第${index + 1}个回答`, [], seconds() - 86_400 - (14 - index) * 60)),
}
const conversations = [long]
function conversationOf(id: string) {
  const found = conversations.find((each) => each.id === id)
  if (!found) throw new Refusal('会话不存在')
  return found
}

function talk(body: Body, { user }: Call) {
  const { conversationId, taskContent, photoUrls = [] } = body
  const answer = answerTo(body)
  const conversation: Conversation = conversationId
    ? conversationOf(conversationId)
    : { id: newId(), owner: user.nickName, name: taskContent, updated_at: 0, turns: [] }
  if (!conversationId) conversations.unshift(conversation)
  const turn = turnOf(
    taskContent,
    answer,
    photoUrls.map((url: string) => ({ belongs_to: 'user', url })),
  )
  conversation.updated_at = turn.created_at
  conversation.turns.push(turn)
  const event = {
    event: 'workflow_finished',
    conversation_id: conversation.id,
    message_id: turn.id,
    created_at: turn.created_at,
    data: { outputs: { answer }, elapsed_time: 2.7 },
  }
  return `event: ping\n\ndata: ${JSON.stringify({ event: 'workflow_started' })}\n\ndata: ${JSON.stringify(event)}\n\n`
}

const column = (...entries: string[]) => entries.map((word, index) => ({ row: String(index + 1), word }))
const word = (text: string) => [{ word: text }]
/** What the assistant recognises on photos, by the kind of document. The photos themselves aren't looked at. */
const found: Record<string, Body> = {
  vat_invoice: {
    InvoiceType: '普通发票',
    InvoiceNum: '24332000000123456789',
    InvoiceDate: '2024年05月06日',
    PurchaserName: '示例建设集团',
    SellerName: '杭州五金商行',
    CommodityName: column('*五金*膨胀螺栓', '*五金*膨胀螺栓'),
    CommodityNum: column('20'),
    CommodityAmount: column('100.10', '-10.00'),
    CommodityTax: column('13.01', '-1.30'),
    TotalAmount: '90.10',
    AmountInFiguers: '101.81',
  },
  quota_invoice: { invoice_number: '00123', invoice_rate: '贰拾元整', invoice_rate_in_figure: '20.00' },
  train_ticket: {
    starting_station: '杭州东',
    destination_station: '北京南',
    train_num: 'G32',
    date: '2024年05月06日',
    time: '08:30',
    ticket_rates: '￥55.50元',
    name: '李建军',
  },
  taxi_receipt: { Date: '2024-05-06', PickupTime: '18:05', DropoffTime: '18:40', Location: '北京市', TotalFare: '￥46.00元' },
}
const recognise = (type: string) => {
  if (type === 'other_ticket') {
    const bills = ['vat_invoice', 'train_ticket'].map((kind) => ({ type: kind, result: found[kind] }))
    return { words_result: [bills[0], { type: 'shopping_receipt', result: { shop_name: word('便利店') } }, bills[1]] }
  }
  return found[type] ? { words_result: found[type] } : { error_msg: '未能匹配模板' }
}

interface Session {
  id: string
  userId: string
  sessionTitle: string
  createTime: string
  turns: { id: string; sessionId: string; sendMessage: string; replyMessage: string; sendTime: string; replyTime: string }[]
}
const sessions: Session[] = []

function readBill({ content, fileUrl, sessionId, type }: Body, { user }: Call) {
  const session: Session = sessions.find(({ id }) => id === sessionId) ?? {
    id: newId(),
    userId: user.userId,
    sessionTitle: content,
    createTime: now(),
    turns: [],
  }
  if (!sessionId) sessions.unshift(session)
  const reply = { sessionId: session.id, messageId: newId(), replyTime: now(), costTime: 1, type, jsonData: recognise(type) }
  const time = { sendTime: now(), replyTime: now() }
  session.turns.push({
    id: reply.messageId,
    sessionId: session.id,
    sendMessage: JSON.stringify({ content, fileUrl }),
    replyMessage: JSON.stringify(reply),
    ...time,
  })
  return reply
}

/** The platform's own answers come as text. */
const asText = (rows: unknown[], has_more = false) => JSON.stringify({ data: rows, has_more })
const take = <T>(rows: T[], wanted: (row: T) => boolean) => {
  const index = rows.findIndex(wanted)
  if (index >= 0) rows.splice(index, 1)
}

export default area({
  [api.dealVoice]: (body, call) => (body.apiType === '1' ? talk(body, call) : matchMaterials(body.taskContent)),
  [api.queryConversations]: ({ limit, lastId }, { user }) => {
    const own = conversations.filter(({ owner }) => owner === user.nickName)
    const start = own.findIndex(({ id }) => id === lastId) + 1
    return asText(
      own.slice(start, start + limit).map(({ turns: _, ...row }) => row),
      own.length > start + limit,
    )
  },
  [api.deleteConversations]: ({ conversationId }) => take(conversations, ({ id }) => id === conversationId),
  [api.queryConversationMessages]: ({ conversationId, firstId, limit }) => {
    const { turns } = conversationOf(conversationId)
    const end = firstId ? turns.findIndex(({ id }) => id === firstId) : turns.length
    return asText(turns.slice(Math.max(0, end - limit), end), end > limit)
  },
  [api.queryConversationVariables]: ({ conversationId }) => {
    const isForm = conversationOf(conversationId).turns.some(({ answer }) => answer.includes('materialUsedApply'))
    return asText([{ name: 'type', value: isForm ? 'materialUsedApply' : '' }])
  },
  [api.ocr_sendMessage]: readBill,
  [api.ocr_listByUserId]: ({ userId }) => sessions.filter((session) => session.userId === userId).map(({ turns: _, ...row }) => row),
  [api.ocr_listBySessionId]: ({ sessionId }) => sessions.find(({ id }) => id === sessionId)?.turns ?? [],
  [api.ocr_delBySessionId]: ({ sessionId }) => take(sessions, ({ id }) => id === sessionId),
})
