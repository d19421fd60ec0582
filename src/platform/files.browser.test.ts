/*
 * Runs the choosing, shrinking, downloading and opening of files in a real browser, with its own
 * canvas and image decoding. Only the edges are replaced: the chooser, `fetch`, and the opening or
 * saving at the end. What comes out is read back through its object URL and decoded again, so the
 * tests measure the picture that would be sent. The spies sit on shared prototypes and globals and
 * are taken off after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { samplePhoto } from '../../tests/sampleFiles'
import { downloadFile, localFile, openFile } from './files'
import { pressBack, restartAt, usePageSource, type Route } from './pages'
import { takeOrPickPhotos } from './photos'

afterEach(() => vi.restoreAllMocks())

/** What the user takes from the browser's chooser. */
function choose(...files: File[]) {
  // `chooseFiles` makes its input itself, so the click is caught on the prototype. It has to be a
  // `function`, as `this` is that input.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    // A `FileList` has no constructor; a `DataTransfer` gives one.
    const chosen = new DataTransfer()
    for (const file of files) chosen.items.add(file)
    this.files = chosen.files
    this.dispatchEvent(new Event(files.length ? 'change' : 'cancel'))
  })
}

test('photos are made small enough to send, and no more come than were asked for', async () => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 1500 })
  const pixels = new ImageData(3000, 1500)
  // Noise compresses badly, which keeps the file large. Index 1 gives 7919 % 256 = 239, index 2
  // gives 222; every fourth value is the alpha and stays at 255.
  pixels.data.forEach((_, index) => (pixels.data[index] = index % 4 < 3 ? (index * 7919) % 256 : 255))
  canvas.getContext('2d')!.putImageData(pixels, 0, 0)
  const large = await new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!), 'image/jpeg', 1))
  choose(new File([large], '现场.JPEG', { type: 'image/jpeg' }), new File(['no picture'], 'b.heic'), new File(['c'], 'c.jpg'))
  const [photo, odd, ...more] = await takeOrPickPhotos({ sources: ['album'], count: 2 })
  const { width, height } = await createImageBitmap(await (await fetch(photo!.path)).blob())
  // The longer side goes from 3000 to 1600 and the other from 1500 to 800. The ending follows the
  // new content.
  expect({ ...photo, width, height }).toMatchObject({ name: '现场.jpg', type: 'image/jpeg', width: 1600, height: 800 })
  // What can't be decoded comes through as it is, with its 10 bytes. The third file is over the
  // count and is dropped.
  expect(odd).toMatchObject({ name: 'b.heic', size: 10 })
  expect(more).toEqual([])

  choose(await samplePhoto('聊天记录.jpg', 'gray', 1080, 12_000))
  const [chat] = await takeOrPickPhotos({ sources: ['album'], count: 1 })
  // A limit of 1600 on the longer side would leave this one 144 wide, too narrow to read.
  expect((await createImageBitmap(await (await fetch(chat!.path)).blob())).width).toBe(800)

  choose()
  expect(await takeOrPickPhotos({ sources: ['album'], count: 2 })).toEqual([])
})

test('no back press leaves the form while its photos are made small', async () => {
  usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })
  restartAt('/form' as Route)
  const pressed = vi.fn(pressBack)
  // Decoding is under way at this moment, so the back press is made here. No bitmap comes of it,
  // only the result of the press.
  vi.spyOn(window, 'createImageBitmap').mockImplementation(() => Promise.resolve().then(pressed) as Promise<never>)
  choose(new File(['a'], 'a.jpg'))
  await takeOrPickPhotos({ sources: ['album'], count: 1 })
  expect(pressed).toHaveReturnedWith('stays')
  // The hold ends with the work: the same press now leaves.
  expect(pressBack()).toBe('leave app')
})

test('a photo that lies on its side in its file is turned where things are looked for in it', async () => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 80, height: 60 })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  for (let bar = 0; bar < 80; bar += 3) context.fillRect(bar, 0, 1, bar)
  // Of low quality already: the app can't make it any smaller.
  const file = await new Promise<Blob>((resolve) => canvas.toBlob((blob) => resolve(blob!), 'image/jpeg', 0.1))
  const turned = Uint8Array.from([...'\xff\xe1\0\x22Exif\0\0MM\0\x2a\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0'], (byte) => byte.charCodeAt(0))
  // The extra segment goes behind the first two bytes, because a JPEG must begin with its start
  // marker.
  choose(new File([file.slice(0, 2), turned, file.slice(2)], 'a.jpg', { type: 'image/jpeg' }))
  const [photo] = await takeOrPickPhotos({ sources: ['album'], count: 1, fullSize: true })
  const content = await (await fetch(photo!.path)).blob()
  const { width, height } = await createImageBitmap(content)
  // The pixels themselves are turned, from 80 × 60 to 60 × 80. The tag must be gone then, or a
  // viewer would turn them once more.
  expect([width, height]).toEqual([60, 80])
  expect(await content.text()).not.toContain('Exif')
})

test('progress and failures of a download', async () => {
  const send = vi.spyOn(globalThis, 'fetch')
  const body = new ReadableStream({
    start(controller) {
      for (const size of [30, 70]) controller.enqueue(new Uint8Array(size))
      controller.close()
    },
  })
  // Without a length `readBody` reports no progress. The chunks of 30 and 70 out of 100 give 0.3
  // and 1.
  send.mockResolvedValueOnce(new Response(body, { headers: { 'Content-Length': '100', 'Content-Type': 'application/pdf' } }))
  const onProgress = vi.fn()
  expect(await downloadFile('/a', 'a.pdf', { onProgress })).toMatchObject({ size: 100, type: 'application/pdf' })
  expect(onProgress.mock.calls).toEqual([[0.3], [1]])

  send.mockResolvedValueOnce(new Response('', { status: 404 }))
  await expect(downloadFile('/a', 'a.pdf')).rejects.toMatchObject({ status: 404 })
  // A request that never got an answer has no status, unlike the 404 above.
  send.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(downloadFile('/a', 'a.pdf')).rejects.toMatchObject({ status: undefined })
})

test.each([
  ['application/pdf', true],
  ['image/png', true],
  ['image/svg+xml', false],
  ['text/html', false],
  ['', false],
])('a file of type "%s" opens in a tab of the app: %s', async (type, opens) => {
  // It must return something: `openFile` takes null for a blocked tab and downloads the file
  // instead.
  const open = vi.spyOn(window, 'open').mockReturnValue(window)
  const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  await openFile(localFile(new Blob(['<script>'], { type }), 'a'))
  expect([open.mock.calls.length, download.mock.calls.length]).toEqual(opens ? [1, 0] : [0, 1])
})
