/*
 * Puts the photo field into a form with rows that come and go, on a real stack of pages and
 * against the test server. Photos enter by camera, by album or straight through the record; the
 * field sends them and writes the result back into the row. Most checks read the record through
 * `counts`, which leaves out what is still unsent. The server's answers can be held, so a test can
 * act while an upload is on its way.
 */
import { defineAsyncComponent, defineComponent, h, reactive, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { uploadUrl } from '@/api'
import { unsentFile } from '@/common/unsentFiles'
import { presentAddress, sendFiles } from '@/common/upload'
import { loadPage } from '@/pageFiles'
import { localFile } from '@/platform/files'
import { pages, PageStack, restartAt, usePageSource, type Route } from '@/platform/pages'
import { ui } from '@/platform/ui'
import UiHost from '@/platform/UiHost.vue'
import type { FileRecord } from '@/store'
import { answerWith, freshServer, release, requestsOf, signIn } from '../../../tests/screen'
import KForm from '../KForm/KForm.vue'
import KFormsAdd from '../KFormsAdd/KFormsAdd.vue'
import KFormsItem from '../KFormsItem/KFormsItem.vue'
import { samplePhoto, willChoose } from '../../../tests/sampleFiles'
import UploadImg from './UploadImg.vue'

interface Problem {
  name: string
  photos?: FileRecord[]
}
const record = reactive({ problems: [] as Problem[] })
const form = ref<{ validate(): Promise<void> }>()
const limit = ref<number>()
const type = ref('edit')

/** A form as pages write it. */
const Form = defineComponent(
  () => () =>
    h(KForm, { ref: form, model: record, type: type.value }, () =>
      h(
        KFormsAdd<Problem>,
        { value: record.problems, 'onUpdate:value': (rows) => (record.problems = rows), title: '问题{n}' },
        {
          // Each field writes into the row object it was drawn for and not to a position, which
          // matters once rows are added or removed.
          default: ({ row }: { row: Problem }) =>
            h(KFormsItem, { label: row.name, name: 'photos', query: row, image: true }, () =>
              h(UploadImg, { value: row.photos, 'onUpdate:value': (photos) => (row.photos = photos), stamp: row.name, limit: limit.value }),
            ),
        },
      ),
    ),
)

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  // Only the route "form" leads to the form above; others load the app's own pages, such as the
  // one that puts the stamp on a photo.
  usePageSource({ isPage: () => true, window: () => ({}), component: (route) => (route === 'form' ? Form : defineAsyncComponent(() => loadPage(route))) })
  ui.toast = undefined
  limit.value = undefined
  type.value = 'edit'
  record.problems = [{ name: '临边防护' }, { name: '配电箱' }]
  restartAt('/form' as Route)
  // Transitions run for real here, where the test library would put stubs in their place.
  render(() => [h(PageStack), h(UiHost)], { global: { stubs: { transition: false } }, container: document.body })
})

/** Those that the server has. */
const counts = () => record.problems.map(({ name, photos = [] }) => `${name} ${photos.filter(({ unsent }) => !unsent).length}`)
/**
 * Uploads samples beforehand, so that a test can begin with photos the server already has.
 */
const stored = async (count: number) =>
  sendFiles(await Promise.all(Array.from({ length: count }, async () => unsentFile(localFile(await samplePhoto(), 'photo.jpg')))))

async function add(row: string, how: '拍照' | '从相册选图') {
  await userEvent.click(page.getByLabelText(row))
  await userEvent.click(page.getByText(how))
}

test('a stamped photo comes back into its row, though rows came and went meanwhile', async () => {
  willChoose(await samplePhoto())
  await add('配电箱', '拍照')
  await expect.element(page.getByText('完成')).toBeVisible()
  // While the stamping page is open the first row is exchanged and one is added at the end. The
  // list is a new array, yet the object of 配电箱 is still in it.
  record.problems = [{ name: '脚手架' }, ...record.problems.slice(1), { name: '塔吊' }]
  await userEvent.click(page.getByText('完成'))
  await expect.poll(counts).toEqual(['脚手架 0', '配电箱 1', '塔吊 0'])
  expect(pages).toHaveLength(1)

  // Closed without a photo it leaves nothing behind.
  willChoose(await samplePhoto())
  await add('塔吊', '拍照')
  await userEvent.click(page.getByLabelText('关闭'))
  // The form offers getPhoto only as long as a photo is awaited; left behind, it could still
  // receive one for a row nobody is asking about.
  await expect.poll(() => pages[0]!.operations.getPhoto).toBeUndefined()
  expect(counts()).toEqual(['脚手架 0', '配电箱 1', '塔吊 0'])
})

