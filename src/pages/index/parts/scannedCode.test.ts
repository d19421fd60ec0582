/*
 * Lists scanned texts beside what readCode makes of them. The rows follow its order of checks:
 * JSON is tried first, then a link, then the deId= prefix, and what is left over stays text.
 */
import { expect, test } from 'vitest'
import { readCode } from './scannedCode'

/**
 * Without a zone this is local time, as are the dates in the rows, so the results are the same in
 * each time zone.
 */
const now = Date.parse('2026-01-02T00:00:00')
const json = JSON.stringify

// '2468' is valid JSON but no object, so it comes back as text. The time limit is strict: now - 1
// has expired and now + 1 has not. 'never' parses to NaN, which no time exceeds, so that code
// stays valid.
test.each([
  ['', { kind: 'text', text: '' }],
  ['  deId=5', { kind: 'text', text: '  deId=5' }],
  ['deId=5=6', { kind: 'delivery', id: '5' }],
  ['2468', { kind: 'text', text: '2468' }],
  ['https://a.cn/塔吊（3号）', { kind: 'link', address: 'https://a.cn/塔吊（3号）' }],
  ['请见https://a.cn/x?y=1&z=2，谢谢', { kind: 'link', address: 'https://a.cn/x?y=1&z=2' }],
  [json({ params: { a: 1 } }), { kind: 'text', text: '{"params":{"a":1}}' }],
  [
    json({ url: '/pages/car/add', params: { id: 7, name: 'a&b' } }),
    { kind: 'page', address: '/pages/car/add', params: { id: '7', name: 'a&b' }, how: 'openPage' },
  ],
  [json({ url: '/pages/car/add', params: [1], jumpType: 'reLaunch' }), { kind: 'page', address: '/pages/car/add', params: {}, how: 'restartAt' }],
  [json({ url: '/pages/car/add', jumpType: 'showToast' }), { kind: 'page', address: '/pages/car/add', params: {}, how: 'openPage' }],
  [json({ url: 'https://a.cn', jumpType: 'openURL' }), { kind: 'link', address: 'https://a.cn' }],
  [json({ url: 'https://a.cn?x=1', params: { id: 7, name: 'a&b' }, jumpType: 'openURL' }), { kind: 'link', address: 'https://a.cn?x=1&id=7&name=a%26b' }],
  [json({ url: '/x', disableTime: '2026-01-01 10:00' }), { kind: 'expired', tips: '二维码已过期' }],
  [json({ url: '/x', disableTime: now - 1, disableTips: '请刷新' }), { kind: 'expired', tips: '请刷新' }],
  [json({ url: '/x', disableTime: now + 1 }), { kind: 'page', address: '/x', params: {}, how: 'openPage' }],
  [json({ url: '/x', disableTime: 'never' }), { kind: 'page', address: '/x', params: {}, how: 'openPage' }],
])('%s', (text, code) => {
  expect(readCode(text, now)).toEqual(code)
})
