import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveAppFoundationInspection, WAITING_LIST } from '@/api'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '@/components/UploadImg/sampleFiles'
import type { TodoRow } from '@/store'
import { openRow } from '@/todo/navigator'
import { field, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)

const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
const sent = async () => (await requestsOf(saveAppFoundationInspection)).at(-1)

/** Opens the item as the to-do centre does. */
async function openTodo(title: string) {
  const { data } = await post<TodoRow[]>(WAITING_LIST, { type: 0, vagueSearch: title, noPage: true })
  showPage('/pages/securityMgmt/foundationTrench/index', { current: '1' })
  await openRow(data[0]!, { tab: 0 })
  await expect.element(page.getByText('流程信息').last()).toBeVisible()
}
async function submit(asks = true) {
  await userEvent.click(button('提交'))
  if (asks) await userEvent.click(button('确定'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('提交成功')).toBeVisible()
}

test('a draft says what its problems add up to; a rectification is answered with photos and reviewed', async () => {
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
  await submit(false)
  expect(await sent()).toMatchObject({
    status: 1,
    source: '1',
    punishmentAmount: 50.5,
    whetherRectification: '1',
    transferTaskDto: { formCode: 'e_foundation_inspection' },
  })
  expect(await sent()).not.toHaveProperty('createTime')

  await signIn('罗大锤')
  await openTodo('基坑巡检-班组回复')
  willChoose(await samplePhoto())
  await userEvent.click(field('整改照片'))
  await userEvent.click(page.getByText('从相册选图'))
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
  await submit()
  expect(await sent()).toMatchObject({ baseCode: '2', rectificationOpinions: '同意', problemList: [{ rectificationPhotoList: [{}] }] })

  await signIn('水清源')
  await openTodo('基坑巡检-班组回复')
  await userEvent.click(page.getByRole('radio', { name: '合格', exact: true }))
  await submit()
  expect(await sent()).toMatchObject({ baseCode: '3', problemList: [{ reviewOpinions: '0' }] })
})
