/*
 * Plays the assistant with fixed rules in place of a language model. `talk` gets its reply from
 * `answerTo`, keeps question and answer in `conversations` and sends the result as event text.
 * Pictures of documents take another path: `readBill` answers from the prepared samples in `found`
 * and keeps its turns in `sessions`. Both lists live in memory with the newest entry in front, are
 * changed in place, and start afresh with the process.
 */
import * as api from '@/api'
import { area, day, newId, now, Refusal, workday, type Body, type Call } from '../kit'
import { materials } from '../data/materials'
import { matchMaterials } from './materialRequests'

/**
 * One question with its answer. `created_at` counts whole seconds, not milliseconds.
 */
interface Turn {
  id: string
  query: string
  answer: string
  message_files: { belongs_to: string; url: string }[]
  created_at: number
}
/**
 * `owner` is a nickname, whereas a `Session` goes by user id. `turns` run from oldest to newest,
 * which the paging of messages relies on.
 */
interface Conversation {
  id: string
  owner: string
  name: string
  updated_at: number
  turns: Turn[]
}

const seconds = () => Math.floor(Date.now() / 1000)
/**
 * Puts the data as one line into a fenced block inside the answer's text, so one string carries
 * both the words for the reader and the data for the form.
 */
const json = (data: object) => `\`\`\`json\n${JSON.stringify(data)}\n\`\`\``

/**
 * The order of the keys, not of the sentence, sets the order of the forms in an answer: 我要报销和请假
 * gives `leave,reimbursementBill`.
 */
const words: Record<string, string> = {
  请假: 'leave',
  外出: 'goOut',
  出差: 'businessTrip',
  航班: 'businessTrip',
  加班: 'overtimeWork',
  补卡: 'replacementCard',
  报销: 'reimbursementBill',
  借支: 'loanBill',
  会议: 'conferenceRoomReserve',
  安全巡检: 'safetyManage',
}

/** What a site calls it, and what the material library does. */
const tradeNames: Record<string, string> = { 螺纹钢: '热轧带肋钢筋', 圆钢: '热轧光圆钢筋', 混凝土: '普通混凝土' }
/**
 * The place of a word is also its distance from today: 明天 is at 1, which goes to `day` as it is.
 */
const days = ['今天', '明天', '后天']

/** What a sentence asks for: "采购10吨18螺纹钢", "2号楼5方C30混凝土明天打柱子". */
function demandIn(sentence: string) {
  // The lazy start lets a number belong to the place. In "2号楼5方C30混凝土明天打柱子" the 2 isn't followed
  // by 吨 or 方, so the place grows to 2号楼, the quantity is 5, the size C30 and the rest 明天打柱子.
  // Without a match the defaults apply, and the empty name finds no material.
  const [, place = '', quantity, size = '', name = '', rest = ''] =
    /^(.*?)(\d+(?:\.\d+)?)\s*(?:吨|方)\s*(C?\d*)\s*(螺纹钢|圆钢|混凝土)(.*)$/.exec(sentence) ?? []
  // The size may stand in the specification or the model, bare or with Φ: 18 finds a 热轧带肋钢筋 with
  // Φ18, and C30 a 普通混凝土 with just that text.
  const found = materials.find(
    (each) => each.name === tradeNames[name] && [each.materialSpecification, each.materialModel].some((text) => text === size || text === `Φ${size}`),
  )
  if (!found) return undefined
  // Gives -1 when no day is named; the plan date then stays empty instead of becoming yesterday.
  const when = days.findIndex((word) => sentence.includes(word))
  // The position is what is left once verbs, days and commas are gone: 2号楼 and 明天打柱子 become 2号楼柱子,
  // while 采购10吨18螺纹钢 leaves nothing.
  return {
    material_name: found.name,
    material_spec: found.materialSpecification,
    material_model: found.materialModel,
    material_unit: found.materialUnit,
    quantity: Number(quantity),
    plan_procurementDate: when < 0 ? '' : day(when),
    detailed_position: `${place}${rest}`.replace(/采购|购买|今天|明天|后天|打|，/g, ''),
  }
}

