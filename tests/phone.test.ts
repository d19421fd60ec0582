/*
 * Runs the built app on a simulated phone whose native plugins answer from `answers`, record their
 * calls for `optionsOf` and keep files on `disk`. Tests change an answer before the step that asks
 * for it, then act through the page and look at what the plugins or the sample server were given.
 * Many of them have the phone end the app half-way, with `hide` and a new `start`, and check what
 * comes back. `start` returns the page to go on with, so tests take that one after a restart.
 */
import jpeg from 'jpeg-js'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { samplePdf, samplePicture } from '../sample-server/data/files'
import { addVoraTaskArrangement, materialReceive_directlyMaterialReceive, repCard_add, saveAppFoundationInspection } from '@/api'
import { address, button, enter, field, signIn, tap, tell, useBuiltApp } from './builtApp'
import { buyPhone, fail, type Phone } from './phone'

useBuiltApp()

/** A phone whose user has signed in. */
async function phoneOf(userName: string) {
  const phone = await buyPhone()
  await signIn(await phone.start(), userName)
  return phone
}
const openEntry = (page: Page, name: string) => button(page, name, false).tap()
const shortcut = (type: string) => `tarvolenorv://launch?args=${encodeURIComponent(JSON.stringify({ type }))}`

test('the app starts, its user stays signed in, and shortcuts lead on', async () => {
  const phone = await phoneOf('engineer')
  expect(phone.optionsOf('SplashScreen.hide')).toHaveLength(1)
  await (await phone.start()).getByText('工作台').waitFor()
  await (await phone.start(shortcut('todo'))).getByRole('heading', { name: '待办事项' }).waitFor()
  // Set before the start, because this shortcut goes straight to the scanner.
  phone.answers['CapacitorBarcodeScanner.scanBarcode'] = () => ({ ScanResult: '塔吊 3 号' })
  await (await phone.start(shortcut('scanCode'))).getByText('塔吊 3 号').waitFor()
})

test('a record that was being read is there again when the phone has ended the app behind its attachment or a chat, but a shortcut leads on', async () => {
  const phone = await phoneOf('manager')
  await openEntry(phone.page, '通知公告')
  await phone.page.getByText('年度经营目标责任书').first().tap()
  await phone.page.getByText('年度经营目标责任书.pdf').waitFor()
  await phone.hide()
  await (await phone.start()).getByText('年度经营目标责任书.pdf').waitFor()
  await phone.hide()
  await (await phone.start(shortcut('todo'))).getByRole('heading', { name: '待办事项' }).waitFor()
  // The shortcut has taken the place of the notice. This last start must therefore end on the home
  // page and not bring the notice back.
  await phone.hide()
  await (await phone.start()).getByText('工作台').waitFor()
})

test('whoever approves goes on with the next item when the phone has ended the app, and a record that ends it is opened only once more', async () => {
  const phone = await phoneOf('manager')
  await openEntry(phone.page, '待办事项')
  await phone.page.getByText('影视产业园消防工程合同').first().tap()
  await phone.page.getByText('合同新增审批').waitFor()
  // Two rounds, because a record that has been brought back must be remembered again. If it were
  // not, the second start would show the home page.
  for (const _ of ['viewer', 'chat']) {
    await phone.hide()
    await (await phone.start()).getByText('合同新增审批').waitFor()
  }
  const { page } = phone
  await tap(page, '返回')
  await page.getByRole('heading', { name: '待办事项' }).waitFor()
  await (await phone.start()).getByText('工作台').waitFor()
})

