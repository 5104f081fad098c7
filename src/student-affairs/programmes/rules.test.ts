/*
 * Checks the programmes' rules as plain functions, without a screen or server. Small base values
 * are changed by each case, so a row shows only what matters to it. Expected labels are the
 * Indonesian words that users see.
 */
import { expect, test } from 'vitest'

import type { KegiatanGuardStatus, KegiatanStats } from './rules'
import {
  classHighlights,
  meetingRating,
  othersTied,
  programmeFigures,
  programmeState,
  rankingList,
  reportStatus,
  scheduleText,
  statusSlices,
  takesMarks,
  trendChange,
  type RankingChoice,
} from './rules'

/**
 * Has seconds to cut off, no end time, and two days that are worded in a way of their own.
 */
const guard: KegiatanGuardStatus = {
  is_active: true,
  jadwal_kegiatan_id: 'a',
  jadwal_nama: null,
  jadwal_waktu_mulai: '06:30:00',
  jadwal_waktu_selesai: null,
  hari_aktif: ['JUMAT', 'AHAD'],
}

// The first two rows differ only in an unknown and a false day: the label is the same, but only
// the unknown one takes marks.
test.each([
  [{}, 'Siaga Terjadwal', true],
  [{ is_today_scheduled_day: false }, 'Siaga Terjadwal', false],
  [{ is_today_scheduled_day: true }, 'Hari Pelaksanaan', true],
  [{ is_today_scheduled_day: true, is_within_time_window: true }, 'Sesi Berlangsung', true],
  [{ is_active: false }, 'Agenda Nonaktif', false],
])('a programme with %o is "%s"', (change, state, isMarking) => {
  expect([programmeState({ ...guard, ...change })[0], takesMarks({ ...guard, ...change })]).toEqual([state, isMarking])
})

test('times, statuses, changes and ratings are worded', () => {
  expect(scheduleText(guard)).toBe("Jum'at, Ahad 06:30 – -")
  expect([' tepat_waktu ', 'PENUGASAN', null].map((status) => reportStatus(status)[0])).toEqual([
    'Hadir',
    'Dispen',
    'Belum Tap',
  ])
  // The minus is part of the number, while the plus is added.
  expect([2.5, -1, null].map((delta) => trendChange(delta)[0])).toEqual(['+2,5%', '-1%', '0%'])
  // 85 and 70 lie on the lines and count as reached; 69.9 falls below.
  expect([85, 70, 69.9].map((rate) => meetingRating('dhuha', rate)[0])).toEqual(['Sangat Baik', 'Cukup', 'Kurang'])
})

const none: KegiatanStats = { trend: [], by_tingkat: [], by_kelas: [] }
/**
 * A period of 0 meetings is passed over, so the figures come from the latest meeting.
 */
const onlyLatest = {
  ...none,
  trend: [{}],
  latest: { persen_hadir_siswa: 91, persen_hadir_pendamping: 80 },
  ringkasan_periode: { total_sesi: 0 },
} as KegiatanStats

// The values stand in the order of the returned keys: students, companions, status, meetings.
test.each([
  [{ ...guard, is_active: false }, undefined, false, ['—', '—', 'Nonaktif', '0 Sesi']],
  [guard, none, false, ['Siaga', 'Siaga', 'Aktif', '0 Sesi']],
  [guard, onlyLatest, false, ['91%', '80%', 'Aktif', '1 Sesi']],
  [undefined, undefined, true, ['-', '-', '-', '-']],
])('headline figures %#', (status, stats, isUnread, values) => {
  expect(Object.values(programmeFigures('cadet', status, stats, isUnread)).map(({ value }) => value)).toEqual(values)
})

test('a ranking keeps its places through a search, and links a tie only where one stands for a group', () => {
  const tied = { siswa_id: 'b', nama_siswa: 'Budi', kelas_id: 'x', is_tied: true, tied_count: 3 }
  const choice: RankingChoice = { scope: 'global', group: 'ALL', search: ' BUD', withAllTies: true }
  // Only Budi matches the search, yet he keeps the second place he had in the full list.
  expect(rankingList({ top_global: [{ siswa_id: 'a', nama_siswa: 'Ani' }, tied] }, choice)).toMatchObject([{ rank: 2 }])
  // Of three who tie, two are others; the class scope links them to group x.
  expect([othersTied(tied, choice), othersTied(tied, { ...choice, scope: 'kelas' })]).toEqual([
    undefined,
    { others: 2, group: 'x' },
  ])
})

test('highlights and shares leave out what has no attendance', () => {
  const kelas = (kelas_id: string, total: number, hadir: number) => ({
    kelas_id,
    nama_kelas: '',
    total,
    hadir,
    persen: 10 * hadir,
  })
  // Class b has nobody to count and drops out; the weakest are the same classes in reverse.
  expect(classHighlights([kelas('a', 10, 7), kelas('b', 0, 0), kelas('c', 10, 9)])).toMatchObject({
    best: [{ kelas_id: 'c' }, { kelas_id: 'a' }],
    weakest: [{ kelas_id: 'a' }, { kelas_id: 'c' }],
  })
  // A single class where nobody came gives no highlights at all.
  expect(classHighlights([kelas('a', 10, 0)])).toBeUndefined()
  // Neither the total nor a status with 0 makes a slice.
  expect(statusSlices({ total: 4, HADIR: 4, IZIN: 0 })).toHaveLength(1)
})
