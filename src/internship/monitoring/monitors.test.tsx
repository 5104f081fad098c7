/*
 * Checks the monitoring rules twice over: directly, on hand-made rows, and through the running app
 * with its recorded requests. The first two tests cover reminders and the grouping by teacher and
 * major. The other two sign in, work the grades page as a user would, and look at what is sent or
 * shown.
 */
import { fireEvent, screen } from '@testing-library/react'
import { openApp, openNewSchool, requests, visit } from '@tests/app'
import { press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { toGradeRow } from '@/internship/grading/rules'
import type { RekapPkl } from '@/internship/placements/rules'

import { allSupervisorsReminder, plottingGroups, teacherGroups, teacherReminder } from './rules'

const sender = { name: 'Rina', origin: 'https://sekolah.test', major: '' }
/**
 * Builds a row the way the app does, through `toGradeRow`, so whatever a test leaves out gets the
 * defaults of that function.
 */
const intern = (nama_siswa: string, more: RekapPkl = {}) => toGradeRow({ Siswa: { nama_siswa }, ...more })

test('a reminder lists those who are owed a grade, and nobody is reminded of an exempt student', () => {
  // The padding is deliberate: the group is looked up below by the trimmed name.
  const pembimbing_nama = ' Pak Adi '
  const groups = teacherGroups(
    [intern('Eka', { pembimbing_nama }), intern('Budi', { pembimbing_nama, siswa_status: 'KELUAR' }), intern('Citra')],
    'dudi',
  )
  const { lines } = teacherReminder(
    groups.find(({ nama }) => nama === 'Pak Adi')!,
    'dudi',
    sender,
  )
  // Keeps just the count, the numbered students and the signature, so other wording can change
  // without breaking the test. Two students share this supervisor, but the one who left is exempt,
  // hence "1 dari 1".
  expect(lines.filter((line) => /^(Saat|  \d|—)/.test(line))).toEqual([
    'Saat ini tercatat masih ada *1 dari 1 siswa* bimbingan Anda yang belum tuntas dinilai.',
    '  1. *Eka* (- • -) — _Kurang: Nama Pimpinan DUDI, Nama Instruktur, 8 Komponen Nilai DUDI_',
    '— _Ketua Program Keahlian Kejuruan (Rina)_',
  ])
  // The only group here has no supervisor, so there is nobody to write to and no reminder results.
  expect(allSupervisorsReminder(teacherGroups([intern('Citra')], 'dudi'), sender)).toBeUndefined()
})

test('a major is not 100% plotted while one student is left, and is found by its code', () => {
  // Only index 0 is falsy and gets the placeholder name, so 199 of 200 are assigned. That is
  // 99.5%, which has to come out as 99 and not be rounded up to 100. The lower-case code must
  // still find the major "TKJ".
  const rows = Array.from({ length: 200 }, (_, n) =>
    toGradeRow({
      Siswa: { Jurusan: { kode: 'tkj' } },
      nilai_json: { penguji_nama: n ? 'Bu Sari' : ' belum DIPLOTING ' },
    }),
  )
  // Two entries share one id to pin down that the first is used.
  const directory = [
    { jurusan_id: 'j', kaprog_nama: 'Pak Adi', kaprog_phone: '0812-3' },
    { jurusan_id: 'j', kaprog_nama: 'Lain' },
  ]
  expect(plottingGroups(rows, directory, [{ id: 'j', nama: 'Jaringan', kode: 'TKJ' }])).toMatchObject([
    { jurusanId: 'j', belumDiplot: 1, persentase: 99, kaprogNama: 'Pak Adi', kaprogPhone: '08123' },
  ])
})

test('a correction sends only what was corrected with its result, and no score above 100', async () => {
  await openApp('/hubin/nilai-pkl?tab=progres_pkl', 'kaprog@sekolah.test')
  await press('Koreksi Nilai')
  // Changes the first cell found by its title, so both calls hit the same student and the count on
  // the button stays at 1.
  const correct = async (value: string) =>
    fireEvent.change((await screen.findAllByTitle(/^Kejujuran: /))[0]!, { target: { value } })
  // Has to be refused before any request goes out; the single entry expected in `sent` proves that
  // it was.
  await correct('150')
  await press('Simpan Koreksi (1)')
  await screen.findByText(/harus di antara 0 dan 100/)
  await correct('55')
  await press('Simpan Koreksi (1)')
  await screen.findByText('Berhasil menyimpan koreksi nilai PKL untuk 1 siswa!')
  // Compares the keys alone, in order: the student, the one corrected score, the two results and
  // the period. Any other score among them would overwrite what someone else may have saved since.
  const sent = requests('post', '/hubin/penempatan/nilai-batch').map(({ body }) =>
    Object.keys((body as { scores: object[] }).scores[0]!),
  )
  expect(sent).toEqual([
    ['siswa_pkl_id', 'soft_kejujuran', 'nilai_akhir_pkl', 'predikat_pkl', 'tahun_pelajaran_id', 'semester_id'],
  ])

  await user.click(screen.getAllByText(/^Colek WA/)[0]!)
  await screen.findByDisplayValue(/\*Nilai Sidang & Capaian PKL\* peserta didik Jurusan \*Pengembangan/)
})

test('whoever leads the office and a major works for the whole school', async () => {
  const records = openNewSchool().store.of('cakrawala')
  // Hands an existing seat in the office to the head of programme before signing in, so that the
  // session starts with both roles.
  const post = records.find('academic/struktur-anggota', { struktur_id: 'hubin' })[0]!
  records.put('academic/struktur-anggota', { ...post, user_id: 'kaprog', guru_id: 'guru-kaprog' })
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit('/hubin/nilai-pkl?tab=progres_pkl')
  await press('Lainnya')
  await press('Cetak Rekap')
  await screen.findByText('Tahun Pelajaran 2026/2027', { selector: '.print-sheet p' })
  await user.keyboard('{Escape}')
  await press('Deskripsi TP')
  const majors = await screen.findByLabelText<HTMLSelectElement>('Jurusan', { selector: 'select' })
  // More than two options show that the choice of majors is not narrowed to the one this user
  // heads.
  expect(majors.options.length).toBeGreaterThan(2)
})
