import { chooseImage } from '@/common/chooseImage'
import { pageBelow } from '@/platform/pages'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import type { CountedPhoto, LineCount } from './counting'

/** A round of photos, while its next one is being taken. */
interface RunningCount {
  /** Counted, but not saved before there is another one. */
  photo?: CountedPhoto
  /** Bars on the photos that were saved. */
  saved: number[]
  round?: number
  line: LineCount
}

declare module '@/platform/storage' {
  interface StoredValues {
    runningBarCount: RunningCount
  }
}

/** Asks for the next photo. When the phone ends the app behind its camera, the page below gets it and begins this page anew. */
export async function chooseNext(running: RunningCount) {
  writeStorage('runningBarCount', running)
  const ask = pageBelow()?.operations.nextBarPhoto ?? chooseImage
  return ask().finally(() => removeStorage('runningBarCount'))
}

/** What such a photo goes on with. */
export function takeRunning() {
  const running = readStorage('runningBarCount')
  removeStorage('runningBarCount')
  return running
}
