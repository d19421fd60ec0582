import { onOnlineAgain } from './network'

/** Seconds until a lost picture is asked for again, and again. */
const pauses = [5, 15, 60]

/** Asks once more for a picture that didn't come. */
export function askAgain(image: HTMLImageElement) {
  const { src } = image
  if (src && image.isConnected && image.complete && !image.naturalWidth) image.src = src
}

/** A weak network loses pictures, and a web view asks for each only once. */
export function recoverPictures() {
  let tries = new WeakMap<HTMLImageElement, number>()
  const noteLoss = ({ target: image }: Event) => {
    if (!(image instanceof HTMLImageElement)) return
    // The web view's own mark for it would look like a part of the page.
    image.style.opacity = '0'
    image.addEventListener('load', () => (image.style.opacity = ''), { once: true })
    const count = tries.get(image) ?? 0
    tries.set(image, count + 1)
    if (count < pauses.length) setTimeout(() => askAgain(image), pauses[count]! * 1000)
  }
  // Such an event only comes by on its way down.
  document.addEventListener('error', noteLoss, { capture: true })
  onOnlineAgain(() => {
    tries = new WeakMap()
    for (const image of document.images) askAgain(image)
  })
}
