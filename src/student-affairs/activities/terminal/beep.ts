type Tone = {
  wave: OscillatorType
  hertz: number
  rise?: [hertz: number, seconds: number]
  gain: number
  seconds: number
}

const tones = {
  kbm: { wave: 'sine', hertz: 587.33, rise: [1174.66, 0.15], gain: 0.2, seconds: 0.28 },
  success: { wave: 'sine', hertz: 880, rise: [1320, 0.12], gain: 0.18, seconds: 0.2 },
  error: { wave: 'sawtooth', hertz: 220, gain: 0.25, seconds: 0.3 },
} satisfies Record<string, Tone>

export type ToneKind = keyof typeof tones

export function playTerminalBeep(kind: ToneKind) {
  const { wave, hertz, rise, gain, seconds }: Tone = tones[kind]
  try {
    const audio = new AudioContext()
    const now = audio.currentTime
    const tone = audio.createOscillator()
    const stage = audio.createGain()
    tone.type = wave
    tone.frequency.setValueAtTime(hertz, now)
    if (rise) tone.frequency.exponentialRampToValueAtTime(rise[0], now + rise[1])
    stage.gain.setValueAtTime(gain, now)
    stage.gain.exponentialRampToValueAtTime(0.01, now + seconds)
    tone.connect(stage).connect(audio.destination)
    tone.start(now)
    tone.stop(now + seconds)
    // Browsers allow only a few contexts at a time, and a queue at the terminal is long.
    setTimeout(() => void audio.close().catch(() => {}), 1000)
  } catch {
    // A device without sound still shows the toast.
  }
}
