/*
 * Drives the attachment list in a real browser page: which files it takes, how it counts against a
 * limit, how a failed upload is sent again and a removed file taken back, and how files look that
 * are only shown. The list's value lives in the shared `files` ref, which `draw` hands down and
 * writes back, so a test sets `files` before it draws. `add` makes the two taps of a user, and the
 * outcome is read from `files`, the toast and the requests that the server got.
 */
import { h, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { uploadUrl } from '@/api'
import { viewFile } from '@/common/viewFile'
import { pickFile } from '@/platform/files'
import { ui } from '@/platform/ui'
import UiHost from '@/platform/UiHost.vue'
import type { FileRecord } from '@/store'
import { answerWith, freshServer, requestsOf, signIn } from '../../../tests/screen'
import KViewFiles from '../KViewFiles/KViewFiles.vue'
import { samplePhoto, willChoose } from '../../../tests/sampleFiles'
import AttachFileList from './AttachFileList.vue'

// The real functions stay in place and are only watched, so one test can replace a single answer
// of `pickFile`.
vi.mock('@/platform/files', { spy: true })
vi.mock('@/common/viewFile', () => ({ viewFile: vi.fn(), saveFile: vi.fn() }))

const long = '粤建字2024第0158号滨海花园二期土建及水电安装工程施工总承包合同（最终确认版第三稿）.pdf'
const stored = (...names: string[]): FileRecord[] =>
  names.map((fileOriginalName) => ({ fileId: fileOriginalName, fileUrl: `/upload/${fileOriginalName}`, fileOriginalName }))
const files = ref<FileRecord[] | null>(null)
/** Of those that the server has. */
const names = () => files.value?.filter(({ unsent }) => !unsent).map(({ fileOriginalName }) => fileOriginalName)

type Props = Omit<InstanceType<typeof AttachFileList>['$props'], 'value'>
/**
 * The render function reads `files.value`, so what the list emits comes back to it as its value on
 * the next draw.
 */
const draw = (props: Props) =>
  render(() => [h(AttachFileList, { ...props, value: files.value, 'onUpdate:value': (value) => (files.value = value) }), h(UiHost)], {
    global: { stubs: { transition: false } },
    container: document.body,
  })

async function add(how: string) {
  await userEvent.click(page.getByText('上传附件'))
  await userEvent.click(page.getByText(how))
}

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
  ui.toast = undefined
})

// 200 * 2 ** 20 is 209715200 bytes: one byte less passes, the exact figure is already refused. The
// capital extension has to pass as well.
test.each([
  ['清单.PDF', 200 * 2 ** 20 - 1, undefined],
  ['清单.pdf', 200 * 2 ** 20, '上传文件大小不能超过200MB'],
  ['main.c', 1, '上传文件格式只能是 .jpg, .png, .jpeg, .txt, .zip, .rar, .pdf, .doc, .docx, .xls, .xlsx格式!'],
])('a file %s of %s bytes from the phone: %s', async (name, size, problem) => {
  files.value = null
  draw({ type: 'edit', title: '附件', required: true })
  // The blob holds one byte; the size stated beside it is what counts, so no huge file is needed.
  vi.mocked(pickFile).mockResolvedValueOnce({ path: URL.createObjectURL(new Blob(['1'])), name, size, type: '' })
  await add('从文件夹选择')
  if (problem) await expect.poll(() => ui.toast?.text).toBe(problem)
  else await expect.poll(names).toEqual([name])
  expect(await requestsOf(uploadUrl)).toHaveLength(problem ? 0 : 1)
})

test('with 4 files and a limit of 5, of three photos one is added; for a sixth file no camera opens', async () => {
  files.value = stored('0.pdf', '1.pdf', '2.pdf', '3.pdf')
  draw({ type: 'add', limit: 5 })
  willChoose(await samplePhoto('a.jpg'), await samplePhoto('b.jpg'), await samplePhoto('c.jpg'))
  await add('从相册选图')
  await expect.poll(() => ui.toast?.text).toBe('最多上传5个附件')
  await expect.poll(names).toHaveLength(5)
  expect(await requestsOf(uploadUrl)).toHaveLength(1)
  // Cleared, so that the toast found below can only come from the next tap.
  ui.toast = undefined
  await userEvent.click(page.getByText('上传附件'))
  expect([ui.toast, ui.actions]).toMatchObject([{ text: '最多上传5个附件' }, undefined])
})

test('a file that did not arrive can be sent again, a removed one taken back', async () => {
  files.value = stored(long, '清单.xlsx')
  draw({ type: 'edit' })
  await answerWith(uploadUrl, { answer: 'text' })
  willChoose(await samplePhoto('现场.jpg'))
  await add('从相册选图')
  await expect.element(page.getByText('上传失败', { exact: true })).toBeVisible()
  await userEvent.click(page.getByLabelText(`删除${long}`))
  // The failed photo does not show up here, since `names` passes over unsent files.
  expect(names()).toEqual(['清单.xlsx'])
  await userEvent.click(page.getByText('撤销'))
  await userEvent.click(page.getByText('重试'))
  // The file taken back stands in its old first place, not at the end.
  await expect.poll(names).toEqual([long, '清单.xlsx', '现场.jpg'])
})

test('attachments that are only shown', async () => {
  const viewer = ref<InstanceType<typeof KViewFiles>>()
  render(() => h(KViewFiles, { ref: viewer }), { container: document.body })
  viewer.value!.show(stored(long, '清单.xlsx'))
  await userEvent.click(page.getByText('清单.xlsx'))
  expect(viewFile).toHaveBeenCalledWith(expect.objectContaining({ fileId: '清单.xlsx' }))
  expect(page.getByLabelText(/下载/).elements()).toHaveLength(2)
  viewer.value!.show(null)
  await expect.element(page.getByText('没有更多数据了')).toBeVisible()
})
