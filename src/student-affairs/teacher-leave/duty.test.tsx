/*
 * Covers the duty desk's work from the pure rules up to whole screens. The first tests call the
 * rules directly with small inputs; the later ones open the app, act as a user would, and then
 * compare the recorded requests with what was typed. Server state built up within a test carries
 * through its steps, so their order matters. The last test runs a single hook without the app
 * around it.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { normalizeKbmSession } from '@/attendance/lesson/rules'
import { cache } from '@/core/cache'
import { formatTanggalIndonesia } from '@/core/dates'
import { addMonths } from '@/core/days'
import { getTenantToday } from '@/core/time'

import { guruIzinApi } from './api'
import { leaveBodyOf, recentReminderOf, waitingSessions, type LeaveValues } from './rules'
import { useRemindTeacher } from './writes'

/**
 * Filled with values that a one-day request should not send: a later end, times, a blank task and
 * a blank link. Each case below changes one field and shows which of these then come through.
 */
const typed: LeaveValues = {
  guru_id: '',
  tipe_izin: 'CUTI',
  tipe_durasi: 'SEHARI',
  tanggal_mulai: '2026-03-02',
  tanggal_selesai: '2026-03-04',
  jam_mulai: '07:00',
  jam_selesai: '09:00',
  alasan: 'Keluarga',
  instruksi_tugas: '',
  is_per_kelas: true,
  tugas_per_kelas: { 'X AKL 1': ' ' },
  attachment_url: '  ',
}

// Each pair holds the change to the typed values and the difference it makes to the body. The
// empty pair checks the plain one-day request.
test.each([
  [{}, {}],
  [{ tipe_durasi: 'SEBAGIAN_SESI' }, { tipe_durasi: 'SEBAGIAN_SESI', jam_mulai: '07:00', jam_selesai: '09:00' }],
  [{ tipe_durasi: 'MULTI_HARI' }, { tipe_durasi: 'MULTI_HARI', tanggal_selesai: '2026-03-04' }],
  [{ tipe_izin: 'SAKIT' }, { tipe_izin: 'SAKIT', attachment_type: 'surat_dokter' }],
  [{ tugas_per_kelas: { 'X AKL 1': 'Bab 2' } }, { tugas_per_kelas: { 'X AKL 1': 'Bab 2' } }],
])('a request for leave sends only what applies: %j', (change, sent) => {
  // The typed end of 2026-03-04 becomes the start day, 2026-03-02, because the duration is one
  // day. The blank task and link have to be absent or undefined, since toEqual treats those alike.
  expect(leaveBodyOf({ ...typed, ...change })).toEqual({
    tipe_izin: 'CUTI',
    tipe_durasi: 'SEHARI',
    tanggal_mulai: '2026-03-02',
    tanggal_selesai: '2026-03-02',
    alasan: 'Keluarga',
    instruksi_tugas: '',
    attachment_type: 'keterangan',
    ...sent,
  })
})

// Ready comes first, then the overdue in their given order, then the explained. The lesson called
// taken counts as unexplained despite SAKIT, because its teacherStatus is BELUM_TAP. Lessons that
// are live, finished, attended or not yet due drop out.
test('lessons that nobody has opened wait, the explained ones last', () => {
  const lessons = {
    explained: { isOverdue: true, guru_status: 'SAKIT' },
    taken: { isOverdue: true, guru_status: 'SAKIT', teacherStatus: 'BELUM_TAP' },
    late: { isOverdue: true },
    due: { isReadyToOpen: true },
    later: {},
    open: { isReadyToOpen: true, isLive: true },
    over: { isOverdue: true, isFinished: true },
    begun: { isOverdue: true, guru_status: 'HADIR' },
  }
  const all = Object.entries(lessons).map(([id, change]) => normalizeKbmSession({ id, ...change }))
  expect(waitingSessions(all).map(({ id }) => id)).toEqual(['due', 'taken', 'late', 'explained'])
})

