/*
 * Runs the photo editor and the camera page in a real browser and judges them by the picture that
 * comes out. A test opens a page, offers getPhoto on the page at the bottom of the stack as the
 * one that waits for the photo, moves a finger or presses buttons, and then reads the pixels of
 * the file that getPhoto was given. The camera is a canvas whose stream stands in for the device,
 * so its size and the state of its tracks are known.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { samplePhoto } from '../../../../tests/sampleFiles'
import { offerOperations, openPage, pages, pressBack } from '@/platform/pages'
import { isPositionOn } from '@/platform/position'
import { ui } from '@/platform/ui'
import { restoreStore, store } from '@/store'
import { showPage } from '../../../../tests/screen'

// The real functions keep running, but a test can set what isPositionOn answers.
vi.mock('@/platform/position', { spy: true })

const canvasImg = '/pages-addressbook/pages/canvasImg/canvasImg'
/**
 * The ampersand in the title would cut the query short if it weren't encoded on the way.
 */
const obj = JSON.stringify({ title: '安全 & 质量' })
const loaded = async () => {
  // The page's code comes with the first photo.
  await expect.poll(() => photo()?.getBoundingClientRect().width).toBeGreaterThan(0)
  // The photo can have its width while a loading sign still lies over it and takes the touches.
  await expect.poll(() => document.querySelectorAll('.ui-loading')).toHaveLength(0)
}

beforeEach(() => {
  vi.restoreAllMocks()
  // A toast left by an earlier test would otherwise answer the question for this one.
  Object.assign(ui, { toast: undefined })
})

/** The photo on the screen. */
const photo = () => document.querySelector('.konvajs-content')!

/** Moves the finger over the photo; points are shares of its width and height. */
function swipe(...points: [x: number, y: number][]) {
  // Shares are turned into screen points: on a photo 300 wide that begins at 20, a share of 0.2
  // lies at 20 + 60 = 80. Shares below 0 or above 1 lie outside the photo.
  const { left, top, width, height } = photo().getBoundingClientRect()
  points.forEach(([x, y], index) => {
    const at = { clientX: left + x * width, clientY: top + y * height, bubbles: true, button: 0 }
    // The first point puts the finger down, the others move it.
    const kind = index ? 'move' : 'down'
    photo().dispatchEvent(new PointerEvent(`pointer${kind}`, at))
    // Both kinds are sent, so that a listener for either pointer or mouse events hears the whole
    // movement.
    photo().dispatchEvent(new MouseEvent(`mouse${kind}`, at))
  })
  photo().dispatchEvent(new PointerEvent('pointerup', { bubbles: true }))
  // The mouse is let go on the window, since a drag can end outside the photo.
  window.dispatchEvent(new MouseEvent('mouseup'))
}

/** Whether a part of a gray picture has something on it: white letters, a red line. */
async function readPicture(path: string) {
  const image = await createImageBitmap(await (await fetch(path)).blob())
  const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!
  context.drawImage(image, 0, 0)
  // The area is given in shares of the picture too, so the same numbers fit a picture of any size.
  const has = (isMeant: (red: number, green: number) => boolean) => (x: number, y: number, width: number, height: number) => {
    const { data } = context.getImageData(x * image.width, y * image.height, width * image.width, height * image.height)
    // Four bytes make a pixel: an index that 4 divides is its red, the next one its green. One
    // matching pixel is enough.
    return data.some((red, index) => index % 4 === 0 && isMeant(red, data[index + 1]!))
  }
  // White has a green of 255 and passes the first test; pure red, with 255 and 0, passes the
  // second. The gray of the sample is meant to pass neither.
  return { size: [image.width, image.height], hasText: has((_, green) => green > 230), hasLine: has((red, green) => red > 200 && green < 90) }
}

