/*
 * Runs one flow twice for each record, once as a preview and once in the sample engine, and
 * compares both with the same expected way. The flow combines exclusive, inclusive and parallel
 * forks, some of them nested. Every step goes to the same person, so a single handler can finish
 * the whole process.
 */
import { expect, test } from 'vitest'
import { person } from '../../../sample-server/data/people'
import { allOf, approval, branch, by, defineFlow, eachOf, flowOf, oneOf, task, when, whenBy, whenField } from '../../../sample-server/flow/definitions'
import { handleTask, startProcess, waitingTasks } from '../../../sample-server/flow/engine'
import { fieldOf } from './values'
import { previewProcess } from './preview'

const initiator = person('李建军')
const departments = initiator.jobs.map(({ deptId }) => deptId)
const step = (name: string) => approval(name, by.people('周明远'))

const nodes = [
  step('first'),
  oneOf(
    'size',
    branch('small', [when('amount', '<', 10)], step('small')),
    branch('between', [when('amount', 'AB', [10, 20])], step('between')),
    branch('else', [], step('large')),
  ),
  eachOf(
    'kinds',
    branch('paper', [when('kinds', 'IN', ['paper', 'glue'])], task('paper', by.people('周明远'))),
    branch('tools', [when('kinds', '=', 'tools')], step('tools'), oneOf('dear', branch('dear', [whenField('amount', '>', 'budget')], step('dear')))),
    branch('none', [], step('other')),
  ),
  allOf('both', branch('1', [], step('one')), branch('2', [], oneOf('who', branch('own', [whenBy({ type: 'dept', id: departments[0]! })], step('own'))))),
  step('last'),
]

// The limits of "between" are split: 10 belongs to it, while 20 falls to "large". A record without
// an amount also lands in "large", and "dear" is then passed by because that fork has no branch
// for the rest.
test.each([
  [{ amount: 5, kinds: 'paper,tools', budget: 4 }, 'first small paper tools dear one own last'],
  [{ amount: '10', kinds: 'glue', budget: 4 }, 'first between paper one own last'],
  [{ amount: 20, kinds: '' }, 'first large other one own last'],
  [{ kinds: ['tools'], budget: 4 }, 'first large tools one own last'],
])('%o takes the way that was shown: %s', (record, way) => {
  defineFlow('test', { name: 'test', nodes })
  const { definition } = flowOf('test')
  const fields = Object.fromEntries(definition.formItems.map((item) => [item.id, fieldOf(item)]))
  const conditions = { record, fields, initiator: { userIds: [initiator.userId], deptIds: departments } }
  const shown = previewProcess(definition.process, conditions, { initiator: {} }).rows.slice(1)
  expect(shown.map(({ title }) => title).join(' ')).toBe(way)

  const process = startProcess({ flow: flowOf('test'), title: 'test', businessId: '1', record: { ...record }, initiator })
  while (waitingTasks(process)[0]) handleTask(process, person('周明远'), {})
  const taken = process.entries.slice(1).map(({ taskNodeName }) => taskNodeName)
  // Sorted on both sides, so this compares which steps were taken and how often, while their order
  // is checked on the preview alone.
  expect([...taken].sort()).toEqual(way.split(' ').sort())
})
