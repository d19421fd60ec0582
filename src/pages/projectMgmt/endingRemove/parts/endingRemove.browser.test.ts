/*
 * Takes closing items through their life in the browser: prepared as one plan, finished by those
 * responsible, inspected and closed. Around that it checks what happens when people hand items on,
 * work at the same time, lose their sign-in or get no answer from the server. The tests act
 * through the page and then compare the requests that were sent, as that is where a lost, doubled
 * or overwritten item shows. Record pages are opened from the waiting tasks of whoever is signed
 * in, so the order of the users matters.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import {
  closing_output_management_detail_saveOrUpdateData,
  closing_output_management_engineering_draft,
  closing_output_management_saveOrUpdateData,
  getEngineerAppList,
} from '@/api'
import { loginOut } from '@/common/loginOut'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { goBack, pages } from '@/platform/pages'
import { keep } from '@/store'
import {
  agree,
  answerWith,
  button,
  choosePerson,
  chooseProject,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  requestsOf,
  showPage,
  signIn,
} from '../../../../../tests/screen'

// The tests submit, delete and finish the same sample items, so none may find what another has
// left.
beforeEach(freshServer)

const stored = () => expect.element(page.getByText('提交成功')).toBeVisible()

/**
 * Fills in the date and photo of whichever part the open item asks of the user, and waits until it
 * is stored. The photo has to be arranged before the album is opened.
 */
async function finish() {
  await chooseToday('完成日期')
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
  // Waits for the project's plan to arrive; a submit before that would send an empty form.
  await expect.element(field('销项内容').nth(1)).toHaveValue('配电房门锁更换')
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('待销项').nth(1)).toBeVisible()

  await openWaiting('地坪修补')
  await finish()
  // Who is both is asked once.
  await openWaiting('门锁更换')
  await finish()
  await openWaiting('地坪修补', '罗大锤')
  // Kept because the item leaves his waiting list once he has finished, and can then be opened
  // only by its own address.
  const { query } = pages.at(-1)!
  await finish()
  // With the wrong photo he takes that back.
  showPage('/pages/projectMgmt/endingRemove/add', query)
  await userEvent.click(page.getByText('更多'))
  await expect.element(button('撤回')).toBeVisible()

  // The inspection comes last: both items have been finished by everybody named in them.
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
  await openWaiting('屋面防水', 'engineer')
  const { id: closingOutputManagementDetailId } = pages.at(-1)!.query
  // Stored behind the back of the page that is already open, which therefore doesn't know this
  // remark.
  await post(closing_output_management_detail_saveOrUpdateData, { closingOutputManagementDetailId, teamFinishRemark: '已清理' })
  await finish()
  // The first request is the one posted above. The page's own must bring the remark along, or it
  // would wipe out the team's part.
  const [, sent] = await requestsOf(closing_output_management_detail_saveOrUpdateData)
  expect(sent).toMatchObject({ responsibleUserOutputPhotoList: [{}], teamFinishRemark: '已清理' })
})

// An item is handed on twice here, once while it is being finished and once at its inspection, and
// each time the new person gets the same duties as the former.
test('who is handed an item finishes it in the other’s place, and so with its inspection', async () => {
  const handOn = async (title: string, nickName: string) => {
    await openWaiting(title)
    await userEvent.click(page.getByText('更多'))
    await userEvent.click(button('转交'))
    await choosePerson('转交人', nickName)
    await userEvent.fill(field('处理意见'), '请处理')
    await userEvent.click(button('确定'))
    await agree()
    await stored()
  }
  await signIn('engineer')
  await handOn('屋面防水', '水清源')
  await openWaiting('屋面防水', '水清源')
  // Nothing is filled in yet. The deputy must be held to the same required fields as the person he
  // acts for.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('表单字段未填完，请检查后再操作')).toBeVisible()
  await finish()
  // The date and the photo belong in the fields of the responsible person, though somebody else
  // has entered them.
  expect((await requestsOf(closing_output_management_detail_saveOrUpdateData)).at(-1)).toMatchObject({
    responsibleUserFinishDate: expect.any(String),
    responsibleUserOutputPhotoList: [{}],
  })

  await signIn('窦质优')
  await handOn('女儿墙涂料', '水清源')
  await openWaiting('女儿墙涂料', '水清源')
  await expect.element(button('同意')).toBeVisible()
})

