import { ids, type Body } from '../basics'

const isLine = (value: unknown): value is Body => typeof value === 'object' && value !== null

/** A record, the parts that it has, and the lines of its lists; of what has to be put right, only that. */
function partsOf(record: Body): Body[] {
  const { inspection = record, rectificationTeamId } = record
  const lines = Object.values(inspection).flat().filter(isLine)
  return record.inspection ? lines.filter((line) => line.rectificationTeamId === rectificationTeamId) : [record, ...lines]
}

/** The fields in which people write what a record is about, the telling ones first. */
const subjects = [
  ...['problemDescription', 'trainTopic', 'firePart', 'detailPart', 'partProject', 'itemProject', 'acceptanceRequirements', 'acceptanceContent'],
  ...[
    'castingDetail',
    'roomNums',
    'constructionDate',
    'calculationDate',
    'examinationCandidateUserName',
    'acquirer',
    'receivableTypeName',
    'architectureUnitName',
    'supplier',
  ],
  ...['reason', 'reasonsOut', 'reasonsBusinessTrip', 'reasonsOverTime', 'reasonsLeave', 'reasonsReplacementCard', 'reasonsEmployment', 'procurementReason'],
  ...['title', 'materialTypeName', 'otherPayBill'],
]

/** What a record is about, in the words of whoever wrote it. */
export function subjectOf(record: Body): string {
  const parts = partsOf(record)
  for (const field of subjects) {
    const texts = ids(parts.map((part) => part[field] ?? ''))
    if (texts.length) return texts[0]!
  }
  return record.engineeringName ?? ''
}

/** The fields with the day by which something has to be done. */
const deadlines = [
  'rectificationPeriod',
  'rectificationDeadline',
  'deadlineDate',
  'deadline',
  'requiredCompletionDate',
  'planCompleteDate',
  'payReqDate',
  'requireDate',
  ...['preparedCompleteDate', 'registerCompleteDate', 'requirementConfirmationCompleteDate', 'requirementEstablishmentDate'],
  ...['planAcceptanceDate', 'planAcceptanceTime', 'projectAcceptanceDate', 'planDisclosureTime', 'planTrainTime', 'sourcePlanDate', 'calculationDate'],
]

/** The first day by which the record itself wants something done, from that of the given time on. */
export const dueDay = (record: Body, after: string) =>
  partsOf(record)
    .flatMap((part) => deadlines.map((field) => part[field]))
    .flatMap((value) => /^\d{4}-\d\d-\d\d/.exec(value) ?? [])
    .filter((value) => value >= after.slice(0, 10))
    .sort()[0]

/** The fields in which a record says on which day a step was taken, by how the step's name ends. */
const days: Record<string, string> = {
  ...{ 确认: 'progressConfirmationDate', 验收: 'acceptDate', 编制: 'preparedDate', 申报: 'preparedTime', 办理: 'prePaymentDate' },
  ...{ 培训: 'actualTrainTime', 实施: 'heldUntil' },
}
export const dayOfStep = (step: string) => days[step.slice(-2)] ?? ''
