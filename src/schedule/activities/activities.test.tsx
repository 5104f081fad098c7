/*
 * Runs the activity pages and two teacher dialogs against a test server, mostly by pressing what a
 * user would press. `answerOnce` replaces the answer to one coming request, so it has to stand
 * before the action that sends it, and `requests` gives back what was sent. Tests that need
 * existing data sign in, create it through the API and only then visit the page. The dialogs and
 * the save hook are rendered alone, around the same query cache that the app uses.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, render, renderHook, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'

import { semesterQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { jadwalApi } from '@/schedule/api'
import type { JadwalKegiatan } from '@/schedule/rules'

import BulkAssignModal from './BulkAssignModal'
import GuruTimeOffModal from './GuruTimeOffModal'
import { useSaveActivity } from './writes'

/**
 * The dialogs read and write through queries, which fail without a provider when no page surrounds
 * them.
 */
const show = (dialog: ReactNode) => render(<QueryClientProvider client={cache}>{dialog}</QueryClientProvider>)
const shown = { onClose: () => {} }

// Covers the refusal of a clash and the merging of days with equal times into one record.
test('an activity that clashes is refused, and saved on another day', async () => {
  await openApp('/kesiswaan/jadwal-kegiatan', 'kesiswaan@sekolah.test')
  await press('Tambah di Senin')
  await fillIn(/^Nama Kegiatan/, 'Literasi Pagi')
  await choose(/^Kategori/, 'PEMBIASAAN')
  // The form opens at 07:00 to 07:15, so this makes it 06:45 to 07:15 on Monday, where another
  // activity already stands.
  await fillIn('Jam mulai', '06:45')
  await press('Simpan Jadwal')
  await screen.findAllByText(/^Bentrok 1 Slot = 1 Agenda Fisik pada hari Senin/)
  // Monday was chosen by the button that opened the form, so pressing it takes it out; the other
  // two are added.
  for (const day of ['Sen', 'Min', 'Sab']) await press(day)
  await pressLabel('Jam berbeda tiap hari')
  await fillIn('Jam mulai Minggu', '20:15')
  await fillIn('Jam selesai Minggu', '21:00')
  // Copies Sunday's 20:15 to 21:00 to Saturday. With equal times the two days fall into one group,
  // hence the single request expected below.
  await user.click(screen.getAllByLabelText('Samakan jam ini ke semua hari')[0]!)
  answerOnce('post', '/kesiswaan/jadwal-kegiatan', { body: { success: true, message: 'Tersimpan.' } })
  await press('Simpan Jadwal')
  await gone('Simpan Jadwal')
  expect(requests('post', '/kesiswaan/jadwal-kegiatan')).toMatchObject([
    { body: { hari: ['MINGGU', 'SABTU'], waktu_mulai: '20:15', waktu_selesai: '21:00' } },
  ])
  await screen.findByText('Tambah Kegiatan')
})

// Two records of one name make one row in the list, and switching or deleting that row has to
// reach both.
test('an activity is deleted with all its days, and no other', async () => {
  await signIn('kesiswaan@sekolah.test')
  const ids = async () => (await jadwalApi.getJadwalKegiatan()).map(({ id }) => id)
  // Taken before anything is added, so the last check can show that exactly the added records
  // went.
  const before = await ids()
  for (const hari of ['MINGGU', 'SABTU'])
    await jadwalApi.createJadwalKegiatan({
      nama: 'Literasi',
      jenis_kegiatan: 'PEMBIASAAN',
      hari: [hari],
      waktu_mulai: '20:00',
      target_semua_kelas: true,
      aktif: hari === 'SABTU',
    } as never)
  visit('/kesiswaan/jadwal-kegiatan')
  await press('Daftar Kegiatan')
  // Only the Saturday record is active, yet the row offers to switch off: one active day is
  // enough.
  await pressLabel('Nonaktifkan jadwal Literasi')
  await screen.findByLabelText('Aktifkan jadwal Literasi')
  const added = (await jadwalApi.getJadwalKegiatan()).filter(({ id }) => !before.includes(id))
  // The record that was already off stays off, rather than each being flipped.
  expect(added.map(({ aktif }) => aktif)).toEqual([false, false])
  await pressLabel('Hapus jadwal Literasi')
  await answer('Hapus')
  await gone('Literasi')
  expect(await ids()).toEqual(before)
})

