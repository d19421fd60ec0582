/*
 * Stores an uploaded file, finds one by its URL and deletes files by id; an upload without a file
 * is refused.
 */
import * as api from '@/api'
import { deleteFiles, findFile, storeFile } from '../files'
import { area, ids, Refusal } from '../kit'

export default area({
  [api.uploadUrl]: (_body, { files: [file] }) => {
    if (!file) throw new Refusal('请选择文件')
    return [storeFile(file, file.name)]
  },
  [api.deleteByIds]: ({ fileIds }) => deleteFiles(ids(fileIds)),
  [api.getByFileUrl]: ({ fileUrl }) => findFile(fileUrl),
})
