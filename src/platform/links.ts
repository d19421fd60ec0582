import { Capacitor } from '@capacitor/core'
import { toast } from './ui'

/**
 * Opens an address outside of the app, or tells the user that it doesn't. Addresses come from scanned codes
 * and from records, so only links to the web and phone numbers are followed.
 */
export function openLink(address: string) {
  const link = readLink(address)
  if (!link) return toast(`无法打开链接：${address}`, { duration: 3000 })
  if (Capacitor.isNativePlatform() || link.protocol === 'tel:') leaveFor(link.href)
  else open(link.href, '_blank', 'noopener')
}

function readLink(address: string) {
  try {
    const link = new URL(address)
    // Downloaded files have addresses on the app's own host: an HTML file would run there as a page of the app.
    return ['http:', 'https:', 'tel:'].includes(link.protocol) && link.hostname !== location.hostname ? link : undefined
  } catch {
    return undefined
  }
}

/** Lets the user call a number: it stands in the phone's dialler. */
export const callNumber = (number: string) => openLink(`tel:${number.replace(/[^\d+-]/g, '')}`)

/** The app's page in the App Store. */
export const openStorePage = (host: string, storeId: string) => leaveFor(`itms-apps://${host}/cn/app/id${storeId}?mt=8`)

/** The app stays where it is: the phone hands addresses that aren't the app's own to the program for them. */
const leaveFor = (address: string) => location.assign(address)
