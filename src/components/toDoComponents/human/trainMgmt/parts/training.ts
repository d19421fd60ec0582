import { api, get, pathWithId, unlessRefused, type FileRecord, type FlowFields, type Mode } from '@/app'
import type { Opening } from '@/form/modes'
import type { Sending } from '@/form/sending'
import type { ChosenPerson } from '@/common/people'

/** A course of a training plan. */
interface Course {
  trainingPlanSignId: string
  flowStatus?: string
  /** Neither empty nor "0": the course stays as it was planned. */
  isNotEdit?: string
  courseName: string
  courseTarget: string
  plannedTrainingDate: string
  plannedTrainingHours: number
  realityCourseHours: number
  trainingObjects: string
  trainingForm: string
  lecturer: string
  lecturerId: string
  notificationName: string
  notificationId: string
  remark: string
  qrCodeStartTime: string
  qrCodeEndTime: string
  /** The time to sign in, as the server words it. */
  qrCodeSignTime: string
  trainingObject: string
  trainingObjectId: string
  trainingObjectList: ChosenPerson[]
}

/** The notice of a training, which heads all of its steps. */
export interface Notice extends FlowFields {
  trainingPlanSignId: string
  trainingNotificationId?: string
  trainingPlanSign: Course
  plannedTrainingDate: string
  trainingDate: string
  trainingTime: string
  trainingSite: string
  participants: number
  fileInfoList: FileRecord[]
  notificationId?: string
}

/** What was held, as each of the later steps shows it. */
export interface Held extends FlowFields {
  trainingPlanSignId: string
  courseName: string
  trainingDate: string
  trainingTime: string
  trainingSite: string
  participants: number
  fileInfoList?: FileRecord[]
}

export interface StepProps {
  readHead: () => Promise<Notice>
}

/** What the forms of the steps share. Their records have no phase: `load` puts the training's into them. */
export const inPhase = (...phases: (string | undefined)[]) => ({
  formCode: 'vora_training_plan_sign',
  businessId: ({ trainingPlanSignId }: { trainingPlanSignId: string }) => trainingPlanSignId,
  mode: ({ flowStatus }: FlowFields, { pending }: Opening): Mode => (pending && phases.includes(flowStatus || undefined) ? 'edit' : 'detail'),
  saves: true,
})
export function withoutPhase<R extends FlowFields>(copy: Record<string, unknown> & R, sending: Sending<R>) {
  const { flowStatus, ...body } = unlessRefused(copy, sending)
  return body
}

interface Steps extends FlowFields {
  implementation?: Held
  trainingAssess?: object | null
  trainingArchive?: object | null
  notificationId?: string
}

/** The record of a step after the training itself: as it is stored, or else begun from what was held. */
export async function readLaterStep<Step extends Held>({ readHead }: StepProps, name: 'trainingAssess' | 'trainingArchive') {
  const head = await readHead()
  const { trainingPlanSign } = head
  const reply = await get<Steps>(pathWithId(api.getTrainingPlanSign, trainingPlanSign.trainingPlanSignId))
  const { implementation = { ...trainingPlanSign, ...head }, processInstanceId, notificationId, processMessagesList } = reply.data
  const stored = reply.data[name] as Step | null | undefined
  const { courseName, trainingDate, trainingPlanSignId, trainingTime, trainingSite, participants, processParam } = implementation
  const begun = { courseName, trainingDate, trainingPlanSignId, trainingTime, trainingSite, participants, processParam, processInstanceId }
  const record = { ...(stored?.courseName ? stored : begun), processMessagesList, notificationId, flowStatus: trainingPlanSign.flowStatus }
  return { ...reply, data: record as Step }
}
