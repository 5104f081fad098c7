/*
 * Checks the marking of a lesson's roll where requests overlap, fail or are answered with another
 * status than the one sent. Answers are queued beforehand with answerOnce, the hooks run on the
 * app's own query cache, and requests tells afterwards what was sent. Delayed answers hold a
 * request open while the test takes its next step, which shows the order that is kept: marks under
 * way come first, then a fresh read of the roll or the closing of the lesson.
 */
import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { beforeEach, expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import { classRollQuery, sesiAttendanceQuery } from './queries'
import type { KbmSessionView, SesiAttendance } from './rules'
import { useRollMarks } from './useRollMarks'
import { finishSesi, useKbmSessionScanModal, useMarkRestPresent, sendMark } from './writes'

/**
 * Marks by hand, marks for the rest and scans all post to this one address, so sent() counts them
 * together.
 */
const tap = '/attendance/sesi-absensi/sesi-1/tap-siswa'
const accepted = { body: { success: true, data: null } }
const sent = () => requests('post', tap).map(({ body }) => body)
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

beforeEach(() => signIn('guru@sekolah.test'))

test('the rest who are marked present are only those whom nobody has counted', async () => {
  const statuses = { ani: 'SAKIT', budi: 'BELUM_TAP', citra: 'IZIN', dedi: '', eka: 'ALPA', fajar: 'HADIR' }
  const rows = Object.entries(statuses).map(([id, status]) => ({ id, status }) as SesiAttendance)
  // Six answers are ready though two requests are expected. A mark wrongly sent for somebody
  // already counted would be accepted and show up in the list below.
  for (const _ of rows) answerOnce('post', tap, accepted)
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data: rows } })
  const { result } = renderHook(() => useMarkRestPresent('sesi-1'), { wrapper })
  await act(() => result.current.mutateAsync(rows))
  // They travel side by side.
  const marked = sent() as { siswa_akademik_id: string; status: string }[]
  expect(marked.map((one) => `${one.siswa_akademik_id} ${one.status}`).sort()).toEqual(['budi HADIR', 'dedi HADIR'])
})

test('whose mark is still under way is none of the rest', async () => {
  const rows: SesiAttendance[] = [{ id: 'ani', status: 'BELUM_TAP' }]
  const roll = '/attendance/sesi-absensi/sesi-1/attendance'
  answerOnce('post', tap, { ...accepted, delay: 200 })
  // The roll read from the school says ALPA while the rows handed to the hook still say BELUM_TAP.
  // The fresh roll has to decide, or ani would be sent again as HADIR and lose the mark just made.
  answerOnce('get', roll, { body: { success: true, data: [{ id: 'ani', status: 'ALPA' }] } })
  const { result } = renderHook(() => ({ one: useRollMarks('sesi-1'), rest: useMarkRestPresent('sesi-1') }), {
    wrapper,
  })
  act(() => void result.current.one.mark(rows[0]!, 'ALPA'))
  await waitFor(() => expect(sent()).toHaveLength(1))
  const marking = result.current.rest.mutateAsync(rows)
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(requests('get', roll)).toEqual([]) // it would not know of him yet
  await act(() => marking)
  expect(sent()).toMatchObject([{ status: 'ALPA' }])
})

test('a mark whose sender has signed out keeps no lesson open', async () => {
  const finish = '/attendance/sesi-absensi/sesi-1'
  answerOnce('post', tap, { ...accepted, delay: 200 })
  void sendMark('sesi-1', { siswa_akademik_id: 'ani', status: 'ALPA' })
  useAuthStore.getState().logout()
  await signIn('guru@sekolah.test')
  answerOnce('put', finish, accepted)
  // Closing waits for marks under way. If the mark left behind by the logout still counted as one
  // and never settled, this await would not end and the test would time out.
  await finishSesi('sesi-1')
  expect(requests('put', finish)).toHaveLength(1)
})

test("the lesson's teacher may stand in its list, and is none of the class", async () => {
  const data = [
    { id: 'a', _type: 'guru', status: 'BELUM_TAP' },
    { id: 'b', siswa_id: 'ani' },
  ]
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data } })
  // The teacher's row is dropped by the query's select, so it is missing from what this hook
  // returns but stays in the cached roll.
  const { result } = renderHook(() => useQuery(classRollQuery('sesi-1')), { wrapper })
  await waitFor(() => expect(result.current.data).toEqual([data[1]]))
})

