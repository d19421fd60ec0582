/*
 * Checks without a screen what an answer adds to an approval and what a change of kind takes out
 * of it. outcomeOf gets the node, the kind and the decision, and its cases share one list; the
 * kinds are cut down to a few fields for this.
 */
import { expect, test } from 'vitest'
import type { Approval, Item } from './approval'
import type { Kind } from './kinds'
import { forgetKind, outcomeOf } from './sending'

const blank = { sealDate: null, businessFileList: [] }
const stamping: Kind = { handling: { title: '', nodes: ['handle'], rows: [], key: 'sealDate', blank } }
/**
 * Field and path are the same in each case; only the label 设备 makes outcomeOf fill businessMap.
 */
const items = (label: string): Kind => ({ items: { label, field: 'unitSeal', path: '/unitSeal/list' } })
/**
 * The empty item is a row that was added and never filled in. It must leave no id behind.
 */
const list: Item[] = [{ id: 'a', name: '笔记本电脑', backFlag: '1' }, {}, { id: 'b', backFlag: '0' }]
const nothing = { businessIds: [], businessMap: {} }

test.each([
  ['a refusal takes back what was filled in', stamping, 'handle', false, blank],
  ['an agreement keeps it', stamping, 'handle', true, {}],
  ['so does an answer at another node', stamping, 'audit', false, {}],
  ['seals are handed out by their ids', items('印章'), 'handle', true, { businessIds: ['a', 'b'], businessMap: {} }],
  ['devices with whether they come back', items('设备'), 'handle', true, { businessIds: ['a', 'b'], businessMap: { a: '1', b: '0' } }],
  ['who refuses hands nothing out, and expects nothing back', items('印章'), 'handle', false, { ...nothing, predictReturnDate: null }],
  ['and nothing is handed out twice', items('设备'), 'return', true, nothing],
])('%s', (_, kind, processNode, agrees, outcome) => {
  // toEqual fails on additional keys too, so {} means that nothing the handler filled in is
  // overwritten.
  expect(outcomeOf({ processNode, list } as Approval, kind, agrees)).toEqual(outcome)
})

test('a step without anything to hand out can be sent', () => {
  // A list of null has to count as an empty one here, not throw.
  expect(outcomeOf({ processNode: 'handle', list: null } as Approval, items('印章'), true)).toEqual(nothing)
})

test('another kind starts without the fields of the last, but keeps what took long to type', () => {
  // bidFileId and amount are cleared, the two typed names stay, and businessFileList becomes an
  // empty array though the record had none.
  const approval = { title: '投标', typeCode: 'general_approval_type_14', bidFileId: '1', amount: 5, unitName: '云湖置业', dataName: '竣工图' } as Approval
  expect(forgetKind(approval)).toMatchObject({ title: '投标', bidFileId: null, amount: null, unitName: '云湖置业', dataName: '竣工图', businessFileList: [] })
})
