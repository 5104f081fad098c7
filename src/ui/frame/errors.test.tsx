/*
 * Checks both error boundaries through what a visitor can see and press. Failures reach them in
 * two ways: as window events, which happen dispatches, or as an exception thrown while Fragile
 * draws. Fragile reads the shared isBroken, so a test that draws it sets the flag first and clears
 * it before pressing retry.
 */
import { act, cleanup, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { Failure } from '@/core/request'

import { GlobalErrorBoundary } from './GlobalErrorBoundary'
import { InfraErrorBoundary } from './InfraErrorBoundary'

afterEach(cleanup)

const user = userEvent.setup()
const press = (name: string) => user.click(screen.getByRole('button', { name }))

/**
 * A plain Event carries no reason or error, so Object.assign puts them on it. Inside act, React
 * finishes its state changes before the next expectation looks at the screen.
 */
const happen = (type: string, details: object) =>
  act(() => void window.dispatchEvent(Object.assign(new Event(type, { cancelable: true }), details)))
const reject = (reason: unknown) => happen('unhandledrejection', { reason })
const fail = (error: unknown) => happen('error', { error })

/** Nothing while the room is out of sight. */
const answers = () => screen.queryByRole<HTMLTextAreaElement>('textbox')
const openRoom = () =>
  render(
    <GlobalErrorBoundary>
      <textarea />
    </GlobalErrorBoundary>,
  )

test.each([
  ['a sound that may not play', new DOMException('play() failed', 'NotAllowedError')],
  ['a request that failed in the background', new Failure('Server sekolah tidak menjawab.')],
])('the exam room outlives %s', (_, reason) => {
  openRoom()
  reject(reason)
  expect(screen.queryByRole('alert')).toBeNull()
  expect(answers()).not.toBeNull()
})

// The first message also contains "fetch", so it would get the third explanation if missing code
// were not recognised first.
test.each([
  [
    'Failed to fetch dynamically imported module: /assets/Room.js',
    'Aplikasi telah diperbarui. Silakan muat ulang halaman.',
  ],
  ['Network Error', 'Terjadi masalah koneksi. Silakan periksa koneksi internet Anda.'],
  ['Failed to fetch', 'Gagal memuat data. Silakan coba lagi.'],
  ['x is undefined', 'Terjadi kesalahan yang tidak terduga. Silakan coba lagi.'],
])('"%s" is explained as "%s"', (message, words) => {
  openRoom()
  fail(new Error(message))
  expect(screen.queryByText(words)).not.toBeNull()
})

test('what was typed survives three retries; then only a new page helps', async () => {
  openRoom()
  await user.type(answers()!, 'Jawaban saya')
  // The card counts the retries already used: the first failure reads 0/3, the third 2/3, and the
  // press after that spends the last one.
  for (const used of [0, 1, 2]) {
    reject('kabel tercabut')
    expect(answers()).toBeNull()
    screen.getByText('kabel tercabut')
    screen.getByText(`Percobaan: ${used}/3`)
    await press('Coba Lagi')
    // The text area is uncontrolled, so its text lives in the DOM node alone. Finding the text
    // again proves that the node stayed mounted behind the card.
    expect(answers()?.value).toBe('Jawaban saya')
  }
  reject('kabel tercabut')
  screen.getByRole('button', { name: 'Muat Ulang Halaman' })
})

let isBroken = true
function Fragile() {
  // State keeps the value from mounting, so "utuh" appears only if the component was mounted after
  // isBroken became false.
  const [opened] = useState(isBroken)
  if (isBroken) throw new Error('Data rusak')
  return <p>{opened ? 'lama' : 'utuh'}</p>
}

test('a screen that cannot be drawn shows the card, too, and is drawn anew', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  isBroken = true
  render(
    <GlobalErrorBoundary>
      <Fragile />
    </GlobalErrorBoundary>,
  )
  screen.getByText('Data rusak')
  // Has to come before the press, or the retry would throw again.
  isBroken = false
  await press('Coba Lagi')
  expect(screen.queryByText('utuh')).not.toBeNull()
})

test('one broken tab leaves the other alone, and reads its data again on a retry', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  isBroken = true
  // The spy only watches; the real method still runs.
  const invalidate = vi.spyOn(cache, 'invalidateQueries')
  render(
    <>
      <InfraErrorBoundary queryKeyToInvalidate={['siswa']}>
        <Fragile />
      </InfraErrorBoundary>
      <InfraErrorBoundary>Tab lain</InfraErrorBoundary>
    </>,
  )
  screen.getByText('Tab lain')
  const panel = within(screen.getByRole('alert'))
  panel.getByText('Gagal Memuat Komponen Pemantauan')
  await press('Lihat Rincian Teknis')
  panel.getByText(/KESALAHAN SYSTEM: Data rusak/)
  isBroken = false
  await press('Coba Muat Ulang Tab')
  screen.getByText('utuh')
  expect(invalidate).toHaveBeenCalledWith({ queryKey: ['siswa'] })
})
