import { api, get, pathWithId } from '@/app'
import type { Project, TenderRecord } from './tender'

/** The documents that a tender may consist of, each with the fields in which the sign-up says who writes it until when. */
export const kinds = [
  {
    label: '商务标',
    is: 'isCommercialBid',
    personId: 'commercialPersonId',
    personName: 'commercialPersonName',
    deadline: 'commercialDeadline',
    taskId: 'commercialTaskId',
    heldAs: 'commercialTenderId',
  },
  {
    label: '技术标',
    is: 'isTechnologyBid',
    personId: 'technologyPersonId',
    personName: 'technologyPersonName',
    deadline: 'technologyDeadline',
    taskId: 'technologyTaskId',
    heldAs: 'technologyTenderId',
  },
  {
    label: '经济标',
    is: 'isEconomicBid',
    personId: 'economicPersonId',
    personName: 'economicPersonName',
    deadline: 'economicDeadline',
    taskId: 'economicTaskId',
    heldAs: 'economicTenderId',
  },
] as const
type Kind = (typeof kinds)[number]

export type SignUp = TenderRecord & { [K in Kind[Exclude<keyof Kind, 'label' | 'heldAs'>]]?: string } & {
  tenderSignUpId?: string
  signUpDate?: string
  tenderEndDate?: string
  bidOpenDate?: string
  /** One of `marginWays`. */
  marginWay?: string
  /** In 10,000 yuan. */
  marginMoney?: number | null
  marginEndDate?: string | null
  marginPersonId?: string
  marginPersonName?: string
  registrationDate: string
}

/** What later steps take from the sign-up, if there was one. */
export async function readSignUp({ tenderSignUpId }: Project) {
  if (!tenderSignUpId) return
  return (await get<SignUp>(pathWithId(api.bidSign_detail, tenderSignUpId))).data
}
