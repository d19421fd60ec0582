/*
 * Drives the handlers that `records` returns without any HTTP: `client` calls them as a named
 * person, and the tests cover lists, the way from draft to approval, and what a refused save
 * leaves behind. The paths serve merely as keys into the returned Area. Each test builds its own
 * Area, so rows don't carry over.
 */
import * as api from '@/api'
import { expect, test } from 'vitest'
import { Envelope, type Area, type Body, type Call } from './basics'
import { person } from './data/people'
import { approval, by } from './flow/definitions'
import { records, sent } from './records'

const paths = {
  list: api.listVoraTaskArrangement,
  detail: api.getVoraTaskArrangement,
  save: api.addVoraTaskArrangement,
  remove: api.vehicleApply_remove,
} as const

function client(type: Area, name = '李建军') {
  const ask = (path: string, body: Body = {}, id = '') => {
    const answer = type[path as keyof Area]!(body, { user: person(name), id } as Call)
    return (answer instanceof Envelope ? answer.fields : answer) as Body
  }
  return {
    list: (body?: Body) => ask(paths.list, body),
    detail: (id: string) => ask(paths.detail, { id }),
    save: (body: Body) => ask(paths.save, body),
    remove: (id: string) => ask(paths.remove, {}, id),
  }
}

test('a list finds, filters and pages', () => {
  const kinds = ['钢筋', '水泥', '钢管', '木方']
  const { list } = client(records({ ...paths, rows: kinds.map((name, index) => ({ name, level: index % 2, owners: 'u1,u2' })) }))
  const names = (body: Body) => list(body).data.map(({ name }: Body) => name)
  expect(names({ vagueSearch: ' 钢 ' })).toEqual(['钢筋', '钢管'])
  // `levelList` is no field of the rows and falls back to `level`, where index % 2 gives 水泥 and 木方
  // a 1. `owners` needs just one of its comma-separated ids to match; `unknown` and the empty
  // `name` restrict nothing.
  expect(names({ levelList: ['1'], owners: 'u2', unknown: 'x', name: '' })).toEqual(['水泥', '木方'])
  expect(list({ page: 2, limit: 3 })).toMatchObject({ total: 4, data: [{ name: '木方' }] })
  expect(names({ noPage: true, limit: 1 })).toEqual(kinds)
})

const approved = () =>
  records({
    ...paths,
    id: 'taskId',
    flowCode: 'records_test',
    flow: { name: 'test', nodes: [approval('审批', by.posts('工程经理'), { id: 'a' })] },
    rows: [sent({}, '李建军')],
  })

test('a record goes from a draft through its flow', () => {
  const type = approved()
  const { save, detail, list, remove } = client(type)
  const taskId = save({ name: 'draft', status: 0 })
  const processUsers = { a: [{ id: person('赵铁柱').userId }] }
  save({ ...detail(taskId), name: 'sent', status: 1, processParam: { processStartParams: { processUsers } } })
  expect(list({ name: 'sent' }).data).toMatchObject([{ taskId, flowStatus: 'audit', createBy: '李建军' }])

  const handler = client(type, '赵铁柱')
  const record = handler.detail(taskId)
  const { taskId: _, ...processParam } = record.processParam
  // The altered `flowStatus` and `createById` are among the flow's own fields, which a save drops,
  // so the record keeps its first creator.
  handler.save({ ...record, flowStatus: 'start', createById: 'x', processParam: { ...processParam, processHandlerParams: { action: 'agree' } } })
  expect(detail(taskId)).toMatchObject({ flowStatus: 'over', endStatus: '1', createById: person('李建军').userId })

  remove(taskId)
  expect(() => detail(taskId)).toThrow('记录不存在')
})

test('a submission that the flow refuses changes nothing', () => {
  const { save, detail, list } = client(approved())
  const before = list().total
  // A new record joins the rows only after its flow has started, so a refusal leaves the total as
  // it was.
  expect(() => save({ name: 'new', status: 1, processParam: { processStartParams: {} } })).toThrow('审批人员不能为空')
  expect(list().total).toBe(before)

  const taskId = save({ name: 'old', status: 0 })
  // The save has already written `name` and `extra` into the stored record when the flow refuses.
  // It then empties the record and puts back the earlier copy, so that added fields go too.
  expect(() => save({ taskId, name: 'new', extra: 1, status: 1, processParam: { processStartParams: {} } })).toThrow('审批人员不能为空')
  expect(detail(taskId)).toEqual(expect.objectContaining({ name: 'old', status: 0 }))
  expect(detail(taskId)).not.toHaveProperty('extra')
  expect(detail(taskId)).not.toHaveProperty('processParam')
})
