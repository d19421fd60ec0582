/*
 * Checks the grouping of people by the first letter of their names and the search among them, with
 * names that are hard to read aloud or missing.
 */
import { expect, test } from 'vitest'
import { byLetter, finder } from './contacts'

const people = (...names: (string | undefined)[]) => names.map((nickName, index) => ({ personId: String(index), nickName }))

test('people stand under the letter that their names are spoken with, in the order of the server', () => {
  // As surnames, 单 is read Shan and 曾 Zeng. A sign without a reading is passed over, so 𠮷田 stands
  // under T. Latin letters keep their case, which puts "li ming" last.
  const groups = byLetter(
    people('赵铁柱', '张三', 'Ivan', '单雄信', '曾广贤', '·阿里木', 'Abdul', '𠮷田', 'li ming', '3号岗', '吕仓平', '', undefined, 'Umar', '?'),
  )
  expect(groups.map(({ letter, people }) => [letter, ...people.map(({ nickName }) => nickName)])).toEqual([
    ['A', '·阿里木', 'Abdul'],
    ['L', '吕仓平'],
    ['S', '单雄信'],
    ['T', '𠮷田'],
    ['Z', '赵铁柱', '张三', '曾广贤'],
    ['#', 'Ivan', 'li ming', '3号岗', '', undefined, 'Umar', '?'],
  ])
})

test.each([
  ['三', ['张三丰']],
  ['zsf', ['张三丰']],
  ['ZhangS', ['张三丰']],
  ['zhang san', ['张三丰']],
  ['sanf', ['张三丰']],
  // Not a syllable's beginning.
  ['hang', []],
  ['lv', ['吕布']],
  [' 1390 ', ['吕布']],
  ['安全', ['吕布']],
  ['吕 安全', ['吕布']],
  ['质量 安全', []],
  ['质量', ['Tom']],
  ['tom', ['Tom']],
])('%j finds %j', (text, names) => {
  // The fourth person has only an id, so absent fields must neither match nor throw.
  const everybody = [
    { personId: '1', nickName: '张三丰' },
    { personId: '2', nickName: '吕布', phoneNumber: '13900000000', jobName: '安全员' },
    { personId: '3', nickName: 'Tom', deptName: '质量部' },
    { personId: '4' },
  ]
  expect(everybody.filter(finder(text)).map(({ nickName }) => nickName)).toEqual(names)
})
