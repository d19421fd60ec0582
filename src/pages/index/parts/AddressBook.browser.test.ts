/*
 * Draws the address book in a browser and uses it as a person would: by touching the strip of
 * letters, scrolling, calling and searching. Each test starts with a fresh server and signs in to
 * a unit, which decides whose people are listed. The component is mounted without the app around
 * it, so opened pages are read from the page stack and calls from a mock. Some answers are
 * replaced to bring about missing numbers, failures and people whom only the server finds.
 */
import { h } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import '@/pageSource'
import { startSession } from '@/account/session'
import { addressBookPersonList, getUnitPerson } from '@/api'
import { post } from '@/common/request'
import { callNumber } from '@/platform/links'
import { pages } from '@/platform/pages'
import type { User } from '@/store'
import { answerWith, freshServer, requestsOf } from '../../../../tests/screen'
import AddressBook from './AddressBook.vue'

// Only the call is replaced; the other links work as they do in the app.
vi.mock('@/platform/links', async (original) => ({ ...(await original<object>()), callNumber: vi.fn() }))

beforeEach(async () => {
  // Calls are counted below, and those of an earlier test would otherwise be added.
  vi.mocked(callNumber).mockReset()
  await freshServer()
})

/**
 * Signs in by request instead of through the login page, because a test has to choose the unit.
 */
async function signInTo(unitId: string) {
  const { data } = await post<User>('/appLogin', { userName: 'manager', password: 'Sample@123', unitId })
  startSession(data, data.unitBelongType, [])
}
/**
 * A fixed height gives the list an end on the screen, so that it scrolls and can leave out rows.
 */
const visit = () => render(() => h('div', { style: 'height: 700px' }, h(AddressBook)))

const rows = () => page.getByRole('listitem').elements()
const text = (name: string) => page.getByText(name)
const search = page.getByRole('searchbox')

test('among 5,000 people a thumb finds a letter, and only rows near the screen are drawn', async () => {
  await signInTo('1002')
  visit()
  await expect.element(text('柏文书')).toBeVisible()
  expect(rows().length).toBeLessThan(60)

  const letters = document.querySelector('.letter-index')!
  // The event goes to the strip and not to the letter, with the height of the letter's middle. So
  // the strip has to work out the letter from the position, as it must when a thumb slides.
  const touch = (type: string, letter: string) => {
    const { top, height } = [...letters.children].find((each) => each.textContent!.trim()[0] === letter)!.getBoundingClientRect()
    letters.dispatchEvent(new PointerEvent(type, { clientY: top + height / 2 }))
  }
  touch('pointerdown', 'C')
  touch('pointermove', 'P')
  await expect.element(text('潘施行')).toBeVisible()
  const list = document.querySelector('.address-book-list')!
  const heading = page.getByRole('heading', { name: 'P' }).element()
  // The heading stands exactly at the upper edge of the list, not just somewhere in view.
  expect(heading.getBoundingClientRect().top).toBe(list.getBoundingClientRect().top)

  // Without a touch nothing moves.
  touch('pointerup', 'P')
  touch('pointermove', 'B')
  await expect.element(text('潘施行')).toBeVisible()

  list.scrollTo({ top: list.scrollHeight })
  // Zero digits allow a difference of less than half a pixel.
  await vi.waitFor(() => expect(rows().at(-1)!.getBoundingClientRect().bottom).toBeCloseTo(list.getBoundingClientRect().bottom, 0))
  expect(rows().length).toBeLessThan(60)
})

test('a tap calls, also when the list came without numbers', async () => {
  await signInTo('1001')
  // The real number is asked for before the list is replaced by one that lacks it.
  const { data } = await post<{ personId: string; nickName: string; phoneNumber: string }[]>(addressBookPersonList, { vagueSearch: '周明远', noPage: true })
  const [{ personId, nickName, phoneNumber }] = data as [(typeof data)[0]]
  await answerWith(addressBookPersonList, {
    answer: {
      data: [
        { personId, nickName },
        { personId: '2', nickName: '钱多', phoneNumber: '110' },
      ],
    },
  })
  visit()
  await page.getByRole('button', { name: '呼叫钱多' }).click()
  expect(callNumber).toHaveBeenLastCalledWith('110')
  await page.getByRole('button', { name: '呼叫周明远' }).click()
  // This number isn't in the list and has to be fetched first, hence the wait.
  await vi.waitFor(() => expect(callNumber).toHaveBeenLastCalledWith(phoneNumber))
  // Now the person's own record has no number either, so the count stays at two: one call to 110
  // and one to the fetched number.
  await answerWith(getUnitPerson, { answer: { data: { nickName } } })
  await page.getByRole('button', { name: '呼叫周明远' }).click()
  expect(callNumber).toHaveBeenCalledTimes(2)

  await text('周明远').click()
  expect(pages.at(-1)).toMatchObject({ route: 'pages-addressbook/pages/personalDetail/index', query: { personId } })
})

test('the phone finds people as one types, and the server those that it knows more of', async () => {
  await signInTo('1001')
  visit()
  await expect.element(text('柏文书')).toBeVisible()
  // A full stop at the end, a wide space within and the first letters of the syllables all lead to
  // the same person.
  for (const typed of ['何安平。', '安　平', 'hap']) {
    await search.fill(typed)
    await expect.poll(() => rows().map((row) => row.querySelector('span')!.firstChild!.textContent!.trim())).toEqual(['何安平'])
  }
  // Still only the request that loaded the list: typing alone asks the server nothing.
  expect(await requestsOf(addressBookPersonList)).toEqual([{ noPage: true }])

  await answerWith(addressBookPersonList, { answer: { data: [{ personId: 'new', nickName: '新来的' }] } })
  // Enter does ask it, and its people are shown together with those found on the phone.
  await userEvent.keyboard('{Enter}')
  await expect.element(text('新来的')).toBeVisible()
  await expect.element(text('何安平')).toBeVisible()
  expect(await requestsOf(addressBookPersonList)).toEqual([{ noPage: true }, { vagueSearch: 'hap', noPage: true }])

  await search.fill('查无此人')
  await expect.element(page.getByText('没有找到，换个关键字试试')).toBeVisible()
  await expect.element(text('组织架构')).toBeVisible()
})

test('a failed load can be tried again; later visits begin with the people of the last one', async () => {
  await signInTo('1001')
  await answerWith(addressBookPersonList, { answer: 500 })
  const first = visit()
  await page.getByRole('button', { name: '点按重试' }).click()
  await expect.element(text('柏文书')).toBeVisible()
  first.unmount()

  // Two failures, one for loading the list and one for the search, so whoever is shown comes from
  // the visit before.
  await answerWith(addressBookPersonList, { answer: 500, times: 2 })
  const second = visit()
  await expect.element(text('柏文书')).toBeVisible()
  await search.fill('苏')
  await userEvent.keyboard('{Enter}')
  await expect.element(text('苏婉清')).toBeVisible()
  second.unmount()

  // Not with those of another unit, though.
  await signInTo('1002')
  await answerWith(addressBookPersonList, { answer: 500 })
  visit()
  await expect.element(page.getByRole('button', { name: '点按重试' })).toBeVisible()
})
