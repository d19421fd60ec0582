/*
 * Runs the platform modules in a browser against a pretended Android phone whose plugins are plain
 * functions. The phone is built before the modules load; each test then calls their exported
 * functions and checks the results, the shared ui state and the options that reached the plugins,
 * read with optionsOf. The handlers work on shared records: state for permissions, kept for
 * storage, written for file pieces. The tests run in order on one phone, and what they assign to
 * its plugins stays until it is assigned again.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { downloadFile, localFile, openFile, saveFile } from './files'
import { uploadFile } from './http'
import { isOnline, onOnlineAgain } from './network'
import { savePicture, takeOrPickPhotos } from './photos'
import { currentPosition } from './position'
import { loadStorage, readStorage, type StoredValues } from './storage'
import { appVersion, launchArguments } from './system'
import { ui } from './ui'
import { installPackage } from './update'

/** An Android phone. */
const phone = await vi.hoisted(async () => {
  // Code in vi.hoisted runs before the static imports, so the helper has to be imported here. The
  // order matters: phoneFiles.ts works out isAndroid once, while it loads, and would miss a
  // platform that was set later.
  const { pretendPhone } = await import('../../tests/pretendPhone')
  // Base64 pieces by path, in the order of writing. Nothing empties it, so the test of the
  // drawing, which takes the first entry, has to stay ahead of other tests that write a file.
  const written: Record<string, string[]> = {}
  const kept = { preferences: {} as Record<string, string>, secrets: {} as Record<string, string | Error> }
  const state = { storage: 'granted', camera: 'granted', answer: 'granted', tip: '', launch: 'tarvolenorv://launch?args=%7B%22type%22%3A%22todo%22%7D' }
  // Stands for the system's question. The tip is read at this moment because askOnce removes it as
  // soon as the question is settled; then the answer becomes the state that the next check reads.
  const ask = (permission: 'storage' | 'camera') => {
    state.tip = document.querySelector('[role=status]')?.textContent ?? ''
    state[permission] = state.answer
  }
  const bridge = pretendPhone('android', {
    App: { getInfo: () => ({ version: '3.0.082' }), getLaunchUrl: () => ({ url: state.launch }) },
    Device: { getInfo: () => ({ manufacturer: 'HUAWEI' }) },
    Network: { getStatus: () => ({ connected: false, connectionType: 'wifi' }) },
    Preferences: {
      keys: () => ({ keys: Object.keys(kept.preferences) }),
      get: ({ key }) => ({ value: kept.preferences[key] }),
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => {
        // An Error kept as a secret is thrown instead of returned, which is how a test makes the
        // store unreadable. A missing key gives null.
        const data = kept.secrets[prefixedKey] ?? null
        if (data instanceof Error) throw data
        return { data }
      },
      internalRemoveItem: ({ prefixedKey }) => ({ success: delete kept.secrets[prefixedKey] }),
    },
    Geolocation: { checkPermissions: () => ({ coarseLocation: 'granted' }) },
    Filesystem: {
      checkPermissions: () => ({ publicStorage: state.storage }),
      requestPermissions: () => ask('storage'),
      // The first temporary file makes phoneFiles.ts empty its folder. Failing here shows that a
      // folder which doesn't exist yet is no obstacle.
      rmdir: () => {
        throw new Error('No such folder')
      },
      mkdir: () => {},
      // Gives an encoded address, so the tests that expect bare paths also prove that nativePath
      // decodes them.
      getUri: ({ path, directory }) => ({ uri: `file://${directory === 'CACHE' ? '/data/cache' : '/storage'}/${encodeURI(path)}` }),
      appendFile: ({ path, data }) => void (written[path] ??= []).push(data),
      stat: () => ({ size: 7 }),
      copy: ({ to }) => ({ uri: `file:///storage/Documents/${encodeURI(to)}` }),
    },
    FileTransfer: { uploadFile: () => ({ response: '{"code":0}' }), downloadFile: () => {} },
    FileViewer: { openDocumentFromLocalPath: () => {} },
    Media: { savePhoto: () => {} },
    NativeSettings: { open: () => {} },
    Camera: {
      checkPermissions: () => ({ camera: state.camera }),
      requestPermissions: () => ask('camera'),
      getPhoto: () => ({ webPath: 'https://localhost/_capacitor_file_/data/cache/JPEG_1.jpg', format: 'jpeg' }),
    },
  })
  return { ...bridge, written, kept, state }
})

const { optionsOf } = phone