test('a photo that did not arrive is kept for another try, and the form is not sent without it', async () => {
  // One upload is held and then fails; the other two of the three arrive, hence 2 and 1 in the
  // message.
  await answerWith(uploadUrl, { answer: 500, held: true })
  willChoose(await samplePhoto('a.jpg', 'red'), await samplePhoto('b.jpg', 'green'), await samplePhoto('c.jpg', 'blue'))
  await add('临边防护', '从相册选图')
  await expect.element(page.getByRole('progressbar').first()).toBeVisible()
  await release()
  await expect.element(page.getByText('上传失败点按重试')).toBeVisible()
  await expect.poll(() => ui.toast?.text).toBe('上传成功2个,上传失败1个')
  expect(counts()).toEqual(['临边防护 2', '配电箱 0'])
  // The field takes part in the form's check with its own rule, which refuses as long as a file
  // hasn't been sent.
  await expect(form.value!.validate()).rejects.toThrow()

  // The tap marks the failed file as new again, and that change is what sends it.
  await userEvent.click(page.getByText('上传失败点按重试'))
  await expect.poll(counts).toEqual(['临边防护 3', '配电箱 0'])
  await form.value!.validate()
})

// Being drawn is enough for the field to send a file marked "new". One marked "failed" isn't sent
// by itself, or a dead spot would bring endless tries.
test('a photo that comes into a record from elsewhere is sent by its field, one that failed before waits for a tap', async () => {
  const photo = async (unsent: 'new' | 'failed') => ({ ...unsentFile(localFile(await samplePhoto(), 'photo.jpg')), unsent })
  record.problems = [
    { name: '临边防护', photos: [await photo('new')] },
    { name: '配电箱', photos: [await photo('failed')] },
  ]
  await expect.poll(counts).toEqual(['临边防护 1', '配电箱 0'])
  await userEvent.click(page.getByText('点按重试'))
  await expect.poll(counts).toEqual(['临边防护 1', '配电箱 1'])
})

test('a file that nobody has taken or chosen here does not go up, whatever the record names', async () => {
  const named = (fileUrl: string): FileRecord => ({ fileId: fileUrl, fileUrl, unsent: 'new' })
  // This file is known here, but only under its exact path; with something added to it, as below,
  // the address is no longer the one that was handed out.
  const { path } = localFile(await samplePhoto(), 'photo.jpg')
  record.problems = [
    { name: '临边防护', photos: [named('/index.html')] },
    // The phone's own upload takes this one for a file of the phone.
    { name: '配电箱', photos: [named(`${path}#/_capacitor_file_/data/user.json`)] },
  ]
  await expect.element(page.getByText('点按重试')).toHaveLength(2)
  // Neither was stored: both wait like a failed upload, and the tap is offered for them.
  expect(counts()).toEqual(['临边防护 0', '配电箱 0'])
})

test('a photo removed by mistake can be taken back, to where it was', async () => {
  const photos = (record.problems[0]!.photos = await stored(3))
  // The second tap would bring it back.
  await userEvent.dblClick(page.getByLabelText('删除照片2'))
  expect(record.problems[0]!.photos).toEqual([photos[0], photos[2]])
  // The field remembers the place as well as the file: the removed one had index 1 and goes back
  // between the other two.
  await userEvent.click(page.getByText('撤销删除'))
  expect(record.problems[0]!.photos).toEqual(photos)
})

test('so can one that was removed on its way, which arrives all the same', async () => {
  await answerWith(uploadUrl, { held: true })
  willChoose(await samplePhoto())
  await add('临边防护', '从相册选图')
  await userEvent.click(page.getByLabelText('不再上传'))
  // The row loses the photo at once, though its request is still held.
  expect(record.problems[0]!.photos).toEqual([])
  await userEvent.click(page.getByText('撤销删除'))
  await release()
  await expect.poll(counts).toEqual(['临边防护 1', '配电箱 0'])
  // Removing didn't stop the request, and taking the photo back must join it: a second one would
  // store the photo twice.
  expect(await requestsOf(uploadUrl)).toHaveLength(1)
})

// Ten photos are picked at a time. With 15 of 20 there, five still fit; without a limit of its own
// the field stops at 12, so nine join the three.
test.each([
  [20, 15, 20],
  [undefined, 3, 12],
  [1, 1, 1],
])('with a limit of %s and %s photos one pick leads to %s', async (most, before, after) => {
  limit.value = most
  record.problems = [{ name: '临边防护', photos: await stored(before) }]
  // A full field answers the tap with a message and no choice of camera or album, so `add` would
  // find nothing to tap.
  if (before === most) {
    await userEvent.click(page.getByLabelText('临边防护'))
    expect(ui.toast?.text).toBe('当前限制上传1张照片，本次已经上传了1张照片')
  } else {
    willChoose(...(await Promise.all(Array.from({ length: 10 }, () => samplePhoto()))))
    await add('临边防护', '从相册选图')
  }
  await expect.poll(counts).toEqual([`临边防护 ${after}`])
})

test('a record with many photos fetches few of them, until the rest is wanted', async () => {
  const photos = await stored(12)
  // Read from the page itself, as an image counts as fetched once its element has an address.
  const drawn = () => [...document.querySelectorAll<HTMLImageElement>('.upload-img img')].map(({ src }) => src)
  type.value = 'detail'
  record.problems = [{ name: '临边防护', photos }]
  // Seven of the twelve come first; the button with the total brings the rest.
  await expect.poll(drawn).toEqual(photos.slice(0, 7).map(presentAddress))
  await userEvent.click(page.getByText('全部12张'))
  await expect.poll(drawn).toHaveLength(12)
  // A form of type "detail" only shows, so nothing can be removed or added.
  expect(page.getByRole('button', { name: /删除|添加/ }).elements()).toHaveLength(0)
})