test('a removed item stays away, and a saved one is not there twice', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toBeVisible()
  // Those of the photos have the same name.
  await userEvent.click([...document.querySelectorAll('header [aria-label=删除]')].at(-1)!)
  await userEvent.click(button('确定'))
  // A single field is left once the removal has taken effect; choosing a person earlier would meet
  // two.
  await expect.element(field('责任人')).toHaveLength(1)
  await choosePerson('责任人', '水清源')
  for (const remark of ['一', '二']) {
    await userEvent.fill(field('备注'), remark)
    await userEvent.click(button('保存'))
    await expect.element(page.getByText('保存成功')).toBeVisible()
    // The message of the first save has to be gone, or the second round would take it for its own.
    await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
  }
  const [first, second] = await requestsOf<{ closingOutputManagementDetailDeleteIds: string[]; detailList: object[] }>(
    closing_output_management_saveOrUpdateData,
  )
  // The first save reports the removed item. The second must not name it again, and its single
  // item must not have been doubled by what the server returned.
  expect(first!.closingOutputManagementDetailDeleteIds).toHaveLength(1)
  expect(second).toMatchObject({
    status: 0,
    closingOutputManagementDetailDeleteIds: [],
    detailList: [{ outputContent: '地下车库地坪修补', teamUserName: expect.stringContaining('水清源') }],
  })
  expect(field('销项内容').elements()).toHaveLength(1)
})

test('what was typed before the project was known goes into its plan', async () => {
  await signIn('engineer')
  // Opens the form without a project and holds back the list of projects, so that there is time to
  // type before one is known.
  keep('engineerInfo', {})
  await answerWith(getEngineerAppList, { held: true })
  showPage('/pages/projectMgmt/endingRemove/index')
  await userEvent.fill(field('销项内容'), '修补散水')
  await chooseProject('锦绣新城')
  // The typed item and the two of the plan. An item with content isn't blank, so the plan is added
  // to it and doesn't replace it.
  await expect.element(field('销项内容')).toHaveLength(3)
  await expect.element(field('销项内容').first()).toHaveValue('修补散水')
  await expect.element(page.getByText('锦绣新城').last()).toBeVisible()
})

test('a plan that is found again after the sign-in had run out removes its own items only', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toBeVisible()
  // The removal exists only in the form: it hasn't been saved when the sign-in ends.
  await userEvent.click([...document.querySelectorAll('header [aria-label=删除]')].at(-1)!)
  await userEvent.click(button('确定'))
  await expect.element(field('销项内容')).toHaveValue('地下车库地坪修补')
  await loginOut(false)

  await signIn('engineer')
  await chooseProject('云湖花园')
  showPage('/pages/projectMgmt/endingRemove/index')
  // The unsaved content belongs to another project. Here it is only mentioned, since restoring it
  // would remove an item from the wrong plan.
  await expect.element(page.getByText('锦绣新城有未提交的内容，切换到该工程后可继续')).toBeVisible()
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(page.getByText('已恢复上次未保存的内容')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const [sent] = await requestsOf<{ closingOutputManagementDetailDeleteIds: string[] }>(closing_output_management_saveOrUpdateData)
  // The restored form still knows its own plan and the one removed item, and nothing of the
  // project visited in between.
  expect(sent).toMatchObject({ engineeringName: '锦绣新城', closingOutputManagementId: expect.any(String) })
  expect(sent!.closingOutputManagementDetailDeleteIds).toHaveLength(1)
})

test('a plan that can’t be compared yet is found again the next time', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await userEvent.fill(field('备注'), '月底前')
  await loginOut(false)

  await signIn('engineer')
  await chooseProject('锦绣新城')
  // Without the stored plan there is no telling whether it has changed since, so the content stays
  // on the phone instead of being restored or dropped.
  await answerWith(closing_output_management_engineering_draft, { answer: 500 })
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(page.getByText('上次未保存的内容仍保留在手机上，联网后恢复')).toBeVisible()
  goBack()
  // The page has to be closed completely, as only a new opening tries again.
  await vi.waitFor(() => expect(pages).toHaveLength(1))
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('备注')).toHaveValue('月底前')
})

