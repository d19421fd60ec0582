/*
 * Runs three tables of forms through `workIn`, `keptOf` and `outcomeOf`: what counts as work, what
 * is kept of it, and what becomes of it on reopening. The forms start from `read`, where fields,
 * untouched and server texts agree, so a row shows only what it changes. The last table gets its
 * kept work from `keptOf` itself, so a change there can move its outcomes too.
 */
import { expect, test, vi } from 'vitest'
import type { KeptForm } from '@/common/interruptedForms'
import { unsentFile } from '@/common/unsentFiles'
import { textsOf, type Fields } from './recordTexts'
import { keptOf, outcomeOf, workIn, type FormState } from './workRules'

// Only types are taken from this module here and in `workRules`, so an empty one will do; a value
// imported from it would be missing.
vi.mock('@/common/interruptedForms', () => ({}))

const photo = unsentFile({ path: 'blob:1', name: 'a.jpg', size: 1, type: 'image/jpeg' })
const sentPhoto = { fileId: '7', fileUrl: '/7' }
const line = { name: '钢筋' }

/** The form of a stored record, as it was read. */
const read = (fields: Fields): FormState => ({
  isNew: false,
  step: 'audit',
  fields,
  untouched: textsOf(fields),
  server: textsOf(fields),
  isUnanswered: false,
})
/**
 * `untouched` and `server` stay at `before`; only the fields take the change. A key given as
 * undefined still counts as a field, which the emptied one relies on.
 */
const typed = (change: Fields, before: Fields = { work: '浇筑', weather: '晴' }) => ({ ...read(before), fields: { ...before, ...change } })
const isNew = true

// The unsent photo is in `untouched` as well, so comparing texts finds nothing: it counts by its
// file alone.
test.each<[string, FormState, string[]]>([
  ['nothing touched', typed({}), []],
  ['a text', typed({ work: '拆模' }), ['work']],
  ['a text that was taken out', typed({ work: '' }), ['work']],
  ['a field that was only visited', typed({ remark: '' }), []],
  ['a field of a line that was emptied, though it had nothing', typed({ lines: [{ ...line, team: '' }] }, { lines: [line] }), []],
  ['a number that reads the same', typed({ count: 3 }, { count: '3' }), []],
  ['a photo that came without a touch', read({ photos: [photo] }), ['photos']],
  ['a photo that the server has', read({ photos: [sentPhoto] }), []],
  ['the same, of a new record', { ...read({ photos: [sentPhoto] }), isNew }, ['photos']],
])('work: %s', (_, form, names) => expect(workIn(form)).toEqual(names))

// `before` holds texts, hence the inner quotes and 'null' for an empty field. `toEqual` passes
// over undefined keys: without a server text, `{ work: undefined }` matches `{}`.
test.each<[string, FormState, Fields, Fields]>([
  ['all of a new record', { ...typed({ work: '拆模' }), isNew, server: undefined }, { work: '拆模', weather: '晴' }, {}],
  ['what was changed in a stored one', typed({ work: '拆模' }), { work: '拆模' }, { work: '"浇筑"' }],
  ['after a lost answer what would tell of it', { ...typed({ work: '拆模' }), isUnanswered: true }, { work: '拆模' }, { work: '"浇筑"', weather: '"晴"' }],
  // A draft that was saved: nobody has said what the server made of it.
  [
    'new lines, which the server has none of',
    { ...typed({ work: '拆模', lines: [line] }), server: undefined },
    { work: '拆模', lines: [line] },
    { lines: 'null' },
  ],
  ['a text that the server may have filled in too', { ...typed({ work: '拆模' }, {}), server: undefined }, { work: '拆模' }, {}],
  ['a field that was emptied', typed({ work: undefined }), { work: null }, { work: '"浇筑"' }],
])('kept: %s', (_, form, fields, before) => expect(keptOf(form)).toEqual({ step: 'audit', fields, before, isUnanswered: form.isUnanswered }))

/**
 * By default 拆模 was typed over 浇筑 at step `audit`. `more` replaces whole properties, so other
 * `fields` leave `before` as it was.
 */
const kept = (more: Partial<KeptForm> = {}): KeptForm => ({ ...keptOf(typed({ work: '拆模' })), owner: 'u1', at: 0, project: {}, projectType: '0', ...more })
const isUnanswered = true
const stored = (work: string, step = 'audit') => ({ ...read({ work, weather: '晴' }), step })

// With 养护 on the server, `before` (浇筑) no longer matches, nor does the typed 拆模: outdated, or
// unclear after a lost answer. With 拆模 there it is stored, even at step `over`.
test.each<[string, KeptForm, FormState, boolean, ReturnType<typeof outcomeOf>]>([
  ['a new record', kept(), { ...read({}), isNew }, false, 'fits'],
  ['a new record that may be stored', kept({ isUnanswered }), { ...read({}), isNew }, false, 'doubtful'],
  ['a draft that has gone on without its form', kept({ id: '1', before: {} }), { ...read({}), isNew }, false, 'outdated'],
  ['a record as it was', kept(), stored('浇筑'), false, 'fits'],
  ['a record as it was, after a lost answer', kept({ isUnanswered }), stored('浇筑'), false, 'fits'],
  ['a record that can only be read by now', kept(), stored('浇筑'), true, 'outdated'],
  ['a field that somebody else has changed', kept(), stored('养护'), false, 'outdated'],
  ['the same after a lost answer', kept({ isUnanswered }), stored('养护'), false, 'unclear'],
  ['a field of which the server had said nothing', kept({ before: { work: undefined } }), stored('养护'), false, 'fits'],
  ['the next step', kept(), stored('浇筑', 'over'), false, 'outdated'],
  ['a record that has it all', kept(), stored('拆模', 'over'), true, 'stored'],
  ['a record that has all but a photo', kept({ fields: { work: '拆模', photos: [photo] } }), stored('拆模'), false, 'outdated'],
])('found again: %s', (_, work, form, isRead, outcome) => expect(outcomeOf(work, form, isRead)).toBe(outcome))
