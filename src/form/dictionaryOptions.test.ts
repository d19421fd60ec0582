import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { dictionaryOptions, loadedFor, readForOpening } from './dictionaryOptions'

const ask = vi.hoisted(() => vi.fn())
vi.mock('@/common/dictionaries', () => ({ getDataDictList: ask, asOptions: (items: unknown) => items }))

test('a dictionary that failed is asked for again as its select opens, not at each drawing', async () => {
  const items = [{ value: '1', label: '晴' }]
  ask.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(items)
  const weather = dictionaryOptions('weather_type')
  weather()
  await new Promise(setImmediate)
  weather()
  expect(ask).toHaveBeenCalledOnce()
  // Pages may offer only a part of it.
  readForOpening(() => weather().filter(Boolean))
  await vi.waitFor(() => expect(weather()).toEqual(items))
  expect(ask).toHaveBeenCalledTimes(2)
})

test('what belongs to a project is asked for once, and anew for another project', () => {
  const record = ref({ project: 'one' })
  const load = vi.fn(async (value: string) => [{ value, label: value }])
  const buildings = loadedFor(() => record.value.project, load)
  for (const project of ['one', 'one', 'other']) {
    record.value = { project }
    buildings()
  }
  expect(load.mock.calls).toEqual([['one'], ['other']])
})
