/*
 * Runs the own-record hooks and the student list against queued server answers. Each test signs
 * in, queues answers for the coming requests, and then checks both the result and what was sent.
 * The hooks work on the app's shared cache and session store.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import { fetchSiswaList } from './api'
import { useMySiswaProfile } from './queries'
import { useUpdateMySiswaProfile } from './writes'

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)
/**
 * Read anew on each call, because every sign-in changes the user. It needs somebody signed in.
 */
const me = () => useAuthStore.getState().user!

test('a student sees what the session knows at once, and keeps it while the server is down', async () => {
  await signIn('siswa@sekolah.test')
  const path = `/academic/siswa/${me().siswa_id}`
  // Both addresses must fail, since readOwnSiswa tries the second when the first gives nothing.
  answerOnce('get', '/academic/siswa/me', { status: 500 })
  answerOnce('get', path, { status: 500 })
  const { result } = renderHook(() => useMySiswaProfile(), { wrapper })
  expect(result.current.siswaProfile).toMatchObject({ id: me().siswa_id })

  await waitFor(() => expect(requests('get', path)).toHaveLength(1))
  expect(result.current).toMatchObject({ isError: false, isApiConnected: true, siswaProfile: { id: me().siswa_id } })

  await result.current.refetch()
  await waitFor(() => expect(result.current.siswaProfile).toHaveProperty('User'))

  // A weak network later must not take back what was read.
  answerOnce('get', '/academic/siswa/me', { status: 500 })
  // With both down again, the query falls back to its cached data before the session's profile, so
  // User survives.
  answerOnce('get', path, { status: 500 })
  const { data } = await result.current.refetch()
  expect(data).toHaveProperty('User')
})

test('an own record that cannot be changed as such is changed by its id', async () => {
  await signIn('siswa@sekolah.test')
  const { result } = renderHook(() => useUpdateMySiswaProfile(), { wrapper })
  answerOnce('put', '/academic/siswa/me', { body: { message: 'Belum didukung' } })
  answerOnce('put', `/academic/siswa/${me().siswa_id}`, { body: { success: true, data: null } })
  await result.current.mutateAsync({ no_rfid: '081' })
  // The same changes went out twice: first to the own address, then to the id.
  expect(requests('put').map(({ body }) => body)).toEqual([{ no_rfid: '081' }, { no_rfid: '081' }])

  // A 403 on the second try says only that the id route is closed, so the first refusal, with its
  // useful message, is thrown.
  answerOnce('put', '/academic/siswa/me', { status: 409, body: { message: 'NISN sudah dipakai.' } })
  answerOnce('put', `/academic/siswa/${me().siswa_id}`, { status: 403 })
  await expect(result.current.mutateAsync({ nisn: '0081117340' })).rejects.toThrow('NISN sudah dipakai.')

  // This user has no student id to fall back on.
  await signIn()
  await expect(result.current.mutateAsync({ no_rfid: '081' })).rejects.toThrow('ID siswa tidak ditemukan.')
})

test('only chosen filters are sent, and "not installed" is one', async () => {
  await signIn()
  // Empty strings are dropped, but false is a choice and must be sent.
  const { rows, total } = await fetchSiswaList({ search: '', kelas_id: '', is_app_installed: false })
  expect(requests('get', '/academic/siswa')[0]?.query).toEqual({ page: '1', limit: '10', is_app_installed: 'false' })
  expect([rows.length, total > 10]).toEqual([10, true])
})

test('in summer, the active students are listed also where nobody can be asked for as promoted', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Only Date is faked, so real timers still run. June is among the months in which promoted
  // students are asked for.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2027-06-28T08:00+07:00') })
  // This answers the question for NAIK. Its refusal counts as nobody promoted, so the plain AKTIF
  // list is read next.
  answerOnce('get', '/academic/siswa', { status: 400, body: { message: 'Status tidak dikenal.' } })
  answerOnce('get', '/academic/siswa', { body: { success: true, data: [{ id: 'a', status: 'AKTIF' }], total: 1 } })
  expect(await fetchSiswaList({ status: 'AKTIF' })).toMatchObject({ rows: [{ id: 'a' }], total: 1 })
  expect(requests('get', '/academic/siswa').map(({ query }) => query.status)).toEqual(['NAIK', 'AKTIF'])
})
