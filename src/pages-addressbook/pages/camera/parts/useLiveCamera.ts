/*
 * Feeds a video element from the camera while its page is shown, and takes still pictures from it.
 * Showing the page asks for permission and opens a stream; hiding or unmounting it stops the
 * stream. Opening has to wait for the system, so a counter shared by open and close tells whether
 * an answer still counts.
 */
import { onUnmounted, ref, type Ref } from 'vue'
import { localFile } from '@/platform/files'
import { onPageHide, onPageShow } from '@/platform/pages'
import { askPermission } from '@/platform/permissionTips'

/**
 * Ideal values are wishes: a camera with another size or on the other side is still accepted.
 */
const wanted: MediaStreamConstraints = { video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } } }

/** Shows what the camera sees while the page is on top. */
export function useLiveCamera(video: Ref<HTMLVideoElement | null>) {
  const state = ref<'opening' | 'on' | 'none'>('opening')
  let stream: MediaStream | undefined
  // Raised by open and by close, so a request that was overtaken finds another number here.
  let latest = 0

  async function open() {
    const request = ++latest
    state.value = 'opening'
    try {
      const opened = await openStream()
      // The user may have left while the system was asking.
      if (request !== latest) return end(opened)
      video.value!.srcObject = stream = opened
      state.value = 'on'
    } catch (error) {
      console.warn('Camera', error)
      // A late failure of an older request must not overwrite the state of the newer one.
      if (request === latest) state.value = 'none'
    }
  }
  function close() {
    latest++
    end(stream)
  }
  onPageShow(open)
  onPageHide(close)
  onUnmounted(close)

  async function takePicture() {
    const { videoWidth: width, videoHeight: height } = video.value!
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    canvas.getContext('2d')!.drawImage(video.value!, 0, 0)
    const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
    // Before the first frame the size is 0 by 0, so toBlob gives null and the caller gets that
    // null.
    return picture && localFile(picture, 'photo.jpg')
  }

  return { state, takePicture }
}

async function openStream() {
  const { Camera } = await import('@capacitor/camera')
  const allowed = await askPermission(
    'camera',
    async () => (await Camera.checkPermissions()).camera,
    () => Camera.requestPermissions({ permissions: ['camera'] }),
  )
  if (!allowed) throw new Error('Camera not permitted')
  return navigator.mediaDevices.getUserMedia(wanted)
}

/** Stops the camera, whose light would stay on otherwise. */
const end = (stream?: MediaStream) => stream?.getTracks().forEach((track) => track.stop())
