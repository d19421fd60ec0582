/*
 * Reads one code, in an overlay of the app's own in a browser, or on a phone with the native
 * scanner once the camera is permitted.
 */
import { Capacitor } from '@capacitor/core'
import { showOver } from './overlay'
import { askPermission } from './permissionTips'

/** The text of a QR or bar code; nothing when the user calls it off. */
export async function scanCode(): Promise<string | undefined> {
  if (!Capacitor.isNativePlatform()) return showOver<string>((await import('./CodeScanner.vue')).default)
  const [{ Camera }, { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint: hints }] = await Promise.all([
    import('@capacitor/camera'),
    import('@capacitor/barcode-scanner'),
  ])
  const allowed = await askPermission(
    'camera',
    async () => (await Camera.checkPermissions()).camera,
    () => Camera.requestPermissions({ permissions: ['camera'] }),
  )
  // To the caller a refused camera looks the same as a scan called off.
  if (!allowed) return undefined
  try {
    return (await CapacitorBarcodeScanner.scanBarcode({ hint: hints.ALL })).ScanResult
  } catch (error) {
    // Only this error code becomes an empty result; any other failure rejects, so callers must
    // handle it.
    if ((error as { code?: string }).code === 'OS-PLUG-BARC-0006') return undefined
    throw error
  }
}