// A refused deletion must not lose the record: it is closed as of yesterday instead.
test('a day that is taken out leaves the others their records, and what was held on it ends instead', async () => {
  await signIn('kesiswaan@sekolah.test')
  const activity = (hari: string, waktu_mulai: string) => ({
    nama: 'Literasi Sore',
    jenis_kegiatan: 'PEMBIASAAN',
    hari: [hari],
    waktu_mulai,
    waktu_selesai: '16:00',
    target_semua_kelas: true,
    target_kelas_ids: [],
    berlaku_mulai: '2026-01-05',
  })
  const days = [activity('SABTU', '14:00'), activity('MINGGU', '15:00')]
  const stored: JadwalKegiatan[] = []
  // Created one after another, so that `stored` has Saturday first and Sunday second.
  for (const day of days) stored.push((await jadwalApi.createJadwalKegiatan({ ...day, aktif: true } as never)).data!)
  const [saturday, sunday] = [...stored]
  const { result } = renderHook(() => useSaveActivity(), {
    wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
  })
  // The server refuses to delete the Saturday record, as for one that attendance refers to.
  answerOnce('delete', `/kesiswaan/jadwal-kegiatan/${saturday!.id}`, { status: 409, body: { message: 'Tercatat.' } })
  // Saturday is among the stored records but not among the new ones, which is what asks for its
  // removal.
  await act(() => result.current.mutateAsync({ stored, records: [days[1] as never] }))
  const now = await jadwalApi.getJadwalKegiatan()
  expect(now.filter(({ nama }) => nama === 'Literasi Sore')).toMatchObject([
    { id: saturday!.id, hari: ['SABTU'], berlaku_sampai: addDays(getTenantToday(), -1) },
    { id: sunday!.id, hari: ['MINGGU'], waktu_mulai: '15:00' },
  ])
  visit('/kesiswaan/jadwal-kegiatan')
  await press('Daftar Kegiatan')
  // The ended Saturday record is hidden because Sunday still runs under the same name.
  await screen.findByText('Hari: Minggu')
  // It may be put back.
  await pressLabel('Edit jadwal Literasi Sore')
  // The form holds only the Sunday record, so one pair of times serves both days. The ended
  // Saturday record is also kept out of the clash check, and the day can be added again.
  await press('Sab')
  await fillIn('Jam mulai', '14:00')
  await press('Simpan Jadwal')
  await gone('Simpan Jadwal')
})

// Somebody else changes the record while the form is open. The save may carry only what the user
// changed here.
test('an activity is changed as it is by then, not as the page has read it', async () => {
  await signIn('kesiswaan@sekolah.test')
  const activity = { nama: 'Literasi Sore', jenis_kegiatan: 'PEMBIASAAN', hari: ['MINGGU'], waktu_mulai: '15:00' }
  const { data } = await jadwalApi.createJadwalKegiatan({ ...activity, target_semua_kelas: true, aktif: true } as never)
  visit('/kesiswaan/jadwal-kegiatan')
  await press('Daftar Kegiatan')
  await pressLabel('Edit jadwal Literasi Sore')
  // The only change made in the form; the times and classes are left as they were read.
  await press('Sab')
  const theirs = { waktu_mulai: '13:00', target_semua_kelas: false, target_kelas_ids: ['x-akl-1'] }
  await jadwalApi.updateJadwalKegiatan(data!.id, theirs as never)
  await press('Simpan Jadwal')
  await gone('Simpan Jadwal')
  // The other person's time and class survive, with Saturday added to the days.
  expect(requests('put').at(-1)!.body).toMatchObject({ ...theirs, hari: ['MINGGU', 'SABTU'] })
})

