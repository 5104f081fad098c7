/*
 * Draws freehand strokes on a canvas with a pen or an eraser. Pressing the pointer records a
 * starting point, each move adds a segment from the last point to the new one, and lifting or
 * leaving forgets the point. The brush belongs to the parent and changes only through `setBrush`,
 * while the strokes exist solely as pixels on the canvas, so unmounting it loses them.
 */
import clsx from 'clsx'
import { useRef, type PointerEvent } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

/**
 * The size of the bitmap in its own pixels, however large it appears. Drawing, clearing and
 * `placeOf` all count in these units.
 */
const [WIDTH, HEIGHT] = [1200, 700]
/**
 * Clearing leaves the canvas transparent, with this colour showing through as its CSS background.
 * The eraser paints with the same colour, so the two must match.
 */
const GROUND = '#1c1c1c'
const colours = { Putih: '#ffffff', Biru: '#0E71EB', Hijau: '#2DA771', Merah: '#E02424', Kuning: '#FACA15' }
const tools = [
  ['PEN', 'Pena'],
  ['ERASER', 'Penghapus'],
] as const

/**
 * `brushColor` is kept while erasing, so going back to the pen resumes the former colour.
 */
type Brush = { toolMode: 'PEN' | 'ERASER'; brushColor: string; brushSize: number }
export const firstBrush: Brush = { toolMode: 'PEN', brushColor: colours.Biru, brushSize: 3 }

type Props = { isVisible: boolean; brush: Brush; setBrush: (brush: Brush) => void }

/** The user's own board: nothing of it is sent. It stays while hidden, and so does the drawing. */
export function MeetingWhiteboard({ isVisible, brush, setBrush }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  // The end of the stroke so far, in board pixels; undefined while nothing is being drawn. As a
  // ref it can change with every move without a render.
  const last = useRef<[number, number]>(undefined)
  const isPen = brush.toolMode === 'PEN'

  function draw(event: PointerEvent<HTMLCanvasElement>) {
    const pen = event.currentTarget.getContext('2d')
    // Moves of a pointer that has not been pressed on the canvas end here.
    if (!last.current || !pen) return
    pen.lineCap = 'round'
    pen.strokeStyle = isPen ? brush.brushColor : GROUND
    // The eraser is four times as wide as the pen: size 3 rubs out a stripe of 12 pixels.
    pen.lineWidth = isPen ? brush.brushSize : brush.brushSize * 4
    pen.beginPath()
    pen.moveTo(...last.current)
    // The old point has to be used by `moveTo` before it is replaced here, or the segment would
    // have no length.
    last.current = placeOf(event)
    pen.lineTo(...last.current)
    pen.stroke()
  }
  // Leaving the canvas ends the stroke as well, so coming back with the button still held draws
  // nothing until the next press.
  const stopDrawing = () => (last.current = undefined)

  return (
    <div hidden={!isVisible} className="space-y-3">
      <div className="flex flex-wrap items-center gap-2">
        <h3 className="mr-auto font-semibold">🖍️ Papan Tulis Digital KBM</h3>
        {tools.map(([toolMode, label]) => (
          <AppButton
            key={toolMode}
            size="sm"
            variant={toolMode === brush.toolMode ? 'default' : 'outline'}
            aria-pressed={toolMode === brush.toolMode}
            onClick={() => setBrush({ ...brush, toolMode })}
          >
            {label}
          </AppButton>
        ))}
        {Object.entries(colours).map(([name, brushColor]) => (
          <button
            key={name}
            type="button"
            aria-label={`Warna ${name}`}
            className={clsx(
              'target size-6 rounded-full border',
              isPen && brushColor === brush.brushColor && 'scale-125',
            )}
            style={{ background: brushColor }}
            onClick={() => setBrush({ ...brush, brushColor, toolMode: 'PEN' })}
          />
        ))}
        <label className="flex items-center gap-2 text-sm">
          Ukuran:
          <input
            type="range"
            min={1}
            max={12}
            value={brush.brushSize}
            onChange={({ target }) => setBrush({ ...brush, brushSize: target.valueAsNumber })}
          />
        </label>
        <AppButton
          variant="toolbarDanger"
          onClick={() => canvas.current?.getContext('2d')?.clearRect(0, 0, WIDTH, HEIGHT)}
        >
          Bersihkan
        </AppButton>
      </div>
      <canvas
        ref={canvas}
        width={WIDTH}
        height={HEIGHT}
        aria-label="Papan tulis"
        className="mx-auto max-h-[calc(100dvh-14rem)] max-w-full cursor-crosshair touch-none rounded-lg"
        style={{ background: GROUND }}
        onPointerDown={(event) => (last.current = placeOf(event))}
        onPointerMove={draw}
        onPointerUp={stopDrawing}
        onPointerLeave={stopDrawing}
      />
    </div>
  )
}

/** The board is shown smaller than it is. */
function placeOf({ currentTarget, clientX, clientY }: PointerEvent<HTMLCanvasElement>): [number, number] {
  const { left, top, width, height } = currentTarget.getBoundingClientRect()
  // With the board shown at 600 by 350, a pointer 150 to the right of and 70 below its corner
  // lands on 300, 140.
  return [((clientX - left) * WIDTH) / width, ((clientY - top) * HEIGHT) / height]
}
