/*
 * Prints a counter transaction as an A4 sheet: a receipt for a deposit, a voucher for a
 * withdrawal. UnifiedReceipt sets up the paper dialog, the signature slots and the PDF name; the
 * dialog hands the chosen signers to Sheet, which lays out the facts, the items, the totals and
 * the signatures. Both kinds share one layout and differ in the texts from wordings, picked by the
 * transaction type, and in the cash rows, which only a deposit can have.
 */
import clsx from 'clsx'

import { fileKey } from '@/cooperative/members/rules'
import { CoopPaperDialog, type ShownSigners } from '@/cooperative/papers/CoopPaperDialog'
import { NumberedSheet } from '@/cooperative/papers/NumberedSheet'
import { useCoopSigners } from '@/cooperative/papers/useCoopSigners'
import { formatCoopDocDateTime, terbilang } from '@/cooperative/rules'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { getTimezoneLabel } from '@/core/time'
import { ruled } from '@/print/preview/PaperTables'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import type { TellerReceipt } from './rules'

/**
 * What is not receiptData is passed to the paper dialog as it stands, so opening and closing stay
 * with the caller.
 */
type Props = { isOpen: boolean; onClose: () => void; receiptData: TellerReceipt }

/** The cash receipt of one transaction at the counter, or the voucher of a withdrawal. */
export default function UnifiedReceipt({ receiptData, ...dialog }: Props) {
  return (
    <CoopPaperDialog
      {...dialog}
      title="Cetak Kuitansi / Bukti Transaksi Kasir (A4 Portrait)"
      slots={[
        { slot: 'left', label: 'Anggota / Penyetor' },
        { slot: 'right', label: 'Bendahara Koperasi' },
      ]}
      pdf={{
        fileName: `KUITANSI_KASIR_${fileKey(receiptData.receiptNumber || 'KUITANSI')}.pdf`,
        preparing: 'Mempersiapkan PDF Struk / Kuitansi Kasir...',
        logTag: '[UnifiedReceipt True WYSIWYG PDF Error]',
      }}
    >
      {(shown) => <Sheet receipt={receiptData} shown={shown} />}
    </CoopPaperDialog>
  )
}

/**
 * The keys are the transaction types, so a new type needs an entry here before it can be printed.
 * The member part is spread straight into the left signature, so its property names must be those
 * the signature component expects. The money moves the other way in a withdrawal: the member then
 * signs as the one who receives and the treasurer as the one who pays out.
 */
const wordings = {
  DEPOSIT: {
    title: 'KUITANSI / BUKTI PENERIMAAN KAS KOPERASI',
    subtitle: 'Dokumen Resmi Transaksi Setoran & Pembayaran Anggota Koperasi',
    kind: 'SETORAN / PEMBAYARAN TERPADU',
    total: 'Total Pembayaran Diterima',
    member: { roleTitle: 'Penyetor / Anggota', headerPrefix: 'Disetorkan oleh,' },
    treasurer: 'Diterima oleh,',
  },
  WITHDRAWAL: {
    title: 'BUKTI PENGELUARAN KAS / PENARIKAN SIMPANAN',
    subtitle: 'Dokumen Resmi Penarikan Simpanan Anggota Koperasi',
    kind: 'PENARIKAN TUNAI',
    total: 'Total Diserahkan ke Anggota',
    member: { roleTitle: 'Penerima Dana', headerPrefix: 'Diterima oleh,' },
    treasurer: 'Dibayarkan oleh,',
  },
}

/**
 * The texts, the amounts and the member's name come from the receipt; the treasurer and the
 * dateline come from useCoopSigners.
 */
function Sheet({ receipt, shown }: { receipt: TellerReceipt; shown: ShownSigners }) {
  // A missing change counts as 0, so the row for it can be printed whenever the cash is known.
  const { receiptNumber, transactionType, memberName, totalAmount, cashReceived, change = 0 } = receipt
  const { bendaharaKoperasi, titimangsa } = useCoopSigners()
  const words = wordings[transactionType]
  // The entries fill a grid of two columns from left to right, so their order decides which facts
  // stand side by side. The number is an element to get its own typeface; the others are plain
  // text.
  const facts = {
    'No. Kuitansi': <b className="font-mono">{receiptNumber}</b>,
    'Tanggal & Waktu': `${formatCoopDocDateTime(receipt.date)} ${getTimezoneLabel()}`,
    'Nama Anggota': memberName,
    'Jenis Transaksi': words.kind,
    'No. Anggota': receipt.memberNo || '-',
    'Petugas / Kasir': receipt.operatorName || '-',
  }
  // Tests for undefined and not for a falsy value, so a cash amount of 0 would still be printed.
  const hasCash = transactionType === 'DEPOSIT' && cashReceived !== undefined
  // The total must stay first, because the styling makes the first row of the foot bold and its
  // name upper case. A deposit of 150000 paid with 200000 gets three rows: 150000, 200000 and
  // 50000. Without cash, false is spread and the total stands alone.
  const foot = {
    [words.total]: totalAmount,
    ...(hasCash && { 'Uang Tunai Diterima': cashReceived, Kembalian: change }),
  }
  // The item titles serve as row keys, so they must differ within one receipt. The amount in words
  // spells the total, not the cash received. In the right signature the prefix and the date come
  // after the treasurer's own data and so take precedence over them.
  return (
    <NumberedSheet
      title={words.title}
      subtitle={words.subtitle}
      number={receiptNumber}
      name="Bukti Transaksi Kasir Koperasi"
    >
      <dl className="grid grid-cols-2 gap-x-4 gap-y-1 border border-black p-3">
        {Object.entries(facts).map(([name, value]) => (
          <div key={name} className="flex">
            <dt className="w-[28mm] shrink-0">{name}</dt>
            <dd>: {value}</dd>
          </div>
        ))}
      </dl>
      <h2 className="mt-4 mb-1 font-bold">Rincian Transaksi</h2>
      <table className={clsx(ruled, '[&_:is(td,th)]:py-1')}>
        <thead>
          <tr>
            {['No', 'Uraian Transaksi', 'Keterangan', 'Nominal (Rp)'].map((head) => (
              <th key={head}>{head}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {receipt.items.map(({ title, subtext, amount }, place) => (
            <tr key={title}>
              <td className="text-center">{place + 1}</td>
              <td className="font-bold">{title}</td>
              <td>{subtext || '-'}</td>
              <td className="text-right">{formatRupiahRounded(amount)}</td>
            </tr>
          ))}
        </tbody>
        <tfoot className="text-right">
          {Object.entries(foot).map(([name, amount]) => (
            <tr key={name} className="first:font-bold first:*:first:uppercase">
              <td colSpan={3}>{name}</td>
              <td>{formatRupiahRounded(amount)}</td>
            </tr>
          ))}
        </tfoot>
      </table>
      <p className="mt-3 mb-6 border border-black px-3 py-2">
        Terbilang: <i>{terbilang(totalAmount)}</i>
      </p>
      <UniversalDocumentSignatures
        {...shown}
        layout="dual_custom"
        fontFamilyClass="font-sans"
        spacingHeightMm={18}
        signerLeft={{ ...words.member, personName: memberName, isAssigned: true }}
        signerRight={{ ...bendaharaKoperasi, headerPrefix: words.treasurer, topDate: titimangsa }}
      />
    </NumberedSheet>
  )
}
