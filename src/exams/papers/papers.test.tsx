/*
 * Checks the login card's schedule and the supervision matrix, first as plain functions and then
 * through the dialogs of the running app. The tests of the functions build their rows with one
 * shared helper and compare the computed result. The tests of the dialogs sign in, click their way
 * to the paper and make one step fail on the way. Such a failure has to be set up before the click
 * that runs into it.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp } from '@tests/app'
import { catchDownloads, withCapturedSheets, withoutPictures } from '@tests/files'
import { expect, test } from 'vitest'

import type { JadwalUjian, RoomMapping } from '@/exams/rules'

import { buildCardSchedule } from './cards'
import { buildPengawasMatrix, shortNamesAmong } from './proctorMatrix'

/**
 * Only some of the fields are filled, hence the cast. The id doubles as the subject's name, so the
 * expected lists can be read against the rows, and the room code R.01 stands in nama_sesi alone.
 */
const session = (id: string, tanggal_mulai: string, setting_keamanan: object = {}) =>
  ({
    id,
    nama_sesi: 'PSAS (X TKJ 1 - R.01)',
    display_mapel: id,
    tanggal_mulai,
    target_kelas_ids: ['x'],
    setting_keamanan,
  }) as JadwalUjian

test('a card lists its own class’s sessions, no remedial, and invents no date', () => {
  // The rows are out of order, so the sorting is tested too: 00:30 UTC is 07:30 at +07:00 and
  // comes before 10:00.
  const sessions = [
    session('Tanpa hari', ''),
    session('Siang', '2026-12-01T10:00:00+07:00'),
    session('Pagi', '2026-12-01T00:30:00Z'),
    session('Ulang', '2026-12-05T01:00:00Z', { is_remedial: true }),
    { ...session('Kelas lain', '2026-12-01T02:00:00Z'), target_kelas_ids: ['y'] },
  ]
  const room = { kelas_id: 'x', tingkat: 10 } as RoomMapping
  expect(buildCardSchedule(room, { sessions, banks: [], subjectNames: {}, days: [], matrix: {} })).toMatchObject([
    { tanggal: '01-12-2026', hariLabel: 'Selasa', mapelList: ['Pagi', 'Siang'] },
    { tanggal: '', hariLabel: 'Hari Ujian', mapelList: ['Tanpa hari'] },
  ])
})

test('the matrix names a day’s first supervisor and proctor, who takes over, and none who was taken off', () => {
  const staffed = (name: string, proctor = 'Dedi') => {
    return { pengawas_1_id: name, pengawas_1_nama: name, proktor_id: proctor, proktor_nama: proctor }
  }
  // "a" has nobody and is passed over, so Ani comes first. "e" keeps Budi and therefore adds no
  // supervisor, only Euis as the next proctor.
  const sessions = [
    session('a', '2026-12-01T01:00:00Z'),
    session('b', '2026-12-01T03:00:00Z', staffed('Ani')),
    session('c', '2026-12-01T05:00:00Z', staffed('Budi')),
    session('e', '2026-12-01T07:00:00Z', staffed('Budi', 'Euis')),
    session('d', '2026-12-02T01:00:00Z', staffed('Cici')),
  ]
  // The draft empties the posts of "d", so Cici's saved name must not show on the second day.
  const drafts = { d: { ruang_ujian: '', pengawas_1_id: '', proktor_id: '' } }
  const [group, ...others] = buildPengawasMatrix(sessions, drafts, new Map(), [10, 11])
  expect(group!.days.map((day) => day.roomAssignments['R.01']?.pengawasNama)).toEqual(['Ani', undefined])
  expect(group!.days[0]!.roomAssignments['R.01']?.later).toMatchObject([{ start: '12:00', pengawasNama: 'Budi' }])
  expect(group!.days[0]!.roomAssignments['R.01']?.proctors).toMatchObject([
    { proktorNama: 'Dedi' },
    { start: '14:00', proktorNama: 'Euis' },
  ])
  // Grade 11 was asked for but has no rooms, so it gets no group.
  expect(others).toEqual([])
})

test('the matrix shortens names as long as they tell who is meant', () => {
  // The first two both shorten to "Siti Nur" and the third to bare titles, so these stay whole.
  const names = ['Siti Nur Aini, S.Pd.', 'Siti Nur Hasanah, S.Pd.', 'Drs. H. Asep Sunandar', 'M. Rizki Fauzan, S.T.']
  const shorten = shortNamesAmong(names.map((nama_guru) => ({ id: nama_guru, nama_guru })))
  expect(names.map(shorten)).toEqual([...names.slice(0, 3), 'M. Rizki'])
})

test('cards that could not be read are not made up', async () => {
  withoutPictures()
  await openApp('/cbt/sesi', 'kurikulum@sekolah.test')
  fireEvent.click(await screen.findByText('2. Ruang'))
  // The refusal holds for one request only, so the retry further down gets real cards.
  answerOnce('get', '/cbt/kartu', { status: 403 })
  fireEvent.click(await screen.findByText('Kartu (R.01)'))
  const retry = await screen.findByText(/Coba lagi/i)
  expect(screen.queryByText('KARTU LOGIN')).toBeNull()
  fireEvent.click(retry)
  expect((await screen.findAllByText('KARTU LOGIN')).length).toBeGreaterThan(30)
  expect(screen.queryByText('CONTOH')).toBeNull()
})

test('a matrix that cannot be saved as PDF says so', async () => {
  withoutPictures()
  withCapturedSheets().mockRejectedValue(new Error('Memori habis'))
  const downloads = catchDownloads()
  await openApp('/cbt/sesi', 'kurikulum@sekolah.test')
  fireEvent.click(await screen.findByText('4. Pengawas'))
  fireEvent.click(await screen.findByText('Cetak Matriks'))
  const save = (await screen.findByText('Unduh PDF (A4)')).closest('button')!
  // A click on a disabled button would do nothing, and the test would then wait in vain for the
  // message.
  await waitFor(() => expect(save.disabled).toBe(false))
  fireEvent.click(save)
  await screen.findByText('Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen')
  expect(downloads).toEqual([])
})
