/*
 * Wraps a finished cover letter in the print preview: the letterhead is read here and handed to
 * the sheet, while the letter arrives complete from the caller and lends its number to the
 * subtitle.
 */
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import { DknSuratPengantarSheet } from './DknSuratPengantarSheet'
import type { DknSuratPengantar } from './rules'

/** An issued cover letter, to be printed. */
export default function ArchivedCoverLetter({ letter, onClose }: { letter: DknSuratPengantar; onClose: () => void }) {
  const { tenantInfo } = usePrintHeaderData()
  return (
    <UniversalDocumentModal
      title="Surat Pengantar DKN"
      subtitle={letter.nomor_surat}
      allowLogoToggles
      onClose={onClose}
    >
      <DknSuratPengantarSheet data={letter} tenantInfo={tenantInfo} />
    </UniversalDocumentModal>
  )
}