/** A hazard on a photo, a request for material, forms by name, or talk. */
function answerTo({ taskContent = '', photoUrls = [] }: Body) {
  // Photos come first: with one attached, the text isn't looked at.
  if (photoUrls.length) {
    const content = '二层楼梯口未设置防护栏杆，存在坠落风险。'
    return `### 隐患分析\n${content}\n\n**整改建议**：立即加装定型化护栏。\n### JSON数据\n${json({ type: 'everyday', content })}`
  }
  // Tried before the form names, so a sentence with both a complete demand and a form's word is
  // answered with the material table.
  const data = demandIn(taskContent)
  if (data) {
    const { material_name, material_model, material_spec, material_unit, quantity, plan_procurementDate } = data
    const cells = [`${material_name} ${material_spec} ${material_model}`.trim(), `${quantity} ${material_unit}`, plan_procurementDate || '待定']
    return `已整理好用料信息：\n\n| 材料 | 数量 | 计划日期 |\n| --- | --- | --- |\n| ${cells.join(' | ')} |\n\n${json({ type: 'materialUsedApply', data })}`
  }
  // Here the answer is bare form codes joined by commas, with no words around them.
  const named = Object.keys(words).filter((word) => taskContent.includes(word))
  if (named.length) return named.map((word) => words[word]).join(',')
  return '你好，我可以帮你**发起流程**、填单和识别隐患。你可以这样说：\n\n- 我要请假\n- 采购10吨18螺纹钢\n- 2号楼5方C30混凝土明天打柱子'
}

/**
 * The default time is worked out anew at each call; the old talk passes its own times.
 */
const turnOf = (query: string, answer: string, message_files: Turn['message_files'] = [], created_at = seconds()): Turn => ({
  id: newId(),
  query,
  answer,
  message_files,
  created_at,
})
/** Longer than a screen, and than what is read at once. */
const talkOfYesterday = [
  ['混凝土养护要多久', '普通硅酸盐水泥拌制的混凝土不少于 7 天；抗渗混凝土、掺缓凝剂的混凝土不少于 14 天。'],
  ['后浇带呢', '不少于 14 天。'],
  ['什么时候开始浇水', '终凝后就开始，并一直保持表面湿润。'],
  ['冬天也能浇水吗', '当日最低温度低于 5 ℃ 时不应洒水，改为覆盖保温。'],
  ['多厚算大体积混凝土', '最小边长不小于 1 米。'],
  ['里表温差控制多少', '不宜大于 25 ℃。'],
  ['柱子怎么养护', '拆模后包裹塑料薄膜，或者涂刷养护剂。'],
  ['养护期间能上人吗', '强度达到 1.2 MPa 以后才能上人、堆料和支模。'],
  ['楼板底模什么时候能拆', '看同条件试块：跨度 2 米以内达到 50%，8 米以内达到 75%，8 米以上达到 100%。'],
  ['悬挑板呢', '不论跨度，都要达到 100%。'],
  ['侧模呢', '拆模时表面和棱角不受损伤就可以拆。'],
  ['标养试块放多久', '在 20±2 ℃、相对湿度 95% 以上养护 28 天。'],
  ['同条件试块什么时候送检', '日平均温度逐日累计到 600 ℃·d 时，且不少于 14 天。'],
  ['试块多少方做一组', '同一配合比每 100 立方米至少取样一次，每次至少留一组标养试块。'],
] as const
const yesterday = seconds() - 86_400
/**
 * Turns lie a minute apart and in order: of the 14, the first is 14 minutes before `yesterday` and
 * the last one minute before it.
 */
const long: Conversation = {
  id: newId(),
  owner: '李建军',
  name: talkOfYesterday[0][0],
  updated_at: yesterday,
  turns: talkOfYesterday.map(([question, answer], index) => turnOf(question, answer, [], yesterday - (talkOfYesterday.length - index) * 60)),
}
const conversations = [long]
/**
 * Refuses an unknown id, so callers can use the result without a check.
 */
function conversationOf(id: string) {
  const found = conversations.find((each) => each.id === id)
  if (!found) throw new Refusal('会话不存在')
  return found
}

function talk(body: Body, { user }: Call) {
  const { conversationId, taskContent, photoUrls = [] } = body
  const answer = answerTo(body)
  // A given id must exist; otherwise the refusal comes before anything is stored. Without one a
  // new conversation opens, named after its first question.
  const conversation: Conversation = conversationId
    ? conversationOf(conversationId)
    : { id: newId(), owner: user.nickName, name: taskContent, updated_at: 0, turns: [] }
  // Only a new conversation goes to the front. A continued one is already in the list and keeps
  // its place.
  if (!conversationId) conversations.unshift(conversation)
  const turn = turnOf(
    taskContent,
    answer,
    photoUrls.map((url: string) => ({ belongs_to: 'user', url })),
  )
  // Replaces the 0 that a new conversation starts with.
  conversation.updated_at = turn.created_at
  conversation.turns.push(turn)
  const event = {
    event: 'workflow_finished',
    conversation_id: conversation.id,
    message_id: turn.id,
    created_at: turn.created_at,
    data: { outputs: { answer }, elapsed_time: 2.7 },
  }
  // Blank lines part the blocks, as server-sent events require. The answer isn't streamed: it
  // comes whole in the last block, and the client learns the new conversation's id there.
  return `event: ping\n\ndata: ${JSON.stringify({ event: 'workflow_started' })}\n\ndata: ${JSON.stringify(event)}\n\n`
}

