export interface LocalFile {
  /** Fits an image's `src` and `fetch`. */
  path: string
  name: string
  /** Bytes; 0 when nobody has counted them. */
  size: number
  /** MIME type; empty when nobody knows it. */
  type: string
}

export interface TransferOptions {
  headers?: Record<string, string>
  /** Hears the share that is done, from 0 to 1. Not everywhere is it known on the way. */
  onProgress?: (share: number) => void
}

/** A file that could not be fetched. */
export class DownloadError extends Error {
  constructor(
    /** What the server answered, such as 404; nothing when there was no answer. */
    readonly status?: number,
  ) {
    super(`Download failed: ${status ?? 'no answer'}`)
  }
}

/** How long a transfer may stand still. */
export const patience = 60_000
