/*
 * Previews a member's savings on paper and prints them, either as the statement of one account or
 * as the recap of the whole book. Whether an account was selected decides the title, the file name
 * and the accounts, and one sheet then draws both kinds. The paper dialog supplies the signers to
 * show and makes the PDF from the preview. Its fallback draws the same accounts without the
 * preview.
 */
import toast from 'react-hot-toast'

import { memberQueries } from '@/cooperative/members/queries'
import { fileKey } from '@/cooperative/members/rules'
import { CoopDocumentKop } from '@/cooperative/papers/CoopDocumentKop'
import { CoopPaperDialog, type ShownSigners } from '@/cooperative/papers/CoopPaperDialog'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { formatCoopDocDateTime } from '@/cooperative/rules'
import { PaperFacts, PaperList } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import {
  accountName,
  cleanTransactionMemo,
  formatRupiahRounded,
  isMoneyIn,
  passbookEntries,
  signedRupiah,
  sumOf,
  totalsOf,
  type AccountHolder,
  type CoopSavingAccount,
} from './rules'
import { printPassbookRecapPdf, printSavingMutationPdf } from './statements'
import { MONEY_IN, MONEY_OUT, SummaryBand } from './SummaryBand'

type Props = {
  /**
   * The id is needed to follow the read of this member, the rest is printed.
   */
  member: AccountHolder & { id: string }
  /** In the passbook's order. */
  effectiveSavings: CoopSavingAccount[]
  /** The one account to print; without it, the whole book. */
  selectedSaving?: CoopSavingAccount
  onClose: () => void
}

/**
 * The parent keeps this mounted only while printing, so there is no open flag, and closing is left
 * to onClose.
 */
export default function SavingsPassbookPrintModal({ member, effectiveSavings, selectedSaving, onClose }: Props) {
  // Both passbooks hand on what this reads.
  useLatestRead('Mutasi simpanan', memberQueries.detail(member.id))
  // Gives each account its holder, which the drawn statements take from the account. The member
  // stands before the spread, so a holder that the account already carries wins over it.
  const accounts = (selectedSaving ? [selectedSaving] : effectiveSavings).map((account) => ({ member, ...account }))
  // A category code in small letters goes into the name in capitals, so wajib becomes WAJIB. A
  // missing or empty code gives SIMPANAN. The member's number is added below, or ANGGOTA when
  // there is none, so the file name has no gap.
  const name = selectedSaving
    ? `MUTASI_${fileKey(selectedSaving.category?.code.toUpperCase() || 'SIMPANAN')}`
    : 'REKAP_BUKU_TABUNGAN'
  // Handed to the dialog as the PDF's fallback, and uses the same accounts as the preview, so both
  // papers cover the same choice.
  async function drawInstead() {
    // The first account is the one to print in a statement. In a recap it stands for the holder,
    // and the full list goes along as well. A member without accounts has no first one, and gets a
    // message in place of a paper.
    const [first] = accounts
    if (!first) toast.error('Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen')
    else if (selectedSaving) await printSavingMutationPdf(first, '/logo.png')
    else await printPassbookRecapPdf(first, accounts, '/logo.png')
  }
  // The sheet is given as a function, because the dialog knows which signers are switched on and
  // passes that in. The slots name the three places in the order in which the sheet fills them:
  // member, treasurer, chair.
  return (
    <CoopPaperDialog
      title={
        selectedSaving ? 'Cetak Mutasi Rekening Simpanan (A4 Portrait)' : 'Cetak Rekap Buku Tabungan (A4 Portrait)'
      }
      onClose={onClose}
      slots={[
        { slot: 'left', label: 'Anggota' },
        { slot: 'center', label: 'Bendahara Koperasi' },
        { slot: 'right', label: 'Ketua Koperasi' },
      ]}
      pdf={{
        fileName: `${name}_${fileKey(member.memberNo || 'ANGGOTA')}.pdf`,
        preparing: 'Mempersiapkan PDF Rekap Buku Tabungan...',
        logTag: '[SavingsPassbook PDF Error]',
        fallback: drawInstead,
      }}
    >
      {(shown) => (
        <Sheet
          title={selectedSaving ? 'LAPORAN MUTASI REKENING SIMPANAN' : 'REKAP BUKU TABUNGAN ANGGOTA'}
          member={member}
          accounts={accounts}
          shown={shown}
        />
      )}
    </CoopPaperDialog>
  )
}

/**
 * The accounts arrive already narrowed to what is printed, so the sheet need not know whether it
 * is a statement or a recap.
 */
type SheetProps = { title: string; member: AccountHolder; accounts: CoopSavingAccount[]; shown: ShownSigners }

function Sheet({ title, member, accounts, shown }: SheetProps) {
  // Supplies the names for the middle and right signatures. The left one is the account holder,
  // taken from the member.
  const { ketuaKoperasi, bendaharaKoperasi } = useCoopSigners()
  const entries = passbookEntries(accounts)
  // The totals come from the very entries listed on the sheet, so they cover the same accounts as
  // the table below them. The total balance is the sum of the accounts' amounts instead.
  const { deposits, withdrawals } = totalsOf(entries)
  // The tables are styled by the position of their columns: the first of the movements is centred,
  // the fifth is set right as an amount, and only the last may wrap, since notes can be long.
  // Whoever adds or moves a column must change these classes too. The numbers in the first column
  // count from 1 across all accounts and are not stored anywhere.
  return (
    <PrintDocumentSheet
      className="font-sans"
      footerText={`Buku Tabungan ${member.name} • No. Anggota ${member.memberNo || '-'}`}
    >
      <CoopDocumentKop subtitle={title} />
      <div className="grid grid-cols-2 items-start gap-6">
        <PaperFacts
          rows={[
            ['Nama Anggota', member.name],
            ['No. Anggota', member.memberNo],
          ]}
        />
        <PaperList
          className="[&_td:last-child]:text-right"
          head={['Jenis Simpanan', 'Saldo']}
          body={accounts.map((account) => [accountName(account), formatRupiahRounded(account.amount)])}
        />
      </div>
      <SummaryBand
        figures={[
          ['Total Setoran', formatRupiahRounded(deposits), MONEY_IN],
          ['Total Penarikan', formatRupiahRounded(withdrawals), MONEY_OUT],
          ['Total Saldo', formatRupiahRounded(sumOf(accounts))],
        ]}
      />
      <PaperList
        className="mb-5 text-[10px] [&_td:first-child]:text-center [&_td:not(:last-child)]:whitespace-nowrap [&_td:nth-child(5)]:text-right"
        head={['No', 'Tanggal & Waktu', 'Rekening', 'Jenis', 'Nominal', 'Keterangan']}
        body={entries.map((entry, place) => [
          place + 1,
          formatCoopDocDateTime(entry.date),
          entry.savingCategoryName,
          isMoneyIn(entry) ? 'SETORAN' : 'PENARIKAN',
          signedRupiah(entry),
          cleanTransactionMemo(entry.description),
        ])}
      />
      <UniversalDocumentSignatures
        {...shown}
        layout="tri_party_coop"
        fontFamilyClass="font-sans"
        spacingHeightMm={16}
        signerLeft={{ headerPrefix: 'Pemilik Rekening,', roleTitle: 'Anggota,', personName: member.name }}
        signerCenter={{ ...bendaharaKoperasi, headerPrefix: 'Mengetahui,' }}
        signerRight={{ ...ketuaKoperasi, headerPrefix: 'Menyetujui,' }}
      />
    </PrintDocumentSheet>
  )
}
