// The second school is a junior one without records: what its first day shows, across the domains.
import { screen } from '@testing-library/react'
import { openApp, signIn, visit } from '@tests/app'
import { choose, press, pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

import { tahunPelajaranApi } from '@/academic/periods/api'
import { dataChanged } from '@/core/cache'

const ADMIN = 'admin@sekolah2.test'
/**
 * Leaves the subtab out when no section is given: `desk('admin')` is `/dashboard?tab=admin`, while
 * `desk('satpam', 'traffic')` is `/dashboard?tab=satpam&subtab=traffic`.
 */
const desk = (tab: string, section = '') => `/dashboard?tab=${tab}${section && `&subtab=${section}`}`

// Each row holds an address, a tab to press there or an empty text for none, the words that must
// appear, and words that would be untrue of a school without records. The untrue ones are praise
// for work nobody has done, senior grades such as `Kelas X (10)`, or messages of loading and
// failure.
test.each<[address: string, tab: string, shown: RegExp, untrue: RegExp]>([
  ['/attendance/monitoring', '', /^Radar Guru/, /Health:/],
  ['/dashboard', '', /^0 dari 6 langkah/, /Struktur Jurusan/],
  ['/settings', '', /^Profil Sekolah & Kop Surat/, /Akun Demo/],
  ['/attendance/ops', '', /^Belum ada siswa$/, /Semua Telah Hadir/],
  [desk('satpam', 'traffic'), '', /^Tidak ada siswa yang ditunggu/, /Semua siswa sudah/],
  [desk('admin'), '', /^0 dari 0 kelas/, /Semua punya kelas/],
  [desk('kepegawaian', 'kepegawaian'), 'Dapodik', /^Belum ada guru\./, /Luar biasa/],
  [desk('kepegawaian', 'dkn'), '', /^Buka Tahun Pelajaran/, /gagal dimuat/],
  [desk('kurikulum', 'cbt'), '', /^Belum ada penugasan guru/, /Luar biasa|Kelas 10/],
  [desk('kurikulum', 'perangkat'), '', /^Buka Tahun Pelajaran/, /^Memuat perangkat/],
  [desk('kurikulum', 'log_wa'), 'Siaran KBM', /^Kelas VII \(7\)/, /Kelas X \(10\)/],
  [desk('kurikulum', 'rapor'), '', /^Tidak Ditemukan Jadwal KBM$/, /\[ • \]/],
  [desk('dhuha'), '', /^Belum dijadwalkan/, /- – -/],
  [desk('hubin'), '', /Off-Season|^Fase: /, /tidak tersedia untuk akun/],
  [desk('sarpras'), '', /^Belum ada aset/, /berfungsi optimal|telah kembali/],
  [desk('toolman'), '', /^Belum ada aset/, /kondisi prima|Berfungsi Baik/],
  ['/cooperative/accounting', 'Buku Besar', /^Buka Bagan Akun/, /gagal dimuat/],
  ['/settings/whatsapp', 'Uji Coba', /^Gateway Aktif/, /Belum Disimpan/],
])('%s %s says what is, and praises nothing', async (address, tab, shown, untrue) => {
  await openApp(address, ADMIN)
  if (tab) await press(tab)
  // Waits for the true words first. Looked for at once, the untrue ones would be missing simply
  // because nothing had been drawn yet, and the next check would prove nothing.
  await screen.findAllByText(shown)
  expect(screen.queryAllByText(untrue)).toEqual([])
})

test('a screen that needs a period leads to the year, and then to its semester', async () => {
  await signIn(ADMIN)
  visit('/rapor/nilai')
  expect((await screen.findByText('Buka Tahun Pelajaran')).getAttribute('href')).toBe('/academic/tahun-pelajaran')
  // The page stays open while the year is added, so the second link shows that the same screen
  // moves on by itself: without a year it points to the year, with one it points to the semester.
  await tahunPelajaranApi.create({ tahun: '2026/2027', is_active: true })
  await dataChanged('tahun-pelajaran')
  expect((await screen.findByText('Buka Semester')).getAttribute('href')).toBe('/academic/semester')
})

test("report cards are issued in the school's own town", async () => {
  await signIn(ADMIN)
  await tahunPelajaranApi.create({ tahun: '2026/2027', is_active: true })
  visit('/rapor/pengaturan')
  // The town has to be on the page before the form is opened; the last check then looks for it as
  // the value of a field, not as plain text.
  await screen.findByText('Jayapura')
  await press('Atur Slot')
  expect(await screen.findByDisplayValue('Jayapura')).toBeTruthy()
})

test('a picker without records says where they are added', async () => {
  await openApp(desk('kepegawaian', 'dkn'), ADMIN)
  await pressLabel('Kelas')
  expect(await screen.findByText('Belum ada kelas. Tambahkan di menu Kelas.')).toBeTruthy()
})

test('a bank of questions is made for one of the junior grades', async () => {
  await openApp('/cbt/bank-soal', ADMIN)
  await press('Buat Bank Soal')
  await choose(/^Tingkat/, /VIII/)
  // `VIII` does not contain `XII`, so the grade just chosen cannot trip this check; only a senior
  // grade would.
  expect(screen.queryByText(/XII/)).toBeNull()
})

test('passwords are set for one of the junior grades', async () => {
  await openApp('/academic/siswa', ADMIN)
  await press('Lainnya')
  await press(/Password/)
  await choose('Untuk Siapa', 'Satu tingkat')
  await choose('Tingkat', 'Tingkat VII (Kelas 7)')
  expect(screen.queryByText(/Kelas 10/)).toBeNull()
})
