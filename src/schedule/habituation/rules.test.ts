/*
 * Tests how activities are spread over days and classes, which one is shown first, and which stand
 * before the first lesson.
 */
import { expect, test } from 'vitest'

import type { JadwalKegiatan } from '@/schedule/rules'

import { byTurn, expandPembiasaanToJadwal, opensDay } from './rules'

const classes = [{ id: 'x' }, { id: 'xi' }]

// The days come as comma-separated text, as JSON text or as an array, and all three are read. An
// activity with its own classes keeps them even if another class is chosen: 'x' is asked for, but
// only 'xi' comes out.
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

test("Ramadan's activity goes before an earlier one that is planned for afterwards", () => {
  const activity = (nama: string, waktu_mulai: string, berlaku_mulai: string) => {
    return { id: nama, nama, jenis_kegiatan: '', hari: 'SENIN', waktu_mulai, berlaku_mulai }
  }
  const planned = [activity('Tadarus', '06:40', '2999-03-20'), activity('Tadarus Ramadan', '07:10', '2026-02-18')]
  // The start in 2999 sorts last whether or not the 2026 one has begun, so the result does not
  // hang on the day of the run. 07:10 therefore wins over 06:40.
  const [shown] = expandPembiasaanToJadwal(planned).sort(byTurn)
  expect(shown?.jam_mulai).toBe('07:10')
})

test.each([
  ['06:40', 'pagi', true],
  ['15:30', 'pagi', false],
  ['12:30', 'siang', true],
])('an activity at %s opens the day of a class in shift %s: %s', (jam_mulai, kelas_id, opens) => {
  const shifts = Object.entries({ pagi: '07:00', siang: '13:00' }).map(([id, start]) => {
    return { id, name: id, slots: [{ slot: 1, start, end: '14:00' }] }
  })
  // Only 'siang' is assigned. Its 12:30 activity opens the day because the shift starts at 13:00;
  // against 07:00 it would be too late.
  const hours = { shifts, class_assignments: { siang: 'siang' } }
  expect(opensDay(hours)({ kelas_id, hari: 'SENIN', jam_mulai })).toBe(opens)
})