test('what was moved and drawn is in the photo, which keeps its pixels', async () => {
  showPage(canvasImg, { imgPath: URL.createObjectURL(await samplePhoto('a.jpg', 'gray', 1200, 1600)), obj })
  const getPhoto = vi.fn()
  offerOperations(pages[0]!, { getPhoto })
  await loaded()
  await userEvent.click(page.getByText('打开画笔'))
  // The line runs along 0.4 of the height from 0.2 to 0.8 of the width, then down to 0.5.
  swipe([0.2, 0.4], [0.8, 0.4], [0.8, 0.5])
  // What phones make of a line from the edge.
  expect(pressBack()).toBe('stays')
  // The stamp takes the touch though the pen is on, and stops at the edge.
  swipe([0.2, 0.93], [0.3, 0.5], [0.3, -0.5])
  await userEvent.click(page.getByText('完成'))
  await expect.poll(() => getPhoto.mock.calls).toHaveLength(1)
  const { size, hasText, hasLine } = await readPicture(getPhoto.mock.calls[0]![0])
  expect(size).toEqual([1200, 1600])
  // The stamp was dragged far past the upper edge, so its letters must be in the top fifth and
  // gone from the bottom.
  expect([hasText(0, 0, 1, 0.2), hasText(0, 0.7, 1, 0.3)]).toEqual([true, false])
  // The strip around 0.4 holds the pen's line. The bottom must have none, as the second swipe
  // began there on the stamp and would have left one had it drawn.
  expect([hasLine(0.3, 0.38, 0.4, 0.04), hasLine(0, 0.8, 1, 0.2)]).toEqual([true, false])
})

// Ten times as high as wide, and more than three times as wide as high: one is limited by the
// height of the room, the other by its width.
test.each([
  ['tall', 300, 3000],
  ['wide', 3000, 900],
])('a very %s photo fits, and the stamp stays on it when it is turned', async (name, width, height) => {
  showPage(canvasImg, { imgPath: URL.createObjectURL(await samplePhoto('a.jpg', 'gray', width, height)), obj })
  const getPhoto = vi.fn()
  offerOperations(pages[0]!, { getPhoto })
  await loaded()
  const shown = photo().getBoundingClientRect()
  const room = document.querySelector('.photo-desk-place')!.getBoundingClientRect()
  expect(shown.width).toBeLessThanOrEqual(room.width)
  expect(shown.height).toBeLessThanOrEqual(room.height)
  // One decimal allows a difference of 0.05, which leaves room for rounding to whole screen
  // pixels.
  expect(shown.width / shown.height).toBeCloseTo(width / height, 1)
  await userEvent.click(page.getByText('水印转向'))
  await userEvent.click(page.getByText('完成'))
  await expect.poll(() => getPhoto.mock.calls).toHaveLength(1)
  const { size, hasText } = await readPicture(getPhoto.mock.calls[0]![0])
  // The photo is shown smaller, yet the file must have the full number of pixels.
  expect(size).toEqual([width, height])
  expect(hasText(0, 0, 0.5, 0.5)).toBe(true)
})

test("the unit's logo is stamped though it lies on another server", async () => {
  // Kept before the spy takes its place; calling window.fetch inside the spy would call the spy
  // again.
  const send = window.fetch
  // Twice the room for a logo in both directions, so it is drawn at half its size, 120 by 30. Its
  // red can be told from the gray photo and the white letters.
  const red = `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="60"><rect width="240" height="60" fill="#f00"/></svg>`
  vi.spyOn(window, 'fetch').mockImplementation(async (url, options) =>
    url === 'https://erp.example/logo.svg' ? new Response(red, { headers: { 'Content-Type': 'image/svg+xml' } }) : send(url, options),
  )
  store.cameraLogo = 'https://erp.example/logo.svg'
  showPage(canvasImg, { imgPath: URL.createObjectURL(await samplePhoto('a.jpg', 'gray', 600, 800)), obj })
  const getPhoto = vi.fn()
  offerOperations(pages[0]!, { getPhoto })
  await loaded()
  await userEvent.click(page.getByText('完成'))
  await expect.poll(() => getPhoto.mock.calls).toHaveLength(1)
  // The test for a red line finds the red logo as well; nothing was drawn with the pen here.
  expect((await readPicture(getPhoto.mock.calls[0]![0])).hasLine(0, 0.8, 0.5, 0.2)).toBe(true)
  restoreStore()
})

