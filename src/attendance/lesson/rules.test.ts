/*
 * Feeds raw lesson records through `normalizeKbmSession` and checks the flat view that comes out.
 * That view is then handed on to the status badge, `inOrder`, `canBeOpened` and `taughtBy`, so
 * these are tested on the form they really receive. Expected hours are the school's, seven ahead
 * of the UTC moments sent. The cases share no state and may run in any order.
 */
import { expect, test } from 'vitest'

import { getKbmSessionStatusBadge, getTeacherKbmStatusBadge } from '@/attendance/monitoring/badges'

import { canBeOpened, inOrder, normalizeKbmSession, taughtBy } from './rules'

test('a lesson from the timetable, without anything but its hours', () => {
  expect(normalizeKbmSession({ id: 'sched_7', jam_mulai: '07:00' })).toMatchObject({
    jam_mulai: '07:00',
    jam_selesai: '??:??',
    kelas_nama: '-',
    guru_status: 'BELUM_TAP',
    is_virtual: true,
    summary: { hadir: 0, total: 0 },
  })
})

// An empty list is still truthy, so it is chosen as the journal; its missing first entry then
// becomes null.
test.each([
  [{ ProgresMateri: [{ judul_materi: 'Deret' }] as never }, { judul_materi: 'Deret' }],
  [{ progres: [{ judul_materi: 'Deret' }] as never }, { judul_materi: 'Deret' }],
  [{ ProgresMateri: [] as never }, null],
])('the journal in an answer with %j', (raw, journal) => {
  expect(normalizeKbmSession({ id: '7', ...raw }).ProgresMateri).toEqual(journal)
})

test('an open lesson by the clock of the school, in which who comes late is present', () => {
  // 00:15 UTC is 07:15 at the school, and 20 on time plus 3 late make 23 present.
  const session = normalizeKbmSession({
    id: '7',
    waktu_mulai: '2026-12-26T00:15:00Z',
    AbsenGuru: [{ status: 'HADIR', foto_bukti: 'a.jpg' }],
    _summary: { HADIR: 20, TERLAMBAT: 3, total: 30, isLive: true },
    status: 'SELESAI',
  })
  expect(session).toMatchObject({
    jam_mulai: '07:15',
    guru_status: 'HADIR',
    foto_kegiatan: 'a.jpg',
    is_virtual: false,
    isLive: true,
    isFinished: true,
    summary: { hadir: 23, total: 30, ALPA: 0 },
  })
  // Both flags are set here, live by the summary and finished by `SELESAI`: live wins.
  expect(getKbmSessionStatusBadge(session).key).toBe('LIVE')
})

// Without a last slot the first stands in for it, so no range is written. Slot 0 counts as none.
test.each([
  [{ slot_mulai: 3, slot_selesai: 4 }, 'Jam ke-3 s/d 4'],
  [{ slot_mulai: 3 }, 'Jam ke-3'],
  [{ slot_mulai: 3, slot_selesai: 4, jamLabel: 'Jam pertama' }, 'Jam pertama'],
  [{ slot_mulai: 0 }, undefined],
])('lesson hours %o', (slots, label) => {
  expect(normalizeKbmSession({ id: '7', ...slots }).jamLabel).toBe(label)
})

test.each([
  ['[DIBUKA_PETUGAS_KELAS] Ayu', { opened_by: 'PETUGAS_KELAS', opened_by_petugas: true, opened_by_name: 'Ayu' }],
  ['[DIBUKA_GURU] Budi', { opened_by: 'GURU', opened_by_petugas: false, opened_by_name: 'Budi' }],
  [' Ruang pindah ', { opened_by: null, opened_by_petugas: false, opened_by_name: 'Ruang pindah' }],
])('who opened it, by the note "%s"', (keterangan, opener) => {
  expect(normalizeKbmSession({ id: '7', keterangan })).toMatchObject(opener)
})

// `BELUM_TAP` yields the key `BELUM_MASUK`, while the key `BELUM_TAP` is what unknown or absent
// codes fall back to.
test.each([
  [' menunggu_verifikasi ', 'PENDING_IZIN', 'MENUNGGU VERIFIKASI IZIN'],
  ['PENDING IZIN', 'PENDING_IZIN', 'MENUNGGU VERIFIKASI IZIN'],
  ['BELUM_TAP', 'BELUM_MASUK', 'BELUM MASUK KELAS'],
  ['CUTI', 'BELUM_TAP', 'BELUM MASUK'],
  [undefined, 'BELUM_TAP', 'BELUM MASUK'],
])('a teacher whose status is "%s"', (code, key, label) => {
  expect(getTeacherKbmStatusBadge(code)).toMatchObject({ key, label })
})

// A false `isLive` outweighs the status text beside it. Case matters in a bare string, but not for
// `Terlewat` inside a record.
test.each([
  [{ isLive: false, status: 'BERLANGSUNG' }, 'UPCOMING'],
  ['TERLEWAT', 'OVERDUE'],
  ['Terlewat', 'UPCOMING'],
  [{ status: 'Terlewat' }, 'OVERDUE'],
  ['selesai', 'UPCOMING'],
])('a lesson told as %o', (told, key) => {
  expect(getKbmSessionStatusBadge(told).key).toBe(key)
})

test('lessons stand in the order of their hours', () => {
  // 17:00 UTC on the 28th is already midnight of the 29th at the school.
  const sent = [
    { id: 'later', waktu_mulai: '2026-12-29T03:00:00Z' },
    { id: 'first', tanggal: '2026-12-28T17:00:00Z', waktu_mulai: '2026-12-29T00:00:00Z' },
    { id: 'day before', tanggal: '2026-12-28', jam_mulai: '13:00' },
    { id: 'sched_1', tanggal: '2026-12-29', jam_mulai: '08:30' },
  ]
  const order = ['day before', 'first', 'sched_1', 'later']
  expect(inOrder(sent.map(normalizeKbmSession)).map(({ id }) => id)).toEqual(order)
})

// Being ready is enough by itself. Being overdue helps only on the lesson's own day and before its
// end: 07:15 precedes 08:30, 08:31 does not. The id `opened` lacks the `sched_` prefix, so that
// lesson is not virtual.
test.each([
  ['07:15', { isReadyToOpen: true, isOverdue: true }, true],
  ['07:15', { isOverdue: true }, true],
  ['08:31', { isOverdue: true }, false],
  ['06:15', { isUpcoming: true }, false],
  ['07:15', { isOverdue: true, tanggal: '2026-12-28' }, false],
  ['07:15', { isOverdue: true, id: 'opened' }, false],
])('at %s a lesson from 07:00 to 08:30 that is told as %o can be opened: %s', (time, told, expected) => {
  const lesson = { id: 'sched_1', tanggal: '2026-12-29', jam_mulai: '07:00', jam_selesai: '08:30', ...told }
  expect(canBeOpened(normalizeKbmSession(lesson), new Date(`2026-12-29T${time}:00+07:00`))).toBe(expected)
})

test('a lesson that was handed over never reads as given by its own teacher', () => {
  const lesson = { id: 'a', guru_id: 'ani', guru_nama: 'Ani' }
  // Only `budi` differs from `guru_id`; as no substitute's name was sent, a general label replaces
  // Ani's.
  const teachers = ['budi', 'ani', null].map((guru_pelaksana_id) =>
    normalizeKbmSession({ ...lesson, guru_pelaksana_id }),
  )
  expect(teachers.map(taughtBy)).toEqual(['Guru pengganti', 'Ani', 'Ani'])
})
