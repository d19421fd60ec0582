/*
 * Sets up the form of an acceptance that a safety officer reviews, by giving `useAcceptanceForm`
 * what such forms share. `goesOn` decides for a record whether form code and business id are those
 * of the acceptance or of its rectification. The caller's own options are laid over the shared
 * ones for project and people.
 */
import type { HandleQuery } from '@/approval/types'
import { useAcceptanceForm, type Acceptance, type AcceptanceOptions } from '@/form/inspection/acceptance'
import { phaseAsSaid } from '@/form/inspection/phase'
import { goesOn } from './safetySteps'

/** An acceptance whose safety officer reviews what was put right. */
export interface SafetyAcceptance extends Acceptance {
  safetyPersonId?: string
  safetyPersonName?: string
}

const withFiles = ({ files = [] }: HandleQuery, { fileInfoList }: Acceptance) => ({ fileInfoList: [...(fileInfoList ?? []), ...files] })

interface Options<R extends SafetyAcceptance> extends Omit<AcceptanceOptions<R>, 'formCode' | 'businessId' | 'answers' | 'leavesAfterSave'> {
  /** The flow code, without what it begins with. */
  flow: string
}

export const useSafetyAcceptance = <R extends SafetyAcceptance>({ flow, ...options }: Options<R>) =>
  useAcceptanceForm<R>({
    phase: phaseAsSaid,
    ...options,
    // With the flow "tall_template" this is `e_tall_template` first and
    // `e_rectification_task_tall_template` once the record goes on.
    formCode: (record) => (goesOn(record) ? `e_rectification_task_${flow}` : `e_${flow}`),
    businessId: (record) => (goesOn(record) ? record.dataId : (record[options.idKey] as string | undefined)),
    ofProject: (project, record) => ({ deptIds: project.assignDeptId, ...options.ofProject?.(project, record) }) as Partial<R>,
    draftsMove: true,
    people: (record) => ({ review: record.safetyPersonId, ...options.people?.(record) }),
    leavesAfterSave: false,
    answers: {
      reply: (state, record) => ({ rectificationOpinions: state.opinion, ...withFiles(state, record) }),
      review: (state, record) => ({ reviewOpinions: state.opinion, ...withFiles(state, record) }),
    },
    body(copy, sending) {
      const { submits, handleQuery } = sending
      // These two come after the caller's body, which therefore can't replace them.
      return { ...(options.body?.(copy, sending) ?? copy), source: 1, transferTaskDto: submits ? handleQuery : undefined }
    },
  })
