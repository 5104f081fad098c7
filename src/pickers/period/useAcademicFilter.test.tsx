/*
 * Runs `useAcademicFilter` by itself, with the app's shared `cache` as query client. The first
 * test takes one screen through a chain of choices, each building on the one before, so their
 * order matters. The second makes the reads of the periods fail and looks at what the filter falls
 * back on.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import { answerOnce, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'

import { useAcademicFilter } from './useAcademicFilter'

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

// Only `Date` is faked. Real timers go on, and both `waitFor` and the debounced search depend on
// them.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T01:00:00+07:00') }))

test('a screen starts in the period at work; another year brings its own semester', async () => {
  await signIn()
  const changed = vi.fn<() => void>()
  const { result } = renderHook(
    () => useAcademicFilter({ enableKelas: true, searchDebounceMs: 30, onFilterChange: changed }),
    { wrapper },
  )
  await waitFor(() => expect(result.current.values.semesterId).toBe('tp-2026-ganjil'))
  expect(result.current.activeTpYear).toMatchObject({ id: 'tp-2026', nama: 'TP 2026/2027', is_active: true })

  act(() => result.current.toolbarProps.setSemesterId('tp-2026-genap'))
  expect(result.current.values.semesterId).toBe('tp-2026-genap')
  // No semester is chosen after this: changing the year clears the old choice, and the new year
  // supplies its own.
  act(() => result.current.toolbarProps.setTahunPelajaranId('tp-2025'))
  await waitFor(() => expect(result.current.values.semesterId).toMatch(/^tp-2025-/))
  expect(result.current.selectedTahunPelajaranNama).toBe('2025/2026')

  await waitFor(() => expect(result.current.toolbarProps.kelasOptions.length).toBeGreaterThan(30))
  act(() => result.current.toolbarProps.setKelasId('x-akl-1'))
  act(() => result.current.toolbarProps.setTingkat('11'))
  // The class chosen a moment ago is dropped together with the grade it was chosen under.
  expect(result.current.values.kelasId).toBe('')
  expect(result.current.toolbarProps.kelasOptions.every(({ raw }) => raw.tingkat === 11)).toBe(true)
  // One call for each choice so far: semester, year, class and grade. Clearing the class along
  // with the grade adds none.
  expect(changed).toHaveBeenCalledTimes(4)

  act(() => result.current.toolbarProps.setTingkat(''))
  act(() => result.current.toolbarProps.setKelasId('xii-mplb-2'))
  act(() => result.current.toolbarProps.setPeriod('tp-2026', 'tp-2026-ganjil'))
  // Going back to the period at work narrows the classes to active ones again, and the chosen
  // class must still be on offer once loading has ended.
  const namesChosen = () => result.current.toolbarProps.kelasOptions.some(({ value }) => value === 'xii-mplb-2')
  await waitFor(() => expect([result.current.toolbarProps.isLoadingKelas, namesChosen()]).toEqual([false, true]))

  act(() => result.current.setSearchQuery('akl'))
  // Still empty, as the 30 ms set above have not passed yet.
  expect(result.current.debouncedSearchQuery).toBe('')
  await waitFor(() => expect(result.current.debouncedSearchQuery).toBe('akl'))
})

test('without an answer the period last seen in this school serves, and never that of another one', async () => {
  await signIn()
  const read = () => renderHook(() => useAcademicFilter(), { wrapper })
  const first = read()
  await waitFor(() => expect(first.result.current.values.semesterId).not.toBe(''))
  act(() => first.result.current.toolbarProps.setTahunPelajaranId('tp-2025'))
  await waitFor(() => expect(first.result.current.values.semesterId).toMatch(/^tp-2025-/))
  first.unmount()

  // Emptying the cache leaves only what the browser's storage remembers. Two failures are queued
  // for each path, so that a second try fails as well.
  const fail = () => {
    cache.clear()
    for (const path of ['/academic/tahun-pelajaran', '/academic/semester']) {
      answerOnce('get', path, { status: 500 })
      answerOnce('get', path, { status: 500 })
    }
  }
  fail()
  const offline = read()
  // Read at once, without waiting: the remembered period is there from the first render. It is the
  // one at work, not the year 2025 chosen before.
  expect(offline.result.current.values).toMatchObject({ tahunPelajaranId: 'tp-2026', semesterId: 'tp-2026-ganjil' })
  offline.unmount()

  // The same record under another school's `tenant_id` must not be used, so the year stays empty.
  const seen = JSON.parse(localStorage.getItem('kelvora_cached_tp')!)
  localStorage.setItem('kelvora_cached_tp', JSON.stringify({ ...seen, tenant_id: 'sekolah-lain' }))
  fail()
  const elsewhere = read()
  expect(elsewhere.result.current.values.tahunPelajaranId).toBe('')
})
