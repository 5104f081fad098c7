/*
 * Runs the import dialog through one whole story with fake timers and a scripted server: a
 * refusal, a retry with the same file, a slow answer and a fresh start. Each call of `send` takes
 * the next entry of `answers`, so their order matters.
 */
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'

import { Failure } from '@/core/request'

import { ExcelImportModal } from './ExcelImportModal'

afterEach(() => {
  vi.useRealTimers()
  cleanup()
})

/**
 * Advances the fake clock inside `act` and lets pending promises settle, so the state updates are
 * rendered before the next check.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const counter = (label: string) => within(screen.getByText(label).parentElement!).getByText(/^\d+$/).textContent

test('a sheet is refused, corrected, processed by a slow server, and its rejected rows are listed', async () => {
  vi.useFakeTimers()
  const reload = vi.fn<() => void>()
  const answers = [
    () => Promise.reject(new Failure('Kolom NISN tidak ada.')),
    async () => {
      await new Promise((done) => setTimeout(done, 4000))
      return { success: true, data: null, created: 3, errors: ['Baris 4: ganda', {}] }
    },
  ]
  const send = (_: File, progress: (percent: number) => void) => {
    progress(100)
    progress(100) // browsers may report the end twice
    return answers.shift()!()
  }
  render(
    <ExcelImportModal
      isOpen
      title="Import"
      onClose={() => {}}
      onDownloadTemplate={async () => {}}
      onImport={send}
      onSuccess={reload}
    />,
  )
  const file = new File(['x'], 'siswa.xlsx')
  fireEvent.change(screen.getByLabelText('Berkas Excel'), { target: { files: [file] } })
  fireEvent.click(screen.getByText('Mulai Impor'))
  await pass(0)
  screen.getByText('Kolom NISN tidak ada.')
  expect(reload).not.toHaveBeenCalled()

  fireEvent.click(screen.getByText('Mulai Impor'))
  // The simulated bar waits 2000 ms before its first step, so it still stands at 0 here.
  await pass(1900)
  screen.getByText('0%')
  await pass(1200) // 5, 10, 14
  screen.getByText('14%')
  expect(screen.queryByLabelText('Tutup dialog')).toBeNull()
  await pass(1500)
  // With `data` null the counts are read from the answer itself. It has no `failed`, so the last
  // counter shows its two errors.
  expect(['Dibuat', 'Update', 'Tetap', 'Gagal'].map(counter)).toEqual(['3', '0', '0', '2'])
  screen.getByText('Baris 4: ganda')
  expect(reload).toHaveBeenCalledOnce()

  fireEvent.click(screen.getByText('Impor Berkas Lain'))
  expect(screen.getByText('Mulai Impor').getAttribute('aria-busy')).not.toBe('true')
})
