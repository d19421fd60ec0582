import { shallowReactive } from 'vue'
import { uploadUrl } from '@/api'
import type { LocalFile, TransferOptions } from '@/platform/files'
import { uploadFile } from '@/platform/http'
import { currentPage } from '@/platform/pages'
import { patience } from '@/platform/transfer'
import { fetching, openDialog, toast } from '@/platform/ui'
import { baseUrl } from '@/settings'
import { store, type FileRecord } from '@/store'
import { fileAddress } from './files'
import { checkSignIn, fail, isSignInEnding, RequestError, SignInEnded, signInHeaders, type ResponseEnvelope } from './request'
import { isUnderWay, localOf, transfers, unsentIn, type Transfer } from './unsentFiles'

/** Where files that were sent from here still are: nobody has to fetch them back over a poor network. */
const sentFrom = shallowReactive(new Map<string, string>())
export const presentAddress = (file: FileRecord) => sentFrom.get(file.fileId) ?? fileAddress(file)
export function letGo({ fileId }: FileRecord) {
  const path = sentFrom.get(fileId)
  if (sentFrom.delete(fileId)) URL.revokeObjectURL(path!)
}

function begin(file: FileRecord) {
  const transfer: Transfer = shallowReactive({ share: 0, arrival: send(localOf(file), (share) => (transfer.share = share)) })
  transfers.set(file.fileUrl, transfer)
  transfer.arrival.catch(() => transfers.delete(file.fileUrl))
  return transfer
}

let replacing: Promise<unknown> = Promise.resolve()
/** While a record is stored and read again, what arrives stays marked as unsent: it is moved to the new record by that. */
export function whileReplaced<T>(work: Promise<T>) {
  replacing = Promise.allSettled([replacing, work])
  return work
}

/** Sends a file of a record, or joins it on its way, and makes its entry the server's record of it. */
async function sendFile(entry: FileRecord) {
  const { fileUrl } = entry
  entry.unsent = 'new'
  try {
    const record = await (transfers.get(fileUrl) ?? begin(entry)).arrival
    await replacing
    sentFrom.set(record.fileId, fileUrl)
    for (const field of Object.keys(entry)) Reflect.deleteProperty(entry, field)
    Object.assign(entry, record)
  } catch (error) {
    entry.unsent = 'failed'
    throw error
  }
}

/** Sends files of a record. Tells how many did not arrive of those that are still wanted by then, and gives the others. */
export async function sendFiles(entries: readonly FileRecord[], isWanted: (entry: FileRecord) => boolean = () => true) {
  await Promise.allSettled(entries.map(sendFile))
  const wanted = entries.filter(isWanted)
  const sent = wanted.filter(({ unsent }) => !unsent)
  // The user has been told that the sign-in has ended, which counts more.
  if (sent.length < wanted.length && !isSignInEnding()) toast(`上传成功${sent.length}个,上传失败${wanted.length - sent.length}个`)
  return sent
}

/** Waits for what is on its way. A back press calls off what was tapped, and so does another page; the files go on. */
async function waitFor<T>(work: Promise<T>) {
  const page = currentPage()
  const done = await fetching(async () => ({ result: await work }), '上传中...')
  // Whoever had put the phone away and tapped a notice would take his record for sent.
  if (!done && currentPage() !== page) fail('文件没有传完，刚才的操作已取消', 3000)
  if (!done) throw new RequestError('Called off')
  return done.result
}

/** Joins the files of a record that are on their way. */
const joined = (record: unknown) => unsentIn(record).filter(isUnderWay).map(sendFile)

/**
 * Waits for the files of a record that are on their way, and says whether some are still on the phone.
 * Who `needsAll` of them needn't wait any longer once one has failed.
 */
export async function lacksFiles(record: unknown, needsAll = true): Promise<boolean> {
  const isLost = needsAll && unsentIn(record).some(({ unsent }) => unsent === 'failed')
  const onTheWay = isLost ? [] : joined(record)
  if (onTheWay.length) await waitFor<unknown>(needsAll ? Promise.all(onTheWay).catch(() => {}) : Promise.allSettled(onTheWay))
  return unsentIn(record).length > 0
}

/** A photo that the app has stamped. */
export const stampedFile = (path: string): LocalFile => ({ path, name: 'photo.jpg', size: 0, type: 'image/jpeg' })

/** Sends a photo that can't be taken again, as often as the user wants to try. */
export async function insistOn(photo: FileRecord): Promise<void> {
  const error = await waitFor(
    sendFile(photo).then(
      () => undefined,
      (error: unknown) => error,
    ),
  )
  if (error instanceof SignInEnded) throw error
  if (!error) return
  const content = error instanceof RequestError ? error.msg : '请检查网络后重试'
  if (await openDialog({ title: '照片上传失败', content, confirmText: '重试', cancelText: '放弃' })) await insistOn(photo)
}

/** How many more photos may go up beside the others: on a weak network all of a day's would break off together, at each new try. */
let places = 3
const waiting: (() => void)[] = []
function makeRoom() {
  // The last one first: its user is still there, such as at a clock-in.
  const next = waiting.pop()
  if (next) next()
  else places++
}

async function inPlace(upload: () => Promise<string>) {
  if (places) places--
  else await new Promise<void>((resolve) => waiting.push(resolve))
  const answer = upload()
  // What a dead spot has cut off may stand still for longer than any answer takes, when others could long go up again.
  void Promise.race([answer, new Promise((resolve) => setTimeout(resolve, 3 * patience))]).then(makeRoom, makeRoom)
  return answer
}

async function send(file: LocalFile, onProgress: TransferOptions['onProgress']) {
  // Before it waits: by its turn the next user of the phone may be signed in.
  const token = store.user.token
  const headers = { ...signInHeaders(), Source: '1' }
  const upload = () => uploadFile(`${baseUrl}${uploadUrl}`, file, { headers, onProgress })
  // A film would keep photos waiting.
  const text = await (file.type.startsWith('image/') ? inPlace(upload) : upload())
  const answer = JSON.parse(text) as ResponseEnvelope<FileRecord[] | undefined>
  checkSignIn(answer, token)
  // Whatever the code says: without a record nothing was stored.
  if (answer.code === 500 || !Array.isArray(answer.data) || !answer.data[0]?.fileId) throw new RequestError(answer.msg || '上传失败', answer)
  return answer.data[0]
}
