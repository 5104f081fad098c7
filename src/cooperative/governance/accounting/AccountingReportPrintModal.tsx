/*
 * Shows an accounting report as a portrait A4 sheet with letterhead and signatures, to be printed
 * or saved as a PDF. The caller passes the report's body as children, while the titles, period and
 * file name come in as props. The bar above the sheet switches the signatures on and off, and the
 * same state decides what the sheet renders. The PDF is made from that rendered sheet, reached
 * through a ref, so it depends on the dialog's content being mounted.
 */
import { useRef, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { logger } from '@/core/logger'
import { CoopDocumentKop } from '@/print/cooperative/CoopDocumentKop'
import { CoopSignatureToggleBar } from '@/print/cooperative/CoopSignatureToggleBar'
import { COOP_SIGNATURE_SLOTS, useCoopSignatureVisibility } from '@/print/cooperative/signatures'
import { PrintDocumentSheet } from '@/print/desk/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/desk/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'

type Props = {
  isOpen: boolean
  onClose: () => void
  modalTitle: string
  reportTitle: string
  periodLabel: string
  fileName: string
  children: ReactNode
}

export default function AccountingReportPrintModal(props: Props) {
  const { isOpen, onClose, modalTitle, reportTitle, periodLabel, fileName, children } = props
  // Hooks run even while the dialog is closed, so the reading of signers is tied to `isOpen`.
  const { ketuaKoperasi, bendaharaKoperasi, kepsek } = useDocumentSigners({ enabled: isOpen })
  const { visibility, toggle } = useCoopSignatureVisibility(COOP_SIGNATURE_SLOTS)
  const [isSaving, setSaving] = useState(false)
  const container = useRef<HTMLDivElement>(null)

  // Handles its own failures and reports them by toast, so the dialog's button can call it without
  // catching anything.
  async function savePdf() {
    const sheets = container.current
    // The ref is null while the sheet is not mounted. Both checks come before the loading toast,
    // which would otherwise stay on screen with nothing to replace it.
    if (!sheets) return void toast.error('Lembar dokumen belum siap untuk diekspor')
    // Relies on the `print-sheet` class in the rendered markup, which is not set in this
    // component; renaming it elsewhere would stop the export here.
    if (!sheets.querySelector('.print-sheet')) return void toast.error('Tidak ada lembar laporan untuk diekspor')
    // The id lets the success or error message replace this toast instead of adding a second one.
    const id = toast.loading('Mempersiapkan PDF Laporan Keuangan...')
    setSaving(true)
    try {
      // The exporter is loaded at the first use, so opening a report does not pay for it. Being
      // inside the `try`, a failed load ends in the same error toast as a failed export.
      const { exportPrintSheetsToPdf } = await import('@/print/capture/exportPrintSheetsToPdf')
      await exportPrintSheetsToPdf(sheets, fileName, 'portrait')
      toast.success('File PDF Laporan berhasil diunduh', { id })
    } catch (error) {
      logger.error('[AccountingReportPrintModal PDF Error]', error)
      toast.error('Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen', { id })
    } finally {
      // Runs after success and failure alike, so the button's label does not stay on the
      // processing text.
      setSaving(false)
    }
  }

  return (
    <UniversalDocumentModal
      isOpen={isOpen}
      onClose={onClose}
      size="5xl"
      title={modalTitle}
      documentTitle={fileName}
      subtitle="Standar Universal Document Printing • True WYSIWYG A4 Portrait"
      printButtonText="Cetak Laporan"
      downloadPdfText={isSaving ? 'Memproses PDF...' : 'Unduh PDF (A4)'}
      onDownloadPdf={savePdf}
      subHeader={<CoopSignatureToggleBar items={COOP_SIGNATURE_SLOTS} visibility={visibility} onToggle={toggle} />}
    >
      <div ref={container}>
        <PrintDocumentSheet orientation="portrait" className="font-sans leading-snug">
          <CoopDocumentKop
            subtitle={reportTitle}
            subtext={`${periodLabel} • (Dinyatakan dalam Rupiah Indonesia - IDR)`}
          />
          {children}
          <div className="mt-5 break-inside-avoid">
            <UniversalDocumentSignatures
              layout="triangle_2tier"
              fontFamilyClass="font-sans"
              spacingHeightMm={16}
              signerLeft={ketuaKoperasi}
              signerRight={bendaharaKoperasi}
              signerBottom={kepsek}
              showSignerLeft={visibility.left}
              showSignerRight={visibility.right}
              showSignerBottom={visibility.bottom}
              verifierLabel="Diperiksa & Disetujui,"
              makerLabel="Disiapkan Oleh,"
              notesOrApprovalLabel="Mengetahui / Menyetujui,"
            />
          </div>
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}
