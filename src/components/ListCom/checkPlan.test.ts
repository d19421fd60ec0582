/*
 * Runs plans through `checkPlan` and compares the one message that comes back, or `undefined` for
 * a plan that may be submitted.
 */
import { expect, test } from 'vitest'
import { checkPlan } from './checkPlan'

const led = { deptUserName: '周明远' }
const together = [
  { item: '272', needs: '257', message: '勾选专家论证时，请勾选技术策划' },
  { item: '人员招聘', needs: '项目人员配置策划', message: '一并勾选' },
]
/**
 * Found by its id, while `hiring` below is found by its project name; `checkPlan` accepts either.
 */
const argument = { referenceId: '272', project: '专家论证', ...led }
const hiring = { referenceId: '1', project: '人员招聘', responsibilityDeptId: 'd1', ...led }

test.each([
  { items: [], says: '请勾选策划内容' },
  { items: undefined, rules: { none: '请勾选' }, says: '请勾选' },
  { items: [argument], says: '勾选专家论证时，请勾选技术策划' },
  { items: [argument, { referenceId: 257 as never, ...led }], says: undefined },
  { items: [hiring], says: '一并勾选' },
  { items: [hiring], rules: {}, says: undefined },
  { items: [{ ...hiring, deptUserName: '' }], rules: {}, says: '人员招聘责任人不能为空' },
  { items: [{ ...hiring, deptUserName: '' }], rules: { people: false }, says: undefined },
  // There is nobody to choose from.
  { items: [{ ...hiring, responsibilityDeptId: '', deptUserName: '' }], rules: {}, says: undefined },
])('a plan is told $says', ({ items, rules, says }) => {
  // Rows without `rules` get the pairs above. `rules: {}` leaves `together` empty, so `hiring`
  // alone passes there.
  expect(checkPlan(items, rules ?? { together })).toBe(says)
})
