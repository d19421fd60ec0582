/*
 * Builds small processes by hand and checks which rows the preview gives for a record. `chain`
 * links nodes into a line, `fork` puts branches between "before" and "after", and `wayOf` joins
 * the titles of the rows so that a way can be compared as text. Single conditions are tested
 * through `holds`, which looks at whether a lone branch is taken.
 */
import { expect, test } from 'vitest'
import type { Condition, FlowNode, NodeType } from '../types'
import { asksForDepartment } from './conditions'
import { previewProcess } from './preview'

let count = 0
const node = (type: NodeType, name: string, more?: Partial<FlowNode>): FlowNode => ({ id: `n${count++}`, type, name, ...more })
/**
 * Works from the last node backwards, giving each copy the rest of the line as its `children`. The
 * nodes passed in stay unchanged and the copies keep their ids. Without nodes the result is
 * undefined, which serves as an empty branch.
 */
const chain = (...nodes: FlowNode[]) => nodes.reduceRight<FlowNode | undefined>((children, each) => ({ ...each, children }), undefined)
const step = (name: string) => node('APPROVAL', name)

const condition = (id: string, compare: string, value: unknown, valueType: Condition['valueType'] = 'String', valueSource?: string): Condition => ({
  id,
  valueType,
  compare,
  value,
  valueSource,
})
const isColour = (...colours: string[]) => condition('colour', 'IN', colours)
/** A branch without a condition is for the rest. */
const branch = (test: Condition | undefined, ...nodes: FlowNode[]) =>
  node('CONDITION', '', { props: { groupsType: 'OR', groups: test && [{ groupType: 'AND', conditions: [test] }] }, children: chain(...nodes) })

const initiator = { userIds: ['u1'], deptIds: ['d1', 'd2'] }
const preview = (process: FlowNode | undefined, record: object) =>
  previewProcess(process, { record: { ...record }, fields: { colour: 'colour', size: 'size', limit: 'limit' }, initiator }, { initiator: {} })
const wayOf = (process: FlowNode | undefined, record: object) =>
  preview(process, record)
    .rows.map(({ title }) => title)
    .join(' ')

const fork = (type: NodeType, ...branchs: FlowNode[]) => chain(step('before'), node(type, '', { branchs }), step('after'))
/**
 * The branch for the rest stands in the middle, so a choice by mere position would show up: "blue"
 * must get past it to the last branch.
 */
const coloured = (type: NodeType) =>
  fork(type, branch(isColour('red', 'pink'), step('red')), branch(undefined, step('other')), branch(isColour('blue', 'pink'), step('blue')))
const strict = (type: NodeType) => fork(type, branch(isColour('red'), step('red')))

// "pink" fits two branches: CONDITIONS takes the first and INCLUSIVES takes both. CONCURRENTS
// takes all branches without looking at their conditions.
test.each([
  ['CONDITIONS', 'pink', 'before red after'],
  ['CONDITIONS', 'blue', 'before blue after'],
  ['CONDITIONS', 'grey', 'before other after'],
  ['INCLUSIVES', 'pink', 'before red blue after'],
  ['INCLUSIVES', 'grey', 'before other after'],
  ['CONCURRENTS', 'grey', 'before red other blue after'],
] as const)('%s with %s: %s', (type, colour, way) => expect(wayOf(coloured(type), { colour })).toBe(way))

test.each(['CONDITIONS', 'INCLUSIVES'] as const)('%s where nothing fits are passed by', (type) => {
  expect(wayOf(strict(type), { colour: 'blue' })).toBe('before after')
})

test('after an exclusive branch is found, no other is tested', () => {
  // The record fits both branches, so "blue" would appear in `matched` if the second were tested
  // after the first had been found.
  const process = fork('CONDITIONS', branch(isColour('red')), branch(isColour('blue')))
  expect(preview(process, { colour: 'blue,red' }).matched).toEqual({ colour: ['red'] })
})

test('a row knows the innermost fork around it', () => {
  const inner = node('CONDITIONS', '', { branchs: [branch(undefined, step('inner'))] })
  const { rows } = preview(fork('CONCURRENTS', branch(undefined, step('outer'), inner)), {})
  // The inner step passes through both forks. Its row is spread last when the outer fork adds its
  // own type and id, so the inner values win.
  expect(rows.map(({ branchType }) => branchType)).toEqual([undefined, 'CONCURRENTS', 'CONDITIONS', undefined])
  expect(rows[2]!.branchId).toBe(inner.id)
})

test('nodes without people have no row, and an unknown one ends the way', () => {
  const process = chain(node('ROOT', 'start'), node('DELAY', 'delay'), node('EMPTY', 'empty'), step('a'), node('NEW' as NodeType, 'new'), step('b'))
  expect(wayOf(process, {})).toBe('start a')
  expect(wayOf(undefined, {})).toBe('')
})

