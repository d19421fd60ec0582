/*
 * Plays the assessment of a person through the real pages, from choosing whom and for what to
 * saving, submitting and approving. Most steps act on the screen as a user would, and the outcome
 * is then read from the save requests, since these show which rows, points and ids the form really
 * held. Several tests let a request fail, hang or lose its answer, to see what the form keeps. The
 * saves are compared as a whole list, so an additional or absent one fails a test too.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { listPerformanceReview, saveOrUpdatePerformanceReview, selectUserJobMessage, selectUserPerformanceMessage, standard_item_list, uploadUrl } from '@/api'
import { interruptWith } from '@/common/interruptedForms'
import { post } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { pages, pressBack } from '@/platform/pages'
import { answerWith, button, buttons, field, freshServer, release, removeCard, requestsOf, showPage, signIn } from '../../../../../tests/screen'
import { blankRow, type Review } from './review'

// The tests expect exact numbers of requests and pick them by position, so they can't share a
// server's state.
beforeEach(freshServer)
/**
 * Gives all saves so far, oldest first. A click doesn't wait for its request, so most tests poll
 * this until the list fits.
 */
const sent = () => requestsOf<Review>(saveOrUpdatePerformanceReview)

/** The picker covers the form, which has a button of the same name. */
const confirmStandard = () => userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))

/**
 * The text to click is the name with the opening bracket and the start of the post, such as
 * "周明远（工程总监". Without a post the bracket alone follows, which fits whatever post the person has.
 * Within this function, post is that text and not the request function.
 */
async function choosePerson(name: string, post = '') {
  await userEvent.fill(page.getByPlaceholder('输入姓名或岗位关键字'), name)
  await userEvent.click(page.getByText(`${name}（${post}`).last())
  await userEvent.click(button('确认'))
}

