/*
 * Gives every class paper the same preview window, letterhead, heading and signatures, with the
 * paper's own content in between. One orientation state drives the window, the sheet, the
 * letterhead and the saved PDF, so that what is seen and what is saved agree. Closing is left to
 * the caller through `onClose`.
 */
import { useRef, useState, type ReactNode } from 'react'

import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { saveSheets } from '@/print/preview/saveSheets'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { siswaQueries } from '@/students/queries'

export type PaperProps = {
  /**
   * Also chooses which students are read and whose signatures are placed, whereas `kelasNama` is
   * only printed and used in titles.
   */
  kelasId: string
  kelasNama: string
  teacher: { nama: string; nip: string }
  tahunPelajaran: string
  onClose: () => void
}

type Props = PaperProps & {
  /** What the paper is called in its file's name and in the toasts. */
  name: string
  /**
   * Printed above the content, with the class name after it.
   */
  heading: string
  /** Begins in landscape, and can be turned. */
  isWide?: boolean
  children: ReactNode
}

/** Around every paper of a class: letterhead, heading, and the homeroom teacher's and the principal's signature. */
export function PaperFrame({ name, heading, isWide = false, children, ...paper }: Props) {
  const { kelasId, kelasNama, teacher, tahunPelajaran, onClose } = paper
  useLatestRead('Daftar siswa', siswaQueries.whole({ kelas_id: kelasId }))
  // `isWide` sets only the starting value; changing it later doesn't turn a paper that is already
  // open.
  const [orientation, turn] = useState<'portrait' | 'landscape'>(isWide ? 'landscape' : 'portrait')
  const content = useRef<HTMLDivElement>(null)
  // Each run of spaces becomes one underscore: `Jadwal Piket` for class `X  A` gives
  // `Jadwal_Piket_X_A`.
  const fileName = `${name} ${kelasNama}`.replace(/\s+/g, '_')
  // The ref is read on the click, not during rendering, when it would still be null the first
  // time.
  const savePdf = () =>
    saveSheets(content.current, {
      fileName: `${fileName}.pdf`,
      orientation,
      loading: `Sedang merender PDF ${name}...`,
      done: `PDF ${name} berhasil diunduh (True WYSIWYG)!`,
      failed: 'Gagal mengekspor canvas, membuka dialog cetak browser...',
    })
  return (
    <UniversalDocumentModal
      title={`Cetak ${name} ${kelasNama}`}
      documentTitle={fileName}
      orientation={orientation}
      allowOrientationToggle={isWide}
      onOrientationChange={turn}
      onDownloadPdf={savePdf}
      onClose={onClose}
    >
      <PrintDocumentSheet orientation={orientation}>
        <PrintHeader variant={orientation} />
        <div ref={content} className="mb-4">
          <div className="my-3 text-center">
            <p className="font-bold uppercase" style={{ fontSize: 15 }}>
              {heading} {kelasNama}
            </p>
            <p>Tahun Pelajaran {tahunPelajaran}</p>
          </div>
          {children}
        </div>
        <UniversalDocumentSignatures
          layout="dual_walas_kepsek"
          kelasId={kelasId}
          overrideSignerLeft={{ personName: teacher.nama, nip: teacher.nip }}
        />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}
