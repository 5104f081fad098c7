/*
 * Shows document sheets in a scroll box and scales the area inside it with CSS zoom. The caller's
 * mode picks one of three scales: true size, the width of the desk, or a custom one. Toolbar and
 * pinching ask for changes through the same few functions, which report to the caller; the
 * resulting scale then flows back into the pinching, the scroll position and the toolbar. The two
 * refs, for the box and for the zoomed area, are shared by the hooks that measure, scroll and
 * print.
 */
import clsx from 'clsx'
import { Hand, Minus, Plus, type LucideIcon } from 'lucide-react'
import { useEffect, useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react'

import { usePanning, usePinching } from './panning'
import { usePrintedDesk } from './printing'
import { fitScale, sheetSizes, zoomIn, zoomOut, type Orientation, type ZoomMode } from './zoom'

import './print.css'

type Props = {
  orientation?: Orientation
  /** Belongs to the caller; without one the sheets stay as wide as the desk. */
  zoomMode?: ZoomMode
  /**
   * Counts in 'custom' mode only, where it takes precedence over the scale kept in here.
   */
  zoomScale?: number
  onZoomModeChange?: (mode: ZoomMode) => void
  onZoomScaleChange?: (scale: number) => void
  showFloatingControls?: boolean
  /** The scroll box, and in it the area that is zoomed. */
  deskRef?: RefObject<HTMLDivElement | null>
  canvasRef?: RefObject<HTMLDivElement | null>
  className?: string
  children: ReactNode
}

/** The print desk: document sheets to look at from near and far, and to push around by hand. */
export function PrintDeskCanvas(props: Props) {
  const { orientation = 'portrait', zoomMode = 'fit', onZoomModeChange, onZoomScaleChange } = props
  // Both refs are made in every case, since hooks may not depend on a condition; they stay unused
  // when the caller brings its own.
  const ownDesk = useRef<HTMLDivElement>(null)
  const ownCanvas = useRef<HTMLDivElement>(null)
  const { deskRef = ownDesk, canvasRef = ownCanvas } = props
  const fit = useFitScale(deskRef, orientation)
  const [custom, setCustom] = useState(1)
  // With a fit of 0.6 and a zoomScale of 1.5, 'fit' shows 0.6, 'original' 1 and 'custom' 1.5.
  const scale = { original: 1, fit, custom: props.zoomScale ?? custom }[zoomMode]

  // Holds the newest callback, so that a caller passing a new function on each render does not set
  // off another report. The layout effect fills it before the effect below reads it.
  const report = useRef(onZoomScaleChange)
  useLayoutEffect(() => void (report.current = onZoomScaleChange))
  // Also runs on mount, and when a resized window changes the fit: the caller hears of scales that
  // no button has set.
  useEffect(() => report.current?.(scale), [scale])

  // The scale shows once the caller has answered with the mode 'custom'. The buttons step on from
  // the scale in view, so plus at a fit of 0.6 starts from 0.6 and not from an older custom value.
  const zoom = (to: number) => {
    setCustom(to)
    onZoomModeChange?.('custom')
    onZoomScaleChange?.(to)
  }
  const show = (mode: 'fit' | 'original') => {
    onZoomModeChange?.(mode)
    onZoomScaleChange?.(mode === 'fit' ? fit : 1)
  }
  // From a custom scale this leads to 'fit' first.
  const toggle = () => show(zoomMode === 'fit' ? 'original' : 'fit')

  // While this is on, dragging moves the sheets and their text cannot be selected; switching it
  // off gives the selection back.
  const [canPan, setCanPan] = useState(true)
  const isDragging = usePanning(deskRef, canPan)
  usePinching(deskRef, { scale, zoom, toggle })
  useKeptCentre(deskRef, scale)
  usePrintedDesk(canvasRef)

  return (
    <div className="relative flex min-h-0 flex-col">
      <div
        ref={deskRef}
        // Fingers scroll by themselves; two of them zoom the sheets, not the page.
        className={clsx(
          'print-desk-canvas-outer max-h-[76dvh] touch-pan-x touch-pan-y overflow-auto overscroll-contain bg-desk p-3 pb-16',
          canPan && (isDragging ? 'cursor-grabbing select-none **:select-none' : 'cursor-grab **:select-none'),
          props.className,
        )}
      >
        <div
          ref={canvasRef}
          id="print-desk-canvas-area"
          className="print-desk-canvas mx-auto flex flex-col items-center gap-8"
          style={{ width: sheetSizes[orientation].width, zoom: scale }}
        >
          {props.children}
        </div>
      </div>
      {props.showFloatingControls !== false && (
        <div
          role="toolbar"
          aria-label="Tampilan dokumen"
          className="absolute right-2 bottom-2 flex items-center rounded-lg border bg-raised p-1 shadow-pop sm:right-4 sm:bottom-4 print:hidden"
        >
          <BarButton
            icon={Hand}
            label={canPan ? 'Mode Geser Bebas Aktif (Klik/Sentuh & Geser Dokumen)' : 'Aktifkan Mode Geser Bebas'}
            isOn={canPan}
            onClick={() => setCanPan(!canPan)}
          >
            <span className="max-sm:hidden">Geser</span>
          </BarButton>
          <BarButton icon={Minus} label="Perkecil (-)" disabled={scale <= 0.26} onClick={() => zoom(zoomOut(scale))} />
          <BarButton label="Klik untuk beralih mode zoom" onClick={toggle}>
            <span className="w-10 text-center">{Math.round(scale * 100)}%</span>
          </BarButton>
          <BarButton icon={Plus} label="Perbesar (+)" disabled={scale >= 2.49} onClick={() => zoom(zoomIn(scale))} />
          <BarButton label="Pas Layar" isOn={zoomMode === 'fit'} onClick={() => show('fit')}>
            Pas
          </BarButton>
          <BarButton label="100% Ukuran Asli" isOn={zoomMode === 'original'} onClick={() => show('original')}>
            100%
          </BarButton>
        </div>
      )}
    </div>
  )
}

type BarButtonProps = {
  icon?: LucideIcon
  label: string
  isOn?: boolean
  disabled?: boolean
  onClick: () => void
  children?: ReactNode
}

/**
 * Without isOn the attribute aria-pressed is left out, so plain buttons are not announced as
 * switches.
 */
const BarButton = ({ icon: Icon, label, isOn, children, ...button }: BarButtonProps) => (
  <button
    type="button"
    title={label}
    aria-label={label}
    aria-pressed={isOn}
    className="flex h-control min-w-control items-center justify-center gap-1.5 rounded-md px-2 text-sm font-semibold text-muted transition-colors hover:bg-hover hover:text-ink disabled:opacity-50 aria-pressed:bg-work-soft aria-pressed:text-work-ink"
    {...button}
  >
    {Icon && <Icon className="size-4.5" aria-hidden />}
    {children}
  </button>
)

/**
 * Measures before the first paint, so the starting value of 1 is not seen, and again when the
 * window or the orientation changes.
 */
function useFitScale(desk: RefObject<HTMLDivElement | null>, orientation: Orientation) {
  const [fit, setFit] = useState(1)
  useLayoutEffect(() => {
    const measure = () => {
      const width = desk.current?.clientWidth
      // A desk that is missing or has no width yet keeps the last scale.
      if (width) setFit(fitScale(width, orientation))
    }
    measure()
    const settled = setTimeout(measure, 150) // a dialog may still be opening
    addEventListener('resize', measure)
    return () => {
      clearTimeout(settled)
      removeEventListener('resize', measure)
    }
  }, [desk, orientation])
  return fit
}

/** What one looks at stays in the middle while the scale changes. A document that was just opened stays at its beginning. */
function useKeptCentre(desk: RefObject<HTMLDivElement | null>, scale: number) {
  // On the first run both scales are equal, the ratio is 1 and nothing scrolls.
  const before = useRef(scale)
  useLayoutEffect(() => {
    const ratio = scale / before.current
    // Stored before the early return, so that the next ratio compares neighbouring scales.
    before.current = scale
    const box = desk.current
    if (!box || ratio === 1) return
    // The middle of the view is scaled, then half the view is taken off again: at 100 in a box of
    // 400, doubling gives (100 + 200) * 2 - 200 = 400. The browser turns a negative result into 0.
    const keep = (start: number, length: number) => (start + length / 2) * ratio - length / 2
    Object.assign(box, {
      scrollLeft: keep(box.scrollLeft, box.clientWidth),
      scrollTop: box.scrollTop && keep(box.scrollTop, box.clientHeight),
    })
  }, [desk, scale])
}
