import { shallowRef } from 'vue'
import { get, pathWithId, post, usePage, useRecordForm, type FileRecord, type FlowFields } from '@/app'
import type { ApiPath } from '@/common/request'
import type { ModeRule } from '@/form/modes'
import type { RecordFormOptions } from '@/form/recordForm'

/** A package of work that suppliers bid for. It holds the ids of the steps' records, as soon as there are any. */
export interface Bidding {
  id: string
  /** The step that is due. */
  flowStatus: string | number
  biddingBasic?: { engineeringName: string; engineeringCode: string; createTime: string }
  biddingProject: string
  tenderee: string
  stageName: string
  stageRange: string
  biddingMethod: string
  biddingMethodCode: string
  biddingBy: string
  biddingById: string
  nextStepPersonId?: string
  biddingDocumentCompileId?: string
  biddingPrequalificationId?: string
  biddingDocumentAcceptId?: string
  biddingNegotiationId?: string
}

export interface BiddingRecord extends FlowFields {
  biddingInfoId: string
  status?: string
  fileInfoList?: FileRecord[]
}

export interface StepProps {
  readHead: () => Promise<Bidding>
  title: string
}

interface BiddingStep<R extends BiddingRecord> extends Omit<RecordFormOptions<R>, 'load' | 'create' | 'title' | 'mode' | 'send'> {
  detail: Extract<ApiPath, `${string}/`>
  save: ApiPath | ((mode: string) => ApiPath)
  /** Where the bidding holds the id of the step's record. */
  heldAs: keyof Bidding
  /** What a new record has besides its bidding. */
  begin?: (bidding: Bidding) => Partial<R> | Promise<Partial<R>>
  /** For those whose record is there. */
  mode: ModeRule<R>
}

export type BiddingForm<R extends BiddingRecord> = ReturnType<typeof useBiddingStep<R>>

/** The form of a bidding's step. The flows of all steps know the bidding, not their own record. */
export function useBiddingStep<R extends BiddingRecord>({ readHead, title }: StepProps, { detail, save, heldAs, begin, mode, ...options }: BiddingStep<R>) {
  const { query } = usePage()
  const bidding = shallowRef<Bidding>()
  const form = useRecordForm<R>({
    title,
    businessId: query.id,
    saves: true,
    ...options,
    mode(record, opening) {
      if (!bidding.value![heldAs]) return opening.pending ? 'edit' : 'detail'
      // Whose turn it is stands in the bidding alone.
      return mode(record, { ...opening, flow: { ...opening.flow, taskHandledById: bidding.value!.nextStepPersonId } })
    },
    async load() {
      bidding.value = await readHead()
      const { id: biddingInfoId } = bidding.value
      const id = bidding.value[heldAs] as string | undefined
      const reply = id ? await get<R>(pathWithId(detail, id)) : { code: 0, data: ((await begin?.(bidding.value)) ?? {}) as R }
      // Each send names the bidding, whatever the record brings along.
      return { ...reply, data: reply.data && { ...reply.data, biddingInfoId } }
    },
    send: (body, { mode }) => post(typeof save === 'function' ? save(mode) : save, body),
  })
  return { ...form, bidding }
}
