/*
 * Draws the background picture in an area of the plan's size and lets it be dragged when it is
 * unlocked and a change handler is given. The area ignores the pointer, so the picture takes
 * presses only while it is movable.
 */
import clsx from 'clsx'
import { useState, type PointerEvent } from 'react'

import { resolveMediaUrl } from '@/core/request'

import { beginsDrag, followDrag } from './dragging'
import { showsImage, type DenahImageGuideConfig, type Point } from './rules'

type Props = {
  config: DenahImageGuideConfig
  width: number
  height: number
  canvasScale?: number
  /** Without it the picture cannot be dragged. */
  onImageChange?: (place: Point) => void
}

/**
 * The first two fill the plan's area; the last keeps the picture's natural size, even beyond the
 * plan.
 */
const fits = { contain: 'size-full object-contain', cover: 'size-full object-cover', original: 'max-w-none shrink-0' }

/** A scan or drawing behind the boxes. */
export function DenahImageGuideLayer({ config, width, height, canvasScale = 1, onImageChange }: Props) {
  // Holds the failed address rather than a flag, so a different picture is tried without any
  // reset.
  const [brokenUrl, setBroken] = useState<string>()
  const { url, x, y, rotation, scale, opacity } = config
  if (!showsImage(config)) return null
  const isMovable = !config.is_locked && !!onImageChange

  function press(event: PointerEvent) {
    if (!isMovable || !beginsDrag(event)) return
    event.stopPropagation()
    // Pointer distances are screen pixels, so they are divided by the canvas scale: from x 40, a
    // drag of 30 at scale 0.5 gives 40 + 60 = 100. They can be added directly because the
    // transform translates before it rotates and scales.
    followDrag(event, (dx, dy) =>
      onImageChange({ x: Math.round(x + dx / canvasScale), y: Math.round(y + dy / canvasScale) }),
    )
  }

  return (
    <div
      className="pointer-events-none absolute top-0 left-0 flex items-center justify-center"
      style={{ width, height }}
    >
      {brokenUrl === url ? (
        <p className="absolute top-2 left-2 max-w-xl truncate rounded-md bg-danger-soft px-3 py-2 text-danger-ink">
          Gagal memuat berkas gambar denah: {url.slice(0, 200)}
        </p>
      ) : (
        <img
          src={resolveMediaUrl(url)}
          alt={config.file_name || 'Denah Blueprint'}
          draggable={false}
          className={clsx(
            fits[config.fit],
            isMovable &&
              'pointer-events-auto cursor-move outline-4 outline-success-line outline-dashed hover:outline-success',
          )}
          style={{ opacity, transform: `translate(${x}px, ${y}px) rotate(${rotation}deg) scale(${scale})` }}
          onError={() => setBroken(url)}
          onPointerDown={press}
        />
      )}
    </div>
  )
}
