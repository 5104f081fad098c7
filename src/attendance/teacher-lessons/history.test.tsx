/*
 * Runs the lesson history and the teaching tab in the whole app, signed in as different accounts.
 * Where a test needs a certain lesson, it first creates it through the API and then visits the
 * page. Results are read from the table, the request log or the API, and the order matters: data
 * and login have to be in place before the visit.
 */
import { screen, waitFor } from '@testing-library/react'
import { openApp, requests, signIn, visit } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { sesiApi } from '@/attendance/lesson/api'
import type { NewSesi } from '@/attendance/lesson/rules'
import { formatTanggal } from '@/core/dates'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'

/**
 * Reads the table at the moment of the call, so waiting code has to call it again on each try
 * instead of keeping the result.
 */
const rows = () => Array.from(document.querySelectorAll('main tbody tr'), (row) => row.textContent)

test("a teacher narrows his month to a class, and writes the missing lesson's journal", async () => {
  await openApp('/attendance/riwayat-ajar', 'guru@sekolah.test')
  const [missing] = await screen.findAllByText('+ Isi Jurnal')
  expect(requests('get', '/attendance/sesi-absensi').every(({ query }) => query.tanggal)).toBe(true)
  // The class is taken from the row itself, so the test does not depend on which lesson lacks a
  // journal. A row containing `XI IPA 2` yields just that text, which then picks the option and
  // checks the rows.
  const kelas = /X+I* \w+ \d/.exec(missing!.closest('tr')!.textContent)![0]
  await choose('Kelas', new RegExp(`^${kelas}`))
  // `every` is true for an empty list, so the length check keeps a table that is still loading
  // from passing.
  await waitFor(() => expect(rows().length > 0 && rows().every((row) => row.includes(kelas))).toBe(true))
  await user.click(screen.getAllByText('+ Isi Jurnal')[0]!)
  await fillIn(/^Judul Materi/, 'Deret geometri')
  // It may have been a day of distance learning.
  await choose(/^Pelaksanaan/, 'Tatap Muka')
  await press('Simpan Jurnal')
  await gone('Simpan Jurnal')
  // The default lets a missing PUT show up as an empty path instead of a destructuring error. The
  // last path segment is the lesson's id, with which the saved journal is read back through the
  // API.
  const [{ path } = { path: '' }] = requests('put')
  const lesson = await sesiApi.getSesi(path.split('/').at(-1)!)
  expect([lesson.Kelas?.nama_kelas, lesson.ProgresMateri?.judul_materi]).toEqual([kelas, 'Deret geometri'])
  expect(rows().filter((row) => row.includes('Deret geometri'))).toHaveLength(1)
})

test('the teaching tab leads to the roll of the lesson that is on', async () => {
  await signIn('guru@sekolah.test')
  const filter = { tanggal: getTenantToday(), guru_id: 'guru-guru', include_scheduled: true }
  // A virtual entry is wanted here because the test itself turns it into a real session, using the
  // entry's schedule, class, subject and hours.
  const next = (await sesiApi.getSesiAbsensiList(filter)).find(({ is_virtual }) => is_virtual)!
  const { jadwal_kbm_id, kelas_id, mapel_id, waktu_mulai, waktu_selesai } = next as NewSesi
  const lesson = { jadwal_kbm_id, kelas_id, mapel_id, guru_id: filter.guru_id, jenis_kegiatan: 'KBM' }
  await sesiApi.createSesiAbsensi({ ...lesson, tanggal: filter.tanggal, waktu_mulai, waktu_selesai })
  visit('/dashboard?tab=kbm')
  await pressLabel('Buka presensi kelas ini')
  await screen.findByText('Sisanya Hadir')
  expect(await screen.findByText('Selesaikan Sesi')).toBeTruthy()
})

test('a lesson that office staff gave stands in their book, and in no other', async () => {
  await signIn('piket@sekolah.test')
  const filter = { tanggal: getTenantToday(), guru_id: 'guru-guru', include_scheduled: true }
  const next = (await sesiApi.getSesiAbsensiList(filter)).find(({ is_virtual }) => is_virtual)!
  const standIn = { status: 'SAKIT', guru_inval_id: 'guru-toolman' }
  await apiRequest('patch', `/attendance/sesi-absensi/${next.id}/absen-guru/guru-guru`, { data: standIn })
  await useAuthStore.getState().loginAction('toolman@sekolah.test', 'rahasia')
  const { jadwal_kbm_id, kelas_id, Kelas } = next as NewSesi & { Kelas: { nama_kelas: string } }
  await sesiApi.createSesiAbsensi({
    jadwal_kbm_id,
    kelas_id,
    tanggal: filter.tanggal,
    jenis_kegiatan: 'KBM',
  } as NewSesi)
  // Date and class must meet in the same row; the class alone could match a lesson of another day.
  const isListed = () =>
    rows().some((row) => row.includes(formatTanggal(filter.tanggal)) && row.includes(Kelas.nama_kelas))
  visit('/attendance/riwayat-ajar')
  await waitFor(() => expect(isListed()).toBe(true))
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/attendance/riwayat-ajar')
  // Waiting for an 'Edit' button proves that the other teacher's book has loaded. Without it, the
  // absence checked next would also hold for a table still empty.
  await screen.findAllByText('Edit')
  expect(isListed()).toBe(false)
})

test('a reminder leads leaders who teach to their own missing journals', async () => {
  await openApp('/attendance/riwayat-ajar?bulan=2026-12', 'kurikulum@sekolah.test')
  const [missing] = await screen.findAllByText('+ Isi Jurnal')
  // A search by text finds disabled buttons too, so being able to press it is checked separately.
  expect(missing!.closest('button')!.disabled).toBe(false)
})