// A failure halfway must leave a state from which the same form can be saved again.
test('an activity of which only some days were written is written whole by another try', async () => {
  await signIn('kesiswaan@sekolah.test')
  const activity = { nama: 'Literasi Sore', jenis_kegiatan: 'PEMBIASAAN', hari: ['SABTU', 'MINGGU'] }
  const times = { waktu_mulai: '15:00', waktu_selesai: '15:30', berlaku_mulai: '2026-07-01' }
  await jadwalApi.createJadwalKegiatan({ ...activity, ...times, target_semua_kelas: true, aktif: true } as never)
  visit('/kesiswaan/jadwal-kegiatan')
  await press('Daftar Kegiatan')
  await pressLabel('Edit jadwal Literasi Sore')
  await pressLabel('Jam berbeda tiap hari')
  // Saturday stays at 15:00 to 15:30 and Sunday becomes 15:00 to 16:30, so one stored record has
  // to become two, and the second needs the POST that is refused next.
  await fillIn('Jam selesai Minggu', '16:30')
  answerOnce('post', '/kesiswaan/jadwal-kegiatan', { status: 503, body: { message: 'Server sibuk.' } })
  await press('Simpan Jadwal')
  await screen.findByText('Server sibuk.')
  // The button is disabled for a while after the failure, and a press before it is enabled would
  // not save.
  await waitFor(() => expect(screen.getByText('Simpan Jadwal').closest('button')).toHaveProperty('disabled', false))
  await press('Simpan Jadwal')
  await gone('Simpan Jadwal')
  const now = (await jadwalApi.getJadwalKegiatan()).filter(({ nama }) => nama === activity.nama)
  // One record for each day: the retry neither doubles what the first try wrote nor leaves Sunday
  // out.
  expect(now).toMatchObject([
    { hari: ['SABTU'], waktu_selesai: '15:30' },
    { hari: ['MINGGU'], waktu_selesai: '16:30' },
  ])
})

// A save after a failed read could overwrite entries that were never seen, so the first click must
// send nothing.
test('time off is not saved until it has been read', async () => {
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/kurikulum/guru-time-off/by-guru', { status: 403 })
  show(<GuruTimeOffModal {...shown} guruId="guru-guru" />)
  await screen.findByText('Gagal memuat data time-off guru')
  await user.click(screen.getByText('Simpan Preferensi'))
  await press('Coba lagi')
  await pressLabel('Jam 3 Rabu: BISA')
  await press('Simpan Preferensi')
  // The array has to match in length too, so a request from the earlier click would fail this.
  await waitFor(() =>
    expect(requests('post')).toMatchObject([{ body: { time_offs: [{ hari: 'RABU', slot_index: 3 }] } }]),
  )
})

// The teacher who was saved must drop out of the choice, or another try would assign them twice.
test('after a partial failure only the refused teacher stays chosen for duty', async () => {
  await signIn('kurikulum@sekolah.test')
  const { id, tahun_pelajaran_id } = (await cache.fetchQuery(semesterQueries.whole())).find((one) => one.is_active)!
  // The id doubles as the name, so the buttons can be pressed by it.
  const guruList = ['guru-guru', 'guru-hubin'].map((guru) => ({ id: guru, nama_guru: guru }))
  show(
    <BulkAssignModal
      {...shown}
      guruList={guruList}
      activeHari="MINGGU"
      selectedTpId={tahun_pelajaran_id}
      selectedSemId={id}
      getSlotStartTime={() => '07:00'}
      getSlotEndTime={() => '15:00'}
    />,
  )
  answerOnce('post', '/kurikulum/jadwal-piket', { body: { message: 'Ditolak.' } })
  await press('guru-guru')
  await fillIn('Cari guru untuk penugasan massal', 'hubin')
  // Selects only the teacher found by the search and adds to the earlier choice, which gives the
  // two on the next button.
  await press('Pilih Semua')
  await press('Tugaskan 2 Guru')
  await press('Tugaskan 1 Guru')
  // The third request repeats the first teacher, who was refused, and not the second.
  await waitFor(() =>
    expect(requests('post')).toMatchObject(
      ['guru-guru', 'guru-hubin', 'guru-guru'].map((guru_id) => ({ body: { guru_id } })),
    ),
  )
})
