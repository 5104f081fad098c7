/*
 * Exercises the work around one lesson through its dialogs and hooks: opening it, marking and
 * scanning students, closing it, and writing its journal. Some tests let the app's test backend
 * keep real state and read it back through sesiApi; others queue single answers with answerOnce
 * and then inspect the requests that were sent. Queued answers must be in place before the action
 * that uses them, and each test signs in first. Dialogs are driven by their visible labels, so a
 * reworded label breaks the tests here.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, choose, fillIn, press, user } from '@tests/screen'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'

import { createKejadianKhusus } from '@/attendance/monitoring/api'
import { cache } from '@/core/cache'
import { getTenantToday } from '@/core/time'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { sesiApi } from './api'
import JurnalKbmModal from './JurnalKbmModal'
import LessonDialog from './LessonDialog'
import { isTeacherRow, normalizeKbmSession, rowNameOf } from './rules'
import TeacherKbmLiveWorkspaceModal from './TeacherKbmLiveWorkspaceModal'
import { useOpenSesi } from './writes'

/**
 * The hook is given the app's own query cache, so it works on the same cache as the code that
 * imports it directly.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)
const ignore = () => {}

// The timetable names ani as the teacher, but budi opens the lesson, and the request must carry
// budi.
test('a lesson is opened as the timetable has it, by whoever stands before the class', async () => {
  await signIn('guru@sekolah.test')
  const path = '/attendance/sesi-absensi'
  answerOnce('post', path, { body: { success: true, data: { id: 's' } } })
  const lesson = { id: 'sched_j', jadwal_kbm_id: 'j', kelas_id: 'k', mapel_id: 'm', guru_id: 'ani' }
  const item = normalizeKbmSession({ ...lesson, is_virtual: true, jam_mulai: '07:00', jam_selesai: '08:30' })
  const { result } = renderHook(() => useOpenSesi(), { wrapper })
  await result.current.mutateAsync({ item, guruId: 'budi', photo: 'foto' })
  // Only the listed fields are compared. The end is matched by its hour alone, because the date
  // before it and the zone after it depend on the day and the school.
  expect(requests('post', path)[0]!.body).toMatchObject({
    jadwal_kbm_id: 'j',
    kelas_id: 'k',
    mapel_id: 'm',
    guru_id: 'budi',
    jenis_kegiatan: 'KBM',
    waktu_selesai: expect.stringMatching(/T08:30/),
    foto_kegiatan: 'foto',
  })
})

// Runs two cards through the same hook: one whose id is merely made up for the list, and one with
// a session behind it.
test('a selfie at a ceremony names it, and no session where none stands behind its card', async () => {
  await signIn('guru@sekolah.test')
  const path = '/attendance/unified-kegiatan/selfie-guru'
  const { result } = renderHook(() => useOpenSesi(), { wrapper })
  for (const id of ['keg_virtual_upacara', 'sesi-7']) {
    const card = { id, jadwal_kegiatan_id: 'upacara', jenis_kegiatan: 'UPACARA', is_guru_kegiatan_selfie_card: true }
    answerOnce('post', path, { body: { success: true } })
    await result.current.mutateAsync({ item: normalizeKbmSession(card), photo: 'foto' })
  }
  const sent = { jadwal_kegiatan_id: 'upacara', jenis_kegiatan: 'UPACARA', foto_bukti: 'foto' }
  // toEqual compares the whole body, so a made-up id sent as sesi_id in the first request would
  // fail here, which toMatchObject would let pass.
  expect(requests('post', path).map(({ body }) => body)).toEqual([sent, { ...sent, sesi_id: 'sesi-7' }])
})

// Goes through one session from start to end: a student is marked with a reason, the session is
// closed, and its journal is then written twice. Later steps rest on what the earlier ones stored.
test("the teacher's desk stores one student's reason, and the journal as it was last written", async () => {
  await signIn('guru@sekolah.test')
  const lesson = { kelas_id: 'x-akl-2', mapel_id: 'MTK', guru_id: 'guru-guru', jenis_kegiatan: 'KBM' }
  const tanggal = getTenantToday()
  const { data } = await sesiApi.createSesiAbsensi({ ...lesson, tanggal, waktu_mulai: `${tanggal}T00:00` })
  // The teacher's own row is taken out, so that only students are compared before and after.
  const roll = async () => (await sesiApi.getSesiAttendanceDetail(data.id)).filter((row) => !isTeacherRow(row))
  const before = await roll()
  // Picks an untouched student from whatever the backend holds, with no note yet, so that both the
  // status and the note found later must come from this test.
  const ill = before.find(({ status, catatan }) => status === 'BELUM_TAP' && !catatan)
  const desk = showDialog(
    <ConfirmProvider>
      <TeacherKbmLiveWorkspaceModal
        timelineItem={normalizeKbmSession(data)}
        onClose={ignore}
        onOpenPhotoModal={ignore}
        onOpenJournalModal={ignore}
        onOpenBahanAjar={ignore}
        onSessionFinished={ignore}
      />
    </ConfirmProvider>,
  )
  await user.click(within(await screen.findByLabelText(`Status ${rowNameOf(ill!)}`)).getByLabelText('Sakit'))
  await press('Surat Dokter')
  await press('Simpan Status')
  // Rows are compared by position, which works because getSesiAttendanceDetail sorts them by name
  // on each read. The result must be exactly one changed student; a second change would fail the
  // match.
  await waitFor(async () =>
    expect((await roll()).filter(({ status }, n) => status !== before[n]!.status)).toMatchObject([
      { siswa_id: ill!.siswa_id, status: 'SAKIT', catatan: 'Surat Dokter' },
    ]),
  )
  // The button in the footer only asks. The confirmation carries the same words and is answered
  // separately by the next line.
  await press('Selesaikan Sesi')
  await answer('Selesaikan Sesi')
  await waitFor(async () => expect((await sesiApi.getSesi(data.id)).status).toBe('SELESAI'))
  desk.unmount()

  // The next read of this session is refused once, and getSesi then falls back to a record with
  // nothing but the id. The journal has to work from that as well.
  answerOnce('get', `/attendance/sesi-absensi/${data.id}`, { status: 404 })
  // The second round writes over the first, which shows that a journal already stored can be
  // changed, even after the session is closed.
  for (const [judul_materi, pencapaian] of [
    ['Deret', '40'],
    ['Deret geometri', '75'],
  ] as const) {
    const journal = showDialog(<JurnalKbmModal sesiId={data.id} onClose={ignore} />)
    await fillIn(/^Judul Materi/, judul_materi)
    await fillIn(/^Ketercapaian/, pencapaian)
    await press('Simpan Jurnal')
    // The percentage is typed as text and must come back as a number: '40' is stored as 40.
    await waitFor(async () =>
      expect((await sesiApi.getSesi(data.id)).ProgresMateri).toMatchObject({
        judul_materi,
        pencapaian_persen: Number(pencapaian),
      }),
    )
    // Without this the second round would find two journals on the screen, and a label could match
    // fields in both.
    journal.unmount()
  }
})

// The id belongs to no session created here. The chosen module must still end up as the value of
// the field.
test("an online lesson that stands only in lists gets one of its writer's modules", async () => {
  await signIn('guru@sekolah.test')
  showDialog(<JurnalKbmModal sesiId="hanya-di-daftar" onClose={ignore} />)
  await choose(/^Pelaksanaan/, 'Daring: Tugas Mandiri')
  await choose(/^Modul Ajar/, 'RPP Trigonometri')
  expect(screen.getByLabelText(/^Modul Ajar/)).toHaveProperty('value', 'RPP Trigonometri')
})

// The distance learning day is created first, so that it exists when the journal opens. The test
// does not choose a mode, which means that the DARING_LIVE stored at the end can only come from
// the proposal.
test('on a day of distance learning a new journal proposes an online lesson', async () => {
  await signIn('kurikulum@sekolah.test')
  // A day far ahead keeps this event away from the tests that work on today's lessons.
  const tanggal = '2099-03-04'
  await createKejadianKhusus({ tanggal, jenis: 'PJJ', keterangan: 'Banjir', kelas_id: null })
  const lesson = { kelas_id: 'x-akl-2', mapel_id: 'MTK', guru_id: 'guru-guru', jenis_kegiatan: 'KBM' }
  const { data } = await sesiApi.createSesiAbsensi({ ...lesson, tanggal, waktu_mulai: `${tanggal}T07:00` })
  showDialog(<JurnalKbmModal sesiId={data.id} onClose={ignore} />)
  await fillIn(/^Judul Materi/, 'Deret')
  await fillIn(/^Uraian Tugas/, 'Kerjakan latihan 3')
  await press('Publikasikan')
  await waitFor(async () =>
    expect((await sesiApi.getSesi(data.id)).ProgresMateri).toMatchObject({ mode_pelaksanaan: 'DARING_LIVE' }),
  )
})

// Runs once for a lesson without a journal and once for one that already has a title, a
// description and an obstacle.
test.each([undefined, { judul_materi: 'Deret', deskripsi: 'Suku ke-n', kendala: 'Bising' }])(
  "a lesson's material goes into its journal as if it were typed: %o",
  async (written) => {
    await signIn('guru@sekolah.test')
    const lesson = { kelas_id: 'x-akl-2', mapel_id: 'MTK', guru_id: 'guru-guru', jenis_kegiatan: 'KBM' }
    const { data } = await sesiApi.createSesiAbsensi({
      ...lesson,
      tanggal: '2099-03-03',
      waktu_mulai: '2099-03-03T07:00',
    })
    if (written) await sesiApi.saveJurnal(data.id, written)
    const item = normalizeKbmSession(await sesiApi.getSesi(data.id))
    // The draft's description is empty on purpose: the stored 'Suku ke-n' must survive it, while
    // the stored title 'Deret' gives way to 'Trigonometri'.
    const draft = { judul_materi: 'Trigonometri', deskripsi: '' }
    showDialog(<LessonDialog dialog={{ kind: 'journal', item, draft }} show={ignore} />)
    // Saving has to wait until the draft stands in the form, or the test would store the journal
    // without it.
    await screen.findByDisplayValue('Trigonometri')
    await press('Simpan Jurnal')
    await waitFor(async () =>
      expect((await sesiApi.getSesi(data.id)).ProgresMateri).toMatchObject({
        ...written,
        judul_materi: 'Trigonometri',
        // What is usual for a new journal is no fact about one that does not say it.
        pencapaian_persen: written ? null : 100,
      }),
    )
  },
)

// Sends two entries through the same field. Were the first still in it, the second would arrive as
// one text joined from both.
test('a card is read alone after a refused one, and a typed name stands for its number', async () => {
  await signIn('guru@sekolah.test')
  const path = '/attendance/sesi-absensi/sesi-1'
  const rows = [{ id: 'a', siswa_id: 'ani', nama_siswa: 'Ani Lestari', nis: '2324', status: 'BELUM_TAP' }]
  answerOnce('get', `${path}/attendance`, { body: { success: true, data: rows } })
  // The answers are used in the order they are queued: the first tap is refused with 409, the
  // second accepted.
  answerOnce('post', `${path}/tap-siswa`, { status: 409, body: { message: 'Sudah tercatat hadir.' } })
  for (const _ of rows) answerOnce('post', `${path}/tap-siswa`, { body: { success: true } })
  showDialog(<LessonDialog dialog={{ kind: 'scan', item: normalizeKbmSession({ id: 'sesi-1' }) }} show={ignore} />)
  await screen.findByText('1 siswa belum dipindai')
  const field = screen.getByLabelText(/^Tempelkan kartu/)
  await user.type(field, '4455{Enter}')
  await screen.findByText('Ditolak')
  await user.click(field)
  await user.keyboard('ani{Enter}')
  // 4455 matches nobody on the roll and is sent as it was read, in both fields. The typed ani is
  // found among the rows, so her id goes out along with 2324, the number from her row.
  await waitFor(() =>
    expect(requests('post', `${path}/tap-siswa`).map(({ body }) => body)).toMatchObject([
      { siswa_id: '4455', rfid: '4455' },
      { siswa_id: 'ani', rfid: '2324' },
    ]),
  )
})

// Follows one student from the tap to the list read afterwards, then changes the tab to see her
// leave.
test('whoever is marked among those still to be counted stays there, so that nobody moves under the finger', async () => {
  await signIn('guru@sekolah.test')
  const path = '/attendance/sesi-absensi/sesi-1'
  const ani = { id: 'a', siswa_id: 'ani', nama_siswa: 'Ani Lestari', status: 'BELUM_TAP' }
  const budi = { id: 'b', siswa_id: 'budi', nama_siswa: 'Budi Hartono', status: 'BELUM_TAP' }
  // The first read finds Ani uncounted and the second one absent, as a server would answer after
  // the tap. Budi stays uncounted in both.
  for (const status of ['BELUM_TAP', 'ALPA'])
    answerOnce('get', `${path}/attendance`, { body: { success: true, data: [{ ...ani, status }, budi] } })
  // The delayed answer leaves a span in which the mark is shown before the server has confirmed
  // it.
  answerOnce('post', `${path}/tap-siswa`, { body: { success: true }, delay: 300 })
  const item = normalizeKbmSession({ id: 'sesi-1', isLive: true })
  showDialog(<LessonDialog dialog={{ kind: 'desk', item }} show={ignore} />)
  await user.click(await screen.findByText('Belum 2'))
  // Looked up afresh on each call, because the button may have been drawn anew since the last one.
  const absent = () => within(screen.getByLabelText('Status Ani Lestari')).getByLabelText('Alpa')
  await user.click(absent())
  await screen.findByText('Belum 1')
  expect(absent().ariaPressed).toBe('true')
  // The second read shows that the roll was fetched again after the tap. A request is seen as soon
  // as it is sent, so the short pause below gives its answer time to reach the screen.
  await waitFor(() => expect(requests('get', `${path}/attendance`)).toHaveLength(2))
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(absent().ariaDisabled).toBe('false')
  // Going to another tab and back releases the kept row. Ani is then gone from the uncounted,
  // while the last line throws if Budi is missing too.
  await user.click(screen.getByText('Semua 2'))
  await user.click(screen.getByText('Belum 1'))
  expect(screen.queryByLabelText('Status Ani Lestari')).toBeNull()
  screen.getByLabelText('Status Budi Hartono')
})
