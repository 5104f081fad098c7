/*
 * Shows the companies' internship grades as landscape sheets that can be previewed and downloaded
 * as a PDF. The same sheets serve two purposes: a recap with the grades filled in, or a blank form
 * that keeps the students' details and leaves the grade cells empty. The rows are split into
 * pages, with the heading on the first and the signatures on the last. The school year given by
 * the caller decides which signers are looked up.
 */
import { useRef, useState } from 'react'

import {
  INDUSTRY_COMPONENTS,
  PKL_SCORES,
  scoreText,
  shownAverage,
  typedScore,
  type NilaiPkl,
} from '@/internship/grading/rules'
import { paginateSidangRows } from '@/internship/papers/sheets'
import type { GradesQuery } from '@/internship/queries'
import { useOtherYear } from '@/internship/signers/useSigners'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { Chip } from '@/ui/controls/Chip'

type Props = {
  rows: NilaiPkl[]
  /** From which they were read. */
  grades: GradesQuery
  /**
   * Without a major the sheets stand for the whole school: the file name says 'Sekolah', and
   * wakasekHubin signs on the left instead of kaprog.
   */
  major?: { id: string; nama?: string }
  year: string
  onClose: () => void
}

/** The companies' grades on paper, or a form to fill them in by hand. */
export default function DudiRecapPrint({ rows, grades, major, year, onClose }: Props) {
  useLatestRead('Nilai PKL', grades)
  const [mode, setMode] = useState<'REKAP_NILAI' | 'BLANKO_PENILAIAN'>('REKAP_NILAI')
  const isBlank = mode === 'BLANKO_PENILAIAN'
  // Points at the element around all the pages, which is what the download captures, so it follows
  // the mode currently shown.
  const sheets = useRef<HTMLDivElement>(null)
  // Used both for looking up the signers here and for the signature block, so that the two refer
  // to the same year.
  const tahunPelajaranId = useOtherYear(year)
  const { kaprog, wakasekHubin } = useDocumentSigners({ jurusanId: major?.id, tahunPelajaranId })
  // Each run of whitespace becomes one underscore: 'Teknik Mesin' gives
  // 'Rekap_Nilai_PKL_DUDI_Teknik_Mesin.pdf'. A missing or empty name falls back to 'Sekolah'.
  const fileName = `Rekap_Nilai_PKL_DUDI_${major?.nama?.replace(/\s+/g, '_') || 'Sekolah'}.pdf`

  async function download() {
    // The PDF code is loaded only on the first download. The sheets are checked after this wait
    // because the dialog may have been closed in the meantime, which sets the ref to null.
    const { offerPdf } = await import('@/print/capture/offerPdf')
    if (!sheets.current) return
    await offerPdf(sheets.current, {
      fileName,
      orientation: 'landscape',
      loading: 'Menyiapkan file PDF resmi...',
      done: 'File PDF berhasil diunduh',
      failed: () => 'Gagal membuat PDF',
    })
  }

  // The order must match the table's headings: the scores, the average, then the predicate. The
  // headings take their titles from INDUSTRY_COMPONENTS but the scores come from PKL_SCORES, so
  // those two lists have to agree in length and order. `??` keeps a score of 0 and puts a dash
  // only where there is none.
  const gradesOf = (row: NilaiPkl) => [
    ...PKL_SCORES.map((field) => typedScore(row[field]) ?? '-'),
    scoreText(shownAverage(row)),
    row.predikat_pkl,
  ]

  // Row numbers run on across pages: on a page with startIndex 20, the third row has place 2 and
  // is numbered 23. In the blank form `!isBlank && grade` gives false, which React renders as an
  // empty cell, so the table keeps its columns for filling in by hand.
  return (
    <UniversalDocumentModal
      title="Rekap Nilai PKL DUDI"
      subtitle={`${rows.length} siswa`}
      documentTitle={fileName}
      orientation="landscape"
      onDownloadPdf={download}
      onClose={onClose}
      subHeader={
        <Chip isOn={isBlank} onClick={() => setMode(isBlank ? 'REKAP_NILAI' : 'BLANKO_PENILAIAN')}>
          Blanko penilaian
        </Chip>
      }
    >
      <div ref={sheets} className="grid gap-6 print:block">
        {paginateSidangRows(rows).map(({ pageItems, startIndex, isFirstPage, isLastPage, ...page }) => (
          <PrintDocumentSheet key={startIndex} {...page}>
            {isFirstPage && (
              <>
                <PrintHeader variant="landscape" />
                <h1 className="mt-2 text-center text-sm font-bold">
                  {isBlank ? 'BLANKO PENILAIAN' : 'REKAPITULASI NILAI'} PRAKTIK KERJA LAPANGAN (DUDI)
                </h1>
                <p className="mb-2 text-center">
                  {[major?.nama, year && `Tahun Pelajaran ${year}`].filter(Boolean).join(' • ')}
                </p>
              </>
            )}
            <table className={`${ruled} text-center text-[10px] leading-tight`}>
              <thead>
                <tr className="h-6">
                  {[
                    'No',
                    'Nama Siswa',
                    'NIS / Kelas',
                    'Mitra DUDI',
                    ...INDUSTRY_COMPONENTS.map(({ short }) => short),
                    'Rata-rata',
                    'Predikat',
                  ].map((title) => (
                    <th key={title}>{title}</th>
                  ))}
                </tr>
              </thead>
              <tbody>
                {pageItems.map((row, place) => (
                  <tr key={row.siswa_pkl_id} className="h-7">
                    <td>{startIndex + place + 1}</td>
                    <td className="text-left">{row.nama_siswa}</td>
                    <td>
                      {row.nis}
                      <br />
                      {row.nama_kelas}
                    </td>
                    <td className="text-left">{row.mitra_nama}</td>
                    {gradesOf(row).map((grade, column) => (
                      <td key={column}>{!isBlank && grade}</td>
                    ))}
                  </tr>
                ))}
              </tbody>
            </table>
            {isLastPage && (
              <div className="mt-3">
                <UniversalDocumentSignatures
                  layout="dual_unit_kepsek"
                  tahunPelajaranId={tahunPelajaranId}
                  signerLeft={major ? kaprog : wakasekHubin}
                />
              </div>
            )}
          </PrintDocumentSheet>
        ))}
      </div>
    </UniversalDocumentModal>
  )
}
