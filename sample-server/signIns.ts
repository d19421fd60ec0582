/*
 * Keeps track of who is signed in: signing in stores the details under a fresh random token, and
 * later requests reach them through the token in their Authorization header. These functions share
 * one map in memory, which keepSignIns can swap for another. Accounts are looked up apart from it,
 * by user name, own name or phone number.
 */
import { randomUUID } from 'node:crypto'
import { accounts, type Account } from './accounts'
import { people } from './data/people'

/** An account by its name or the person's phone number. Everybody has one, by their own name. */
export function findAccount(name: unknown): Account | undefined {
  const someone = people.find(({ nickName, phoneNumber }) => nickName === name || phoneNumber === name)
  // Someone without a listed account gets one built anew at each call, so changes to that object
  // are lost.
  return (
    accounts.find(({ userName, person }) => userName === name || person === someone?.nickName) ??
    (someone && { userName: someone.nickName, password: 'Sample@123', person: someone.nickName, about: '' })
  )
}

export interface SignIn {
  userName: string
  unitId: string
  productId: string
  /** The phone's push client id. */
  cid?: string
}

let signIns = new Map<string, SignIn>()
/**
 * Sign-ins in the former map aren't carried over.
 */
export const keepSignIns = (kept: typeof signIns) => void (signIns = kept)

export function signIn(details: SignIn) {
  const token = randomUUID()
  signIns.set(token, details)
  return token
}

const tokenOf = (headers: Headers) => headers.get('Authorization')?.replace(/^Bearer /, '') ?? ''

export const findSignIn = (headers: Headers) => signIns.get(tokenOf(headers))
export const signOut = (headers: Headers) => signIns.delete(tokenOf(headers))

/** The account's sign-ins on other phones. */
export const signInsElsewhere = ({ userName, cid }: Pick<SignIn, 'userName' | 'cid'>) =>
  [...signIns].filter(([, other]) => other.userName === userName && cid && other.cid && other.cid !== cid)

export const endSignIns = (ended: [string, SignIn][]) => ended.forEach(([token]) => signIns.delete(token))
