import { useEffect, useMemo, useRef } from 'react'

import { logger } from '@/core/logger'

/** Told apart without looking: one high tone, or two low ones. */
const patterns = {
  success: { again: 0, hertz: 1200, seconds: 0.2, volume: 0.2 },
  /** A code has been read; what comes of it is not known yet. */
  scan: { again: 0, hertz: 880, seconds: 0.15, volume: 0.12 },
  refusal: { again: 350, hertz: 400, seconds: 0.3, volume: 0.3 },
}

// Exponential ramps cannot reach zero; sudden steps click.
const SILENCE = 0.0001
const RAMP = 0.02

function playTone(context: AudioContext, { hertz, seconds, volume }: typeof patterns.success) {
  const now = context.currentTime
  const tone = context.createOscillator()
  const stage = context.createGain()
  tone.frequency.value = hertz
  tone.connect(stage)
  stage.connect(context.destination)
  stage.gain.setValueAtTime(SILENCE, now)
  stage.gain.exponentialRampToValueAtTime(volume, now + RAMP)
  stage.gain.exponentialRampToValueAtTime(SILENCE, now + seconds - RAMP)
  tone.start(now)
  tone.stop(now + seconds)
}

/** Until the user has touched the page, browsers leave this waiting. */
const wake = (context: AudioContext) =>
  Promise.race([context.resume().catch(() => {}), new Promise((resolve) => setTimeout(resolve, 300))])

/** Confirms taps and scans by ear. */
export function useAudioFeedback() {
  const audio = useRef<AudioContext>(undefined)
  useEffect(
    () => () => {
      // Browsers allow only a few at a time.
      void audio.current?.close().catch(() => {})
      audio.current = undefined
    },
    [],
  )

  return useMemo(
    () => ({
      /** `success`, `scan`, or anything else for a refusal. */
      playBeep: async (kind = 'success') => {
        const pattern = kind === 'success' || kind === 'scan' ? patterns[kind] : patterns.refusal
        try {
          const context = (audio.current ??= new AudioContext())
          if (context.state === 'suspended') await wake(context)
          // Tones of a silent page would all sound together at its first touch.
          if (context.state !== 'running') return
          playTone(context, pattern)
          if (pattern.again) setTimeout(() => context.state === 'running' && playTone(context, pattern), pattern.again)
        } catch (error) {
          logger.warn('Audio feedback failed', error)
        }
      },
    }),
    [],
  )
}
