import { QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import toast from 'react-hot-toast'
import { expect, test, vi } from 'vitest'

import { cache, useWrite } from './cache'
import { Failure } from './request'

test.each([
  [undefined, [['Gagal menyimpan: Jaringan terputus.']]],
  // The caller has a toast of its own.
  [false, []],
] as const)(
  'a save that fails after its form has been closed is told all the same, and once',
  async (failed, toasts) => {
    const told = vi.spyOn(toast, 'error')
    let fail: (reason: Error) => void = () => {}
    const saving = new Promise<void>((_, reject) => (fail = reject))
    const { result, unmount } = renderHook(() => useWrite(() => saving, [], { failed }), {
      wrapper: ({ children }) => <QueryClientProvider client={cache}>{children}</QueryClientProvider>,
    })
    act(() => result.current.mutate())
    unmount()
    await act(async () => fail(new Failure('Jaringan terputus.')))
    expect(told.mock.calls).toEqual(toasts)
  },
)
