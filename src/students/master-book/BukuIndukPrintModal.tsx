/*
 * Previews a student's record as printable sheets and offers the same record as a PDF. The detail
 * query feeds both recordPages and the PDF generator, while the letterhead and signer hooks supply
 * the heading, city and names. The class teacher is found in steps: registration, school year and
 * class id, then the signer lookup. Each step tolerates missing data, since the reads arrive
 * independently.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import toast from 'react-hot-toast'

import { kelasQueries } from '@/academic/classes/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { formatTenantDateTime } from '@/core/dates'
import { saveFile } from '@/core/files'
import { useLiveQuery } from '@/core/live'
import { logger } from '@/core/logger'
import { getTenantToday } from '@/core/time'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { signedToday, useDocumentSigners, useSignersRead } from '@/print/signers/useDocumentSigners'
import { normalizeStudentIdentity } from '@/students/identity/rules'

import { bukuIndukQueries } from './queries'
import { recordPages, type Section } from './recordPages'
import { lastRegistration } from './rules'

export default function BukuIndukPrintModal({ onClose, siswaId }: { onClose: () => void; siswaId: string }) {
  const read = useQuery(bukuIndukQueries.detail(siswaId))
  useDocumentRead('Buku induk', read)
  const record = read.data
  const head = usePrintHeaderData()
  const { kepsek, city } = useDocumentSigners(signedToday)
  const years = useLiveQuery(tahunPelajaranQueries.whole()).data
  // Undefined while the years are loading or when none is active.
  const runningYear = years?.find(({ is_active }) => is_active)?.tahun
  // Who has left is no pupil of whoever leads his last class by now, and his own record may name none any more.
  const last = record && record.status !== 'AKTIF' ? lastRegistration(record, runningYear) : undefined
  // A registration is matched to the list of years by the year's text, because the signer lookup
  // below needs an id.
  const lastYear = years?.find(({ tahun }) => tahun === last?.TahunPelajaran?.tahun)
  // The record tells the class by its name alone.
  const kelas = last?.Kelas ?? record?.Kelas
  const classes = useQuery(kelasQueries.whole())
  useSignersRead(classes)
  // Takes the first class whose name is equal, and stays undefined until the class list has
  // arrived.
  const kelasId = classes.data?.find(({ nama_kelas }) => nama_kelas === kelas?.nama_kelas)?.id
  // Null means that no past registration was chosen, as for an active student. Undefined means
  // that one was chosen but its year has not been found in the list, or not yet.
  const { waliKelas } = useDocumentSigners({ tahunPelajaranId: last ? lastYear?.id : null, kelasId })
  const student = record && normalizeStudentIdentity(record)
  // The PDF code is imported only when a download starts. The non-null assertion on the record
  // holds because the download handler checks for a record before calling mutate, and it also
  // ignores clicks while a download is pending.
  const download = useMutation({
    mutationFn: async () => {
      const { generateBukuIndukPdf } = await import('./recordPdf')
      const placeAndDate = `${city}, ${formatTenantDateTime(getTenantToday())}`
      const { blob, fileName } = await generateBukuIndukPdf(record!, head, { waliKelas, kepsek, placeAndDate })
      await saveFile(blob, fileName)
    },
    // A failed import, drawing or save ends up here, since all three are awaited in the mutation.
    onError: (error) => {
      logger.error('[BukuInduk] PDF generation failed:', error)
      toast.error('Gagal membuat PDF buku induk.')
    },
  })
  // recordPages returns four pages, so totalPages is 4 and place 3 is the last sheet, the one with
  // signatures. Changing the number of pages there means changing both values here. RecordSection
  // picks its columns from the blocks: several parents, whose blocks hold facts, get two columns
  // at 10.5pt, while three semesters of lists get three columns at 8pt. A lone list keeps the full
  // width at 10pt.
  return (
    <UniversalDocumentModal
      onClose={onClose}
      allowLogoToggles
      title={student ? `Buku Induk Siswa — ${student.nama}` : 'Buku Induk Siswa'}
      subtitle={
        student && `NIS: ${student.nis} | NISN: ${student.nisn || '-'} | ${student.namaKelas} | ${student.namaJurusan}`
      }
      downloadPdfText={download.isPending ? 'Mengunduh...' : 'Unduh PDF'}
      onDownloadPdf={() => record && !download.isPending && download.mutate()}
    >
      {!record && (
        <p className="p-12 text-center">
          {read.isLoading ? 'Memuat data buku induk...' : 'Data siswa tidak ditemukan'}
        </p>
      )}
      {record &&
        recordPages(record, head.rawSekolah?.jenjang).map((sections, place) => (
          <PrintDocumentSheet
            key={place}
            footerText="Buku Induk Siswa"
            pageNumber={place + 1}
            totalPages={4}
            className="py-8 leading-tight"
            style={{ fontSize: '11pt' }}
          >
            <PrintHeader documentTitle="BUKU INDUK PESERTA DIDIK" />
            {sections.map((section) => (
              <RecordSection key={section.title} {...section} />
            ))}
            {place === 3 && (
              <UniversalDocumentSignatures
                layout="dual_walas_kepsek"
                signerLeft={waliKelas}
                titimangsaCity={city}
                spacingHeightMm={18}
              />
            )}
          </PrintDocumentSheet>
        ))}
    </UniversalDocumentModal>
  )
}

/** Semesters and parents stand side by side, or a page would not hold them. */
const RecordSection = ({ title, blocks }: Section) => (
  <section className="mb-2.5 break-inside-avoid">
    <h2 className="mb-1 border-b border-black font-bold">{title}</h2>
    <div
      className={clsx(
        'grid items-start gap-2',
        blocks.length > 1 && (blocks[0]?.facts ? 'grid-cols-2' : 'grid-cols-3'),
      )}
    >
      {blocks.map(({ heading, facts, list, note }, place) => (
        <div key={place} style={{ fontSize: facts ? '10.5pt' : blocks.length > 1 ? '8pt' : '10pt' }}>
          {heading && <h3 className="font-bold">{heading}</h3>}
          {facts && <PaperFacts rows={Object.entries(facts)} />}
          {list && <PaperList {...list} />}
          {note && <i>{note}</i>}
        </div>
      ))}
    </div>
  </section>
)
