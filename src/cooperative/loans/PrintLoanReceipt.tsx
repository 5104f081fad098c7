/*
 * Prints the receipt a borrower signs when a loan is paid out. The sum received is the loan less
 * the administration fee; both figures come from disbursementOf and are shown in the body and its
 * breakdown. The treasurer signs as payer and the member as receiver.
 */
import { fileKey } from '@/cooperative/members/rules'
import { CoopPaperDialog } from '@/cooperative/papers/CoopPaperDialog'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { borrowerAs, LoanSheet, ReceiptBody, RED, useCoopName, useSignersOn, type PaperProps } from './paperParts'
import { disbursementOf, loanDocumentNumber } from './rules'

/** The receipt for what was paid out, after the fee. */
export default function PrintLoanReceipt({ loan, onClose }: PaperProps) {
  // The receipt is dated by the decision on the loan, and that place and date stand above the
  // borrower's signature.
  const { bendaharaKoperasi, placeAndDate } = useSignersOn(loan.decidedAt)
  const coop = useCoopName()
  // Used on the sheet and, through fileKey, in the file name.
  const number = loanDocumentNumber('KPT', loan)
  // The headline amount is net, not the loan amount, and the box sets out loan, fee and net below
  // each other. The 1.5% in the label there is fixed text, so a new rate in disbursementOf needs a
  // new label too.
  const { fee, net } = disbursementOf(loan.amount)
  const { name, memberNo } = loan.member
  // The two slots match signerLeft and signerRight of the signature block.
  return (
    <CoopPaperDialog
      title="Cetak Kuitansi Pencairan Dana (A4 Portrait)"
      onClose={onClose}
      slots={[
        { slot: 'left', label: 'Bendahara Koperasi' },
        { slot: 'right', label: 'Penerima (Anggota)' },
      ]}
      pdf={{
        fileName: `KUITANSI_PENCAIRAN_${fileKey(number)}.pdf`,
        preparing: 'Mempersiapkan PDF Kuitansi Pencairan Dana...',
        logTag: '[PrintLoanReceipt PDF Error]',
      }}
    >
      {(shown) => (
        <LoanSheet title="KUITANSI PENCAIRAN DANA" number={number} name="Kuitansi Pencairan Dana Pinjaman">
          <ReceiptBody
            from={`BENDAHARA ${coop}`}
            amount={net}
            amountLabel={<i>Jumlah Uang Bersih Terbayar:</i>}
            lines={{
              'Untuk Pembayaran': (
                <>
                  Pencairan bersih fasilitas kredit/pinjaman koperasi sekolah atas nama anggota <b>{name || '-'}</b> (
                  <b>{memberNo || '-'}</b>) dengan rincian pemotongan administrasi terlampir.
                </>
              ),
            }}
            box={{
              title: 'Rincian Transaksi Pencairan (USP)',
              lines: {
                'Plafon Pinjaman:': formatRupiahRounded(loan.amount),
                'Biaya Administrasi & Provisi (1.5%):': <span className={RED}>- {formatRupiahRounded(fee)}</span>,
                'Jumlah Diterima Bersih (Net):': <b>{formatRupiahRounded(net)}</b>,
              },
            }}
          />
          <UniversalDocumentSignatures
            {...shown}
            layout="dual_custom"
            fontFamilyClass="font-sans"
            spacingHeightMm={18}
            signerLeft={{ ...bendaharaKoperasi, headerPrefix: 'Dibayarkan oleh,' }}
            signerRight={{
              ...borrowerAs('Penerima Uang (Anggota)', loan.member),
              headerPrefix: 'Diterima oleh,',
              topDate: placeAndDate,
            }}
          />
        </LoanSheet>
      )}
    </CoopPaperDialog>
  )
}
