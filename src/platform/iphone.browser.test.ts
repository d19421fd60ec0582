/*
 * Runs the platform code as on an iPhone, with pretended plugins that note what they were asked.
 * The tests follow what the user meets there: a position that doesn't come, refused permissions,
 * pictures from the album, and files that are opened or saved. Messages and dialogs are read from
 * the shared `ui` state, and a dialog is answered there in the user's place.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { samplePhoto } from '../../tests/sampleFiles'
import { openFile, saveFile } from './files'
import { takeOrPickPhotos } from './photos'
import { currentPosition } from './position'
import { scanCode } from './scanner'
import { ui } from './ui'

/**
 * Hoisted above the imports, since `files.ts` asks just once, as it loads, whether it runs on a
 * phone.
 */
const phone = await vi.hoisted(async () =>
  (await import('../../tests/pretendPhone')).pretendPhone('ios', {
    Network: { getStatus: () => ({ connectionType: 'wifi' }) },
    Camera: { checkPermissions: () => ({ camera: 'denied' }), requestPermissions: () => {}, pickImages: () => ({}) },
    CapacitorBarcodeScanner: { scanBarcode: () => {} },
    NativeSettings: { open: () => {} },
    Filesystem: {
      checkPermissions: () => ({ publicStorage: 'granted' }),
      copy: ({ to }) => ({ uri: `file:///var/mobile/Documents/${to}` }),
    },
    FileViewer: { openDocumentFromLocalPath: () => {} },
    Geolocation: {
      checkPermissions: () => ({ coarseLocation: 'granted' }),
      clearWatch: () => {},
      // Never settles, so nothing but the time limit can end the wait.
      getCurrentPosition: () => new Promise(() => {}),
    },
  }),
)

beforeEach(() => {
  Object.assign(ui, { toast: undefined })
  // Forgets the calls but not the plugins: one that a test replaces stays replaced for the tests
  // after it.
  phone.asked.mockClear()
})
afterEach(() => void vi.useRealTimers())

test('a position that never comes ends the wait, and the next one can come', async () => {
  vi.useFakeTimers()
  const position = currentPosition({ coordinates: 'wgs84' })
  // The expectation is attached before the time moves on; otherwise the rejection would come with
  // nobody to catch it.
  const refused = expect(position).rejects.toThrow('No position in time')
  await vi.waitFor(() => expect(phone.optionsOf('Geolocation.getCurrentPosition')).toHaveLength(1))
  await vi.advanceTimersByTimeAsync(15_000)
  await refused
  vi.useRealTimers()
  phone.plugins.Geolocation!.getCurrentPosition = () => ({ coords: { latitude: 22.5, longitude: 113.9 } })
  expect(await currentPosition({ coordinates: 'wgs84' })).toEqual({ latitude: 22.5, longitude: 113.9 })
  // Counts both attempts, the one that ran out of time and the one that succeeded.
  expect(phone.optionsOf('Geolocation.clearWatch')).toHaveLength(2)
})

// The last value is what the caller gets after a refusal: no code, or an empty list of photos.
test.each([
  ['camera', scanCode, undefined],
  ['album', () => takeOrPickPhotos({ sources: ['album'], count: 9 }), []],
])('a refused %s leads to the settings', async (_, open, nothing) => {
  // The album refuses by this rejection, the camera by the permissions given above.
  phone.plugins.Camera!.pickImages = () => Promise.reject(new Error('User denied access to photos'))
  const opened = open()
  await vi.waitFor(() => expect(ui.dialog?.confirmText).toBe('去设置'))
  ui.dialog!.answer(true)
  expect(await opened).toEqual(nothing)
  // The settings were opened once, and the scanner was never started without its permission.
  expect([phone.optionsOf('NativeSettings.open'), phone.optionsOf('CapacitorBarcodeScanner.scanBarcode')].map(({ length }) => length)).toEqual([1, 0])
})

// Fitting both into a height of 1600 would suit the photo, which becomes 1200 wide, but leave the
// screenshot only about 135. That one has to keep 800.
test.each([
  ['a long screenshot', 1179, 14_000, 800],
  ['a photo', 3024, 4032, 1200],
])('%s of the album is sent wide enough, and no wider', async (_, width, height, sent) => {
  // As the plugin does it: within both sides, in proportion.
  phone.plugins.Camera!.pickImages = async (within) => {
    const scale = Math.min(1, within.width / width, within.height / height)
    return { photos: [{ webPath: URL.createObjectURL(await samplePhoto('photo-1.jpg', 'gray', width * scale, height * scale)), format: 'jpeg' }] }
  }
  const [photo] = await takeOrPickPhotos({ sources: ['album'], count: 9 })
  expect((await createImageBitmap(await (await fetch(photo!.path)).blob())).width).toBe(sent)
})

const file = (name: string) => ({ path: `capacitor://localhost/_capacitor_file_/data/${name}`, name, size: 1, type: '' })

test.each([
  ['plan.pdf', undefined],
  ['drawings.rar', '手机不能直接查看这类文件，可下载后在“文件”应用中打开'],
])('%s is opened, or the user is told: %s', async (name, text) => {
  await openFile(file(name))
  expect(ui.toast?.text).toBe(text)
  // The viewer isn't even asked about a file that the user gets a message for.
  expect(phone.optionsOf('FileViewer.openDocumentFromLocalPath')).toHaveLength(text ? 0 : 1)
})

test('a saved file is where the user finds it', async () => {
  // The digits go before the ending, which still has to tell programs the kind of file.
  expect(await saveFile(file('plan.pdf'))).toMatch(/^“文件”应用 > 我的iPhone > TarvolenORV > plan_\d{14}\.pdf$/)
})
