/*
 * Runs the meeting section through the whole app, from signing in to what appears on screen and
 * which requests went out. The tests follow a member who votes, and the board as it opens
 * registration, edits resolutions, runs the projector and closes the meeting. Where a test needs a
 * refusal or a sparse answer, it queues one with answerOnce before the step that asks for it, so
 * that order matters. Texts are matched as the user reads them, so rewording a label means
 * changing it here too.
 */
import { act, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, moveSchoolTo, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { ratApi } from './api'

const treasurer = 'koperasi@sekolah.test'
const meeting = '/cooperative/rat/rat-tahunan'
const ballots = '/cooperative/rat/voting-sessions/pemilihan-ketua/vote'
/**
 * Gives the bodies in the order sent, so a test can check both how many requests there were and
 * what each one held.
 */
const bodies = (method: string, path: string) => requests(method, path).map(({ body }) => body)

test('a member votes once, also after a refusal, and is told what the token is worth', async () => {
  await openApp('/cooperative/rat', 'anggota@sekolah.test')
  await press('Hj. Euis Kurniasih, M.Pd.')
  // Refuses the first ballot only. The second press goes through, and the two equal bodies checked
  // below show that the choice outlived the refusal.
  answerOnce('post', ballots, { body: { message: 'Jaringan aula penuh.' } })
  await press('Kirim Suara Sah')
  await screen.findByText('Jaringan aula penuh.')
  // Jayapura keeps Eastern Indonesian time, which is why the time on the receipt has to end in
  // WIT.
  moveSchoolTo('Asia/Jayapura')
  await press('Kirim Suara Sah')
  await screen.findByText(/^VT-[0-9A-Z]{4}-[0-9A-Z]{4}$/)
  expect(screen.getByText('Pilihan yang Disahkan:').closest('dl')!.textContent).toContain('Hj. Euis Kurniasih')
  screen.getByText('Kode ini dibuat di perangkat Anda dan tidak tercatat di server.')
  expect(screen.getByText('Bukti Kriptografis Anggota').parentElement!.textContent).toMatch(/\d WIT$/)
  expect(bodies('post', ballots)).toEqual([{ optionId: 'calon-2' }, { optionId: 'calon-2' }])
  // The first text shows that the ballot cannot be sent again; the other three are controls of the
  // board, which a member must not see.
  for (const text of ['Kirim Suara Sah', 'Tutup Sidang', 'Tambah TAP', 'Presensi'])
    expect(screen.queryByText(text)).toBeNull()
})

test('the board creates a meeting, loads its rundown, and checks members in once registration is open', async () => {
  await openApp('/cooperative/rat', treasurer)
  await press('Rapat Baru')
  await choose('Jenis Rapat', 'Rapat Anggota Luar Biasa (RALB)')
  await press('Buat Rapat')
  await screen.findByRole('heading', { name: /^Rapat Anggota Luar Biasa \(RALB\) Koperasi Tahun/ })
  // Eight o'clock has to travel with the offset +07:00, so the server gets a definite moment and
  // not a bare local time.
  expect(bodies('post', '/cooperative/rat')).toMatchObject([{ meetingDate: expect.stringMatching(/T08:00.*\+07:00$/) }])
  await press('Muat 9 Agenda Standar RAT')
  await answer('Ya, Muat Preset Standar')
  await screen.findByText('9 Acara')

  await press('Presensi')
  await fillIn('Kartu, nomor anggota, atau nama', 'KOP-0002')
  await press('Catat')
  // The code stays in the field after this refusal: once registration is open, pressing "Catat"
  // again is enough.
  await screen.findByText('Presensi sidang belum dibuka oleh pimpinan atau telah selesai.')
  await press('Buka Registrasi')
  await screen.findByText('Registrasi Dibuka')
  await press('Catat')
  await screen.findByText('Berhasil Hadir: Joko Widianto (KOP-0002)')
  await screen.findByText('Sudah Hadir (1)')
  await fillIn('Kartu, nomor anggota, atau nama', 'KOP-0002')
  await press('Catat')
  await screen.findByText('Anggota sudah terpresensi sebelumnya. Kuorum tidak bertambah.')
  // "Catat" was pressed three times but two requests went out, so one of the presses was answered
  // without asking the server.
  expect(requests('post').filter(({ path }) => path.endsWith('/attendance'))).toHaveLength(2)

  // What is read next replaces a code that was refused, also after a press elsewhere.
  await fillIn('Kartu, nomor anggota, atau nama', 'KOP-X{Enter}')
  await press('Gagal / Tidak Ditemukan')
  await user.keyboard('KOP-0001{Enter}')
  await screen.findByText('Sudah Hadir (2)')
})

test('a meeting that comes without lists has none to show yet', async () => {
  await signIn(treasurer)
  // The answer has no agendas, resolutions, minutes or voting sessions, so the page relies on the
  // empty lists that ratApi.get fills in.
  answerOnce('get', meeting, { body: { success: true, data: { id: 'rat-tahunan', status: 'SCHEDULED' } } })
  visit('/cooperative/rat')
  expect(await screen.findByText('Muat 9 Agenda Standar RAT')).toBeTruthy()
})

test('where none is open, the latest meeting is shown', async () => {
  await signIn(treasurer)
  // The older meeting comes first, so the test would fail if the page simply took the first of the
  // list. Neither has a status, so neither counts as open.
  const data = ['2025', '2026'].map((year) => ({
    id: year,
    title: `RAT ${year}`,
    meetingDate: `${year}-01-20T01:00:00Z`,
  }))
  answerOnce('get', '/cooperative/rat', { body: { success: true, data } })
  visit('/cooperative/rat')
  expect(await screen.findByRole('heading', { name: 'RAT 2026' })).toBeTruthy()
})

// Each row holds a login, the path that answers 404 and the text expected then. The first row goes
// through ratApi.ownAttendance, where the failed request becomes an absent attendance.
test.each([
  ['anggota', `${meeting}/attendance/me`, /^Anda belum tercatat hadir/],
  ['bpbk', '/cooperative/members/me', 'Anda belum terdaftar sebagai anggota koperasi'],
])('%s learns what is missing where the school finds no record at %s', async (login, path, text) => {
  await signIn(`${login}@sekolah.test`)
  answerOnce('get', path, { status: 404 })
  visit('/cooperative/rat')
  expect(await screen.findByText(text)).toBeTruthy()
})

test('a draft binds nobody, on paper or after a change of wording, until it is passed', async () => {
  withoutPictures()
  await openApp('/cooperative/rat', treasurer)
  // Confines the presses to the list item marked as a draft, since other resolutions may have
  // buttons with the same labels.
  const draft = within((await screen.findByText('Draf')).closest('li')!)
  await user.click(draft.getByText('Cetak SK'))
  await screen.findAllByText('DRAF, BELUM DISAHKAN')
  expect(screen.queryByText('Sah & Mengikat')).toBeNull()
  await fillIn('Ketua Presidium', 'Ani')
  // The names typed for the signatures are kept in the browser under the meeting's id, with empty
  // strings for those not yet filled in.
  expect(localStorage.getItem('kelvora_rat_presidium_rat-tahunan')).toBe(
    '{"chairperson":"Ani","secretary":"","member":""}',
  )
  await user.keyboard('{Escape}')

  await user.click(draft.getByText('Ubah'))
  await press('Simpan Perubahan')
  await gone('Ubah Surat Ketetapan Resmi RAT')
  await user.click(draft.getByText('Ubah'))
  await choose('Status Putusan', 'Disahkan (Passed)')
  await press('Simpan Perubahan')
  await gone('Ubah Surat Ketetapan Resmi RAT')
  // The first save changed nothing and still sends DRAFT, so saving alone does not pass a
  // resolution. Only the chosen status does.
  expect(bodies('put', `${meeting}/resolutions/tap-4`)).toMatchObject([{ status: 'DRAFT' }, { status: 'PASSED' }])
  await user.click(draft.getByText('Cetak SK'))
  await screen.findByText('Sah & Mengikat')
})

test('the projector follows ballots, arrivals and resolutions, and stamps only what is adopted', async () => {
  await openApp('/cooperative/rat', treasurer)
  await press('e-Voting')
  await press('Layar TV / Proyektor')
  const display = within(await screen.findByLabelText('Layar sidang'))
  // parseInt reads the number at the start of the text and ignores the words after it.
  const cast = () => Number.parseInt(display.getByText(/suara masuk dari/).textContent)
  const before = cast()
  await hearColleagues()
  // Calls ratApi directly, with no press on the page, so the count can rise only if the display
  // takes up the change by itself.
  await act(() => ratApi.vote('pemilihan-ketua', 'calon-1'))
  await waitFor(() => expect(cast()).toBe(before + 1))

  await user.click(display.getByText('Kuorum'))
  await act(() => ratApi.checkIn('rat-tahunan', { memberId: 'anggota-walikelas', method: 'MANUAL' }))
  await display.findByText(/^Selamat datang, /)

  await act(() =>
    ratApi.saveResolution('rat-tahunan', undefined, {
      resolutionNo: 'TAP-9',
      subject: 'Iuran',
      summary: 'Naikkan.',
      status: 'REJECTED',
    }),
  )
  // The rejected resolution is counted among the six, but the display stays on the first, which is
  // adopted. Choosing TAP-9 then has to swap the stamp, not add a second one.
  await display.findByText('TAP 1 dari 6')
  display.getByText('DISAHKAN SECARA PARIPURNA')
  await user.click(display.getByText('TAP-9'))
  display.getByText('DITOLAK SIDANG')
  expect(display.queryByText('DISAHKAN SECARA PARIPURNA')).toBeNull()
})

test('a running vote keeps the meeting open; closed and its profit shared, it can still be written up', async () => {
  await openApp('/cooperative/rat', 'ketuakoperasi@sekolah.test')
  await press('Tutup Sidang')
  await screen.findByLabelText('Menghalangi penutupan')
  // A running vote is listed as an obstacle and keeps "Lanjut" disabled. The test then ends the
  // vote and opens the dialog again.
  expect(screen.getByText<HTMLButtonElement>('Lanjut').closest('button')!.disabled).toBe(true)
  await pressLabel('Tutup dialog')
  await press('e-Voting')
  await press('Tutup Voting')
  await answer('Ya, Tutup')
  await screen.findByText('Ditutup')
  // The dossier answers with an id alone, so the counts expected below have to come from the
  // meeting already on screen.
  answerOnce('get', `${meeting}/official-dossier`, { body: { success: true, data: { id: 'rat-tahunan' } } })
  await press('Tutup Sidang')
  await screen.findByText('Tidak ada pemungutan suara yang berlangsung.')
  await press('Lanjut')
  await screen.findByText('7 dari 9')
  screen.getByText('Ketetapan yang disahkan: 4')
  await press('Tutup Sidang Resmi')
  await press('Bagikan SHU')
  await screen.findByText(/sudah dibagikan/)
  await press('Selesai')
  await press('Notulensi')
  // The minutes can still be added to after the meeting is closed and the profit shared.
  await screen.findByText('Catat Notulensi')
})
