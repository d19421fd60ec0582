import dayjs from 'dayjs'
import type { ApiPath } from '@/common/request'
import { day, during, hoursAgo, hoursSince, ids, matches, newId, now, page, Refusal, someOf, type Area, type Body, type Call, type Handler } from './basics'
import { person, type Person } from './data/people'
import { nameFiles } from './files'
import { defineFlow, flowOf, type FlowSettings } from './flow/definitions'
import { agreeForSample, flowOfRecord, forgetProcesses, handleTask, processesOf, startProcess, waitingNode, type Params } from './flow/engine'

type Paths = ApiPath | ApiPath[]

export interface RecordType {
  list?: Paths
  detail?: Paths
  /** Where several endpoints take a record further, each names its steps: a step that is sent to its neighbour's is refused. */
  save?: ApiPath | { [P in ApiPath]?: string[] }
  remove?: Paths
  /** The field with the record's id. */
  id?: string
  /** Has the records approved; some types have a flow per kind of record. */
  flowCode?: string | ((record: Body) => string)
  /** The flow's definition; without one it is the plain one. */
  flow?: FlowSettings
  /** What the flow knows the record by, in place of its id. */
  businessId?: (record: Body) => string
  /** The title of the record's to-do items. */
  title?: (record: Body) => string
  /** What is there from the start: drafts, and records that were `sent`. The list goes on to hold the records. */
  rows?: Body[]
  /** Lists show the records of a month: what is there from the start is of the present one. */
  monthly?: boolean
  /** What a save answers: the record's id, unless the pages read more. */
  reply?: 'id' | 'record'
  /** Which rows a list shows, instead of those whose fields equal the fields asked for. */
  filter?: (row: Body, body: Body, call: Call) => boolean
  /** Fields that depend on who looks. */
  view?: (record: Body, call: Call) => object
  /** Fills fields of a record that a save or a step of its flow has changed. */
  changed?: (record: Body) => void
}

class Sent {
  constructor(
    readonly row: object,
    readonly by: string,
    readonly steps: number,
  ) {}
}

/** A row that someone has submitted, and so many handlers have agreed to. */
export const sent = (row: object, by = '李建军', steps = 0) => new Sent(row, by, steps)

/** What the flow says about a record. The app sends it along, but doesn't decide it. */
const flowFields = [
  ...['processParam', 'processMessagesList', 'processInstanceId', 'flowStatus', 'processNode', 'endStatus', 'endState'],
  ...['taskHandledById', 'taskHandledBy', 'currentUserId', 'createById'],
]

