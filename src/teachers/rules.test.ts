/*
 * Checks the label that offers a teacher, with and without a load and a `nip`, and which accounts
 * count as at work.
 */
import { expect, test } from 'vitest'

import { guruLabel, isAtWork, type Guru } from './rules'

const guru = { id: 'g', nama_guru: 'Eka Yulianti', nip: '' } as Guru

test.each([
  [undefined, 'Eka Yulianti'],
  [{}, 'Eka Yulianti - [🟢 0 JP (Kosong)]'],
  [{ total_jp: 4 }, 'Eka Yulianti - [🟡 4 JP]'],
  [{ total_jp: 5 }, 'Eka Yulianti - [🔴 5 JP (Padat)]'],
])('who teaches %j is offered as %s', (load, label) => {
  expect(guruLabel({ g: load })(guru)).toBe(label)
  // Only the name part changes with a `nip`, so the load text after it is expected unchanged.
  expect(guruLabel({ g: load })({ ...guru, nip: '198' })).toBe(label.replace('Yulianti', 'Yulianti (NIP: 198)'))
})

test.each([
  [null, true],
  [{}, true],
  [{ is_active: false }, false],
  [{ status: 'nonaktif' }, false],
])('with the account %j somebody is at work: %s', (User, atWork) => {
  expect(isAtWork({ User })).toBe(atWork)
})
