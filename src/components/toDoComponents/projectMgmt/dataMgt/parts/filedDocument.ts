import type { FileRecord, FlowFields, Row } from '@/app'

type Texts<Name extends string> = Record<Name, string>

/** A document that a project has filed. Which of the later fields it has follows from its type. */
export interface FiledDocument
  extends
    FlowFields,
    Texts<'contactId' | 'internalId' | 'regulatoryId'>,
    Texts<'engineeringName' | 'engineeringCode' | 'fileType' | 'fileTypeCode' | 'fileDate' | 'createBy' | 'createTime'>,
    Texts<'fileTitle' | 'fileNum' | 'issuingUnit' | 'issuingDate'>,
    Texts<'drawingMajor' | 'drawingName' | 'drawingNum' | 'countersignPersonName'>,
    Texts<'changeOrderNum' | 'changeOrderDate' | 'changePart' | 'signInDate'>,
    Texts<'meetingType' | 'meetingDate' | 'reportMonth' | 'reportDate' | 'weeklyNum'>,
    Texts<'permitEngineeringName' | 'permitCode' | 'scale' | 'contractPrice' | 'contractSchedule' | 'startDate' | 'endDate'>,
    Texts<'supervisionEngineeringName' | 'supervisionType' | 'supervisionDate'>,
    Texts<'supervisionRegistrationNum' | 'supervisionRegistrationDate' | 'supervisionOrganization'>,
    Texts<'unitEngineeringName' | 'submitApprovalDate' | 'applyStartDate' | 'planEndDate' | 'agreeStartDate' | 'startCommandDate'>,
    Texts<'reportEngineeringName' | 'reportCode' | 'reportUnit' | 'realPrice' | 'realArea'> {
  fileList: FileRecord[]
}

/** What there is to read of each type, by its code. */
export type TypeRows = Readonly<Record<string, readonly Row<FiledDocument>[]>>
