/*
 * Covers the three-way merge of records and the comparison beneath it. Each merge case gives the
 * typed, opened and current versions, and may add what was already sent.
 */
import { expect, test } from 'vitest'

import { isSame, mergeEdits } from './edits'

/**
 * The first character is the row's id and the whole text its content, so `1x` is row 1 after an
 * edit.
 */
const rows = (...ids: string[]) => ids.map((id) => ({ id: id[0]!, teks: id }))

// Columns are mine, before, theirs, sent and merged. In the second case the server's 2 equals what
// was sent, so it is no colleague's change and the typed 1 stands.
test.each([
  ['each keeps what they changed', { a: 2, b: 1 }, { a: 1, b: 1 }, { a: 1, b: 3 }, undefined, { a: 2, b: 3 }],
  ['a value set back after a lost answer', { a: 1 }, { a: 1 }, { a: 2 }, { a: 2 }, { a: 1 }],
  [
    'a colleague’s value, after a lost answer',
    { a: 1, b: 2 },
    { a: 1, b: 1 },
    { a: 5, b: 2 },
    { a: 1, b: 2 },
    { a: 5, b: 2 },
  ],
  [
    'mine edits, theirs reorders',
    rows('1x', '2', '3'),
    rows('1', '2', '3'),
    rows('3', '1', '2'),
    undefined,
    rows('3', '1x', '2'),
  ],
  [
    'mine reorders, theirs edits',
    rows('3', '1', '2'),
    rows('1', '2', '3'),
    rows('1x', '2', '3'),
    undefined,
    rows('3', '1x', '2'),
  ],
  [
    'theirs inserts, mine removes',
    rows('1', '3'),
    rows('1', '2', '3'),
    rows('1', '9', '2', '3'),
    undefined,
    rows('1', '9', '3'),
  ],
])('%s', (_, mine, before, theirs, sent, merged) => {
  expect(mergeEdits<unknown>({ mine, before, theirs, sent })).toEqual({ merged, conflicts: [] })
})

// `rt` is still as it was opened, so the colleague's value is taken; `kota` differs in all three
// versions and becomes the conflict.
test('where both have changed the same, the typed value stands and its place is named', () => {
  const [before, mine, theirs] = ['lama', 'saya', 'rekan'].map((kota) => ({ alamat: { kota }, rt: kota }))
  expect(mergeEdits({ before, mine: { ...mine!, rt: 'lama' }, theirs: theirs! })).toEqual({
    merged: { alamat: { kota: 'saya' }, rt: 'rekan' },
    conflicts: ['alamat.kota'],
  })
})

test('files and sets are told apart by what they hold', () => {
  const file = (name: string) => new File(['a'], name, { lastModified: 1 })
  expect([isSame(file('a'), file('b')), isSame(file('a'), file('a'))]).toEqual([false, true])
  expect([isSame(new Set([1]), new Set([2])), isSame(new Set([1]), new Set([1]))]).toEqual([false, true])
})
