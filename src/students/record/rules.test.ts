/*
 * Tables of cases for the pure rules between a stored record, the form and the request body.
 * `recordedValues` and `formValuesOf` lead into the form, `buildStudentPayload` leads out, and
 * `withoutGuesses` then removes defaults that nobody confirmed.
 */
import { expect, test } from 'vitest'

import {
  buildStudentPayload,
  exitBundleName,
  formValuesOf,
  newestFirst,
  recordedValues,
  withoutGuesses,
  type StudentSource,
} from './rules'

// Codes match despite case, blanks and hyphens, while unknown ones such as "Pelukis" are kept. A
// hamlet that merely repeats the address reads as empty. Dates keep their written day without a
// time zone shift, and unreadable ones stay as they are.
test.each<[StudentSource, object]>([
  [{ agama: ' ISLAM ' }, { agama: 'Islam' }],
  [{}, { agama: '', provinsi: '', jenis_kelamin: 'L', status: 'AKTIF' }],
  [
    { pekerjaan_ayah: 'karyawan-swasta', pekerjaan_ibu: 'Pelukis' },
    { pekerjaan_ayah: 'Karyawan Swasta', pekerjaan_ibu: 'Pelukis' },
  ],
  [{ alamat: 'Cibiru', dusun: 'Cibiru' }, { dusun: '' }],
  [
    { nama_wali: ' ', nik_wali: '32', hubungan_wali: 'PAMAN' },
    { nama_wali: '', nik_wali: '', hubungan_wali: '' },
  ],
  [
    { tanggal_lahir: '2009-12-05T17:00:00Z', tanggal_masuk: 'dulu' },
    { tanggal_lahir: '2009-12-05', tanggal_masuk: 'dulu' },
  ],
])('a record with %j reads as %j', (source, values) => expect(recordedValues(source)).toMatchObject(values))

const left = { tanggal_keluar: '2026-06-20', alasan_keluar: 'Lulus' }

// The default status is AKTIF, so exit details alone become null. A height of 0 is kept, an empty
// weight becomes null; a blank NIS is undefined, a blank card number null.
test.each([
  [left, { tanggal_keluar: null, alasan_keluar: null }],
  [{ nama_siswa: 'Nur’aini ' }, { nama_siswa: "Nur'aini" }],
  [{ ...left, status: 'LULUS' }, left],
  [
    { nama_wali: ' ', nik_wali: '32' },
    { nama_wali: null, nik_wali: null },
  ],
  [
    { nama_wali: ' Ujang ', tinggi_badan: 0 },
    { nama_wali: 'Ujang', tinggi_badan: 0, berat_badan: null },
  ],
  [
    { nis: ' ', no_rfid: ' ' },
    { nis: undefined, no_rfid: null, email: undefined, tanggal_lahir: null },
  ],
])('staff who typed %j send %j', (typed, body) => {
  expect(buildStudentPayload({ ...formValuesOf({}), ...typed }, true)).toMatchObject(body)
})

// `shows` names the visible sections. The default religion is sent when its section stands alone
// or something in it was typed, such as the hobby.
test.each([
  ['its own section', ['personal'], {}, 'Islam'],
  ['another section', ['contact'], { no_hp: '0812' }, undefined],
  ['the whole form, where something beside it was typed', ['personal', 'contact'], { hobi: 'Catur' }, 'Islam'],
  ['the whole form, for another page', ['personal', 'contact'], { no_hp: '0812' }, undefined],
])('a religion that nobody has recorded is saved, or not, from %s', (_, shows, typed, agama) => {
  const values = { ...formValuesOf({}), ...typed }
  expect(withoutGuesses(buildStudentPayload(values, true), values, {}, { shows }).agama).toBe(agama)
})

test('a student sends nothing that the school decides', () => {
  const values = formValuesOf({})
  const sent = buildStudentPayload(values, false)
  // Of 58 values, the nine listed are withheld, leaving 49.
  expect(Object.keys(values)).toHaveLength(58)
  expect(
    Object.keys(values)
      .filter((name) => !(name in sent))
      .sort(),
  ).toEqual('alasan_keluar email kelas_id nama_siswa nis no_rfid status tanggal_keluar tanggal_masuk'.split(' '))
})

test('the history begins with the latest semester, and ends with those of no known year', () => {
  const entries = [[], ['2023/2024', 'Genap'], ['2024/2025', 'Ganjil'], ['2024/2025', 'Genap']].map(
    ([tahun, nama_semester], i) => ({
      id: String(i),
      status: 'AKTIF',
      tahunPelajaran: { tahun },
      semester: { nama_semester },
    }),
  )
  // Within 2024/2025, Genap follows Ganjil and so comes first here; the entry without a year ends
  // the list.
  expect(newestFirst(entries).map(({ id }) => id)).toEqual(['3', '2', '1', '0'])
})

// A run of blanks becomes one underscore; the leading blank accounts for the double one.
test('blanks in an archive’s name become underscores', () =>
  expect(exitBundleName(' Adi  Putra')).toBe('Exit_Bundle__Adi_Putra.zip'))
