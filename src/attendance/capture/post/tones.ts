const tones = {
  success: { wave: 'sine', hertz: 880, risesTo: 1320, volume: 0.15, seconds: 0.15 },
  warning: { wave: 'sine', hertz: 440, risesTo: 0, volume: 0.2, seconds: 0.25 },
  error: { wave: 'sawtooth', hertz: 220, risesTo: 0, volume: 0.2, seconds: 0.3 },
} as const

/** Browsers allow only a few. */
let audio: AudioContext | undefined

/** The post's own tones: besides recorded and refused, it hears who is late. */
export function playSatpamTone(kind: keyof typeof tones) {
  const { wave, hertz, risesTo, volume, seconds } = tones[kind]
  try {
    audio ??= new AudioContext()
    if (audio.state === 'suspended') audio.resume().catch(() => {})
    const now = audio.currentTime
    const tone = new OscillatorNode(audio, { type: wave })
    const stage = new GainNode(audio)
    tone.frequency.setValueAtTime(hertz, now)
    if (risesTo) tone.frequency.exponentialRampToValueAtTime(risesTo, now + 0.12)
    stage.gain.setValueAtTime(volume, now).exponentialRampToValueAtTime(0.01, now + seconds)
    tone.connect(stage).connect(audio.destination)
    tone.start(now)
    tone.stop(now + seconds)
  } catch {
    // The toast tells the same.
  }
}
