/*
 * Works the to-do list as a user does over a day: agreeing, searching, changing tabs, opening
 * items and following notices. Each test starts signed in, with the waiting items drawn. What the
 * list shows is compared with the requests it made, with the badge in the store and with the stack
 * of pages. Items are also answered behind the list's back, and answers are lost or held, to see
 * whether the list finds its way back to the server's state.
 */
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { batchHandleCs, WAITING_LIST, waitingProcessThing_agree, waitingProcessThing_appGetById } from '@/api'
import { post } from '@/common/request'
import { fun_date } from '@/common/time'
import { openPage, pages, pressBack } from '@/platform/pages'
import { keep, store, type TodoRow } from '@/store'
import { openListed } from '@/todo/navigator'
import { answerWith, button, comeBack, freshServer, release, requestsOf, seeAgain, showPage, signIn, waitingFor } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  // An item left from a notice would be opened by the list as soon as it appears.
  store.payloadInfo = {}
  showPage('/components/toDo/toDo')
  await expect.element(agree().first()).toBeVisible()
})
// One test sets the clock to the next day, and the others must not inherit that.
afterEach(() => void vi.useRealTimers())
const agree = () => page.getByRole('button', { name: '同意', exact: true })

test('an item is agreed to from the list, and the badge follows', async () => {
  const waiting = store.waitDnoTotal
  const title = agree().first().element().closest('.to-do-row')!.querySelector('p')!.textContent!
  // Several items may have the same title, so their number is compared and not whether the title
  // is there.
  const listed = () => page.getByText(title, { exact: true }).elements().length
  const before = listed()
  await answerWith(waitingProcessThing_agree, { answer: { msg: '服务器忙' } })
  // The first 同意 is refused with the server's message and leaves the item where it was; the second
  // goes through.
  for (const told of ['服务器忙', '提交成功']) {
    await userEvent.click(agree().first())
    await userEvent.click(page.getByRole('button', { name: '确定', exact: true }))
    await expect.element(page.getByText(told)).toBeVisible()
  }
  await expect.poll(() => [listed(), store.waitDnoTotal]).toEqual([before - 1, waiting - 1])
  // Agreeing from the list opens no page.
  expect(pages).toHaveLength(2)

  await userEvent.click(page.getByText('已处理'))
  await expect.element(page.getByRole('link').first()).toHaveTextContent(title)
  expect(agree().elements()).toHaveLength(0)
})

test('who is asked to look into the list after 同意 got no answer has it before him as it is now', async () => {
  // A bare text is no answer the app can read, so it can't know whether the item was agreed to.
  await answerWith(waitingProcessThing_agree, { answer: 'text' })
  await userEvent.click(agree().first())
  await userEvent.click(page.getByRole('button', { name: '确定', exact: true }))
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  // The first request drew the list; the second comes without a tap, so the user sees the present
  // state when he looks.
  await expect.poll(() => requestsOf(WAITING_LIST)).toHaveLength(2)
  await expect.element(agree().first()).toBeVisible()
})

test('what was answered at a PC is gone from the list on the next morning, as soon as the phone has a network', async () => {
  // Only items with isShowAgree 0 can be agreed to from the list.
  const [answered] = (await waitingFor('')).filter(({ isShowAgree }) => String(isShowAgree) === '0')
  const listed = page.getByText(answered!.title!, { exact: true })
  await expect.element(listed).toBeVisible()
  // Sent past the page, as if from another device: the list still shows the item.
  await post(waitingProcessThing_agree, answered)
  // Two readings are lost, so a tap on the notice doesn't help either, and the old rows have to
  // stay readable.
  await answerWith(WAITING_LIST, { answer: 'lost', times: 2 })
  vi.setSystemTime(`${fun_date(1)}T07:00`)
  seeAgain()
  await userEvent.click(button('列表没有更新，点按刷新'))
  // The button in the list already tells of the failure, so no message comes on top.
  expect(page.getByText('请求失败').elements()).toEqual([])
  await expect.poll(() => requestsOf(WAITING_LIST)).toHaveLength(4)
  await expect.element(button('列表没有更新，点按刷新')).toBeVisible()
  await expect.element(listed).toBeVisible()
  // The return of the network is enough; nobody taps again.
  dispatchEvent(new Event('online'))
  await expect.element(listed).not.toBeInTheDocument()
  await expect.element(button('列表没有更新，点按刷新')).not.toBeInTheDocument()
})