/** Bills are of a few days ago. */
const billDate = workday(-6)
/**
 * Turns `YYYY-MM-DD` into `YYYY年MM月DD日`, the way it's printed on invoices and train tickets.
 */
const billDay = billDate.replace(/(.*)-(.*)-(.*)/, '$1年$2月$3日')

/**
 * Rows count from '1' as text and tie the columns together. In the invoice below the quantity has
 * row 1 only, so the second line, the deduction, has none. Its sums agree: 100.10 - 10.00 = 90.10,
 * plus tax 13.01 - 1.30 = 11.71, makes 101.81. Change an entry and the totals must follow.
 */
const column = (...entries: string[]) => entries.map((word, index) => ({ row: String(index + 1), word }))
const word = (text: string) => [{ word: text }]
/** What the assistant recognises on photos, by the kind of document. The photos themselves aren't looked at. */
const found: Record<string, Body> = {
  vat_invoice: {
    InvoiceType: '普通发票',
    InvoiceNum: `${billDate.slice(2, 4)}332000000123456789`,
    InvoiceDate: billDay,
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
    destination_station: '义乌',
    train_num: 'G7333',
    date: billDay,
    time: '08:30',
    ticket_rates: '￥55.50元',
    name: '李建军',
  },
  taxi_receipt: { Date: billDate, PickupTime: '18:05', DropoffTime: '18:40', Location: '杭州市', TotalFare: '￥46.00元' },
}
const recognise = (type: string) => {
  // This type gives a list in which each entry names its own type; the others give a single object
  // under the same key. The receipt in the middle has a type that `found` doesn't know.
  if (type === 'other_ticket') {
    const bills = ['vat_invoice', 'train_ticket'].map((kind) => ({ type: kind, result: found[kind] }))
    return { words_result: [bills[0], { type: 'shopping_receipt', result: { shop_name: word('便利店') } }, bills[1]] }
  }
  // An unknown type isn't refused: the reply holds `error_msg` in place of `words_result` and is
  // stored like any other.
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
  // Without an id a session opens with the first message as its title.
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
  // Question and reply are stored as JSON text. The turn takes the reply's `messageId`, so the
  // history shows the same id as the live answer.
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
/**
 * Removes at most one row, in the list itself, as the handlers share it. The check matters:
 * `splice(-1, 1)` would drop the last row when nothing matches.
 */
const take = <T>(rows: T[], wanted: (row: T) => boolean) => {
  const index = rows.findIndex(wanted)
  if (index >= 0) rows.splice(index, 1)
}

export default area({
  [api.dealVoice]: (body, call) => (body.apiType === '1' ? talk(body, call) : matchMaterials(body.taskContent)),
  // `lastId` is the last row the caller has. Without it `findIndex` gives -1, so the start is 0.
  // With 25 conversations and a limit of 20, the first page has 20 and more to come; the second
  // starts at 20, has 5, and 25 > 40 ends it. `limit` must be a number, as it is added.
  [api.queryConversations]: ({ limit, lastId }, { user }) => {
    const own = conversations.filter(({ owner }) => owner === user.nickName)
    const start = own.findIndex(({ id }) => id === lastId) + 1
    return asText(
      own.slice(start, start + limit).map(({ turns: _, ...row }) => row),
      own.length > start + limit,
    )
  },
  [api.deleteConversations]: ({ conversationId }) => take(conversations, ({ id }) => id === conversationId),
  // Pages backwards: `firstId` is the oldest turn the caller has. Of 14 turns with a limit of 10,
  // the first call gives places 4 to 13 and says there are more. The next ends before place 4 and
  // gives 0 to 3; `Math.max` keeps the start from turning negative, which would count from the
  // end.
  [api.queryConversationMessages]: ({ conversationId, firstId, limit }) => {
    const { turns } = conversationOf(conversationId)
    const end = firstId ? turns.findIndex(({ id }) => id === firstId) : turns.length
    return asText(turns.slice(Math.max(0, end - limit), end), end > limit)
  },
  [api.queryConversationVariables]: ({ conversationId }) => {
    // Goes by the text of all answers, so one material demand marks the conversation for good,
    // whatever is said later.
    const isForm = conversationOf(conversationId).turns.some(({ answer }) => answer.includes('materialUsedApply'))
    return asText([{ name: 'type', value: isForm ? 'materialUsedApply' : '' }])
  },
  [api.ocr_sendMessage]: readBill,
  [api.ocr_listByUserId]: ({ userId }) => sessions.filter((session) => session.userId === userId).map(({ turns: _, ...row }) => row),
  // An unknown session gives an empty list, where an unknown conversation is refused.
  [api.ocr_listBySessionId]: ({ sessionId }) => sessions.find(({ id }) => id === sessionId)?.turns ?? [],
  [api.ocr_delBySessionId]: ({ sessionId }) => take(sessions, ({ id }) => id === sessionId),
})