test('nothing ends under the bars of the phone, whose letters are light on the blue header', async () => {
  const phone = await phoneOf('manager')
  const { page } = phone
  const insets = { top: 36, bottom: 48 }
  await (await phone.context.newCDPSession(page)).send('Emulation.setSafeAreaInsetsOverride', { insets })
  // In Capacitor `DARK` names the background, so the letters on it are light. The last call
  // counts, as the style may be set more than once during the start.
  await expect.poll(() => phone.optionsOf('SystemBars.setStyle').at(-1)).toEqual({ bar: 'StatusBar', style: 'DARK' })
  // Scrolls the container on top to its very end and returns the lower edge of the place, in
  // pixels from the top of the screen. The box is measured after scrolling, since it moves with
  // the content.
  const endOf = async (place: Locator) => {
    await place.scrollIntoViewIfNeeded()
    await page
      .locator('.k-view-content, .content-custom-body')
      .last()
      .evaluate((content) => content.scrollTo(0, content.scrollHeight))
    const { y, height } = (await place.boundingBox())!
    return y + height
  }
  // On a screen 844 high with a lower bar of 48, content must end above 796.
  const end = page.viewportSize()!.height - insets.bottom

  await page.locator('.select-unit-product').tap()
  expect(await endOf(page.getByText('供应链协同').last())).toBeLessThan(end)
  await page.getByLabel('关闭').tap()
  await openEntry(page, '通知公告')
  await page.getByText('年度经营目标责任书').first().tap()
  expect(await endOf(page.getByText('年度经营目标责任书.pdf'))).toBeLessThan(end)
  expect((await button(page, '返回').boundingBox())!.y).toBeGreaterThanOrEqual(insets.top)
  await tap(page, '返回')
  await tap(page, '返回')

  // Its buttons are hidden as long as something is to be counted.
  await openEntry(page, '盘点')
  await page.getByText('待处理').tap()
  expect(await endOf(page.getByText('库存数量').last())).toBeLessThan(end)
})

test('a tapped notification starts the app and opens the to-do centre, and none is left for the next user of the phone', async () => {
  const phone = await phoneOf('engineer')
  await phone.end()
  // The tap is reported while the app is ended, so it is the following start that has to act on
  // it.
  await phone.tell('PushNotifications.pushNotificationActionPerformed', { actionId: 'tap', notification: { id: '1', data: { content: '请审批' } } })
  const page = await phone.start()
  await page.getByRole('heading', { name: '待办事项' }).waitFor()
  await tap(page, '返回')
  await page.getByText('我的', { exact: true }).tap()
  await tap(page, '退出登录')
  await tap(page, '确认')
  await expect.poll(() => phone.optionsOf('LocalNotifications.removeAllDeliveredNotifications')).toHaveLength(1)
})

/** Answers the web view's own chooser. */
async function choose(page: Page, how: string, name: string, content: Blob) {
  // The wait begins before the tap, or the event could be over before anybody listens. It is
  // awaited only afterwards, since without the tap it would not come.
  const chooser = page.waitForEvent('filechooser')
  await page.getByText(how, { exact: true }).tap()
  await (await chooser).setFiles({ name, mimeType: content.type, buffer: Buffer.from(await content.arrayBuffer()) })
}

async function takeStampedPhoto({ page }: Phone) {
  await page.getByLabel('图片列表').tap()
  await tap(page, '拍照')
  await button(page, '完成', false).tap()
}

test('photos from the camera and the album and an attachment go up with a form; the attachment can be opened', async () => {
  const phone = await phoneOf('engineer')
  const { page } = phone
  await openEntry(page, '任务安排')
  await page.getByLabel('任务描述').fill('清理塔吊基础')
  await takeStampedPhoto(phone)
  await button(page, '查看照片1').waitFor()
  await page.getByLabel('图片列表').tap()
  await choose(page, '从相册选图', '基础.png', samplePicture)
  await button(page, '查看照片2').waitFor()
  await page.getByLabel('附件列表').tap()
  await choose(page, '从文件夹选择', '方案.pdf', samplePdf)

  await page.getByText('方案.pdf').tap()
  await expect.poll(() => phone.optionsOf('FileViewer.openDocumentFromLocalPath')).toHaveLength(1)
  const { path } = phone.optionsOf('FileViewer.openDocumentFromLocalPath')[0]!
  // The viewer gets a path and no content, so the file on the phone's disk is compared with the
  // one that was chosen.
  expect(await phone.disk.get(path as string)!.text()).toBe(await samplePdf.text())

  await tap(page, '保存')
  await page.getByText('保存成功').waitFor()
  const [task] = await (await fetch(`${address}sample/requests?path=${addVoraTaskArrangement}`)).json()
  // Arrays must match in length, so `[{}, {}]` asks for exactly two pictures, whatever their
  // fields hold.
  expect(task).toMatchObject({ description: '清理塔吊基础', imageFileInfoList: [{}, {}], fileInfoList: [{ fileOriginalName: '方案.pdf' }] })
})

