import { currentTime, get, hasUserId, ifAgreed, pathWithId, post, store, useRecordForm, type FileRecord, type FlowFields } from '@/app'
import type { ApiPath } from '@/common/request'
import type { ModeRule } from '@/form/modes'
import type { RecordFormOptions } from '@/form/recordForm'

/** A project that is tendered for. It holds the ids of the steps' records, as soon as there are any. */
export interface Project {
  projectId: string
  projectName: string
  projectCode: string
  engineeringName?: string
  projectCost: number
  biddingName: string
  biddingContactName: string
  biddingContactPhone: string
  biddingAgencyUnit: string
  biddingAgencyName: string
  biddingAgencyPhone: string
  marginWay?: string
  preResultId?: string
  tenderApplyId?: string
  tenderSignUpId?: string
  commercialTenderId?: string
  technologyTenderId?: string
  economicTenderId?: string
  marginApplyId?: string
  tenderOpenId?: string
  winningNotificationId?: string
  marginReturnId?: string
}

/** What the records of all steps have. */
export interface TenderRecord extends FlowFields {
  projectId: string
  projectName: string
  projectCode: string
  /** "1" once it has been submitted. */
  status?: string
  /** "0" until the flow has ended. */
  endStatus?: string
  nextStepPersonId?: string
  createBy: string
  createTime?: string
  remark?: string
  fileInfoList?: FileRecord[]
}

export interface StepProps {
  readHead: () => Promise<Project>
  title: string
}

/** Also one that has come back to its creator: it may keep its `status`. A document is at its start too while it is written, maybe by its creator. */
const isDraft = ({ status, endStatus, flowStatus, createById, nextStepPersonId, processParam }: TenderRecord) =>
  !Number(endStatus) &&
  (!Number(status) || (flowStatus === 'start' && String(nextStepPersonId || createById) === String(createById) && (processParam?.nodeId || 'root') === 'root'))

/** A draft is its creator's, and so is a record that isn't there yet: it belongs to whoever the item waits for. */
export const tenderRule =
  <R extends TenderRecord>(idKey: keyof R, isOpen: (record: R) => boolean = isDraft): ModeRule<R> =>
  (record, { pending }) => {
    if (!pending) return 'detail'
    if (!record[idKey] || (isOpen(record) && hasUserId(record.createById))) return 'edit'
    return !Number(record.endStatus) && hasUserId(record.nextStepPersonId) ? 'handle' : 'detail'
  }

interface TenderStep<R extends TenderRecord> extends Omit<RecordFormOptions<R>, 'load' | 'create' | 'title' | 'mode' | 'send'> {
  title?: RecordFormOptions<R>['title']
  mode?: RecordFormOptions<R>['mode']
  detail: Extract<ApiPath, `${string}/`>
  save: ApiPath
  /** Where the project holds the id of the step's record. */
  heldAs: keyof Project
  /** The record shows its project as it is by now. */
  holdsProject?: boolean
  /** What a new record has besides its project and its creator. */
  begin?: (project: Project) => Partial<R> | Promise<Partial<R>>
}

/**
 * The form of a tender's step. The flows of all steps know the project, not their own record,
 * and the server wants to hear what was chosen for them.
 */
export function useTenderStep<R extends TenderRecord>(
  { readHead, title }: StepProps,
  { detail, save, heldAs, holdsProject, begin, body, ...options }: TenderStep<R>,
) {
  return useRecordForm<R>({
    title,
    businessId: ({ projectId }) => projectId,
    panel: { engineeringProp: 'projectId' },
    saves: true,
    isDraft,
    mode: tenderRule(options.idKey, options.isDraft),
    ...options,
    async load() {
      const project = await readHead()
      const { projectId, projectName, projectCode, engineeringName } = project
      const id = project[heldAs] as string | undefined
      const reply = id
        ? await get<R>(pathWithId(detail, id))
        : { code: 0, data: { projectId, projectName, projectCode, createBy: store.user.nickName, fileInfoList: [], ...(await begin?.(project)) } as R }
      if (reply.data) {
        const name = projectName || reply.data.projectName || engineeringName || ''
        Object.assign(reply.data, { projectName: name }, holdsProject && { project })
      }
      return reply
    },
    body(copy, sending) {
      const sent = ifAgreed(copy, sending)
      delete sent.createTime
      if (options.panel !== false) Object.assign(sent, { transferTaskDto: sending.handleQuery })
      return body?.(sent, sending) ?? sent
    },
    send: (body) => post(save, body),
  })
}

/** Who registers something, and when. */
export const registrant = () => ({ deptName: store.jobList[0]?.deptName, registrationDate: currentTime() })

export const marginWays = [
  { value: '1', label: '无' },
  { value: '2', label: '自有资金' },
  { value: '3', label: '保函' },
]

export const given = { placeholder: '自动带出' } as const
export const givenOrNone = { placeholder: '/', empty: '/' } as const
/** How the bond is provided, as the sign-up has chosen it. */
export const marginWayRow = {
  label: '保证金方式',
  field: 'marginWay',
  text: ({ marginWay }: Pick<BondApplication, 'marginWay'>) => marginWays.find(({ value }) => value === marginWay)?.label,
  ...givenOrNone,
} as const

/** What is only told has no flow: nobody approves it. */
export const registered = { formCode: undefined, panel: false } as const

export interface BondApplication extends TenderRecord {
  marginApplyId?: string
  tenderSignUpId?: string
  /** One of `marginWays`. */
  marginWay?: string
  /** In 10,000 yuan. */
  marginMoney?: number | null
  marginEndDate?: string | null
  rvUnit?: string
  rvUnitBank?: string
  rvUnitBankAccount?: string
  payUnit?: string
  payPersonId?: string
  payPersonName?: string
  payDate?: string
  deptName?: string
  applyDate: string
}

/** The opening of the bids. */
export interface Opening extends TenderRecord {
  tenderOpenId?: string
  tenderOpenTime?: string
  tenderResult?: string
  /** In 10,000 yuan. */
  guaranteedBidPrice?: number
  engineeringCompanyId?: string
  engineeringCompanyName?: string
  deptName?: string
  registrationDate: string
  totalityInfo: {
    constructionPurposes?: string
    coveredArea?: number
    coveredHeight?: number
    seismicGrade?: string
    personPreGrade?: string
    csecurityGrade?: string
    ageLimit?: number
    workLimit?: number
    workOpenDate?: string
    completionDate?: string
    qualityTarget?: string
    safeCTarget?: string
  }
  basement: {
    floorNum?: number
    coveredArea?: number
    baseBearingLayer?: string
    basicForm?: string
    foundDesignGrade?: string
    basStruForm?: string
  }
  buildingList: { uuid?: string; buildingName?: string; floor?: number; coveredArea?: number; coveredHeight?: number; structureForm?: string }[]
  nodeConstructionList: { uuid?: string; nodeName?: string; startDate?: string; completionDate?: string; workLimit?: number }[]
  projectUnit: { buildingUnit?: string; designUnit?: string; prospectUnit?: string; supervisionUnit?: string; generalConstruUnit?: string }
}