beforeEach(() => {
  phone.asked.mockClear()
  // The launch address is left as it is, and so are kept and written.
  Object.assign(phone.state, { storage: 'granted', camera: 'granted', answer: 'granted', tip: '' })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
// Undoes what vi.spyOn replaced, but not handlers assigned straight to phone.plugins: a test has
// to put those back itself, or later tests go on with them.
afterEach(() => vi.restoreAllMocks())

test('what the app was started with, and its version', async () => {
  expect(await launchArguments()).toBe('{"type":"todo"}')
  expect(await appVersion()).toBe('3.0.082')
})

// The preferences decide whether a secret counts. In the last row they are empty while the secret
// is still there, so the value must not come back.
test.each([
  ['is there again', { theme: '1' }, '"Li"', 'Li'],
  ['is gone when the phone cannot read it', { theme: '1' }, new Error('invalidData'), undefined],
  ['is gone when an earlier installation left it', {}, '"Li"', undefined],
])('what the secure store held %s', async (_, preferences, secret, value) => {
  const key = 'user' as keyof StoredValues
  Object.assign(phone.kept, { preferences, secrets: { 'capacitor-storage_user': secret } })
  await loadStorage([key])
  expect(readStorage(key)).toBe(value)
  // The secrets left must be as many as the preferences: 1 in the first two rows, so an unreadable
  // secret is not deleted, and 0 in the last. It is polled because the removal may end after
  // loadStorage does.
  await vi.waitFor(() => expect(Object.keys(phone.kept.secrets)).toHaveLength(Object.keys(preferences).length))
})

test.each([
  ['User cancelled photos app', undefined],
  ['Out of memory', '无法获取照片'],
])('no photo because of "%s": the user is told %s', async (message, text) => {
  // The ui object is shared by the tests, and an older toast would spoil the row that expects
  // none.
  Object.assign(ui, { toast: undefined })
  const { getPhoto } = phone.plugins.Camera!
  phone.plugins.Camera!.getPhoto = () => Promise.reject(new Error(message))
  expect(await takeOrPickPhotos({ sources: ['camera'], count: 1 })).toEqual([])
  expect(ui.toast?.text).toBe(text)
  phone.plugins.Camera!.getPhoto = getPhoto!
})

test('a network without the internet behind it will do', async () => {
  // The listener is registered asynchronously, so it may not be there yet when the test begins.
  await vi.waitFor(() => expect(phone.listeners.Network).toBeDefined())
  const isBack = vi.fn()
  const end = onOnlineAgain(isBack)
  for (const [connectionType, online] of [
    ['none', false],
    ['wifi', true],
  ] as const) {
    // `connected` is false both times; the connection type alone makes the difference. The
    // callback has run 0 times after 'none' and once after 'wifi'.
    phone.listeners.Network!({ connected: false, connectionType })
    expect(isOnline()).toBe(online)
    expect(isBack).toHaveBeenCalledTimes(Number(online))
  }
  // A phone that wakes up may say no more than this.
  phone.listeners.Network!({ connected: false, connectionType: 'none' })
  // No further event is sent, so the return has to come without the listener. The phone's
  // getStatus still answers 'wifi'.
  await expect.poll(isOnline, { timeout: 5000 }).toBe(true)
  expect(isBack).toHaveBeenCalledTimes(2)
  end()
})

test('a request that the phone leaves hanging ends with its signal', async () => {
  // AbortSignal.timeout ends with a TimeoutError, whereas a plain abort() gives an AbortError. The
  // name shows that the signal's own reason gets through.
  const request = fetch('https://server/slow', { method: 'POST', signal: AbortSignal.timeout(20) })
  await expect(request).rejects.toMatchObject({ name: 'TimeoutError' })
})

test('photos that go up together ask for their permission once', async () => {
  phone.state.storage = 'prompt'
  // The 50 ms keep the question open while the other two uploads arrive. They find the promise in
  // the `running` map of askPermission and wait for the same answer.
  const ask = vi.spyOn(phone.plugins.Filesystem!, 'requestPermissions').mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 50))
    phone.state.storage = 'granted'
  })
  const photos = ['a.jpg', 'b.jpg', 'c.jpg'].map((name) => ({
    path: `https://localhost/_capacitor_file_/data/cache/${name}`,
    name,
    size: 1,
    type: 'image/jpeg',
  }))
  await Promise.all(photos.map((photo) => uploadFile('https://server/upload', photo)))
  expect([optionsOf('FileTransfer.uploadFile').length, ask.mock.calls.length]).toEqual([3, 1])
})