test('a phone without any room still sends its photos, and their copies take none', async () => {
  const phone = await phoneOf('engineer')
  await openEntry(phone.page, '任务安排')
  const copies = () => [...phone.disk.keys()].filter((path) => path.includes('/transfer/'))
  await takeStampedPhoto(phone)
  await button(phone.page, '查看照片1').waitFor()
  expect(phone.optionsOf('FileTransfer.uploadFile')).toHaveLength(1)
  // The copy made for sending is gone once the photo is up. This is polled because the button can
  // show before the copy is deleted.
  await expect.poll(copies).toEqual([])
  // From here on nothing can be appended to a file, and yet the second photo has to reach its row.
  phone.answers['Filesystem.appendFile'] = () => fail('No space left on device')
  await takeStampedPhoto(phone)
  await button(phone.page, '查看照片2').waitFor()
})

test('who has refused the camera is led to the settings', async () => {
  const phone = await phoneOf('engineer')
  const { page, answers } = phone
  // Asking again gets the same refusal as checking, so the app can't get the permission by itself
  // and has to point to the settings.
  answers['Camera.checkPermissions'] = answers['Camera.requestPermissions'] = () => ({ camera: 'denied' })
  await openEntry(page, '任务安排')
  await page.getByLabel('图片列表').tap()
  await tap(page, '拍照')
  await tap(page, '去设置')
  await expect.poll(() => phone.optionsOf('NativeSettings.open')).toHaveLength(1)
})

test('the code of a delivery that its supplier has saved is read from the album, as where it came in a chat', async () => {
  const supplier = await phoneOf('supplier')
  await openEntry(supplier.page, '发货管理')
  await supplier.page.getByText('列表').tap()
  await tap(supplier.page, '扫码收料')
  await supplier.page.getByText('收货码 3171').waitFor()
  await tap(supplier.page, '保存图片')
  await supplier.page.getByText('图片已保存至相册').waitFor()
  const { path } = supplier.optionsOf('Media.savePhoto')[0]!

  const { page } = await phoneOf('engineer')
  await tap(page, '更多')
  // The picture that the supplier's app really saved is taken from that phone's disk, so drawing
  // the code and reading it are tested against each other.
  await choose(page, '相册识码', 'mmexport.jpg', supplier.disk.get(path as string)!)
  await page.getByText('3171').waitFor()
})

test('who has refused the album is told why the code of a delivery is not in it', async () => {
  const { page, answers } = await phoneOf('supplier')
  answers['Filesystem.checkPermissions'] = answers['Filesystem.requestPermissions'] = () => ({ publicStorage: 'denied' })
  await openEntry(page, '发货管理')
  await page.getByText('列表').tap()
  await tap(page, '扫码收料')
  await tap(page, '保存图片')
  await tap(page, '取消')
  await page.getByText('请授权访问相册').waitFor()
})

