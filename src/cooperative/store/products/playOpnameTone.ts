/**
 * Sounds a short tone, high and soft for success, low, harsh and longer for an error. Each call
 * builds its own audio graph, and trouble with it ends in a warning, not in the caller.
 */
const success = { wave: 'sine', hertz: 800, gain: 0.07, seconds: 0.12 } as const
const failure = { wave: 'sawtooth', hertz: 150, gain: 0.1, seconds: 0.25 } as const

/** For whoever counts with their eyes on the shelf. */
export function playOpnameTone(kind: 'success' | 'error') {
  if (typeof AudioContext === 'undefined') return
  const { wave, hertz, gain, seconds } = kind === 'success' ? success : failure
  try {
    const audio = new AudioContext()
    const oscillator = new OscillatorNode(audio, { type: wave, frequency: hertz })
    const volume = new GainNode(audio)
    // An exponential ramp cannot reach 0, so it fades to 0.001.
    volume.gain.setValueAtTime(gain, audio.currentTime).exponentialRampToValueAtTime(0.001, audio.currentTime + seconds)
    oscillator.connect(volume).connect(audio.destination)
    // Browsers limit open contexts, so each is closed after its tone.
    oscillator.addEventListener('ended', () => void audio.close())
    oscillator.start()
    oscillator.stop(audio.currentTime + seconds)
  } catch (error) {
    console.warn('Audio feedback failed:', error)
  }
}
