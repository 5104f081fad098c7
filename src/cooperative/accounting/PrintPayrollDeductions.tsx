/*
 * Lays out a month's payroll deductions as a portrait sheet with a heading, a ruled table and an
 * optional signature. The rows and the column choice go through payrollRecap, and its categories,
 * rows and sums fill the table in one shared order. Headings, member rows and the closing total
 * row add their loan cells through the same helper, so they keep the same number of columns.
 */
import clsx from 'clsx'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { NO_SIGNER, type CoopSettings } from '@/cooperative/settings/rules'
import { ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'

import { amountOrDash } from './journalCells'
import { categoryHeading, payrollMonthName, payrollRecap, type PayrollColumns, type PayrollDeductionRow } from './rules'

type Props = PayrollColumns & {
  data: PayrollDeductionRow[]
  month: number
  year: number
  coopSettings: CoopSettings
  /**
   * Signed unless the caller passes false.
   */
  showSignature?: boolean
}

/**
 * Has to be the default export, because the payroll page loads it with React's lazy.
 */
export default function PrintPayrollDeductions({
  data,
  month,
  year,
  coopSettings,
  showSignature = true,
  ...columns
}: Props) {
  const { categories, rows, sums } = payrollRecap(data, columns)
  // An empty name falls back too, since || is used. The title drops the first KOPERASI from the
  // name so the word is not printed twice: KOPERASI SEKOLAH becomes POTONGAN KOPERASI SEKOLAH. If
  // nothing remains, SEKOLAH is put in.
  const name = coopSettings.cooperative_name || 'KOPERASI SEKOLAH'
  const monthText = `${payrollMonthName(month)} ${year}`
  // Gives back its texts or an empty list. It must be called with three texts, to match the three
  // columns that the PINJAMAN KOPERASI heading spans.
  const loan = (...texts: string[]) => (columns.showLoans ? texts : [])
  // Its length also sets the width of the empty message. The 3 added there are number, name and
  // total: two savings with loans make 5 + 3 = 8.
  const subHeads = [
    ...categories.map((category) => categoryHeading(category).toUpperCase()),
    ...loan('KE-', 'POKOK', 'JASA'),
  ]

  // The total row is drawn even when there are no members. Its installment cell is a fixed '-',
  // because installment numbers have no meaningful sum.
  return (
    <PrintDocumentSheet id="print-payroll-deductions" orientation="portrait">
      <header className="mb-4 text-center font-bold">
        <h1 className="text-[15px]">
          POTONGAN KOPERASI {name.toUpperCase().replace('KOPERASI', '').trim() || 'SEKOLAH'}
        </h1>
        <p>{name}</p>
        <p>BULAN {monthText.toUpperCase()}</p>
      </header>
      <table className={clsx(ruled, 'text-[10px]')}>
        <thead>
          <tr>
            <th rowSpan={2}>NO</th>
            <th rowSpan={2}>NAMA ANGGOTA</th>
            {categories.length > 0 && <th colSpan={categories.length}>SIMPANAN</th>}
            {columns.showLoans && <th colSpan={3}>PINJAMAN KOPERASI</th>}
            <th rowSpan={2}>JUMLAH</th>
          </tr>
          <tr>
            {subHeads.map((text, place) => (
              <th key={place}>{text}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.length === 0 && (
            <tr>
              <td colSpan={subHeads.length + 3} className="text-center">
                Tidak ada data potongan untuk periode ini.
              </td>
            </tr>
          )}
          {rows.map((row) => (
            <tr key={row.memberNo}>
              <td className="text-center">{row.no}</td>
              <td>{row.name.toUpperCase()}</td>
              <Amounts
                texts={[
                  ...row.amounts.map(amountOrDash),
                  ...loan(
                    String(row.loan.installmentNo || '-'),
                    amountOrDash(row.loan.pokok),
                    amountOrDash(row.loan.jasa),
                  ),
                  formatLedgerRupiah(row.total),
                ]}
              />
            </tr>
          ))}
          <tr className="font-bold">
            <td colSpan={2} className="text-center">
              JUMLAH
            </td>
            <Amounts
              texts={[
                ...sums.amounts.map(amountOrDash),
                ...loan('-', formatLedgerRupiah(sums.pokok), formatLedgerRupiah(sums.jasa)),
                formatLedgerRupiah(sums.total),
              ]}
            />
          </tr>
        </tbody>
      </table>
      {showSignature && (
        <div className="mt-6 break-inside-avoid">
          <UniversalDocumentSignatures
            layout="single_kepsek"
            spacingHeightMm={16}
            titimangsaDate={monthText}
            signerRight={{
              roleTitle: 'Ketua Koperasi',
              personName: coopSettings.signatures.ketua || NO_SIGNER,
              nip: null,
            }}
          />
        </div>
      )}
    </PrintDocumentSheet>
  )
}

/**
 * Returns bare cells to sit inside a row that the caller opens. Keys are positions because texts
 * repeat, such as several '-' in one row.
 */
const Amounts = ({ texts }: { texts: string[] }) =>
  texts.map((text, place) => (
    <td key={place} className="text-right whitespace-nowrap">
      {text}
    </td>
  ))
