/*
 * Prints the deposit slip for a single instalment, signed by the treasurer who took the money and
 * the member who paid it. The instalment brings its own number, amount and payment date, while the
 * loan supplies the borrower, the term and the loan amount. The payment date drives both the
 * signers and the transaction line.
 */
import { fileKey } from '@/cooperative/members/rules'
import { CoopPaperDialog } from '@/cooperative/papers/CoopPaperDialog'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { formatTanggalJam } from '@/core/dates'
import { getTimezoneLabel } from '@/core/time'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { borrowerAs, LoanSheet, ReceiptBody, useSignersOn, type PaperProps } from './paperParts'
import { repaymentSlipNumber, type NumberedInstallment } from './rules'

/** The slip of one paid instalment. */
export default function PrintLoanRepayment({
  loan,
  installment,
  onClose,
}: PaperProps & { installment: NumberedInstallment }) {
  // The wording LUNAS is fixed below, whatever the status of the instalment, so the opener must
  // offer this slip only for a paid one. Number 3 of a 12 month loan reads "LUNAS (Angsuran
  // 3/12)".
  const { no, amount, paidDate } = installment
  const { bendaharaKoperasi, placeAndDate } = useSignersOn(paidDate)
  // Built from loan and instalment together, since one loan can have many slips.
  const number = repaymentSlipNumber(loan, installment)
  // Stays empty without a payment date; spreading that empty value into the lines adds nothing, so
  // the transaction line is left out instead of printing blank.
  const paidAt = paidDate && formatTanggalJam(paidDate, { weekday: 'long', day: '2-digit', month: 'long' })
  // The amount is rounded before it goes to ReceiptBody, so that the slip states whole rupiah, in
  // line with the rounded figure in the box.
  return (
    <CoopPaperDialog
      title={`Cetak Slip Setor Angsuran #${no} (A4 Portrait)`}
      onClose={onClose}
      slots={[
        { slot: 'left', label: 'Bendahara Penerima' },
        { slot: 'right', label: 'Penyetor (Anggota)' },
      ]}
      pdf={{
        fileName: `SLIP_SETOR_${fileKey(number)}.pdf`,
        preparing: 'Mempersiapkan PDF Bukti Setor Angsuran...',
        logTag: '[PrintLoanRepayment PDF Error]',
      }}
    >
      {(shown) => (
        <LoanSheet title="BUKTI SETOR ANGSURAN PINJAMAN" number={number} name="Bukti Setor Angsuran Pinjaman">
          <ReceiptBody
            from={`${loan.member.name || '-'} (${loan.member.memberNo || '-'})`}
            amount={Math.round(amount)}
            amountLabel="Jumlah Uang Setoran:"
            lines={{
              'Untuk Pembayaran': (
                <>
                  Penyetoran angsuran pinjaman KSP ke-<b>{no}</b> dari total tenor <b>{loan.duration} bulan</b>.
                </>
              ),
              ...(paidAt && { 'Tanggal Transaksi': `${paidAt} ${getTimezoneLabel()}` }),
            }}
            box={{
              title: 'Informasi Status Pinjaman',
              lines: {
                'Plafon Pinjaman:': formatRupiahRounded(loan.amount),
                'Angsuran Terbayar:': formatRupiahRounded(amount),
                'Status Cicilan:': <b>{`LUNAS (Angsuran ${no}/${loan.duration})`}</b>,
              },
            }}
          />
          <UniversalDocumentSignatures
            {...shown}
            layout="dual_custom"
            fontFamilyClass="font-sans"
            spacingHeightMm={18}
            signerLeft={{ ...bendaharaKoperasi, headerPrefix: 'Diterima oleh,', roleTitle: 'Bendahara Penerima' }}
            signerRight={{
              ...borrowerAs('Penyetor (Anggota)', loan.member),
              headerPrefix: 'Disetorkan oleh,',
              topDate: placeAndDate,
            }}
          />
        </LoanSheet>
      )}
    </CoopPaperDialog>
  )
}
