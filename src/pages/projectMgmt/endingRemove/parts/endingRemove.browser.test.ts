import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { closing_output_management_detail_saveOrUpdateData, closing_output_management_saveOrUpdateData } from '@/api'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '@/components/UploadImg/sampleFiles'
import { pages } from '@/platform/pages'
import { agree, chooseProject, field, freshServer, openWaiting, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)

const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
const stored = () => expect.element(page.getByText('提交成功')).toBeVisible()

async function finish() {
  await userEvent.click(field('完成日期'))
  await userEvent.click(button('确定'))
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('添加照片'))
  await userEvent.click(page.getByText('从相册选图'))
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await agree()
  await stored()
}

test('two items run through a flow each, to their end', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toHaveValue('配电房门锁更换')
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('待销项').nth(1)).toBeVisible()

  await openWaiting('地坪修补')
  await finish()
  // Who is both is asked once.
  await openWaiting('门锁更换')
  await finish()
  await signIn('罗大锤')
  await openWaiting('地坪修补')
  await finish()

  await signIn('窦质优')
  for (const title of ['地坪修补', '门锁更换']) {
    await openWaiting(title)
    await userEvent.click(button('同意'))
    await userEvent.click(button('确定'))
    await agree()
    await stored()
  }
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index', { current: '1' })
  await expect.element(page.getByText('已销项').nth(1)).toBeVisible()
})

test('who finishes keeps what the other has finished meanwhile', async () => {
  await signIn('engineer')
  await openWaiting('屋面防水')
  const { id: closingOutputManagementDetailId } = pages.at(-1)!.query
  await post(closing_output_management_detail_saveOrUpdateData, { closingOutputManagementDetailId, teamFinishRemark: '已清理' })
  await finish()
  const [, sent] = await requestsOf(closing_output_management_detail_saveOrUpdateData)
  expect(sent).toMatchObject({ responsibleUserOutputPhotoList: [{}], teamFinishRemark: '已清理' })
})

test('a removed item stays away, and a saved one is not there twice', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toBeVisible()
  // Those of the photos have the same name.
  await userEvent.click([...document.querySelectorAll('header [aria-label=删除]')].at(-1)!)
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  for (const remark of ['一', '二']) {
    await userEvent.fill(field('备注'), remark)
    await userEvent.click(button('保存'))
    await expect.element(page.getByText('保存成功')).toBeVisible()
  }
  const [first, second] = await requestsOf<{ closingOutputManagementDetailDeleteIds: string[]; detailList: object[] }>(
    closing_output_management_saveOrUpdateData,
  )
  expect(first!.closingOutputManagementDetailDeleteIds).toHaveLength(1)
  expect(second).toMatchObject({ status: 0, closingOutputManagementDetailDeleteIds: [], detailList: [{ outputContent: '地下车库地坪修补' }] })
  expect(field('销项内容').elements()).toHaveLength(1)
})

test('a plan that is found again after the sign-in had run out removes its own items only', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toBeVisible()
  await userEvent.click([...document.querySelectorAll('header [aria-label=删除]')].at(-1)!)
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(field('销项内容')).toHaveValue('地下车库地坪修补')
  await signIn('manager')
  showPage('/pages/opinionBox/index')

  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const [sent] = await requestsOf<{ closingOutputManagementDetailDeleteIds: string[] }>(closing_output_management_saveOrUpdateData)
  expect(sent).toMatchObject({ engineeringName: '锦绣新城', closingOutputManagementId: expect.any(String) })
  expect(sent!.closingOutputManagementDetailDeleteIds).toHaveLength(1)
})

test('what is deleted in the list can’t be sent from the first tab', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toBeVisible()
  await userEvent.click(page.getByText('列表', { exact: true }))
  await userEvent.click(page.getByRole('button', { name: '删除' }).last())
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('删除成功')).toBeVisible()
  await userEvent.click(page.getByText('发起', { exact: true }))
  await expect.element(field('销项内容')).toHaveValue('')
})
