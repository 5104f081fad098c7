/*
 * Checks the rules of the gate's log and the printed register, by giving plain objects to the
 * exported functions and comparing what comes back. The tables hold one case per row, mostly with
 * just the fields that decide it. No server is called and nothing is mocked.
 */
import { expect, test } from 'vitest'

import { registerDocument } from './printRegister'
import {
  blankGuestForm,
  gateLogKindLabel,
  guestRowsOf,
  newVisitOf,
  satpamStatsOf,
  tapEntryOf,
  type GateAccessLog,
  type GuestVisit,
  type NewGuestForm,
} from './rules'

// Words count only when the stored type leaves the question open: "ORANG TUA Ani" makes a TAMU a
// parent, but a SISWA stays one even with "alumni" beside it.
test.each<[GuestVisit, string]>([
  [{ tipe_orang: 'TAMU', instansi_tamu: 'ORANG TUA Ani' }, 'ORANG TUA'],
  [{ tipe_orang: 'TAMU', keperluan_tamu: 'Legalisir' }, 'ALUMNI'],
  [{ tipe_orang: 'SISWA', instansi_tamu: 'alumni' }, 'SISWA'],
  [{}, 'TAMU'],
])('%j is labelled %s', (row, label) => expect(gateLogKindLabel(row)).toBe(label))

const person = { id: 'ani', name: 'Ani', kelas: 'X AKL 1' }

// The second object holds only what differs from the basic visit expected below. The last case has
// no person, so the typed name is sent and no guru_id.
test.each<[Partial<NewGuestForm>, GuestVisit]>([
  [{ mode: 'UMUM' }, {}],
  [{ mode: 'KHUSUS' }, { kategori_buku: 'KHUSUS', jabatan_tamu: 'Pengawas' }],
  [{ mode: 'ORANG_TUA', person }, { kelas_snapshot: 'X AKL 1' }],
  [
    { mode: 'MANUAL', person },
    { tipe_orang: 'SISWA', nama_tamu: 'Ani', siswa_id: 'ani', kelas_snapshot: 'X AKL 1' },
  ],
  [{ mode: 'MANUAL', personType: 'GURU' }, { tipe_orang: 'GURU' }],
])('what a visit sends: %j', (form, more) => {
  // An office is typed in every case but expected only for KHUSUS. The note of one space is
  // trimmed to nothing and must be left out.
  const typed = {
    ...blankGuestForm,
    nama_tamu: ' Darma ',
    keperluan_tamu: 'Rapat',
    jabatan_tamu: 'Pengawas',
    catatan: ' ',
  }
  expect(newVisitOf({ ...typed, mode: 'UMUM', personType: 'SISWA', person: null, ...form }, 'GERBANG')).toEqual({
    nama_tamu: 'Darma',
    keperluan_tamu: 'Rapat',
    arah: 'MASUK',
    tipe_orang: 'TAMU',
    kategori_buku: 'UMUM',
    titik_pencatat: 'GERBANG',
    ...more,
  })
})

test('an exit closes the latest earlier visit with its card, and no later one', () => {
  const record = (id: string, hour: string, arah: GateAccessLog['arah'], token_input = 'K-1'): GateAccessLog => ({
    id,
    arah,
    token_input,
    tipe_orang: 'TAMU',
    waktu_akses: `2026-12-22T${hour}:00:00+07:00`,
  })
  // The newest come first, as the result must keep this order. The exit at 10 finds 08 and 09 open
  // with card K-1 and closes 09; 11 is later, and K-2 has no visit to close. The student without
  // nama_tamu is no visitor.
  const log = [
    record('later', '11', 'MASUK'),
    record('exit', '10', 'KELUAR'),
    record('stray', '10', 'KELUAR', 'K-2'),
    record('closed', '09', 'MASUK'),
    record('forgotten', '08', 'MASUK'),
    { id: 'card', tipe_orang: 'SISWA' } as const,
    { id: 'online', tipe_orang: 'TAMU', arah: null } as const,
  ]
  expect(guestRowsOf(log).map(({ id, status }) => `${id} ${status}`)).toEqual([
    'later BERKUNJUNG',
    'stray SELESAI',
    'closed SELESAI',
    'forgotten BERKUNJUNG',
    'online DITUNGGU',
  ])
})

// Without any person in the answer, the name is made from the last four characters of the code. In
// the second case lateness wins over the direction PULANG.
test.each([
  [{}, { nama: 'Siswa (6789)', kelas: 'Siswa', nisn: '123456789', status: 'PULANG' }],
  [
    { guru_info: { nama: 'Budi' }, is_terlambat: true },
    { nama: 'Budi', kelas: 'Guru / Pegawai', status: 'TERLAMBAT' },
  ],
])('the post shows %j', (data, entry) => {
  expect(tapEntryOf({ data }, 'GERBANG_PULANG', { code: '123456789', jam: '', gate: '' })).toMatchObject(entry)
})

test('a count of 0 is not replaced', () => {
  // With || in place of ?? the 0 would give way to 12.
  expect(satpamStatsOf({ hadir_hari_ini: 0, total_masuk: 12 }).totalMasuk).toBe(0)
})

test('the register prints what was typed as text, of those who came', () => {
  const rows = [
    { id: '1', nama_tamu: '<img src=x onerror=alert(1)>', arah: 'MASUK', titik_pencatat: 'TATA_USAHA' } as const,
    { id: '2', nama_tamu: 'Masih ditunggu', arah: null },
  ]
  const html = registerDocument({ book: 'KHUSUS', startDate: '2026-12-01', endDate: '2026-12-22', rows })
  const sheet = new DOMParser().parseFromString(html, 'text/html')
  const cells = Array.from(sheet.querySelectorAll('td'), (cell) => cell.textContent)
  // Ten cells are one row of ten columns, which proves that the awaited guest was left out. Cell 2
  // is the name: its textContent equals the typed markup only if that was escaped.
  expect([cells[2], cells[9], cells.length]).toEqual([rows[0]!.nama_tamu, 'MASUK (TU)', 10])
})
