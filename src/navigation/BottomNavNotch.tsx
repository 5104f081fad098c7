/*
 * Draws the dock's background as an SVG that follows the measured size of its frame. The size
 * gives the notch's corner points, from which one path is built for the fill and another for the
 * top line.
 */
import { useLayoutEffect, useRef, useState } from 'react'

import type { EcosystemId } from '@/core/workspaces'

type Props = {
  theme: { isLayer2: boolean }
  ecosystem: EcosystemId
  notchWidth?: number
  notchDepth?: number
  height?: number
}

/** The dock's background, with a dip below the raised entry in its middle. */
export function BottomNavNotch({ theme, ecosystem, notchWidth = 100, notchDepth = 24, height = 68 }: Props) {
  const frame = useRef<HTMLDivElement>(null)
  const [size, setSize] = useState({ width: innerWidth, height })
  useLayoutEffect(() => {
    const observer = new ResizeObserver(([entry]) => {
      const { width: w, height: h } = entry!.contentRect
      // An empty measurement, as from a hidden dock, is skipped, so the last usable size stays.
      if (w > 0 && h > 0) setSize({ width: w, height: h })
    })
    observer.observe(frame.current!)
    return () => observer.disconnect()
  }, [])

  const { width: w, height: h } = size
  const c = w / 2
  const [a, b] = [c - notchWidth / 2, c + notchWidth / 2]
  const d = notchDepth
  // With a width of 400 and the default notch, c is 200, a 150 and b 250. The line runs flat to
  // 150, curves down to 24 at 200, and S mirrors the bend back up to 250.
  const edge = `M0 0H${a}C${a + 20} 0 ${c - 28} ${d} ${c} ${d}S${b - 20} 0 ${b} 0H${w}`
  // Closes the edge down the right side and along the bottom for filling. The edge itself stays
  // open, so its stroke follows the top alone.
  const area = `${edge}V${h}H0Z`
  const colours = `notch-grad-${ecosystem}`
  return (
    <div ref={frame} className="pointer-events-none absolute inset-0 drop-shadow-[0_-2px_8px_#0f172a24]" aria-hidden>
      <svg width={w} height={h} viewBox={`0 0 ${w} ${h}`} className="block">
        <defs>
          <linearGradient id={colours}>
            <stop offset="0" stopColor="var(--color-dock-from)" />
            <stop offset="1" stopColor="var(--color-dock-to)" />
          </linearGradient>
          {/* White captions stay readable on the lighter end. */}
          <linearGradient id={`${colours}-scrim`} x2="0" y2="1">
            <stop offset="0" stopOpacity=".08" />
            <stop offset="1" stopOpacity=".3" />
          </linearGradient>
        </defs>
        <path d={area} fill={`url(#${colours})`} />
        {theme.isLayer2 && <path d={area} fill={`url(#${colours}-scrim)`} />}
        <path d={edge} fill="none" strokeWidth="1.2" className={theme.isLayer2 ? 'stroke-white/35' : 'stroke-line'} />
      </svg>
    </div>
  )
}
