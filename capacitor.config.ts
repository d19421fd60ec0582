import type { CapacitorConfig } from '@capacitor/cli'
import { existsSync, readFileSync } from 'node:fs'

/** The settings of the push service belong to the deployment. Without them its plugin would end the app on Android. */
const hasPush = existsSync('android/app/google-services.json')
const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as { dependencies: Record<string, string> }

const config: CapacitorConfig = {
  appId: 'com.tarvolen.orv',
  appName: 'TarvolenORV',
  webDir: 'dist',
  backgroundColor: '#ffffff',
  android: {
    includePlugins: Object.keys(dependencies).filter((name) => hasPush || name !== '@capacitor/push-notifications'),
  },
  plugins: {
    // Requests go out through the phone: the business server answers no other origin's pages.
    CapacitorHttp: { enabled: true },
    // The app closes it when its first page is open.
    SplashScreen: { launchAutoHide: false },
    // Dark buttons in the lower bar, also at night: pages are light there. The app sets the letters of the upper one.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
    // Up to Android 14 the page lies behind the bars only with this.
    StatusBar: { overlaysWebView: true, style: 'DARK' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
  },
}

export default config
