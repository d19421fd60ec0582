/*
 * Works the scanner and the photo viewer as a user would, in a rendered `UiHost`. Each test starts
 * an overlay, keeps the promise it gets, acts on what is drawn and then awaits the promise for the
 * result. The promise can't be awaited earlier, since it settles only through those actions.
 */
import JsBarcode from 'jsbarcode'
import QRCode from 'qrcode'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import UiHost from './UiHost.vue'
import { page } from 'vitest/browser'
import { pressBack } from './pages'
import { previewImages } from './photos'
import { scanCode } from './scanner'

beforeEach(() => void render(UiHost))
afterEach(() => vi.restoreAllMocks())

/**
 * Returns a function, so that a picture is drawn when its test runs and not when the table is
 * built. Drawing may or may not return a promise; `await` takes both.
 */
const drawn = (draw: (canvas: HTMLCanvasElement) => unknown) => async () => {
  const canvas = document.createElement('canvas')
  await draw(canvas)
  return new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!)))
}

/**
 * A quarter turn sends the point (x, y) to (-y, x). Drawn from y = -height to 0, the bars land
 * between x = 0 and x = height, just inside the canvas with its sides swapped.
 */
function drawOnItsSide(canvas: HTMLCanvasElement) {
  const upright = document.createElement('canvas')
  JsBarcode(upright, 'deId=88124', { format: 'CODE128', height: 40 })
  Object.assign(canvas, { width: upright.height, height: upright.width })
  const context = canvas.getContext('2d')!
  context.rotate(Math.PI / 2)
  context.drawImage(upright, 0, -upright.height)
}

const signIn = (id: string) => `{"url":"/pages/attend/model/signIn","params":{"trainingPlanSignId":"${id}"}}`
const stubborn = signIn('880000000000004044')
const other = signIn('880000000000004048')

test.each([
  // These are read only once their picture has been turned.
  [stubborn, drawn((canvas) => QRCode.toCanvas(canvas, stubborn, { scale: 16 }))],
  [other, drawn((canvas) => QRCode.toCanvas(canvas, other, { scale: 16 }))],
  ['{"url":"/pages/car/index"}', drawn((canvas) => QRCode.toCanvas(canvas, '{"url":"/pages/car/index"}'))],
  ['deId=88123', drawn((canvas) => JsBarcode(canvas, 'deId=88123', { format: 'CODE128' }))],
  ['deId=88124', drawn(drawOnItsSide)],
])('reads %s from a picture', async (text, draw) => {
  const picture = new File([await draw()], 'code.png')
  const scanned = scanCode()
  // The button can be clicked only after the scanner has been drawn.
  await vi.waitFor(() => expect(document.querySelector('.code-scanner')).not.toBeNull())
  // A real click on a file input would open the system's dialog, which the test can't serve. This
  // one puts the picture in and reports the change. It has to be a `function`, since `this` is the
  // input that was clicked.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const chosen = new DataTransfer()
    chosen.items.add(picture)
    this.files = chosen.files
    this.dispatchEvent(new Event('change'))
  })
  await page.getByText('选择图片').click()
  expect(await scanned).toBe(text)
})

test('a code can be typed, and a back press calls the scan off', async () => {
  const scanned = scanCode()
  // The blanks around the number must not reach the caller.
  await page.getByLabelText('编码').fill(' 4711 ')
  await page.getByText('确定').click()
  expect(await scanned).toBe('4711')

  const left = scanCode()
  await vi.waitFor(() => expect(document.querySelector('.code-scanner')).not.toBeNull())
  // The scanner takes the press, so the page stays, and the caller gets `undefined` instead of a
  // code.
  expect(pressBack()).toBe('stays')
  expect(await left).toBeUndefined()
  expect(document.querySelector('.code-scanner')).toBeNull()
})

test('a long press on a photo opens its menu, a back press closes the photos', async () => {
  const urls = ['red', 'blue'].map(
    (colour) => `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"><rect width="90" height="90" fill="${colour}"/></svg>`,
  )
  const save = vi.fn()
  // Counting starts at 0, so index 1 opens the second photo, shown as "2 / 2", and the menu's
  // action must get `urls[1]`.
  const closed = previewImages(urls, 1, { 保存图片: save })
  await expect.element(page.getByText('2 / 2')).toBeVisible()
  const photo = document.querySelectorAll('.van-image-preview__image')[1]!
  const touch = (type: string) => {
    const touches = [new Touch({ identifier: 1, target: photo, clientX: 200, clientY: 400 })]
    // When the finger is lifted, none is left in `touches`; only `changedTouches` still names it.
    photo.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches: type === 'touchend' ? [] : touches, changedTouches: touches }))
  }
  touch('touchstart')
  // The finger rests for 600 ms without moving, which makes it a long press and not a tap.
  await new Promise((resolve) => setTimeout(resolve, 600))
  touch('touchend')
  // The menu lies in front of the photo.
  await page.getByRole('button', { name: '保存图片' }).click()
  await vi.waitFor(() => expect(save).toHaveBeenCalledWith(urls[1]))
  // The photos are still open after the menu's action, so it is they that take this press.
  expect(pressBack()).toBe('stays')
  await closed
  expect(document.querySelector('.van-image-preview')).toBeNull()
})
