/*
 * Checks which sources a form offers once some are hidden, in which order, and which libraries of
 * the dictionary each source shows.
 */
import { expect, test } from 'vitest'
import { generalSources, librariesOf, siteSources, sourcesFor } from './sources'

test.each([
  [{}, ['标准库', '立项大清单', '自定义类', '常用', '收藏夹']],
  [{ hidesStandard: true }, ['立项大清单', '自定义类', '常用', '收藏夹']],
  [{ hidesStandard: true, hidesApproved: true }, ['自定义类', '常用', '收藏夹']],
])('with %j there are %j', (hidden, names) => {
  expect(sourcesFor(generalSources, hidden).map(({ name }) => name)).toEqual(names)
})

test('a site starts with what the project plans', () => {
  expect(sourcesFor(siteSources, { hidesStandard: true }).map(({ name }) => name)).toEqual(['立项大清单', '月计划清单', '自定义类', '常用', '收藏夹'])
})

/**
 * Taken by position, so a new order in `generalSources` has to be followed here.
 */
const [standard, approved, custom, usual] = generalSources
const civil = { serialNumber: 'A', dictName: '土建材料' }
const own = { serialNumber: 'R', dictName: '零星材料' }

// The code "R" alone separates custom libraries from standard ones. Without such an entry the
// custom source makes up its own, so it still has a library to ask for.
test.each([
  ['标准库', standard!, [civil, own], ['土建材料']],
  ['立项大清单', approved!, [civil, own], ['土建材料', '零星材料']],
  ['自定义类', custom!, [civil, own], ['零星材料']],
  ['自定义类, where the dictionary has none,', custom!, [civil], ['自定义类']],
  ['常用', usual!, [civil, own], ['土建材料', '零星材料']],
])('%s has its libraries', (_, source, all, names) => {
  expect(librariesOf(source, all).map(({ dictName }) => dictName)).toEqual(names)
})
