/*
 * Lets a user draw a signature on a canvas or type a name that is written there in a script font,
 * then hands over the trimmed picture. Strokes and typed name exclude each other: starting one
 * clears the other. The canvas holds the result, while refs let the long-lived listeners redraw it
 * after a resize. On submit the canvas is read first, then the dialog closes.
 */
import { Eraser } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import SignaturePad from 'signature_pad'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'

import { INK, trimToInk } from './ink'
import { Modal, ModalFooter } from './Modal'

type Props = {
  onClose: () => void
  /** Takes the drawing as a PNG data address, cut to its ink. */
  onSave: (signature: string) => void
  title: string
  /** Who signs. */
  penName: string
}

const penColor = `rgb(${INK.join()})`

/** Signing with a pen, a finger or the mouse, or with one's name from the keyboard. */
export const DigitalSignaturePadModal = ({ onClose, title, ...pad }: Props) => (
  <Modal onClose={onClose} title={title} size="xl" zIndex={120}>
    <Pad {...pad} onClose={onClose} />
  </Modal>
)

/** Writes a name across the surface, as large as fits. */
function write(name: string, canvas: HTMLCanvasElement) {
  // Sizes and positions are in CSS pixels, because `fit` has already scaled the context by the
  // device pixel ratio. Callers pass a name that is not empty.
  const pen = canvas.getContext('2d')
  if (!pen) return
  const { offsetWidth: width, offsetHeight: height } = canvas
  const fontOf = (size: number) => `italic ${size}px 'Segoe Script', 'Snell Roundhand', 'Dancing Script', cursive`
  pen.clearRect(0, 0, width, height)
  pen.font = fontOf(48)
  // The text is measured at 48 px, then shrunk to leave 24 px free on either side. On a surface
  // 600 wide, a name measuring 1104 gives (600 - 48) / 1104 = 0.5, so 24 px. `Math.min` keeps
  // short names at 48 px.
  pen.font = fontOf(48 * Math.min(1, (width - 48) / pen.measureText(name).width))
  pen.fillStyle = penColor
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  pen.fillText(name, width / 2, height / 2)
}

function Pad({ onSave, onClose, penName }: Omit<Props, 'title'>) {
  const surface = useRef<HTMLCanvasElement>(null)
  const pad = useRef<SignaturePad>(null)
  const [hasStrokes, setStrokes] = useState(false)
  const [name, setName] = useState('')
  // The trimmed name, kept in a ref because the effect below runs once and its listeners would
  // otherwise see only the first render's `name`.
  const written = useRef('')
  const hasInk = hasStrokes || !!name.trim()

  useEffect(() => {
    const canvas = surface.current!
    const drawing = new SignaturePad(canvas, { penColor, minWidth: 1, maxWidth: 3 })
    pad.current = drawing
    // A surface loses its drawing with every new size, as when a phone is turned.
    const fit = () => {
      // At a ratio of 2, a surface of 600 by 224 CSS pixels gets a bitmap of 1200 by 448. Setting
      // the size also resets the context's transform, so the scale must be applied again
      // afterwards and does not add up.
      const ratio = devicePixelRatio || 1
      const strokes = drawing.toData()
      canvas.width = canvas.offsetWidth * ratio
      canvas.height = canvas.offsetHeight * ratio
      canvas.getContext('2d')?.scale(ratio, ratio)
      drawing.fromData(strokes)
      if (written.current) write(written.current, canvas)
    }
    fit()
    const size = new ResizeObserver(fit)
    size.observe(canvas)
    // A stroke begun over a typed name wipes the name. This listener keeps the first render's
    // `type`, which works because that function touches only refs and state setters.
    drawing.addEventListener('beginStroke', () => written.current && type(''))
    drawing.addEventListener('endStroke', () => setStrokes(!drawing.isEmpty()))
    return () => {
      size.disconnect()
      drawing.off()
    }
  }, [])

  /** The name takes the drawing's place, and a stroke the name's. */
  function type(text: string) {
    // Clearing removes the strokes and the pixels, so an earlier name goes too before the new one
    // is written. An empty text just leaves a blank surface, which is how the erase button works.
    pad.current?.clear()
    setStrokes(false)
    setName(text)
    written.current = text.trim()
    if (written.current) write(written.current, surface.current!)
  }
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        onSave(trimToInk(surface.current!))
        onClose()
      }}
    >
      <p className="mb-3 text-base text-muted">Goreskan tanda tangan di dalam kotak.</p>
      <div className="relative mb-3 rounded-lg border border-line-strong bg-white">
        <canvas ref={surface} aria-label={`Bidang tanda tangan ${penName}`} className="block h-56 w-full touch-none" />
        <div className="pointer-events-none absolute inset-x-6 bottom-8 border-t border-dashed border-slate-solid text-center text-sm text-black/60">
          {penName}
        </div>
      </div>
      <AppInput
        label="Tidak dapat menggambar? Ketik nama Anda"
        autoComplete="name"
        maxLength={60}
        value={name}
        onChange={({ target }) => type(target.value)}
      />
      <ModalFooter>
        <AppButton variant="ghost" className="mr-auto" disabled={!hasInk} onClick={() => type('')}>
          <Eraser aria-hidden /> Bersihkan
        </AppButton>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton type="submit" disabled={!hasInk}>
          Simpan Tanda Tangan
        </AppButton>
      </ModalFooter>
    </form>
  )
}