/** The phone ends the app behind the camera that `open` opens, and hands the photo to the next start. */
async function endBehindCamera(phone: Phone, open: () => Promise<void>) {
  // Kept for two uses: to make the photo that is handed over below, and to let the camera work
  // again after the restart.
  const takePhoto = phone.answers['Camera.getPhoto']!
  const isOpen = new Promise<void>((resolve) => {
    phone.answers['Camera.getPhoto'] = () => {
      resolve()
      // This promise stays open, as the app that asked for the photo is gone before an answer
      // could reach it.
      return new Promise(() => {})
    }
  })
  await open()
  // `open` is done with its last tap, which may be before the app has called the camera. Ending
  // the app too early would test something else. If `open` doesn't lead to the camera, the test
  // hangs here until its time is up.
  await isOpen
  await phone.hide()
  await phone.end()
  phone.answers['Camera.getPhoto'] = takePhoto
  // Capacitor hands the result of a plugin call to a restarted app by this event. It is told
  // before the start, so it is there as soon as the app asks.
  await phone.tell('App.appRestoredResult', { pluginId: 'Camera', methodName: 'getPhoto', success: true, data: takePhoto({}) as object })
  // The shortcut must give way to the rescued photo: the callers expect their form and not the
  // scanner.
  return phone.start(shortcut('scanCode'))
}

/** The same; the photo that comes back is then stamped. */
async function rescuePhoto(phone: Phone, open: () => Promise<void>) {
  const page = await endBehindCamera(phone, open)
  await button(page, '完成', false).tap()
  return page
}

test('when the phone ends the app behind its camera, the form is there again, and the photo in its row', async () => {
  const phone = await phoneOf('engineer')
  await phone.start(shortcut('scanCode'))
  await openEntry(phone.page, '任务安排')
  await phone.page.getByLabel('任务描述').tap()
  await phone.page.getByLabel('任务描述').fill('清理塔吊基础')
  let page = await rescuePhoto(phone, async () => {
    await phone.page.getByLabel('图片列表').tap()
    await tap(phone.page, '拍照')
  })
  await button(page, '查看照片1').waitFor()
  expect(await page.getByLabel('任务描述').inputValue()).toBe('清理塔吊基础')

  // The next one is still to be stamped.
  await page.getByLabel('图片列表').tap()
  await tap(page, '拍照')
  await button(page, '完成', false).waitFor()
  // This time the camera has already answered, and the app ends while the photo waits for its
  // stamp. That step has to be there again after the start.
  await phone.hide()
  page = await phone.start()
  await button(page, '完成', false).tap()
  await button(page, '查看照片2').waitFor()
})

const offline = () => fail('Unable to connect', { code: 'OS-PLUG-FLTR-0008' })

test('photos that had not reached the server when the phone ended the app are there again, to be sent', async () => {
  const phone = await phoneOf('engineer')
  await openEntry(phone.page, '任务安排')
  const upload = phone.answers['FileTransfer.uploadFile']!
  phone.answers['FileTransfer.uploadFile'] = offline
  await takeStampedPhoto(phone)
  await phone.page.getByText('点按重试').waitFor()
  // The next one is still on its way.
  phone.answers['FileTransfer.uploadFile'] = () => new Promise(() => {})
  await takeStampedPhoto(phone)
  await phone.page.getByRole('progressbar').waitFor()
  await phone.hide()

  phone.answers['FileTransfer.uploadFile'] = upload
  const page = await phone.start()
  // Both count: the one whose upload failed and the one whose upload had no answer yet.
  await page.getByText('有2个文件上次未上传成功').waitFor()
  await page.getByText('点按重试').first().tap()
  // A single tap on the first retry has to be enough for the second photo to get its button as
  // well.
  await button(page, '查看照片2').waitFor()
})

