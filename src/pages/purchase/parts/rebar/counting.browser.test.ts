/*
 * Plays whole counting rounds in a browser, from the first photo to the list of saved ones. The
 * photos are drawn with a known number of bright discs, so each expected count follows from the
 * drawing. A photo is lined up before the button that asks for one is tapped, and server answers
 * are held back or made to fail before the request they concern. Corrections are made with real
 * pointer events at places worked out from the photo's current position on the screen.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { willChoose } from '../../../../../tests/sampleFiles'
import { openPage, pages, pressBack } from '@/platform/pages'
import { ui } from '@/platform/ui'
import { modalStore } from '@/store/modal'
import { agree, answerWith, button, freshServer, release, requestsOf, showPage, signIn } from '../../../../../tests/screen'

/** A dark photo with ends of bars in rows of ten; the first one stands at 60, 60. */
async function photoOfBars(count: number, size = 1200) {
  const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size })
  const context = canvas.getContext('2d')!
  // Everything below is drawn in units of a 1200 wide photo, whatever its real size.
  context.scale(size / 1200, size / 1200)
  context.fillStyle = '#222'
  context.fillRect(0, 0, 1200, 1200)
  context.fillStyle = '#a0a0a0'
  for (let bar = 0; bar < count; bar++) {
    context.beginPath()
    // Discs of radius 40 stand 120 apart, so they don't touch: number 14 is at 60 + 120 × 4 = 540
    // and 60 + 120 × 1 = 180. An angle of 7 is more than 2π and closes the circle.
    context.arc(60 + 120 * (bar % 10), 60 + 120 * Math.floor(bar / 10), 40, 0, 7)
    context.fill()
  }
  return new File([await new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!), 'image/jpeg'))], 'bars.jpg', { type: 'image/jpeg' })
}

/**
 * Measured anew at each call, because zooming moves and enlarges the photo.
 */
const photo = () => document.querySelector('.rebar-count-photo')!.getBoundingClientRect()
/** The middle of a bar on the screen. */
function barAt(column: number, row: number) {
  const { left, top, width } = photo()
  // The photo is square, so its width gives the scale of both axes: shown 400 wide, column 4 lies
  // 540 × 400 / 1200 = 180 from the left.
  return { clientX: left + ((60 + 120 * column) * width) / 1200, clientY: top + ((60 + 120 * row) * width) / 1200 }
}
async function touch(type: string, pointerId: number, at: { clientX: number; clientY: number }) {
  // `useZoom` hears a finger come down on its area, but moves and ends on the window, which an
  // event on the body reaches by bubbling.
  const target = document.querySelector(type === 'pointerdown' ? '.rebar-count' : 'body')!
  target.dispatchEvent(new PointerEvent(type, { pointerId, ...at, bubbles: true }))
  // A frame passes so that the page has drawn the result before anything is measured again.
  await new Promise(requestAnimationFrame)
}
/**
 * Both events share one point; a finger that moves 8 pixels or more is no tap for `useZoom`.
 */
async function tap(at: { clientX: number; clientY: number }) {
  await touch('pointerdown', 1, at)
  await touch('pointerup', 1, at)
}

const summary = (text: string) => expect.element(page.getByText(text)).toBeVisible()

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
})

test('photos of a round are counted, corrected and covered', async () => {
  showPage('/pages/purchase/rebarCount/index')
  willChoose(await photoOfBars(30))
  await userEvent.click(page.getByRole('button', { name: '拍照点数' }))
  await summary('本次钢筋根数：30，本轮总计30')
  // The totals run on over the round: 30 + 25 = 55, then 55 + 20 = 75.
  for (const [bars, total] of [
    [25, 55],
    [20, 75],
  ] as const) {
    willChoose(await photoOfBars(bars))
    await userEvent.click(page.getByRole('button', { name: '继续点数' }))
    await summary(`本次钢筋根数：${bars}，本轮总计${total}`)
  }
  await summary('本轮第3次点数')
  await userEvent.click(page.getByText('显示数字'))

  // Two fingers that move apart make it twice as large, around the point between them.
  const { clientX, clientY } = barAt(4, 1)
  const width = photo().width
  await touch('pointerdown', 1, { clientX: clientX - 30, clientY })
  await touch('pointerdown', 2, { clientX: clientX + 30, clientY })
  // The fingers move one at a time, and the factors multiply: 60 to 90 apart is 1.5, 90 to 120 is
  // 4/3, together 2.
  await touch('pointermove', 1, { clientX: clientX - 60, clientY })
  await touch('pointermove', 2, { clientX: clientX + 60, clientY })
  // Lifting these fingers must not change a mark: the second one to come down has ruled out a tap.
  await touch('pointerup', 1, { clientX: clientX - 60, clientY })
  await touch('pointerup', 2, { clientX: clientX + 60, clientY })
  expect(photo().width / width).toBeCloseTo(2)
  await tap(barAt(4, 1))
  await summary('本次钢筋根数：19，本轮总计74')
  // The first tap took the mark away, so the same place is empty now and this one sets a new mark.
  await tap(barAt(4, 1))
  await summary('本次钢筋根数：20，本轮总计75')

  // The first two bars are painted over.
  await userEvent.click(page.getByText('遮盖画笔'))
  await userEvent.click(page.getByText('矩形'))
  const stage = await expect
    .poll(() => document.querySelector('.photo-editor .konvajs-content'))
    .toBeTruthy()
    .then(() => document.querySelector('.photo-editor .konvajs-content')!)
  const box = stage.getBoundingClientRect()
  // Takes places as fractions of the stage, so the size of the editor doesn't matter.
  const draw = (type: string, x: number, y: number) =>
    stage.dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX: box.left + x * box.width, clientY: box.top + y * box.height, bubbles: true }))
  draw('pointerdown', 0, 0)
  // A fifth by a tenth is 240 × 120 of the photo. The first two discs end at 220 and are covered
  // whole; the third begins at 260 and stays.
  draw('pointermove', 0.2, 0.1)
  draw('pointerup', 0.2, 0.1)
  await userEvent.click(page.getByText('完成'))
  await userEvent.click(page.getByRole('button', { name: '确定' }))
  await summary('本次钢筋根数：18，本轮总计73')

  await userEvent.click(page.getByRole('button', { name: '结束点数' }))
  await agree()
  await expect.poll(() => pages.at(-1)!.route).toBe('pages/purchase/rebarCount/index')
  await expect.element(page.getByRole('button', { name: '查看照片，18根' })).toBeVisible()
  // A saved photo is read, and goes into the album with its rings.
  await userEvent.click(page.getByRole('button', { name: '查看照片，25根' }))
  await summary('本次钢筋根数：25')
  // While a photo is being counted, this tap would remove the first bar and leave 24.
  await tap(barAt(0, 0))
  await summary('本次钢筋根数：25')
  await userEvent.click(page.getByText('保存照片'))
  await expect.poll(() => ui.toast?.text).toBe('图片保存成功')
  const sent = await requestsOf<{ reinforcingBarNum: string; roundNum: string }>(api.reinforcingBar_insert)
  // All three share one round, and the last is stored with its count after covering, 18 instead of
  // 20.
  expect(sent.map(({ roundNum, reinforcingBarNum }) => [roundNum, reinforcingBarNum])).toEqual([
    ['1', '30'],
    ['1', '25'],
    ['1', '18'],
  ])
})

