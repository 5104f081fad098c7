import { logger } from './logger'

/** In seconds from the call: when it begins, is still silent, is loudest, has faded and stops. */
type Note = [hertz: number, begin: number, silent: number, loudest: number, faded: number, stop: number]
type Tone = { wave: OscillatorType; volume: number; notes: Note[] }

const tones = {
  prepare: {
    wave: 'sine',
    volume: 0.1,
    notes: [
      [523.25, 0, 0, 0.04, 0.4, 0.45],
      [659.25, 0.08, 0, 0.12, 0.5, 0.55],
    ],
  },
  start: {
    wave: 'triangle',
    volume: 0.15,
    notes: [
      [523.25, 0, 0, 0.03, 0.35, 0.4],
      [659.25, 0.12, 0.12, 0.15, 0.47, 0.52],
      [783.99, 0.24, 0.24, 0.27, 0.84, 0.89],
    ],
  },
  alert: {
    wave: 'sine',
    volume: 0.18,
    notes: [
      [880, 0, 0, 0.02, 0.1, 0.14],
      [987.77, 0.14, 0.14, 0.16, 0.24, 0.28],
      [1174.66, 0.28, 0.28, 0.3, 0.5, 0.54],
    ],
  },
} satisfies Record<string, Tone>

let audio: AudioContext | undefined

/** Makes the page able to sound, which browsers allow once somebody has touched it. */
export async function prepareSessionAlert() {
  if (!('AudioContext' in globalThis)) return
  try {
    audio ??= new AudioContext()
    if (audio.state !== 'running') await audio.resume()
  } catch (error) {
    logger.warn('Alert tones are not available', error)
  }
}
// At every touch, for phones take the sound away during a call.
for (const touch of ['pointerup', 'keydown']) addEventListener(touch, () => void prepareSessionAlert())

function play({ wave, volume, notes }: Tone) {
  if (audio?.state !== 'running') return
  const now = audio.currentTime
  try {
    for (const [hertz, begin, silent, loudest, faded, stop] of notes) {
      const tone = audio.createOscillator()
      const stage = audio.createGain()
      tone.type = wave
      tone.frequency.value = hertz
      tone.connect(stage).connect(audio.destination)
      stage.gain.setValueAtTime(0, now + silent)
      stage.gain.linearRampToValueAtTime(volume, now + loudest)
      stage.gain.exponentialRampToValueAtTime(0.001, now + faded)
      tone.start(now + begin)
      tone.stop(now + stop)
    }
  } catch (error) {
    logger.warn('Alert tone failed', error)
  }
}

export const playPrepareTone = () => play(tones.prepare)
export const playStartTone = () => play(tones.start)
export const playAlertTone = () => play(tones.alert)

/** A lesson may be opened, has begun, or waits beyond the school's tolerance. */
type Phase = 'PREPARE' | 'START' | 'LATE'

/** Calls a teacher to his lesson by ear, by hand and, where he has allowed it, on the device's own screen. */
export function playSessionAlert(phase: Phase, title: string, body: string, url?: string) {
  if (phase === 'PREPARE') playPrepareTone()
  else if (phase === 'START') {
    playStartTone()
    vibrate(200)
  } else {
    playAlertTone()
    vibrate([200, 100, 200])
  }
  notify(phase, title, body, url)
}

/** The user has answered: whatever still shakes stops. */
export const acknowledgeSessionAlert = () => vibrate(0)

const vibrate = (pattern: VibratePattern) => {
  // Before the first touch browsers refuse, and complain in the console.
  if ('vibrate' in navigator && navigator.userActivation?.hasBeenActive !== false) navigator.vibrate(pattern)
}

function notify(phase: Phase, title: string, body: string, url?: string) {
  if (!('Notification' in window) || Notification.permission !== 'granted') return
  try {
    const notice = new Notification(title, {
      body,
      icon: '/favicon.png',
      badge: '/favicon.png',
      tag: `session-alert-${phase.toLowerCase()}`,
      requireInteraction: phase === 'LATE',
    })
    if (!url) return
    notice.onclick = () => {
      acknowledgeSessionAlert()
      window.focus()
      location.assign(url)
      notice.close()
    }
  } catch (error) {
    logger.warn('Notification failed', error) // phones allow them only to service workers
  }
}
