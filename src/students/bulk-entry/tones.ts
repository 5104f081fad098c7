/*
 * Names three short synthesised sounds by what they signal, and plays the one whose key is given
 * through `playTone`.
 */
import { playTone, type Tone } from '@/ui/feedback/tone'

const tones = {
  success: { wave: 'sine', hertz: 880, glide: [1320, 0.12], volume: 0.3, seconds: 0.15 },
  error: { wave: 'sawtooth', hertz: 220, volume: 0.3, seconds: 0.25 },
  shutter: { wave: 'square', hertz: 600, glide: [150, 0.08], volume: 0.4, seconds: 0.08 },
} satisfies Record<string, Tone>

export const playRegisterTone = (kind: keyof typeof tones) => playTone(tones[kind])
