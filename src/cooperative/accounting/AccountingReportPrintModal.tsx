/*
 * Wraps a finished report in the cooperative's letterhead and signature block, inside a dialog
 * that prints it or saves it as a PDF. The report body arrives as children, so the callers supply
 * the figures while the sheet around them stays the same. The dialog passes its signature settings
 * to the render function, which spreads them into the signature block.
 */
import type { ReactNode } from 'react'

import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { CoopPaperDialog } from '@/cooperative/papers/CoopPaperDialog'
import { COOP_SIGNATURE_SLOTS } from '@/cooperative/papers/signatures'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

/**
 * The modalTitle heads the dialog on screen, whereas reportTitle and periodLabel go onto the
 * paper. The note that amounts are in rupiah is added after periodLabel, so callers leave it out.
 */
type Props = {
  onClose: () => void
  modalTitle: string
  reportTitle: string
  periodLabel: string
  fileName: string
  children: ReactNode
}

export default function AccountingReportPrintModal(props: Props) {
  const { onClose, modalTitle, reportTitle, periodLabel, fileName, children } = props
  const { ketuaKoperasi, bendaharaKoperasi, kepsek } = useCoopSigners()
  // Order matters in the signature props: what the dialog hands over as shown comes after the
  // layout and the signers and overrides any of the same name, while the three labels come later
  // still and cannot be overridden.
  return (
    <CoopPaperDialog
      onClose={onClose}
      size="5xl"
      title={modalTitle}
      subtitle="Standar Universal Document Printing • True WYSIWYG A4 Portrait"
      printButtonText="Cetak Laporan"
      slots={COOP_SIGNATURE_SLOTS}
      pdf={{
        fileName,
        preparing: 'Mempersiapkan PDF Laporan Keuangan...',
        done: 'File PDF Laporan berhasil diunduh',
        noSheet: 'Tidak ada lembar laporan untuk diekspor',
        logTag: '[AccountingReportPrintModal PDF Error]',
      }}
    >
      {(shown) => (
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
              {...shown}
              verifierLabel="Diperiksa & Disetujui,"
              makerLabel="Disiapkan Oleh,"
              notesOrApprovalLabel="Mengetahui / Menyetujui,"
            />
          </div>
        </PrintDocumentSheet>
      )}
    </CoopPaperDialog>
  )
}
