/*
 * Checks two habits of the shared `cache`: that a failed save is still reported once its form is
 * gone, and which queries are read again when the page wakes. Both tables run against the real
 * `cache` and not a fresh one, so each query case has a key of its own; a repeated key would find
 * the earlier case's data.
 */
import { QueryClientProvider, QueryObserver, type QueryObserverOptions } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import toast from 'react-hot-toast'
import { expect, test, vi } from 'vitest'

import { cache, useWrite } from './cache'
import { Failure } from './request'
import { getTenantToday } from './time'

test.each([
  [undefined, [['Gagal menyimpan: Jaringan terputus.']]],
  // The caller has a toast of its own.
  [false, []],
] as const)(
  'a save that fails after its form has been closed is told all the same, and once',
  async (failed, toasts) => {
    const told = vi.spyOn(toast, 'error')
    let fail: (reason: Error) => void = () => {}
    // The promise's function runs at once, so `fail` is already the real reject when the hook
    // renders.
    const saving = new Promise<void>((_, reject) => (fail = reject))
    const { result, unmount } = renderHook(() => useWrite(() => saving, [], { failed }), {
      wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
    })
    act(() => result.current.mutate())
    // Unmounting comes before the failure: callbacks given to `mutate` itself no longer run then,
    // so the toast has to come from elsewhere.
    unmount()
    await act(async () => fail(new Failure('Jaringan terputus.')))
    expect(told.mock.calls).toEqual(toasts)
  },
)

/**
 * Data one day old (86,400,000 ms) that mounting does not refresh, so any read counted would come
 * from waking.
 */
const ofYesterday = { initialData: '', initialDataUpdatedAt: Date.now() - 86_400_000, refetchOnMount: false }

// The number counts all reads: 2 is the first one and one on waking, 1 the first alone, 0 none.
test.each<[string, QueryObserverOptions, number]>([
  ["asked for by today's date", { queryKey: ['kelas', { tanggal: getTenantToday() }] }, 2],
  ['polled', { queryKey: ['kelas', 'polled'], refetchInterval: () => 60_000 }, 2],
  ['marked', { queryKey: ['kelas', 'marked'], meta: { readOnWaking: true } }, 2],
  ['still fresh', { queryKey: ['kelas', getTenantToday()], staleTime: 60_000 }, 1],
  ['of no day', { queryKey: ['kelas', '2020-01-01'] }, 1],
  ["yesterday's, which the new day reads", { ...ofYesterday, queryKey: ['kelas', getTenantToday(), 'old'] }, 0],
])('on waking, what is %s is read again, or not', async (_, options, reads) => {
  // Mounting makes the client listen for the page's return to view; without it the event below
  // would reach no query.
  cache.mount()
  const queryFn = vi.fn<() => Promise<string>>().mockResolvedValue('answer')
  const stop = new QueryObserver(cache, { staleTime: 0, ...options, queryFn }).subscribe(() => {})
  // The first read must have ended, or a second would merge with it and not be counted.
  await vi.waitFor(() => expect(cache.isFetching()).toBe(0))
  dispatchEvent(new Event('visibilitychange'))
  // One turn of the timer lets a read caused by the event begin, wanted or not, before the count.
  await new Promise((resolve) => setTimeout(resolve))
  expect(queryFn).toHaveBeenCalledTimes(reads)
  // Ends the observer, and with it the polled case's timer.
  stop()
  cache.unmount()
})
