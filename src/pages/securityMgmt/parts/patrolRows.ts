import { dictionaryOptions, type Row } from '@/app'
import { photosOf, punishmentRow, scoreRow } from '@/form/inspection/problemRows'
import { isPunished, type Problem } from '@/form/inspection/problems'
import { isSafety, type Patrol } from './patrol'

const safetyTypes = dictionaryOptions('problem_type')
const qualityTypes = dictionaryOptions('quality_type')

/** What kind of problem it is. */
export const kindRows: Row<Problem, Patrol>[] = [
  {
    label: '问题类型',
    field: 'typeId',
    name: 'typeName',
    control: 'select',
    options: (_, { form }) => (isSafety(form) ? safetyTypes : qualityTypes),
    required: true,
  },
  {
    label: '巡检项目',
    field: 'inspectTypeId',
    name: 'inspectTypeName',
    control: 'select',
    options: dictionaryOptions('inspect_type_id'),
    shown: ({ typeId }) => typeId === '09',
    required: true,
  },
]

export const patrolPhotos = photosOf<Patrol>(({ typeName = '' }, { form }) => `${isSafety(form) ? '安全' : '质量'}管理-日常巡检-${typeName}`)

/** A problem may have been recorded as "not punished" before somebody chose how. */
export const patrolPunishment = {
  ...punishmentRow,
  label: '处罚类型',
  empty: '',
  text: (problem) => (problem.appPunishment === '0' && !isPunished(problem) ? '否' : undefined),
} satisfies Row<Problem>

/** Other inspections may take half a point. */
export const patrolScore = { ...scoreRow, precision: 0 } satisfies Row<Problem>
