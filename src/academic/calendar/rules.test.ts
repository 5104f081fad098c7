/*
 * Checks the calendar's date rules, figures and signers without rendering anything. Small builders
 * make events, chart posts and units with just the fields that the rules read. The dates are
 * chosen at the edges: the turn of the year, a leap day, a Sunday and the last day that is still
 * allowed.
 */
import { expect, test } from 'vitest'

import { NO_TOWN } from '@/print/letterhead/town'

import { inkOf } from './CalendarPrintMonth'
import { resolveCalendarSigners } from './calendarSigners'
import {
  calendarFigures,
  daysOf,
  eventsIn,
  eventsOn,
  formatEventDateRange,
  isTooLong,
  kindsAmong,
  matchesPreset,
  monthsOfYear,
  type CalendarEvent,
  type CalendarEventKind,
  type CalendarPreset,
} from './rules'

/**
 * Lasts one day unless an end is given. The kind also serves as id and title, and the cast covers
 * the fields that are left out.
 */
const event = (jenis: CalendarEventKind, tanggal_mulai: string, tanggal_selesai = tanggal_mulai) =>
  ({ id: jenis, judul: jenis, jenis, tanggal_mulai, tanggal_selesai }) as CalendarEvent

test('an event is on all its days, both ends included, also across months', () => {
  const holidays = [event('LIBUR_SEKOLAH', '2026-12-30', '2027-01-02')]
  const days = ['2026-12-29', '2026-12-30', '2027-01-01', '2027-01-02', '2027-01-03']
  // The slice holds 30 December, 1 January and 2 January; the days just before and after must not
  // match.
  expect(days.filter((day) => eventsOn(holidays, day).length)).toEqual(days.slice(1, 4))
  const months = monthsOfYear('2026/2027').filter((month) => eventsIn(holidays, month).length)
  expect(months).toEqual([
    { year: 2026, month: 11 },
    { year: 2027, month: 0 },
  ])
})

test('an event may run into the next year, but not end a year later', () => {
  // 365 days after 2026-12-14 is 2027-12-14, the first end that is refused. An end not yet filled
  // in sorts before any date and so is not too long.
  const ends = ['2026-12-14', '2027-07-10', '2027-12-13', '2027-12-14', '2036-12-14', '']
  expect(ends.map((end) => isTooLong('2026-12-14', end))).toEqual([false, false, false, true, true, false])
})

test('a month begins under its weekday', () => {
  // Month 10 is November, as months count from 0. Weekdays count from Monday, so a Sunday has six
  // empty cells before it.
  expect(daysOf({ year: 2026, month: 10 }).before).toBe(6) // a Sunday
  expect(daysOf({ year: 2028, month: 1 }).days.at(-1)).toBe('2028-02-29')
})

test('the weightiest kind comes first, on screen and on paper', () => {
  const day = '2026-12-06' // a Sunday
  // Deliberately not in order of weight, so the order expected below cannot come from the input.
  const all = (['KEGIATAN', 'PAS', 'LIBUR_NASIONAL', 'MINGGU_EFEKTIF'] as const).map((kind) => event(kind, day))
  expect(kindsAmong(all)).toEqual(['LIBUR_NASIONAL', 'PAS', 'KEGIATAN', 'MINGGU_EFEKTIF'])
  const ink = (...events: CalendarEvent[]) => inkOf(day, events).background
  // The holiday is skipped here, as the next line compares it with the ink of all four together.
  const [activity, exam, , week] = all.map((one) => ink(one))
  expect(ink(...all)).toBe(ink(all[2]!))
  expect(ink(all[0]!, all[1]!)).toBe(exam)
  // Activity, exam, effective week and a Sunday without events must each look different. A
  // Saturday without events stays white.
  expect(new Set([activity, exam, week, ink()]).size).toBe(4)
  expect(inkOf('2026-12-05', []).background).toBe('#ffffff')
})

