/*
 * Checks what the lists of notices do with a row: which page a tap opens, which body asks for its
 * document, which status it reads and what is to pay. Each table row names the fields that matter,
 * `notice` lays them over a plain record, and the result is compared with the expected one. Many
 * rows pair fields that disagree, so they hold the order in which the rules are tried.
 */
import { expect, test, vi } from 'vitest'
import { documentOf } from './documents'
import { noticeKinds, type NoticeHost } from './kinds'
import { formOf, punishmentQuery, rectificationStatus, type Notice } from './notice'
import { isRemovable, outcomeStatus } from './outcome'
import { obstacleOf, punishmentsOf, totalOf } from './payment'

// The user is 'me' in these tests. A missing id list becomes '' and matches nobody.
vi.mock('@/common/records', () => ({ hasUserId: (ids = '') => ids.split(',').includes('me') }))

const notice = (fields: Partial<Notice> = {}): Notice => ({
  businessTypeName: '',
  businessTypeCode: '',
  businessId: 'b',
  inspectId: 'i',
  dataId: 'd',
  createTime: '',
  ...fields,
})

// The query's source is '1' even where the row's own is '0': `formOf` writes it itself and reads
// the row's only to pick the page, for kinds that open by source.
test.each<[string, NoticeHost, Partial<Notice>, string, object]>([
  // The row's own flow counts more than the list it stands in.
  ['hot work', 'everyDay', { businessTypeCode: 'e_fire_work' }, 'useFire/add', { id: 'b', type: 'handle' }],
  ['formwork', 'hide', { businessTypeCode: 'tallTemplate' }, 'bigTemplate/add', { id: 'b', dataId: 'd', type: 'handle' }],
  [
    'a disclosure',
    'securityBot',
    { businessTypeName: '安全交底', flowStatus: 'over', teamFlowStatus: 'reply' },
    'securityBot/add',
    { source: '1', id: 'b', dataId: 'd', type: 'handle' },
  ],
  ['a disclosure that goes on', 'technicalBot', { businessTypeName: '技术交底', flowStatus: 'reply' }, 'securityBot/add', { type: 'handle' }],
  ['a patrol made with the app', 'everyDay', { source: '1' }, 'everyDay/add', { source: '1', id: 'i', dataId: 'd' }],
  ['a patrol made on a PC', 'everyDay', { source: '0' }, 'components/abarAndPun', { source: '1', id: 'i', dataId: 'd' }],
  ['hot work without its code', 'useFire', {}, 'components/abarAndPun', { id: 'i', dataId: 'd' }],
  ['the pit', 'foundationTrench', {}, 'foundationTrench/add', { id: 'i', dataId: 'd' }],
  ['anything else', 'hide', {}, 'hide/add', { id: 'i', dataId: 'd' }],
])('a tap on %s', (_, host, fields, route, query) => {
  const form = formOf(notice(fields), noticeKinds[host])
  // Anchored at the end only, so the folders in front don't matter.
  expect(form.route).toMatch(new RegExp(`${route}$`))
  // A partial match: a table row may leave out query keys, as the disclosure that goes on does.
  expect(form.query).toMatchObject({ ...query, isRecord: false })
})

// The flow code is tried first, then `dataId`, then `inspectId` for two kinds. 'tallTemplate' is
// no key of `hostsByCode`, so that row falls through to its `dataId`; without one, the pit sends
// its `supplierId` 's' as `rectificationTeamId`.
test.each<[NoticeHost, Partial<Notice>, object]>([
  ['everyDay', { businessTypeCode: 'e_daily_inspect_quality', rectificationTeamId: 't' }, { inspectId: 'b', rectificationTeamId: 't' }],
  ['useFire', { businessTypeCode: 'e_fire_work', rectificationTeamId: 't' }, { fireId: 'b' }],
  ['bigTemplate', { businessTypeCode: 'tallTemplate' }, { dataId: 'd' }],
  ['foundationTrench', { dataId: undefined, supplierId: 's' }, { inspectionId: 'i', rectificationTeamId: 's' }],
  ['liftBrand', { dataId: undefined }, { raisingId: 'i' }],
  ['hide', { dataId: undefined }, {}],
])('the document of a punishment by %s of %j', (host, fields, body) => {
  expect(punishmentQuery(notice(fields), noticeKinds[host])).toEqual(body)
})