test('a reminder locks its button for ten minutes', () => {
  // With the last reminder at time zero, the second argument is simply the time since. At 9.9
  // minutes, 594,000 ms, the age is rounded down to 9; at exactly 10 the reminder no longer
  // counts.
  const session = normalizeKbmSession({ id: 's', reminder_meta: { last_wa_sent_at: new Date(0).toISOString() } })
  expect([9.9, 10].map((minutes) => recentReminderOf(session, minutes * 60_000)?.minutes)).toEqual([9, undefined])
})

test('the desk files a request and approves another, whose unsafe link does not open', async () => {
  await openApp('/kesiswaan/piket', 'piket@sekolah.test')
  const day = { tanggal_mulai: '2030-01-07', tanggal_selesai: '2030-01-07' }
  // Later entries win, so the fixed day replaces the one from the typed values. It is filed
  // through the API because the form's own check would refuse such a link before the review dialog
  // could be tried with it.
  const request = { ...leaveBodyOf(typed), ...day, guru_id: 'guru-guru', attachment_url: 'javascript:alert(1)' }
  // Two requests are prepared: this one is approved below, the other refused.
  const { id } = (await guruIzinApi.submit(request)).data
  const other = (await guruIzinApi.submit({ ...request, guru_id: 'guru-kurikulum' })).data
  await press('Izin Guru')
  await press('Ajukan Izin Guru')
  await fillIn('Guru', 'Siti Nurhaliza')
  await press(/Siti Nurhaliza Rahmawati/)
  await choose('Durasi', 'Beberapa hari')
  await pressLabel(/^Tanggal Selesai/)
  await pressLabel('Bulan berikutnya')
  // An end one month ahead makes a period of several weeks, which has to bring up classes for the
  // task fields.
  await pressLabel(formatTanggalIndonesia(addMonths(getTenantToday(), 1)))
  // The switch appears once the impact query has found classes, so it has to be awaited.
  await user.click(await screen.findByLabelText('Tugas berbeda untuk tiap kelas'))
  const tasks = (await screen.findAllByLabelText(/^Tugas X/)).slice(0, 2)
  // The fields are typed in one after another, since each keystroke writes back the whole map of
  // tasks. Losing the first text here would mean that the second field wrote over it.
  for (const [n, field] of tasks.entries()) await user.type(field, `Bab ${n}`)
  await press('Kirim Pengajuan')
  // The reason is still blank, so the first attempt stops at the form. The tasks typed before it
  // must survive until the second.
  await screen.findByText('Mohon lengkapi tanggal dan alasan permohonan.')
  await fillIn('Alasan', 'Demam')
  await press('Kirim Pengajuan')
  await gone('Kirim Pengajuan')
  // Requests filed earlier in this test went to the same address, so the last one is read.
  const { tugas_per_kelas } = requests('post', '/piket/guru-izin').at(-1)!.body as LeaveValues
  expect(Object.values(tugas_per_kelas)).toEqual(['Bab 0', 'Bab 1'])

  await user.click((await row('Budi Santoso, S.Pd.')).getByText('Tinjau'))
  await screen.findByText('Tautan tidak aman, tidak dapat dibuka')
  // The test asks for the same suggestions that the dialog should offer. Picking the second shows
  // that the click decides, as a preselected first entry would send another id.
  const free = await guruIzinApi.getInvalRecommendations({ ...day, guru_id: 'guru-guru' })
  await user.click(await screen.findByText(free[1]!.nama_guru, { selector: '[role=dialog] button' }))
  await press('Setujui')
  await screen.findByText('Permohonan izin Budi Santoso, S.Pd. berhasil disetujui!')
  expect(requests('patch', `/piket/guru-izin/${id}/approve`)[0]?.body).toEqual({ guru_inval_id: free[1]!.id })

  await user.click((await row(other.Guru!.nama_guru)).getByText('Tinjau'))
  await fillIn('Catatan Penolakan', 'Ada ujian')
  await press('Tolak')
  await screen.findByText('Permohonan izin telah ditolak.')
  // The refused request is looked up without a status filter, since it no longer belongs to the
  // waiting ones.
  expect((await guruIzinApi.getAll({})).find((one) => one.id === other.id)).toMatchObject({
    status: 'DITOLAK',
    catatan: 'Ada ujian',
  })
})

