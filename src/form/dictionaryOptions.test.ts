import { expect, test, vi } from 'vitest'
import { dictionaryOptions, readForOpening } from './dictionaryOptions'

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
