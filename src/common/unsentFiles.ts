import type { LocalFile } from '@/platform/files'
import type { FileRecord } from '@/store'

/** A file of the phone as an entry of a record's list. The field that shows the list sends it. */
export const unsentFile = ({ path, name, size, type }: LocalFile): FileRecord => ({
  fileId: path,
  fileUrl: path,
  fileOriginalName: name,
  fileType: type,
  fileSize: size,
  unsent: 'new',
})

export const localOf = ({ fileUrl, fileOriginalName = '', fileSize = 0, fileType = '' }: FileRecord): LocalFile => ({
  path: fileUrl,
  name: fileOriginalName,
  size: fileSize,
  type: fileType,
})

const isUnsent = (value: unknown) => Boolean((value as Partial<FileRecord> | null | undefined)?.unsent)

/** The files of a record that are still on the phone, wherever in it they stand. */
export function unsentIn(value: unknown): FileRecord[] {
  if (typeof value !== 'object' || value === null) return []
  return isUnsent(value) ? [value as FileRecord] : Object.values(value).flatMap(unsentIn)
}

/** For `JSON.stringify`: no request names a file that the server doesn't have. */
export const sentOnly = (_: string, value: unknown) => (Array.isArray(value) && value.some(isUnsent) ? value.filter((each) => !isUnsent(each)) : value)