/** Taps a button that only says why it does nothing now. */
async function refused(name: string, reason: string) {
  // An older message with the same words would otherwise pass for the new one.
  ui.toast = undefined
  await userEvent.click(button(name))
  await expect.poll(() => ui.toast?.text).toBe(reason)
  // The refusal comes as a toast alone, with no question to confirm.
  expect(modalStore.show).toBe(false)
}

test('a saved photo is in the list, however the user leaves', async () => {
  showPage('/pages/purchase/rebarCount/index')
  willChoose(await photoOfBars(12))
  // The held answer keeps the recognition running until `release`, long enough to try ending the
  // round.
  await answerWith(api.reinforcingBar_aiDiscern, { held: true })
  await userEvent.click(page.getByRole('button', { name: '拍照点数' }))
  await refused('结束点数', '请耐心等待本次点数识别完成')
  await release()
  await summary('本次钢筋根数：12，本轮总计12')
  willChoose(await photoOfBars(9))
  await userEvent.click(page.getByRole('button', { name: '继续点数' }))
  await summary('本次钢筋根数：9，本轮总计21')
  // Marks that were corrected by hand are a lot of taps to lose by a slip.
  await tap(barAt(0, 0))
  await summary('本次钢筋根数：8，本轮总计20')
  await userEvent.click(page.getByLabelText('关闭'))
  // Giving up drops just the photo in hand. The one with 12 bars was stored when the next was
  // taken, so the list has it.
  await userEvent.click(button('放弃'))
  await expect.element(page.getByRole('button', { name: '查看照片，12根' })).toBeVisible()
  await userEvent.click(button('管理'))
  await refused('删除', '请选择')
  await userEvent.click(button('取消'))

  // The user follows a notice while the last photo is stored.
  willChoose(await photoOfBars(7))
  await userEvent.click(page.getByRole('button', { name: '拍照点数' }))
  await summary('本次钢筋根数：7，本轮总计7')
  // Holds the storing itself, so that the user can leave in the middle of it.
  await answerWith(api.reinforcingBar_insert, { held: true })
  await userEvent.click(button('结束点数'))
  await agree()
  await refused('结束点数', '请耐心等待本次点数识别完成')
  openPage('/pages/index/components/QrCodeView')
  await release()
  await expect.poll(() => ui.toast?.text).toBe('提交成功')
  // The finished save must not pull the user off the page opened meanwhile; going back then leads
  // to the list, not to the counting page.
  expect(pages.at(-1)!.route).toBe('pages/index/components/QrCodeView')
  pressBack()
  await expect.poll(() => pages.at(-1)!.route).toBe('pages/purchase/rebarCount/index')
  await expect.element(page.getByRole('button', { name: '查看照片，7根' })).toBeVisible()
})

test('a photo that could not be counted is tried again', async () => {
  showPage('/pages/purchase/rebarCount/index')
  // Without a round there is nothing to save, and the next photo takes the place of the first.
  await answerWith(api.getCurrRoundNum, { answer: { code: 500, msg: '服务器忙' } })
  willChoose(await photoOfBars(30))
  await userEvent.click(page.getByRole('button', { name: '拍照点数' }))
  await summary('本次钢筋根数：0，本轮总计0')
  // This time the round number arrives and the recognition fails, so the retry has the same photo
  // of 12 bars to count.
  await answerWith(api.reinforcingBar_aiDiscern, { answer: { code: 500, msg: '识别超时' } })
  willChoose(await photoOfBars(12))
  await userEvent.click(page.getByRole('button', { name: '继续点数' }))
  await userEvent.click(page.getByText('刷新重试'))
  // The total is 12 and not 42: the 30 bars of the first photo never entered the round.
  await summary('本次钢筋根数：12，本轮总计12')
  expect(pages.map(({ route }) => route)).not.toContain('pages/purchase/rebarCount/model/networkTimeout')
})
