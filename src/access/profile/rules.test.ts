/*
 * Pins down the profile's pure rules: what is shown for recorded and missing data, how input is
 * checked, and how figures are worked out. The functions are called directly with small hand-made
 * records, so no component is rendered and no request is sent. Many expectations are exact
 * Indonesian texts, so rewording a message means changing it here too.
 */
import { expect, test } from 'vitest'

import { Failure } from '@/core/request'

import { profileBiodataView } from './biodata'
import { cardFileName } from './card'
import { passwordProblem } from './ChangePasswordModal'
import { dateFieldValue } from './dates'
import { isEmail } from './email'
import { jabatanOf } from './jabatan'
import { alertFigures, gradeFigures, loadFigures, monthFigures, ownLoad } from './performance'
import { photoProblem, uploadFailure } from './staffPhoto'

test('a profile names what is recorded, and leaves no gap where nothing is', () => {
  const kelas = { nama_kelas: 'XI PPLG 1', tingkat: 11, jurusan: { nama_jurusan: 'PPLG' } }
  const address = { alamat_jalan: 'Jl. Mawar 1', rt: '02', desa_kelurahan: 'Sukamaju', kabupaten_kota: 'Bandung' }
  // The address has `rt` but no `rw`, and weight, NISN and contact are absent: missing address
  // parts are skipped, while missing facts become a dash.
  const siswa = { nis: '2612', jenis_kelamin: 'P', tanggal_lahir: '2010-04-05', tinggi_badan: 151, kelas, ...address }
  expect(profileBiodataView({ siswa, user: null })).toEqual({
    number: { label: 'NIS', text: '2612' },
    facts: {
      NISN: '-',
      NIK: '-',
      'Jenis Kelamin': 'Perempuan',
      'Tanggal Lahir': '05 Apr 2010',
      Kontak: '-',
      Alamat: 'Jl. Mawar 1, RT 02, Desa/Kel. Sukamaju, Bandung',
      Kelas: 'XI PPLG 1',
      Tingkat: 'Kelas 11',
      Jurusan: 'PPLG',
      'Tinggi Badan': '151 cm',
      'Berat Badan': '-',
    },
  })
  // A student whose class is null must give three dashes rather than throw on the nested major.
  const leaver = profileBiodataView({ siswa: { kelas: null }, user: null }).facts
  expect([leaver.Kelas, leaver.Tingkat, leaver.Jurusan]).toEqual(['-', '-', '-'])
  const guru = profileBiodataView({
    guru: { nik_ktp: '3273', no_kk: '3274', nuptk: '99', status_pegawai: 'PNS', no_telepon: '081', agama: 'ISLAM' },
    user: null,
  }).facts
  expect(guru).toMatchObject({
    NIK: '3273',
    'No. KK': '3274',
    NUPTK: '99',
    'Status Kepegawaian': 'PNS',
    Kontak: '081',
    Agama: 'Islam',
  })
  expect(profileBiodataView({ user: { role: { name: 'ADMIN' } } }).number).toEqual({
    label: 'Role Akun',
    text: 'Administrator',
  })
})

// Each refused address breaks one thing: a leading space, no dot in the domain, two at signs, a
// dot at the end, or nothing between the at sign and the dot.
test.each([
  ['guru@sekolah.test', true],
  [' guru@sekolah.test', false],
  ['guru@sekolah', false],
  ['guru@@sekolah.test', false],
  ['guru@sekolah.', false],
  ['guru@sekolah.test.', false],
  ['guru@.test', false],
])('"%s" as an e-mail address: %s', (text, expected) => {
  expect(isEmail(text)).toBe(expected)
})

// The rows fix the order of the checks. The first also has a repeat that differs, yet the empty
// current password is reported; the second is also too short, yet the mismatch wins. Seven
// characters fail and eight pass.
test.each([
  ['', '12345', '1', 'Mohon isi password saat ini dan password baru.'],
  ['lama', '12345', '1234', 'Konfirmasi password tidak cocok.'],
  ['lama', '1234567', '1234567', 'Password baru minimal 8 karakter.'],
  ['lama', '12345678', '12345678', undefined],
])('from "%s" to "%s", repeated as "%s"', (current_password, new_password, repeated, problem) => {
  // A problem is a tuple whose second element is the text; no problem gives undefined.
  expect(passwordProblem({ current_password, new_password, repeated })?.[1]).toBe(problem)
})

test('a card is saved under its owner’s name', () => {
  // The two spaces in the name collapse into a single underscore.
  expect(cardFileName('Siswa  Contoh', 'front')).toBe('Kartu_Identitas_Siswa_Contoh_Depan')
})

// The limit is inclusive: 5 × 1024 × 1024 = 5,242,880 bytes pass and one byte more fails. GIF
// passes because any image type is taken, although the message names three.
test.each([
  [undefined, 'image/png', 1, 'ID guru tidak ditemukan. Coba refresh halaman.'],
  ['1', 'application/pdf', 1, 'File harus berupa gambar (JPG, PNG, WebP).'],
  ['1', 'image/gif', 5_242_880, undefined],
  ['1', 'image/gif', 5_242_881, 'Ukuran file maksimum adalah 5 MB.'],
])('teacher %s sends a photo of type %s with %d bytes', (id, type, size, problem) => {
  expect(photoProblem(id, { type, size })).toBe(problem)
})

