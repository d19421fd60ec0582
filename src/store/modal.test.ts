import { beforeEach, expect, test, vi } from 'vitest'
import { goBack, openPage, restartAt, usePageSource } from '@/platform/pages'
import { store } from '.'
import { cancelModal, confirmModal, hintDel, hintSub, modalStore } from './modal'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

beforeEach(() => {
  restartAt('/components/toDo/toDo')
  openPage('/pages/car/add')
  store.isNextRow = true
  store.isSubmitNextRow = false
})

test.each([
  ['a form from the pending items', () => {}, () => hintSub(), true],
  ['one from the handled items', () => (store.isNextRow = false), () => hintSub(), false],
  ['the to-do centre itself', () => goBack(), () => hintSub(), false],
  ['a question of its own', () => {}, () => hintSub({ title: '是否要重新评审？' }), false],
  ['a deletion', () => {}, () => hintDel(), false],
])('whether %s offers the next item', (_, given, ask, offered) => {
  given()
  void ask()
  expect(modalStore).toMatchObject({ show: true, isNextRow: offered })
})

test('the choice goes to the caller, and the to-do list hears of the next item', async () => {
  const next = hintSub()
  confirmModal(true)
  expect(await next).toEqual({ goNext: true })
  expect(store.isSubmitNextRow).toBe(true)

  const deletion = hintDel()
  expect(modalStore).toMatchObject({ title: '确认删除吗？', confirmColor: '#df334f' })
  cancelModal()
  expect(await deletion).toBe(false)
})

test('a question ends with its page, and when another takes its place', async () => {
  const first = hintSub({ title: '一' })
  const second = hintSub({ title: '二' })
  expect(await first).toBeUndefined()
  expect(modalStore).toMatchObject({ title: '二', content: '' })
  goBack()
  expect(await second).toBeUndefined()
  expect(modalStore.show).toBe(false)
})
