/*
 * Checks that `useGuardedPeriod` holds the semester of unsaved grades while the school's active
 * one changes, and lets go of it once nothing is unsaved.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, screen, waitFor } from '@testing-library/react'
import { signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'

import { semesterApi } from '@/academic/periods/api'
import { cache, dataChanged } from '@/core/cache'
import { Toasts } from '@/ui/feedback/Toasts'

import { useGuardedPeriod } from './useGuardedPeriod'

/**
 * `Toasts` is drawn beside the hook because the test looks for the warning on the screen.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>
    {children}
    <Toasts />
  </QueryClientProvider>
)

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T01:00:00+07:00') }))

test('unsaved grades keep their semester when the school goes on to the next one', async () => {
  await signIn()
  const { result } = renderHook(() => useGuardedPeriod(), { wrapper })
  // The ids for saving and the toolbar's values are read as a pair, as they must not drift apart.
  const semester = () => [result.current.ids.semester_id, result.current.toolbarProps.values.semesterId]
  await waitFor(() => expect(semester()).toEqual(['tp-2026-ganjil', 'tp-2026-ganjil']))

  act(() => result.current.setUnsaved(true))
  const next = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true }
  const { id } = (await semesterApi.create(next)).data
  // The semester was made past the hook, through the API; this announces it.
  await act(() => dataChanged('semester'))
  // The warning proves that the hook has seen the new semester, so the old ids below are held and
  // not merely stale.
  await screen.findByText(/^Semester aktif sudah berganti/)
  expect(semester()).toEqual(['tp-2026-ganjil', 'tp-2026-ganjil'])

  act(() => result.current.setUnsaved(false))
  await waitFor(() => expect(semester()).toEqual([id, id]))
})