test('holidays count where the school would be open, and once where they overlap', () => {
  // 21 to 31 December are 11 days. Without Saturday 26 and Sunday 27 there remain 9, and Friday
  // 25, which is in both events, counts once.
  const events = [event('LIBUR_SEKOLAH', '2026-12-21', '2026-12-31'), event('LIBUR_NASIONAL', '2026-12-25')]
  const week = ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT']
  expect(calendarFigures(events, week)).toEqual({ libur: 9, ujian: 0, kegiatan: 0 })
})

// Also covers a start with a time behind it, an end that is empty, and a start that cannot be
// read, which gives an empty text.
test.each([
  ['2026-08-17', '2026-08-17', '17 Agt'],
  ['2026-08-17T00:00:00.000Z', '', '17 Agt'],
  ['2026-12-20', '2026-12-24', '20-24 Des'],
  ['2026-06-30', '2026-07-12', '30 Jun - 12 Jul'],
  ['kapan-kapan', '2026-07-12', ''],
])('%s to %s is printed as %j', (start, end, text) => expect(formatEventDateRange(start, end)).toBe(text))

test('a preset is found by the codes of its kind and level', () => {
  const preset = { judul: 'Idul Fitri', jenis: 'LIBUR_NASIONAL', jenjang: 'SMK', keterangan: '' } as CalendarPreset
  // The searches hit the kind, the level and the title in turn, whatever the case of the letters;
  // the last is found in none.
  expect(['libur', 'smk', 'fitri', 'pas'].map((search) => matchesPreset(search)(preset))).toEqual([
    true,
    true,
    true,
    false,
  ])
})

const post = (name: string, details?: string) => [
  { id: '1', nama: '', members: [{ id: '1', name, details, updated_at: '' }] },
]
/**
 * The predecessor stands first but is marked inactive, so taking the first entry would name the
 * wrong person. The present holder has no such mark and still counts.
 */
const unit = (kode: string, nama_guru: string) => ({
  id: kode,
  kode,
  nama: '',
  organizationalAssigns: [
    { id: '1', is_active: false, User: { Guru: { id: '1', nama_guru: 'Pendahulu' } } },
    { id: '2', User: { Guru: { id: '2', nama_guru, nip: '1980' } } },
  ],
})

// The expected texts follow the order of the returned fields: principal, number, curriculum,
// number, town. For the active year the profile's Budi goes before the chart's Dr. Budi. For
// another year the chart's Dr. Ani wins, and her number stays '-' rather than becoming Budi's
// 1968.
test.each([
  ['nobody', {}, ['Kepala Sekolah', '-', 'Wakasek Bidang Kurikulum', '-', NO_TOWN]],
  [
    'the profile’s principal and the organisation’s deputy',
    {
      tree: { KEPALA_SEKOLAH: post('Dr. Budi'), WAKA_KURIKULUM: post('Siti', 'NIP 197906042005012009') },
      sekolah: { kepala_sekolah: 'Budi', nip_kepala: '1968', kota: 'Garut' },
    },
    ['Budi', '1968', 'Siti', '197906042005012009', 'Garut'],
  ],
  [
    'the principal whom the chart of another year names',
    {
      tree: { KEPALA_SEKOLAH: post('Dr. Ani') },
      sekolah: { kepala_sekolah: 'Budi', nip_kepala: '1968' },
      isOtherYear: true,
    },
    ['Dr. Ani', '-', 'Wakasek Bidang Kurikulum', '-', NO_TOWN],
  ],
  [
    'whoever holds the posts now',
    { units: [unit('KEPSEK', 'Budi'), unit('KURIKULUM', 'Siti')], tenant: { address: 'Jl. Raya, KARAWANG' } },
    ['Budi', '1980', 'Siti', '1980', 'Karawang'],
  ],
  [
    'the deputy, not by a helper who was named before',
    { tree: { KURIKULUM: [{ members: [{ name: 'Eko' }, { name: 'Siti', is_leader: true }] }] as never } },
    ['Kepala Sekolah', '-', 'Siti', '-', NO_TOWN],
  ],
  ['the user, at last', { deputy: { full_name: 'Dewi', nip: '77' } }, ['Kepala Sekolah', '-', 'Dewi', '77', NO_TOWN]],
])('the calendar is signed by %s', (_, sources, expected) =>
  expect(Object.values(resolveCalendarSigners(sources))).toEqual(expected),
)
