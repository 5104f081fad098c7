/*
 * Previews the matrix of learning objectives of one major as printable sheets and exports the same
 * content as a PDF. The slots from the tab become `mitraList`, which feeds the summary, the sheets
 * and the PDF, so all three show the same partners. Orientation is shared by preview and export,
 * and changing it divides the sheets anew. The data and the signers are registered as reads of the
 * document beside the slots that were passed in.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { fileWord } from '@/core/fileNames'
import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { getTenantToday } from '@/core/time'
import { paginatePklMatriksSheets } from '@/internship/papers/sheets'
import { hubinQueries } from '@/internship/queries'
import { personOf, type PklSigner } from '@/internship/signers/rules'
import { usePklMatriksSigners } from '@/internship/signers/useSigners'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { signingCity } from '@/print/pdf/headings'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead, useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { MATRIX_TEXTS, matrixPeriod, matrixSummary, objectiveText, partnerLine, type TpSlot } from './rules'

type Props = {
  major: { id: string; nama?: string }
  /**
   * The year as text, for headings, signers and file name; `yearId` serves the reads.
   */
  tahunPelajaran: string
  yearId?: string
  slots: TpSlot[]
  onClose: () => void
}

/**
 * Shapes a signer for the signature area. A line break in `roleTitle` separates the office from
 * its field.
 */
const block = (signer: PklSigner, roleTitle: string) => ({
  roleTitle,
  personName: personOf(signer).nama,
  nip: personOf(signer).nip,
})

