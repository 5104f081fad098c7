/*
 * Records sound from the microphone and hands it over as a voice note with a data URL. Each
 * recording is a `Take` held in a ref, and `end` closes it, either keeping or dropping it. The
 * note is built only when the recorder reports its stop, so the flag on the take has to be set
 * before that. Seconds on the screen come from a clock that also gives the duration.
 */
import { useEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { browser, stopTracks } from '@/communication/media/api'
import { readAsDataUrl } from '@/core/files'
import { inSession } from '@/core/work'

import { VOICE_NOTE, type Attachment } from './rules'

/**
 * The fields fill up one after the other while recording starts, so a take may be closed with some
 * of them still missing.
 */
type Take = {
  recorder?: MediaRecorder
  stream?: MediaStream
  clock?: ReturnType<typeof setInterval>
  isDropped?: boolean
}

function release(take: Take) {
  clearInterval(take.clock)
  // Stopping comes before the tracks are closed. It makes the recorder deliver its last data and
  // then its `stop` event, which runs `finish`.
  if (take.recorder?.state === 'recording') take.recorder.stop()
  stopTracks(take.stream)
}

/** Records a voice note. Leaving the conversation closes the microphone and sends nothing. */
export function useVoiceRecorder(onRecorded: (note: Attachment) => void) {
  /** Nothing while it does not record. */
  const [seconds, setSeconds] = useState<number>()
  const current = useRef<Take>(undefined)

  // Kept in state so that it stays the same function, and the effect below cleans up only when the
  // component goes away.
  const [end] = useState(() => (isDropped: boolean) => {
    // The flag is written before the release, because `finish` reads it later.
    if (current.current) release(Object.assign(current.current, { isDropped }))
    current.current = undefined
    setSeconds(undefined)
  })
  useEffect(() => () => end(true), [end])

  async function start() {
    // A second press while recording, or while permission is still being asked, does nothing.
    if (current.current) return
    // The take is stored before the wait for the microphone, so that leaving meanwhile can still
    // mark it as dropped.
    const take: Take = (current.current = {})
    try {
      take.stream = await browser.capture({ audio: true })
      // The stream came after the take was dropped. `end` had no stream to close then, so it is
      // closed here.
      if (take.isDropped) return release(take)
      const pieces: Blob[] = []
      let duration = 0
      const finish = async () => {
        // After a normal `end` the ref is already empty. If it still holds this take, the recorder
        // stopped by itself.
        if (current.current === take) end(false) // the microphone was unplugged
        if (take.isDropped || !pieces.length) return
        const url = await inSession(readAsDataUrl(new Blob(pieces, { type: 'audio/webm' })))
        // A note shorter than the first tick has a duration of 0 and is given as 1 second.
        onRecorded({ type: VOICE_NOTE, url, name: `VN-${Date.now()}.webm`, duration: Math.max(1, duration) })
      }
      take.recorder = new MediaRecorder(take.stream, { audioBitsPerSecond: 32_000 })
      take.recorder.addEventListener('dataavailable', ({ data }) => data.size > 0 && pieces.push(data))
      take.recorder.addEventListener('stop', () => void finish())
      take.recorder.start()
      // Raised once a second, so 3.7 seconds count as 3.
      take.clock = setInterval(() => setSeconds(++duration), 1000)
      setSeconds(0)
    } catch {
      end(true)
      toast.error('Tidak dapat mengakses mikrofon.')
    }
  }
  return { seconds, start, stop: () => end(false), cancel: () => end(true) }
}