test('what was answered at a PC meanwhile leaves the list with 同意, with a look at it, and by itself after half an hour', async () => {
  const rows = (await waitingFor('')).filter(({ isShowAgree }) => String(isShowAgree) === '0')
  // Answers a row elsewhere, lets `act` do what the user would do, and expects the row to be gone.
  // The row must be seen first, or its absence would prove nothing.
  async function leaves(place: number, act: (row: TodoRow) => unknown) {
    const row = rows[place]!
    const listed = page.getByText(row.title!, { exact: true })
    await expect.element(listed).toBeVisible()
    await post(waitingProcessThing_agree, row)
    await act(row)
    await expect.element(listed).not.toBeInTheDocument()
  }
  await leaves(0, async () => {
    await userEvent.click(agree().first())
    await userEvent.click(button('确定'))
  })
  await leaves(1, async (row) => {
    await openListed(row, rows, { type: 0 })
    await expect.element(page.getByText('流程信息')).toBeVisible()
    // Otherwise he looks in vain for its 同意.
    await expect.element(page.getByRole('alert')).toHaveTextContent('该待办已处理或已撤回')
    pressBack()
  })
  // Nothing is tapped here: coming back to the app after a while has to be enough.
  await leaves(2, () => comeBack())
})

test('the badge counts what waits, whatever was searched or handled', async () => {
  const waiting = store.waitDnoTotal
  await userEvent.fill(page.getByPlaceholder('按标题搜索'), ' 试用期 ')
  await userEvent.keyboard('{Enter}')
  await expect.element(agree()).not.toBeInTheDocument()
  await userEvent.click(page.getByText('已处理'))
  // The button that marks copies as read belongs to the waiting tab only.
  await expect.element(page.getByText('抄送一键已读')).not.toBeInTheDocument()
  await expect.poll(() => requestsOf(WAITING_LIST)).toHaveLength(3)
  const asked = await requestsOf(WAITING_LIST)
  // The blanks around the search are cut. Type 0 asks for what waits and 2 for what is handled;
  // the search goes along to the other tab, and both begin at page 1 again.
  expect(asked.map(({ type, vagueSearch, page }) => [type, vagueSearch, page])).toEqual([
    [0, '', 1],
    [0, '试用期', 1],
    [2, '试用期', 1],
  ])
  // The shorter result of a search must not be taken for the number that waits.
  expect(store.waitDnoTotal).toBe(waiting)
})

test('an item opens without a word where the rows that follow it can’t be read yet', async () => {
  const rows = await waitingFor('合同')
  const asked = async () => (await requestsOf(WAITING_LIST)).length
  const before = await asked()
  await answerWith(WAITING_LIST, { answer: 'lost' })
  // Given only the first of the rows, the opened item has to ask for those after it, and that
  // request is the one that gets lost.
  await openListed(rows[0]!, rows.slice(0, 1), { type: 0 })
  await expect.poll(asked).toBeGreaterThan(before)
  await expect.element(page.getByText('处理记录', { exact: true })).toBeVisible()
  // The user asked for the item and not for its successors, so their failure stays silent.
  expect(page.getByText('请求失败').elements()).toEqual([])
})

test('a search that is only typed changes nothing until its user turns to the other tab', async () => {
  await userEvent.fill(page.getByPlaceholder('按标题搜索'), '试用期')
  await userEvent.click(page.getByText('抄送一键已读'))
  await userEvent.click(page.getByRole('button', { name: '确定', exact: true }))
  // The request covers what the list shows. With the typed word in it, it would mark other items
  // than those the user sees.
  await expect.poll(() => requestsOf(batchHandleCs)).toMatchObject([{ page: 1, limit: 10, vagueSearch: '' }])
  await expect.poll(() => requestsOf(WAITING_LIST)).toHaveLength(2)
  expect((await requestsOf(WAITING_LIST)).map(({ vagueSearch }) => vagueSearch)).toEqual(['', ''])
  await userEvent.click(page.getByText('已处理'))
  // Changing the tab takes up the typed text without Enter.
  await expect.poll(async () => (await requestsOf(WAITING_LIST))[2]).toMatchObject({ type: 2, vagueSearch: '试用期' })
})

