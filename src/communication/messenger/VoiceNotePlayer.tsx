/*
 * Plays one voice note through a hidden audio element, with a play button, a bar pattern for
 * progress and a speed button. The element leads: its events set the state that the buttons and
 * bars are drawn from.
 */
import clsx from 'clsx'
import { Pause, Play } from 'lucide-react'
import { useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import type { Attachment } from './rules'

/**
 * Heights in percent. The pattern is fixed and the same for every note, not measured from the
 * sound.
 */
const heights = [40, 65, 30, 85, 100, 45, 70, 90, 55, 35, 80, 95, 60, 40, 75, 50, 85, 30, 65, 45]

export function VoiceNotePlayer({ note: { url, duration } }: { note: Attachment }) {
  const audio = useRef<HTMLAudioElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  // A fraction from 0 to 1. A bar is coloured once its place divided by 20 is reached, so at 0.5
  // the first eleven are.
  const [played, setPlayed] = useState(0)
  const [rate, setRate] = useState(1)
  // A note may be embedded as audio data or linked; any other url leaves the player without a
  // source.
  const source = url?.startsWith('data:audio/') || isSafeLink(url) ? resolveMediaUrl(url) : undefined

  function toggle() {
    // The state is not set here but by the pause event, so the button also follows a pause the
    // browser makes itself.
    if (isPlaying) return audio.current!.pause()
    audio
      .current!.play()
      .catch((error: Error) => error.name === 'AbortError' || toast.error('Pesan suara tidak dapat diputar.'))
  }

  function speedUp() {
    // Goes from 1 to 1.5 to 2 and back to 1.
    const next = rate === 2 ? 1 : rate + 0.5
    // The default is set too, because loading a source resets the current rate to it.
    audio.current!.playbackRate = audio.current!.defaultPlaybackRate = next
    setRate(next)
  }

  return (
    <div className="flex items-center gap-2">
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- a recorded voice has none */}
      <audio
        ref={audio}
        src={source}
        preload="none"
        onPlay={() => setPlaying(true)}
        onPause={() => setPlaying(false)}
        onEnded={() => setPlayed(0)}
        onTimeUpdate={({ currentTarget: player }) => {
          // What a browser has recorded does not say how long it is.
          const length = Number.isFinite(player.duration) ? player.duration : duration
          // With an infinite duration the note's own is used: 3 seconds into a 12 second note
          // gives 0.25. An unknown or zero length gives 0 instead of a division by zero.
          setPlayed(length ? player.currentTime / length : 0)
        }}
      />
      <IconButton
        small
        variant="secondary"
        label={isPlaying ? 'Jeda pesan suara' : 'Putar pesan suara'}
        icon={isPlaying ? Pause : Play}
        onClick={toggle}
      />
      <span aria-hidden className="flex h-6 items-center gap-0.5">
        {heights.map((height, bar) => (
          <span
            key={bar}
            className={clsx('w-0.75 rounded-full', bar / heights.length <= played ? 'bg-pick' : 'bg-neutral-line')}
            style={{ height: `${height}%` }}
          />
        ))}
      </span>
      <span className="text-xs text-muted">{duration ? `${duration}s` : '0:12'}</span>
      <AppButton variant="outline" size="xs" title="Kecepatan putar" onClick={speedUp}>
        {rate}x
      </AppButton>
    </div>
  )
}
