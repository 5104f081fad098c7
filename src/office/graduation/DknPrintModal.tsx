/*
 * Prints the matrix of final grades on landscape sheets, one for each class. The modal reads no
 * grades itself: the caller passes the matrix, the loading flag and a way to read again. From
 * these it settles on a spinner, the sheets or a message, and reports the same outcome to the
 * print readiness hook. The sheet component then lays out each class with its own subject columns
 * and signatures.
 */
import { useJenjang } from '@/academic/state'
import type { LetterheadRecord } from '@/print/letterhead/rules'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { LetterSheet, LetterTitle } from '@/print/preview/Letter'
import { PaperList } from '@/print/preview/PaperTables'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { normalizeStudentIdentity } from '@/students/identity/rules'
import { Spinner } from '@/ui/feedback/Feedback'

import { gradeText, type DknMatriks } from './rules'
import { teacherSigner } from './teacherSigner'

type Props = {
  onClose: () => void
  data?: DknMatriks | null
  isLoading?: boolean
  tahunPelajaranId?: string
  tahunPelajaran?: string
  /** Reads the matrix again, where it could not be had. */
  onRetry?: () => unknown
}

/**
 * Without onRetry a retry closes the dialog, since nothing in here could fetch the matrix.
 */
export default function DknPrintModal({ onClose, data, isLoading = false, onRetry = onClose, ...year }: Props) {
  const { tenantInfo } = usePrintHeaderData()
  // Data is held back while loading even if an older matrix was passed, so outdated grades are not
  // shown during a new read. A matrix without classes counts as none.
  const matrix = !isLoading && data?.rombel?.length ? data : undefined
  // The object stands in for a query with the same field names. An empty matrix is reported as an
  // error too, as there would be no sheet to print.
  useDocumentRead('Matriks DKN', { isLoading, isError: !matrix, refetch: onRetry })
  return (
    <UniversalDocumentModal
      title="Cetak Daftar Kolektif Nilai (DKN) Kelulusan"
      subtitle="Dokumen resmi multi-kolom arsip Dinas Pendidikan & dasar ijazah"
      orientation="landscape"
      allowLogoToggles
      onClose={onClose}
    >
      {isLoading && <Spinner text="Menyusun matriks DKN kelulusan..." />}
      {matrix && <DknPrintSheet {...year} data={matrix} tenantInfo={tenantInfo} />}
      {!isLoading && !matrix && <p className="p-8 text-center">Data matriks DKN tidak tersedia untuk dicetak.</p>}
    </UniversalDocumentModal>
  )
}

type SheetProps = Pick<Props, 'tahunPelajaranId' | 'tahunPelajaran'> & {
  data: DknMatriks
  tenantInfo: LetterheadRecord
}

/** A signed sheet for each class. */
function DknPrintSheet({ data: { rombel, pejabat }, tahunPelajaranId, tahunPelajaran, tenantInfo }: SheetProps) {
  const { hasMajors } = useJenjang()
  // The name is renamed because teacherSigner is given nama_guru and nip. Where no deputy is
  // recorded both are undefined and null is passed instead.
  const { nama: nama_guru, nip } = pejabat.waka_kurikulum ?? {}
  // Head and rows both follow the class's own mapel order, which keeps them aligned: 10 subjects
  // make 4 + 10 + 2 = 16 columns. The line below the table explains the codes; a subject without a
  // code already has its full name in the head and is left out there.
  return rombel.map(({ id, kelas, program_keahlian, mapel, siswa }) => (
    <LetterSheet
      key={id}
      orientation="landscape"
      tenantInfo={tenantInfo}
      points={8}
      footerText={`Daftar Kolektif Nilai ${kelas}`}
    >
      <div className="text-center" style={{ fontSize: '10pt' }}>
        <LetterTitle>Daftar Kolektif Nilai (DKN)</LetterTitle>
        Tahun Pelajaran {tahunPelajaran || '-'} {hasMajors && `• ${program_keahlian} `}• Kelas {kelas}
      </div>
      <PaperList
        className="text-center [&_td:nth-child(2)]:text-left"
        head={[
          'No',
          'Nama Peserta Didik',
          'NIS',
          'NISN',
          ...mapel.map(({ kode, nama }) => kode || nama),
          'Rerata',
          'Ket.',
        ]}
        body={siswa.map((row, place) => {
          const student = normalizeStudentIdentity(row)
          // A missing grade still yields a cell through gradeText, so later subjects do not shift
          // to the left.
          const grades = mapel.map((subject) => gradeText(row.nilai[subject.id]))
          // Only a pass is put in words; for everyone else the last cell stays blank.
          return [
            place + 1,
            student.nama,
            student.nis,
            student.nisn,
            ...grades,
            gradeText(row.rata_rata),
            row.is_lulus ? 'LULUS' : '',
          ]
        })}
      />
      <p>{mapel.flatMap(({ kode, nama }) => (kode ? `${kode}: ${nama}` : [])).join('; ')}</p>
      <UniversalDocumentSignatures
        layout="dual_unit_kepsek"
        tahunPelajaranId={tahunPelajaranId}
        titimangsaCity={pejabat.kota}
        signerLeft={teacherSigner('Wakil Kepala Sekolah Bidang Kurikulum,', nama_guru ? { nama_guru, nip } : null)}
        signerRight={teacherSigner('Kepala Sekolah,', pejabat.kepala_sekolah)}
        spacingHeightMm={16}
      />
    </LetterSheet>
  ))
}
