/*
 * Checks the gate's rules with tables of cases: lateness, direction, settings, violations and
 * announcements, and which desk, tabs and class a user starts with. Times are passed in as values
 * and answers are plain objects, so no clock is faked and the tests do not depend on their order.
 */
import { expect, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import { defaultClassOf, opsTabsOf, ownDeskOf } from './operations'
import {
  defaultGateConfig,
  directionAt,
  gateConfigOf,
  lateStudentOf,
  tapAnnouncement,
  terminalClockStatus,
  type GateTap,
  type GateTapResult,
} from './rules'

const at = (time: string) => new Date(`2026-12-22T${time}+07:00`)

// With 15 minutes of tolerance, 07:15:00 is the last punctual second. After it the delay counts in
// whole minutes from the entry hour, not from the end of the tolerance: 07:40:30 gives 40. An
// entry hour that is no time gives no status.
test.each([
  ['07:15:00', '07:00', { status: 'TEPAT_WAKTU', lateMinutes: 0 }],
  ['07:15:01', '07:00', { status: 'TERLAMBAT', lateMinutes: 15 }],
  ['07:40:30', '07:00', { status: 'TERLAMBAT', lateMinutes: 40 }],
  ['07:06:00', '06:50', { status: 'TERLAMBAT', lateMinutes: 16 }],
  ['00:00:10', '07:00', { status: 'TEPAT_WAKTU', lateMinutes: 0 }],
  ['09:00:00', 'pagi', undefined],
])("at %s by the school's clock, with the gate at %s", (time, jamMasuk, status) => {
  expect(terminalClockStatus(at(time), { ...defaultGateConfig, jamMasuk })).toEqual(status)
})

test.each([
  ['07:20', 'TERLAMBAT', 20],
  ['11:59', 'TERLAMBAT', 299],
  ['12:50', 'TEPAT_WAKTU', 0],
  ['13:20', 'TERLAMBAT', 20],
])('at %s, with an afternoon shift from 13:00', (time, status, lateMinutes) => {
  const slots = (start: string) => [{ slot: 1, start, end: '' }]
  // At 11:59 the delay still counts from 07:00, which makes 299 minutes; at 12:50 the shift from
  // 13:00 is the one that matters. `malam` has no class assigned, so its 13:15 must not make 13:20
  // punctual.
  const shift_jam_pelajaran = {
    shifts: [
      { id: 'pagi', name: '', slots: slots('07:00') },
      { id: 'praktik', name: 'pagi juga', slots: slots('07:45') },
      { id: 'siang', name: '', slots: slots('13:00') },
      { id: 'malam', name: 'belum dipakai', slots: slots('13:15') },
    ],
    class_assignments: { 'x-1': 'siang', 'x-2': 'praktik' },
  }
  const config = gateConfigOf({ id: '', name: '', shift_jam_pelajaran })
  expect(terminalClockStatus(at(`${time}:00`), config)).toEqual({ status, lateMinutes })
})

test('the direction turns at the going-home time', () => {
  // The going-home time itself already belongs to the way home.
  const turns = ['14:59:59', '15:00:00'].map((time) => directionAt(at(time), defaultGateConfig))
  expect(turns).toEqual(['GERBANG_DATANG', 'GERBANG_PULANG'])
})

test('a tolerance of 0 is one', () => {
  // An empty `jam_masuk_default` gives way to `jamMasuk`, but 0 is a value and must not be
  // replaced by the default of 15.
  const school = { id: '', name: '', jam_masuk_default: '', jamMasuk: '06:30', toleransi_keterlambatan_menit: 0 }
  expect(gateConfigOf(school)).toEqual({ jamMasuk: '06:30', jamPulang: '15:00', toleransi: 0 })
})

const late = { is_terlambat: true }

// A row without a fourth member expects undefined, that is, no violation. The id sent with the tap
// wins over the one in the answer.
test.each<[string, Partial<GateTap>, GateTapResult, string?]>([
  ['a late flag', {}, { data: late }, 'kode'],
  ['the word in the message', {}, { data: { status: 'HADIR' }, message: 'Ani TERLAMBAT' }, 'kode'],
  ['an id only in the answer', { siswa_id: '' }, { data: { siswa_info: { id: 'ani', status: 'TERLAMBAT' } } }, 'ani'],
  ['no id at all', { siswa_id: '' }, { data: late }],
  ['a punctual student', {}, { data: { status: 'HADIR' } }],
  ['a teacher', {}, { data: { ...late, guru_info: { nama: 'Budi' } } }],
  ['a day without school', {}, { data: late, is_security_audit: true }],
  ['the way home', { arah: 'GERBANG_PULANG' }, { data: late }],
])('who earns a violation: %s', (_, tap, answer, id) => {
  expect(lateStudentOf({ siswa_id: 'kode', arah: 'GERBANG_DATANG', device_id: '', ...tap }, answer)).toBe(id)
})

const siswa_info = { nama: 'Ani', nama_kelas: 'X AKL 1' }

// The server's message is used only where the answer names nobody and is no audit. An audit adds
// the direction after a name, `MASUK` unless the answer says otherwise.
test.each<[GateTapResult, string]>([
  [{ data: { siswa_info } }, 'PRESENSI BERHASIL: Ani - X AKL 1'],
  [{ data: { siswa_info }, is_security_audit: true }, 'AUDIT KEAMANAN: Ani - X AKL 1 (MASUK)'],
  [{ data: { guru_info: { nama: 'Budi' } } }, 'PRESENSI BERHASIL: Budi (Pegawai)'],
  [{ data: { guru_info: { nama: 'Budi' }, arah: 'KELUAR' }, is_security_audit: true }, 'AUDIT KEAMANAN: Budi (KELUAR)'],
  [{ data: {} }, 'PRESENSI BERHASIL: Siswa/Guru'],
  [{ data: {}, message: 'Tercatat' }, 'Tercatat'],
  [{ data: {}, message: 'Tercatat', is_security_audit: true }, 'AUDIT KEAMANAN: Siswa/Guru'],
])('%j is announced as %s', (answer, message) => expect(tapAnnouncement(answer).message).toBe(message))

test.each([
  [null, true, ['gerbang', 'sesi']],
  ['MANUAL', true, ['sesi', 'gerbang']],
  ['gerbang', false, ['sesi']],
])('tab %s with the gate right %s offers %j', (asked, gerbang, tabs) => {
  // The right outweighs the address: in the last row `gerbang` is asked for and still left out.
  expect(opsTabsOf(asked, { gerbang, sesi: true })).toEqual(tabs)
})

const homeroom: SessionUser = {
  id: 'a',
  role: { name: 'GURU' },
  guru_profile: { id: 'g', wali_kelas_di: { id: 'x-1' } },
}

test.each([
  [{ id: 'b', role: { name: 'SISWA' } }, '', '/dashboard?tab=presensi-kelas&subtab=kbm'],
  [homeroom, 'tab=SESI&subtab=KEGIATAN', '/dashboard?tab=binaan&subtab=kegiatan'],
  [homeroom, 'tab=sesi', undefined],
])('who is sent to an own desk: %#', (user, query, target) => {
  expect(ownDeskOf(user, new URLSearchParams(query))).toBe(target)
})

test("the sessions open with the officer's class, else the homeroom", () => {
  // No options are given, so the homeroom's id comes back as it is.
  expect([defaultClassOf(homeroom, ['xi-2'], []), defaultClassOf(homeroom, [], [])]).toEqual(['xi-2', 'x-1'])
})
