/*
 * Runs one activity through `expandPembiasaanToJadwal` with varying days, target classes and known
 * classes, and compares the day and class of the rows that come out.
 */
import { expect, test } from 'vitest'

import type { JadwalKegiatan } from '@/schedule/rules'

import { expandPembiasaanToJadwal } from './rules'

const classes = [{ id: 'x' }, { id: 'xi' }]

// Days arrive as comma text, as a JSON list in text or as an array. Without target classes an
// extra `all` row follows the classes of each day; with targets there is none, and they win over
// the chosen class 'x'.
test.each<[string, Partial<JadwalKegiatan>, { id: string }[], string | undefined, string[]]>([
  [
    'every class',
    { hari: 'senin, rabu' },
    classes,
    undefined,
    ['SENIN x', 'SENIN xi', 'SENIN all', 'RABU x', 'RABU xi', 'RABU all'],
  ],
  ['its own classes', { hari: '["KAMIS"]', target_kelas_ids: ['xi'] }, classes, 'x', ['KAMIS xi']],
  ['the chosen class while the others are unknown', { hari: ['JUMAT'] }, [], 'x', ['JUMAT x', 'JUMAT all']],
  ['no day', {}, classes, undefined, []],
])('an activity stands in the timetable of %s', (_, activity, known, kelas, expected) => {
  const items = expandPembiasaanToJadwal(
    [{ id: '1', nama: 'Dhuha', jenis_kegiatan: '', ...activity }],
    known,
    '',
    '',
    kelas,
  )
  expect(items.map(({ hari, kelas_id }) => `${hari} ${kelas_id}`)).toEqual(expected)
})
