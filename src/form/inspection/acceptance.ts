import { computed } from 'vue'
import { usePage } from '@/platform/pages'
import type { FileRecord } from '@/store'
import type { Mode } from '../modes'
import type { Row } from '../rows'
import { useInspectionForm, type InspectionOptions, type InspectionRecord } from './inspectionForm'
import type { Problem } from './problems'
import { problemsIn, stepOf } from './steps'
import type { Rectified } from './turn'

/** Work that is looked at before it goes on: one person plans it, another goes there and records the problems. */
export interface Acceptance extends InspectionRecord {
  deptIds?: string
  /** The rectification that came out of it. */
  dataId?: string
  fileInfoList?: FileRecord[] | null
  /** Stored problems that were taken out. Servers that have the field, empty or not, forget only those. */
  deleteProblemIdList?: string[] | null
}

export interface AcceptanceOptions<R extends Acceptance> extends InspectionOptions<R> {
  /** Whoever plans the acceptance records problems too. */
  fromStart?: boolean
}

export type AcceptanceForm<R extends Acceptance> = ReturnType<typeof useAcceptanceForm<R>>

/** The form of an acceptance: an inspection whose problems are recorded on the way. `AcceptOpinion` draws them. */
export function useAcceptanceForm<R extends Acceptance>({ fromStart, ...options }: AcceptanceOptions<R>) {
  const { embedded } = usePage()
  const form = useInspectionForm<R>({
    fineCounts: true,
    fromList: 'read',
    saves: true,
    check: ({ record }) => (record.engineeringId ? undefined : '请选择工程'),
    ...options,
    prepare(record, query) {
      if (!record.whetherRectification && !record.punishmentAmount) Object.assign(record, { whetherRectification: '0', punishmentAmount: 0 })
      return options.prepare?.(record, query)
    },
    body(copy, sending) {
      // The form begins with an empty problem. Who refuses or transfers the acceptance doesn't fill it in.
      if (sending.submits) Object.assign(copy, { [options.problems]: ((copy[options.problems] ?? []) as Problem[]).filter(isFilledIn) })
      return options.body?.(copy, sending)
    },
  })

  const { record, mode, phase } = form
  const problems = computed({
    get: () => (record.value[options.problems] ?? []) as Problem[],
    set: (left) => void Object.assign(record.value, { [options.problems]: left }),
  })
  const view = computed(() => problemsIn(record.value.flowStatus, mode.value, fromStart))
  return {
    ...form,
    problems,
    showsProblems: computed(() => view.value.shown),
    /** The problems and what else is found out on the spot can be entered. */
    records: computed(() => view.value.recorded),
    projectRows: [form.projectRow, { label: '工程编号', field: 'engineeringCode', shown: !embedded }] satisfies Row<Acceptance>[],
    /** What is found out on the spot is in view. */
    showsFindings: computed(() => stepOf(record.value.flowStatus) !== 'draft'),
    // While the result is looked at, only the reviewer sees the row for the verdict: for all others it would be empty.
    rectified(problem: Problem): Rectified {
      const { photos, verdict } = form.rectified(problem)
      return { photos, verdict: phase.value === 'review' && verdict === 'read' ? undefined : verdict }
    },
  }
}

export const filesRow = { label: '附件列表', field: 'fileInfoList', control: 'files' } satisfies Row<Acceptance>

/** Has somebody who accepts work begin with a problem to fill in, or to delete. */
export const firstProblem = (problems: Problem[] | null | undefined, flowStatus: string | undefined, mode: Mode) =>
  flowStatus === 'handle' && mode !== 'detail' && !problems?.length ? [{}] : (problems ?? [])

const isFilledIn = (problem: Problem) => Object.values(problem).some((value) => (Array.isArray(value) ? value.length : value))
