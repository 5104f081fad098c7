import { Eraser } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import SignaturePad from 'signature_pad'

import { AppButton } from '@/ui/controls/AppButton'

import { trimToInk } from './ink'
import { Modal, ModalFooter } from './Modal'

type Props = {
  onClose: () => void
  /** Takes the drawing as a PNG data address, cut to its ink. */
  onSave: (signature: string) => void
  title: string
  /** Who signs. */
  penName: string
}

/** Signing with a pen, a finger or the mouse. */
export const DigitalSignaturePadModal = ({ onClose, title, ...pad }: Props) => (
  <Modal onClose={onClose} title={title} size="xl" zIndex={120}>
    <Pad {...pad} onClose={onClose} />
  </Modal>
)

function Pad({ onSave, onClose, penName }: Omit<Props, 'isOpen' | 'title'>) {
  const surface = useRef<HTMLCanvasElement>(null)
  const pad = useRef<SignaturePad>(null)
  const [hasInk, setInk] = useState(false)

  useEffect(() => {
    const canvas = surface.current!
    const drawing = new SignaturePad(canvas, { penColor: '#0f172a', minWidth: 1, maxWidth: 3 })
    pad.current = drawing
    // A surface loses its drawing with every new size, as when a phone is turned.
    const fit = () => {
      const ratio = devicePixelRatio || 1
      const strokes = drawing.toData()
      canvas.width = canvas.offsetWidth * ratio
      canvas.height = canvas.offsetHeight * ratio
      canvas.getContext('2d')?.scale(ratio, ratio)
      drawing.fromData(strokes)
    }
    fit()
    const size = new ResizeObserver(fit)
    size.observe(canvas)
    drawing.addEventListener('endStroke', () => setInk(!drawing.isEmpty()))
    return () => {
      size.disconnect()
      drawing.off()
    }
  }, [])

  function clear() {
    pad.current?.clear()
    setInk(false)
  }
  return (
    <>
      <p className="mb-3 text-base text-muted">Goreskan tanda tangan di dalam kotak.</p>
      <div className="relative rounded-lg border border-line-strong bg-white">
        <canvas ref={surface} aria-label={`Bidang tanda tangan ${penName}`} className="block h-56 w-full touch-none" />
        <div className="pointer-events-none absolute inset-x-6 bottom-8 border-t border-dashed border-slate-solid text-center text-sm text-black/60">
          {penName}
        </div>
      </div>
      <ModalFooter>
        <AppButton variant="ghost" className="mr-auto" disabled={!hasInk} onClick={clear}>
          <Eraser aria-hidden /> Bersihkan
        </AppButton>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton
          disabled={!hasInk}
          onClick={() => {
            onSave(trimToInk(surface.current!))
            onClose()
          }}
        >
          Simpan Tanda Tangan
        </AppButton>
      </ModalFooter>
    </>
  )
}