/** The endpoints of a record type, over rows in memory. */
export function records({ id: idKey = 'id', flowCode, reply = 'id', ...type }: RecordType): Area {
  if (typeof flowCode === 'string') {
    if (type.flow) defineFlow(flowCode, type.flow)
  }

  const create = (fields: object, creator: Person): Body => ({
    [idKey]: newId(),
    status: 0,
    ...(flowCode && { flowStatus: 'start', processNode: 'start', endStatus: '0' }),
    createBy: creator.nickName,
    createTime: now(),
    ...fields,
    createById: creator.userId,
  })

  const flowFor = (record: Body) => flowOf(typeof flowCode === 'function' ? flowCode(record) : flowCode!)

  function start(record: Body, initiator: Person, more: { params?: Params; choose?: () => [] }) {
    const flow = flowFor(record)
    nameFiles(record, `${flow.name}附件`)
    const title = type.title?.(record) ?? `${initiator.nickName}提交的${flow.name}`
    return startProcess({ flow, title, businessId: type.businessId?.(record) ?? record[idKey], record, initiator, changed: type.changed, ...more })
  }

  const rows = type.rows ?? []
  const made = timesOf(
    rows.map((seed) => (seed instanceof Sent ? seed.row : seed)),
    type.monthly,
  )
  const seeds = rows.splice(0).map((seed, index) =>
    during(made[index]!, () => {
      if (!(seed instanceof Sent)) return create({ ...seed, ...dated(seed) }, person(seed.createBy ?? '周明远'))
      const record = create({ status: 1, ...seed.row, ...dated(seed.row) }, person(seed.by))
      const process = start(record, person(seed.by), { choose: () => [] })
      for (let step = 0; step < seed.steps; step++) agreeForSample(process)
      return record
    }),
  )
  rows.push(...seeds)

  function find(body: Body, id?: string) {
    const wanted = id || (body[idKey] ?? body.id ?? body.dataId)
    const found = rows.find((row) => row[idKey] === String(wanted))
    if (!found) throw new Refusal(`记录不存在：${wanted}`)
    return found
  }

  function drive(record: Body, { status, processParam }: Body, user: Person) {
    const { processStartParams, processHandlerParams, taskId } = processParam ?? {}
    const process = processesOf(record).at(-1)
    if (processHandlerParams) {
      if (!process) throw new Refusal('流程未启动，不能处理')
      handleTask(process, user, processHandlerParams, { taskId })
    } else if (processStartParams) {
      if (process?.endStatus === '0') throw new Refusal('流程已启动，请勿重复提交')
      start(record, user, { params: processStartParams })
    } else if (Number(status) === 1 && !process) throw new Refusal('缺少流程参数 processParam')
  }

  const list: Handler = (body, call) => {
    // What somebody has only begun is his own affair. What was submitted may still wait for its flow.
    const isOthersDraft = (row: Body) => row.flowStatus === 'start' && !Number(row.status) && row.createById !== call.user.userId && !processesOf(row).length
    const seen: Body[] = rows.filter((row) => !isOthersDraft(row)).map((row) => ({ ...row, ...type.view?.(row, call) }))
    const fits = type.filter ?? withFields(new Set(seen.flatMap(Object.keys)), body)
    return page(
      seen.filter((row) => matches(row, body.vagueSearch) && fits(row, body, call)),
      body,
    )
  }

  const detail: Handler = (body, call) => {
    const record = find(body, call.id)
    return { ...record, ...type.view?.(record, call), ...flowOfRecord(record, call.user) }
  }

  const save: Handler = (body, { user }) => {
    const known = body[idKey] ? find(body) : undefined
    const record = known ?? create({}, user)
    const before = { ...record }
    const sent = Object.entries(body).filter(([field]) => !flowCode || !flowFields.includes(field))
    Object.assign(record, Object.fromEntries(sent))
    try {
      if (flowCode) drive(record, body, user)
    } catch (error) {
      for (const field of Object.keys(record)) delete record[field]
      Object.assign(record, before)
      throw error
    }
    if (!known) rows.unshift(record)
    type.changed?.(record)
    return reply === 'id' ? record[idKey] : record
  }

  const saveAt = (path: string, steps: string[]) => (body: Body, call: Call) => {
    const record = body[idKey] ? find(body) : body
    const step = waitingNode(record) ?? flowFor(record).definition.process.name
    if (!steps.includes(step)) throw new Refusal(`${path} 只接受 ${steps}，收到 ${step}`)
    return save(body, call)
  }

  const remove: Handler = (body, { id }) => {
    const wanted = ids(id || (Array.isArray(body) ? body : (body[idKey] ?? body.ids ?? body.id)))
    for (const record of rows.filter((row) => wanted.includes(row[idKey]))) {
      forgetProcesses(record)
      rows.splice(rows.indexOf(record), 1)
    }
  }

  const at = (paths: Paths = [], handler: Handler) => [paths].flat().map((path) => [path, handler] as const)
  const saves = typeof type.save === 'object' ? Object.entries(type.save).map(([path, steps]) => [path, saveAt(path, steps)]) : at(type.save, save)
  return Object.fromEntries([...at(type.list, list), ...at(type.detail, detail), ...saves, ...at(type.remove, remove)])
}

/** The fields in which a record says on which day it was handed in. */
const handedIn = ['submitDate', 'submitTime', 'applyDate', 'payApplyDate', 'signUpDate', 'registrationDate', 'launchDate', 'inspectTime']
/** What a sample row says of the time at which it is being made. */
const dated = (row: object) => ({ createTime: now(), ...Object.fromEntries(handedIn.filter((field) => field in row).map((field) => [field, day()])) })

const taken = new Set<string>()
/** Nobody makes two records in one second. */
function apart(time: string): string {
  if (taken.has(time)) return apart(dayjs(time).subtract(13, 'second').format('YYYY-MM-DD HH:mm:ss'))
  taken.add(time)
  return time
}

/** When the rows were made: the first one last, and none before the latest day that it tells of as past. */
function timesOf(rows: Body[], monthly = false): string[] {
  let hours = 0
  const latest = rows.map((row) => {
    if (row.createTime) return hoursSince(row.createTime)
    const past = Object.values(row).filter((value) => /^\d{4}-\d\d-\d\d( \d\d:\d\d(:\d\d)?)?$/.test(String(value)) && String(value) <= now())
    // Soon after that day: one that came much later would push all that follow into the last minutes.
    const ages = past.map((value) => hoursSince(String(value)))
    return Math.min((hours += someOf(12)), ...ages.map((age) => age - someOf(Math.min(age / 2, 8))))
  })
  let older = monthly ? hoursSince(`${day().slice(0, 7)}-01`) : Infinity
  const ages = latest.reverse().map((age) => (older = Math.min(age, older * 0.95)))
  return ages.reverse().map((age, index) => apart(rows[index].createTime ?? hoursAgo(age)))
}

/** Finds the rows that have what was asked for, as far as rows have such fields: a `status`, or one of a `statusList`. */
function withFields(known: Set<string>, body: Body) {
  const wanted = Object.entries(body).flatMap(([name, value]) => {
    const field = known.has(name) ? name : name.replace(/List$/, '')
    const values = typeof value === 'object' && !Array.isArray(value) ? [] : ids(value)
    return known.has(field) && values.length ? [{ field, values }] : []
  })
  return (row: Body) => wanted.every(({ field, values }) => ids(row[field]).some((each) => values.includes(each)))
}
