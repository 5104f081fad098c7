/*
 * Shows an already issued certificate in the print preview, with the letterhead data of the
 * tenant. It only displays: the number and contents are taken from surat as given, nothing is
 * requested for them, and no step runs before leaving.
 */
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'

import type { SuratKeteranganPreviewData } from './rules'
import { SuratKeteranganPrintSheet } from './SuratKeteranganPrintSheet'

/** A certificate as it was issued, to be printed. */
export default function IssuedCertificateModal({
  surat,
  onClose,
}: {
  surat: SuratKeteranganPreviewData
  onClose: () => void
}) {
  const { tenantInfo } = usePrintHeaderData()
  return (
    <UniversalDocumentModal
      title={surat.judul_surat}
      subtitle={`Telah diterbitkan dengan nomor ${surat.nomor_surat}`}
      documentTitle={`${surat.judul_surat} ${surat.siswa.nama_siswa}`}
      allowLogoToggles
      onClose={onClose}
    >
      <SuratKeteranganPrintSheet data={surat} tenantInfo={tenantInfo} />
    </UniversalDocumentModal>
  )
}
