import { Capacitor } from '@capacitor/core'
import { askPermission } from './permissionTips'

export interface Position {
  latitude: number
  longitude: number
  city?: string
}

const platform = Capacitor.getPlatform()

/** Where the phone is: as satellites tell it (wgs84), or as Chinese maps are drawn (gcj02). */
export async function currentPosition({ coordinates }: { coordinates: 'wgs84' | 'gcj02' }): Promise<Position> {
  const { Geolocation } = await import('@capacitor/geolocation')
  const allowed = await askPermission(
    'position',
    async () => (await Geolocation.checkPermissions()).coarseLocation,
    () => Geolocation.requestPermissions(),
  )
  if (!allowed) throw new Error('Position not permitted')
  const { latitude, longitude } = platform === 'ios' ? await fromPlugin() : await fromWebView()
  return coordinates === 'gcj02' ? toGcj02(latitude, longitude) : { latitude, longitude }
}

const accuracy = { enableHighAccuracy: true, timeout: 15_000, maximumAge: 10_000 }

async function fromPlugin() {
  const { Geolocation } = await import('@capacitor/geolocation')
  // After a failure the plugin would never answer again. This makes it start anew; there is no watch to end.
  await Geolocation.clearWatch({ id: 'none' })
  const late = new Promise<never>((_, reject) => setTimeout(reject, accuracy.timeout, new Error('No position in time')))
  return (await Promise.race([Geolocation.getCurrentPosition(accuracy), late])).coords
}

/** On Android the plugin needs services of Google that many phones lack; the web view does without them. */
const fromWebView = () =>
  new Promise<GeolocationCoordinates>((resolve, reject) => navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject, accuracy))

/** Whether the phone's location services are on, and on iOS not denied to the app. A browser asks when it comes to it. */
export async function isPositionOn() {
  if (platform === 'web') return true
  try {
    const { Geolocation } = await import('@capacitor/geolocation')
    const { location } = await Geolocation.checkPermissions()
    return platform === 'android' || location !== 'denied'
  } catch {
    return false
  }
}

/** Opens the phone's settings for location services. On iOS these are the app's own: Apple refuses apps that go further. */
export async function openPositionSettings() {
  if (platform === 'web') return
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.Location, optionIOS: IOSSettings.App })
}

/** The offset that Chinese maps are drawn with, after the formula that is publicly known. Outside of China there is none. */
function toGcj02(latitude: number, longitude: number): Position {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) return { latitude, longitude }
  const { PI, abs, cos, sin, sqrt } = Math
  const [x, y] = [longitude - 105, latitude - 35]
  const waves = (value: number, ...steps: [size: number, step: number][]) =>
    steps.reduce((sum, [size, step]) => sum + (size * sin(value * step * PI) * 2) / 3, 0)
  const short = waves(x, [20, 6], [20, 2])
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + short + waves(y, [20, 1], [40, 1 / 3], [160, 1 / 12], [320, 1 / 30])
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + short + waves(x, [20, 1], [40, 1 / 3], [150, 1 / 12], [300, 1 / 30])
  // The ellipsoid of the formula.
  const [radius, eccentricity] = [6_378_245, 0.006_693_421_622_965_943]
  const angle = (latitude * PI) / 180
  const bend = 1 - eccentricity * sin(angle) ** 2
  return {
    latitude: latitude + (north * 180 * bend * sqrt(bend)) / (radius * (1 - eccentricity) * PI),
    longitude: longitude + (east * 180 * sqrt(bend)) / (radius * cos(angle) * PI),
  }
}
