import { Capacitor } from '@capacitor/core'
import { currentPosition, isPositionOn, openPositionSettings } from '@/platform/position'
import { openDialog, toast } from '@/platform/ui'
import { Domain, settings } from '@/settings'
import { stampTime } from './time'

const isIos = () => Capacitor.getPlatform() === 'ios'

/** Whether the phone can tell where it is. If not, the user is led to the settings, and has to begin his action again. */
export async function isOpenPosition() {
  if (await isPositionOn()) return true
  const confirmed = await openDialog({
    title: '提示',
    content: isIos() ? '请前往设置-隐私-定位服务打开定位服务功能' : '请打开定位服务功能',
    confirmText: '确定',
    cancelText: isIos() ? '' : '取消',
  })
  if (confirmed && !(await isPositionOn())) await openPositionSettings()
  return false
}

export interface Surroundings {
  /** Such as 2024-05-06 星期一 08:05. */
  time: string
  hasAddress: boolean
  provinceStr: string
  cityStr: string
  addressStr: string
  wea: string
}

/** The time, the place and, unless it isn't wanted, the weather around the phone. Never fails: what is unknown has a stand-in. */
export async function getLocation({ weather = true } = {}): Promise<Surroundings> {
  const time = stampTime()
  try {
    const { formatted_address: addressStr, addressComponent } = await findPlace()
    const { province: provinceStr, city: cityStr } = addressComponent
    return { time, hasAddress: true, provinceStr, cityStr, addressStr, wea: weather ? await weatherText(cityStr) : '' }
  } catch (error) {
    console.warn('定位', error)
    toast('无法获取地址', { duration: 10_000 })
    return { time, hasAddress: false, provinceStr: '', cityStr: '', addressStr: '无法获取地址', wea: weather ? usualWeather : '' }
  }
}

/** The province and the city around the phone. */
export const getAddress = () => getLocation({ weather: false })

/** The weather around the phone, from the service that needs no key. */
export async function getWeather(): Promise<{ id?: string; name: string; tem?: string | number }> {
  try {
    const { city } = (await findPlace()).addressComponent
    const { data } = await ask<{ data: { wea: string; tem: string | number } }>(settings.cityWeather, '/api/weather', {
      city: /[市区]$/.test(city) ? city.slice(0, -1) : '',
    })
    if (data.wea) return { name: data.wea, tem: data.tem }
  } catch (error) {
    console.warn('天气', error)
  }
  return { id: '05', name: '无' }
}

const usualWeather = '晴19°C'

async function weatherText(city: string) {
  try {
    const query = { key: settings.weatherKey, language: 'zh-Hans', unit: 'c', location: city.replace(/[市区]$/, '') }
    const { results } = await ask<{ results: { now: { text: string; temperature: string } }[] }>(settings.weather, '/v3/weather/now.json', query, 'POST')
    const { text, temperature } = results[0]!.now
    return `${text}${temperature}°C`
  } catch {
    return usualWeather
  }
}

interface Place {
  formatted_address: string
  addressComponent: { province: string; city: string }
}

async function findPlace() {
  const { latitude, longitude } = await currentPosition({ coordinates: isIos() ? 'wgs84' : 'gcj02' })
  if (!latitude || !longitude) throw new Error('No position')
  const query = { location: `${latitude},${longitude}`, output: 'json' }
  // A service under load answers with a text; a moment later it has the address.
  for (let retries = 3; ; retries--) {
    const answer = await ask<{ result?: Place } | string>(settings.geocoder, '/geocoder', query, 'POST')
    if (typeof answer !== 'string' && answer.result?.addressComponent) return answer.result
    if (typeof answer !== 'string' || !retries) throw new Error('No address')
    await new Promise((resolve) => setTimeout(resolve, 600))
  }
}

/** Asks one of the services around the business server. */
async function ask<T>(origin: string, path: string, query: Record<string, string>, method: 'GET' | 'POST' = 'GET'): Promise<T> {
  const response = await fetch(`${origin || Domain}${path}?${new URLSearchParams(query)}`, {
    method,
    ...(method === 'POST' && { headers: { 'Content-Type': 'application/json' }, body: '{}' }),
    signal: AbortSignal.timeout(15_000),
  })
  if (response.status !== 200) throw new Error(`${path} ${response.status}`)
  const text = await response.text()
  return (text.trimStart().startsWith('{') ? JSON.parse(text) : text) as T
}