test('a push that tells of an item opens nothing once the user has found it by himself', async () => {
  // Puts the id where a tapped notice leaves it, without a real push.
  const tellOf = (row?: TodoRow) => keep('payloadInfo', { id: row!.id })
  const first = (await waitingFor('')).find(({ isShowAgree }) => String(isShowAgree) === '0')
  tellOf(first)
  await userEvent.click(agree().first())
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Agreeing from the list is one way of finding the item, so its notice is dropped.
  expect(store.payloadInfo).toEqual({})

  const plans = await waitingFor('工程总监审批')
  tellOf(plans[0])
  await openListed(plans[0]!, plans, { type: 0 })
  // Opening it is another.
  expect(store.payloadInfo).toEqual({})
  // It comes late, while the item is open.
  tellOf(plans[0])
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('提交并关闭'))
  // The late notice must not open the item again after it was handled: the list is on top once
  // more.
  await expect.poll(() => pages).toHaveLength(2)
  // No item was fetched by its id, which is how a notice would open one.
  expect(await requestsOf(waitingProcessThing_appGetById)).toEqual([])

  // Its notice may still lie on the phone.
  tellOf(first)
  // The notice of an item already handled gets a message and no page, once the list is opened
  // anew.
  openPage('/components/toDo/toDo')
  await expect.element(page.getByText('该待办已处理或已撤回')).toBeVisible()
})

test('the item of a notice waits for the next sign-in where the server has ended the last one', async () => {
  const [plan] = await waitingFor('工程总监审批')
  keep('payloadInfo', { id: plan!.id })
  await answerWith(waitingProcessThing_appGetById, { answer: 401 })
  openPage('/components/toDo/toDo')
  await expect.poll(() => requestsOf(waitingProcessThing_appGetById)).toHaveLength(1)
  // The id has to outlast the refused request; without it the user would sign in and never reach
  // the item.
  await expect.poll(() => store.payloadInfo.id).toBe(plan!.id)
})

test('the item of a notice doesn’t cover the one that was tapped meanwhile', async () => {
  const [told, tapped] = await waitingFor('工程总监审批')
  keep('payloadInfo', { id: told!.id })
  // Holds the notice's item back long enough for the user to open another one.
  await answerWith(waitingProcessThing_appGetById, { held: true })
  openPage('/components/toDo/toDo')
  await expect.poll(() => requestsOf(waitingProcessThing_appGetById)).toHaveLength(1)
  await openListed(tapped!, [tapped!], { type: 0 })
  await release()
  // The answer comes too late to be shown, so the id is kept for later instead of being lost.
  await expect.poll(() => store.payloadInfo.id).toBe(told!.id)
  expect(pages.at(-1)!.query.id).toBe(tapped!.businessId)
  pressBack()
  // Going back shows the list again, and now nothing is in the way of the noticed item.
  await expect.poll(() => pages.at(-1)!.query.id).toBe(told!.businessId)
})

test('an item that a notice has led away from opens once, with what was typed there, and what is handled behind it leaves each list', async () => {
  const [plan, other] = (await waitingFor('')).filter(({ isShowAgree }) => String(isShowAgree) === '0')
  const open = (row: TodoRow) => openListed(row, [row], { type: 0 })
  const comment = page.getByRole('textbox', { name: '处理意见' })
  // Counts links on covered pages too: with two lists open an item is there twice.
  const isListed = () => page.getByRole('link', { includeHidden: true }).filter({ hasText: other!.title }).elements().length
  await open(plan!)
  await userEvent.click(button('同意'))
  await userEvent.fill(comment, '周五前完成')
  // A second list now lies over the item with its half-written comment, as after a tap on a
  // notice.
  openPage('/components/toDo/toDo')
  await expect.poll(isListed).toBe(2)
  await open(other!)
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  // On a slow network the lists are read only later.
  await answerWith(WAITING_LIST, { held: true, times: 2 })
  await userEvent.click(button('提交并关闭'))
  // What remains is the first page, the list, the open plan and the second list.
  await expect.poll(() => pages).toHaveLength(4)
  // Both readings are still held, so the row can only have been taken out by the app itself, in
  // both lists.
  expect(isListed()).toBe(0)
  await release()

  await open(plan!)
  // The stack gets shorter: the app goes back to the page of the plan and closes the list above
  // it. A second page for the same item would have an empty comment.
  expect(pages).toHaveLength(3)
  await userEvent.click(button('同意'))
  await expect.element(comment).toHaveValue('周五前完成')
})
