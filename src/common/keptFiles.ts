import { localFile, type LocalFile } from '@/platform/files'

/*
 * What is in the files of kept work that have not reached the server. Their addresses end with the app, so it rests in the
 * web view's own store.
 */

const urlOf = ({ path }: LocalFile) => `https://unsent/${encodeURIComponent(path)}`
/** A file without its content is missing later, which the user is told then. */
const warn = (error: unknown) => void console.warn('Kept files', error)

let lastTurn: Promise<unknown> = Promise.resolve()
function inTurn<T>(work: (store: Cache) => Promise<T>): Promise<T | void> {
  const turn = lastTurn.then(async () => work(await caches.open('unsent'))).catch(warn)
  lastTurn = turn
  return turn
}

/** Keeps these files, and no others. */
export const keepFiles = (files: readonly LocalFile[]) =>
  inTurn(async (store) => {
    const kept = (await store.keys()).map(({ url }) => url)
    for (const url of kept) if (!files.some((file) => urlOf(file) === url)) await store.delete(url)
    for (const file of files) if (!kept.includes(urlOf(file))) await put(store, file).catch(warn)
  })

async function put(store: Cache, file: LocalFile) {
  const content = await (await fetch(file.path)).blob()
  await store.put(urlOf(file), new Response(content))
}

/** A kept file under an address of now; nothing when it is lost. */
export const findFile = (file: LocalFile) =>
  inTurn(async (store): Promise<LocalFile | undefined> => {
    const content = await (await store.match(urlOf(file)))?.blob()
    return content && { ...file, path: localFile(content, file.name).path }
  })
