import { newId, type Body } from './basics'
import { samplePdf, samplePicture } from './data/files'

/** An uploaded file, as records hold it. */
export interface FileRecord {
  fileId: string
  fileUrl: string
  fileType: string
  fileOriginalName: string
  fileSize: number
}

const stored = new Map<string, { record: FileRecord; content: Blob }>()

export const readFile = (url: string) => stored.get(decodeURI(url))?.content

export function storeFile(content: Blob, fileOriginalName: string) {
  const fileId = newId()
  const fileType = fileOriginalName.split('.').at(-1)!.toLowerCase()
  const record = { fileId, fileUrl: `/upload/${fileId}.${fileType}`, fileType, fileOriginalName, fileSize: content.size }
  stored.set(record.fileUrl, { record, content })
  return record
}

export const findFile = (fileUrl: string) => stored.get(fileUrl)?.record

export function deleteFiles(fileIds: string[]) {
  for (const [url, { record }] of stored) if (fileIds.includes(record.fileId)) stored.delete(url)
}

/** File records for sample rows. */
export const picture = (name: string) => storeFile(samplePicture, `${name}.png`)
export const photo = picture('现场照片')
export const paper = (name: string) => storeFile(samplePdf, `${name}.pdf`)
export const pdf = paper('附件')

/** Gives a record that is sent with `pdf` papers of its own, named after it or after the list that they are in. */
export function nameFiles(record: Body, name: string) {
  for (const [field, value] of Object.entries(record)) {
    if (!Array.isArray(value)) continue
    if (value.includes(pdf)) record[field] = value.map((file) => (file === pdf ? paper(name) : file))
    else for (const row of value) if (row && typeof row === 'object') nameFiles(row, row.definedFileName ?? name)
  }
}
