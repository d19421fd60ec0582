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

/** Begins a patrol of the chosen kind with a photo. For the page below the choice, which is still there after the photo. */
export function usePatrolPhoto() {
  const title = () => (store.typeItem.dataType === '0' ? '安全管理-日常巡检' : '质量管理-日常巡检')

  async function complete(taking: Promise<string | undefined>) {
    const path = await taking
    if (!path) return
    store.cameraList = [unsentFile(stampedFile(path))]
    openPage('/pages/securityMgmt/everyDay/add', { source: 0, type: 'add', dataType: store.typeItem.dataType })
  }
  const askFor = usePhotoField(
    () => 'patrol',
    ({ path }) => {
      store.typeItem = readStorage('begunPatrol') ?? {}
      return complete(stampPhoto(path, title()))
    },
  )

  return () => {
    writeStorage('begunPatrol', store.typeItem)
    return complete(askFor(() => takeStampedPhoto(title())))
  }
}