test('each problem of an inspection gets the photo back that was taken for it', async () => {
  const phone = await phoneOf('engineer')
  // The scanned code names a page and its parameters, so the form opens without a way through the
  // menus.
  phone.answers['CapacitorBarcodeScanner.scanBarcode'] = () => ({
    ScanResult: JSON.stringify({ url: '/pages/securityMgmt/foundationTrench/add', params: { type: 'add' } }),
  })
  let page = await phone.start(shortcut('scanCode'))
  // One that is still being sent has no button yet.
  const photos = () => page.getByLabel('问题照片').evaluateAll((buttons) => buttons.map((add) => add.parentElement!.querySelectorAll('img + button').length))
  await button(page, '添加问题', false).tap()
  await button(page, '完成', false).tap()
  // One number for each problem, which is its count of photos. The steps below lead from `[1]` to
  // `[1, 1]` with a second problem, to `[1, 2]` with another photo for it, and to `[1, 2, 1]` with
  // a third problem. A photo put back in the wrong place would change the numbers, even if none
  // were lost.
  await expect.poll(photos).toEqual([1])

  page = await rescuePhoto(phone, () => button(page, '添加问题', false).tap())
  await expect.poll(photos).toEqual([1, 1])
  page = await rescuePhoto(phone, async () => {
    await page.getByLabel('问题照片').last().tap()
    await tap(page, '拍照')
  })
  await expect.poll(photos).toEqual([1, 2])

  // The next one can't be sent before the app ends.
  const upload = phone.answers['FileTransfer.uploadFile']!
  phone.answers['FileTransfer.uploadFile'] = offline
  await button(page, '添加问题', false).tap()
  await button(page, '完成', false).tap()
  await page.getByText('点按重试').waitFor()
  await phone.hide()
  phone.answers['FileTransfer.uploadFile'] = upload
  page = await phone.start()
  await expect.poll(photos).toEqual([1, 2, 1])
})

test.each([
  {
    what: 'an inspection',
    url: '/pages/securityMgmt/foundationTrench/add',
    begin: '添加问题',
    text: '问题描述',
    photo: '问题照片',
    save: saveAppFoundationInspection,
    stored: { problemList: [{ problemDescription: '边坡开裂', problemPhotoList: [{}, {}] }] },
  },
  {
    what: 'an attendance application',
    url: '/pages/attend/attend-add',
    params: { openType: '4', replacementCardTime: new Date().toISOString().slice(0, 10), replacementCardType: 'on_am' },
    text: '补卡事由',
    photo: '附件列表',
    save: repCard_add,
    stored: { reasonsReplacementCard: '边坡开裂', fileInfoList: [{}] },
  },
  {
    what: 'a form with new lines',
    url: '/pages/purchase/directlyReceivingMaterials/detail',
    begin: '添加收料信息',
    text: '详细部位',
    photo: '卸货照片',
    save: materialReceive_directlyMaterialReceive,
    stored: { materialRvIntoStorageList: [{ detailedPosition: '边坡开裂', unloadingPhoto: [{}] }] },
  },
])('$what comes back whole when the phone ends the app behind its camera, and when the sign-in ends at 保存', async ({ url, params, begin, ...form }) => {
  const phone = await phoneOf('engineer')
  phone.answers['CapacitorBarcodeScanner.scanBarcode'] = () => ({ ScanResult: JSON.stringify({ url, params: { type: 'add', ...params } }) })
  let page = await phone.start(shortcut('scanCode'))
  // Attachments go in without a stamp, so there is no 完成 to tap after the restart.
  const isStamped = form.photo !== '附件列表'
  if (begin) await button(page, begin, false).tap()
  // A problem begins with a photo.
  if (begin === '添加问题') await button(page, '完成', false).tap()
  await field(page, form.text).fill('边坡开裂')
  page = await (isStamped ? rescuePhoto : endBehindCamera)(phone, async () => {
    await field(page, form.photo).tap()
    await tap(page, '拍照')
  })
  // The dot asks for at least one more character, so a plain 删除 button is not counted as an
  // attachment.
  const photos = page.getByRole('button', { name: isStamped ? /^删除照片/ : /^删除./ })
  // A problem already has the photo it began with, and the rescued one is its second.
  const count = begin === '添加问题' ? 2 : 1
  await expect.poll(() => photos.count()).toBe(count)

  // Told after the restart and just before saving, so that the refusal meets this save. The second
  // 保存 below has to go through with the restored form.
  await tell('sample/answer', { path: form.save, answer: 401 })
  await tap(page, '保存')
  await page.getByText('欢迎登录').waitFor()
  await enter(page, 'engineer')
  await page.getByText('已恢复上次未保存的内容').waitFor()
  expect(await field(page, form.text).inputValue()).toBe('边坡开裂')
  await expect.poll(() => photos.count()).toBe(count)
  await tap(page, '保存')
  await page.getByText('保存成功').waitFor()
  // Saving was tried twice, so the last request is the one that must hold the whole form.
  expect((await (await fetch(`${address}sample/requests?path=${form.save}`)).json()).at(-1)).toMatchObject(form.stored)
})

