/*
 * Plays a terminal tone by its name.
 */
import { playTone, type Tone } from '@/ui/feedback/tone'

/**
 * `satisfies` checks each entry as a Tone yet keeps the literal keys, from which ToneKind is
 * derived.
 */
const tones = {
  kbm: { wave: 'sine', hertz: 587.33, glide: [1174.66, 0.15], volume: 0.2, seconds: 0.28 },
  success: { wave: 'sine', hertz: 880, glide: [1320, 0.12], volume: 0.18, seconds: 0.2 },
  error: { wave: 'sawtooth', hertz: 220, volume: 0.25, seconds: 0.3 },
} satisfies Record<string, Tone>

export type ToneKind = keyof typeof tones

export const playTerminalBeep = (kind: ToneKind) => playTone(tones[kind])
