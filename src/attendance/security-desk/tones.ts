import { playTone, type Tone } from '@/ui/feedback/tone'

const tones = {
  success: { wave: 'sine', hertz: 880, glide: [1320, 0.12], volume: 0.15, seconds: 0.15 },
  warning: { wave: 'sine', hertz: 440, volume: 0.2, seconds: 0.25 },
  error: { wave: 'sawtooth', hertz: 220, volume: 0.2, seconds: 0.3 },
} satisfies Record<string, Tone>

/** The post's own tones: besides recorded and refused, it hears who is late. */
export const playSatpamTone = (kind: keyof typeof tones) => playTone(tones[kind])
