/*
 * Checks placing, sending back and mass registration through the screens, and the count of
 * undecided students through its query. Most tests sign in with an account and then act as a user
 * would. Where a test needs students of its own, answerOnce replaces a single answer.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, signIn, visit } from '@tests/app'
import { answer, choose, press, pressLabel, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import type { Semester } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { createSiswa, getSiswaHistory, siswaApi } from '@/students/api'

import { undecidedQuery } from './queries'

// Two are placed together so that sending one back can prove that the other is left alone: one
// returns to CALON without a class, the other keeps AKTIF and x-dkv-2.
test('candidates are placed with status, class and registration, and one of two is sent back', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T03:00:00Z') }) // later they wait for the next year
  await openApp('/academic/ppdb-mapping', 'tu@sekolah.test')
  const { id, nama_siswa } = await siswaApi.detail('calon-1402')
  const stays = await siswaApi.detail('calon-1401')
  await pressLabel(`Pilih ${stays.nama_siswa}`)
  await press(nama_siswa)
  await press('Petakan 2 Siswa')
  await choose('Pilih Kelas Tujuan', 'X DKV 2')
  await press('Proses Pemetaan')
  await screen.findByText(/^2 siswa berhasil dipetakan/)
  const placed = { status: 'AKTIF', kelas_id: 'x-dkv-2' }
  expect([await siswaApi.detail(id), await siswaApi.detail(stays.id)]).toMatchObject([placed, placed])
  expect(await getSiswaHistory(id)).toHaveLength(1)

  // The selector asks for the button, as the class name may stand elsewhere on the screen too.
  await user.click(screen.getByText('X DKV 2', { selector: 'button' }))
  await pressLabel(`Kembalikan ${nama_siswa}`)
  await answer('Ya, Kembalikan')
  await screen.findByText('1 siswa')
  expect(await siswaApi.detail(id)).toMatchObject({ status: 'CALON', kelas_id: null })
  expect(await siswaApi.detail(stays.id)).toMatchObject(placed)
})

test('a class offers its newcomers to send back, and nobody who was promoted or kept', async () => {
  await openApp('/academic/ppdb-mapping', 'tu@sekolah.test')
  await screen.findByText(/^Calon Siswa \(/)
  // Each status serves as id and name as well, so the label 'Kembalikan AKTIF' tells which one was
  // offered.
  const data = ['AKTIF', 'NAIK', 'TINGGAL'].map((status) => ({ id: status, nama_siswa: status, status }))
  data.push({ id: 'siswa-0649', nama_siswa: 'Sudah kelas XI', status: 'AKTIF' }) // the year has begun
  // Replaces one answer only, so it is set after the first list has come and before the press that
  // opens the class. Of the four students one is left: NAIK and TINGGAL drop out by status,
  // siswa-0649 by an earlier registration.
  answerOnce('get', '/academic/siswa', { body: { success: true, data } })
  await press('X DKV 2')
  await screen.findByLabelText('Kembalikan AKTIF')
  expect(screen.getAllByLabelText(/^Kembalikan /)).toHaveLength(1)
})

test('whoever was placed for the next year already is not among those who wait for a promotion', async () => {
  await signIn('kurikulum@sekolah.test')
  const inGrade = (id: string, tingkat: number) => ({ id, status: 'AKTIF', kelas_id: 'k', Kelas: { id: 'k', tingkat } })
  // With 10 as the first grade, siswa-0001 counts because of an earlier registration. The newcomer
  // is in grade 10 without one and is left out. The third has none either, but is in grade 11 and
  // therefore counts, which makes 2.
  const data = [inGrade('siswa-0001', 10), inGrade('newcomer', 10), inGrade('came in January', 11)]
  answerOnce('get', '/academic/siswa', { body: { success: true, data } })
  const year = { id: 'tp-2026', tahun: '2026/2027' }
  const closing = { id: 'genap', nama_semester: 'Genap', tahun_pelajaran_id: year.id, TahunPelajaran: year } as Semester
  expect(await cache.fetchQuery(undecidedQuery(closing, 10))).toBe(2)
})

test('the mass registration registers only those who are missing in the chosen class', async () => {
  await signIn('tu@sekolah.test')
  await createSiswa({ nama_siswa: 'Aa Baru', kelas_id: 'x-akl-1' })
  await createSiswa({ nama_siswa: 'Ab Baru', kelas_id: 'x-akl-2' })
  visit('/academic/registrasi-siswa')
  await screen.findAllByText('BELUM TERDAFTAR')
  await choose('Kelas', /^X AKL 1/)
  // The new student raises the total of the class but not its registrations.
  await screen.findByText('34 / 35 Siswa terdaftar')
  await press('Mulai Aktivasi Massal')
  await screen.findByText(/^Berhasil mendaftarkan 1 siswa baru/)
  expect(screen.queryByText('BELUM TERDAFTAR')).toBeNull()
  // The other class still has its missing student, which shows that the write kept to the chosen
  // one.
  await choose('Kelas', /^X AKL 2/)
  await screen.findByText('BELUM TERDAFTAR')
})