test('one refusal keeps nobody else from being marked, and is told', async () => {
  const rows = Array.from({ length: 8 }, (_, n) => ({ id: `siswa-${n}`, status: 'BELUM_TAP' }) as SesiAttendance)
  answerOnce('post', tap, { status: 409, body: { message: 'Siswa sudah pindah.' } })
  for (const _ of rows.slice(1)) answerOnce('post', tap, accepted)
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data: rows } })
  const { result } = renderHook(() => useMarkRestPresent('sesi-1'), { wrapper })
  await act(() => expect(result.current.mutateAsync(rows)).rejects.toThrow('Siswa sudah pindah.'))
  // Six marks travel at once, so the last two leave only after earlier ones are answered. All
  // eight being sent shows that one refusal does not stop the queue, even though the whole call
  // rejects in the end.
  expect(sent()).toHaveLength(8)
})

test('where six at once fail, the others are not sent after them', async () => {
  const rows = Array.from({ length: 8 }, (_, n) => ({ id: `siswa-${n}`, status: 'BELUM_TAP' }) as SesiAttendance)
  // Leaving two off eight queues six failures, one for each mark of the first wave. Unlike the
  // single refusal above, this ends the run, and the seventh and eighth marks are never sent.
  for (const _ of rows.slice(2)) answerOnce('post', tap, { status: 503, body: { message: 'Server sibuk.' } })
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data: rows } })
  const { result } = renderHook(() => useMarkRestPresent('sesi-1'), { wrapper })
  await act(() => expect(result.current.mutateAsync(rows)).rejects.toThrow('Server sibuk.'))
  expect(sent()).toHaveLength(6)
})

test('who is marked by hand while the rest become present stays as he was marked', async () => {
  const rows = Array.from({ length: 8 }, (_, n) => ({ id: `siswa-${n}`, status: 'BELUM_TAP' }) as SesiAttendance)
  for (const _ of [...rows, 'by hand']) answerOnce('post', tap, { ...accepted, delay: 50 })
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data: rows } })
  const { result } = renderHook(() => ({ one: useRollMarks('sesi-1'), rest: useMarkRestPresent('sesi-1') }), {
    wrapper,
  })
  act(() => result.current.rest.mutate(rows))
  await waitFor(() => expect(sent()).toHaveLength(6))
  // The student at index 7 is the last of eight, so his HADIR is still waiting while six are under
  // way. It is sent all the same, which makes nine requests, and the ALPA has to go after it to be
  // the one that stands.
  await act(() => result.current.one.mark(rows[7]!, 'ALPA'))
  await waitFor(() => expect(sent()).toHaveLength(9))
  expect(sent().at(-1)).toMatchObject({ siswa_akademik_id: 'siswa-7', status: 'ALPA' })
})

test('a lesson is closed only after the marks that are under way', async () => {
  const rows = Array.from({ length: 8 }, (_, n) => ({ id: `siswa-${n}`, status: 'BELUM_TAP' }) as SesiAttendance)
  for (const _ of rows) answerOnce('post', tap, { ...accepted, delay: 50 })
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data: rows } })
  answerOnce('put', '/attendance/sesi-absensi/sesi-1', accepted)
  const { result } = renderHook(() => useMarkRestPresent('sesi-1'), { wrapper })
  act(() => result.current.mutate(rows))
  await waitFor(() => expect(sent()).toHaveLength(6))
  // Six marks are under way and two have not left yet. Closing has to wait for those two as well,
  // so all eight are sent by the time it resolves.
  await act(() => finishSesi('sesi-1'))
  expect(sent()).toHaveLength(8)
})

