import { computed, watchEffect } from 'vue'
import type { HandleQuery } from '@/approval/types'
import { usePage, type Query } from '@/platform/pages'
import { store, type Engineering } from '@/store'
import { projectRow } from '../commonRows'
import type { Row } from '../rows'
import { useRecordForm, type FlowFields, type RecordFormOptions } from '../recordForm'
import { isDropped, isRectified, phaseOf, type Phase } from './phase'
import { fineOf, hasFailed, isOrdered, leaveProject, opinionOn, orderOf, type Problem } from './problems'
import { stepOf } from './steps'
import { rectifiedIn, turnOf, type People, type Rectified } from './turn'

/** The project fields that an inspection takes over. */
export const projectFields = ({ engineeringId, engineeringName, engineeringCode, assignDeptId, engineeringType, engineeringAddress }: Engineering) => ({
  engineeringId,
  engineeringName,
  engineeringCode,
  assignDeptId,
  engineeringType,
  engineeringAddress,
})

export interface InspectionRecord extends FlowFields, Partial<ReturnType<typeof projectFields>> {
  /** Of the rectification, which begins when the own flow is over. */
  teamFlowStatus?: string
  /** How the own flow has ended: "2" withdrawn, "3" refused. */
  archive?: string | number
  rectificationTeamId?: string
  /** "1" while a problem orders a rectification. */
  whetherRectification?: string
  /** All fines. */
  punishmentAmount?: number
  /** The item of the daily report that led to the inspection. */
  contentId?: string
}

type ListOf<R> = { [K in keyof R & string]: Problem[] extends R[K] ? K : never }[keyof R & string]
type Answer<R> = (state: HandleQuery, record: R) => object

export interface InspectionOptions<R extends InspectionRecord> extends Omit<RecordFormOptions<R>, 'mode'> {
  /** Field with the problems. */
  problems: ListOf<R>
  /** A fine orders a rectification too. "unchanged": the record's own `whetherRectification` stays, whatever the problems say. */
  fineCounts?: boolean | 'unchanged'
  /** Where the record stands, when its fields say it in another way. */
  phase?: (record: R) => Phase
  /** Whose turn it is, where that isn't in the usual fields. */
  people?: (record: R) => People
  /** What the list of records lets people do with what has to be put right: answer it as from anywhere else, read it, or not even that. */
  fromList?: 'answer' | 'read' | 'nothing'
  /** What a submit of the rectification sends besides the record. */
  answers?: { reply?: Answer<R>; review?: Answer<R> }
}

/** Tells a reply from a review, with the comment of whoever sends it. */
export const commented = {
  reply: ({ opinion }: HandleQuery) => ({ baseCode: '2', rectificationOpinions: opinion }),
  review: ({ opinion }: HandleQuery) => ({ baseCode: '3', reviewOpinions: opinion }),
}

/** The same for kinds that also keep the files that came with the comment. */
export const commentedWithFiles = {
  reply: (state: HandleQuery) => ({ ...commented.reply(state), replyFileInfoList: state.files }),
  review: (state: HandleQuery) => ({ ...commented.review(state), reviewFileInfoList: state.files }),
}

/** Opened for what has to be put right, by the to-do centre or from 整改通知, and not for the record alone. */
export const isNotice = ({ isRecord, businessCode = '' }: Query) => isRecord === 'false' || businessCode.startsWith('e_rectification_task')

/**
 * The form of an inspection: a record form whose problems lead to fines and to a rectification, which has a flow of its own.
 * A further kind says where its problems are and what they look like (`problemRows.ts`), names its two flows in `formCode` and
 * `businessId`, and draws `ProblemList`. `pages/securityMgmt/foundationTrench` is an example.
 */
