/*
 * Checks the functions that read, search and join people, without drawing anything. One small
 * organisation is flattened once into `nodes`; the tests pick nodes from it by name and pass them
 * on, and none of them changes it.
 */
import { expect, test } from 'vitest'
import { flatten } from '../FlatTree/flatTree'
import type { Person } from '@/common/people'
import { chosenPeople, jobsIn, matcher, readEntry, type Department, type Entry } from './people'

const site: Person = { userId: '1', nickName: '周明远', deptId: 'd2', deptName: '云湖花园项目部', jobCode: 'PM', jobName: '项目经理' }
const centre: Person = { ...site, deptId: 'd1', deptName: '工程中心', jobCode: 'CD', jobName: '工程总监', jobNames: '工程总监,总工' }
/**
 * Without an id these two can be told apart just by their nodes.
 */
const guests: Person[] = ['张三', '李四'].map((nickName) => ({
  userId: '',
  nickName,
  type: '组员',
  supplierType: '钢筋班组',
  supplierName: `${nickName[0]}记劳务`,
}))
/**
 * The departments have `childrenList` missing, null and empty, and all three must read as having
 * none below.
 */
const group: Department = {
  deptId: 'd0',
  deptName: '示例集团',
  sysJobList: [{ jobName: '董事长' }],
  childrenList: [
    { deptId: 'd1', deptName: '工程中心', userSimpleInfoVoList: [centre, ...guests] },
    { deptId: 'd2', deptName: '云湖花园项目部', userSimpleInfoVoList: [site], childrenList: null },
    { deptId: 'd3', deptName: '信息部', childrenList: [] },
  ],
}
const nodes = flatten<Entry>([group], (entry) => readEntry(entry, false))
const named = (...names: string[]) => nodes.filter(({ name }) => names.includes(name))

// The joined fields come from both places, but `parents` belongs to the first alone.
test('someone ticked in two places comes once, with both', () => {
  const [person, ...others] = chosenPeople(named('周明远'))
  expect(others).toEqual([])
  expect(person).toMatchObject({
    userId: '1',
    type: 'user',
    deptId: 'd1,d2',
    deptName: '工程中心,云湖花园项目部',
    jobCode: 'CD,PM',
    jobName: '工程总监,项目经理',
    parents: [
      { deptId: 'd0', deptName: '示例集团' },
      { deptId: 'd1', deptName: '工程中心' },
    ],
  })
})

// Departments share one key and so become one record. It comes first because 工程中心 precedes its
// people in the tree.
test('people without an account stay apart, ticked departments are one record', () => {
  expect(chosenPeople(named('张三', '李四', '工程中心', '信息部'))).toMatchObject([
    { type: 'dept', deptId: 'd1,d3', deptName: '工程中心,信息部', jobName: '' },
    { nickName: '张三', type: '组员', deptId: '' },
    { nickName: '李四', type: '组员', deptId: '' },
  ])
})

// Text and jobs must both fit, so 张 with 总工 finds nobody. 总工 stands in `jobNames` of one place,
// hence a single 周明远.
test.each([
  { text: '明', jobs: [], found: ['周明远', '周明远'] },
  { text: '项目', jobs: [], found: ['云湖花园项目部', '周明远'] },
  { text: '', jobs: ['总工', '施工员'], found: ['周明远'] },
  { text: '张', jobs: ['总工'], found: [] },
  { text: '李记', jobs: [], found: ['李四'] },
  { text: '钢筋', jobs: [], found: ['张三', '李四'] },
])('"$text" with jobs $jobs finds $found', ({ text, jobs, found }) => expect(nodes.filter(matcher(text, jobs)!).map(({ name }) => name)).toEqual(found))

// 工程总监 stands in both `jobName` and `jobNames` but is listed once.
test('the jobs of departments and of their people can be filtered by', () => expect(jobsIn(nodes)).toEqual(['董事长', '工程总监', '总工', '项目经理']))

test('an empty department is chosen like a person, unless it opens on nothing', () => {
  expect(named('信息部')[0]!.isBranch).toBe(false)
  expect(flatten<Entry>([group], (entry) => readEntry(entry, true)).at(-1)).toMatchObject({ name: '信息部', isBranch: true })
})
