import { currentTime, post, type FileRecord, type Row } from '@/app'
import type { ApiPath } from '@/common/request'
import { firstProblem, useAcceptanceForm, type Acceptance } from '@/form/inspection/acceptance'
import { useOwnBuildings } from '@/form/inspection/buildings'
import { idsOf } from '@/form/inspection/ids'
import type { InspectionOptions } from '@/form/inspection/inspectionForm'
import type { Problem } from '@/form/inspection/problems'

/** Work that the construction worker accepts on the spot: before it is covered up, or before the next team takes over. */
export interface WorkAcceptance extends Acceptance {
  placeId?: string
  place?: string
  address?: string
  constructionWorkerId?: string
  constructionWorkerName?: string
  actualAcceptanceDate?: string
  checkPhotoList?: FileRecord[] | null
  problemList: Problem[]
  /** Whose turn it is in the rectification. */
  teamTaskHandledById?: string
}

interface Kind<R extends WorkAcceptance> {
  title: string
  idKey: InspectionOptions<R>['idKey']
  /** The flow code, without what it begins with. */
  flow: string
  detail: ApiPath
  save: ApiPath
  answers: InspectionOptions<R>['answers']
  /** Teams that belong to the project, as they are when that changes. */
  noTeams: Partial<R>
}

const isRectifying = ({ flowStatus, teamFlowStatus }: WorkAcceptance) => flowStatus === 'over' && Boolean(teamFlowStatus)

export function useWorkAcceptance<R extends WorkAcceptance>({ title, idKey, flow, detail, save, answers, noTeams }: Kind<R>) {
  const form = useAcceptanceForm<R>({
    title,
    idKey,
    problems: 'problemList' as InspectionOptions<R>['problems'],
    formCode: (record) => (isRectifying(record) ? `e_rectification_task_${flow}` : `e_${flow}`),
    businessId: (record) => (isRectifying(record) ? record.dataId : (record[idKey] as string | undefined)),
    create: ({ contentId }) => ({ contentId, problemList: [] as Problem[] }) as Partial<R>,
    ofProject: ({ assignDeptId }) => ({ deptIds: assignDeptId, placeId: '', place: '', ...noTeams }),
    load: (query) => post(detail, idsOf(query, idKey)),
    people: ({ teamTaskHandledById: team }) => ({ deputy: team, review: team }),
    opened: (record, mode) => void (record.problemList = firstProblem(record.problemList, record.flowStatus, mode)),
    // The form stays: it may be saved again, or sent.
    leavesAfterSave: false,
    answers,
    body(copy, { submits, handleQuery, mode }) {
      const starts = submits && (mode === 'add' || mode === 'edit')
      const { constructionWorkerId: userId, constructionWorkerName: userName, flowStatus } = copy
      return {
        ...copy,
        source: 1,
        ...(starts && { baseCode: '0' }),
        // It goes to whom the form names, not to somebody chosen for the flow.
        transferTaskDto: starts ? { userName, userId } : submits && flowStatus === 'handle' ? handleQuery : undefined,
      }
    },
    send: (body) => post(save, body),
  })

  const { record, editable, records, showsFindings } = form
  const buildings = useOwnBuildings(() => (editable.value ? record.value.engineeringId : undefined))
  const found = { shown: () => showsFindings.value, editable: () => records.value, required: true } as const

  return {
    form,
    /** Rows that both kinds have. */
    placeRows: (label: string) =>
      [
        { label, field: 'placeId', name: 'place', control: 'select', options: buildings, required: true },
        { label: '详细部位', field: 'address', control: 'textarea' },
      ] satisfies Row<WorkAcceptance>[],
    workerRow: {
      label: '施工员',
      field: 'constructionWorkerName',
      id: 'constructionWorkerId',
      control: 'people',
      required: true,
    } satisfies Row<WorkAcceptance>,
    found,
    dateRow: { label: '实际验收日期', field: 'actualAcceptanceDate', control: 'date', max: currentTime, ...found } satisfies Row<WorkAcceptance>,
    photosRow: (stamp: string) => ({ label: '验收照片', field: 'checkPhotoList', control: 'photos', stamp, ...found }) satisfies Row<WorkAcceptance>,
  }
}
