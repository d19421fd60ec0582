/*
 * Checks on one small plan how plannedItems groups places under their items.
 */
import { expect, test } from 'vitest'
import { plannedItems } from './plan'

test('the places of an item stand together, each once, and what has no item isn’t offered', () => {
  // The id follows from the place, so the second 1#楼 counts as a repeat and is dropped.
  const entry = (acceptanceRequirements: string | null, place: string) => ({ acceptanceRequirements, place, placeId: `id of ${place}` })
  const plan = [entry('脚手架', '1#楼'), entry(null, '道路'), entry('卸料平台', '2#楼'), entry('', '围墙'), entry('脚手架', '3#楼'), entry('脚手架', '1#楼')]
  expect(plannedItems(plan).map(({ label, places }) => [label, places.map(({ label }) => label)])).toEqual([
    ['脚手架', ['1#楼', '3#楼']],
    ['卸料平台', ['2#楼']],
  ])
})
