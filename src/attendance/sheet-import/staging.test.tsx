/*
 * Drives the staging screens as a signed-in user would, through rendered text, labels and key
 * presses, and checks what was requested and what the screen then shows. Most tests sign in first
 * and then mount one screen inside the providers it depends on; the last one opens the whole app
 * at an address instead. Data arrives asynchronously, so the tests wait for text to appear before
 * acting on it.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { answer, press, user } from '@tests/screen'
import { lazy, Suspense, type ReactNode } from 'react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { Toasts } from '@/ui/feedback/Toasts'

import { AttendanceStagingView } from './embeds'

const AttendanceStagingManualBackfillModal = lazy(() => import('./AttendanceStagingManualBackfillModal'))

/**
 * Sets the whole value in one change event instead of key by key, which suits a date field.
 */
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
/**
 * Suspense is there for the lazy modal, and Toasts because a test reads the success message from
 * the screen.
 */
const show = (screens: ReactNode) =>
  render(
    <QueryClientProvider client={cache}>
      <ConfirmProvider>
        <Suspense>{screens}</Suspense>
        <Toasts />
      </ConfirmProvider>
    </QueryClientProvider>,
  )

test('a backfill reaches its matrix only after a check that succeeded', async () => {
  await signIn('kesiswaan@sekolah.test')
  show(<AttendanceStagingManualBackfillModal onClose={() => {}} defaultAgendaMode="DUHA" />)
  await screen.findByText('X AKL 1')
  type('Satu tanggal', addDays(getTenantToday(), -3))
  await press('Tambah Tanggal')
  // The failing answer has to be in place before the next press, since opening the matrix step is
  // what asks for the existing records.
  answerOnce('post', '/attendance/staging/existing-matrix', { status: 500 })
  await press('3. Matriks')
  await screen.findByText('Data tercatat gagal dimuat')
  await user.click(screen.getByText('Kirim Backfill'))
  // Pressing send while the check stands failed must not have posted anything.
  expect(requests('post', '/attendance/staging/manual-backfill')).toEqual([])
  await press('Coba lagi')
  const [cell] = await screen.findAllByTitle(/Status: HADIR/)
  // The letter d turns a present cell into DISPENSASI. Escape then raises a question, and the
  // answer chosen keeps the entry going.
  await user.type(cell!, 'd')
  expect(cell!.title).toContain('Status: DISPENSASI')
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await press('Kirim Backfill')
  await screen.findByText(/catatan presensi dari \d+ rombel disinkronkan/)
})

test('a tab whose class was not recognised is offered whichever class is chosen', async () => {
  await signIn('kesiswaan@sekolah.test')
  show(<AttendanceStagingView kelasId="xii-akl-1" />)
  expect((await screen.findAllByText(/^Sheet: /)).map(({ textContent }) => textContent)).toEqual(['Sheet: Salinan 3'])
})

test('a staged sheet is synced, and another deleted after a question', async () => {
  await signIn('kesiswaan@sekolah.test')
  show(<AttendanceStagingView />)
  await user.click((await screen.findAllByText('Sinkron'))[0]!)
  await press('Ya, Sinkronkan')
  // One sheet is already synced at the start, so the second badge proves the write and the
  // refreshed list.
  await waitFor(() => expect(screen.queryAllByText('TERSINKRON').length).toBe(2))
  await user.click(screen.getByLabelText('Hapus lembar Salinan 3'))
  await answer('Hapus')
  await waitFor(() => expect(screen.queryByText('ERROR')).toBeNull())
})

test('the staging desk is reached from the cadet programme', async () => {
  await openApp('/dashboard?tab=ketarunaan&subtab=backfill_presensi', 'kesiswaan@sekolah.test')
  expect(await screen.findByText('TERSINKRON')).toBeTruthy()
})
