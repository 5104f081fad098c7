/*
 * Previews the minutes of one supervision visit as a printed sheet and exports that same markup as
 * a PDF. visitFacts supplies the body, while useDocumentSigners supplies the head of school and
 * the city. The ref around the sheet joins the two halves: the download handler captures the
 * element it points to, so what is on screen is what gets saved.
 */
import { useRef } from 'react'
import toast from 'react-hot-toast'

import { useYearOfMonth } from '@/academic/periods/queries'
import { formatTanggalIndonesia } from '@/core/dates'
import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { StoredPhoto } from '@/ui/people/StoredPhoto'

import { supervisiQueries } from './queries'
import { minutesFileName, type SupervisiRecord } from './rules'
import { visitFacts } from './visitFacts'

type Props = { visit: SupervisiRecord; onClose: () => void }

export default function SupervisiBeritaAcaraDocument({ visit: opened, onClose }: Props) {
  // The visit handed in may be older than the list, so the row with the same id is preferred. The
  // opened one serves while the list is not there yet, or if the row is no longer in it.
  const visits = useLatestRead('Supervisi', supervisiQueries.whole()).data
  const visit = visits?.find(({ id }) => id === opened.id) ?? opened
  const preview = useRef<HTMLDivElement>(null)
  // slice(0, 7) cuts a day written as YYYY-MM-DD down to YYYY-MM, and the year found for that
  // month goes to the signers. They therefore follow the day of the visit, not the day of
  // printing; the id stays undefined while no year is found.
  const { kepsek, city } = useDocumentSigners({ tahunPelajaranId: useYearOfMonth(visit.tanggal.slice(0, 7))?.id })
  const { Guru, Supervisor } = visit
  const day = formatTanggalIndonesia(visit.tanggal)
  // whitespace-pre-line keeps the line breaks inside longer texts, and break-inside-avoid asks the
  // printer not to split a group of facts across pages. The signature line carries the same day as
  // the opening sentence.
  return (
    <UniversalDocumentModal
      title="Berita Acara Supervisi"
      onClose={onClose}
      onDownloadPdf={() => downloadBeritaAcaraPdf(preview.current, visit)}
    >
      <div ref={preview}>
        <PrintDocumentSheet>
          <PrintHeader />
          <div className="my-4 grid gap-3 text-[10.5pt] whitespace-pre-line">
            <h1 className="text-center text-[12pt] font-bold">BERITA ACARA SUPERVISI AKADEMIK</h1>
            <p>
              Pada tanggal {day} telah dilaksanakan supervisi akademik melalui observasi kelas dengan rincian berikut.
            </p>
            {Object.entries(visitFacts(visit)).map(([title, facts]) => (
              <section key={title} className="break-inside-avoid">
                <h2 className="font-bold">{title}</h2>
                <PaperFacts rows={Object.entries(facts)} />
              </section>
            ))}
            <StoredPhoto
              foto={visit.foto_kegiatan}
              alt="Dokumentasi KBM"
              fallback={null}
              className="mx-auto max-h-[40mm]"
            />
            <p>Demikian berita acara ini dibuat untuk dipergunakan sebagaimana mestinya.</p>
          </div>
          <UniversalDocumentSignatures
            layout="triangle_2tier"
            titimangsaCity={city}
            titimangsaDate={day}
            notesOrApprovalLabel="Mengetahui,"
            signerLeft={{ roleTitle: 'Guru Terobservasi,', personName: Guru?.nama_guru, nip: Guru?.nip }}
            signerRight={{
              roleTitle: 'Supervisor / Penilai,',
              personName: Supervisor?.nama_guru,
              nip: Supervisor?.nip,
            }}
            signerBottom={kepsek}
          />
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * The ref is null when no sheet is mounted, and then only the browser's print dialog is left. A
 * failed capture does not open that dialog by itself: the message points to the print button
 * instead.
 */
async function downloadBeritaAcaraPdf(preview: HTMLElement | null, visit: SupervisiRecord) {
  if (!preview) return print()
  const id = toast.loading('Sedang merender PDF Berita Acara Supervisi...')
  try {
    // Imported inside the try, so a module that fails to load is logged and reported like a failed
    // capture, and the loading toast does not stay on screen.
    const { captureSheets } = await import('@/print/capture/captureSheets')
    // closest searches upwards from the preview for the canvas area, and the preview itself is
    // captured where no such ancestor exists.
    const root = preview.closest<HTMLElement>('#print-desk-canvas-area') ?? preview
    const { blob } = await captureSheets(root, { scale: 2, quality: 0.88 })
    await saveFile(blob, minutesFileName(visit))
    toast.success('PDF Berita Acara Supervisi berhasil diunduh (True WYSIWYG)', { id })
  } catch (error) {
    logger.error('[PDF Export Error]', error)
    toast.error('Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen', { id })
  }
}
