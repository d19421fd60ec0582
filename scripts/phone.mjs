// Makes the phone apps: builds the web app, adds the native projects that are missing and writes into them
// what the app needs of the phone. Run it again after any change; what others wrote there stays.
//   node scripts/phone.mjs [android] [ios]
import { execSync } from 'node:child_process'
import { copyFileSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { basename } from 'node:path'
import { loadEnv } from 'vite'
import { blue, sign, signSquare } from './sign.mjs'

const scheme = 'tarvolenorv'
/** As in `build.target` of vite.config.ts. On Android the start page checks the web view, which is updated apart from the system. */
const oldestIos = '15.4'
/** What a long press on the app's icon offers. */
const shortcuts = Object.entries({ scanCode: '扫一扫', receiptNo: '收货码', todo: '待办', meets: '会议问题预录入' }).map(([type, title]) => ({
  type,
  title,
  address: `${scheme}://launch?args=${encodeURIComponent(JSON.stringify({ type }))}`,
}))

// The server's versions have three digits in their last place; shops want a number that grows.
const parts = JSON.parse(readFileSync('package.json', 'utf8')).version.split('.')
const version = [...parts.slice(0, -1), parts.at(-1).padStart(3, '0')].join('.')
const build = parts.reduce((sum, part) => sum * 1000 + Number(part), 0)

const run = (command) => execSync(`npx ${command}`, { stdio: 'inherit' })
const edit = (file, ...changes) =>
  writeFileSync(
    file,
    changes.reduce((text, change) => change(text), readFileSync(file, 'utf8')),
  )

/** Replaces what `pattern` finds, and stops when there is nothing: the project has another shape than this script knows. */
const set = (pattern, value) => (text) => {
  if (!text.match(pattern)) throw new Error(`Nothing like ${pattern}`)
  return text.replace(pattern, value)
}

/** Sets an attribute of the first such tag, wherever it stands there by now. */
const setAttribute = (tag, name, value) =>
  set(new RegExp(`<${tag}\\s[^>]*`), (found) => found.replace(new RegExp(`\\s+${name}="[^"]*"`), '').replace(`<${tag}`, `$& ${name}="${value}"`))

/** Puts a block before the last `end`, in place of the block of an earlier run. */
const insert =
  (end, block, comment = (words) => `<!-- ${words} -->`) =>
  (text) => {
    const [first, last] = [comment(`From scripts/phone.mjs, before ${end}`), `${comment('Up to here')}\n`]
    const start = text.indexOf(first)
    const rest = start < 0 ? text : text.slice(0, start) + text.slice(text.indexOf(last, start) + last.length)
    const place = rest.lastIndexOf(end)
    return `${rest.slice(0, place)}${first}${block}${last}${rest.slice(place)}`
  }

const swiftComment = (words) => `// ${words}`

const makers = {
  android() {
    const main = 'android/app/src/main'
    const permissions = {
      CAMERA: '',
      ACCESS_COARSE_LOCATION: '',
      ACCESS_FINE_LOCATION: '',
      // Later Android versions let an app use its own files without these permissions.
      READ_EXTERNAL_STORAGE: ' android:maxSdkVersion="32"',
      WRITE_EXTERNAL_STORAGE: ' android:maxSdkVersion="29"',
      // For updates of the app.
      REQUEST_INSTALL_PACKAGES: '',
      // The notifications' plugin asks for this permission, but no message of the app has to come to the second.
      SCHEDULE_EXACT_ALARM: ' tools:node="remove"',
    }
    edit(
      `${main}/AndroidManifest.xml`,
      setAttribute('manifest', 'xmlns:tools', 'http://schemas.android.com/tools'),
      setAttribute('application', 'android:requestLegacyExternalStorage', 'true'),
      setAttribute('activity', 'android:screenOrientation', 'portrait'),
      insert(
        '</activity>',
        `
            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${scheme}" />
            </intent-filter>
            <meta-data android:name="android.app.shortcuts" android:resource="@xml/shortcuts" />
        `,
      ),
      insert(
        '</manifest>',
        `
${Object.entries(permissions)
  .map(([name, more]) => `    <uses-permission android:name="android.permission.${name}"${more} />`)
  .join('\n')}
    <!-- Without it the app doesn't see the home screen, whose icon gets the number. -->
    <queries><intent><action android:name="android.intent.action.MAIN" /><category android:name="android.intent.category.HOME" /></intent></queries>
`,
      ),
    )
    // Android takes the texts of shortcuts only by reference.
    writeFileSync(
      `${main}/res/values/shortcuts.xml`,
      `<resources>
${shortcuts.map(({ type, title }) => `    <string name="shortcut_${type}">${title}</string>`).join('\n')}
</resources>
`,
    )
    writeFileSync(
      `${main}/res/xml/shortcuts.xml`,
      `<shortcuts xmlns:android="http://schemas.android.com/apk/res/android">
${shortcuts
  .map(
    ({ type, address }) => `    <shortcut android:shortcutId="${type}" android:icon="@mipmap/ic_launcher" android:shortcutShortLabel="@string/shortcut_${type}">
        <intent android:action="android.intent.action.VIEW" android:data="${address}"
            android:targetPackage="com.tarvolen.orv" android:targetClass="com.tarvolen.orv.MainActivity" />
    </shortcut>`,
  )
  .join('\n')}
</shortcuts>
`,
    )
    // From Android 8 on, one drawing is the icon in any size and shape, and the start picture.
    for (const file of readdirSync(`${main}/res`, { recursive: true })) {
      if (/^(ic_launcher|splash)/.test(basename(file))) rmSync(`${main}/res/${file}`)
    }
    writeFileSync(`${main}/res/values/ic_launcher_background.xml`, `<resources><color name="ic_launcher_background">${blue}</color></resources>\n`)
    writeFileSync(
      `${main}/res/drawable/ic_launcher_foreground.xml`,
      `<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="108dp" android:height="108dp" android:viewportWidth="60" android:viewportHeight="60">
    <group android:translateX="16.5" android:translateY="14">
        <path android:fillColor="#fff" android:fillType="evenOdd" android:pathData="${sign}" />
    </group>
</vector>
`,
    )
    for (const name of ['ic_launcher', 'ic_launcher_round']) {
      writeFileSync(
        `${main}/res/mipmap-anydpi-v26/${name}.xml`,
        `<adaptive-icon xmlns:android="http://schemas.android.com/apk/res/android">
    <background android:drawable="@color/ic_launcher_background" />
    <foreground android:drawable="@drawable/ic_launcher_foreground" />
    <monochrome android:drawable="@drawable/ic_launcher_foreground" />
</adaptive-icon>
`,
      )
    }
    edit(
      `${main}/res/values/styles.xml`,
      set(
        /(<style name="AppTheme.NoActionBarLaunch" [^>]*>)[^]*?(?=\s*<\/style>)/,
        `$1
        <item name="windowSplashScreenBackground">@color/ic_launcher_background</item>
        <item name="windowSplashScreenAnimatedIcon">@drawable/ic_launcher_foreground</item>`,
      ),
      // What shows behind the phone's bars where an old web view ends at them: their letters are dark, also at night.
      set(
        /(<style name="AppTheme.NoActionBar" [^>]*>)(?:\s*<item name="android:windowBackground.*)?/,
        `$1
        <item name="android:windowBackground">@android:color/white</item>`,
      ),
    )
    // The code scanner needs Android 8. Left to themselves the plugins would bring two versions of Kotlin.
    edit('android/variables.gradle', set(/minSdkVersion = \d+(?:\s*kotlin_version = .*)?/, "minSdkVersion = 26\n    kotlin_version = '2.2.20'"))
    edit('android/app/build.gradle', set(/versionCode \d+/, `versionCode ${build}`), set(/versionName ".*"/, `versionName "${version}"`))
    if (!existsSync('android/app/google-services.json')) console.warn('No android/app/google-services.json: this app gets no pushes.')
  },

  ios() {
    const entries = {
      CFBundleDevelopmentRegion: 'zh-Hans',
      NSCameraUsageDescription: '用于扫一扫、拍摄并上传照片',
      // Without it a video for an attachment would end the app.
      NSMicrophoneUsageDescription: '用于拍摄要上传的视频',
      NSPhotoLibraryUsageDescription: '用于选择要上传的照片',
      NSPhotoLibraryAddUsageDescription: '用于把图片保存到相册',
      NSLocationWhenInUseUsageDescription: '用于外勤打卡、水印相机定位',
      // Nobody is asked for it, but the shop wants it for what the location plugin could do.
      NSLocationAlwaysAndWhenInUseUsageDescription: '用于外勤打卡、水印相机定位',
      CFBundleURLTypes: [{ CFBundleURLName: 'com.tarvolen.orv', CFBundleURLSchemes: [scheme] }],
      UIApplicationShortcutItems: shortcuts.map(({ title, address }) => ({
        UIApplicationShortcutItemType: address,
        UIApplicationShortcutItemTitle: title,
      })),
      UISupportedInterfaceOrientations: ['UIInterfaceOrientationPortrait'],
      // Saved files are found in the system's app for files.
      UIFileSharingEnabled: true,
      LSSupportsOpeningDocumentsInPlace: true,
    }
    edit('ios/App/App/Info.plist', ...Object.entries(entries).map(([key, value]) => setPlist(key, value)))
    edit(
      'ios/App/App/AppDelegate.swift',
      insert(
        '}',
        `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`,
        swiftComment,
      ),
    )
    edit(
      'ios/App/App/SceneDelegate.swift',
      // A shortcut that starts the app isn't told to the function below, but comes with the new scene.
      set(
        /( *)(SceneDelegateProxy\.shared\.scene\(scene, willConnectTo: .*\n)(?: *if let item = connectionOptions\.shortcutItem .*\n)?/,
        '$1$2$1if let item = connectionOptions.shortcutItem { _ = openShortcut(item) }\n',
      ),
      insert(
        '}',
        `
    func windowScene(_ windowScene: UIWindowScene, performActionFor shortcutItem: UIApplicationShortcutItem, completionHandler: @escaping (Bool) -> Void) {
        completionHandler(openShortcut(shortcutItem))
    }

    // A shortcut's type is the address that it opens.
    private func openShortcut(_ item: UIApplicationShortcutItem) -> Bool {
        guard let url = URL(string: item.type) else { return false }
        return ApplicationDelegateProxy.shared.application(UIApplication.shared, open: url, options: [:])
    }
`,
        swiftComment,
      ),
    )
    const pictures = 'ios/App/App/Assets.xcassets'
    copyFileSync('scripts/icon.png', `${pictures}/AppIcon.appiconset/AppIcon-512@2x.png`)
    rmSync(`${pictures}/Splash.imageset`, { recursive: true })
    mkdirSync(`${pictures}/Splash.imageset`)
    writeFileSync(
      `${pictures}/Splash.imageset/Contents.json`,
      '{ "images": [{ "idiom": "universal", "filename": "splash.svg" }], "info": { "version": 1, "author": "xcode" } }\n',
    )
    writeFileSync(`${pictures}/Splash.imageset/splash.svg`, signSquare(900, 180))
    writeFileSync('ios/App/App/App.entitlements', plistFile({ 'aps-environment': 'development' }))
    // What Apple wants to know of the plugins, with the reasons that their documents give.
    const reasons = { FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' }
    writeFileSync(
      'ios/App/App/PrivacyInfo.xcprivacy',
      plistFile({
        NSPrivacyAccessedAPITypes: Object.entries(reasons).map(([category, reason]) => ({
          NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${category}`,
          NSPrivacyAccessedAPITypeReasons: [reason],
        })),
      }),
    )
    edit(
      'ios/App/App.xcodeproj/project.pbxproj',
      // Adds the file to the Xcode project in the same four places as config.xml, with ids of its own.
      (text) => text.replace(/.* PrivacyInfo\.xcprivacy .*\n/g, ''),
      set(/.* config\.xml .*\n/g, (line) => line + line.replaceAll('config.xml', 'PrivacyInfo.xcprivacy').replaceAll('2FAD976', '2FAD977')),
      set(/(?:CODE_SIGN_ENTITLEMENTS = .*;\s*)?INFOPLIST_FILE = /g, 'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\tINFOPLIST_FILE = '),
      set(/IPHONEOS_DEPLOYMENT_TARGET = .*;/g, `IPHONEOS_DEPLOYMENT_TARGET = ${oldestIos};`),
      set(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`),
      set(/CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${build};`),
    )
  },
}

const plistFile = (value) => `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
${plist(value)}
</plist>
`

function plist(value, indent = '') {
  const inner = `${indent}\t`
  if (value === true) return `${indent}<true/>`
  if (typeof value === 'string') return `${indent}<string>${value}</string>`
  if (Array.isArray(value)) return [`${indent}<array>`, ...value.map((item) => plist(item, inner)), `${indent}</array>`].join('\n')
  const entries = Object.entries(value).map(([key, item]) => `${inner}<key>${key}</key>\n${plist(item, inner)}`)
  return [`${indent}<dict>`, ...entries, `${indent}</dict>`].join('\n')
}

/** Sets an entry of the outermost record, where keys stand behind one tab. */
const setPlist = (key, value) => (text) =>
  text
    .replace(new RegExp(`\\n\\t<key>${key}</key>[^]*?(?=\\n\\t<key>|\\n</dict>)`), '')
    .replace(/\n<\/dict>\s*<\/plist>/, `\n\t<key>${key}</key>\n${plist(value, '\t')}$&`)

const { APP_SERVER, APP_GEOCODER, APP_WEATHER, APP_CITY_WEATHER } = loadEnv('production', process.cwd(), 'APP_')
if (!APP_SERVER) throw new Error('Name the business server in APP_SERVER: a phone app brings none along.')
for (const address of [APP_SERVER, APP_GEOCODER, APP_WEATHER, APP_CITY_WEATHER]) {
  if (address && !address.startsWith('https://')) throw new Error(`Phones refuse calls without HTTPS: ${address}`)
}
const wanted = process.argv.slice(2)
// Capacitor's command line tool runs with nothing older: it gets a newer Node of its own.
const withNode22 = parseInt(process.versions.node) < 22 ? '--yes --prefer-offline --package=node@22 ' : ''
run('vite build')
for (const [platform, make] of Object.entries(makers)) {
  if (wanted.length && !wanted.includes(platform)) continue
  run(`${withNode22}cap ${existsSync(platform) ? 'sync' : 'add'} ${platform}`)
  make()
}