// Both tabs show the same stored plan, so the form has to let go of what it loaded before the list
// deleted it. One blank item remains.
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

/**
 * The id is missing as long as the item hasn't been stored and come back from the server.
 */
type Sent = { status: number; detailList: { outputContent: string; closingOutputManagementDetailId?: string }[] }

/** The server stores what it is sent next, and its answer gets lost. */
function loseNextAnswer() {
  // The real fetch is taken before the spy covers it; the replacement would otherwise call itself.
  const { fetch } = window
  const spy = vi.spyOn(window, 'fetch').mockImplementation(async (...request) => {
    // The reply is awaited first, so the server has done its work by the time the page hears of a
    // failure.
    const reply = await fetch(...request)
    if (!String(request[0]).endsWith(closing_output_management_saveOrUpdateData)) return reply
    // Only one answer gets lost: the next request goes through the real fetch again.
    spy.mockRestore()
    // Browsers reject with a TypeError when a request fails on the network, so the page can't tell
    // this from a broken connection.
    throw new TypeError('Failed to fetch')
  })
}

test('a submit that arrived without an answer starts no flow twice', async () => {
  // Leaves the page as the user would see it: the plan is submitted on the server, but the form
  // still holds it.
  const submitUnheard = async () => {
    await signIn('engineer')
    await chooseProject('锦绣新城')
    showPage('/pages/projectMgmt/endingRemove/index')
    await expect.element(field('销项内容').nth(1)).toHaveValue('配电房门锁更换')
    await userEvent.fill(field('备注'), '月底前')
    loseNextAnswer()
    await userEvent.click(button('提交'))
    await agree()
    await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  }
  // In the form that is still open …
  await submitUnheard()
  // The second tap has to look at the server before it sends. It finds the plan changed, empties
  // the form and sends nothing, which the single request below confirms.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('记录已有更新，请核对')).toBeVisible()
  await expect.element(field('销项内容')).toHaveValue('')
  expect(await requestsOf(closing_output_management_saveOrUpdateData)).toHaveLength(1)

  // … and in the next one.
  await freshServer()
  // The same loss again, but now the form is closed and the unsent content would be restored by
  // the next one. That has to notice as well that the plan is already on its way.
  await submitUnheard()
  goBack()
  await vi.waitFor(() => expect(pages).toHaveLength(1))
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(page.getByText('记录已有更新，请核对')).toBeVisible()
  await expect.element(field('销项内容')).toHaveValue('')
})

test('a save that arrived without an answer stores no item twice', async () => {
  await signIn('engineer')
  await chooseProject('锦绣新城')
  showPage('/pages/projectMgmt/endingRemove/index')
  await expect.element(field('销项内容').nth(1)).toBeVisible()
  await userEvent.click(page.getByText('添加销项内容'))
  await userEvent.fill(field('销项内容').nth(2), '补栏杆')
  await userEvent.click(field('责任班组').nth(2))
  await userEvent.click(page.getByRole('dialog').getByText('罗大锤').last())
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  // The new item is stored and gets an id that the form never hears of. Saving it again as it
  // stands would add a fourth item.
  loseNextAnswer()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  await userEvent.click(button('保存'))
  // This tap only fetches what was stored and gives the new item its id; the user can check it and
  // go on typing.
  await expect.element(page.getByText('记录已有更新，请核对')).toBeVisible()
  await userEvent.fill(field('销项内容').nth(2), '补栏杆，刷漆')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  const sent = await requestsOf<Sent>(closing_output_management_saveOrUpdateData)
  // Two requests in all, as the tap in between sent none. The third item now has its id, so the
  // changed text updates it.
  expect(sent.map(({ detailList }) => detailList.length)).toEqual([3, 3])
  expect(sent[1]!.detailList[2]).toEqual(expect.objectContaining({ outputContent: '补栏杆，刷漆', closingOutputManagementDetailId: expect.any(String) }))
})