// The default ids tell which one was taken: 'd' in the rectification rows, 'b' in the punishment
// rows. A type without a document gives an empty path and body.
test.each([
  ['rectification', 'safety', '日常巡检', '/eDailyInspect/getDailyInspectRectificationPDF', { dataId: 'd', dataType: '0' }],
  ['rectification', 'safety', '动火管理', '/fireWork/getRectificationPDF', { fireId: 'd' }],
  ['punishment', 'quality', '举牌验收', '/eRaising/getRaisingPDF', { raisingId: 'b', rectificationTeamId: 't', dataType: '1' }],
  ['punishment', 'quality', '工序交接', '/eQualityProcess/getQualityProcessPDF', { processId: 'b', rectificationTeamId: 't' }],
  ['punishment', 'quality', '宿舍检查', '', {}],
] as const)('the %s document of %s %s', (kind, side, businessTypeName, path, body) => {
  expect(documentOf(kind, side, notice({ businessTypeName, rectificationTeamId: 't' }))).toEqual([path, body])
})

// `endStatus` outranks the team's flow, so the first row reads withdrawn although the team is
// done. No fields at all count as 'start'.
test.each([
  [{ endStatus: '2', teamFlowStatus: 'over' }, '已撤销'],
  [{ endStatus: '3' }, '已拒绝'],
  [{}, '待整改'],
  [{ teamFlowStatus: 'reply', flowStatus: 'over' }, '待整改'],
  [{ teamFlowStatus: 'review' }, '待复核'],
  [{ teamFlowStatus: 'over' }, '已归档'],
])('%j reads %s', (fields, text) => {
  expect(rectificationStatus(notice(fields)).text).toBe(text)
})

// With flow 'over' and no team status, `endStatus` decides, as in the last row. The first row has
// no flow, so its `status` '0' makes it a draft.
test.each([
  [{ status: '0' }, '待提交', true],
  [{ status: '1', flowStatus: 'start' }, '待提交', true],
  // Somebody has saved on the way.
  [{ status: '0', flowStatus: 'handle' }, '待办理', false],
  [{ status: '1', flowStatus: 'over', endStatus: '1' }, '已归档', false],
])('a record with %j reads %s, and its creator may delete it: %s', (fields, text, removable) => {
  const row = { ...fields, createTime: '', createById: 'me' }
  expect([outcomeStatus(row)?.text, isRemovable(row)]).toEqual([text, removable])
})

test('hot work is as far as its own flow', () => {
  // Without the flag the team's 'over' would win and read 已归档.
  expect(rectificationStatus(notice({ flowStatus: 'review', teamFlowStatus: 'over' }), true).text).toBe('待复核')
})

// A fine beyond the end of the points reads 无, a null within them reads as nothing, and 0 stays 0.
// A paid notice says 已扫码 before its amounts are looked at.
test.each([
  [[1000, 20.5], [2, 0], undefined, '1,000.00/2，20.50/0', undefined, 1020.5],
  [[100, 0.1, 0.2], [3], undefined, '100.00/3，0.10/无，0.20/无', undefined, 100.3],
  [[50], [null], '1', '50.00/', '已扫码', 50],
  [[0, 0], [1, 1], undefined, '0.00/1，0.00/1', '无需支付', 0],
  [null, null, undefined, '', '无需支付', 0],
])('fines of %j with points %j', (punishmentAmountList, scoreList, scanStatus, text, obstacle, total) => {
  const punishment = notice({ punishmentAmountList, scoreList, scanStatus })
  expect([punishmentsOf(punishment), obstacleOf(punishment), totalOf([punishment])]).toEqual([text, obstacle, total])
})
