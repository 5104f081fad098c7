import { ignore } from './platform'

/** Times are seconds from its beginning. */
type Glide = { fromHertz: number; volume: number; faded: number; stop: number }

/** A sine tone that rises to 880 Hz while it fades. */
function glide(audio: AudioContext, { fromHertz, volume, faded, stop }: Glide) {
  const now = audio.currentTime
  const tone = audio.createOscillator()
  const stage = audio.createGain()
  tone.frequency.setValueAtTime(fromHertz, now).exponentialRampToValueAtTime(880, now + 0.3)
  stage.gain.setValueAtTime(volume, now).exponentialRampToValueAtTime(0.01, now + faded)
  tone.connect(stage).connect(audio.destination)
  tone.start(now)
  tone.stop(now + stop)
  return tone
}

export function playAudioTestChime() {
  try {
    const audio = new AudioContext()
    const tone = glide(audio, { fromHertz: 587.33, volume: 0.3, faded: 0.8, stop: 0.85 })
    tone.addEventListener('ended', () => void audio.close().catch(ignore))
  } catch {
    // A device without sound stays silent.
  }
}

/** Rings until what it returns is called. */
export function ring() {
  try {
    const audio = new AudioContext()
    const beep = () => {
      if (audio.state === 'suspended') audio.resume().catch(ignore)
      glide(audio, { fromHertz: 440, volume: 0.1, faded: 0.4, stop: 0.4 })
    }
    beep()
    const timer = setInterval(beep, 2500)
    return () => {
      clearInterval(timer)
      audio.close().catch(ignore)
    }
  } catch {
    return ignore
  }
}