// The first row is recognised by its status and the second by a word in its message. The third
// keeps the server's own text. The last is no `Failure`, so its message is dropped for a general
// one.
test.each([
  [new Failure('Ditolak', { isRefusal: true, status: 413 }), 'File terlalu besar. Maks 5 MB.'],
  [new Failure('storage unreachable'), 'Layanan penyimpanan belum aktif. Hubungi Admin.'],
  [new Failure('Tidak boleh', { isRefusal: true, status: 403 }), 'Gagal: Tidak boleh'],
  [new TypeError('fetch failed'), 'Gagal: Koneksi terputus.'],
])('a failed upload (%s) says: %s', (error, text) => {
  expect(uploadFailure(error)[0]).toBe(text)
})

// Unit a belongs to someone else and unit d's assignment is inactive, so both drop out. Unit b
// names the teacher twice, once nested under `User` and once by `guru_id`, and must come back
// once. Its class is the assignment's "X AKL", not the unit's own "X".
test('a teacher holds each post once, with the class it is about', () => {
  const unit = { kode: 'WALIKELAS', nama: 'Wali Kelas' }
  const units = [
    { ...unit, id: 'a', organizationalAssigns: [{ id: '1', guru_id: 'x' }] },
    {
      ...unit,
      id: 'b',
      kelas_name: 'X',
      organizationalAssigns: [
        { id: '2', User: { Guru: { id: 'budi', nama_guru: 'Budi' } }, Kelas: { nama_kelas: 'X AKL' } },
        { id: '3', guru_id: 'budi' },
      ],
    },
    { ...unit, id: 'd', organizationalAssigns: [{ id: '4', guru_id: 'budi', is_active: false }] },
  ]
  expect(jabatanOf(units, 'budi')).toEqual([{ ...unit, id: 'b', kelas: 'X AKL' }])
})

test('figures come from the school, or stay unknown', () => {
  // Late days count as present: 17 + 1 = 18 of 20 recorded days gives 90 percent. Leave and
  // sickness add up to 2.
  const month = { HADIR: 17, TERLAMBAT: 1, IZIN: 1, SAKIT: 1, JAM_MASUK: '06:41' }
  expect(monthFigures(month)).toEqual({
    kehadiranPersen: 90,
    totalHadir: 18,
    totalIzin: 2,
    totalTerlambatMenit: undefined,
    totalTerlambat: 1,
    avgTapTime: '06.41 WIB',
  })
  // With no day recorded the percentage would divide by zero, so it stays unknown instead of
  // reading 0.
  const firstDay = monthFigures({ HADIR: 0, TERLAMBAT: 0, IZIN: 0, SAKIT: 0, JAM_MASUK: null })
  expect([firstDay.kehadiranPersen, firstDay.avgTapTime]).toEqual([undefined, undefined])
  expect([monthFigures(undefined), alertFigures(undefined), gradeFigures(undefined)]).toEqual([{}, {}, {}])
  // Absences enlarge the total only: 18 of 25 days is 72 percent.
  expect(monthFigures({ ...month, ALPA: 5 }).kehadiranPersen).toBe(72)
  // One finished sheet of two gives a text; when the only sheet is finished the text is empty.
  const sheets = (['completed', 'partial'] as const).map((status) => ({ status }))
  expect([gradeFigures(sheets), gradeFigures(sheets.slice(0, 1))].map((one) => one.gradeDeadlineText)).toEqual([
    '1 dari 2 Tuntas',
    '',
  ])

  // Two teachers share a name once case and outer spaces are ignored, which shows when the id
  // decides and when the name does.
  const namesake = { nama_guru: 'Budi Santoso', current_jp: 2 }
  const loads = [
    { id: '9', nama_guru: ' BUDI Santoso ', current_jp: 10, total_calculated_jp: 24 },
    { ...namesake, id: '7' },
  ]
  // Id 7 matches exactly, so its load of 2 is taken although the namesake stands first in the
  // list.
  expect(loadFigures(ownLoad(loads, '7', 'Budi Santoso')).currentJp).toBe(2)
  // No load has id 1, so the name decides and the first namesake is found; its calculated total of
  // 24 goes before the current 10.
  expect(loadFigures(ownLoad(loads, '1', 'Budi Santoso')).currentJp).toBe(24)
  expect(loadFigures(ownLoad(loads, '1', 'Ani')).currentJp).toBeUndefined()
  expect(loadFigures({ id: '1', nama_guru: 'Ani' }).currentJp).toBeUndefined()
})

// A timestamp keeps the date it was written with: 17:00 UTC on 12 March is already 13 March at
// UTC+7, yet the field says 12. Text that is no date comes back unchanged.
test.each([
  ['1985-03-12T17:00:00.000Z', '1985-03-12'],
  ['1985-03-12', '1985-03-12'],
  ['12 March 1985', '1985-03-12'],
  ['tidak tahu', 'tidak tahu'],
  ['', ''],
])('"%s" in a date field', (recorded, value) => {
  expect(dateFieldValue(recorded)).toBe(value)
})
