/*
 * Shows a paper as a printable sheet and offers that sheet as a PDF download. The sheet is built
 * from the paper's identity lines and tables, with the signers read for the given school year. The
 * download captures the rendered sheet from the page instead of drawing the paper afresh, so it
 * depends on the ref being mounted. Grid draws one table of the paper and is used for each in
 * turn.
 */
import clsx from 'clsx'
import { useRef } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PaperFacts, ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useKurikulumSigners } from '@/print/signers/useKurikulumSigners'

import { fileStem, identityLines, type Paper, type PaperTable } from './papers'

type Props = { paper: Paper; tahunPelajaranId?: string; onClose: () => void }

/** The criteria or a programme on the school's letterhead. */
export default function PaperPrintModal({ paper, tahunPelajaranId, onClose }: Props) {
  const { kind, orientation, context } = paper
  // The same hook feeds the PDF that is saved to the repository, so the same year has to be passed
  // for both to carry the same names.
  const { resolvedSigners: signers } = useKurikulumSigners(tahunPelajaranId)
  const sheets = useRef<HTMLDivElement>(null)
  // The slash of a school year cannot stand in a file name: 2025/2026 becomes 2025-2026. The name
  // serves as document title and, with .pdf added, as the download's name.
  const name = `${fileStem(paper)}_${context.tahun.replace('/', '-')}`

  async function download() {
    try {
      const { renderPrintSheetsToPdf } = await import('@/print/capture/renderPrintSheetsToPdf')
      // Prefers the preview's canvas area around the sheet. When no ancestor has that id, the
      // wrapper itself is captured.
      const desk = sheets.current?.closest<HTMLElement>('#print-desk-canvas-area') ?? sheets.current
      const { blob, fileName } = await renderPrintSheetsToPdf(desk, {
        orientation,
        scale: 2.5,
        tall: 'continue',
        fileName: `${name}.pdf`,
      })
      // Awaited inside the try, so a failed save ends in the error message and the success message
      // appears only after the file is handed over.
      await saveFile(blob, fileName)
      toast.success(`PDF ${kind} True WYSIWYG berhasil diunduh!`)
    } catch (error) {
      toast.error(errorText(error, kind === 'KKTP' ? 'Gagal merender PDF KKTP' : 'Gagal merender PDF'))
    }
  }

  // The orientation decides the sheet, the letterhead and the arrangement of the signatures
  // together. The teacher's name and NIP come from the paper's context, the other two signers from
  // the query.
  return (
    <UniversalDocumentModal
      title={paper.judul}
      documentTitle={name}
      orientation={orientation}
      onDownloadPdf={download}
      onClose={onClose}
    >
      <div ref={sheets}>
        <PrintDocumentSheet orientation={orientation}>
          <PrintHeader variant={orientation} />
          <h1 className="my-3 text-center text-[11pt] font-bold">{paper.heading}</h1>
          <div className="mb-3 grid grid-cols-2 items-start gap-4 text-[9.5pt]">
            {identityLines(paper).map((rows, side) => (
              <PaperFacts key={side} rows={rows} />
            ))}
          </div>
          {paper.tables.map((table, i) => (
            <Grid key={i} {...table} />
          ))}
          <UniversalDocumentSignatures
            layout={orientation === 'portrait' ? 'triangle_2tier' : 'tri_party_row'}
            showTitimangsa={false}
            signerLeft={{
              headerPrefix: 'Diverifikasi oleh,',
              roleTitle: 'Wakasek Bidang Kurikulum',
              personName: signers.wakaNama,
              nip: signers.wakaNip,
            }}
            signerRight={{
              headerPrefix: 'Disusun oleh,',
              roleTitle: 'Guru Mata Pelajaran',
              personName: context.teacher,
              nip: context.nip,
            }}
            signerCenter={{
              headerPrefix: 'Mengetahui / Menyetujui,',
              roleTitle: 'Kepala Sekolah',
              personName: signers.kepsekNama,
              nip: signers.kepsekNip,
            }}
          />
        </PrintDocumentSheet>
      </div>
    </UniversalDocumentModal>
  )
}

/**
 * The foot is appended as the last row and recognised by being the same array object, so a copy of
 * it would lose its shading. With 3 body rows it is drawn as the fourth. A row may not have more
 * cells than there are columns, because each cell looks up its column by index. The headings serve
 * as keys and must differ within a table; line breaks in them are kept.
 */
const Grid = ({ columns, body, foot, size, isTight }: PaperTable) => (
  <table
    className={clsx(ruled, 'mb-4 [&_:is(td,th)]:py-0.5', isTight && '[&_:is(td,th)]:px-0.5!')}
    style={{ fontSize: `${size}pt` }}
  >
    <thead>
      <tr className="bg-black/5 whitespace-pre-line">
        {columns.map(({ head, width }) => (
          <th key={head} style={{ width: width && `${width}mm` }}>
            {head}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {[...body, ...(foot ? [foot] : [])].map((cells, line) => (
        <tr key={line} className={clsx(cells === foot && 'bg-black/5 font-bold')}>
          {cells.map((cell, i) => (
            <td key={i} className={clsx(columns[i]!.isCentred && 'text-center')}>
              {cell}
            </td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
)
