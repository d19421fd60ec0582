/*
 * Checks which gap of a report is named first: photos, then the date, then the reason for being
 * late.
 */
import { expect, test } from 'vitest'
import { missingIn } from './progress'

const photo = { fileId: '1', fileUrl: '/1.jpg' }
// Blanks are no reason. The planned day itself isn't late, since only its first ten characters are
// compared.
test.each([
  [[], '', '', '请上传完成照片'],
  [[photo], '', '', '请填写完成日期'],
  [[photo], '2024-05-07', ' ', '请填写滞后原因'],
  [[photo], '2024-05-07', '下雨', undefined],
  [[photo], '2024-05-06', '', undefined],
])('a report with photos %o of %s because of "%s" lacks: %s', (fileInfoList, finishDate, lagReason, missing) => {
  const report = { fileInfoList, finishDate, lagReason, stageInfoList: [] }
  expect(missingIn(report as never, { name: '3层', planFinishDate: '2024-05-06 00:00:00' })).toBe(missing)
})
