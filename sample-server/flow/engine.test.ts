/*
 * Plays whole processes through the flow engine and checks who waits next and what the engine
 * writes into the record. `run` defines the nodes, starts a process and returns functions bound to
 * it, so the calls within a test build on one another and their order matters. The record that is
 * handed in is the very object that the engine updates, which is why the tests can read the state
 * from it.
 */
import { expect, test } from 'vitest'
import { person } from '../data/people'
import { allOf, approval, branch, by, defineFlow, eachOf, flowOf, oneOf, task, when, type FlowNode } from './definitions'
import { cancelProcess, flowOfRecord, handleTask, revokeStep, startProcess, waitingTasks, type Params } from './engine'

/** A process of these nodes, started by 李建军, with who waits as "node: names". */
function run(nodes: FlowNode[], record: Record<string, unknown> = {}, params?: Params) {
  // All tests share the code 'test'; each definition replaces the one before it.
  defineFlow('test', { name: 'test', nodes })
  const process = startProcess({ flow: flowOf('test'), title: 'test', businessId: '1', record, initiator: person('李建军'), params })
  return {
    process,
    record,
    // Without an action in the params, the person agrees.
    act: (name: string, params: Params = {}) => handleTask(process, person(name), params),
    waiting: () => waitingTasks(process).map(({ node, handler }) => `${node.name}: ${handler.name}`),
  }
}

/**
 * The name is also the id, so that `targetNode` and `processUsers` can refer to the node;
 * otherwise `defineFlow` would number it.
 */
const one = (name: string, who: string, more?: object) => approval(name, by.people(who), { id: name, ...more })
const pick = (name: string) => [{ id: person(name).userId, name }]

test('the record tells where its flow stands, to each user what is theirs', () => {
  const { act, record } = run([one('a', '赵铁柱'), task('b', by.people('周明远'))])
  // `flowStatus` follows the phase of the waiting node, 'audit' for an approval and 'handle' for a
  // task, while `endStatus` stays '0' until the end.
  expect(record).toMatchObject({ flowStatus: 'audit', endStatus: '0', taskHandledById: person('赵铁柱').userId })
  expect(flowOfRecord(record, person('赵铁柱')).processParam).toMatchObject({ nodeId: 'a', cancelVisible: false, revokeVisible: false })
  expect(flowOfRecord(record, person('李建军')).processParam).toMatchObject({ nodeId: undefined, cancelVisible: true, revokeVisible: true })
  act('赵铁柱')
  expect(record).toMatchObject({ flowStatus: 'handle' })
  act('周明远')
  expect(record).toMatchObject({ flowStatus: 'over', endStatus: '1', taskHandledById: '' })
  expect(() => act('周明远')).toThrow('该待办已被处理')
})

test('a form that was left open answers for no later step, though that waits for the same person', () => {
  const { process, waiting } = run([one('a', '赵铁柱'), one('b', '赵铁柱')])
  // The id is read once, so the second answer still carries that of step a. Without the check on
  // it, that answer would approve b.
  const [{ taskId } = {}] = waitingTasks(process)
  const answer = () => handleTask(process, person('赵铁柱'), {}, { taskId })
  answer()
  expect(answer).toThrow('该待办已被处理')
  expect(waiting()).toEqual(['b: 赵铁柱'])
})

test.each([
  ['OR', ['周明远'], []],
  ['AND', ['周明远', '赵铁柱'], ['n: 赵铁柱']],
  ['NEXT', ['赵铁柱', '周明远'], ['n: 周明远']],
] as const)('%s: who of several people has to agree', (mode, order, left) => {
  // In mode NEXT only 赵铁柱 is asked at first, hence the different order in that row.
  const { act, waiting, record } = run([approval('n', by.people('赵铁柱', '周明远'), { mode })])
  act(order[0])
  expect(waiting()).toEqual(left)
  // With OR the first answer has already ended the flow, and a second one would throw.
  if (order[1]) act(order[1])
  expect(record.flowStatus).toBe('over')
})

test('parallel branches join before the line goes on, also when one is empty or nested', () => {
  // With n = 6 the 'big' way is taken, so branch 2 goes on to c after b.
  const inner = oneOf('inner', branch('big', [when('n', '>', 5)], one('c', '沈算清')), branch('rest', []))
  const { act, waiting } = run(
    [allOf('fork', branch('1', [], one('a', '赵铁柱')), branch('2', [], one('b', '周明远'), inner), branch('3', [])), one('end', '林国栋')],
    { n: 6 },
  )
  expect(waiting()).toEqual(['a: 赵铁柱', 'b: 周明远'])
  act('周明远')
  act('赵铁柱')
  // Branch 1 is done and the empty branch 3 holds nothing up, but the join still waits for c.
  expect(waiting()).toEqual(['c: 沈算清'])
  act('沈算清')
  expect(waiting()).toEqual(['end: 林国栋'])
})

