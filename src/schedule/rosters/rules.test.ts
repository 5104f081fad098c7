/*
 * Checks two rules on small lists: how duties are grouped by their post, and how ceremony
 * candidates are completed before turns are made of them.
 */
import { expect, test } from 'vitest'

import { completeCandidates, turnsOf } from './ceremonies'
import { groupPiketByPos } from './duty'

test('duties are grouped by the words of their post, the earliest first', () => {
  // The null post gets no starting slot and the others get 3. It comes last here, yet is expected
  // ahead of 'Gerbang Bengkel'.
  const posts = ['Perpustakaan', ' LAB Komputer', 'Gerbang Bengkel', null]
  const groups = groupPiketByPos(posts.map((pos_piket) => ({ pos_piket, slot_mulai: pos_piket ? 3 : null })))
  expect(groups.map(({ key, entries }) => [key, ...entries.map(({ pos_piket }) => pos_piket)])).toEqual([
    ['umum', null, 'Gerbang Bengkel'],
    ['jurusan', ' LAB Komputer'],
    ['khusus', 'Perpustakaan'],
  ])
})

test("the school's own lists stand in for missing candidates, and nobody takes two turns", () => {
  const [ani, budi] = [
    { id: 'a', nama_guru: 'Ani' },
    { id: 'b', nama_guru: 'Budi' },
  ]
  // The second class has an empty `guru_id` and must not show up among the `waliKelas`.
  const classes = ['a', ''].map((guru_id) => ({
    id: guru_id,
    is_active: true,
    guru_id,
    Kelas: { id: 'x', nama_kelas: 'X' },
  }))
  const all = completeCandidates({ waka: [{ guru_id: 'b', nama_guru: 'Budi' }] }, classes, [ani, budi])
  expect(all).toMatchObject({ waliKelas: [{ guru_id: 'a', nama_kelas: 'X' }], guruBiasa: [{ guru_id: 'b' }] })
  // Budi is in both `waka` and `guruBiasa`, yet has one turn.
  expect(turnsOf(all).map(({ guru_id }) => guru_id)).toEqual(['b', 'a'])
})