/** A programme's learning objectives at all its partners, for the head of school to approve. */
export default function PklMatriksTpPrintModal({ major, tahunPelajaran, yearId, slots, onClose }: Props) {
  // The slots come from the page, which may have been open for hours: what they are made of is read again.
  const year = { tahun_pelajaran_id: yearId }
  // This and the next query take the same parameters as in the tab's `useSlots`. They have to
  // change together, or the paper would check other data than its slots are made of.
  const placements = hubinQueries.rekap({ ...year, status: 'ELIGIBLE' })
  const objectives = hubinQueries.descriptions({ ...year, jurusan_id: major.id })
  useLatestRead('Penempatan PKL', placements)
  useLatestRead('Deskripsi TP', objectives)
  // Goes to the header, the pagination and the PDF alike.
  const [orientation, setOrientation] = useState<'portrait' | 'landscape'>('portrait')
  // Both logos start switched on. The export reads this state and passes null for a logo that is
  // switched off.
  const [logos, setLogos] = useState({ daerah: true, sekolah: true })
  const { tenantInfo, rawSekolah, rawTenant, logoDaerahBase64, logoSekolahBase64 } = usePrintHeaderData()
  // Depends on major and year, as the head of programme who signs belongs to the major.
  const signers = usePklMatriksSigners({ id: major.id, name: major.nama }, tahunPelajaran)
  useDocumentRead('Penanda tangan', signers)
  const jurusanNama = major.nama ?? ''
  // Partners without interns are left out of the paper, although the tab may list them. Each
  // remaining slot also gets the field names that the paper's helpers use: `has_tp` is true once a
  // text has been saved, so a partner whose text is merely available from last year counts as
  // having none.
  const mitraList = slots
    .filter(({ siswa_count }) => siswa_count > 0)
    .map((slot) => ({ ...slot, nama_mitra: slot.mitra_nama, has_tp: !!slot.saved_id }))
  // The first four characters of today's date are the year: a date beginning with "2026" gives the
  // number 2026. The day is the tenant's, which can differ from the browser's around midnight.
  const { subtitle, date } = matrixPeriod(tahunPelajaran, Number(getTenantToday().slice(0, 4)))
  const kota = signingCity(rawSekolah, rawTenant)
  // Runs of white space become one underscore, so "Teknik  Mesin" gives "Teknik_Mesin". An empty
  // school year is replaced by "TA". The preview uses the same name as its document title.
  const fileName = `MATRIKS_TP_PKL_${jurusanNama.replace(/\s+/g, '_')}_TA_${fileWord(tahunPelajaran || 'TA')}.pdf`
  const sheets = paginatePklMatriksSheets(mitraList, orientation)

  // Makes the PDF from data, not from the preview's markup, so a change to the layout below has to
  // be made in the generator too.
  async function exportPdf() {
    // One id for all the toasts, so that success or failure replaces the loading message instead
    // of appearing beside it.
    const toasts = { id: 'pdf-tp-export' }
    toast.loading('Membuat PDF vektor…', toasts)
    try {
      // Loaded at the first export only. It stands inside the `try`, so a generator that cannot be
      // loaded ends in the error message as well.
      const { generatePdfMatriksTP } = await import('./generatePdfMatriksTP')
      const pdf = await generatePdfMatriksTP({
        orientation,
        jurusanNama,
        tahunPelajaran,
        mitraList,
        sekolah: { ...tenantInfo, kota },
        logoDaerahBase64: logos.daerah ? logoDaerahBase64 : null,
        logoSekolahBase64: logos.sekolah ? logoSekolahBase64 : null,
        kaprog: personOf(signers.kaprog),
        wakasekHubin: personOf(signers.wakasekHubin),
        kepsek: personOf(signers.kepsek),
      })
      // Awaited, so that success is reported only after saving, and a failure to save reaches the
      // `catch`.
      await saveFile(pdf, fileName)
      toast.success('PDF vektor berhasil diunduh!', toasts)
    } catch (error) {
      // The user sees only a general message; the cause goes to the log.
      logger.error('Vector PDF export error:', error)
      toast.error('Gagal membuat PDF vektor', toasts)
    }
  }

  // Each sheet says for itself whether it carries the heading and the signatures, so these follow
  // the pagination. Row numbers run on across sheets: with `startIndex` 8, the third row gets 8 +
  // 2 + 1 = 11. A sheet without items shows a single row with the text for an empty matrix.
  return (
    <UniversalDocumentModal
      title="Matriks Rumusan TP PKL"
      subtitle={`${jurusanNama} ${tahunPelajaran}`}
      documentTitle={fileName}
      orientation={orientation}
      allowOrientationToggle
      onOrientationChange={setOrientation}
      allowLogoToggles
      onToggleLogoDaerah={(daerah) => setLogos({ ...logos, daerah })}
      onToggleLogoSekolah={(sekolah) => setLogos({ ...logos, sekolah })}
      onDownloadPdf={exportPdf}
      onClose={onClose}
    >
      {sheets.map(({ pageIndex, items, startIndex, isFirstPage, hasSignatures }) => (
        <PrintDocumentSheet key={pageIndex} pageNumber={pageIndex + 1} totalPages={sheets.length}>
          {isFirstPage && (
            <>
              <PrintHeader variant={orientation} />
              <h1 className="mt-2 text-center text-sm font-bold">{MATRIX_TEXTS.title}</h1>
              <p className="text-center italic">{subtitle}</p>
              <PaperFacts className="my-2" rows={matrixSummary(jurusanNama, mitraList)} />
            </>
          )}
          <PaperList
            className="leading-snug [&_td]:py-1 [&_td]:align-top [&_td:nth-child(2)]:w-1/3"
            head={MATRIX_TEXTS.head}
            body={
              items.length
                ? items.map((row, place) => [
                    startIndex + place + 1,
                    <div key="mitra">
                      <b>{row.nama_mitra}</b>
                      <p className="text-[10px]">{row.alamat}</p>
                      <p className="text-[10px]">{partnerLine(row)}</p>
                    </div>,
                    objectiveText(row),
                  ])
                : [MATRIX_TEXTS.empty]
            }
          />
          {hasSignatures && (
            <>
              <p className="my-2 text-[10px]">{MATRIX_TEXTS.compliance}</p>
              <UniversalDocumentSignatures
                layout="triangle_2tier"
                titimangsaCity={kota}
                titimangsaDate={date}
                verifierLabel="Diverifikasi oleh,"
                makerLabel="Dibuat oleh,"
                notesOrApprovalLabel="Mengetahui / Mengesahkan,"
                signerLeft={block(signers.wakasekHubin, 'Wakil Kepala Sekolah\nBidang Hubinmas')}
                signerRight={block(signers.kaprog, `Ketua Program Keahlian\n${jurusanNama}`)}
                signerBottom={block(signers.kepsek, 'Kepala Sekolah')}
              />
            </>
          )}
        </PrintDocumentSheet>
      ))}
    </UniversalDocumentModal>
  )
}
