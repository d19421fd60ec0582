/*
 * Drives the position and weather functions with a phone and services that the tests control.
 * Requests go through a stubbed fetch to `fetched`, which looks up the reply in `answers` by the
 * path of the URL, so a case breaks a service by deleting or replacing its entry. The clock is
 * fake, which fixes the time stamp and lets the waits between retries pass at once. Before each
 * test `answers`, `fetched` and the current position go back to working values.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Capacitor } from '@capacitor/core'
import { currentPosition, isPositionOn, openPositionSettings } from '@/platform/position'
import { ui } from '@/platform/ui'
import { getAddress, getLocation, getWeather, isOpenPosition } from './location'

vi.mock('@/platform/position', () => ({ currentPosition: vi.fn(), isPositionOn: vi.fn(), openPositionSettings: vi.fn() }))
vi.mock('@/settings', () => ({
  Domain: 'https://server',
  settings: { geocoder: 'https://maps', weather: '', weatherKey: 'k', cityWeather: '' },
}))

const fetched = vi.fn<(url: URL, init: RequestInit) => unknown>()
const address = { result: { formatted_address: '深圳市南山区', addressComponent: { province: '广东省', city: '深圳市' } } }
const keyed = { results: [{ now: { text: '多云', temperature: '28' } }] }

/** What the services answer, by their path. */
let answers: Record<string, unknown>

beforeEach(() => {
  // Months count from 0, so 4 is May.
  vi.useFakeTimers({ now: new Date(2024, 4, 6, 8, 5) })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.mocked(currentPosition).mockReset().mockResolvedValue({ latitude: 22.5, longitude: 113.9 })
  answers = { '/geocoder': address, '/v3/weather/now.json': keyed, '/api/weather': { data: { wea: '晴', tem: 30 } } }
  fetched.mockReset().mockImplementation(({ pathname }) => answers[pathname])
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const answer = fetched(new URL(url), init)
    // A path without an entry fails as a lost connection does, by a rejection and not by a status.
    if (answer === undefined) throw new TypeError('Failed to fetch')
    // A text goes out without JSON quotes: `ask` parses only what starts with a brace and hands on
    // the rest as it is.
    return new Response(typeof answer === 'string' ? answer : JSON.stringify(answer))
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

test('time, place and weather', async () => {
  expect(await getLocation()).toMatchObject({ time: '2024-05-06 星期一 08:05', addressStr: '深圳市南山区', wea: '多云28°C' })
  const asked = fetched.mock.calls.map(([url, { method, body }]) => [method, String(url), body])
  expect(asked).toEqual([
    ['POST', 'https://maps/geocoder?location=22.5%2C113.9&output=json', '{}'],
    ['POST', `https://server/v3/weather/now.json?key=k&language=zh-Hans&unit=c&location=${encodeURIComponent('深圳')}`, '{}'],
  ])
})

test.each([
  ['no position', () => vi.mocked(currentPosition).mockRejectedValue(new Error('denied')), '无法获取地址', '晴19°C'],
  ['a position of 0', () => vi.mocked(currentPosition).mockResolvedValue({ latitude: 0, longitude: 113.9 }), '无法获取地址', '晴19°C'],
  ['no geocoder', () => delete answers['/geocoder'], '无法获取地址', '晴19°C'],
  ['no weather service', () => delete answers['/v3/weather/now.json'], '深圳市南山区', '晴19°C'],
  ['an empty weather reply', () => (answers['/v3/weather/now.json'] = { results: [] }), '深圳市南山区', '晴19°C'],
])('with %s there are stand-ins', async (_, fail, addressStr, wea) => {
  fail()
  expect(await getLocation()).toMatchObject({ time: '2024-05-06 星期一 08:05', addressStr, wea })
})

// One busy reply costs a wait of 600 ms, hence one request at 599 and the second at 600. When
// every reply is busy, requests go out at 0, 600, 1200 and 1800 ms, and the fourth ends it.
test('a geocoder that answers with a text is asked again, but not for ever', async () => {
  fetched.mockReturnValueOnce('busy')
  const found = getAddress()
  await vi.advanceTimersByTimeAsync(599)
  expect(fetched).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(await found).toMatchObject({ hasAddress: true, provinceStr: '广东省', cityStr: '深圳市' })

  fetched.mockReset().mockReturnValue('busy')
  const given = getAddress()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await given).toMatchObject({ hasAddress: false })
  expect(fetched).toHaveBeenCalledTimes(4)
})

// Only a name ending in 市 or 区 is sent, without that ending; any other goes as an empty city. The
// geocoder is asked first, so the last call is the one for the weather.
test.each([
  ['深圳市', '深圳'],
  ['凉山州', ''],
])('weather in %s is asked for "%s"', async (city, sent) => {
  answers['/geocoder'] = { result: { addressComponent: { city } } }
  expect(await getWeather()).toEqual({ name: '晴', tem: 30 })
  expect(fetched.mock.lastCall![0].searchParams.get('city')).toBe(sent)
})

test('weather without a usable reply', async () => {
  answers['/api/weather'] = 'sorry'
  expect(await getWeather()).toEqual({ id: '05', name: '无' })
})

test.each<['android' | 'ios', boolean, boolean, number]>([
  ['android', true, false, 1],
  ['android', false, false, 0],
  // The position was switched on while the question was open.
  ['android', true, true, 0],
  ['ios', true, false, 1],
])('position off on %s, confirmed %s, then on %s: %s way to the settings', async (platform, confirmed, later, times) => {
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue(platform)
  vi.mocked(openPositionSettings).mockReset()
  // The first answer opens the dialog, and `later` is what the second check finds after a
  // confirmation.
  vi.mocked(isPositionOn).mockReset().mockResolvedValueOnce(false).mockResolvedValue(later)
  const ready = isOpenPosition()
  await vi.waitFor(() => expect(ui.dialog?.title).toBe('提示'))
  ui.dialog!.answer(confirmed)
  expect(await ready).toBe(false)
  expect(openPositionSettings).toHaveBeenCalledTimes(times)
})
