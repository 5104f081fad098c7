/*
 * Makes socket notifications seen and heard while the component is mounted; it draws nothing
 * itself. The first touch on the page unlocks sound, and from then on one AudioContext serves
 * every chime. The toast comes first, since the other outputs depend on what the browser has and
 * allows.
 */
import { useEffect } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'

import { useParentEvent } from './ParentSocket'

/** Turns each notification into a toast, a system notification, a chime and a spoken sentence. */
export function ParentNotificationSound() {
  useEffect(() => {
    // Asks only while the parent has not decided; a granted or refused permission is left alone.
    if ('Notification' in window && Notification.permission === 'default') void Notification.requestPermission()
    // One controller removes all three listeners, at the first touch or on unmount. A tap fires
    // touchend and then click, so without the abort it would unlock twice.
    const listening = new AbortController()
    const unlock = () => {
      listening.abort()
      unlockSound()
    }
    for (const touch of ['click', 'touchend', 'keydown']) addEventListener(touch, unlock, { signal: listening.signal })
    return () => listening.abort()
  }, [])

  useParentEvent('notification', (payload) => {
    // With `||` an empty message falls through to the next source too, which `??` would let pass.
    const text = payload?.data?.message || payload?.message || 'Notifikasi baru'
    toast(text, { duration: 5000, icon: '📩' })
    if (document.hidden) notify(text)
    const length = chime()
    // A hidden page's timers may be held back for a minute.
    if (document.hidden) speak(text)
    else setTimeout(() => speak(text), length)
  })
  return null
}

let output: AudioContext | undefined
const audio = () => (output ??= new AudioContext())

/** Browsers let a page sound and speak only once somebody has touched it. */
function unlockSound() {
  speak('', 0)
  // The check has to come first, as audio() throws where the constructor does not exist.
  if (!('AudioContext' in window) || audio().state !== 'suspended') return
  audio()
    .resume()
    .then(() => logger.info('[ParentNotificationSound] AudioContext resumed by user interaction'))
    .catch(() => {}) // the toast still tells
}

function notify(body: string) {
  if (!('Notification' in window) || Notification.permission !== 'granted') return
  const icon = '/icons/logo.png'
  try {
    // Some mobile browsers have Notification yet throw when it is constructed. The shared tag
    // makes a new notice replace the previous one.
    const notice = new Notification('Kelvora Parent', {
      body,
      icon,
      badge: icon,
      tag: 'attendance-update',
      requireInteraction: true,
    })
    notice.addEventListener('click', () => window.focus())
  } catch (error) {
    logger.error('System notification failed:', error)
  }
}

const TONES = [880, 1174.66, 880, 1174.66]
const REPEATS = [0, 0.6, 1.2, 1.8]

/** Tells how many milliseconds it lasts. */
function chime() {
  try {
    const context = audio()
    if (context.state === 'suspended') void context.resume()
    for (const repeat of REPEATS) {
      for (const [n, hertz] of TONES.entries()) playTone(context, hertz, context.currentTime + repeat + n * 0.1)
    }
    // The last tone starts at 1.8 + 0.3 = 2.1 seconds and ends at 2.2, which leaves 0.2 seconds of
    // quiet before the speech.
    return 2400
  } catch (error) {
    logger.error('Failed to play notification sound:', error)
    return 0
  }
}

function playTone(context: AudioContext, hertz: number, start: number) {
  const [tone, stage] = [context.createOscillator(), context.createGain()]
  tone.frequency.value = hertz
  tone.connect(stage).connect(context.destination)
  // Fades in over 20 ms and out over the last 20 of 100, since a tone cut off abruptly clicks.
  stage.gain.setValueAtTime(0, start)
  stage.gain.linearRampToValueAtTime(0.3, start + 0.02)
  stage.gain.setValueAtTime(0.3, start + 0.08)
  stage.gain.linearRampToValueAtTime(0, start + 0.1)
  tone.start(start)
  tone.stop(start + 0.1)
}

function speak(text: string, volume = 1) {
  if (!('speechSynthesis' in window)) return
  // Drops whatever is still being spoken, so the newest message is heard at once instead of
  // queueing.
  speechSynthesis.cancel()
  speechSynthesis.speak(
    Object.assign(new SpeechSynthesisUtterance(text), { lang: 'id-ID', rate: 0.9, pitch: 1, volume }),
  )
}