test('a patrol that begins with a photo comes back with all of its photos, also where a shortcut had opened the app', async () => {
  const phone = await phoneOf('engineer')
  await phone.start(shortcut('scanCode'))
  // The restart comes right after the kind of work was chosen in the dialog, so that choice has to
  // survive along with the photo. It is checked at the end by 钢筋工程.
  let page = await rescuePhoto(phone, async () => {
    await openEntry(phone.page, '质量巡检')
    await phone.page.getByRole('dialog').getByRole('button', { name: '钢筋' }).tap()
    await tap(phone.page, '拍照')
  })
  await button(page, '查看照片1').waitFor()
  page = await rescuePhoto(phone, async () => {
    await page.getByLabel('问题照片').tap()
    await tap(page, '拍照')
  })
  await button(page, '查看照片2').waitFor()
  await page.getByText('钢筋工程').waitFor()
})

/** The camera sees the end of one bar, bright in the dark. */
function aimAtBar(phone: Phone) {
  const size = 200
  // Four bytes for each of 200 × 200 pixels, as the encoder expects. Position 20100 is column 100
  // and row 100.5, both between 80 and 120, so it is bright (160); position 0 is dark (34). The
  // row is not rounded, which does no harm to a square of about 40 pixels.
  const pixels = Buffer.from(
    Array.from({ length: size * size }, (_, at) => [at % size, at / size].every((place) => place > 80 && place < 120)).flatMap((isBar) =>
      Array(4).fill(isBar ? 160 : 34),
    ),
  )
  const path = '/data/user/0/app/cache/bars.jpg'
  // The bytes lie under the same path that the camera's answer names, so the app can read them
  // from there.
  phone.disk.set(path, new Blob([new Uint8Array(jpeg.encode({ data: pixels, width: size, height: size }).data)]))
  phone.answers['Camera.getPhoto'] = () => ({ path, webPath: `https://localhost/_capacitor_file_${path}`, format: 'jpeg', saved: false })
}

test('a round of bar counts begins with a photo that the phone has rescued', async () => {
  const phone = await phoneOf('engineer')
  // Must come before `endBehindCamera`, which takes the camera's present answer as the photo to
  // hand over.
  aimAtBar(phone)
  const page = await endBehindCamera(phone, async () => {
    await openEntry(phone.page, '钢筋点数')
    await phone.page.getByLabel('拍照点数').tap()
    await tap(phone.page, '拍照')
  })
  await page.getByText('本轮总计1').waitFor()
})

test('bars are counted on a photo of the camera, saved with their number, and kept in the album', async () => {
  const phone = await phoneOf('engineer')
  const { page } = phone
  aimAtBar(phone)
  await openEntry(page, '钢筋点数')
  await page.getByLabel('拍照点数').tap()
  await tap(page, '拍照')
  await page.getByText('本次钢筋根数：1，本轮总计1').waitFor()
  await tap(page, '结束点数')
  await tap(page, '确定')
  // The name of the saved photo carries the count, so finding it also proves the number that was
  // stored.
  await tap(page, '查看照片，1根')
  await page.getByText('保存照片').tap()
  await page.getByText('图片保存成功').waitFor()
})

test('a phone whose web view is too old says what to update', async () => {
  const phone = await buyPhone()
  // Takes away a method that older web views lack. An init script affects pages loaded after it,
  // so it has to be added before the start.
  await phone.context.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'at'))
  const page = await phone.start()
  await page.getByText('请先更新手机').waitFor()
  // The splash screen must go even though the app itself can't run, or it would cover the message.
  await expect.poll(() => phone.optionsOf('SplashScreen.hide')).toHaveLength(1)
})
