/*
 * Checks when a confirmation dialog offers the next pending item, how the choice reaches the
 * asker, and when a question is dropped. Before each test a form is opened on top of the to-do
 * page and registered as lying on a walk; a case then alters that setting, asks, and reads the
 * shared `modalStore`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { currentPage, goBack, openPage, restartAt, usePageSource } from '@/platform/pages'
import type { TodoWalk } from '.'
import { cancelModal, confirmModal, hintDel, hintSub, modalStore, pendingItems } from './modal'

vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

beforeEach(() => {
  restartAt('/components/toDo/toDo')
  openPage('/pages/car/add')
  // An empty walk is enough, since `hasNext` only tests that there is one.
  pendingItems.set(currentPage()!, { row: {}, walk: {} as TodoWalk })
})

test.each([
  ['a form from the pending items', () => {}, () => hintSub(), true],
  ['one from the handled items', () => pendingItems.delete(currentPage()!), () => hintSub(), false],
  ['one that a notice has led to', () => pendingItems.set(currentPage()!, { row: {} }), () => hintSub(), false],
  ['the to-do centre itself', () => goBack(), () => hintSub(), false],
  ['a question of its own', () => {}, () => hintSub({ title: '是否要重新评审？' }), false],
  ['a deletion', () => {}, () => hintDel(), false],
])('whether %s offers the next item', (_, given, ask, offered) => {
  // Has to come before the question, because `hasNext` is read once, while asking.
  given()
  void ask()
  expect(modalStore).toMatchObject({ show: true, isNextRow: offered })
})

test('the choice goes to the caller', async () => {
  const next = hintSub()
  confirmModal(true)
  expect(await next).toEqual({ goNext: true })

  const deletion = hintDel()
  expect(modalStore).toMatchObject({ title: '确认删除吗？', confirmColor: '#df334f' })
  cancelModal()
  expect(await deletion).toBe(false)
})

test('a question ends with its page, and when another takes its place', async () => {
  const first = hintSub({ title: '一' })
  const second = hintSub({ title: '二' })
  // The second question settles the first with undefined before it takes over the dialog, so no
  // caller is left waiting.
  expect(await first).toBeUndefined()
  expect(modalStore).toMatchObject({ title: '二', content: '' })
  goBack()
  expect(await second).toBeUndefined()
  expect(modalStore.show).toBe(false)
})
