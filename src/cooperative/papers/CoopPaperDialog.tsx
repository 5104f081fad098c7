import { useRef, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import type { Orientation } from '@/print/preview/zoom'

import { CoopSignatureToggleBar } from './CoopSignatureToggleBar'
import { useCoopSignatureVisibility, type CoopSignatureSlotItem } from './signatures'

type Pdf = {
  fileName: string
  /** The toast while it is made. */
  preparing: string
  done?: string
  noSheet?: string
  /** Under which a failure is logged. */
  logTag: string
  /** Draws the document instead, where the sheets cannot be captured. It tells its own outcome. */
  fallback?: (shown: ShownSigners) => Promise<unknown>
  /** Goes to the fallback at once: capturing hundreds of rows takes most of a minute. */
  isTooLong?: boolean
}

/** To be spread into `UniversalDocumentSignatures`. */
export type ShownSigners = Record<`showSigner${'Left' | 'Center' | 'Right' | 'Bottom'}`, boolean>

type Props = {
  /** The switches keep their state for as long as the dialog stays mounted. */
  isOpen?: boolean
  onClose: () => void
  title: string
  subtitle?: string
  orientation?: Orientation
  size?: '5xl'
  printButtonText?: string
  slots: readonly CoopSignatureSlotItem[]
  pdf: Pdf
  children: (shown: ShownSigners) => ReactNode
}

/** An A4 paper of the cooperative on the print desk, with switches for its signatures. */
export function CoopPaperDialog(props: Props) {
  const { subtitle = 'Standar Dokumen Resmi Koperasi • True WYSIWYG A4', orientation = 'portrait', ...rest } = props
  const { slots, pdf, children, ...dialog } = rest
  const { visibility, toggle } = useCoopSignatureVisibility(slots)
  const [isSaving, setSaving] = useState(false)
  const sheets = useRef<HTMLDivElement>(null)
  const shown = {
    showSignerLeft: visibility.left,
    showSignerCenter: visibility.center,
    showSignerRight: visibility.right,
    showSignerBottom: visibility.bottom,
  }
  const download = () => {
    setSaving(true)
    return savePdf(sheets.current, shown, pdf, orientation).finally(() => setSaving(false))
  }
  return (
    <UniversalDocumentModal
      {...dialog}
      subtitle={subtitle}
      documentTitle={pdf.fileName}
      orientation={orientation}
      onDownloadPdf={download}
      downloadPdfText={isSaving ? 'Memproses PDF...' : 'Unduh PDF (A4)'}
      subHeader={<CoopSignatureToggleBar items={slots} visibility={visibility} onToggle={toggle} />}
    >
      <div ref={sheets}>{children(shown)}</div>
    </UniversalDocumentModal>
  )
}

async function savePdf(sheets: HTMLElement | null, shown: ShownSigners, pdf: Pdf, orientation: Orientation) {
  const { fileName, preparing, logTag, fallback, isTooLong } = pdf
  if (isTooLong && fallback) return fallback(shown)
  const { done = 'File PDF berhasil diunduh', noSheet = 'Tidak ada lembar dokumen untuk diekspor' } = pdf
  const canvas = sheets?.closest<HTMLElement>('#print-desk-canvas-area')
  if (!canvas) return void toast.error('Lembar dokumen belum siap untuk diekspor')
  if (!canvas.querySelector('.print-sheet')) return void toast.error(noSheet)
  const id = toast.loading(preparing)
  try {
    const { exportPrintSheetsToPdf } = await import('@/print/capture/exportPrintSheetsToPdf')
    await exportPrintSheetsToPdf(canvas, fileName, orientation)
    toast.success(done, { id })
  } catch (error) {
    logger.error(logTag, error)
    if (!fallback) return void toast.error('Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen', { id })
    toast.dismiss(id)
    await fallback(shown)
  }
}
