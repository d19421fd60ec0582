/*
 * Drives the assistant's chat as a user does, against a test server whose next answer can be
 * replaced, held back or lost. Each test starts signed in, with a project chosen and the chat
 * open. Sentences and photos go in through the input, and the tests follow what comes of them:
 * forms that are filled in, bills that are added up, earlier conversations, and replies with
 * markup. Answers that are held and later released show what happens when the user has moved on in
 * the meantime.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { dealVoice, deleteConversations, getByFileUrl, ocr_sendMessage, queryConversationMessages, sysDictList } from '@/api'
import { samplePhoto, willChoose } from '../../../../tests/sampleFiles'
import { fun_date } from '@/common/time'
import { goBack, pages, pressBack } from '@/platform/pages'
import { baseUrl } from '@/settings'
import { store } from '@/store'
import { answerWith, button, chooseProject, freshServer, release, requestsOf, seeAgain, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
  await chooseProject('云湖')
  showPage('/pages/AI/index')
})

const entry = page.getByRole('textbox')
/**
 * Read anew at each call, because the stack changes while a test runs.
 */
const place = () => pages.at(-1)!
async function say(text: string) {
  await userEvent.fill(entry, text)
  await button('提交').click()
}
async function sendPhoto() {
  // The file is laid ready before the button opens the chooser.
  willChoose(await samplePhoto())
  await button('图片').click()
  // The photo must be in the input before it is sent, or the chat would go without it.
  await vi.waitFor(() => expect(document.querySelector('.upload-img-view')).not.toBeNull())
  await button('提交').click()
}

test('a wish leads to its form', async () => {
  await button(/快速发起$/).click()
  await say('我要请假')
  await button('立即填写').click()
  expect(place()).toMatchObject({ route: 'pages/attend/attend-index', query: { openType: '3' } })
})

// A sentence holds several numbers, and the one before the unit counts: 5 cubic metres, not
// building 2 or grade C30; 10 tons, not the diameter 18.
test.each([
  ['2号楼5方C30混凝土明天打柱子', '5', '普通混凝土'],
  ['采购10吨18螺纹钢', '10', '热轧带肋钢筋'],
])('%s: the sentence fills in a requisition, and the way there is in sight', async (sentence, quantity, material) => {
  await say(sentence)
  // At least nine tenths of the button must be visible without scrolling.
  await expect.element(button('直接发起')).toBeInViewport({ ratio: 0.9 })
  await button('直接发起').click()
  await expect.element(page.getByLabelText('本次申请数量')).toHaveValue(quantity)
  await expect.element(page.getByText(material).last()).toBeVisible()
})

