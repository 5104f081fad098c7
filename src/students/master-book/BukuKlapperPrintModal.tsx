/*
 * Lays out the alphabetical index as numbered sheets for printing. The query collects all rows of
 * the filter, klapperSheets divides them into sheets, and each line is either a letter heading or
 * a numbered student. Letterhead and column heads repeat on each sheet, while the signature stands
 * on the last one only.
 */
import { useQuery } from '@tanstack/react-query'

import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { bukuIndukQueries } from './queries'
import { klapperSheets, type BukuIndukFilter } from './rules'

type Props = {
  onClose: () => void
  filter: BukuIndukFilter
  /**
   * Shown in the subtitle only. Which rows are read depends on the filter alone.
   */
  tahunPelajaran?: string
}

/**
 * Column heads with their widths in percent, which add up to 100. The order must match the cells
 * in the table body, and a letter heading spans all six columns, so a new column has to be added
 * in all three places.
 */
const widths = { 'No.': 8, NIS: 15, 'Nama Siswa': 35, NISN: 15, Kelas: 15, Status: 12 }

/** The alphabetical index of everybody whom the filter finds. */
export default function BukuKlapperPrintModal({ filter, tahunPelajaran, ...dialog }: Props) {
  const { huruf } = filter
  const read = useQuery(bukuIndukQueries.wholeKlapper(filter))
  useDocumentRead('Buku klapper', read)
  // An empty list stands in until the rows arrive. Without sheets, the dialog shows either the
  // loading text or the line that there is nothing to print.
  const sheets = klapperSheets(read.data ?? [])
  // A student without a status is printed as AKTIF, while other empty cells get a dash.
  return (
    <UniversalDocumentModal
      {...dialog}
      allowLogoToggles
      title="Buku Klapper Peserta Didik"
      subtitle={[huruf ? `Huruf: ${huruf}` : 'Semua Huruf', tahunPelajaran].filter(Boolean).join(' | ')}
    >
      {!sheets.length && (
        <p className="p-12 text-center">{read.isLoading ? 'Memuat buku klapper...' : 'Tidak ada data untuk dicetak'}</p>
      )}
      {sheets.map((lines, page) => (
        <PrintDocumentSheet
          key={page}
          footerText="Buku Klapper Peserta Didik"
          pageNumber={page + 1}
          totalPages={sheets.length}
          className="leading-snug"
          style={{ fontSize: '10.5pt' }}
        >
          <PrintHeader documentTitle="BUKU KLAPPER PESERTA DIDIK" />
          <table className={`${ruled} mb-4`}>
            <thead>
              <tr>
                {Object.entries(widths).map(([label, width]) => (
                  <th key={label} style={{ width: `${width}%` }}>
                    {label}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {lines.map((line, place) => (
                <tr key={place}>
                  {'letter' in line ? (
                    <th colSpan={6}>── {line.letter} ──</th>
                  ) : (
                    [
                      line.number,
                      line.row.nis,
                      line.row.nama_siswa,
                      line.row.nisn,
                      line.row.Kelas?.nama_kelas,
                      line.row.status?.toUpperCase() || 'AKTIF',
                    ].map((value, column) => <td key={column}>{value || '-'}</td>)
                  )}
                </tr>
              ))}
            </tbody>
          </table>
          {page === sheets.length - 1 && <UniversalDocumentSignatures layout="single_kepsek" spacingHeightMm={18} />}
        </PrintDocumentSheet>
      ))}
    </UniversalDocumentModal>
  )
}
