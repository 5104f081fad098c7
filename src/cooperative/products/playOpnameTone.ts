import { playTone, type Tone } from '@/ui/feedback/tone'

const tones = {
  success: { wave: 'sine', hertz: 800, volume: 0.07, fadesTo: 0.001, seconds: 0.12 },
  error: { wave: 'sawtooth', hertz: 150, volume: 0.1, fadesTo: 0.001, seconds: 0.25 },
} satisfies Record<string, Tone>

/** For whoever counts with their eyes on the shelf. */
export const playOpnameTone = (kind: keyof typeof tones) => playTone(tones[kind])
