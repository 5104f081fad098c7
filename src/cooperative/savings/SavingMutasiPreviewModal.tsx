/*
 * Draws the cash recap as a printable sheet inside the shared paper dialog. The rows and dates
 * come in ready from the parent; the heading, totals, table and signatures are all built from
 * them. The dialog passes down which signers are shown, and the same choice goes to the fallback
 * PDF export, so both follow the user's switches.
 */
import { memo } from 'react'

import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { CoopPaperDialog, type ShownSigners } from '@/cooperative/papers/CoopPaperDialog'
import { COOP_SIGNATURE_SLOTS } from '@/cooperative/papers/signatures'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { formatCoopDocDateTime } from '@/cooperative/rules'
import { PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { directionOf, exportSavingMutasiRecap, periodText, RECAP_TITLE, recapFileName, recapSummary } from './cashRecap'
import { cleanTransactionMemo, signedRupiah, type SavingMutasiRow } from './rules'
import { MONEY_IN, MONEY_OUT, SummaryBand } from './SummaryBand'

/**
 * The dates must be the ones the rows were fetched for: they make the heading and the file name,
 * and the fallback export works from them.
 */
export type Recap = {
  transactions: SavingMutasiRow[]
  startDate: string
  endDate: string
}

/**
 * The remaining props, isOpen and onClose, go straight to the paper dialog, which is why they are
 * collected in `dialog`.
 */
export function SavingMutasiPreviewModal({
  transactions,
  startDate,
  endDate,
  ...dialog
}: Recap & { isOpen: boolean; onClose: () => void }) {
  const period = `Periode: ${periodText(startDate, endDate)}`
  // Matched by position to the entries of recapSummary: the first stays plain, the second is money
  // in, the third money out. A change in that order there needs the same change here.
  const colours = [undefined, MONEY_IN, MONEY_OUT]
  return (
    <CoopPaperDialog
      {...dialog}
      title="Rekap Mutasi Kas Koperasi (A4 Portrait)"
      subtitle={`${period} • Standar Universal Document Printing`}
      slots={COOP_SIGNATURE_SLOTS}
      pdf={{
        fileName: `${recapFileName(startDate, endDate)}.pdf`,
        preparing: 'Mempersiapkan PDF Rekap Mutasi Kas...',
        done: 'File PDF Rekap Mutasi Kas berhasil diunduh',
        noSheet: 'Tidak ada lembar laporan untuk diekspor',
        logTag: '[SavingMutasi True WYSIWYG Error, fallback to Vector Engine]',
        // Gets the dates and the shown signers, not the rows on screen. The length flag beside it
        // is false at 150 rows and true from 151.
        fallback: (shown) => exportSavingMutasiRecap('PDF', startDate, endDate, shown),
        isTooLong: transactions.length > 150,
      }}
    >
      {(shown) => (
        <PrintDocumentSheet className="font-sans">
          <CoopDocumentKop subtitle={RECAP_TITLE} subtext={period} />
          <SummaryBand
            figures={Object.entries(recapSummary(transactions)).map(([label, value], place) => [
              label,
              value,
              colours[place],
            ])}
          />
          <Movements rows={transactions} />
          <Signatures shown={shown} />
        </PrintDocumentSheet>
      )}
    </CoopPaperDialog>
  )
}

/** A month has hundreds: a signature switch does not draw them again. */
const Movements = memo(function Movements({ rows }: { rows: SavingMutasiRow[] }) {
  // The memo holds only while `rows` is the same array, which it is as long as the parent keeps
  // one recap in state. The cell styles go by column number: 1 and 5 are centred, 6 is
  // right-aligned and unbroken. Moving a column means changing those numbers with it.
  return (
    <PaperList
      className="mb-5 text-[10px] leading-snug [&_td:is(:first-child,:nth-child(5))]:text-center [&_td:nth-child(6)]:text-right [&_td:nth-child(6)]:whitespace-nowrap"
      head={['No', 'Tanggal & Waktu', 'Anggota', 'Rekening', 'Jenis', 'Nominal', 'Keterangan']}
      body={rows.map((row, place) => [
        place + 1,
        formatCoopDocDateTime(row.date),
        <b key="member" className="font-semibold">
          {row.memberName}
          <span className="block text-[9px] font-normal">No. {row.memberNo}</span>
        </b>,
        row.savingType,
        directionOf(row),
        signedRupiah(row),
        cleanTransactionMemo(row.description),
      ])}
    />
  )
})

/**
 * The switches are spread first, so the fixed layout and signers after them win if a name occurs
 * twice.
 */
function Signatures({ shown }: { shown: ShownSigners }) {
  // Read in this small component, so a change in the signers doesn't redraw the table of
  // movements.
  const { ketuaKoperasi, bendaharaKoperasi, kepsek } = useCoopSigners()
  return (
    <UniversalDocumentSignatures
      {...shown}
      layout="triangle_2tier"
      fontFamilyClass="font-sans"
      spacingHeightMm={16}
      signerLeft={ketuaKoperasi}
      signerRight={bendaharaKoperasi}
      signerBottom={kepsek}
      verifierLabel="Diverifikasi oleh,"
      makerLabel="Disiapkan oleh,"
      notesOrApprovalLabel="Mengetahui / Menyetujui,"
    />
  )
}