/** Whether a branch with the condition is taken. */
const holds = (record: object, ...args: Parameters<typeof condition>) =>
  wayOf(chain(node('CONDITIONS', '', { branchs: [branch(condition(...args), step('yes'))] })), record) === 'yes'

// The letter A marks a limit that belongs to the range: with 1 and 5, "AB" takes 1 but not 5, and
// "BA" takes 5 but not 1.
test.each([
  ['B', [1, 5], '3'],
  ['AB', [1, 5], '1 3'],
  ['BA', [1, 5], '3 5'],
  ['ABA', [1, 5], '1 3 5'],
  ['IN', [5, 15], '5'],
  ['IN', '5,15', '5'],
  ['<', [3], '0 1'],
  ['>=', ['3'], '3 5'],
  ['=', [0], '0'],
  ['=', [], ''],
  ['<', [''], ''],
  ['LIKE', [3], ''],
])('numbers that are %s %o', (compare, operands, expected) => {
  // The first four must never fit, not even an empty operand, and "=" with 0 finds just the real
  // 0. The text "5.0" is compared as the number 5.
  const values = ['', undefined, null, 'many', 0, 1, 3, '5.0']
  const fitting = values.filter((size) => holds({ size }, 'size', compare, operands, 'Number'))
  expect(fitting.map(Number).join(' ')).toBe(expected)
})

// The last argument of `holds` makes the operand the name of a field: size 0 is below limit 1,
// size 2 is not. A limit without a value, an unknown field or no operand at all lets the condition
// fail.
test.each([
  [{ size: 0, limit: '1' }, ['limit'], true],
  [{ size: 2, limit: '1' }, ['limit'], false],
  [{ size: 0 }, ['limit'], false],
  [{ size: 0 }, ['unknown'], false],
  [{ size: 0 }, [], false],
])('%o with the field %o as the limit', (record, operand, expected) => {
  expect(holds(record, 'size', '<', operand, 'Number', '1')).toBe(expected)
})

// What is kept are the record's values that fitted, as texts: "A,B" against "B" gives B, and the
// number 7 gives "7". Two empty sides do not match.
test.each([
  ['A,B', '=', ['B'], ['B']],
  [['A', 'B'], 'IN', 'B,C', ['B']],
  [7, 'IN', [7, 8], ['7']],
  ['A', '=', ['B', 'A'], undefined],
  ['', '=', [''], undefined],
  ['A', '!=', ['B'], undefined],
])('the text %o %s %o: the engine gets %o', (colour, compare, operands, texts) => {
  const { rows, matched } = preview(chain(node('CONDITIONS', '', { branchs: [branch(condition('colour', compare, operands), step('yes'))] })), { colour })
  expect(matched.colour).toEqual(texts)
  // The fork has no branch for the rest, so a row appears only if the condition holds.
  expect(rows).toHaveLength(texts ? 1 : 0)
})

// An id counts only under its own type: u1 is the user and d1 a department, so swapping the types
// finds nobody.
test.each([
  [[{ type: 'user', id: 'u1' }], true],
  [[{ type: 'dept', id: 'd2' }], true],
  [
    [
      { type: 'dept', id: 'u1' },
      { type: 'user', id: 'd1' },
    ],
    false,
  ],
  [[], false],
  [undefined, false],
])('the initiator is one of %o: %s', (value, expected) => expect(holds({}, '', '=', value, 'User')).toBe(expected))

test.each([
  ['AND', 'AND', false],
  ['AND', 'OR', false],
  ['OR', 'AND', false],
  ['OR', 'OR', true],
] as const)('groups joined by %s of conditions joined by %s', (groupsType, groupType, expected) => {
  // With red and size 1, the first group has one condition that holds and one that fails, as 1 is
  // not above 5. The second group fails, so only OR at both levels succeeds.
  const conditions = [isColour('red'), condition('size', '>', [5], 'Number')]
  const groups = [
    { groupType, conditions },
    { groupType, conditions: [isColour('blue')] },
  ]
  const process = chain(node('INCLUSIVES', '', { branchs: [node('INCLUSIVE', '', { props: { groupsType, groups }, children: step('yes') })] }))
  expect(wayOf(process, { colour: 'red', size: 1 }) === 'yes').toBe(expected)
})

test('departments matter where a condition names one', () => {
  const about = (type: string) => fork('CONDITIONS', branch(condition('', '=', [{ type, id: 'x' }], 'User')))
  expect([asksForDepartment(about('dept')), asksForDepartment(about('user')), asksForDepartment(coloured('CONDITIONS'))]).toEqual([true, false, false])
})
