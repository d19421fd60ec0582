/*
 * Checks three rules of the card and the letter on plain objects, without a page or a server: the
 * count of whole years, the ids that a save reports as deleted, and the first thing an offer
 * letter lacks.
 */
import { expect, test } from 'vitest'
import { arrange, deletionsOf, yearsSince, type PersonCard } from './entryCard'
import { lackOf, type Letter } from './offerLetter'

// In 2023 the 29th of February rolls over to 1 March, so 28 February still gives 22. A later birth
// day gives 0, an empty one stays empty.
test.each([
  ['2000-06-15', '2024-06-15', 24],
  ['2000-06-15', '2024-06-14', 23],
  ['2000-02-29', '2023-02-28', 22],
  ['2000-02-29', '2023-03-01', 23],
  ['2025-01-01', '2024-06-15', 0],
  ['', '2024-06-15', ''],
])('from %s to %s it is %s years', (day, today, years) => expect(yearsSince(day, today)).toBe(years))

test('the server is told of the lines that are gone, and of a post that was changed', () => {
  const card = {
    sysUserJobList: [{ jobId: 'a' }, { jobId: 'b' }],
    certificateInformationList: [{ certificateInformationId: 'c' }],
    voraHonorInfoList: [{ honorId: 'h' }],
    definedFileInfoList: [{ definedFileId: 'f', definedFileName: '个人履历', definedFileType: '3', fileInfoList: [] }],
  } as unknown as PersonCard
  // It notes the stored ids, so it has to run before the edits; b stays and is not reported.
  arrange(card)
  card.sysUserJobList[0]!.jobId = 'x'
  card.certificateInformationList = [{}]
  card.definedFileInfoList = []
  expect(deletionsOf(card)).toEqual({ deleteJobIdList: ['a'], certificateInformationIdList: ['c'], honorIdIdList: [], definedFileIdList: ['f'] })
})

const letter = {
  companyType: '集团',
  companyName: '示例集团',
  employmentInformation: '7,3',
  employmentInformationList: ['7', '3'],
  intervalDays: 0,
  dataUsed: '人事部',
}
// An interval of 0 days counts as filled in, null does not.
test.each([
  [{ intervalDays: null }, '请补充完整内容'],
  [{}, '请输入银行名称'],
  [{ bankName: '工商银行' }, '请输入其他证书名称'],
  [{ bankName: '工商银行', otherCertificate: '焊工证' }, undefined],
])('a letter with %o lacks %s', (more, lack) => expect(lackOf({ ...letter, ...more } as Letter)).toBe(lack))
