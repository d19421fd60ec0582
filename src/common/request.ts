import type * as catalogue from '@/api'
import type { LocalFile } from '@/platform/files'
import { uploadFile } from '@/platform/http'
import { isOnline } from '@/platform/network'
import { showLoading, toast } from '@/platform/ui'
import { baseUrl, Domain } from '@/settings'
import { store } from '@/store'
import { sourceOf } from './source'
import { sentOnly } from './unsentFiles'

type Catalogue = typeof catalogue
/** Every path of the endpoint catalogue. */
export type ApiPath = Extract<Catalogue[keyof Catalogue], string>
declare const withRecordId: unique symbol
/** A path of the catalogue with a record's id behind it; `pathWithId` makes one. */
type PathWithId = string & { [withRecordId]: true }
export type Endpoint = ApiPath | PathWithId

export interface ResponseEnvelope<T = unknown> {
  code: number
  msg?: string
  data: T
  /** Rows of the whole list, for a page of it. */
  total?: number
}

/**
 * A request that did not succeed. The user has been told by the time it is thrown,
 * so callers catch it only where something of theirs must be put right.
 */
export class RequestError extends Error {
  override name = 'RequestError'

  constructor(
    readonly msg: string,
    /** What the server answered, when it did. */
    readonly answer?: unknown,
    /** The request went out but no answer came back: the server may have stored what it was sent. */
    readonly mayBeStored = false,
  ) {
    super(msg)
  }
}

/** The server no longer knows the sign-in, which is about to end. */
export class SignInEnded extends RequestError {}

/** The server has looked at what it was sent and doesn't take it. A lost connection says nothing about that. */
export const isRefusal = (error: unknown) =>
  error instanceof RequestError && !(error instanceof SignInEnded) && typeof error.answer === 'object' && error.answer !== null

/**
 * Runs the sending of a save or submit. When no answer comes, the user is asked to look first:
 * whoever reads of a failure taps again, and makes a second record. `unanswered` sees to it that he finds things as they are now.
 */
export async function storing<T>(sending: Promise<T>, { word = '提交', unanswered }: { word?: string; unanswered?: () => unknown } = {}) {
  try {
    return await sending
  } catch (error) {
    if (!(error instanceof RequestError) || !error.mayBeStored) throw error
    unanswered?.()
    return fail(`可能已${word}，请先到列表查看`, 4000, error.answer, true)
  }
}

/** Reads what a record is sent with, as others have left it. When that fails nothing has been sent, and nobody is to look whether it was stored. */
export const readFirst = <T>(reading: Promise<T>) => reading.catch(({ msg }: RequestError) => fail(msg))

/** Asks for what a form can also be sent without: any answer will do, and only a lost connection holds the user up. */
export const orWithout = <T>(asking: Promise<T>) =>
  asking.catch((error) => {
    if (!(error instanceof RequestError) || error instanceof SignInEnded || error.answer === undefined) throw error
  })

const signInEnded = '用户认证失败，请重新登录！'
const signInPaths: readonly string[] = ['/appLogin', '/loginOut'] satisfies ApiPath[]

let endSignIn: () => void = () => {}
/** What happens when the server no longer knows the sign-in, once its message can have been read. */
export const onSignInEnded = (run: () => void) => void (endSignIn = run)

/** Puts a record's id behind a path. An id that would name another path is refused. */
export function pathWithId<P extends ApiPath>(path: P extends `${string}/` ? P : never, id: string | number | undefined) {
  const text = String(id ?? '')
  if (!text || text === '.' || text === '..') throw new Error(`No record id for ${path}`)
  return `${path}${encodeURIComponent(text)}` as PathWithId
}

/** Headers of the signed-in user. */
export function signInHeaders(): Record<string, string> {
  const { applyId, unitId, productId, token } = store.user
  const headers = { ApplyId: applyId, UnitId: unitId, ProductId: productId, Authorization: token && `Bearer ${token}` }
  return Object.fromEntries(Object.entries(headers).flatMap(([name, value]) => (value ? [[name, value]] : [])))
}

/** Calls of the business server. They resolve with the whole envelope when its code is 0. */
export const post = <T = unknown>(path: Endpoint, body?: object, loading?: boolean, headers?: Record<string, string>, timeout?: number) =>
  request<T>('POST', path, body, loading, headers, timeout)
export const get = <T = unknown>(path: Endpoint, body?: object, loading?: boolean, headers?: Record<string, string>, timeout?: number) =>
  request<T>('GET', path, body, loading, headers, timeout)

/** Posts a file with the fields of a record in one form. Answers and fails like the others. */
export async function postFile<T = unknown>(path: ApiPath, file: LocalFile, fields: Record<string, string> = {}): Promise<ResponseEnvelope<T>> {
  if (!isOnline()) failRequest('您的设备没有联网')
  const token = store.user.token
  const sending = uploadFile(`${baseUrl}${path}`, file, { headers: { ...signInHeaders(), Source: '1' }, fields })
  const answer = await sending.then(asJson).catch((error) => {
    console.warn('失败原因：', error)
    return undefined
  })
  return isEnvelope(answer) ? readAnswer<T>(answer, path, token) : failRequest('请求失败', { answer, mayBeStored: true })
}

