import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveAppFoundationInspection } from '@/api'
import { field, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'
import { button, openTodo, pass, send, showRectified } from '@/form/inspection/walk'

beforeEach(freshServer)

const title = '基坑巡检-班组回复'
const sent = async () => (await requestsOf(saveAppFoundationInspection)).at(-1)

test('a draft says what its problems add up to', async () => {
  await signIn('engineer')
  showPage('/pages/securityMgmt/foundationTrench/index', { current: '1' })
  await userEvent.click(page.getByText('坑边堆载过近'))
  await userEvent.click(page.getByRole('radiogroup', { name: '是否处罚' }).getByText('是'))
  // "No punishment" is left over from before.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  await userEvent.click(field('处罚类型'))
  await userEvent.click(page.getByText('罚款', { exact: true }))
  await userEvent.fill(field('罚款金额(元)'), '50.5')
  await send('提交', false)
  const totals = { punishmentAmount: 50.5, whetherRectification: '1' }
  expect(await sent()).toMatchObject({ ...totals, status: 1, source: '1', transferTaskDto: { formCode: 'e_foundation_inspection' } })
  expect(await sent()).not.toHaveProperty('createTime')
})

test('what a PC has ordered is put right and reviewed on a page of its own', async () => {
  await openTodo('罗大锤', title)
  await expect.element(page.getByRole('heading', { name: '整改回复' })).toBeVisible()
  await showRectified()
  await send()
  expect(await sent()).toMatchObject({ baseCode: '2', rectificationOpinions: '同意', problemList: [{ rectificationPhotoList: [{}] }] })

  await openTodo('水清源', title)
  await expect.element(page.getByRole('heading', { name: '再次验收' })).toBeVisible()
  await pass()
  await send()
  expect(await sent()).toMatchObject({ baseCode: '3', reviewOpinions: '同意', problemList: [{ reviewOpinions: '0' }] })
})
