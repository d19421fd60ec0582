import * as api from '@/api'
import { get } from './request'

/** What the company has chosen for a setting: "0" or "1". */
export async function companySetting(exSettingsCode: string) {
  const { data } = await get<{ exSettingsButton?: string | number } | undefined>(api.sysExSettings_getSysExSettingsByCode, { exSettingsCode })
  return String(data?.exSettingsButton ?? '')
}