let isQuiet = false
/** Asks for what says by itself that it couldn't be read, such as a list whose rows are still here: a failure of the network brings no message. */
export function quietly<T>(ask: () => T): T {
  const before = isQuiet
  isQuiet = true
  try {
    return ask()
  } finally {
    isQuiet = before
  }
}

/** Asks for what its user doesn't wait for and can do without, such as a proposal: where it doesn't come, he goes on and hears nothing. */
export const inPassing = <T>(ask: () => Promise<T>) => quietly(ask).catch(() => undefined)

async function request<T>(
  method: 'GET' | 'POST',
  path: Endpoint,
  body: object = {},
  loading = false,
  headers: Record<string, string> = {},
  timeout = 60_000,
): Promise<ResponseEnvelope<T>> {
  const tells = !isQuiet
  if (!path) fail('请设置请求地址', 1000)
  if (!isOnline()) failRequest('您的设备没有联网', { tells })
  const token = store.user.token
  const done = loading ? showLoading() : undefined
  // Whatever changes records is posted; the few deletions that aren't can be repeated.
  const mayStore = method === 'POST'
  let answer: unknown
  let isRefused = false
  try {
    const query = method === 'GET' ? queryString(body) : ''
    const response = await fetch(`${baseUrl}${path}${query}`, {
      method,
      headers: {
        ...(method === 'POST' && { 'Content-Type': 'application/json' }),
        ...signInHeaders(),
        Domain,
        ...sourceOf(store.unitBelongType),
        ...headers,
      },
      body: method === 'POST' ? JSON.stringify(body, sentOnly) : undefined,
      signal: AbortSignal.timeout(timeout),
    })
    isRefused = response.status >= 400 && response.status < 500
    answer = asJson(await response.text())
  } catch (error) {
    console.warn('失败原因：', error)
    failRequest('请求失败', { mayBeStored: mayStore, tells })
  } finally {
    done?.()
  }
  if (!isEnvelope(answer)) {
    // A gateway's page, or nothing: whether the server behind it has worked is unknown, unless the gateway refused the request.
    return failRequest('请求失败', { answer, mayBeStored: mayStore && !isRefused, tells })
  }
  return readAnswer<T>(answer, path, token)
}

const isEnvelope = (answer: unknown): answer is object => typeof answer === 'object' && answer !== null && ('code' in answer || 'msg' in answer)

function readAnswer<T>(answer: object, path: string, token: string | undefined) {
  const envelope = answer as ResponseEnvelope<T>
  if (!signInPaths.includes(path)) checkSignIn(envelope, token)
  if (envelope.code !== 0) failRequest(envelope.msg || '请求失败', { answer })
  leaveOutNulls(envelope)
  return envelope
}

/** Some servers say `null` for what is empty, others leave it out. Here it is left out, so that defaults hold. */
function leaveOutNulls(answer: object) {
  for (const [name, value] of Object.entries(answer)) {
    if (value === null) Reflect.set(answer, name, undefined)
    else if (typeof value === 'object') leaveOutNulls(value)
  }
}

let endedToken: string | undefined
/** The server no longer knows the sign-in, though the phone has yet to end it. */
export const isSignInEnding = () => Boolean(endedToken) && endedToken === store.user.token

/** Fails when the server no longer knows the sign-in that a call went out with, and ends that. */
export function checkSignIn({ code, msg }: Pick<ResponseEnvelope, 'code' | 'msg'>, token: string | undefined) {
  if (msg !== signInEnded && code !== 401) return
  // A sign-in ends once, and a late answer to the one before says nothing about the present one.
  const isPresent = () => Boolean(token) && token === store.user.token
  endedToken = token
  if (isPresent()) setTimeout(() => isPresent() && endSignIn(), 2000)
  // A photo may still be on its way when its user signs out. The next one on the phone has nothing to do with that.
  if (token === store.user.token) toast(msg || signInEnded)
  throw new SignInEnded(msg || signInEnded, { code, msg })
}

/** Tells the user why something doesn't go on, and ends it. */
export function fail(msg: string, duration?: number, answer?: unknown, mayBeStored?: boolean): never {
  toast(msg, { duration })
  throw new RequestError(msg, answer, mayBeStored)
}

/** The same for a request. Behind 提交成功 the next item is read, and where that fails the user is to learn first that his record is stored, or may be. */
function failRequest(msg: string, { answer, mayBeStored, tells = true }: { answer?: unknown; mayBeStored?: boolean; tells?: boolean } = {}): never {
  if (tells) toast(msg, { waits: true })
  throw new RequestError(msg, answer, mayBeStored)
}

function queryString(body: object) {
  const fields = Object.entries(body).filter(([, value]) => value !== undefined && value !== null)
  return fields.length ? `?${new URLSearchParams(fields.map(([key, value]) => [key, String(value)]))}` : ''
}

function asJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
