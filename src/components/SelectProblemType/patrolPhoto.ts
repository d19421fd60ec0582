import { stampPhoto, takeStampedPhoto } from '@/common/stampPhoto'
import { unsentFile } from '@/common/unsentFiles'
import { stampedFile } from '@/common/upload'
import { openPage } from '@/platform/pages'
import { usePhotoField } from '@/platform/rescuedPhoto'
import { readStorage, writeStorage } from '@/platform/storage'
import { store } from '@/store'

declare module '@/platform/storage' {
  interface StoredValues {
    /** The kind of problem that is being photographed, in case the phone ends the app behind its camera. */
    begunPatrol: typeof store.typeItem
  }
}

/** Takes a stamped photo and goes on to the form that begins with it. For the page below that, which is still there after the photo. */
export function useFirstPhoto(field: string, title: () => string, goOn: () => unknown, recall?: () => unknown) {
  async function complete(taking: Promise<string | undefined>) {
    const path = await taking
    if (!path) return
    store.cameraList = [unsentFile(stampedFile(path))]
    goOn()
  }
  const askFor = usePhotoField(
    () => field,
    ({ path }) => {
      recall?.()
      return complete(stampPhoto(path, title()))
    },
  )
  return () => complete(askFor(() => takeStampedPhoto(title())))
}

/** What the form of a new patrol is opened with: each has a query of its own, so that one that can't be sent yet is kept beside the others. */
export const newPatrol = (dataType: string | undefined) => ({ source: 0, type: 'add', dataType, begunAt: Date.now() })
export const openNewPatrol = (dataType: string | undefined) => openPage('/pages/securityMgmt/everyDay/add', newPatrol(dataType))

/** Begins a patrol of the chosen kind with a photo. */
export function usePatrolPhoto() {
  const begin = useFirstPhoto(
    'patrol',
    () => (store.typeItem.dataType === '0' ? '安全管理-日常巡检' : '质量管理-日常巡检'),
    () => openNewPatrol(store.typeItem.dataType),
    () => (store.typeItem = readStorage('begunPatrol') ?? {}),
  )
  return () => {
    writeStorage('begunPatrol', store.typeItem)
    return begin()
  }
}
