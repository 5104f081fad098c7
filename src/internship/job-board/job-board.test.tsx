/*
 * Drives the job board through its rendered screens as a student, as the career desk and as the
 * industry office, then checks the outcome on screen, through hubinApi or in the log of requests.
 * Direct hubinApi calls use the account signed in by openApp or signIn, so one of these comes
 * first. A one-off answer from answerOnce is set before the visit or press that asks for it.
 * Applicants are found by name, because each card is labelled with the applicant's.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { choose, fillIn, gone, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { hubinApi } from '@/internship/api'

import type { Lamaran, LamaranStatus, LamaranTimelineEntry } from './rules'

test('a student applies, but not with a script as the link', async () => {
  await openApp('/dashboard', 'alumni@sekolah.test')
  await press('Lowongan Kerja')
  await user.click(within(await screen.findByLabelText('Mekanik')).getByText('Lamar Sekarang'))
  await fillIn(/Tautan CV/, 'javascript:alert(1)')
  await press('Kirim Lamaran')
  await screen.findByText('Tautan CV Digital / Portofolio harus berupa URL valid')
  await fillIn(/Tautan CV/, 'https://cv.example/dimas')
  await press('Kirim Lamaran')
  await screen.findByText('Sudah Dilamar')
  // The form was sent twice but only one request went out: the script link was stopped by
  // validation before anything reached the server.
  expect(requests('post', '/hubin/bkk/lamaran')).toHaveLength(1)

  answerOnce('get', '/hubin/tracer', { status: 403 }) // the answers are the career centre's
  visit('/hubin/tracer')
  await press('Isi Tracer Study')
  await fillIn(/^Tahun Lulus/, '2025')
  await choose(/^Kegiatan Saat Ini/, 'Kuliah')
  await fillIn(/^Nama Universitas/, 'Politeknik Bandung')
  await fillIn(/^Program Studi/, 'D3 Mesin')
  await press('Kirim Jawaban')
  await gone('Kirim Jawaban')
  // The array must hold exactly this one row, though the row may carry further fields. The typed
  // '2025' has become the number 2025, and the choice 'Kuliah' the stored value KULIAH.
  expect((await hubinApi.getTracerStudy()).rows).toMatchObject([
    { tahun_lulus: 2025, status_alumni: 'KULIAH', universitas_nama: 'Politeknik Bandung', program_studi: 'D3 Mesin' },
  ])
})

test('a graduate who has answered again sees the latest answer', async () => {
  await signIn('alumni@sekolah.test')
  const answer = { tahun_lulus: 2025, status_alumni: 'KULIAH', program_studi: 'D3 Mesin' }
  // The index makes both the id and the month: 'Politeknik Lama' gets id 0 and January,
  // 'Politeknik Baru' id 1 and February. The older answer comes first, so a page that took the
  // rows as they arrive would show the wrong one.
  const data = ['Politeknik Lama', 'Politeknik Baru'].map((universitas_nama, n) => {
    return { ...answer, id: `${n}`, universitas_nama, created_at: `2026-0${n + 1}-01T00:00:00Z` }
  })
  answerOnce('get', '/hubin/tracer', { body: { success: true, data } })
  visit('/hubin/tracer')
  expect(await screen.findByText('Politeknik Baru')).toBeDefined()
})

test('of many applicants one is invited, one accepted and one refused, and the others stay where they are', async () => {
  await openApp('/dashboard?tab=bkk&subtab=pelamar', 'bkk@sekolah.test')
  const all = async () => (await hubinApi.getLamaran<Lamaran>({ limit: 100 })).rows
  const before = await all()
  // Index 1 is the second applicant at that status, so the test data needs at least two each in
  // PROSES, INTERVIEW and TERKIRIM. An action that landed on the first card of a status instead
  // would show in the comparison below.
  const second = (status: LamaranStatus) => before.filter((one) => one.status_seleksi === status)[1]!
  const [invited, accepted, refused] = [second('PROSES'), second('INTERVIEW'), second('TERKIRIM')]
  const step = async ({ Siswa }: Lamaran, button: string) =>
    user.click(within(await screen.findByLabelText(Siswa!.nama_siswa!)).getByText(button))

  await step(invited, '📅 Jadwalkan Interview')
  await fillIn(/^Tanggal & Waktu Interview/, '2027-01-04T09:00')
  await fillIn('Lokasi / Alamat', 'Aula')
  await fillIn('Narahubung BKK', 'Bu Yani')
  await press('📅 Kirim Jadwal Interview')
  await gone('Jadwalkan Interview')
  await step(accepted, '🎉 Terima Pekerja')
  await step(refused, '✕ Tolak')
  await fillIn('Atau tulis alasan khusus', 'Belum cukup umur')
  await press('Kirim Penolakan')
  await gone('Tolak Lamaran')

  const moved = new Map([
    [invited.id, 'INTERVIEW'],
    [accepted.id, 'DITERIMA'],
    [refused.id, 'DITOLAK'],
  ])
  // The whole list is compared in order. An id missing from the map falls back to its earlier
  // status, so a bystander who moved, or a changed order, fails the test.
  expect((await all()).map(({ id, status_seleksi }) => [id, status_seleksi])).toEqual(
    before.map(({ id, status_seleksi }) => [id, moved.get(id) ?? status_seleksi]),
  )
  expect(await hubinApi.getLamaranTimeline<LamaranTimelineEntry>(invited.id)).toContainEqual(
    expect.objectContaining({ interview_lokasi: 'Aula', interview_narahubung: 'Bu Yani' }),
  )
  await choose('Status', 'Ditolak')
  const shown = () => Array.from(document.querySelectorAll('main article'), (one) => one.getAttribute('aria-label'))
  // The expected names come from a fresh read made after the refusal, so the applicant refused
  // above is among them and the list cannot be empty.
  const rejected = (await all()).filter((one) => one.status_seleksi === 'DITOLAK')
  await waitFor(() => expect(shown()).toEqual(rejected.map(({ Siswa }) => Siswa!.nama_siswa)))
})

test('where the schedule alone moves nobody, an applicant is moved after it, and invited once although that fails', async () => {
  await openApp('/dashboard?tab=bkk&subtab=pelamar', 'bkk@sekolah.test')
  const { rows } = await hubinApi.getLamaran<Lamaran>({ limit: 100 })
  const { id, Siswa } = rows.find((one) => one.status_seleksi === 'PROSES')!
  const applicant = async () => within(await screen.findByLabelText(Siswa!.nama_siswa!))
  // The canned success never reaches the real handler, so the applicant is still in PROSES
  // afterwards and the page has to send the status change itself.
  answerOnce('post', `/hubin/bkk/lamaran/${id}/interview`, { body: { success: true } })
  await user.click((await applicant()).getByText('📅 Jadwalkan Interview'))
  await fillIn(/^Tanggal & Waktu Interview/, '2027-01-04T09:00')
  // Only the first status change fails. The second press of the button gets the ordinary answer
  // and completes the move.
  answerOnce('put', `/hubin/bkk/lamaran/${id}/status`, { status: 500 })
  await press('📅 Kirim Jadwal Interview')
  await screen.findByText(/^Undangan sudah terkirim/)
  await press('📅 Kirim Jadwal Interview')
  expect(await (await applicant()).findByText('🎉 Terima Pekerja')).toBeDefined()
  // Two presses, one invitation: the second press repeated only the status change.
  expect(requests('post', `/hubin/bkk/lamaran/${id}/interview`)).toHaveLength(1)
})

test('who was accepted since the page was opened is not refused from it', async () => {
  await openApp('/dashboard?tab=bkk&subtab=pelamar', 'bkk@sekolah.test')
  const { rows } = await hubinApi.getLamaran<Lamaran>({ limit: 100 })
  const { id, Siswa } = rows.find((one) => one.status_seleksi === 'INTERVIEW')!
  const applicant = async () => within(await screen.findByLabelText(Siswa!.nama_siswa!))
  await user.click((await applicant()).getByText('✕ Tolak'))
  await fillIn('Atau tulis alasan khusus', 'Posisi terisi')
  // Called directly and not through the page's write hooks, so the open dialog still holds
  // INTERVIEW as the step it was opened at.
  await hubinApi.updateLamaranStatus(id, 'DITERIMA')
  await press('Kirim Penolakan')
  await screen.findByText(/^Status lamaran ini sudah berubah/)
  // The single PUT is the direct call above. The refusal was stopped by the check of the current
  // step before it sent one of its own.
  expect(requests('put')).toHaveLength(1)
  await (await applicant()).findByText('Diterima 🎉')
})

test('an order names its partner', async () => {
  await openApp('/hubin/tefa', 'hubin@sekolah.test')
  expect(await screen.findByText('PT Roda Parahyangan Motor')).toBeDefined()
})

test('the desk invents no figures for graduates', async () => {
  await signIn('bkk@sekolah.test')
  answerOnce('get', '/hubin/tracer/stats', { status: 403 })
  visit('/dashboard?tab=bkk')
  await screen.findByText('Serapan Alumni')
  // Any digit followed by a percent sign would be an invented figure. queryAllByText does not
  // wait, so the heading is awaited first.
  expect(screen.queryAllByText(/\d%/)).toEqual([])
})

test('the desk leads from its figure to just those applicants, and from its button to an empty form', async () => {
  await openApp('/dashboard?tab=bkk&subtab=pelamar', 'bkk@sekolah.test')
  await screen.findAllByText('📅 Jadwalkan Interview')
  await press('Ringkasan')
  await press('Menunggu Interview')
  // The list held PROSES applicants before, so their button must disappear while that of the
  // INTERVIEW applicants remains. An empty result needs queryAllByText, as the getAll form throws
  // when it finds nothing.
  await waitFor(() => expect(screen.queryAllByText('📅 Jadwalkan Interview')).toEqual([]))
  await screen.findAllByText('🎉 Terima Pekerja')
  await press('Ringkasan')
  await press('Buat Lowongan')
  await fillIn(/^Judul Posisi/, 'Juru Las')
})
