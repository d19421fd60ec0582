import { Capacitor } from '@capacitor/core'

/**
 * Opens an address outside of the app. Addresses come from scanned codes and from records,
 * so only links to the web and phone numbers are followed.
 */
export function openLink(address: string) {
  const { protocol, href } = new URL(address)
  if (!['http:', 'https:', 'tel:'].includes(protocol)) throw new Error(`Not a link: ${address}`)
  if (Capacitor.isNativePlatform() || protocol === 'tel:') leaveFor(href)
  else open(href, '_blank', 'noopener')
}

/** Lets the user call a number: it stands in the phone's dialler. */
export const callNumber = (number: string) => openLink(`tel:${number.replace(/[^\d+-]/g, '')}`)

/** The app's page in the App Store. */
export const openStorePage = (host: string, storeId: string) => leaveFor(`itms-apps://${host}/cn/app/id${storeId}?mt=8`)

/** The app stays where it is: the phone hands addresses that aren't the app's own to the program for them. */
const leaveFor = (address: string) => location.assign(address)

/** Opens the phone's settings for this app. */
export async function openAppSettings() {
  if (!Capacitor.isNativePlatform()) return
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}