export function useInspectionForm<R extends InspectionRecord>(options: InspectionOptions<R>) {
  const { problems, fineCounts, phase: phaseIn = phaseOf, people, fromList = 'answer', answers = {} } = options
  const listOf = (record: R) => (record[problems] ?? []) as Problem[]
  const { query, embedded } = usePage()
  const opensNotice = isNotice(query)
  const onlyRecord = fromList !== 'answer' && !opensNotice
  const turnIn = (record: R) => {
    const { createById, taskHandledById, rectificationTeamId } = record
    const usual: People = { draft: createById, flow: taskHandledById, review: taskHandledById, report: taskHandledById }
    // Opened as a record, an inspection names all who still have to answer. Opened for one person's problems, it names them in these.
    if (fromList === 'answer') usual.reply = rectificationTeamId
    const who = { ...usual, ...people?.(record) }
    // An inspection that only fines waits for a reply as well: anybody whom it names can send it on.
    if ((opensNotice || record.teamFlowStatus === 'reply') && !listOf(record).some(isOrdered))
      who.deputy = [who.deputy, who.reply || rectificationTeamId || listOf(record).map((problem) => problem.rectificationTeamId)].join()
    return turnOf({ phase: phaseIn(record), people: who, problems: listOf(record), onlyRecord }, store.user.userId)
  }

  const form = useRecordForm<R>({
    leavesAfterSave: true,
    footer: (record) => ({ opinion: phaseIn(record) === 'review' ? opinionOn(listOf(record).filter(hasFailed)) : undefined }),
    ...options,
    ofProject(project, record) {
      if (record.engineeringId && record.engineeringId !== project.engineeringId) listOf(record).forEach(leaveProject)
      return { ...projectFields(project), ...options.ofProject?.(project, record) } as Partial<R>
    },
    prepare(record, query) {
      Object.assign(record, { [problems]: listOf(record) })
      const phase = phaseIn(record)
      for (const problem of listOf(record)) {
        // A PC leaves "0" where nobody has chosen how to punish: it would stand there as an answer.
        if (phase === 'draft' && problem.whetherPunishment === '0') problem.whetherPunishment = ''
        // What was done since an earlier review has failed it needs a new verdict, which mustn't be proposed as failed again.
        if (phase === 'review' && hasFailed(problem)) problem.reviewOpinions = ''
      }
      return options.prepare?.(record, query)
    },
    mode(record, { pending }) {
      const { turn } = turnIn(record)
      return !pending || !turn ? 'detail' : turn === 'draft' ? 'edit' : 'handle'
    },
    body(copy, sending) {
      const phase = phaseIn(copy)
      const answer = phase === 'reply' ? answers.reply : phase === 'review' || phase === 'report' ? answers.review : undefined
      Object.assign(copy, { transferTaskDto: sending.handleQuery }, answer?.(sending.handleQuery, copy))
      return options.body?.(copy, sending)
    },
  })

  const { record, mode } = form
  const phase = computed(() => phaseIn(record.value))
  const asked = computed(() => (mode.value === 'handle' ? turnIn(record.value).problems : []))
  // The flow's conditions look at the sum of fines and at whether anything is ordered. They stay once it comes to the rectification, which may show only
  // the problems of one person.
  watchEffect(
    () => {
      if (isRectified(phase.value)) return
      const { value: whole } = record
      // Approvers can't change the problems. Entered at a PC, a record may say only as a whole what comes of them.
      const holds = phase.value === 'flow' && stepOf(whole.flowStatus) !== 'acceptance'
      if (!holds || !Number(whole.punishmentAmount)) whole.punishmentAmount = fineOf(listOf(whole))
      // A record that says "0" keeps it as long as its problems only fine. One that was planned in the app and accepted at a PC may have
      // its "0" from before a problem ordered a rectification.
      const said = holds && whole.whetherRectification
      if (fineCounts !== 'unchanged' && said !== '1') whole.whetherRectification = orderOf(listOf(whole), !said && fineCounts)
    },
    { flush: 'sync' },
  )

  return {
    ...form,
    phase,
    /** The site. On a start page, where a new record is made, the header names it. */
    projectRow: { ...projectRow, shown: !embedded } satisfies Row<InspectionRecord>,
    /** What a problem shows of its rectification. */
    rectified: (problem: Problem): Rectified =>
      isDropped(record.value) || (onlyRecord && fromList === 'nothing') ? {} : rectifiedIn(phase.value, asked.value.includes(problem)),
  }
}
