import { cal } from '@/common/cal'
import type { DictItem } from '@/common/dictionaries'
import { numAdd } from '@/common/numbers'
import { dayjs } from '@/common/time'
import { extractNumber } from '@/components/KInput/numberEntry'
import { layouts, type Section } from './billLayouts'

type Fields = Record<string, unknown>
interface Entry {
  word?: unknown
  row?: number | string
}

/** What the server has read from a photo. */
export interface Recognition {
  /** The kind that was asked for. */
  type?: string
  jsonData?: {
    /** One bill of that kind, or those on the photo, each with its own. */
    words_result?: Fields | { type: string; result: Fields }[] | null
    /** The photo shows no such bill. */
    error_msg?: string
  }
}

interface Bill {
  type: string
  fields: Fields
}

function billsOf({ type = '', jsonData }: Recognition): Bill[] {
  const found = jsonData?.words_result
  if (jsonData?.error_msg || !found) return []
  return Array.isArray(found) ? found.map(({ type, result }) => ({ type, fields: result ?? {} })) : [{ type, fields: found as Fields }]
}

const textOf = (value: unknown): string => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
const listOf = (value: unknown) => (Array.isArray(value) ? (value as Entry[]) : [])

type Facts = Record<string, string>

/** What a bill says in a section, by label. Goods and trips say it several times. */
function factsOf({ fields }: Bill, section: Section): Facts[] {
  const read = (found: (prop: string) => unknown): Facts =>
    Object.fromEntries(Object.entries(section.fields).map(([label, prop]) => [label, textOf(found(prop))]))
  if (section.isTable) {
    const rows = new Set(Object.values(section.fields).flatMap((prop) => listOf(fields[prop]).map(({ row }) => Number(row))))
    return [...rows].sort((a, b) => a - b).map((row) => read((prop) => listOf(fields[prop]).find((entry) => Number(entry.row) === row)?.word))
  }
  if (section.list) return (listOf(fields[section.list.prop]) as Record<string, Entry>[]).map((record) => read((prop) => record[prop]?.word))
  return [
    read((props) => {
      // Of several names the first that the bill has counts, even if its value is empty.
      const value = fields[props.split('|').find((prop) => prop in fields) ?? '']
      return Array.isArray(value) ? (value as Entry[])[0]?.word : value
    }),
  ]
}

interface Kind {
  name: string
  /** Where an expense's amount stands: in the bill, or in each line of its goods, behind the line's name. */
  amount?: string
  goods?: [name: string, ...amounts: string[]]
  /** What the expense is for, with facts of the bill in braces. */
  content?: string
  /** A ticket is an expense of a business trip too. */
  trip?: { day: string; time: string; until?: string; from?: string; to?: string; tool: string }
}

const kinds: Readonly<Record<string, Kind | undefined>> = {
  vat_invoice: { name: '增值税发票', goods: ['名称', '金额', '税额'] },
  quota_invoice: { name: '定额发票', amount: '发票金额小写' },
  train_ticket: {
    name: '火车票',
    amount: '车票金额',
    content: '{始发站}至{到达站}火车',
    trip: { day: '出发日期', time: '时间', from: '始发站', to: '到达站', tool: '火车' },
  },
  taxi_receipt: { name: '出租车票', amount: '总金额', content: '{开票城市}出租车', trip: { day: '日期', time: '上车时间', until: '下车时间', tool: '出租车' } },
  bus_ticket: {
    name: '汽车票',
    amount: '金额',
    content: '{出发站}至{到达站}汽车',
    trip: { day: '日期', time: '时间', from: '出发站', to: '到达站', tool: '汽车' },
  },
  air_ticket: {
    name: '飞机行程单',
    amount: '合计金额',
    content: '{始发站}至{目的地}飞机',
    trip: { day: '日期', time: '时间', from: '始发站', to: '目的地', tool: '飞机' },
  },
  roll_normal_invoice: { name: '卷票', goods: ['货物名称', '金额'] },
  printed_invoice: { name: '机打发票', goods: ['商品名称', '商品金额'] },
  ferry_ticket: {
    name: '船票',
    amount: '总金额',
    content: '{出发地点}至{到达地点}船票',
    trip: { day: '开票日期', time: '出发时间', from: '出发地点', to: '到达地点', tool: '船' },
  },
  toll_invoice: {
    name: '过路过桥费发票',
    amount: '金额',
    content: '{入口}至{出口}过路过桥费',
    trip: { day: '日期', time: '时间', from: '入口', to: '出口', tool: '汽车' },
  },
  motor_vehicle_invoice: { name: '机动车销售发票', amount: '价税合计小写', content: '{厂牌型号}汽车购买' },
  used_vehicle_invoice: { name: '二手车销售发票', amount: '车价合计小写', content: '{厂牌型号}二手汽车购买' },
  taxi_online_ticket: { name: '网约车行程单', amount: '总金额', content: '网约车', trip: { day: '上车日期', time: '上车时间', tool: '网约车' } },
  other_ticket: { name: '票据' },
}
export const nameOf = (type = '') => kinds[type]?.name ?? '图片'

interface Block {
  title?: string
  lines: [label: string, value: string][]
}
export interface ShownBill {
  name: string
  blocks: Block[]
}