test('a drawing is written to the disk in pieces and goes up under its name', async () => {
  // 4 MiB is more than one piece of 3 MiB, so two are written. The pattern repeats after 251
  // bytes, which doesn't divide the size of a piece: pieces that were swapped or repeated would
  // not match.
  const content = new Uint8Array(4 * 2 ** 20).map((_, index) => index % 251)
  const answer = await uploadFile('https://server/上传', localFile(new Blob([content], { type: 'image/png' }), '../1#楼签名 50%.png'), {
    headers: { UnitId: '5' },
  })
  expect(answer).toBe('{"code":0}')
  const [upload] = optionsOf('FileTransfer.uploadFile')
  expect(upload).toMatchObject({ url: encodeURI('https://server/上传'), fileKey: 'file', mimeType: 'image/png', headers: { UnitId: '5' } })
  const [[path, pieces]] = Object.entries(phone.written) as [[string, string[]]]
  // diskName adds 0xfee0 to the code of a forbidden sign: # is 0x23 and becomes 0xff03, the wide
  // ＃. The slash turns wide as well, so `../` can't lead out of the folder, and then the leading
  // dots are cut. The number is the file's own folder.
  expect(path).toMatch(/^transfer\/\d+\/／1＃楼签名 50％\.png$/)
  expect(upload.path).toBe(`/data/cache/${path}`)
  expect(pieces.length).toBeGreaterThan(1)
  // Each piece is base64 in its own right, so it is decoded before joining. atob gives one
  // character a byte, which is what charCodeAt compares below.
  const bytes = pieces.map(atob).join('')
  expect(bytes.length).toBe(content.length)
  expect(content.every((byte, index) => bytes.charCodeAt(index) === byte)).toBe(true)
})

test('a photo has its size and goes up from where the camera put it', async () => {
  const [photo] = await takeOrPickPhotos({ sources: ['camera'], count: 9 })
  expect(photo!.size).toBe('photo'.length)
  await uploadFile('https://server/upload', photo!)
  expect(optionsOf('FileTransfer.uploadFile')[0]).toMatchObject({ path: '/data/cache/JPEG_1.jpg', mimeType: 'image/jpeg' })
  // The camera's path already contains the mark of the phone's files, so onDisk returns it and
  // writes no copy.
  expect(optionsOf('Filesystem.appendFile')).toEqual([])
})

test.each([
  [false, 1600],
  [true, undefined],
])('a photo in its full size %s is as wide as %s', async (fullSize, width) => {
  await takeOrPickPhotos({ sources: ['camera'], count: 1, fullSize })
  expect(optionsOf('Camera.getPhoto')[0].width).toBe(width)
})

test('photos of the album come through the web view, and the user hears of a limit', async () => {
  // No chooser can be operated in a test, so the click fills the input and reports the change
  // itself. It offers three files where two are allowed.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const chosen = new DataTransfer()
    for (const name of ['a.jpg', 'b.jpg', 'c.jpg']) chosen.items.add(new File(['photo'], name))
    this.files = chosen.files
    this.dispatchEvent(new Event('change'))
  })
  const photos = await takeOrPickPhotos({ sources: ['album'], count: 2 })
  expect(photos.map(({ name }) => name)).toEqual(['a.jpg', 'b.jpg'])
  expect(ui.toast?.text).toContain('最多选择2张照片')
})

test('fields go up in the form of their file', async () => {
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (_, options) => {
    const { count, file } = Object.fromEntries(options!.body as FormData)
    return new Response(`${count} ${(file as File).name} ${await (file as File).text()}`)
  })
  const photo = { path: 'https://localhost/_capacitor_file_/a.jpg', name: '钢筋.jpg', size: 5, type: 'image/jpeg' }
  // The answer given once goes first, to the request that reads the photo. The second request is
  // the upload and reaches the implementation above, which repeats the form it got.
  send.mockResolvedValueOnce(new Response('photo'))
  // The two Chinese characters of the name arrive as two underscores; the ending stays.
  expect(await uploadFile('https://server/count', photo, { fields: { count: '35根' } })).toBe('35根 __.jpg photo')
})

test('an upload that the server refuses gives its answer, one without an answer fails', async () => {
  // With `data` the error carries the server's status, and upload returns the body as an ordinary
  // answer. Without it there is no status, and the error itself is thrown on.
  const fail = (data?: object) => {
    phone.plugins.FileTransfer!.uploadFile = () => Promise.reject(Object.assign(new Error('failed'), { data }))
    return uploadFile('https://server/upload', localFile(new Blob(['a']), 'a.txt'))
  }
  expect(await fail({ httpStatus: 413, body: '{"code":500,"msg":"文件过大"}' })).toBe('{"code":500,"msg":"文件过大"}')
  await expect(fail()).rejects.toThrow('failed')
})

