import { createStore, del, get, keys, set } from 'idb-keyval'
import { localFile } from '@/platform/files'
import { noteOurs, oursOnly } from './unsentFiles'

/* The contents of the unsent files in kept forms, by the addresses that the files had then. Such an address ends with the app. */

const store = createStore('unsent', 'files')

/** If a file can't be kept, the user is told when the form comes back without it. */
const warn = (error: unknown) => void console.warn('Kept files', error)

let lastTurn: Promise<unknown> = Promise.resolve()
function inTurn<T>(work: () => Promise<T>): Promise<T | void> {
  const turn = lastTurn.then(work).catch(warn)
  lastTurn = turn
  return turn
}

/** Keeps these files, and no others. */
export const keepFiles = (paths: readonly string[]) =>
  inTurn(async () => {
    const kept = await keys<string>(store)
    for (const path of paths) if (!kept.includes(path)) await keep(path).catch(warn)
    // Removes the others last: a file that was given back is kept under its new address first, in case the phone ends the app in between.
    for (const path of kept) if (!paths.includes(path)) await del(path, store)
  })

async function keep(path: string) {
  const content = await (await fetch(oursOnly(path))).blob()
  await set(path, content, store)
}

/** Some web views never answer when their store is damaged. The form has to open all the same. */
const patience = 10_000

/** The present address of a kept file; nothing when it is lost. */
export function findFile(path: string): Promise<string | void> {
  const found = inTurn(async () => {
    const kept = await get<Blob>(path, store)
    if (!kept) return
    // A copy, since Safari reads nothing from a file that is no longer kept.
    const { path: present } = localFile(new Blob([await kept.arrayBuffer()], { type: kept.type }), '')
    noteOurs(present)
    return present
  })
  return Promise.race([found, new Promise<void>((resolve) => setTimeout(resolve, patience))])
}
