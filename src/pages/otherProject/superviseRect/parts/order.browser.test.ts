import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { supervisionRectification_saveOrUpdateData } from '@/api'
import { addPhoto, openTodo, pass, photographed, send, showRectified } from '../../../../../tests/inspections'
import { button, chooseProject, field, freshServer, pick, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)

const sent = async () => (await requestsOf(supervisionRectification_saveOrUpdateData)).at(-1)

test('an order of the supervisors is reported, put right and reviewed', async () => {
  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/otherProject/superviseRect/index', { current: '1' })
  await userEvent.click(page.getByText('1、模板支撑间距过大'))
  await pick('是否处罚', '罚款')
  await userEvent.fill(field('罚款金额(元)'), '80')
  await photographed(() => userEvent.click(page.getByText('添加问题').last()))
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await userEvent.click(button('保存'))
  const id = expect.any(String) as string
  await expect
    .poll(() => requestsOf(supervisionRectification_saveOrUpdateData))
    .toMatchObject([{ contentList: [{}, {}] }, { contentList: [{ contentId: id }, { contentId: id }] }])
  await userEvent.click(button('删除'))
  await send('提交', false)
  expect(await sent()).toMatchObject({ punishmentAmount: 80, whetherRectification: '1' })
  expect(await sent()).not.toHaveProperty('createTime')

  await openTodo('manager', '李建军的监督')
  await send('同意')
  await openTodo('engineer', '李建军的监督')
  await addPhoto('整改文件')
  await expect.element(page.getByText('photo.jpg')).toBeVisible()
  await send()
  await openTodo('罗大锤', '监督（监理）整改-问题整改')
  await showRectified()
  await send()
  await openTodo('engineer', '监督（监理）整改-问题整改')
  await pass()
  await send()
  expect(await sent()).toMatchObject({ contentList: [{ reviewOpinions: '0' }] })
})
