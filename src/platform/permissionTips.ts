import { Capacitor } from '@capacitor/core'
import { openDialog } from './ui'

const tips = {
  camera: ['摄像头权限', '摄像头拍摄权限以便您能使用扫一扫、上传照片'],
  position: ['定位权限', '定位权限以便您能使用外勤打卡、水印相机定位功能'],
  readFiles: ['读取外部存储空间权限', '读取外部存储空间权限以便您能使用上传图片、文件功能'],
  writeFiles: ['写入外部存储空间权限', '写入外部存储空间权限以便您能使用下载图片、文件功能'],
}

const running = new Map<string, Promise<boolean>>()

/**
 * Gets a permission before it is needed. False means refused: the user has been told, and led to the settings.
 * While Android asks, it is said what the permission is for, as Chinese app shops demand; iOS shows the reasons
 * that the app's package gives. Several photos that go up together ask once: Android refuses a question while another is open.
 */
export function askPermission(permission: keyof typeof tips, read: () => Promise<string>, ask: () => Promise<unknown>) {
  const answer = running.get(permission) ?? askOnce(permission, read, ask).finally(() => running.delete(permission))
  running.set(permission, answer)
  return answer
}

async function askOnce(permission: keyof typeof tips, read: () => Promise<string>, ask: () => Promise<unknown>) {
  if (!Capacitor.isNativePlatform()) return true
  const before = await read()
  if (before === 'granted') return true
  // After a final refusal the system doesn't ask any more, so there is nothing to explain.
  const asks = before !== 'denied' && Capacitor.getPlatform() === 'android'
  const hide = asks ? showTip(...(tips[permission] as [string, string])) : undefined
  await ask().finally(hide)
  if ((await read()) === 'granted') return true
  await tellRefusal()
  return false
}

/** Leads to the settings. The system may refuse without a question: then the user learns of it only here. */
export async function tellRefusal() {
  if (!(await openDialog({ content: '权限已经被拒绝，请前往设置中开启', confirmText: '去设置' }))) return
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}

/** Says what a permission is for, at the top: the system's question covers the middle or the foot of the screen. */
function showTip(title: string, purpose: string) {
  const tip = document.body.appendChild(document.createElement('div'))
  tip.role = 'status'
  tip.style.cssText = `position: fixed; inset: 48px 12px auto; z-index: 3100; padding: 12px 16px; color: #333;
    background: #fff; border-radius: 8px; box-shadow: 0 2px 12px rgb(0 0 0 / 30%); font: 14px/18px sans-serif`
  const heading = tip.appendChild(document.createElement('div'))
  heading.style.cssText = 'margin-bottom: 6px; font-size: 18px; line-height: 24px'
  heading.textContent = `TarvolenORV申请${title}`
  tip.append(`TarvolenORV申请${purpose}。拒绝或取消授权不影响使用其他服务`)
  return () => tip.remove()
}
