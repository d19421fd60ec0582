import { downloadFile, openFile, type LocalFile, type TransferOptions } from './files'

/** Fetches an Android package of the app. */
export const downloadPackage = (url: string, onProgress?: TransferOptions['onProgress']) => downloadFile(url, 'update.apk', { onProgress })

/**
 * Hands a package to the system's installer, which asks the user and takes only what is signed like the installed app.
 * The new version ends this one; when the user declines, the app simply goes on.
 */
export const installPackage = (file: LocalFile) => openFile(file, { isUpdate: true })

export { openStorePage } from './links'
