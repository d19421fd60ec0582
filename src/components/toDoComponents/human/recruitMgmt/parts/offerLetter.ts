import type { DictItem } from '@/common/dictionaries'
import { dayjs } from '@/common/time'
import { isEmpty } from '@/form/rules'

/** What the offer letter takes from the hiring record. */
export interface Hired {
  recruitmentManageId: string
  recruitmentPersonId: string
  candidateName: string
  probation: number
  workPlanDate: string
  reportingAddress: string
  contactPerson: string
  contactPersonPhone: string | number
  unitName: string
  recruitmentNotice?: Partial<Letter> | null
}

export interface Letter extends Omit<Hired, 'unitName' | 'recruitmentNotice'> {
  recruitmentNoticeId: string
  deptName: string
  jobName: string
  companyType: string
  companyName: string
  intervalDays: number | null
  /** Who keeps the new colleague's documents. */
  dataUsed: string | null
  /** The documents to bring, by their numbers in the dictionary: as a text and as a list. */
  employmentInformation: string
  employmentInformationList: string[]
  bankName: string | null
  photoColor: string | null
  otherCertificate: string | null
  createT: string
}

/** Documents that need a word more. */
const details = {
  '3': { field: 'bankName', hint: '请输入银行名称', maxlength: 20 },
  '5': { field: 'photoColor', hint: '请输入尺寸和底色', maxlength: 20 },
  '7': { field: 'otherCertificate', hint: '请输入其他证书名称', maxlength: 50 },
} as const
export const detailOf = (document: string) => details[document as keyof typeof details] as (typeof details)[keyof typeof details] | undefined

/** Whom the letter is for, and what awaits him. */
function addressed(hired: Hired) {
  const { recruitmentManageId, recruitmentPersonId, candidateName, probation, workPlanDate, reportingAddress, contactPerson, contactPersonPhone } = hired
  return { recruitmentManageId, recruitmentPersonId, candidateName, probation, workPlanDate, reportingAddress, contactPerson, contactPersonPhone }
}

/** A record that came back may be about somebody else now, and its letter with it. Without its days there is none yet. */
export const letterNow = (hired: Hired) =>
  isEmpty(hired.recruitmentNotice?.intervalDays) ? hired.recruitmentNotice : { ...hired.recruitmentNotice, ...addressed(hired) }

/** A saved letter keeps what was filled in; who it is for comes from the hiring record, and its date is today. */
export function letterFor(hired: Hired, { deptName, jobName }: Pick<Letter, 'deptName' | 'jobName'>): Letter {
  const saved = hired.recruitmentNotice ?? {}
  const employmentInformation = saved.employmentInformation || ''
  return {
    ...addressed(hired),
    deptName,
    jobName,
    recruitmentNoticeId: saved.recruitmentNoticeId || '',
    companyType: saved.companyType || '集团',
    companyName: saved.companyName || hired.unitName,
    intervalDays: saved.intervalDays ?? null,
    dataUsed: saved.dataUsed || null,
    employmentInformation,
    employmentInformationList: employmentInformation.split(',').filter(Boolean),
    bankName: saved.bankName || null,
    photoColor: saved.photoColor || null,
    otherCertificate: saved.otherCertificate || null,
    createT: dayjs().format('YYYY年MM月DD日'),
  }
}

export function chooseDocuments(letter: Letter, chosen: string[]) {
  letter.employmentInformationList = chosen
  letter.employmentInformation = chosen.join()
  for (const [document, { field }] of Object.entries(details)) if (!chosen.includes(document)) letter[field] = null
}

/** The documents as the letter lists them: "1、身份证；2、银行卡（工商银行）。" */
export function documentsText(letter: Letter, documents: readonly DictItem[]) {
  const named = documents
    .filter(({ serialNumber }) => letter.employmentInformationList.includes(serialNumber))
    .map(({ serialNumber, dictName }, index) => {
      const detail = detailOf(serialNumber)
      const more = detail && letter[detail.field]
      return `${index + 1}、${dictName}${more ? `（${more}）` : ''}`
    })
  return named.length ? `${named.join('；')}。` : ''
}

const needed = ['companyType', 'companyName', 'employmentInformation', 'intervalDays', 'dataUsed'] as const

/** What keeps the letter from being ready. */
export function lackOf(letter: Letter) {
  const isMissing = (value: string | number | null) => value !== 0 && !String(value ?? '').trim()
  if (needed.some((field) => isMissing(letter[field]))) return '请补充完整内容'
  return Object.entries(details).find(([document, { field }]) => letter.employmentInformationList.includes(document) && isMissing(letter[field]))?.[1].hint
}