test('a refused reminder is not reported as sent, and an excused teacher shows his substitute', async () => {
  await openApp('/kesiswaan/piket', 'piket@sekolah.test')
  await press('Monitor KBM')
  // Later searches stay within this one card, because other lessons carry buttons with the same
  // texts.
  const card = within((await screen.findAllByText('Kirim WA'))[0]!.closest('li')!)
  await user.click(card.getByText('Ubah Status'))
  await choose('Status Guru', 'Penugasan')
  // The principal has no lessons of his own.
  await fillIn('Guru Pengganti (Inval)', 'Bambang Sutrisno')
  await user.click(await screen.findByRole('option', { name: /Bambang Sutrisno/ }))
  await fillIn('Catatan', 'Bab 3')
  await press('Simpan')
  await screen.findByText(/^Status KBM .+ berhasil diperbarui/)
  await card.findByText(/Pengganti: .*Bambang Sutrisno/)
  // The dialog also hands over the teacher's id, but the exact comparison shows that it is not
  // part of the body.
  expect(requests('patch')[0]!.body).toEqual({ status: 'PENUGASAN', guru_inval_id: 'guru-kepsek', catatan: 'Bab 3' })
  await user.click(card.getByText('Ubah Status'))
  await pressLabel('Bersihkan pilihan')
  await press('Simpan')
  // Waiting for the line to vanish proves that clearing the picker removes the substitute, not
  // merely that the save went through.
  await waitFor(() => expect(card.queryByText(/Pengganti: /)).toBeNull())

  // The reminder address of this same lesson is derived from the recorded status request by
  // replacing everything from absen-guru onward.
  const address = requests('patch')[0]!.path.replace(/absen-guru.*/, 'pengingat')
  // The prepared answer reports failure in its body and serves one call. The first press must
  // therefore show the error and leave the button usable, and the second goes through.
  answerOnce('post', address, { body: { success: false } })
  await user.click(card.getByText('Kirim WA'))
  await screen.findByText('Gagal mengirim pengingat')
  await user.click(card.getByText('Kirim WA'))
  expect(await card.findByText('Terkirim ✓')).toHaveProperty('disabled', true)
  // Reopening shows the note again, so the save that cleared the substitute has kept it.
  await user.click(card.getByText('Ubah Status'))
  await screen.findByDisplayValue('Bab 3')
})

test('reminders need a group, which can be tried before it is saved', async () => {
  await openApp('/kesiswaan/piket', 'piket@sekolah.test')
  await pressLabel('Notifikasi WA')
  await pressLabel('Kirim pengingat piket secara otomatis')
  await press('Simpan Pengaturan')
  // Switching reminders on without a group is stopped with a message, and no request goes out.
  await screen.findByText('Silakan pilih atau isi Group WhatsApp Tujuan')
  await choose('Group WhatsApp Tujuan', 'Isi ID grup secara manual')
  await fillIn('ID grup', '120363002@g.us')
  await pressLabel('Uji pengingat malam')
  await screen.findByText(/Pesan pengingat piket berhasil dikirim/)
  await press('Simpan Pengaturan')
  await gone('Simpan Pengaturan')
  // Two posts in this order: the trial with the group just typed, then the save. The refused first
  // attempt would have shown up here as a third.
  expect(requests('post').map(({ body }) => body)).toMatchObject([
    { isNightReminder: true, overrideTargetGroupId: '120363002@g.us' },
    { enabled: true, targetGroupId: '120363002@g.us', nightEnabled: true, nightTime: '23:00', morningTime: '05:00' },
  ])
})

test('a personal reminder whose answer has no link is a failure', async () => {
  await signIn('piket@sekolah.test')
  // The hook needs a query client around it, and the app's own cache is used in place of a fresh
  // one.
  const { result } = renderHook(useRemindTeacher, {
    wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
  })
  // The answer succeeds by status and by its success flag but holds no link. For a personal
  // reminder that must still reject, and not be classed as a refusal.
  answerOnce('post', '/attendance/sesi-absensi/s/pengingat', { status: 200, body: { success: true, data: {} } })
  await expect(result.current.mutateAsync({ id: 's', method: 'PERSONAL_LINK' })).rejects.toMatchObject({
    isRefusal: false,
  })
})