// Runs from the library through the form to the approval by a second user, so it needs both
// sign-ins in this order.
test('a review begins in the library of red lines and is approved', async () => {
  await signIn('engineer')
  showPage('/pages/attend/redlineStandards/index')
  // One can't assess oneself.
  await expect.element(button(/安全红线/)).toBeVisible()
  // Read once without waiting, hence the wait for the list of standards just before.
  expect(buttons('去考核').elements()).toHaveLength(0)
  await userEvent.click(button(/李建军/))
  await choosePerson('水清源')
  // The latest request must name a job: the standards are asked for again for the person just
  // chosen.
  await expect.poll(async () => (await requestsOf(standard_item_list)).at(-1)).toMatchObject({ standardType: '1', type: '0', jobIds: [expect.any(String)] })
  // Pressed with nothing ticked, this must lead to a message and not to the form.
  await userEvent.click(button('去考核'))
  await expect.element(page.getByText('请选择分项！')).toBeVisible()
  await userEvent.click(button(/安全红线/))
  await userEvent.click(page.getByRole('checkbox', { name: '选择' }).first())
  await userEvent.click(button('去考核'))

  await expect.element(page.getByText('高处作业不系安全带').last()).toBeVisible()
  await expect.element(field('被考核人岗位')).toHaveTextContent('安全员')
  // Filled while there is a single row. Once a second is added, the label fits two fields and
  // needs last().
  await userEvent.fill(field('扣分原因'), '3#楼临边作业')
  await userEvent.click(button(/添加明细$/))
  await userEvent.click(field('考核指标').last())
  await userEvent.click(page.getByRole('tab', { name: '红线Ⅱ类' }))
  await userEvent.click(page.getByRole('dialog').getByText('动火无审批或无监护'))
  await confirmStandard()
  await expect.element(field('考核指标').last()).toHaveTextContent('动火无审批或无监护')
  await userEvent.fill(field('扣分原因').last(), '电焊无监护')
  await userEvent.click(button('提交'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  // Two rows have been sent in one request, with their points added up to 3.5. Status 1 is what
  // submitting sends, where saving sends 0, and the month goes out as its first day.
  expect(await sent()).toMatchObject([{ subScore: 3.5, status: 1, source: 1, examinationDate: expect.stringMatching(/^\d{4}-\d\d-01$/) }])
  await expect.poll(() => pages.at(-1)).toMatchObject({ route: 'pages/attend/investigate/index', query: { current: '1' } })

  await signIn('何安平')
  const { data } = await post<Review[]>(listPerformanceReview, { noPage: true })
  // The approver finds the review by its total, as the form hasn't shown its id. After the
  // approval it is looked up by id.
  const { performanceReviewId: id } = data.find(({ subScore }) => subScore === 3.5)!
  showPage('/pages/attend/investigate/add', { id, type: 'handle' })
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(page.getByText('提交成功')).toBeVisible()
  expect((await post<Review[]>(listPerformanceReview, { noPage: true })).data.find((each) => each.performanceReviewId === id)).toMatchObject({ endStatus: '1' })
})

// Three rows are sent at first: two with a standard and the blank one that the last round of the
// loop adds.
test('an answer fills its own row, and a row that goes takes its points along', async () => {
  await signIn('engineer')
  showPage('/pages/attend/investigate/index')
  await userEvent.click(field('被考核人'))
  await choosePerson('水清源')
  await expect.element(page.getByText('先选择被考核人所属部门')).not.toBeInTheDocument()
  for (const item of ['材料按平面图', '配电箱上锁']) {
    await userEvent.click(field('考核指标').last())
    await userEvent.click(page.getByText(item))
    await confirmStandard()
    await expect.element(field('考核指标').last()).toHaveTextContent(item)
    // Adds the next blank row, so that last() means an unfilled row in the following round.
    await userEvent.click(button(/添加明细$/))
  }
  await userEvent.click(button('保存'))
  await expect.poll(sent).toMatchObject([{ subScore: 3.5, status: 0 }])
  // Takes away the row with the switch box standard, worth 1.5 points, so the total must fall from
  // 3.5 to 2.
  await removeCard(1)
  await userEvent.click(button('保存'))
  // The second save must name the review and its remaining row by id, so that they are changed and
  // not stored twice. The blank row has no id to show.
  const id = expect.any(String) as string
  await expect
    .poll(sent)
    .toMatchObject([{}, { subScore: 2, performanceReviewId: id, performanceExaminationLogSubScoreList: [{ performanceExaminationLogId: id }, {}] }])
  // Two standards were picked, and neither the saves nor the removal may have asked for more.
  expect(await requestsOf(selectUserPerformanceMessage)).toHaveLength(2)
})

// The wait for the message to go and for the bonus row to show comes first, because the count of
// deductions at the end is read just once.
test('who only adds points deletes the blank deduction for good, also through a save', async () => {
  await signIn('engineer')
  showPage('/pages/attend/investigate/index')
  await expect.element(field('考核年月')).toHaveTextContent(/^\d{4}年\d\d月$/)
  await userEvent.click(button('删除'))
  await userEvent.click(button(/添加加分项记录$/))
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
  await expect.element(page.getByText('加分信息1')).toBeVisible()
  expect(page.getByText('考核信息1').elements()).toHaveLength(0)
})

test('nothing of the last person stays under the name of the next', async () => {
  await signIn('engineer')
  showPage('/pages/attend/investigate/index')
  await userEvent.click(field('被考核人'))
  await choosePerson('水清源')
  await expect.element(field('被考核人岗位')).toHaveTextContent('安全员')
  // The answer is held back, so the form can be looked at while the next person's jobs are still
  // unknown. The post of the person before must be gone by then, not just after the answer.
  await answerWith(selectUserJobMessage, { answer: 500, held: true })
  await userEvent.click(field('被考核人'))
  await choosePerson('窦质优')
  await expect.element(field('被考核人岗位')).toHaveTextContent('请选择被考核人部门')
  await release()
  await expect.element(page.getByText('系统繁忙，请稍后再试！')).toBeVisible()
  // Choosing oneself is refused and must leave the person chosen before in place.
  await userEvent.click(field('被考核人'))
  await choosePerson('李建军')
  await expect.element(page.getByText('发起人与被考核人不能相同！')).toBeVisible()
  await expect.element(field('被考核人')).toHaveTextContent('窦质优')
  // After the failed request, choosing the department is the way to get a post after all.
  await userEvent.click(field('被考核人所属部门'))
  await userEvent.click(page.getByRole('dialog').getByText('项目部').last())
  await expect.element(field('被考核人岗位')).not.toHaveTextContent('请选择被考核人部门')
})

// Goes through four choices of a person, with three saves: the same person again, another one as a
// replacement, and a third for whom a new review is begun.
test('who is confirmed once more keeps his deduction; of it the next person has only the photo', async () => {
  await signIn('engineer')
  showPage('/pages/attend/investigate/index')
  willChoose(await samplePhoto())
  await userEvent.click(field('问题照片'))
  await expect.element(button('查看照片1')).toBeVisible()
  const chooseStandard = async () => {
    await userEvent.click(field('考核指标'))
    await userEvent.click(page.getByRole('dialog').getByText('配电箱上锁'))
    await confirmStandard()
  }
  await userEvent.click(field('被考核人'))
  await choosePerson('水清源')
  await expect.element(field('被考核人岗位')).toHaveTextContent('安全员')
  await chooseStandard()
  await userEvent.fill(field('扣分原因'), '二级箱未上锁')

  // The same person is confirmed again. Post and standard are then chosen once more, but the
  // reason isn't typed again, so the save shows that it was kept.
  await userEvent.click(field('被考核人'))
  await choosePerson('水清源')
  await userEvent.click(field('被考核人岗位'))
  await userEvent.click(button('确认'))
  await chooseStandard()
  await userEvent.click(button('保存'))
  // Turns each save into its list of deductions, so the nested arrays below read as save, then
  // row.
  const deductions = async () => (await sent()).map(({ performanceExaminationLogSubScoreList: rows }) => rows)
  const fileInfoList = [expect.objectContaining({ fileId: expect.any(String) })]
  await expect.poll(deductions).toMatchObject([[{ examinationReasonDemerit: '二级箱未上锁', score: 1.5, fileInfoList }]])

  const pickNext = async () => {
    await userEvent.click(field('被考核人'))
    await choosePerson('窦质优')
    await expect.element(button('更换被考核人')).toBeVisible()
  }
  // Going back from the question must undo the choice, so the old name is checked before the
  // person is picked a second time.
  await pickNext()
  pressBack()
  await expect.element(button('更换被考核人')).not.toBeInTheDocument()
  await expect.element(field('被考核人')).toHaveTextContent('水清源')
  await pickNext()
  await userEvent.click(button('更换被考核人'))
  await expect.element(field('被考核人岗位')).toHaveTextContent('质量员')
  await userEvent.click(button('保存'))
  // Compared with toEqual, so that a leftover reason, score or id in the row would fail. Only the
  // photo may differ from a blank row.
  await expect.poll(deductions).toEqual([expect.anything(), [{ ...blankRow('Sub'), fileInfoList }]])
  expect((await sent()).at(-1)).toMatchObject({ examinationCandidateUserName: '窦质优', subScore: null })

  // Who has two posts may be meant in either.
  for (const post of ['工程总监', '项目经理']) {
    await userEvent.click(field('被考核人'))
    await choosePerson('周明远', post)
    // The question is answered for the first post alone. Changing to the person's other post goes
    // on without it.
    if (post === '工程总监') await userEvent.click(button('新建一份考核'))
    await expect.element(field('被考核人岗位')).toHaveTextContent(post)
  }
  await userEvent.click(button('保存'))
  await expect.poll(sent).toHaveLength(3)
  // Replacing the person keeps the review and its id, while beginning a new one must send no id,
  // or it would overwrite the review of the person before.
  const [, changed, next] = await sent()
  expect(changed).toMatchObject({ performanceReviewId: expect.any(String) })
  expect(next).toMatchObject({ examinationCandidateUserName: '周明远', performanceExaminationLogSubScoreList: [blankRow('Sub')] })
  expect(next).not.toHaveProperty('performanceReviewId')
})

// The request for the jobs fails on return, so the post offered in the dialog can only come from
// what was kept with the interrupted form.
test('a review that comes back after an interruption still offers the jobs of its person', async () => {
  await signIn('engineer')
  showPage('/pages/attend/investigate/index')
  await userEvent.click(field('被考核人'))
  await choosePerson('水清源')
  await expect.element(field('被考核人岗位')).toHaveTextContent('安全员')
  await interruptWith('/pages/index/index')
  await answerWith(selectUserJobMessage, { answer: 500 })
  showPage('/pages/attend/investigate/index')
  await expect.element(page.getByText('系统繁忙，请稍后再试！')).toBeVisible()
  await userEvent.click(field('被考核人岗位'))
  await expect.element(page.getByRole('dialog').getByText('安全员')).toBeVisible()
})

test('of two people who are assessed from the library one after the other each has his own deduction, though a photo failed', async () => {
  await signIn('engineer')
  const assess = async (person: string) => {
    showPage('/pages/attend/redlineStandards/index')
    await userEvent.click(button(/李建军/))
    await choosePerson(person)
    await userEvent.click(button(/安全红线/))
    await userEvent.click(page.getByRole('checkbox', { name: '选择' }).first())
    await userEvent.click(button('去考核'))
    // Matters for the second person: the reason typed for the first must not be there when the
    // form opens again.
    await expect.element(field('扣分原因')).toHaveValue('')
    await userEvent.fill(field('扣分原因'), `${person}未系安全带`)
  }
  const save = () => userEvent.click(button('保存'))
  await assess('水清源')
  // Set before the photo is chosen, since the failure has to meet that upload. The review is saved
  // all the same, and the user is told about the file.
  await answerWith(uploadUrl, { answer: 500 })
  willChoose(await samplePhoto())
  await userEvent.click(field('问题照片'))
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await save()
  await expect.element(page.getByText('保存成功，但有文件没有上传')).toBeVisible()
  await userEvent.click(button('返回'))

  await assess('窦质优')
  await save()
  const reviewOf = (person: string) => ({
    examinationCandidateUserName: person,
    performanceExaminationLogSubScoreList: [{ examinationReasonDemerit: `${person}未系安全带` }],
  })
  // Arrays must agree in length, so this also proves that there is one save for each person and
  // one deduction in each.
  await expect.poll(sent).toMatchObject([reviewOf('水清源'), reviewOf('窦质优')])
})

test('a review of another month than the list shows is found there, also after a lost answer', async () => {
  await signIn('engineer')
  showPage('/pages/attend/investigate/index')
  await userEvent.click(page.getByRole('tab', { name: '列表' }))
  // Moves the list away from the month of the review, so that finding the review there later
  // proves that the list has gone to its month.
  await userEvent.click(button('往前'))
  await userEvent.click(page.getByRole('tab', { name: '发起' }))
  await userEvent.click(field('被考核人'))
  await choosePerson('水清源')
  // The form gets no answer, so it can't tell whether the review was stored. It must say so and
  // send the user to the list, where the review does appear.
  await answerWith(saveOrUpdatePerformanceReview, { answer: 'unheard' })
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('可能已保存，请先到列表查看')).toBeVisible()
  await userEvent.click(page.getByRole('tab', { name: '列表' }))
  await expect.element(page.getByText('待修改')).toBeVisible()
})
