/*
 * Lays out the recap report for printing: letterhead, period, a bordered table of the rows and two
 * signatures. The caller hands over a finished Recap, and the sheet adds the signed-in user, the
 * school's name and the head who signs for the report's school year. PrintAtOnce wraps the sheet
 * and receives onDone, with which the caller takes it off the screen.
 */
import { useYearOfMonth } from '@/academic/periods/queries'
import { formatTanggal } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { PrintAtOnce } from '@/print/preview/PrintAtOnce'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'

import type { RecapRow } from './rules'

/**
 * The rows arrive already formatted and numbered. month is the YYYY-MM by which the school year is
 * found, signedOn the date given to the signature block, and isOneDay leaves out the date above
 * each exit time.
 */
export type Recap = { rows: RecapRow[]; label: string; signedOn: string; month: string; isOneDay: boolean }

/** Always on A4, whatever paper the slips are printed on. */
export const PiketRecapPrintSheet = ({ onDone, ...recap }: Recap & { onDone: () => void }) => (
  <PrintAtOnce onDone={onDone}>
    <Sheet {...recap} />
  </PrintAtOnce>
)

/**
 * Must keep the order and the number of the cells in the rows below; its length also sets how far
 * the empty-table message spans.
 */
const heads = ['No', 'Nama Siswa', 'NIS', 'Kelas', 'Tipe Izin', 'Keperluan / Alasan', 'Keluar', 'Kembali', 'Status']

function Sheet({ rows, label, signedOn, month, isOneDay }: Recap) {
  // The user's name is printed twice, above the table and under the right signature. Only the
  // upper place falls back to 'GURU PIKET' when there is no name.
  const { user } = useRoleFlags()
  const { tenantInfo } = usePrintHeaderData()
  // The signers are asked for by the school year of the report's month, not of today, so a report
  // on an earlier year is matched to that year. Until a year is found the id is undefined. Below,
  // kepsek is spread first, so the heading and role written there win over its own.
  const { kepsek } = useDocumentSigners({ tahunPelajaranId: useYearOfMonth(month)?.id })
  return (
    <PrintDocumentSheet orientation="portrait">
      <PrintHeader documentTitle="LAPORAN REKAPITULASI IZIN KELUAR SISWA" />
      <p className="-mt-2 text-center">Hari/Tanggal: {label}</p>
      <div className="my-3 flex justify-between">
        <p>
          Petugas Piket: <strong>{user?.full_name || 'GURU PIKET'}</strong>
        </p>
        <p>
          Status Rekap: <strong>SELESAI TUGAS / PULANG SEKOLAH</strong>
        </p>
      </div>
      <table
        className="mb-6 w-full border-collapse leading-snug [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:p-1"
        style={{ fontSize: 10.5 }}
      >
        <thead className="bg-sunken">
          <tr>
            {heads.map((head) => (
              <th key={head}>{head}</th>
            ))}
          </tr>
        </thead>
        <tbody className="text-center">
          {rows.map((row) => (
            <tr key={row.id}>
              <td>{row.no}</td>
              <td className="text-left">{row.nama}</td>
              <td>{row.nis}</td>
              <td className="whitespace-nowrap">{row.kelas}</td>
              <td>{row.tipe}</td>
              <td className="text-left">{row.alasan}</td>
              <td className="whitespace-nowrap">
                {!isOneDay && <div>{formatTanggal(row.moment)}</div>}
                {row.keluar}
              </td>
              <td className="whitespace-nowrap">{row.kembali}</td>
              <td className="whitespace-nowrap">{row.status}</td>
            </tr>
          ))}
          {rows.length === 0 && (
            <tr>
              <td colSpan={heads.length}>Tidak ada data izin yang diterbitkan hari ini.</td>
            </tr>
          )}
        </tbody>
      </table>
      <UniversalDocumentSignatures
        layout="dual_custom"
        spacingHeightMm={18}
        titimangsaDate={signedOn}
        signerLeft={{ ...kepsek, headerPrefix: 'Mengetahui,', roleTitle: `Kepala ${tenantInfo.name || 'Sekolah'}` }}
        signerRight={{ roleTitle: 'Guru Piket Kesiswaan,', personName: user?.full_name }}
      />
    </PrintDocumentSheet>
  )
}
