/*
 * Checks how saved rows and templates are merged into one list, by the order of their names and,
 * for untouched templates, by the origin they are given.
 */
import { expect, test } from 'vitest'
import { withTemplates, type PlanRow } from './planRows'

const template = (templateId: string, stageName = ''): PlanRow => ({ templateId, stageName, projectName: `模板${templateId}` })
const own = (biddingProject: string, biddingProjectCode: string, templateSource: string, stageName = ''): PlanRow => ({
  biddingProject,
  biddingProjectCode,
  templateSource,
  stageName,
})
const names = (rows: PlanRow[]) => rows.map(({ biddingProject, projectName }) => biddingProject ?? projectName)

// Rows by hand go directly below their template one after the other, so 乙 pushes 甲 down. Their
// stages differ from the template's empty one, so they don't replace it. 零星 names template 9,
// which isn't there, and is appended.
test.each<[about: string, saved: PlanRow[], names: string[]]>([
  ['nothing is saved yet', [], ['模板1', '模板2']],
  ['a saved row takes the place of its template', [own('保温', '1', '1')], ['保温', '模板2']],
  ['rows by hand stand below their template, the latest first', [own('甲', '1', '0', '一'), own('乙', '1', '0', '二')], ['模板1', '乙', '甲', '模板2']],
  ['what belongs to no template comes last', [own('保温', '1', '1'), own('零星', '9', '0', '三')], ['保温', '模板2', '零星']],
])('%s', (_about, saved, expected) => {
  expect(names(withTemplates(saved, [template('1'), template('2')]))).toEqual(expected)
})

test('untouched templates know where they come from', () => {
  expect(withTemplates([], [template('1')])).toMatchObject([{ biddingProjectCode: '1', templateSource: '1' }])
})