test.each(['mark', 'scan'] as const)('neither is it closed before a single %s has arrived', async (kind) => {
  answerOnce('post', tap, { ...accepted, delay: 200 })
  answerOnce('put', '/attendance/sesi-absensi/sesi-1', accepted)
  const item = { session: { id: 'sesi-1' } } as KbmSessionView
  const { result } = renderHook(() => ({ ...useKbmSessionScanModal({ item }), ...useRollMarks('sesi-1') }), {
    wrapper,
  })
  act(() => {
    if (kind === 'mark') void result.current.mark({ id: 'ani' }, 'ALPA')
    else void result.current.submitScan('232410001', false)
  })
  await waitFor(() => expect(sent()).toHaveLength(1))
  const closing = finishSesi('sesi-1')
  await new Promise((resolve) => setTimeout(resolve, 50))
  // After 50 ms the tap, which takes 200, is still unanswered, so a closing that did not wait
  // would already show here.
  expect(requests('put')).toEqual([])
  await act(() => closing)
  expect(requests('put')).toHaveLength(1)
})

test('a late scan is one also where the answer does not repeat it', async () => {
  // This answer carries no status, so the lateness given as the second argument of submitScan
  // decides what is shown and whether a violation is posted.
  answerOnce('post', tap, { body: { success: true } })
  const { result } = renderHook(() => useKbmSessionScanModal(), { wrapper })
  act(() => result.current.openScanModal({ session: { id: 'sesi-1' } } as KbmSessionView))
  expect(await act(() => result.current.submitScan('232410001', true))).toBe('TERLAMBAT')
  expect(requests('post').filter(({ path }) => path.includes('pelanggaran'))).toHaveLength(1)
})

// Each case gives the school's answer, the status shown and the violations posted. Lateness
// already noted at the gate is still shown as TERLAMBAT but posts no second violation.
test.each([
  [{ status: 'HADIR' }, 'HADIR', []],
  [{ status: 'TERLAMBAT' }, 'TERLAMBAT', ['Terlambat Masuk Kelas']],
  [{ status: 'TERLAMBAT', terlambat_di_gerbang: true }, 'TERLAMBAT', []],
])('a scan is as late as the school answers, and told once: %o', async (data, shown, notes) => {
  answerOnce('post', tap, { body: { success: true, data } })
  const { result } = renderHook(() => useKbmSessionScanModal(), { wrapper })
  act(() => result.current.openScanModal({ session: { id: 'sesi-1' } } as KbmSessionView))
  expect(await act(() => result.current.submitScan('232410001', false))).toBe(shown)
  // The scan goes out as HADIR in all three cases; TERLAMBAT comes from the answer alone.
  expect(sent()).toMatchObject([{ rfid: '232410001', status: 'HADIR' }])
  const noted = requests('post').filter(({ path }) => path.includes('pelanggaran'))
  expect(noted.map(({ body }) => (body as { jenis_pelanggaran: string }).jenis_pelanggaran)).toEqual(notes)
})

// An answer of TERLAMBAT is not stored as the row's status. The row becomes HADIR with
// is_terlambat true and 20 minutes, the same form in which a roll is read.
test.each([
  [{ status: 'HADIR', is_terlambat: false, menit_keterlambatan: 0 }, false, 0],
  [{ status: 'TERLAMBAT', menit_keterlambatan: 20 }, true, 20],
])('a student marked by hand is as late as the school answers: %o', async (data, is_terlambat, minutes) => {
  const { queryKey } = sesiAttendanceQuery('sesi-1')
  const row: SesiAttendance = { id: 'ani', siswa_id: 'ani', status: 'BELUM_TAP' }
  cache.setQueryData(queryKey, [row])
  answerOnce('post', tap, { body: { success: true, data } })
  const { result } = renderHook(() => useRollMarks('sesi-1'), { wrapper })
  await act(() => result.current.mark(row, 'HADIR'))
  expect(cache.getQueryData(queryKey)).toMatchObject([{ status: 'HADIR', is_terlambat, menit_keterlambatan: minutes }])
})

test('a student who is written as late is present, and late', async () => {
  // The status is turned into HADIR with a flag before select runs, since select only filters. The
  // Hadir chip, which looks for HADIR alone, therefore includes late students, while markOf still
  // gives them the letter T from the flag.
  const data = [{ id: 'ani', nama_siswa: 'Ani', status: 'TERLAMBAT' }]
  answerOnce('get', '/attendance/sesi-absensi/sesi-1/attendance', { body: { success: true, data } })
  const { result } = renderHook(() => useQuery(classRollQuery('sesi-1')), { wrapper })
  await waitFor(() => expect(result.current.data).toMatchObject([{ status: 'HADIR', is_terlambat: true }]))
})