test('a photographed hazard begins a patrol of quality with text and photo', async () => {
  // A choice left from elsewhere in the app; the new patrol must not take it over, which is
  // checked below.
  store.typeItem = { serialNumber: '01', dictName: '钢筋工程', dataType: '1' }
  await button(/隐患识图$/).click()
  // Sent without a photo on purpose: the chat must ask for one.
  await button('提交').click()
  await expect.element(page.getByText('请上传图片', { exact: true })).toBeVisible()
  await sendPhoto()
  // While this answer is held, going back gives up the wait and stays in the chat. The answer
  // released afterwards opens nothing, and a second press starts afresh.
  await answerWith(getByFileUrl, { held: true })
  await button('发起质量巡检').click()
  expect(pressBack()).toBe('stays')
  await release()
  await button('发起质量巡检').click()
  await expect.element(page.getByText('质量巡检', { exact: true })).toBeVisible()
  await expect.element(page.getByText('钢筋工程')).not.toBeInTheDocument()
  // Looks at the topmost page alone, since the chat below it shows the photo too.
  await vi.waitFor(() => expect(document.querySelectorAll('.page-layer:last-child .upload-img img')).toHaveLength(1))
  expect([...document.querySelectorAll('textarea')].map(({ value }) => value)).toContain('二层楼梯口未设置防护栏杆，存在坠落风险。')
  // The photo must be sent as a full address on the server, not as a file of the phone.
  expect((await requestsOf(dealVoice)).at(-1)).toMatchObject({ isNewVoice: 2, photoUrls: [expect.stringMatching(/^http.*\/upload\//)] })
})

/**
 * The kind is a place in the list below: 0 for a VAT invoice, 1 for a fixed-sum invoice, 2 for a
 * train ticket.
 */
async function chooseKind(kind: number) {
  await button(/票据识别$/).click()
  const wheel = page.getByRole('dialog')
  await wheel.getByRole('button', { name: ['增值税发票识别', '定额发票识别', '火车票识别'][kind] }).click()
  await wheel.getByRole('button', { name: '确定' }).click()
}
async function photograph(kind: number) {
  await chooseKind(kind)
  await sendPhoto()
}

test('photographed bills add up to a claim, and one without use takes nothing away', async () => {
  await photograph(0)
  // The first two digits are left open, the others are fixed.
  await expect.element(page.getByText(/^\d\d332000000123456789$/)).toBeVisible()
  await photograph(2)
  await expect.element(page.getByText('(已识别:2)')).toBeVisible()
  // An answer that arrives but matches no template: the two bills before it must stay in the
  // claim.
  await answerWith(ocr_sendMessage, { answer: { data: { type: 'train_ticket', jsonData: { error_msg: '未匹配' }, messageId: 'x', sessionId: 's' } } })
  await sendPhoto()
  await expect.element(page.getByText('识别错误，未能匹配模板')).toBeVisible()
  await button('费用报销').click()
  const claimed = page.getByText('￥157.31').first()
  await expect.element(claimed).toBeVisible()
  // Without fake timers this moves just the date; timers run on, so the waiting expectations still
  // work. The claim must outlast the new time and the return to the page.
  vi.setSystemTime(`${fun_date(1)} 07:00`)
  seeAgain()
  await expect.element(claimed).toBeVisible()
  vi.useRealTimers()
})

test('a bill whose answer was lost is found in its conversation, and counts once when its photo is sent again', async () => {
  await photograph(0)
  await expect.element(page.getByText('(已识别:1)')).toBeVisible()
  // The server takes in the photo, but the chat never gets the answer, so the bill is known there
  // and not here.
  await answerWith(ocr_sendMessage, { answer: 'unheard' })
  await photograph(2)
  await expect.element(page.getByText('发送失败，请重试')).toBeVisible()
  await button('历史会话').click()
  await page.getByRole('article').click()
  // The conversation read from the server has both bills, also the one reported as failed.
  await expect.element(page.getByText('(已识别:2)')).toBeVisible()
  // The failed photo is still in the input, so this sends the same ticket a second time.
  await button('提交').click()
  await expect.poll(() => page.getByText('火车票中的信息').elements()).toHaveLength(4)
  // The ticket now appears twice in the chat, yet the count stays at 2.
  await expect.element(page.getByText('(已识别:2)')).toBeVisible()
})

test('a train ticket begins a travel claim that shows the trip, unless its user goes back before it is there', async () => {
  await photograph(2)
  // The form needs this list before it can open, which leaves time to go back.
  await answerWith(sysDictList, { held: true })
  await button('差旅报销').click()
  // Going back gives up the form and not the chat; the late list must then open nothing.
  expect(pressBack()).toBe('stays')
  await release()
  await button('差旅报销').click()
  await expect.element(page.getByText(/^\d\d-\d\d 08:00$/).first()).toBeVisible()
  await expect.element(page.getByText('￥55.50').last()).toBeVisible()
})

test('what was lost on the way is back in the input, and goes through the next time', async () => {
  // An answer that isn't of the expected form is treated like one that was lost.
  await answerWith(dealVoice, { answer: 'text' })
  await button(/快速发起$/).click()
  await say('我要外出')
  await expect.element(page.getByText('发送失败，请重试')).toBeVisible()
  await expect.element(entry).toHaveValue('我要外出')
  // The chosen kind of request must come back along with the text, or sending again would ask
  // something else.
  await expect.element(button(/快速发起$/)).toHaveAttribute('aria-pressed', 'true')
  await button('提交').click()
  await expect.element(button('立即填写')).toBeVisible()
})

test('an earlier conversation is read from its end, its beginning comes on the way up, and a late answer stays out of it', async () => {
  // The answer to this greeting is held until another conversation is on the screen, where it must
  // not appear.
  await answerWith(dealVoice, { held: true })
  await say('你好')
  await button('历史会话').click()
  await page.getByText('混凝土养护要多久').click()
  await expect.element(page.getByText('同一配合比每 100 立方米')).toBeInViewport()
  await release()
  const questions = () => [...document.querySelectorAll('.chat-bubble')].map(({ textContent }) => textContent)
  // Ten bubbles are there at first; the released answer must not make it eleven.
  expect(questions()).toHaveLength(10)
  // Reaching the top fetches the earlier part: 4 more make 14, and the set shows that none came
  // twice.
  document.querySelector('.chat')!.parentElement!.scrollTop = 0
  await vi.waitFor(() => expect(questions()).toHaveLength(14))
  expect(new Set(questions()).size).toBe(14)
  expect(questions()[0]).toBe('混凝土养护要多久')
  // What was in view stays in view when the earlier part is put above it; without that the list
  // would jump to its beginning.
  await expect.element(page.getByText('多厚算大体积混凝土')).toBeInViewport()
  await expect.element(page.getByText('混凝土养护要多久', { exact: true }).last()).not.toBeInViewport()

  await button('历史会话').click()
  // The user leaves while the deletion is under way, and it must still finish and be reported.
  await answerWith(deleteConversations, { held: true })
  await button('删除').click()
  await button('确定').click()
  await expect.element(page.getByText('加载中')).toBeVisible()
  goBack()
  await release()
  await expect.element(page.getByText('删除成功')).toBeVisible()
  // It was the open one: a new one begins.
  await say('我要请假')
  await expect.element(button('立即填写')).toBeVisible()
})

test('a chat that is still waiting for its answer takes in no bills', async () => {
  // With the chat's answer held, the kind of bill is chosen while the chat still waits.
  await answerWith(dealVoice, { held: true })
  await say('你好')
  await chooseKind(0)
  await release()
  await sendPhoto()
  await expect.element(page.getByText(/^\d\d332000000123456789$/)).toBeVisible()
  // Exactly one request, without a session: the bill begins a conversation of its own instead of
  // joining the chat.
  expect(await requestsOf(ocr_sendMessage)).toMatchObject([{ sessionId: null }])
})

test('a conversation that the platform refuses leaves the present one', async () => {
  await button('历史会话').click()
  // The refusal comes inside a successful answer, as JSON text, so the page has to read it to
  // notice the error.
  await answerWith(queryConversationMessages, { answer: { data: '{"code":"not_found","status":404}' } })
  await page.getByText('混凝土养护要多久').click()
  await expect.element(page.getByText('会话读取失败，请重试')).toBeVisible()
  // The greeting shows that the present conversation wasn't cleared before the other was known to
  // be readable.
  await expect.element(page.getByText('你好，我是AI助手小澜')).toBeVisible()
})

test('code can be copied, and what a reply brings along does nothing', async () => {
  const own = `${baseUrl}/upload/own.png`
  // Four ways to fetch something from another server: a Markdown image, a srcset, a background in
  // a style and an image within SVG.
  const elsewhere = '![外面](https://x.cn/?a=1) <img srcset="//x.cn/b"><b style="background: url(//x.cn/c)">字</b><svg><image href="//x.cn/d"/></svg>'
  // The asterisks between the measures of a brick must stay as they are, while those around the
  // three days make bold text.
  const answer =
    `<img src="x" onerror="document.title = 1"><button>付款</button> ![](${own}) ${elsewhere} 砖240*115*53，**3天**到` +
    '\n```py\nif 1 < 2:\n  print("好")\n```\n```text\nif this is for you\n```\n```css\na { color: #fff; margin: 0 }\n```'
  // The end of a run as the platform streams it: a line that begins with data: and goes on with
  // JSON.
  const run = { event: 'workflow_finished', message_id: 'm', conversation_id: 'c', created_at: 1, data: { outputs: { answer } } }
  await answerWith(dealVoice, { answer: { data: `data: ${JSON.stringify(run)}` } })
  await say('你好')
  // Copied at first sight, so that colouring which comes later doesn't change what is compared.
  // Until the block exists this throws, and waitFor tries again.
  const block = await vi.waitFor(() => document.querySelector('.markdown-text pre')!.cloneNode(true) as HTMLElement)
  expect([...block.children].map(({ textContent }) => textContent)).toEqual(['pycopy', '1\n2', 'if 1 < 2:\n  print("好")\n'])
  await expect.poll(() => document.querySelector('.hljs-keyword')?.textContent).toBe('if')
  // Plain text also begins with the word if, but must not be coloured as code.
  expect(document.querySelector('[data-language="text"] span, .hljs-comment')).toBeNull()
  // The copy button in a block's header is the app's own; a button from the reply must be gone.
  expect(document.querySelector('.markdown-text [onerror], .markdown-text :not(header) > button')).toBeNull()
  // Of all the pictures, the one on the app's own server is left.
  expect([...document.querySelectorAll('.markdown-text img')].map((image) => image.getAttribute('src'))).toEqual([own])
  const reply = [...document.querySelectorAll('.markdown-text')].at(-1)!.innerHTML
  expect(reply).not.toContain('x.cn')
  expect(reply).toContain('砖240*115*53，<strong>3天</strong>到')
  // Both ways to the clipboard are replaced, so the test needs no permission from the browser.
  const write = vi.spyOn(navigator.clipboard, 'write').mockResolvedValue()
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await button('copy').click()
  await expect.element(page.getByText('复制成功')).toBeVisible()
  write.mockRestore()
})
