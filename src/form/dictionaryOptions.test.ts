/*
 * Reads option lists over a mocked dictionary request and counts its calls, to tell when a read
 * asks the server. `ask` and `store.user` are shared, so order matters: the first test counts from
 * nought, and the last resets the mock before it counts.
 */
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { store } from '@/store'
import { changedOptions, dictionaryOptions, loadedFor } from './dictionaryOptions'

const ask = vi.hoisted(() => vi.fn())
vi.mock('@/common/dictionaries', () => ({ getDataDictList: ask, asOptions: (items: unknown) => items }))
vi.mock('@/settings', () => ({}))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined, writeStorage: () => {} }))
store.user = { unitId: '1' }

test('a dictionary is asked for again when the user wants it after a failure, and on the next day, not at each drawing', async () => {
  const items = [{ value: '1', label: '晴' }]
  ask.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(items)
  const all = dictionaryOptions('weather_type')
  const weather = changedOptions(all, (known) => [...known, { value: '', label: '全部' }])
  weather()
  expect(weather.state.value).toBe('loading')
  await new Promise(setImmediate)
  // The failure has put the next request off by 30 seconds, so this read asks nothing, while
  // `retry` doesn't wait for that.
  weather()
  expect([weather.state.value, ask.mock.calls.length]).toEqual(['error', 1])
  weather.retry()
  expect(weather.state.value).toBe('loading')
  await vi.waitFor(() => expect(weather.state.value).toBe('done'))
  expect([all(), weather().length, ask.mock.calls.length]).toEqual([items, 2, 2])

  // The next morning the office has added to it. Without a network the former list serves on, and the user isn't told at each key.
  const longer = [...items, { value: '2', label: '雷暴' }]
  ask.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(longer)
  const start = Date.now()
  // The list is due again after 720 minutes. At 780 the request fails, which keeps the old list
  // and 'done' and moves the next request to 810: so 785 asks nothing, and 840 fetches the longer
  // list.
  for (const [minutes, expected] of [
    [60, [items, 'done', 2]],
    [780, [items, 'done', 3]],
    [785, [items, 'done', 3]],
    [840, [longer, 'done', 4]],
  ] as const) {
    vi.setSystemTime(start + minutes * 60_000)
    all()
    await new Promise(setImmediate)
    expect([all(), all.state.value, ask.mock.calls.length]).toEqual(expected)
  }
  vi.useRealTimers()
})

test('what belongs to a project is asked for once, and anew for another project', () => {
  const record = ref({ project: 'one' })
  const load = vi.fn(async (value: string) => [{ value, label: value }])
  const buildings = loadedFor(() => record.value.project, load)
  for (const project of ['one', 'one', 'other']) {
    record.value = { project }
    // The second record is a new object with the same key, so the options made for 'one' stay and
    // nothing is loaded.
    buildings()
  }
  expect(load.mock.calls).toEqual([['one'], ['other']])
  record.value = { project: '' }
  expect([buildings(), buildings.state.value]).toEqual([[], 'done'])
})

test('another unit has dictionaries of its own, and nobody asks after a sign-out', () => {
  ask.mockReset().mockResolvedValue([])
  const kinds = dictionaryOptions('problem_type')
  // A user without `unitId` leaves the last unit as the key, so coming back to '1' asks nothing,
  // and '2' does.
  const asked = [{ unitId: '1' }, {}, { unitId: '1' }, { unitId: '2' }, {}].map((user) => {
    store.user = user
    kinds()
    return ask.mock.calls.length
  })
  expect(asked).toEqual([1, 1, 1, 2, 2])
})
