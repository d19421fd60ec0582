import { reviewList, yesNoList } from '@/common/options'
import { currentTime } from '@/common/time'
import { amountField } from '../commonRows'
import { changedOptions, dictionaryOptions } from '../dictionaryOptions'
import type { RowSetting, Row } from '../rows'
import { isFined, isOrdered, isPunished, losesPoints, type Problem } from './problems'
import type { Rectified } from './turn'

/*
 * Rows of a problem, for the table of a kind of inspection: `[photosOf(''), siteRow, descriptionRow, orderRow, …consequences(punishmentRow), …rectifiedRows(rectified)]`.
 * What a kind does differently it says over them: `{ ...deadlineRow, shown: () => true }`.
 */

export const photosOf = <Form>(stamp: RowSetting<string, Problem, Form>) =>
  ({ label: '问题照片', field: 'problemPhotoList', control: 'photos', stamp, required: true }) satisfies Row<Problem, Form>
export const siteRow = { label: '施工部位', field: 'constructionSite', control: 'textarea', required: true } satisfies Row<Problem>
export const descriptionRow = { label: '问题描述', field: 'problemDescription', control: 'textarea', required: true } satisfies Row<Problem>
export const orderRow = { label: '是否下发整改', field: 'whetherRectification', control: 'select', options: yesNoList, required: true } satisfies Row<Problem>

const kindsOfPunishment = dictionaryOptions('engineering_punishment')
/** How the team is punished, with "not at all" among the choices. */
export const punishmentRow = {
  label: '是否处罚',
  field: 'whetherPunishment',
  control: 'select',
  options: kindsOfPunishment,
  required: true,
} satisfies Row<Problem>
/** Whether there is a punishment, with its kind in `punishmentKindRow`. */
export const punishedRow = { label: '是否处罚', field: 'appPunishment', control: 'select', options: yesNoList, required: true } satisfies Row<Problem>
export const punishmentKindRow = {
  ...punishmentRow,
  label: '处罚类型',
  empty: '',
  options: changedOptions(kindsOfPunishment, (kinds) => kinds.filter(({ value }) => value !== '01')),
  shown: ({ appPunishment }: Problem) => appPunishment === '1',
  text: (problem: Problem) => (isPunished(problem) ? undefined : ''),
  // Refuses "01" and "0" (no punishment), which an earlier choice may have left and which aren't offered here.
  rules: [{ pattern: /^(?!01?$)/, message: '不能为空' }],
} satisfies Row<Problem>

/** What the kinds of inspection call the day on which they were held. */
const daysHeld = ['inspectTime', 'actualAcceptanceDate', 'actualAcceptanceTime', 'actualDisclosureTime', 'actualTrainTime']
/** Written up a week later, a deadline that was set on the spot may be over. */
const heldOn = (form: unknown) => daysHeld.map((field) => (form as Record<string, string | undefined>)[field]).find(Boolean) ?? currentTime()

export const deadlineRow = {
  label: '整改期限',
  field: 'rectificationPeriod',
  control: 'date',
  min: (_: Problem, { form }: { form: unknown }) => heldOn(form),
  shown: isOrdered,
  required: true,
} satisfies Row<Problem>
export const teamRow = {
  label: '责任班组',
  field: 'supplierName',
  shown: (problem: Problem) => isOrdered(problem) || isPunished(problem),
  required: true,
} satisfies Row<Problem>
/** The 0 that a new problem has is no punishment. */
const notZero = [{ pattern: /[1-9]/, message: '不能为空' }]
export const fineRow = {
  label: '罚款金额(元)',
  field: 'punishmentAmount',
  ...amountField,
  shown: isFined,
  required: true,
  rules: notZero,
} satisfies Row<Problem>
export const scoreRow = {
  label: '扣分分值(分)',
  field: 'score',
  control: 'number',
  min: 0,
  max: 100,
  shown: losesPoints,
  required: true,
  rules: notZero,
} satisfies Row<Problem>
const rectifierRow = { label: '整改人', field: 'rectificationTeamName', shown: isOrdered, required: true } satisfies Row<Problem>

/** What follows from a problem: by when it is put right and by whom, and how the team is punished. */
export const consequences = <R extends Row<Problem, never>>(punishment: R) => [deadlineRow, teamRow, punishment, fineRow, scoreRow, rectifierRow] as const

/** What became of a problem: the photos of whoever put it right, and the verdict. */
export function rectifiedRows(rectified: (problem: Problem) => Rectified, stamp = '') {
  const of = (problem: Problem): Rectified => (isOrdered(problem) ? rectified(problem) : {})
  return [
    {
      label: '整改照片',
      field: 'rectificationPhotoList',
      control: 'photos',
      stamp,
      shown: (problem) => of(problem).photos === 'edit' || Boolean(of(problem).photos && problem.rectificationPhotoList?.length),
      editable: (problem) => of(problem).photos === 'edit',
      required: true,
      opensHere: true,
    },
    {
      label: '复核结论',
      field: 'reviewOpinions',
      control: 'select',
      options: reviewList,
      shown: (problem) => Boolean(of(problem).verdict),
      editable: (problem) => of(problem).verdict === 'edit',
      required: true,
      empty: '/',
    },
  ] as const satisfies readonly Row<Problem>[]
}
