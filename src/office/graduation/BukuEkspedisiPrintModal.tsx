/*
 * Previews the handover register as a landscape sheet and offers the same data as a PDF. One read,
 * reduced to the students with a diploma, feeds both outputs. The preview is built from the
 * components below, whereas the PDF is drawn by `drawExpeditionPdf`, so a change to the rows here
 * does not reach the downloaded file.
 */
import { useQuery } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import type { LetterheadRecord } from '@/print/letterhead/rules'
import { useLetterhead } from '@/print/letterhead/useLetterhead'
import { LetterSheet } from '@/print/preview/Letter'
import { ruled } from '@/print/preview/PaperTables'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Spinner } from '@/ui/feedback/Feedback'

import { drawExpeditionPdf, expeditionShares, expeditionTexts } from './expeditionPaper'
import { ColumnHeads } from './paperParts'
import { clearanceQueries } from './queries'
import {
  hasDiploma,
  isCollected,
  shortDate,
  studentNumbers,
  type BukuEkspedisiEntry,
  type BukuEkspedisiRecord,
} from './rules'

/**
 * The id selects the register to read, while `tahunPelajaran` is the year as text, for the
 * heading, the PDF and the file name. Without it the sheet speaks of all years.
 */
type Props = { onClose: () => void; tahunPelajaranId?: string; tahunPelajaran?: string }

export default function BukuEkspedisiPrintModal({ onClose, tahunPelajaranId, tahunPelajaran }: Props) {
  const register = useQuery({
    ...clearanceQueries.register(tahunPelajaranId),
    // Filtering in `select` leaves the cached record complete for other readers of the same key.
    // `rekap` passes through untouched, so the totals on the sheet are the record's own and not
    // counts of the filtered rows.
    select: (record: BukuEkspedisiRecord) => ({ ...record, entries: record.entries.filter(hasDiploma) }),
  })
  useDocumentRead('Buku ekspedisi', register)
  // The switches go to the preview window; the rest goes whole to the PDF, and its letterhead to
  // the sheet.
  const { switches, ...school } = useLetterhead()
  // Does nothing until the register is there. The slash of a year would not do in a file name, so
  // 2024/2025 becomes 2024-2025; `replace` with a string changes the first slash only, which is
  // enough for one pair of years. The `catch` stands last and so covers a failure in drawing as
  // well as in saving.
  const download = () =>
    register.data &&
    drawExpeditionPdf(register.data, tahunPelajaran, school)
      .then((file) => saveFile(file, `Buku_Ekspedisi_Ijazah_${tahunPelajaran?.replace('/', '-') || 'Semua_Tahun'}.pdf`))
      .catch(() => toast.error('Gagal mengunduh dokumen PDF'))
  // Spinner, sheet and failure text exclude one another. The failure text needs both no data and
  // no running load, so when a later refresh fails, the sheet stays up with the data already read.
  return (
    <UniversalDocumentModal
      title="Cetak Buku Register Ekspedisi Penyerahan Ijazah"
      subtitle="Buku kendali akreditasi BAN-PDM & status brankas ijazah sekolah"
      orientation="landscape"
      {...switches}
      onDownloadPdf={download}
      onClose={onClose}
    >
      {register.isLoading && <Spinner text="Menyiapkan lembar register ekspedisi ijazah..." />}
      {register.data && (
        <BukuEkspedisiSheet data={register.data} tahunPelajaran={tahunPelajaran} tenantInfo={school.letterhead} />
      )}
      {!register.data && !register.isLoading && (
        <p className="p-8 text-center">Gagal memuat data buku ekspedisi ijazah</p>
      )}
    </UniversalDocumentModal>
  )
}

type SheetProps = { data: BukuEkspedisiRecord; tahunPelajaran?: string; tenantInfo: LetterheadRecord }

/**
 * Rows are numbered afresh after those without a diploma have been dropped: if the second of three
 * entries has none, the third is printed as 2, although the list on screen calls it 3. The
 * `colSpan` of 9 matches the nine cells of `Line`; a new column means changing both, together with
 * `expeditionShares`.
 */
const BukuEkspedisiSheet = ({ data: { entries, rekap, penandatangan }, tahunPelajaran, tenantInfo }: SheetProps) => (
  <LetterSheet orientation="landscape" tenantInfo={tenantInfo} points={9} footerText={expeditionTexts.footer}>
    <div className="text-center">
      <h1 className="font-bold" style={{ fontSize: '12pt' }}>
        {expeditionTexts.title}
      </h1>
      Tahun Pelajaran / Kelulusan: <b>{tahunPelajaran || expeditionTexts.allYears}</b>
    </div>
    <div className="grid grid-cols-3 gap-3 text-center *:border *:border-black *:py-1">
      <p>
        Total Ijazah Terbit : <b>{rekap.total_lulusan} Blangko</b>
      </p>
      <p style={{ background: '#dcfce7' }}>
        Sudah Diserahkan (BAST) : <b>{rekap.total_sudah_diambil} Ijazah</b>
      </p>
      <p className="font-bold" style={{ background: '#fef3c7' }}>
        Sisa di Brankas Sekolah : {rekap.total_di_brankas} Ijazah
      </p>
    </div>
    <table className={`${ruled} text-center leading-snug`} style={{ fontSize: '8.5pt' }}>
      <ColumnHeads shares={expeditionShares} />
      <tbody>
        {entries.map((entry, place) => (
          <Line key={entry.siswa_id} entry={entry} number={place + 1} />
        ))}
        {!entries.length && (
          <tr>
            <td colSpan={9}>{expeditionTexts.empty}</td>
          </tr>
        )}
      </tbody>
    </table>
    <UniversalDocumentSignatures
      layout="dual_unit_kepsek"
      titimangsaCity={penandatangan.kota}
      signerLeft={expeditionTexts.keeper}
      signerRight={{ personName: penandatangan.nama_kepala_sekolah, nip: penandatangan.nip_kepala_sekolah }}
      spacingHeightMm={16}
    />
  </LetterSheet>
)

function Line({ entry, number }: { entry: BukuEkspedisiEntry; number: number }) {
  // This one answer drives the weight of the serial number, the recipient, the colour, the status
  // and the tick, so a row cannot look half collected. A collected diploma without a recorded
  // relation is shown as taken by the student.
  const isGone = isCollected(entry)
  return (
    <tr>
      <td>{number}</td>
      <td className="text-left font-semibold">{entry.nama_siswa}</td>
      <td className="font-mono">{studentNumbers(entry)}</td>
      <td>{entry.kelas}</td>
      <td className={isGone ? 'font-mono font-bold' : 'font-mono'}>{entry.nomor_seri_ijazah || '-'}</td>
      <td>{shortDate(entry.tanggal_ambil)}</td>
      <td className="text-left">
        {isGone ? (
          <>
            <b>{entry.penerima_nama}</b>
            <small className="block">({entry.penerima_hubungan || 'Siswa'})</small>
          </>
        ) : (
          <i style={{ color: '#64748b' }}>Belum diambil</i>
        )}
      </td>
      <td className="font-bold" style={{ color: isGone ? '#15803d' : '#b45309' }}>
        {isGone ? 'SUDAH' : 'BRANKAS'}
      </td>
      <td>{isGone ? '✓' : '-'}</td>
    </tr>
  )
}
