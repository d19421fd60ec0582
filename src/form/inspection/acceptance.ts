import { computed } from 'vue'
import type { CardStatus } from '@/components/KCard/cardLayout'
import { usePage } from '@/platform/pages'
import type { FileRecord } from '@/store'
import type { Mode } from '../modes'
import { useInspectionForm, type InspectionOptions, type InspectionRecord } from './inspectionForm'
import { usualTurns, type Turns } from './phase'
import type { Problem } from './problems'

/** Work that is looked at before it goes on: one person plans it, another goes there and records the problems. */
export interface Acceptance extends InspectionRecord {
  deptIds?: string
  /** The rectification that came out of it. */
  dataId?: string
  fileInfoList?: FileRecord[] | null
}

type Step = 'draft' | 'acceptance' | 'audit' | 'approval' | 'later'

/** The kinds name the nodes of their flows in their own ways. */
export function stepOf(flowStatus: string | null | undefined): Step {
  if (!flowStatus || flowStatus === 'start') return 'draft'
  if (['submit', 'disclosure', 'handle'].includes(flowStatus)) return 'acceptance'
  return flowStatus.startsWith('audit') ? 'audit' : flowStatus.startsWith('approval') ? 'approval' : 'later'
}

const waiting: Readonly<Record<Step, string | undefined>> = {
  draft: '待提交',
  acceptance: '待验收',
  audit: '待审核',
  approval: '待审批',
  later: undefined,
}
/** What a list says an acceptance waits for. */
export function waitingFor(flowStatus: string | null | undefined): CardStatus | undefined {
  const text = waiting[stepOf(flowStatus)]
  return text ? { text, className: text === '待提交' ? 'ready' : 'refuse' } : undefined
}

/** Whether the problems are in view, and can be recorded. `fromStart`: already by whoever plans the acceptance. */
export function problemsIn(flowStatus: string | null | undefined, mode: Mode, fromStart = false) {
  const step = stepOf(flowStatus)
  const acts = mode !== 'detail'
  const isOpen = step === 'draft' ? fromStart : flowStatus === 'handle'
  return { shown: step === 'draft' ? fromStart && acts : acts || step !== 'acceptance', recorded: acts && isOpen }
}

interface AcceptanceOptions<R extends Acceptance> extends InspectionOptions<R> {
  /** Whoever plans the acceptance records problems too. */
  fromStart?: boolean
  /** Who may act doesn't depend on whether the record was opened as such or for its rectification. */
  anyOpening?: boolean
}

export type AcceptanceForm<R extends Acceptance> = ReturnType<typeof useAcceptanceForm<R>>

/** The form of an acceptance: an inspection whose problems are recorded on the way. `AcceptOpinion` draws them. */
export function useAcceptanceForm<R extends Acceptance>({ fromStart, anyOpening, ...options }: AcceptanceOptions<R>) {
  const isNotice = usePage().query.isRecord === 'false'
  const openedFor: Turns = anyOpening ? {} : isNotice ? { flow: null } : { reply: null, review: null }

  const form = useInspectionForm<R>({
    fineCounts: true,
    saves: true,
    check: ({ record }) => (record.engineeringId ? undefined : '请选择工程'),
    ...options,
    ofProject: (project, record) => ({ deptIds: project.assignDeptId, ...options.ofProject?.(project, record) }) as Partial<R>,
    prepare(record, query) {
      if (!record.whetherRectification && !record.punishmentAmount) Object.assign(record, { whetherRectification: '0', punishmentAmount: 0 })
      return options.prepare?.(record, query)
    },
    turns: (record) => ({ ...usualTurns(record), ...options.turns?.(record), ...openedFor }),
  })

  const { record, mode, phase } = form
  const problems = computed({
    get: () => (record.value[options.problems] ?? []) as Problem[],
    set: (problems) => void Object.assign(record.value, { [options.problems]: problems }),
  })
  const view = computed(() => problemsIn(record.value.flowStatus, mode.value, fromStart))
  return {
    ...form,
    problems,
    showsProblems: computed(() => view.value.shown),
    /** The problems and what else is found out on the spot can be entered. */
    records: computed(() => view.value.recorded),
    /** What is found out on the spot is in view. */
    showsFindings: computed(() => stepOf(record.value.flowStatus) !== 'draft'),
    // Until the verdict is given only the reviewer is asked for it.
    rectified: computed(() => {
      const { photos, verdict } = form.rectified.value
      return { photos, verdict: phase.value === 'review' && verdict === 'read' ? undefined : verdict }
    }),
  }
}

/** Has somebody who accepts work begin with a problem to fill in, or to delete. */
export const firstProblem = (problems: Problem[] | null | undefined, flowStatus: string | undefined, mode: Mode) =>
  flowStatus === 'handle' && mode !== 'detail' && !problems?.length ? [{}] : (problems ?? [])
