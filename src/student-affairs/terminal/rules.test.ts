/*
 * Checks how an answer is worded and sounded, how repeated codes are held back, and which code
 * stands in for a card.
 */
import { expect, test } from 'vitest'

import { cardCodeOf, repeatFilter, tapEntry, tapSignal } from './rules'

const guru = { nama_guru: 'Budi' }

// Each row holds the answer, then the expected kbmCount, tone and text. The first has no list of
// lessons and counts 1; the second is late, which decides the tone although two lessons were
// opened.
test.each([
  [{ guru, synced_kbm: true }, 1, 'kbm', 'PRESENSI + KBM DIBUKA: Budi'],
  [
    { guru, synced_kbm: true, jadwal_kbm_opened: ['a', 'b'], is_terlambat: true },
    2,
    'error',
    'TERLAMBAT: Budi (Pembina / Pendamping)',
  ],
  [{ siswa: { nama_siswa: 'Ani', nama_kelas: 'X AKL 1' } }, 0, 'success', 'HADIR: Ani (X AKL 1)'],
  [{ status: 'TERLAMBAT' }, 0, 'error', 'TERLAMBAT: Personil (6789) (Peserta / Panitia)'],
])('the answer %j is told', (answer, kbmCount, tone, text) => {
  const entry = tapEntry({ success: true, ...answer }, { code: '123456789', metode: 'RFID', jam: '' })
  expect({ ...entry, ...tapSignal(entry) }).toMatchObject({ kbmCount, tone, text })
})

test('a code that is held before the camera counts every two and a half seconds', () => {
  const isNew = repeatFilter()
  // A refused code does not restart the wait: 12_499 is refused, yet 12_500 passes, being 2500 ms
  // after the first. A different code passes at once.
  expect([isNew('a', 10_000), isNew('a', 12_499), isNew('a', 12_500), isNew('b', 12_501)]).toEqual([
    true,
    false,
    true,
    true,
  ])
})

test('whoever has no card with him is sent as a card would be read', () => {
  const codes = [
    { no_rfid: '77', nis: '12' },
    { no_rfid: '-', nis: '12', nisn: '9' },
    { nip: '198' },
    { nip: 'Non PNS' },
  ]
  // Values without a digit are passed over, so 'Non PNS' ends at the id.
  expect(codes.map((person) => cardCodeOf({ id: 'a', ...person }))).toEqual(['77', '12', '198', 'a'])
})
