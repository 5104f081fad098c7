/*
 * Draws the plan's canvas and turns pointer, wheel and touch input into camera moves and
 * selections. The camera's view gives the offset and zoom of one transformed layer, in which the
 * guides, the boxes and the selection rectangle all lie in canvas units. Input arrives in screen
 * pixels, so it has to be converted before it is compared with boxes. Dragging pans, and with
 * Shift held it selects, unless the plan is read-only.
 */
import {
  lazy,
  memo,
  Suspense,
  useEffect,
  useRef,
  useState,
  type KeyboardEvent,
  type PointerEvent,
  type TouchEvent,
} from 'react'
import { useStore } from 'zustand'

import { DenahImageGuideLayer } from './DenahImageGuideLayer'
import { DenahNodeCard } from './DenahNodeCard'
import { beginsDrag, followDrag } from './dragging'
import type { Editor } from './editor'
import { areaOf, overlaps, showsMap, type Area, type DenahPlan } from './rules'

const DenahMapGuideLayer = lazy(() => import('./DenahMapGuideLayer'))

type Content = { editor: Editor; denah: DenahPlan; isReadOnly: boolean; highlightId?: string; highlightLabel?: string }

/** The canvas under the camera: it is moved by dragging, and zoomed by the wheel or two fingers. */
export function Stage({ onKeyDown, ...content }: Content & { onKeyDown?: (event: KeyboardEvent) => void }) {
  const { editor, denah, isReadOnly } = content
  const { camera } = editor
  const { zoom, x, y } = useStore(camera.view)
  const [marquee, setMarquee] = useState<Area>()
  const stage = useRef<HTMLDivElement>(null)
  // The last distance between two fingers in pixels; 0 means that no pinch is under way.
  const spread = useRef(0)

  // React listens to the wheel passively, and the page would scroll along.
  useEffect(() => {
    const element = stage.current!
    // One notch in and one out cancel, as 1.1 and 1 / 1.1 multiply to 1. The pointer's place on
    // the stage goes along as the point to zoom at.
    const turn = (event: WheelEvent) => {
      event.preventDefault()
      camera.zoomBy(event.deltaY < 0 ? 1.1 : 1 / 1.1, camera.onStage(event))
    }
    element.addEventListener('wheel', turn, { passive: false })
    return () => element.removeEventListener('wheel', turn)
  }, [camera])

  function press(event: PointerEvent) {
    if (!beginsDrag(event)) return
    if (event.shiftKey && !isReadOnly) return encircle(event)
    const isOnBox = !!(event.target as Element).closest('[data-box]')
    // `x` and `y` stay those of the press for the whole drag, so `dx` and `dy` must count from the
    // press: from 40, distances of 10 and then 25 give 50 and then 65. A press that neither moved
    // nor hit a box clears the selection.
    followDrag(
      event,
      (dx, dy) => camera.view.setState({ x: x + dx, y: y + dy }),
      (hasMoved) => hasMoved || isOnBox || editor.select([]),
    )
  }

  function encircle(event: PointerEvent) {
    // The fixed corner, kept in canvas units.
    const from = camera.toCanvas(camera.onStage(event))
    followDrag(
      event,
      (dx, dy) => {
        // Dragging by (-100, 60) at zoom 2 spans -50 by 30 units. From (200, 100) the area becomes
        // x 150, y 100, 50 by 30, so its size is positive whichever way the drag goes.
        const [width, height] = [dx / zoom, dy / zoom]
        const area = {
          x: from.x + Math.min(0, width),
          y: from.y + Math.min(0, height),
          width: Math.abs(width),
          height: Math.abs(height),
        }
        setMarquee(area)
        // Replaces the selection at each move, so a box that the rectangle leaves is dropped
        // again. Touching a box's area is enough; it need not be enclosed.
        editor.select(editor.store.getState().nodes.flatMap((node) => (overlaps(area, areaOf(node)) ? node.id : [])))
      },
      () => setMarquee(undefined),
    )
  }

  // Serves the start, move and end of touches alike. The first event with two fingers only records
  // their distance, and lifting one resets it to 0, so a new pinch does not jump. Going from 100
  // to 120 pixels zooms by 1.2 about the fingers' midpoint.
  function pinch({ touches }: TouchEvent) {
    const [a, b] = [touches[0], touches[1]]
    const before = spread.current
    spread.current = a && b ? Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) : 0
    if (!a || !b || !before) return
    camera.zoomBy(
      spread.current / before,
      camera.onStage({ clientX: (a.clientX + b.clientX) / 2, clientY: (a.clientY + b.clientY) / 2 }),
    )
  }

  // The inline ref is a new function at each render, so `camera.attach` is called again each time.
  // With the origin at the top left, a canvas point 100 at zoom 2 and offset 40 appears at 240.
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <div
      ref={(element) => camera.attach((stage.current = element))}
      role="application"
      aria-label={`Kanvas ${denah.nama_denah}`}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it takes the editor's keys
      tabIndex={0}
      className="absolute inset-0 isolate cursor-grab touch-none overflow-clip bg-canvas -outline-offset-2 select-none"
      onPointerDown={press}
      onTouchStart={pinch}
      onTouchMove={pinch}
      onTouchEnd={pinch}
      onKeyDown={onKeyDown}
    >
      <div
        className="absolute origin-top-left bg-surface"
        style={{
          width: denah.canvas_width,
          height: denah.canvas_height,
          transform: `translate(${x}px, ${y}px) scale(${zoom})`,
          ...(!isReadOnly && gridOf(denah.grid_size)),
        }}
      >
        <Guides editor={editor} denah={denah} isReadOnly={isReadOnly} zoom={zoom} />
        <Boxes {...content} />
        {marquee && (
          <div
            className="absolute z-40 border-2 border-pick bg-pick opacity-25"
            style={{ left: marquee.x, top: marquee.y, width: marquee.width, height: marquee.height }}
          />
        )}
      </div>
    </div>
  )
}