test('a photo that cannot be read leads back', async () => {
  // The address can be fetched, but what it holds is no picture, so decoding is what fails.
  showPage(canvasImg, { imgPath: URL.createObjectURL(new Blob(['no photo'])) })
  await expect.poll(() => pages).toHaveLength(1)
  expect(ui.toast?.text).toBe('照片无法打开')
})

/**
 * A fixed pair, so that it can be spread into showPage and openPage.
 */
const camera = ['/pages-addressbook/pages/camera/camera', { title: '临边防护' }] as const

/** A camera that sends black pictures. */
function useSampleCamera() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 720, height: 1280 })
  // Kept in the order of opening, so a test can ask later which of them still run.
  const streams: MediaStream[] = []
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    streams.push(canvas.captureStream(10))
    return streams.at(-1)!
  })
  const hasPicture = () =>
    expect
      .poll(() => {
        // A picture is sent when something has been drawn.
        canvas.getContext('2d')!.fillRect(0, 0, 720, 1280)
        // The width is 0 until a frame has come, and undefined while there is no video element.
        return document.querySelector('video')?.videoWidth
      })
      .toBe(720)
  return { streams, hasPicture }
}

test('a photo that nobody waits for goes into the album, and the camera is ready for the next', async () => {
  const { hasPicture } = useSampleCamera()
  // Saving ends in a click on a link; this one counts it and keeps the browser from downloading.
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  showPage(...camera)
  await hasPicture()
  await userEvent.click(page.getByLabelText('拍照'))
  await expect.element(page.getByText('完成')).toBeVisible()
  await loaded()
  await userEvent.click(page.getByText('完成'))
  await expect.poll(() => save.mock.calls).toHaveLength(1)
  // Nobody offered getPhoto, so the editor closes and the camera is on top again.
  expect(pages.map(({ route }) => route).at(-1)).toBe('pages-addressbook/pages/camera/camera')
})

// After the refusal the page learns of the change when it becomes visible again; after the consent
// it must look by itself, without such an event.
test.each([
  ['in the settings', '取消', () => document.dispatchEvent(new Event('visibilitychange'))],
  ['under the question', '确定', () => {}],
])('the stamp is there as soon as the user has turned the position on %s', async (_where, answer, comeBack) => {
  useSampleCamera()
  vi.mocked(isPositionOn).mockResolvedValue(false)
  showPage(...camera)
  await expect.element(page.getByText('请打开定位服务功能')).toBeVisible()
  expect(page.getByText('临边防护').elements()).toHaveLength(0)
  // Changed before the answer is given, because the page may ask again as soon as the button is
  // pressed.
  vi.mocked(isPositionOn).mockResolvedValue(true)
  await page.getByRole('button', { name: answer }).click()
  comeBack()
  await expect.element(page.getByText('临边防护')).toBeVisible()
  // Drops the answer set above, so that it doesn't reach the tests after this one.
  vi.mocked(isPositionOn).mockReset()
})

test('the camera is on only while it is seen, and passes the stamped photo to whoever opened it', async () => {
  const { streams, hasPicture } = useSampleCamera()
  showPage(...camera)
  await hasPicture()
  await userEvent.click(page.getByLabelText('返回').last())
  // A stream is no longer active once all its tracks have ended.
  await expect.poll(() => streams.map(({ active }) => active)).toEqual([false])

  openPage(...camera)
  await hasPicture()
  const getPhoto = vi.fn()
  offerOperations(pages[0]!, { getPhoto })
  await userEvent.click(page.getByLabelText('拍照'))
  await expect.element(page.getByText('完成')).toBeVisible()
  await loaded()
  // The second stream has ended too, although its page is still open under the editor.
  expect(streams.map(({ active }) => active)).toEqual([false, false])
  await userEvent.click(page.getByText('完成'))
  await expect.poll(() => getPhoto.mock.calls).toHaveLength(1)
  // Handing over the photo closes both the editor and the camera.
  expect(pages).toHaveLength(1)
  expect((await readPicture(getPhoto.mock.calls[0]![0])).size).toEqual([720, 1280])
})
