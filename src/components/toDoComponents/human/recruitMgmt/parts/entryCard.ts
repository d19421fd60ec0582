import { dayjs } from '@/common/time'
import type { FlowFields } from '@/form/recordForm'
import type { FileRecord } from '@/store'

export interface Placement {
  deptId?: string
  deptName?: string
  jobId?: string | null
  jobName?: string | null
  isJoinUnderlingExamine?: string
}

export interface Certificate {
  certificateInformationId?: string
  certificateTypeCode?: string
  certificateType?: string
  issueUnit?: string
  certificateNumber?: string
  professionalCode?: string | null
  professional?: string | null
  releaseDate?: string
  /** "0": until a day, "1": for good. */
  effectiveType?: string
  effectiveDate?: string | null
  fileInfoList?: FileRecord[]
}

export interface FileGroup {
  definedFileId?: string
  definedFileName: string
  /** "1" is the ID card, which is always there. */
  definedFileType: string
  fileInfoList: FileRecord[]
}

interface Contract {
  entryTime: string
  jobNumber: string
  laborRelationsId: string
  laborRelationsName: string
  rankName: string
  /** "1": for a fixed time. */
  contractStatusId: string
  contractStatusName: string
  contractStartTime: string
  contractEndTime: string
  probationId: string
  probation: string
  probationSalary: number
  positiveSalary: number
  /** The salaries are not for this user's eyes. */
  hasSensitive?: boolean | string
  fileInfoList?: FileRecord[]
  fileOriginalName?: string
  createAccount: string
}

export interface PersonCard extends FlowFields {
  /** The card that the entry was begun with. */
  entryId?: string
  personId: string
  recruitmentPersonId?: string
  nickName: string
  idCard: string
  sex: string
  birthday: string
  age: number
  maritalStatus: string
  national: string
  nativePlace: string
  major: string
  education: string
  degree: string
  graduated: string
  phoneNumber: string
  email: string
  emergencyName: string
  wechatId: string
  emergencyPhone: string
  idcardEsidentialAddress: string
  currentEsidentialAddress: string
  avatar?: string
  avatarFileid?: string
  avatarList: FileRecord[]
  workingState: string
  technicalExpertise: string
  personalHobbies: string
  voraBaseJob: Contract
  sysUserJobList: Placement[]
  certificateInformationList: Certificate[]
  definedFileInfoList: FileGroup[]
  voraHonorInfoList: { honorId: string }[]
  recruitmentPerson?: { unitPerson?: { endStatus?: string | number } | null } | null
  abortFlag?: string | number
  /** 1 once somebody was looked for by name and ID card. */
  source?: number
  /** What the server has of the card that a save writes to: it forgets only what it is told to. */
  stored: Stored
}

export interface Stored {
  deleteJobIdList: string[]
  certificateInformationIdList: string[]
  honorIdIdList: string[]
  definedFileIdList: string[]
}

const idsIn = <Line extends object>(lines: readonly Line[] | null | undefined, key: keyof Line) => (lines ?? []).flatMap((line) => (line[key] as string) || [])

const storedIn = (card: PersonCard): Stored => ({
  deleteJobIdList: idsIn(card.sysUserJobList, 'jobId'),
  certificateInformationIdList: idsIn(card.certificateInformationList, 'certificateInformationId'),
  honorIdIdList: idsIn(card.voraHonorInfoList, 'honorId'),
  definedFileIdList: idsIn(card.definedFileInfoList, 'definedFileId'),
})

/** The ids of what is gone, under the names that the server reads. */
export function deletionsOf(card: PersonCard) {
  const present = storedIn(card)
  const names = Object.keys(present) as (keyof Stored)[]
  return Object.fromEntries(names.map((name) => [name, card.stored[name].filter((id) => !present[name].includes(id))]))
}

const usualFiles = ['身份证正反面', '个人履历', '毕业证', '入职体验报告', '蓝底证件电子照', '上家单位离职证明', '银行卡复印件']
const typeOf = (index: number) => ['1', '3'][index] ?? '4'

/** Puts a card that was just read in order. */
export function arrange(card: PersonCard) {
  card.stored = storedIn(card)
  card.voraBaseJob ??= {} as Contract
  card.sysUserJobList ??= []
  card.certificateInformationList ??= []
  if (!card.definedFileInfoList?.length)
    card.definedFileInfoList = usualFiles.map((definedFileName, index) => ({ definedFileName, definedFileType: typeOf(index), fileInfoList: [] }))
  // After a save a photo that is still on the phone is here again.
  const unsent = card.avatarList?.filter((photo) => photo.unsent) ?? []
  card.avatarList = [...(card.avatar ? [{ fileId: card.avatarFileid ?? '', fileUrl: card.avatar }] : []), ...unsent]
  const { fileInfoList } = card.voraBaseJob
  if (fileInfoList?.length) card.voraBaseJob.fileOriginalName = fileInfoList.map(({ fileOriginalName }) => fileOriginalName).join()
}

/** Whole years since a day, none before it. */
export function yearsSince(day: string | null | undefined, today = dayjs().format('YYYY-MM-DD')) {
  if (!day) return ''
  const [year, month, date] = day.slice(0, 10).split('-').map(Number) as [number, number, number]
  const now = dayjs(today)
  // Where there is no 29 February, the first of March takes its place.
  const anniversary = new Date(now.year(), month - 1, date)
  return Math.max(0, now.year() - year - Number(now.isBefore(anniversary)))
}
