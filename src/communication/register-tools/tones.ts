type Tone = { wave: OscillatorType; from: number; to: number; glide: number; volume: number; seconds: number }

const tones = {
  success: { wave: 'sine', from: 880, to: 1320, glide: 0.12, volume: 0.3, seconds: 0.15 },
  error: { wave: 'sawtooth', from: 220, to: 220, glide: 0.25, volume: 0.3, seconds: 0.25 },
  shutter: { wave: 'square', from: 600, to: 150, glide: 0.08, volume: 0.4, seconds: 0.08 },
} satisfies Record<string, Tone>

/** Unlike the gate's tones, so that nobody takes a pairing for an arrival. */
export function playTone(name: keyof typeof tones) {
  const { wave, from, to, glide, volume, seconds } = tones[name]
  try {
    const context = new AudioContext()
    const now = context.currentTime
    const tone = context.createOscillator()
    const stage = context.createGain()
    tone.type = wave
    tone.frequency.setValueAtTime(from, now).exponentialRampToValueAtTime(to, now + glide)
    stage.gain.setValueAtTime(volume, now).exponentialRampToValueAtTime(0.01, now + seconds)
    tone.connect(stage).connect(context.destination)
    // Browsers allow only a few at a time, and hundreds of people come by.
    tone.addEventListener('ended', () => void context.close())
    tone.start(now)
    tone.stop(now + seconds)
  } catch {
    // The toast tells the same.
  }
}
