import { nextTick } from 'vue'
import type { LocalFile } from '@/platform/files'
import { readAddress, restartAt, type Address, type Query } from '@/platform/pages'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { store, type Engineering, type User } from '@/store'

/** Where in its record a line stands, and what tells it from the others there: somebody else may have taken one out meanwhile. */
export interface LinePlace {
  /** Of the record itself: empty. */
  path: string[]
  /** Those that no other line has. */
  ids: string[]
}

/** A file that has not reached the server. */
export interface KeptFile {
  /** The field that it is for. */
  field: string
  /** Of the line that the field belongs to. */
  place?: LinePlace
  file: LocalFile
}

/** What was typed into a sheet above a form, and not yet confirmed. */
export interface KeptSheet {
  before: Record<string, unknown>
  fields: Record<string, unknown>
}

/**
 * What a user had typed into a form when the form was ended from outside: the phone closed the app, or the sign-in ran out.
 * It waits on the phone until the same user opens its record again, or the form for a new one.
 */
export interface KeptWork {
  /** The user in the unit: nobody else sees it. */
  owner: string
  at: number
  /** Of the record, once the server has it: then the work waits with that, whichever form it was typed into. */
  id?: unknown
  /** How far the record had come in its flow. */
  step: string
  /** It was on its way to the server, or no answer came. */
  mayBeStored?: boolean
  /** Names the form that was taken away from its user, and gets the work back as well. */
  form?: string
  /** The page of that form, if it was open to the end: the user is led back there. */
  page?: { route: string; query: Query }
  project?: Engineering
  /** The changed fields, and what they were before; of a new record all that it began with. */
  fields: Record<string, unknown>
  before: Record<string, unknown>
  /** The same fields as they were last sent, where no answer came. */
  sent?: Record<string, unknown>
  /** What was typed beside the record, as the form understands it. */
  beside?: unknown
  files?: KeptFile[]
  sheets?: KeptSheet[]
}

declare module '@/platform/storage' {
  interface StoredValues {
    keptWork: Record<string, KeptWork>
  }
}

const fortnight = 14 * 24 * 3_600_000

export const ownerOf = ({ userId, unitId }: User) => (userId ? `${userId}/${unitId ?? ''}` : '')

const readAll = () => Object.fromEntries(Object.entries(readStorage('keptWork') ?? {}).filter(([, { at }]) => Date.now() - at < fortnight))

const keyOf = (owner: string, place: string) => `${owner} ${place}`

type Entry = [key: string, work: KeptWork]
const isAt =
  (owner: string, places: readonly string[]) =>
  ([key, work]: Entry) =>
    work.owner === owner && places.some((place) => key === keyOf(owner, place) || work.form === place)

/** The latest work of a record or of a form, whichever is named. */
export const readKept = (owner: string, ...places: string[]) => Object.entries(readAll()).findLast(isAt(owner, places))?.[1]

let fileStore: Promise<typeof import('./keptFiles')> | undefined
/** Few works have any: the sign-in page needn't wait for this. One promise, so that what is kept first is kept before it is looked for. */
const keptFiles = () => (fileStore ??= import('./keptFiles'))

/** The files of a work that the phone still has. */
export async function openKeptFiles({ files = [] }: KeptWork) {
  if (!files.length) return []
  const { findFile } = await keptFiles()
  const found = await Promise.all(files.map(async (kept) => ({ ...kept, file: await findFile(kept.file) })))
  return found.filter((kept): kept is KeptFile => Boolean(kept.file))
}

const filesOf = (all: Record<string, KeptWork> = {}) => Object.values(all).flatMap(({ files = [] }) => files.map(({ file }) => file))

function writeAll(all: Record<string, KeptWork>) {
  const before = filesOf(readStorage('keptWork'))
  Object.keys(all).length ? writeStorage('keptWork', all) : removeStorage('keptWork')
  const files = filesOf(all)
  if (before.length || files.length) void keptFiles().then(({ keepFiles }) => keepFiles(files))
}

export function writeKept(place: string, work: KeptWork) {
  const key = keyOf(work.owner, place)
  // The last written comes last.
  const { [key]: _, ...others } = readAll()
  writeAll({ ...others, [key]: work })
}

function change(owner: string, places: readonly string[], changed: (entry: Entry) => Entry[]) {
  const all = Object.entries(readAll())
  const isOne = isAt(owner, places)
  if (all.some(isOne)) writeAll(Object.fromEntries(all.flatMap((entry) => (isOne(entry) ? changed(entry) : [entry]))))
}
export const forgetKept = (owner: string, ...places: string[]) => change(owner, places, () => [])
/** It goes on waiting, but brings nobody back to its page, which may be gone. */
export const setKeptAside = (owner: string, ...places: string[]) =>
  change(owner, places, ([key, work]) => [[key, { ...work, form: undefined, page: undefined }]])

/** Who signs out by choice leaves nothing behind. Without an owner only what has waited too long goes, with its files. */
export function forgetAllKept(owner?: string) {
  const all = readStorage('keptWork') ?? {}
  const others = Object.entries(readAll()).filter(([, work]) => work.owner !== owner)
  if (others.length < Object.keys(all).length) writeAll(Object.fromEntries(others))
}

/** The page whose form the present user was filling in when the phone or the end of the sign-in took it away. */
export function lastKeptPage(): Address | undefined {
  const owner = ownerOf(store.user)
  const own = Object.values(readAll()).filter((work) => work.owner === owner && work.page)
  // Of forms that lie above each other the one on top was written last, in the same moment.
  const page = own.sort((one, other) => one.at - other.at).at(-1)?.page
  return page && addressOf(page)
}

/** An update may have taken the page away. */
export function addressOf({ route, query }: { route: string; query: Query }): Address | undefined {
  const address = readAddress(route)
  return address && { ...address, query }
}

let isInterrupted = false
/** Whether the pages that go now are taken away from their user. */
export const isWorkInterrupted = () => isInterrupted

/** Restarts the pages for what comes from outside, such as a notice: a form that is open there has not been given up. */
export async function interruptWith({ route, query }: Address) {
  isInterrupted = true
  restartAt(route, query)
  await nextTick()
  isInterrupted = false
}
