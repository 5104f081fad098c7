/*
 * Checks the exam queries, the cleaning of answers and the state kept on the device against a
 * simulated school. A test signs somebody in, changes stored records or prepares a single answer
 * with `answerOnce`, and then calls a function or renders a hook. Such an answer has to be
 * prepared before the request it is meant for. Rendered hooks share the app's own cache through
 * `wrapper`.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { answerOnce, openNewSchool, requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { addDays } from '@/core/days'
import { useAuthStore } from '@/core/session'
import { useTeacherCbtDutyStatus } from '@/exams/bank-duties/queries'

import { cleanJadwal, cleanMyExam } from './answers'
import { cbtApi } from './api'
import { loadCbtModeConfig, readParticipants, useCbtOperationMode, useMyPengawasCbtSchedules } from './queries'
import type { JadwalUjian } from './rules'
import { getNudgeHistory, loadCbtMatrixState, loadRoomMappings, syncNudgeHistory } from './state'

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

test("the device follows the active event, and a failed read keeps a supervisor's sessions", async () => {
  await signIn('pembimbing@sekolah.test')
  const { result } = renderHook(() => ({ ...useCbtOperationMode(), ...useMyPengawasCbtSchedules() }), { wrapper })
  await waitFor(() => expect(result.current.pengawasCbtActiveCount).toBe(2))
  // Nothing here saves the mode by hand: the hook's effect has written the active event to the
  // device.
  expect(loadCbtModeConfig('cakrawala')).toMatchObject({ eventId: 'event-aktif', targetTingkat: [10, 11] })
  // Prepared only after the first read has succeeded, so it is the refetch that fails. The query
  // does not retry, so one error is enough.
  answerOnce('get', '/cbt/jadwal', { status: 500 })
  expect((await result.current.refetch()).isError).toBe(true)
  // Three sessions stay although the count above is 2, since that count takes only active, draft
  // and paused ones while there are any.
  expect(result.current.myPengawasCbtData).toHaveLength(3)
})

test('once the committee has ended its event, teachers schedule their own tests again', async () => {
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  const { result } = renderHook(() => useCbtOperationMode(), { wrapper })
  // What the school has answered: the device alone may still remember as much from an earlier test.
  await waitFor(() => expect(result.current.activeEvent?.id).toBe('event-aktif'))
  expect(result.current.isSchedulingLocked).toBe(true)
  // Only the server's record changes. The lock remembered on the device may remain, yet it no
  // longer counts once the events have been read and none is active.
  records.put('cbt/event', { ...records.get('cbt/event', 'event-aktif')!, is_active: false })
  await result.current.events.refetch()
  await waitFor(() => expect(result.current.isSchedulingLocked).toBe(false))
})

const answerPeserta = (data: object[]) =>
  answerOnce('get', '/cbt/jadwal/sesi-1-x-akl-1/peserta', { body: { success: true, data } })

test('a class that is only named is known all the same', async () => {
  await signIn('guru@sekolah.test')
  // The answer has no class id, so the one expected below must have been added while reading.
  const Kelas = { nama_kelas: 'X AKL 1' }
  answerPeserta([{ siswa_id: 's', Siswa: { Kelas } }])
  const read = await readParticipants(await cbtApi.getJadwalById('sesi-1-x-akl-1'))
  expect(read.find(({ siswa_id }) => siswa_id === 's')!.Siswa.Kelas).toEqual({ id: 'x-akl-1', ...Kelas })
})

test('whoever was to sit an exam, and has not begun, is listed', async () => {
  const records = openNewSchool().store.of('cakrawala')
  // Each student stands for one case: the first is in the answer, the second left the day before
  // the exam, the third joins the day after, and the fourth alone has another religion than the
  // rest.
  const [sat, moved, late, christian, ...others] = records.find('academic/siswa', { kelas_id: 'x-akl-1' })
  const jadwal = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  const day = jadwal.tanggal_mulai.slice(0, 10)
  records.put('academic/siswa', { ...moved!, status: 'PINDAH', tanggal_keluar: addDays(day, -1) })
  records.put('academic/siswa', { ...late!, tanggal_masuk: addDays(day, 1) })
  records.put('academic/siswa', { ...christian!, agama: 'Kristen' })
  for (const one of others) records.put('academic/siswa', { ...one, agama: 'Islam' })
  await useAuthStore.getState().loginAction('kurikulum@sekolah.test', 'rahasia')
  const stored = await cbtApi.getJadwalById(jadwal.id)
  async function awaitedIn(changes: Partial<JadwalUjian>) {
    // A prepared answer serves one request, so it is set again for each read.
    answerPeserta([{ siswa_id: sat!.id }])
    const read = await readParticipants({ ...stored, ...changes })
    // Rows added for students missing from the answer carry an id made of "standby-" and the
    // student's id. Keeping only these leaves out the one who sat.
    return read.flatMap(({ id, siswa_id }) => (id === `standby-${siswa_id}` ? siswa_id : [])).sort()
  }
  const everybody = [christian!, ...others].map(({ id }) => id).sort()
  expect(await awaitedIn({})).toEqual(everybody)
  expect(await awaitedIn({ display_mapel: 'Pendidikan Agama Kristen' })).toEqual([christian!.id])
  // Being named outweighs the joining date: the late student is awaited here, though not in the
  // first case.
  expect(await awaitedIn({ setting_keamanan: { target_siswa_ids: [sat!.id, late!.id] } })).toEqual([late!.id])
  // For an earlier semester, the class is expected as that semester's own records list it, not as
  // it is now.
  const { tahun_pelajaran_id, semester_id } = records.get('cbt/bank-soal', 'bank-lalu')!
  const before = records.find('academic/siswa-akademik', { kelas_id: 'x-akl-1', semester_id: semester_id! })
  expect(await awaitedIn({ tahun_pelajaran_id, semester_id })).toEqual(before.map((one) => one.siswa_id).sort())
  // Not every teacher may read every class.
  answerPeserta([{ siswa_id: sat!.id }])
  // The refused list of students must not fail the read: the one participant from the answer
  // remains.
  answerOnce('get', '/academic/siswa', { status: 403, body: {} })
  expect(await readParticipants({ ...stored, target_kelas_ids: ['x-akl-2'] })).toHaveLength(1)
})

test('question banks are found also one level deeper in the answer', async () => {
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/cbt/bank-soal', { body: { success: true, data: { data: { items: [{ id: 'b' }] } } } })
  expect(await cbtApi.getBankSoalList()).toMatchObject([{ id: 'b' }])
})

test('an outside member is asked nothing about exams', async () => {
  await signIn('anggota@sekolah.test')
  // With no teacher id to ask for, the query stays disabled, and no request may go out.
  expect(renderHook(() => useMyPengawasCbtSchedules(), { wrapper }).result.current.query.isEnabled).toBe(false)
  expect(requests()).toEqual([])
})

test('banks that could not be read do not count as unwritten', async () => {
  await signIn('guru@sekolah.test')
  localStorage.removeItem('kelvora_cached_sem')
  // The semester is gone from the device and comes late, so a read of the banks that waited for
  // it, or was repeated after it, would show in the requests below.
  answerOnce('get', '/academic/semester', { delay: 300 })
  answerOnce('get', '/cbt/bank-soal', { body: { message: 'Tidak tersedia.' } })
  const { result } = renderHook(() => useTeacherCbtDutyStatus('guru-guru'), { wrapper })
  await waitFor(() => expect(result.current).toMatchObject({ isError: true, isLoading: false, items: [] }))
  // Once, and by the event alone: a paper may be older than the semester.
  expect(requests('get', '/cbt/bank-soal').map(({ query }) => query)).toEqual([
    { guru_id: 'guru-guru', limit: '200', event_id: 'event-aktif' },
  ])
  // The faulty answer is used up, so this read reaches the stored banks and the duty counts as
  // covered.
  await result.current.refetch()
  await waitFor(() => expect(result.current.items[0]?.status).toBe('COVERED_OWN'))
})

test('several rooms are no room to go to', () => {
  const roomOf = (ruang_ujian: string) => cleanMyExam({ id: 's', ruang_ujian }).ruang_ujian
  expect(['R.01', 'Multi-Ruang Kelas'].map(roomOf)).toEqual(['R.01', null])
})

test('a score that a server writes as text is a number', () => {
  const hasil = { nilai_akhir: '85.50' as never }
  expect(cleanMyExam({ id: 's', hasil }).hasil).toEqual({ nilai_akhir: 85.5 })
})

test('a finished session is a closed one, which nobody lets repeat by the way', () => {
  // A missing status becomes a draft.
  const stateOf = (status?: 'FINISHED') => cleanJadwal({ id: 'j', status }).status
  expect([stateOf('FINISHED'), stateOf()]).toEqual(['COMPLETED', 'DRAFT'])
})

test('damaged settings and drafts count as absent, and the later reminder wins', () => {
  const settings = (text: string) => cleanJadwal({ id: 'j', setting_keamanan: text as never }).setting_keamanan
  // The second text is not JSON; the third is, but holds a list instead of settings. Both end as
  // empty settings.
  expect(['{"tokenless":true}', '{', '[1]'].map(settings)).toEqual([{ tokenless: true }, {}, {}])
  // Both entries parse as JSON but have contents of the wrong shape, so parsing alone would let
  // them through.
  localStorage.setItem('kelvora_cbt_room_mappings_t_evt_e', '{"mappings":[null]}')
  localStorage.setItem('kelvora_cbt_matrix_state_t_tp_sem', '{"matrix":{},"days":[{}]}')
  expect([loadRoomMappings('t', 'e'), loadCbtMatrixState('t', '', '')]).toEqual([null, null])
  const on = (sent_at: string) => ({ sent_at, sent_by: 'Dewi' })
  // The newer reminder is stored first, so simply overwriting would fail here: the older one for
  // `a` must lose, while `b`, not yet known, is added.
  syncNudgeHistory({ a: on('2026-11-02') })
  syncNudgeHistory({ a: on('2026-11-01'), b: on('2026-11-01') })
  expect(getNudgeHistory()).toEqual({ a: on('2026-11-02'), b: on('2026-11-01') })
})
