export type Tone = {
  wave: OscillatorType
  hertz: number
  /** Where its pitch goes, and how soon. */
  glide?: [hertz: number, seconds: number]
  volume: number
  /** The volume at its end. */
  fadesTo?: number
  seconds: number
}

/** Browsers allow only a few at a time, and hundreds of people come by. */
let audio: AudioContext | undefined

/** A short tone that fades. Each post has tones of its own, so that nobody takes a pairing for an arrival. */
export function playTone({ wave, hertz, glide, volume, fadesTo = 0.01, seconds }: Tone) {
  try {
    audio ??= new AudioContext()
    if (audio.state !== 'running') audio.resume().catch(() => {})
    const now = audio.currentTime
    const tone = audio.createOscillator()
    const stage = audio.createGain()
    tone.type = wave
    tone.frequency.setValueAtTime(hertz, now)
    if (glide) tone.frequency.exponentialRampToValueAtTime(glide[0], now + glide[1])
    stage.gain.setValueAtTime(volume, now).exponentialRampToValueAtTime(fadesTo, now + seconds)
    tone.connect(stage).connect(audio.destination)
    tone.start(now)
    tone.stop(now + seconds)
  } catch {
    // A device without sound still shows the toast.
  }
}
