import { useEffect, useRef, type ComponentProps } from 'react'

import { logger } from '@/core/logger'

import { ignore, messageOf } from './api'

function usePlayback<Player extends HTMLMediaElement>(stream: MediaStream | undefined) {
  const ref = useRef<Player>(null)
  useEffect(() => {
    const player = ref.current!
    player.srcObject = stream ?? null
    if (!stream) return
    const playing = new AbortController()
    player.play().catch((error: Error) => {
      if (playing.signal.aborted) return
      logger.warn('[VideoTile] Autoplay prevented, attempting fallback:', error.name)
      // Browsers allow sound once the page has been touched.
      addEventListener('pointerup', () => void player.play().catch(ignore), { once: true, signal: playing.signal })
    })
    return () => playing.abort()
  }, [stream])
  return ref
}

/** A stream's picture. It is silent: somebody may be shown twice, or not at all, and is still heard once. */
export function Picture({ stream, ...video }: ComponentProps<'video'> & { stream: MediaStream | undefined }) {
  return <video {...video} ref={usePlayback<HTMLVideoElement>(stream)} muted playsInline />
}

/** A stream's sound, on the chosen speaker where the browser can choose. */
export function Voice({ stream, speaker }: { stream: MediaStream | undefined; speaker?: string }) {
  const ref = usePlayback<HTMLAudioElement>(stream)
  useEffect(() => {
    if (!speaker) return
    ref.current
      ?.setSinkId?.(speaker === 'default' ? '' : speaker)
      .catch((error: unknown) => logger.warn('Audio output routing sinkId gagal:', messageOf(error)))
  }, [ref, speaker])
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- live speech has none
  return <audio ref={ref} />
}