const gridOf = (step: number) => ({
  backgroundImage:
    'linear-gradient(var(--color-hover) 1px, transparent 0), linear-gradient(90deg, var(--color-hover) 1px, transparent 0)',
  backgroundSize: `${step}px ${step}px`,
})

/** A guide that was saved unlocked is still none that a viewer may move. */
function Guides({ editor, denah, isReadOnly, zoom }: Content & { zoom: number }) {
  const map = useStore(editor.store, (state) => state.map)
  const image = useStore(editor.store, (state) => state.image)
  const area = { width: denah.canvas_width, height: denah.canvas_height }
  // The boundary holds the map alone, so the image guide and the boxes stay visible while the
  // map's code loads.
  return (
    <>
      <Suspense>
        {showsMap(map) && (
          <DenahMapGuideLayer {...area} config={map} onMapChange={isReadOnly ? undefined : editor.changeMap} />
        )}
      </Suspense>
      <DenahImageGuideLayer
        {...area}
        config={image}
        canvasScale={zoom}
        onImageChange={isReadOnly ? undefined : editor.changeImage}
      />
    </>
  )
}

/**
 * Panning and zooming render `Stage` but leave these props as they are, so `memo` spares the
 * boxes. Any change in the editor's store still renders this component.
 */
const Boxes = memo(function Boxes({ editor, isReadOnly, highlightId, highlightLabel }: Content) {
  const { nodes, selection, boxOpacity, isTransparent } = useStore(editor.store)
  const selected = new Set(selection)
  return nodes.map((node) => (
    <DenahNodeCard
      key={node.id}
      node={node}
      isSelected={selected.has(node.id)}
      isHighlighted={node.id === highlightId}
      highlightLabel={highlightLabel}
      isTransparent={isTransparent}
      boxOpacity={boxOpacity}
      isReadOnly={isReadOnly}
      operations={editor}
    />
  ))
})
