/*
 * Looks on disk for the page file of each route, with paths from the working directory.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { pageTable } from './pageTable'

test('each route has its page', () => expect(Object.keys(pageTable).filter((route) => !existsSync(`src/${route}.vue`))).toEqual([]))