test('a return inside a branch leaves the branches beside it alone', () => {
  // Both branches carry a condition that holds for n = 1, so the inclusive fork runs them side by
  // side.
  const always = [when('n', '=', 1)]
  const { act, waiting } = run(
    [eachOf('fork', branch('1', always, one('a', '赵铁柱'), one('b', '周明远')), branch('2', always, one('c', '沈算清'))), one('end', '林国栋')],
    { n: 1 },
  )
  act('赵铁柱')
  act('周明远', { action: 'recall', targetNode: 'a' })
  // The task for a is a new one and therefore stands behind c, which was never interrupted.
  expect(waiting()).toEqual(['c: 沈算清', 'a: 赵铁柱'])
  act('沈算清')
  act('赵铁柱')
  act('周明远')
  // After the return, a and b both have to be answered again before the branches join.
  expect(waiting()).toEqual(['end: 林国栋'])
})

test('a return goes to the chosen people, or to the initiator', () => {
  const { act, waiting, record } = run([approval('a', by.people('赵铁柱', '沈算清'), { id: 'a', mode: 'AND' }), one('b', '周明远')])
  act('赵铁柱')
  act('沈算清')
  // `targetListUserId` narrows the return to one of the two signers, so 赵铁柱 isn't asked again.
  act('周明远', { action: 'recall', targetNode: 'a', targetListUserId: [person('沈算清').userId] })
  expect(waiting()).toEqual(['a: 沈算清'])
  act('沈算清', { action: 'recall', targetNode: 'root' })
  expect(record).toMatchObject({ flowStatus: 'start', taskHandledById: person('李建军').userId })
  act('李建军')
  // Submitting anew enters a from the start, with both signers; the narrower choice held for that
  // one return.
  expect(waiting()).toEqual(['a: 赵铁柱', 'a: 沈算清'])
})

test('a task can be handed on, and a signer be added after it', () => {
  const { act, waiting } = run([one('a', '赵铁柱'), one('b', '周明远')])
  act('赵铁柱', { action: 'transfer', targetUser: person('沈算清').userId })
  act('沈算清', { action: 'afterAdd', targetUser: person('秦采薇').userId })
  // The added signer belongs to node a, so b has to wait for one more answer.
  expect(waiting()).toEqual(['a: 秦采薇'])
  act('秦采薇')
  expect(waiting()).toEqual(['b: 周明远'])
})

test('a step is taken back until someone has gone on', () => {
  const { process, act, waiting } = run([approval('a', by.people('赵铁柱', '沈算清'), { id: 'a', mode: 'AND' }), one('b', '周明远')])
  act('赵铁柱')
  revokeStep(process, person('赵铁柱'))
  // The task that was taken back comes in behind the one that had been waiting all along.
  expect(waiting()).toEqual(['a: 沈算清', 'a: 赵铁柱'])
  act('赵铁柱', { action: 'transfer', targetUser: person('秦采薇').userId })
  revokeStep(process, person('赵铁柱'))
  // Taking back a transfer removes the task from 秦采薇 as well.
  expect(waiting()).toEqual(['a: 沈算清', 'a: 赵铁柱'])
  act('沈算清')
  act('赵铁柱')
  // 沈算清 agreed first and 赵铁柱 completed the node, so only the latter can still undo his step; that
  // also withdraws the task of b.
  expect(() => revokeStep(process, person('沈算清'))).toThrow('不能撤回')
  revokeStep(process, person('赵铁柱'))
  expect(waiting()).toEqual(['a: 赵铁柱'])
})

test('a refusal and a cancellation end the flow in their own ways', () => {
  const refused = run([allOf('fork', branch('1', [], one('a', '赵铁柱')), branch('2', [], one('b', '周明远')))])
  refused.act('赵铁柱', { action: 'refuse' })
  // One refusal ends the parallel branch too, although 周明远 hasn't answered.
  expect([refused.record.endStatus, refused.waiting()]).toEqual(['3', []])
  const cancelled = run([one('a', '赵铁柱')])
  cancelProcess(cancelled.process, person('李建军'))
  expect([cancelled.record.endStatus, cancelled.waiting()]).toEqual(['2', []])
})

test('people who are to be chosen have to be named where their choice is made', () => {
  const nodes = () => [approval('a', by.choice(), { id: 'a' }), approval('b', by.choiceAt('a', 'a'), { id: 'b' })]
  // The people for a are due at the start, those for b when a is answered, since `choiceAt` names
  // a as the place of choice.
  expect(() => run(nodes())).toThrow('a人员不能为空')
  const { act, waiting } = run(nodes(), {}, { processUsers: { a: pick('赵铁柱') } })
  // An entry with an empty id counts as nobody. The failed answer must leave the task open, as the
  // next line checks.
  expect(() => act('赵铁柱', { processUsers: { b: [{ id: '', name: '' }] } })).toThrow('b人员不能为空')
  expect(waiting()).toEqual(['a: 赵铁柱'])
  act('赵铁柱', { processUsers: { b: pick('周明远') } })
  expect(waiting()).toEqual(['b: 周明远'])
})

test.each([
  ['TO_PASS', 'over', '1'],
  ['TO_REFUSE', 'over', '3'],
  ['TO_USER', 'audit', '0'],
] as const)('a node without people: %s', (handler, flowStatus, endStatus) => {
  const nobody = { handler, assignedUser: by.people('林国栋').assignedUser }
  // The record has no field 'nobodyIds', so the node finds no one and `nobody.handler` decides:
  // pass, refuse, or wait for 林国栋.
  const { record } = run([approval('a', by.field('nobodyIds'), { nobody })])
  expect(record).toMatchObject({ flowStatus, endStatus })
})
