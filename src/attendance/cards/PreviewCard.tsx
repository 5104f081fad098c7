/*
 * Shows the card's front and lays invisible handles over its movable parts. The handles get their
 * places from the same config as the card, through computeCardGeometry and layOutFace. A drag
 * turns pointer positions into design units and sends the new position through setConfig; the
 * changed config then moves both card and handle.
 */
import { useRef, type PointerEvent, type ReactNode } from 'react'

import { PrintableCard } from './embeds'
import { computeCardGeometry } from './geometry'
import { layOutFace } from './layout'
import { CARD_RENDER_SCALE, MM_TO_PX, type CardConfig } from './rules'

type Props = { config: CardConfig; person: object; setConfig?: (change: Partial<CardConfig>) => void }

/** The front as it is printed, at twice its size. With `setConfig`, photo, code and name can be dragged. */
export function PreviewCard({ config, person, setConfig }: Props) {
  const geometry = computeCardGeometry(config)
  const { photo, code, person: name } = layOutFace(config, geometry)
  // The distance from the part's stored position to the pointer, set while a drag is on. It is a
  // ref because nothing drawn depends on it.
  const grab = useRef<{ x: number; y: number }>(undefined)
  const unitsOf = (millimetres: number) => millimetres * MM_TO_PX * CARD_RENDER_SCALE

  /** Where the pointer is on the card, in the design's units, however small the preview is drawn. */
  function pointOf({ currentTarget, clientX, clientY }: PointerEvent) {
    // Measured from the handle's parent, so the handles must remain direct children of the wrapper
    // around the card.
    const card = currentTarget.parentElement!.getBoundingClientRect()
    // Compares the card's width in units with its width on screen, which covers every zoom at
    // once. A card of 600 units drawn 300 px wide gives 2, so a move of 30 px counts as 60 units.
    const scale = unitsOf(geometry.widthMm) / card.width
    return { x: (clientX - card.left) * scale, y: (clientY - card.top) * scale }
  }
  // Keeps the corner of a part at least 8 mm before the far edge, so that some of it stays within
  // reach.
  const onCard = (at: number, side: number) => Math.round(Math.min(Math.max(at, 0), unitsOf(side - 8)))

  return (
    <div className="relative" style={{ zoom: CARD_RENDER_SCALE }}>
      <PrintableCard student={person} config={config} />
      {setConfig &&
        (
          [
            ['data', name],
            ['photo', photo],
            ['qrcode', code],
          ] as const
        ).map(
          ([part, box]) =>
            box && (
              <div
                key={part}
                aria-hidden
                data-part={part}
                className="absolute cursor-move touch-none outline-pick hover:outline-1 hover:outline-dashed"
                style={box}
                onPointerDown={(event) => {
                  const { x, y } = pointOf(event)
                  // Without this offset the part's corner would jump to the pointer. Grabbed at
                  // 130 with the photo at 120, it is 10, and a move to 150 puts the photo at 140.
                  grab.current = { x: x - config[`${part}_x`], y: y - config[`${part}_y`] }
                  // With the capture, moves and the end of the drag still arrive here when the
                  // pointer leaves the handle.
                  event.currentTarget.setPointerCapture(event.pointerId)
                }}
                onPointerMove={(event) => {
                  // Moves also arrive while the pointer merely hovers.
                  if (!grab.current) return
                  const { x, y } = pointOf(event)
                  setConfig({
                    [`${part}_x`]: onCard(x - grab.current.x, geometry.widthMm),
                    [`${part}_y`]: onCard(y - grab.current.y, geometry.heightMm),
                  })
                }}
                onLostPointerCapture={() => (grab.current = undefined)}
              />
            ),
        )}
    </div>
  )
}

/** The desk that a preview lies on. Narrow screens show it smaller. */
export const PreviewDesk = ({ children }: { children: ReactNode }) => (
  <div className="@container rounded-lg bg-desk p-3">
    <div className="mx-auto w-fit [zoom:0.45] @sm:[zoom:0.58] @lg:[zoom:0.75] @2xl:[zoom:1]">{children}</div>
  </div>
)
