import * as api from '@/api'
import { expect, test } from 'vitest'
import verbs from './verbs.json'

// The areas take their paths from the app's catalogue, so they would answer at a misspelt one too.
test('the app spells each path as the server does', () => {
  const spelt = new Set<unknown>(Object.values(api))
  expect(Object.keys(verbs).filter((path) => !spelt.has(path))).toEqual([])
})
