/*
 * Checks the connection pill and the latency hook behind it with clocks that the tests move by
 * hand. The first test renders the panel without a socket, where the time of the HTTP request is
 * shown; the second drives the hook alone through a hand-made socket. Both use the app's real
 * cache and connection store, which outlive a test and so have to be reset.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, render, renderHook, screen } from '@testing-library/react'
import { answerOnce, openNewSchool } from '@tests/app'
import { afterEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { useConnection } from '@/core/socket'

import NetworkStatusPanel from './NetworkStatusPanel'
import { useSocketLatency } from './useSocketLatency'

// Unmounts first, while the fake clock still stands, so that the hook's cleanup meets the timers
// it was started with.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  useConnection.setState({ socket: undefined, isConnected: false })
})

/**
 * Takes the app's own cache rather than a new one, so answers carry over between renders.
 */
const show = (panel = <NetworkStatusPanel />) =>
  render(panel, { wrapper: (props) => <QueryClientProvider client={cache} {...props} /> })

test('before the sign-in the time of a request counts, whichever way it goes', async () => {
  openNewSchool()
  // Only `performance` is faked. The real timers go on, and `findByRole` needs them to poll.
  vi.useFakeTimers({ toFake: ['performance'] })
  const { unmount } = show()
  vi.advanceTimersByTime(40)
  const local = await screen.findByRole('img', {
    name: /^Jaringan Lokal .* · HTTP RTT: 40ms · Server: sekolah-latihan-1$/,
  })
  expect(local.textContent).toBe('Lokal|40ms|#1')
  unmount()

  // Without this the second panel would be given the first one's answer.
  cache.clear()
  const data = { access_route: 'TUNNEL', access_label: 'Awan' }
  answerOnce('get', '/auth/tenant-info', { body: { success: true, data } })
  show(<NetworkStatusPanel compact />)
  // 1020 ms is 1.02 s, shown with one decimal as `1.0s`.
  vi.advanceTimersByTime(1020)
  expect((await screen.findByRole('img', { name: /^Terowongan Cloud/ })).textContent).toBe('T|1.0s|#1')
})

test('one probe at a time; an answer that does not come counts as lost, and one that comes late as back', () => {
  vi.useFakeTimers()
  // Collects the callbacks of the probes, so that the test decides when each is answered, or
  // whether it is.
  const answers: (() => void)[] = []
  const socket = {
    on: () => {},
    off: () => {},
    emit: (_event: string, _at: number, answer: () => void) => answers.push(answer),
  }
  useConnection.setState({ socket: socket as never, isConnected: true })
  const { result, unmount } = renderHook(() => useSocketLatency())
  const later = (ms: number) => act(() => void vi.advanceTimersByTime(ms))

  later(60)
  act(() => answers[0]!())
  expect(result.current).toEqual({ latencyMs: 60, signalLevel: 3, isConnected: true })
  later(3900) // the second probe is sent after 2000 ms and not answered
  expect(answers).toHaveLength(2)
  // 60 + 3900 + 2050 = 6010 ms in all.
  later(2050)
  expect(result.current).toEqual({ signalLevel: 0, isConnected: false })
  act(() => answers[1]!())
  expect(result.current).toMatchObject({ signalLevel: 1, isConnected: true })
  unmount()
  // Probes that went on after the unmount would pile up in `answers` during these ten seconds.
  vi.advanceTimersByTime(10_000)
  expect(answers.length).toBeLessThan(4)
})
