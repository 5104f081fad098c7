import { renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'

import { logger } from '@/core/logger'

import { useAudioFeedback } from './useAudioFeedback'

afterEach(() => void vi.unstubAllGlobals())

const ramp = () => ({ setValueAtTime: () => {}, exponentialRampToValueAtTime: () => {} })

/** Notes the frequency and length of every tone. */
function listen(state: string) {
  const tones: string[] = []
  class Audio {
    state = state
    /**
     * Not zero, so that a stop time given without adding the current time would show as a wrong
     * length.
     */
    currentTime = 10
    /**
     * Never settles, so `playBeep` gets past a suspended context only by its own limit of 300 ms.
     */
    resume = () => new Promise(() => {})
    close = () => Promise.resolve()
    createGain = () => ({ connect: () => {}, gain: ramp() })
    createOscillator() {
      const frequency = { value: 0 }
      // Rounded, because 10.2 - 10 is not exactly 0.2.
      const stop = (at: number) => tones.push(`${frequency.value} Hz, ${(at - this.currentTime).toFixed(1)} s`)
      return { frequency, connect: () => {}, start: () => {}, stop }
    }
  }
  vi.stubGlobal('AudioContext', Audio)
  return tones
}

test('one high tone for success, two low ones for everything else', async () => {
  const tones = listen('running')
  const { result } = renderHook(useAudioFeedback)
  await result.current.playBeep()
  expect(tones).toEqual(['1200 Hz, 0.2 s'])
  await result.current.playBeep('')
  // The second low tone comes from a timer 350 ms later, after `playBeep` has resolved, hence the
  // waiting.
  await waitFor(() => expect(tones.slice(1)).toEqual(['400 Hz, 0.3 s', '400 Hz, 0.3 s']))
})

test('a page that may not sound yet stays silent, and one that cannot says so only in the log', async () => {
  const tones = listen('suspended')
  const { result } = renderHook(useAudioFeedback)
  await result.current.playBeep()
  expect(tones).toEqual([])

  vi.stubGlobal('AudioContext', undefined)
  const warn = vi.spyOn(logger, 'warn')
  // A fresh hook, because the first one keeps the context it has made and would not call the
  // constructor again.
  await renderHook(useAudioFeedback).result.current.playBeep()
  expect(warn).toHaveBeenCalledWith('Audio feedback failed', expect.any(TypeError))
})
