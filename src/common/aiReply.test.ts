/*
 * Pins down how a reply is split into the data of its first JSON block and the words to read, and
 * how a run's closing record is found in raw stream text.
 */
import { expect, test } from 'vitest'
import { deleteJSON, finishedRun, getJSON } from './aiReply'

test.each([
  ['前言\n```json\n[{"材料名称": "水泥"}]\n```\n```json\n{}\n```', [{ 材料名称: '水泥' }]],
  ['```JSON\n{}\n```', 'none'],
  ['```json\n{"a": 1}', 'none'],
  ['```json\n{a: 1}\n```', 'none'],
  ['没有', 'none'],
  [undefined, 'none'],
])('the JSON block of %j', (reply, value) => expect(getJSON(reply, 'none')).toEqual(value))

test.each([
  ['### JSON数据\n```JSON\n{}\n```\n\n### 建议\n加护栏\n```json\n[]\n```', '### 建议\n加护栏'],
  ['请看```json\n{}', '请看```json\n{}'],
  ['```json\n{}\n```', ''],
  ['', '（空文本）'],
])('what there is to read in %j', (reply, text) => expect(deleteJSON(reply)).toBe(text))

test('the end of a run is found, whatever its answer holds', () => {
  const event = (event: string, answer: string) => `data: ${JSON.stringify({ event, data: { outputs: { answer } } })}\n\n`
  // Once stringified, the marker, the surplus brace and the escaped quotes all lie within one JSON
  // string, so none of them may move the record's end.
  const answer = '说明 data: {"event":"workflow_finished"} } ```json\n["\\"}"]\n```'
  const stream = `event: ping\n\n${event('text_chunk', 'data: workflow_finished')}data: [DONE]${event('workflow_finished', answer)}`
  expect(finishedRun(stream)?.data?.outputs?.answer).toBe(answer)
  // The record's own values are compared, not nested ones, so the word within an answer ends
  // nothing.
  expect(finishedRun(event('text_chunk', 'workflow_finished'))).toBeUndefined()
  expect(finishedRun(stream.slice(0, -20))).toBeUndefined()
})
