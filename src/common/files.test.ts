/*
 * Covers how a file's kind is told from its name, how addresses are completed for the viewer, and
 * that deleting goes out as one request.
 */
import { expect, test, vi } from 'vitest'
import { previewImages } from '@/platform/photos'
import { delFiles, fileType, previewImg } from './files'
import { post } from './request'

vi.mock('@/settings', () => ({ baseUrl: 'https://server/base' }))
vi.mock('@/platform/photos', () => ({ previewImages: vi.fn() }))
vi.mock('./request', () => ({ post: vi.fn() }))

// What follows the last dot decides. Without a dot the whole name counts as the ending, so a bare
// type such as png works too.
test.each([
  ['现场.JPG', 1],
  ['png', 1],
  ['a.b.mov', 2],
  ['plan.pdf', 3],
  ['jpg.zip', 3],
  [undefined, 3],
])('fileType(%s) is %s', (name, expected) => expect(fileType(name)).toBe(expected))

test('photos are shown from the server, or from where they are', () => {
  previewImg([{ fileUrl: '/files/a b.png' }, { fileUrl: 'https://cdn/c.png' }, { fileUrl: 'blob:https://app/1' }], 1)
  expect(previewImages).toHaveBeenCalledWith(['https://server/base/files/a b.png', 'https://cdn/c.png', 'blob:https://app/1'], 1)
})

// The empty list must send nothing: the single call counted below belongs to the second list.
test('files are deleted together, none without a request', async () => {
  await delFiles([])
  await delFiles(['1', '2'])
  expect(post).toHaveBeenCalledExactlyOnceWith('/fileInfo/deleteByIds', { fileIds: ['1', '2'] })
})
