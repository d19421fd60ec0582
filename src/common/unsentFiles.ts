import { shallowReactive } from 'vue'
import type { LocalFile } from '@/platform/files'
import type { FileRecord } from '@/store'

/** Where the files are that were taken or chosen here. No others go up: a record or a scanned code could name each file of the phone. */
const ours = new Set<string>()
export const noteOurs = (path: string) => void ours.add(path)
/** The path of such a file; for any other an address at which nothing is found. */
export const oursOnly = (path: string) => (ours.has(path) ? path : 'blob:')

/** A file of the phone as an entry of a record's list. The field that shows the list sends it. */
export function unsentFile({ path, name, size, type }: LocalFile): FileRecord {
  noteOurs(path)
  return { fileId: path, fileUrl: path, fileOriginalName: name, fileType: type, fileSize: size, unsent: 'new' }
}

export const localOf = ({ fileUrl, fileOriginalName = '', fileSize = 0, fileType = '' }: FileRecord): LocalFile => ({
  path: oursOnly(fileUrl),
  name: fileOriginalName,
  size: fileSize,
  type: fileType,
})

export interface Transfer {
  /** How much of the file has gone, from 0 to 1; 0 where it isn't known on the way. */
  share: number
  arrival: Promise<FileRecord>
}

/**
 * The files that are on their way or have arrived, by their address on the phone. The user writes on meanwhile, and the record
 * may be read again or handed to another page: each copy of its list finds the file here, and none sends it twice.
 */
export const transfers = shallowReactive(new Map<string, Transfer>())
export const isUnderWay = ({ fileUrl }: FileRecord) => transfers.has(fileUrl)
export const shareOf = ({ fileUrl }: FileRecord) => transfers.get(fileUrl)?.share ?? 0

export const isFile = (value: unknown): value is FileRecord => typeof value === 'object' && value !== null && 'fileId' in value
/** The files of a record, wherever in it they stand. */
export function filesIn(value: unknown): FileRecord[] {
  if (typeof value !== 'object' || value === null) return []
  return isFile(value) ? [value] : Object.values(value).flatMap(filesIn)
}

const isUnsent = (value: unknown) => isFile(value) && Boolean(value.unsent)
/** Those that are still on the phone. */
export const unsentIn = (value: unknown) => filesIn(value).filter(isUnsent)
/** Whether one has stayed there, and isn't on its way. */
export const hasStuckFile = (value: unknown) => unsentIn(value).some((file) => !isUnderWay(file))

/** For `JSON.stringify`: no request names a file that the server doesn't have. */
export const sentOnly = (_: string, value: unknown) => (Array.isArray(value) && value.some(isUnsent) ? value.filter((each) => !isUnsent(each)) : value)
