import { nextTick } from 'vue'
import { readAddress, restartAt, type Address, type Query } from '@/platform/pages'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { store, type Engineering, type User } from '@/store'
import { isUnderWay, unsentIn } from './unsentFiles'

/** A form that was taken away from its user: by the phone, by a notice, or by the end of the sign-in. */
export interface KeptForm {
  /** The user in the unit: nobody else sees it. */
  owner: string
  at: number
  /** Neither time nor a sign-out ends it. */
  lasts?: boolean
  /** Where a start or a sign-in leads back to. After a notice the form waits on its page. */
  page?: { route: string; query: Query }
  /** Of the record, once the server has it. */
  id?: unknown
  /** How far the record had come in its flow: what was typed for one step is nothing for the next. */
  step: string
  /** All of a new record, or what the user had changed in a stored one; with the comment, and the people named for the flow. */
  fields: Record<string, unknown>
  /** What the server had in these fields. */
  before: Record<string, string | undefined>
  /** What was sent without an answer: where others work on the record too, it tells their changes from that. */
  sent?: Record<string, string | undefined>
  project: Engineering
  /** The business mode (自营 or 二级) that the project belongs to. */
  projectType: string
  /** No answer came to the last save or submit. */
  isUnanswered: boolean
}

declare module '@/platform/storage' {
  interface StoredValues {
    keptForms: Record<string, KeptForm>
  }
}

/** Building sites rest for about a month at the Spring Festival. */
const sixWeeks = 42 * 24 * 3_600_000

export const ownerOf = ({ userId, unitId }: User) => (userId ? `${userId}/${unitId ?? ''}` : '')

const readAll = () => Object.entries(readStorage('keptForms') ?? {}).filter(([, { at, lasts }]) => lasts || Date.now() - at < sixWeeks)

export const readKept = (key: string) => readAll().find(([other]) => other === key)?.[1]

let fileStore: Promise<typeof import('./unsentContents')> | undefined
/** The store of unsent files, which the sign-in page needn't wait for. One promise for all, so that files are kept before they are looked for. */
const contents = () => (fileStore ??= import('./unsentContents'))

function writeAll(all: [string, KeptForm][]) {
  const before = unsentIn(readStorage('keptForms'))
  all.length ? writeStorage('keptForms', Object.fromEntries(all)) : removeStorage('keptForms')
  // The addresses are read at once: a file that reaches the server meanwhile gets another one.
  const paths = unsentIn(all).map(({ fileUrl }) => fileUrl)
  if (before.length || paths.length) void contents().then(({ keepFiles }) => keepFiles(paths))
}

export const writeKept = (key: string, form: KeptForm) => writeAll([...readAll().filter(([other]) => other !== key), [key, form]])
export const forgetKept = (key: string) => void (readKept(key) && writeAll(readAll().filter(([other]) => other !== key)))
/** Gives what one form has kept to another one of the same record. */
export function moveKept(from: string, to: string) {
  const form = readKept(from)
  if (form) writeAll([...readAll().filter(([key]) => key !== from && key !== to), [to, form]])
}
/** Takes over what the user has kept of a record by another way to it, on a page of the same folder. */
export function takeKept(to: string, id: unknown, fits: (form: KeptForm) => boolean) {
  const folder = to.slice(0, to.lastIndexOf('/', to.indexOf(' [')) + 1)
  const found = readAll().find(([key, form]) => key.startsWith(folder) && form.id === id && fits(form))
  if (found) moveKept(found[0], to)
}
/** What the keys of the present user's forms on a page begin with; the query follows. */
const keysOn = (route: string) => `${ownerOf(store.user)} ${route} `
/** What is kept for the forms of a page, with the query that opens each again. */
export const keptOn = (route: string) =>
  readAll()
    .filter(([key]) => key.startsWith(keysOn(route)))
    .map(([key, form]) => ({ ...form, key, query: (JSON.parse(key.slice(keysOn(route).length)) as [Query])[0] }))

/** Who signs out by choice leaves nothing behind in any unit but what lasts, and an account that `hasEnded` not even that. */
const goesWith = (user: string | undefined, { owner, lasts }: KeptForm, hasEnded = false) =>
  Boolean(user) && owner.startsWith(`${user}/`) && (!lasts || hasEnded)
export const losesKept = (user: string | undefined) => readAll().some(([, form]) => goesWith(user, form))
/** Without a user only what has waited too long goes: `readAll` leaves it out. */
export const forgetAllKept = (user?: string, hasEnded?: boolean) => writeAll(readAll().filter(([, form]) => !goesWith(user, form, hasEnded)))

/**
 * Gives the unsent files of a kept form their present addresses. Leaves out those that the phone has lost, and counts them.
 * Those that have gone on up since the form was left need none: their field joins them.
 */
export async function openKeptFiles(form: KeptForm): Promise<{ form: KeptForm; lost: number }> {
  const files = unsentIn(form).filter((file) => !isUnderWay(file))
  if (!files.length) return { form, lost: 0 }
  const { findFile } = await contents()
  const paths = await Promise.all(files.map(({ fileUrl }) => findFile(fileUrl)))
  files.forEach((file, index) => Object.assign(file, { fileId: paths[index], fileUrl: paths[index], unsent: 'failed' }))
  const lost = files.filter(({ fileUrl }) => !fileUrl)
  const present = (_: string, value: unknown) => (Array.isArray(value) ? value.filter((each) => !lost.includes(each)) : value)
  return { form: JSON.parse(JSON.stringify(form, present)) as KeptForm, lost: lost.length }
}

/** The names of the other projects for which something waits at the same form. The last part of its key is its project. */
export function keptElsewhere(key: string) {
  const isSameForm = (other: string) => other !== key && other.startsWith(key.slice(0, key.lastIndexOf(',') + 1))
  return readAll().flatMap(([other, { project }]) => (isSameForm(other) && project.engineeringName) || [])
}

/** The form that the present user was filling in when the phone or the end of the sign-in took it away. */
export const lastKept = () => readAll().findLast(([, { owner, page }]) => owner === ownerOf(store.user) && page)?.[1]
/** No start leads any more to what the present user has on these pages: it waits there. */
export function leadNoMoreTo(isLeft: (page: { route: string; query: Query }) => boolean) {
  const leads = ({ owner, page }: KeptForm) => owner === ownerOf(store.user) && page && isLeft(page)
  for (const [key, form] of readAll()) if (leads(form)) writeKept(key, { ...form, page: undefined })
}

/** The address of a page that was noted earlier; nothing if an update has removed the page from the app. */
export function addressOf({ route, query }: { route: string; query: Query }): Address | undefined {
  const address = readAddress(route)
  return address && { ...address, query }
}

let isInterrupted = false
/** Whether the pages that close now are taken away from their user, who hasn't left them. */
export const arePagesTaken = () => isInterrupted

/** Closes pages whose forms have not been given up. */
export async function takePages(close: () => unknown) {
  isInterrupted = true
  close()
  await nextTick()
  isInterrupted = false
}
/** Restarts the pages for what comes from outside, such as a notice. */
export const interruptWith = (...to: Parameters<typeof restartAt>) => takePages(() => restartAt(...to))
