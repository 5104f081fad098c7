/*
 * Checks that a recap row belongs to a pupil by id, and by name only where the row carries no id.
 */
import { expect, test } from 'vitest'

import { recapRowOf } from './recap'

test('a pupil without days never has those of a namesake', () => {
  const [ani, other] = ['1', '2'].map((id) => ({ id, nama_siswa: 'Ani' }))
  const recap = [{ siswa_id: '1', nama_siswa: 'Ani' }]
  expect([recapRowOf(recap, ani!), recapRowOf(recap, other!)]).toEqual([recap[0], undefined])
  expect(recapRowOf([{ nama_siswa: 'Ani' }], ani!)).toBeDefined()
})