test('a download says what the server answered', async () => {
  expect(await downloadFile('https://server/a.pdf', '方案.pdf')).toMatchObject({ name: '方案.pdf', size: 7 })
  phone.plugins.FileTransfer!.downloadFile = () => Promise.reject(Object.assign(new Error(), { data: { httpStatus: 404 } }))
  await expect(downloadFile('https://server/b.pdf', 'b.pdf')).rejects.toMatchObject({ status: 404 })
})

test('progress counts only where the length is known', async () => {
  const onProgress = vi.fn()
  // Reports progress while the transfer is still running, since its listener is removed
  // afterwards. The first event has no known length and is dropped; the second gives 8192 / 16384
  // = 0.5. The closing 1 comes from transfer once the work has succeeded.
  phone.plugins.FileTransfer!.downloadFile = () => {
    const event = { url: 'https://server/c.pdf', bytes: 8192 }
    phone.listeners.FileTransfer!({ ...event, contentLength: -1, lengthComputable: false })
    phone.listeners.FileTransfer!({ ...event, contentLength: 16_384, lengthComputable: true })
  }
  await downloadFile('https://server/c.pdf', 'c.pdf', { onProgress })
  expect(onProgress.mock.calls).toEqual([[0.5], [1]])
})

test('an attached package never gets to the installer, an update of the app does', async () => {
  const file = { path: 'https://localhost/_capacitor_file_/data/%E5%AE%89%E8%A3%85.APK', name: '安装.APK', size: 1, type: '' }
  // The ending is tested on the decoded path and in either case, so .APK is caught too. The
  // refusal comes back before the viewer is called; installPackage gets the same file through.
  await openFile(file)
  expect(ui.toast?.text).toBe('安装包不能从这里打开')
  expect(optionsOf('FileViewer.openDocumentFromLocalPath')).toEqual([])
  await installPackage(file)
  expect(optionsOf('FileViewer.openDocumentFromLocalPath')).toEqual([{ path: '/data/安装.APK' }])
})

test('a photo that was just taken is saved among those of the phone, where it outlives the app', async () => {
  // The address is one of the phone's own files, so download hands it back without a transfer.
  await savePicture(downloadFile('https://localhost/_capacitor_file_/data/a.jpg', 'a.jpg'))
  expect(optionsOf('FileTransfer.downloadFile')).toEqual([])
  expect(ui.toast?.text).toBe('图片已保存')
  expect(optionsOf('Media.savePhoto')).toEqual([{ path: '/data/a.jpg', albumIdentifier: '/storage/Pictures/TarvolenORV' }])
})

test('files with one name are saved side by side', async () => {
  // The 14 digits are the local time, with four for the year and two each for month, day, hour,
  // minute and second. They go before the ending, so the file keeps its type.
  expect(await saveFile({ path: 'https://localhost/_capacitor_file_/data/a%20b.pdf', name: 'a b.pdf', size: 1, type: '' })).toMatch(
    /^\/storage\/Documents\/a b_\d{14}\.pdf$/,
  )
  expect(optionsOf('Filesystem.copy')[0]).toMatchObject({ from: 'file:///data/a%20b.pdf' })
})

test('a permission is explained while the system asks; a refusal is told', async () => {
  Object.assign(phone.state, { camera: 'prompt', answer: 'denied' })
  // Not awaited yet: the call can't end before the dialog that tells of the refusal is answered,
  // which happens below.
  const photos = takeOrPickPhotos({ sources: ['camera'], count: 1 })
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('权限已经被拒绝，请前往设置中开启'))
  ui.dialog!.answer(true)
  expect(await photos).toEqual([])
  expect(optionsOf('NativeSettings.open')).toHaveLength(1)
  // This is the text kept when the question was asked; by now the tip is gone from the page, as
  // the next line checks.
  expect(phone.state.tip).toContain('TarvolenORV申请摄像头权限')
  expect(document.querySelector('[role=status]')).toBeNull()
  expect(optionsOf('Camera.getPhoto')).toEqual([])
})

test('the position comes from the web view, moved as Chinese maps are', async () => {
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found) =>
    found({ coords: { latitude: 39.915, longitude: 116.404 } } as GeolocationPosition),
  )
  const { latitude, longitude } = await currentPosition({ coordinates: 'gcj02' })
  // The shift is about 0.0014 degrees north and 0.0062 east here. Six decimals keep rounding in
  // the last digits from failing the test; wgs84 must come back unchanged.
  expect([latitude, longitude].map((value) => value.toFixed(6))).toEqual(['39.916404', '116.410244'])
  expect(await currentPosition({ coordinates: 'wgs84' })).toEqual({ latitude: 39.915, longitude: 116.404 })
})
