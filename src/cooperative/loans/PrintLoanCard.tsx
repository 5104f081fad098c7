/*
 * Prints the control card of a loan: four summary boxes, the full schedule of instalments with
 * what is paid, and three signatures. Schedule, remaining balance and document number are worked
 * out by the loan rules, and the code here only formats them. The child function of the dialog
 * draws the sheet with the signature settings it is given.
 */
import { fileKey } from '@/cooperative/members/rules'
import { CoopPaperDialog } from '@/cooperative/papers/CoopPaperDialog'
import { COOP_SIGNATURE_SLOTS } from '@/cooperative/papers/signatures'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { formatCoopDocDate } from '@/cooperative/rules'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { formatTanggalJamZona } from '@/core/zoned'
import { PaperList } from '@/print/preview/PaperTables'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { LoanSheet, RED, type PaperProps } from './paperParts'
import { loanDocumentNumber, remainingBalanceOf, scheduleOf } from './rules'

/** The control card: every instalment, and whether it is paid. */
export default function PrintLoanCard({ loan, onClose }: PaperProps) {
  // The signers are asked for without a date, and no place and date is printed above a signature,
  // since the card follows a loan over its whole term instead of recording one event.
  const { ketuaKoperasi, bendaharaKoperasi, kepsek } = useCoopSigners()
  // Either can be empty. On paper a dash takes its place; in the file name the first eight
  // characters of the loan id replace a missing number, so the name still points to a loan.
  const { name, memberNo } = loan.member
  // The grid below has exactly four columns, so a fifth box would wrap to a new row. Labels double
  // as React keys and must differ. A value may be text or an element, as the red balance shows.
  const boxes = [
    { label: 'Anggota', value: name?.toUpperCase() || '-', note: `No: ${memberNo || '-'} • Status: ${loan.status}` },
    {
      label: 'Total Nilai Pinjaman',
      value: formatRupiahRounded(loan.amount),
      note: `Bunga: ${loan.interestRate}% / bln`,
    },
    {
      label: 'Sisa Saldo Tagihan',
      value: <span className={RED}>{formatRupiahRounded(remainingBalanceOf(loan))}</span>,
      note: 'Pokok + Jasa Bunga',
    },
    { label: 'Tenor / Jangka Waktu', value: `${loan.duration} Bulan`, note: 'Cicilan bulanan' },
  ]
  // The table tightens once there are more than 18 instalments: 18 rows keep the larger type, 19
  // switch to the smaller one with less line height. Any status other than PAID prints as BELUM
  // LUNAS in red, and an instalment without a payment date leaves its last cell blank.
  return (
    <CoopPaperDialog
      title="Cetak Kartu Kendali Angsuran Pinjaman (A4 Portrait)"
      onClose={onClose}
      slots={COOP_SIGNATURE_SLOTS}
      pdf={{
        fileName: `KARTU_KENDALI_PINJAMAN_${fileKey(memberNo || loan.id.slice(0, 8))}.pdf`,
        preparing: 'Mempersiapkan PDF Kartu Kendali Angsuran...',
        logTag: '[PrintLoanCard PDF Error]',
      }}
    >
      {(shown) => (
        <LoanSheet
          title="KARTU KENDALI ANGSURAN PINJAMAN"
          number={loanDocumentNumber('KKP', loan)}
          name="Kartu Kendali Pinjaman Koperasi"
        >
          <dl className="grid grid-cols-[1.7fr_1fr_1fr_1fr] gap-2 leading-snug">
            {boxes.map(({ label, value, note }) => (
              <div key={label} className="border border-black px-2 py-1.5">
                <dt className="text-[10px]">{label}</dt>
                <dd className="font-bold">{value}</dd>
                <dd className="text-[10px]">{note}</dd>
              </div>
            ))}
          </dl>
          <h2 className="mt-3 mb-1 font-bold">Jadwal Rincian Angsuran</h2>
          <PaperList
            // Two years of instalments still leave room for the signatures.
            className={
              loan.installments.length > 18
                ? 'mb-2 text-center text-[10px] leading-[1.25]'
                : 'mb-4 text-center text-[11px]'
            }
            head={['Angsuran', 'Jatuh Tempo', 'Jumlah Tagihan', 'Status', 'Tanggal Bayar']}
            body={scheduleOf(loan).map(({ no, dueDate, amount, status, paidDate }) => [
              `Ke-${no}`,
              formatCoopDocDate(dueDate),
              formatRupiahRounded(amount),
              <b key="status" className={status === 'PAID' ? 'text-[#047857]' : RED}>
                {status === 'PAID' ? 'LUNAS' : 'BELUM LUNAS'}
              </b>,
              paidDate && formatTanggalJamZona(paidDate, { day: '2-digit' }),
            ])}
          />
          <UniversalDocumentSignatures
            {...shown}
            layout="triangle_2tier"
            fontFamilyClass="font-sans"
            spacingHeightMm={16}
            signerLeft={ketuaKoperasi}
            signerRight={bendaharaKoperasi}
            signerBottom={kepsek}
            verifierLabel="Mengetahui,"
            makerLabel="Disiapkan Oleh,"
            notesOrApprovalLabel="Menyetujui / Pembina Koperasi,"
          />
        </LoanSheet>
      )}
    </CoopPaperDialog>
  )
}
