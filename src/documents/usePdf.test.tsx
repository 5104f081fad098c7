/*
 * Checks that usePdf draws its document again after its component was hidden and shown, and after
 * a return to the window.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { Activity, useState, type ReactNode } from 'react'
import { expect, test } from 'vitest'

import type { GenerationRequest } from './rules'
import { usePdf } from './usePdf'

test('what was drawn before somebody left for another tab is not handed out when they come back', async () => {
  const request = { missing: [] } as unknown as GenerationRequest
  let show: (isShown: boolean) => void
  function Desk({ children }: { children: ReactNode }) {
    const [isShown, set] = useState(true)
    show = set
    return <Activity mode={isShown ? 'visible' : 'hidden'}>{children}</Activity>
  }
  const generate = async () => new Blob()
  const { result } = renderHook(() => usePdf(request, generate), { wrapper: Desk })
  // Drawing starts 500 ms after a change, so waiting gets more than the usual second.
  const isReady = () => waitFor(() => expect(result.current.isCurrent).toBe(true), { timeout: 2000 })
  await isReady()
  const before = result.current.pdf
  act(() => show(false))
  // Hiding ran the effect's cleanup, which raised the attempt; the job is therefore new and the
  // old document no longer current.
  act(() => show(true))
  expect(result.current.isCurrent).toBe(false)
  await isReady()
  expect(result.current.pdf).not.toBe(before)

  // Nor from another window.
  const shown = result.current.pdf!
  expect(await result.current.renew(shown)).toBe(shown)
  // The page is not hidden here, so this counts as a visit and outweighs the document's young age.
  document.dispatchEvent(new Event('visibilitychange'))
  await act(async () => expect(await result.current.renew(shown)).not.toBe(shown))
})
