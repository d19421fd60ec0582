/*
 * Runs formValidate and inputValidate and checks both their results and the toast. The helper
 * errors turns a rejection into the list of its texts, and a pass into an empty list.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ui } from '@/platform/ui'
import { formValidate, inputValidate, type Rules } from './validate'

vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
beforeEach(() => (ui.toast = undefined))

const rules: Rules = {
  phoneNumber: [
    { pattern: /^1\d{10}$/g, message: '手机号格式不正确' },
    { required: true, message: '请输入手机号' },
  ],
  code: [{ required: true, message: '请输入验证码' }],
  password: [{ validator: (_, value, report) => report(value === 'weak' ? '密码太弱' : undefined) }, { pattern: '^\\w{5,}$', message: '密码太短' }],
}
/**
 * A code of 0 counts as filled in.
 */
const good = { phoneNumber: '13800000000', code: 0, password: 'strong' }

/** The texts of all that is wrong. */
const errors = (values: object, fields?: string | string[]) =>
  formValidate(values, rules, fields).then(
    () => [],
    (error) => error.answer,
  )

test('every field is checked and the first error shown', async () => {
  // The missing phoneNumber fails its pattern and stops there. The password goes on after its
  // validator: weak has 4 characters, and the pattern wants 5.
  expect(await errors({ password: 'weak' })).toEqual(['手机号格式不正确', '请输入验证码', '密码太弱', '密码太短'])
  expect(ui.toast?.text).toBe('手机号格式不正确')
})

test('a right record passes, each time anew', async () => {
  // The second run would fail if the pattern with the flag g went on from where it had stopped.
  expect([await errors(good), await errors(good)]).toEqual([[], []])
  expect(ui.toast).toBeUndefined()
})

// An empty text splits into one empty name, which matches no field, so nothing is checked.
test.each([
  ['phoneNumber', ['手机号格式不正确']],
  ['phoneNumber,code', ['手机号格式不正确', '请输入验证码']],
  [['code'], ['请输入验证码']],
  ['', []],
])('fields %o', async (fields, expected) => expect(await errors({ password: 'weak' }, fields)).toEqual(expected))

test('typed text that does not match is taken back', () => {
  expect([inputValidate('12', /^\d+$/), inputValidate('', /^\d+$/)]).toEqual(['12', ''])
  expect(ui.toast).toBeUndefined()
  expect(inputValidate('x', /^\d+$/)).toBeUndefined()
  expect(ui.toast).toMatchObject({ text: '输入错误' })
})