const isShown = ({ type }: Bill) => Boolean(layouts[type])

/** The bills of a photo as they are read; those of kinds that say nothing are left out. */
export const shownBills = (recognition: Recognition): ShownBill[] =>
  billsOf(recognition)
    .filter(isShown)
    .map((bill) => ({
      name: nameOf(bill.type),
      blocks: layouts[bill.type]!.flatMap((section) => {
        const blocks: Block[] = factsOf(bill, section).map((facts, index) => ({
          title: section.list && `${section.list.name}${index + 1}`,
          lines: Object.entries(facts).filter(([, value]) => value),
        }))
        return section.title ? [{ title: section.title, lines: [] }, ...blocks] : blocks
      }),
    }))

/** The same as text. Several bills are numbered. */
export const copiedText = (bills: readonly ShownBill[], areNumbered: boolean) =>
  bills
    .flatMap(({ name, blocks }, index) => [
      ...(areNumbered ? [`${index + 1}、${name}`] : []),
      ...blocks.flatMap(({ title, lines }) => [...(title ? [title] : []), ...lines.map((line) => line.join('  '))]),
    ])
    .map((line) => `${line}\n`)
    .join('')

export type ClaimType = 'simple' | 'businessTrip'

const feeds = ({ type }: Bill, claim: ClaimType) => Boolean(claim === 'simple' ? (kinds[type]?.amount ?? kinds[type]?.goods) : kinds[type]?.trip)
/** Whether a claim of this type can be begun with what has been read. */
export const canClaim = (recognitions: readonly Recognition[], claim: ClaimType) => recognitions.flatMap(billsOf).some((bill) => feeds(bill, claim))

const amountOf = (text = '') => extractNumber(text.replace(/[−－–]/g, '-')) ?? 0

interface Expense {
  content?: string
  amount: number
}

function expensesOf(bill: Bill): Expense[] {
  const { goods, amount = '', content } = kinds[bill.type]!
  if (!goods) {
    const facts = factsOf(bill, layouts[bill.type]![0]!)[0]!
    return [{ content: content?.replace(/\{(.+?)\}/g, (_, label: string) => facts[label] ?? ''), amount: amountOf(facts[amount]) }]
  }
  const [name, ...amounts] = goods
  const expenses: Expense[] = []
  for (const line of factsOf(
    bill,
    layouts[bill.type]!.find(({ isTable }) => isTable)!,
  )) {
    const sum = numAdd(...amounts.map((label) => amountOf(line[label])))
    const above = expenses.at(-1)
    // A discount belongs to the goods above it: a claim takes no negative amounts.
    if (sum < 0 && above) above.amount = cal.accAdd(above.amount, sum)
    else expenses.push({ content: line[name], amount: sum })
  }
  return expenses
}

/** The time on a ticket, however it is written; an impossible one is brought to the nearest that there is, a missing one is now. */
export function timeOn(text: string) {
  const [, year, month, day] = /(\d{4})[-/年]?(\d{1,2})[-/月]?(\d{1,2})/.exec(text) ?? []
  if (!year) return dayjs()
  const [, hour, minute] = /(\d{1,2})[:：](\d{1,2})/.exec(text) ?? []
  const within = (value: string | undefined, least: number, most: number) => Math.min(most, Math.max(least, Number(value ?? 0)))
  const first = dayjs(new Date(Number(year), within(month, 1, 12) - 1, 1))
  return first
    .date(within(day, 1, first.daysInMonth()))
    .hour(within(hour, 0, 23))
    .minute(within(minute, 0, 59))
}

function momentOf(end: 'out' | 'arrive', text: string) {
  const time = timeOn(text)
  return {
    [`${end}Month`]: time.month() + 1,
    [`${end}Day`]: time.date(),
    [`${end}Hour`]: time.hour(),
    [`${end}Time`]: time.format('M-D H:00'),
  }
}

function tripOf(bill: Bill, tools: readonly DictItem[]) {
  const { amount = '', trip } = kinds[bill.type]!
  const { day, time, until, from, to, tool } = trip!
  // An itinerary's first trip tells when it began.
  const facts = Object.assign({}, ...layouts[bill.type]!.map((section) => factsOf(bill, section)[0]).reverse()) as Facts
  const used = tools.find(({ dictName }) => dictName.includes(tool)) ?? tools.find(({ dictName }) => dictName.includes('其他'))
  return {
    ...momentOf('out', `${facts[day] ?? ''} ${facts[time] ?? ''}`),
    ...(until && momentOf('arrive', `${facts[day]} ${facts[until]}`)),
    ...(from && to && { outPlace: facts[from], arrivePlace: facts[to] }),
    trafficToolCode: used?.serialNumber ?? null,
    trafficTool: used?.dictName ?? null,
    trafficAmount: amountOf(facts[amount]),
  }
}

/** What the reimbursement form begins a claim with. */
export function claimOf(recognitions: readonly Recognition[], billTypeCode: ClaimType, tools: readonly DictItem[] = []) {
  const bills = recognitions.flatMap(billsOf).filter((bill) => feeds(bill, billTypeCode))
  return { billTypeCode, reimDetailList: billTypeCode === 'simple' ? bills.flatMap(expensesOf) : bills.map((bill) => tripOf(bill, tools)) }
}
