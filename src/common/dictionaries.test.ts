/*
 * Checks which request each lookup sends and what happens when its key is missing. post is
 * replaced and answers with the same rows, so the body can be compared whole; the toast is the
 * real one and is read from the ui state.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ui } from '@/platform/ui'
import { getDataDictList, getDataDictTreeList, getOtherDataDictList, getTeamUser, getTeamUserWithObj } from './dictionaries'
import { post, RequestError } from './request'

vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
vi.mock('./request', async (original) => ({ ...(await original<object>()), post: vi.fn() }))

const rows = [{ serialNumber: '1', dictName: '晴' }]
// The mock is itself a function, and Vitest would call a function returned from this hook as a
// cleanup; void prevents that.
beforeEach(() => void vi.mocked(post).mockReset().mockResolvedValue({ code: 0, data: rows }))

// Defaults come first and the caller's fields after them, so isHidden '1' and type '2' win over
// '0' and '1'.
test.each([
  [() => getDataDictList('level_code'), '/sysDict/sysDictList', { regimentation: 'level_code', noPage: true, status: '0' }],
  [() => getDataDictTreeList('meeting_type'), '/sysDict/queryDictTree', { regimentation: 'meeting_type', noPage: true, status: '0' }],
  [
    () => getOtherDataDictList({ regimentation: 'general_approval_type', perms: 'universal', isHidden: '1' }),
    '/plat/dict/dict/list',
    { regimentation: 'general_approval_type', perms: 'universal', noPage: true, isHidden: '1' },
  ],
  [() => getTeamUser('e1'), '/user/listTeamUserVo', { engineeringId: 'e1', noPage: true, filterAccount: '1', type: '1' }],
  [() => getTeamUserWithObj({ engineeringId: 'e1', type: '2' }), '/user/listTeamUserVo', { engineeringId: 'e1', noPage: true, type: '2' }],
])('%s', async (load, path, body) => {
  expect(await load()).toBe(rows)
  expect(post).toHaveBeenCalledExactlyOnceWith(path, body)
})

test('nothing is asked without a category or a project', async () => {
  await expect(getDataDictList('')).rejects.toThrow('缺少字典分类')
  await expect(getOtherDataDictList({ regimentation: 'general_approval_type', perms: '' })).rejects.toThrow('缺少字典分类或权限标识')
  await expect(getTeamUser(undefined)).rejects.toBeInstanceOf(RequestError)
  // Of the three refusals this one alone also tells the user, besides rejecting.
  expect(ui.toast).toEqual({ text: '暂无工程', icon: 'error' })
  expect(post).not.toHaveBeenCalled()
})
