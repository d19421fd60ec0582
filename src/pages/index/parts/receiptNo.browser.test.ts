/*
 * Drives the receipt number form on the home page through the real keyboard and checks the outcome
 * on the page stack or in the messages shown. Before each test the server is reset, an engineer
 * signs in and chooses a project, and the page opens with the form showing. A test sets the
 * server's answer first and presses Enter afterwards, because the answer has to be waiting when
 * the lookup goes out.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { materialReceive_getByReceiptNo } from '@/api'
import { pages } from '@/platform/pages'
import { answerWith, chooseProject, freshServer, release, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
  await chooseProject('云湖花园一期')
  showPage('/pages/index/index', { openReceiptNo: 'true' })
})

const typeCode = (text: string) => userEvent.fill(page.getByPlaceholder('请输入四位收货码'), text)

test("the keyboard's own key looks a code up, once", async () => {
  await typeCode('收货码：3171')
  await answerWith(materialReceive_getByReceiptNo, { held: true })
  // The answer is held, so the second Enter falls while the first lookup is still under way; it
  // must not send another.
  await userEvent.keyboard('{Enter}{Enter}')
  await expect.poll(() => requestsOf(materialReceive_getByReceiptNo)).toHaveLength(1)
  await release()
  await expect.poll(() => pages.slice(1).map(({ route }) => route)).toEqual(['pages/index/index', 'pages/supplier/orderMgmt/deliveryMgmt/materialScan'])
})

test('a code that leads nowhere is told, also by empty fields; earlier receipts are offered', async () => {
  await typeCode('3171')
  await answerWith(materialReceive_getByReceiptNo, { answer: { data: { deliveryManageVo: null, materialReceiveVOList: null } } })
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('无数据')).toBeVisible()
  // Here deliveryManageVo is absent instead of null.
  await answerWith(materialReceive_getByReceiptNo, { answer: { data: { materialReceiveVOList: [{ materialReceiveId: '7', applicationNo: 'SL-7' }] } } })
  await userEvent.keyboard('{Enter}')
  await userEvent.click(page.getByText('SL-7'))
  await userEvent.click(page.getByRole('button', { name: '确认' }))
  expect(pages.at(-1)).toMatchObject({ route: 'pages/supplier/orderMgmt/deliveryMgmt/materialScan', query: { materialReceiveId: '7' } })
})
