/*
 * Gives findShared two Vue files and a stylesheet as strings and compares its whole report.
 */
import { expect, test } from 'vitest'
import { findShared } from './classes.mjs'

test('a class with a rule of its own in two files is told of', () => {
  const vue = (style: string) => `<template><p class="row" /></template>\n<style>\n${style}\n</style>`
  const shared = findShared([
    ['a.vue', vue('/* .note { } */ .row { top: 0 } .head, .foot { top: 0 } .a .mark { top: 0 } .once {} .once {}')],
    ['b.vue', vue('@media print { .foot { top: 0 } } .b > .row { top: 0 } .b .mark { top: 0 } .note { top: 0 }')],
    ['c.css', '.row { top: 0 }'],
  ])
  // `.note` is commented out in a.vue, `.mark` only occurs below another class, and `.once`
  // repeats within one file.
  expect(shared).toEqual(['.row has rules in a.vue and c.css', '.foot has rules in a.vue and b.vue'])
})
