/*
 * Previews an inventory report as a paper sheet that can be saved as a PDF, with a letterhead, the
 * table and three signatures. The caller supplies the finished table and the filter; the filter
 * serves the subtitle alone and does not narrow the rows again. CoopPaperDialog draws the sheet
 * through a render function and passes in `shown`, which goes on to the signatures.
 */
import { clsx } from 'clsx'
import { useState } from 'react'

import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { CoopPaperDialog } from '@/cooperative/papers/CoopPaperDialog'
import { COOP_SIGNATURE_SLOTS } from '@/cooperative/papers/signatures'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { formatCoopMoment } from '@/cooperative/rules'
import { getTenantToday } from '@/core/time'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { cellText, headingOf, INVENTORY_REPORTS, type ReportCell, type ReportTable } from './inventoryTables'
import { printSubtitle, type InventoryFilter, type InventoryReportKind } from './rules'

/**
 * The table must be the whole report, not the page on screen, as its rows are printed without any
 * cutting.
 */
type Props = { kind: InventoryReportKind; filter: InventoryFilter; table: ReportTable; onClose: () => void }

export default function LaporanInventoriPrintModal({ kind, filter, table, onClose }: Props) {
  const { dialogTitle, title, pdf, orientation } = INVENTORY_REPORTS[kind]
  const { ketuaKoperasi, bendaharaKoperasi, kepsek } = useCoopSigners()
  // The moment is taken once, when the dialog mounts. Worked out in the render, it would move on
  // with each redraw while the sheet is being looked at.
  const [printedAt] = useState(() => formatCoopMoment(new Date().toISOString()))
  const { columns, rows, total } = table
  // Body rows and the total share this, so their cells line up under the same headers. Alignment
  // goes by the cell's own type, cell by cell: numbers go right and do not wrap, text may wrap.
  const cellsOf = (row: ReportCell[]) =>
    columns.map((column, place) => (
      <td key={column.header} className={clsx(typeof row[place] === 'number' && 'text-right whitespace-nowrap')}>
        {cellText(row[place], column)}
      </td>
    ))

  // Rows are keyed by their first cell, which therefore has to differ from row to row. The total
  // comes once, as the last row of the body, where the screen repeats it on each page.
  return (
    <CoopPaperDialog
      title={dialogTitle}
      orientation={orientation}
      slots={COOP_SIGNATURE_SLOTS}
      onClose={onClose}
      pdf={{
        fileName: `${pdf}_${getTenantToday()}.pdf`,
        preparing: 'Mempersiapkan PDF Laporan Persediaan...',
        done: 'File PDF Laporan berhasil diunduh',
        noSheet: 'Tidak ada lembar laporan untuk diekspor',
        logTag: '[LaporanInventori PDF Error]',
      }}
    >
      {(shown) => (
        <PrintDocumentSheet orientation={orientation}>
          <CoopDocumentKop subtitle={title} subtext={printSubtitle(kind, filter, printedAt)} />
          <table className="w-full border-collapse font-sans text-[9pt] [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:px-1.5 [&_:is(td,th)]:py-0.5">
            <thead>
              <tr>
                {columns.map((column) => (
                  <th key={column.header}>{headingOf(column)}</th>
                ))}
              </tr>
            </thead>
            <tbody>
              {rows.map((row) => (
                <tr key={row[0]}>{cellsOf(row)}</tr>
              ))}
              {total && <tr className="font-bold">{cellsOf(total)}</tr>}
            </tbody>
          </table>
          <div className="mt-4 break-inside-avoid">
            <UniversalDocumentSignatures
              {...shown}
              layout="triangle_2tier"
              fontFamilyClass="font-sans"
              spacingHeightMm={16}
              signerLeft={ketuaKoperasi}
              signerRight={bendaharaKoperasi}
              signerBottom={kepsek}
            />
          </div>
        </PrintDocumentSheet>
      )}
    </CoopPaperDialog>
  )
}
