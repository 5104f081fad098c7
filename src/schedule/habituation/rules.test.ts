import { expect, test } from 'vitest'

import type { JadwalKegiatan } from '@/schedule/rules'

import { expandPembiasaanToJadwal, opensDay } from './rules'

const classes = [{ id: 'x' }, { id: 'xi' }]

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

test.each([
  ['06:40', 'pagi', true],
  ['15:30', 'pagi', false],
  ['12:30', 'siang', true],
])('an activity at %s opens the day of a class in shift %s: %s', (jam_mulai, kelas_id, opens) => {
  const shifts = Object.entries({ pagi: '07:00', siang: '13:00' }).map(([id, start]) => {
    return { id, name: id, slots: [{ slot: 1, start, end: '14:00' }] }
  })
  const hours = { shifts, class_assignments: { siang: 'siang' } }
  expect(opensDay(hours)({ kelas_id, hari: 'SENIN', jam_mulai })).toBe(opens)
})
