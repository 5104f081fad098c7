/*
 * Shows the register of student transfers on a landscape sheet that can be printed. The dialog
 * reads the register for the period and kind it is given, passes the state of that read on to the
 * print preview, and fills the sheet once there is data. The sheet itself fetches nothing:
 * entries, totals and signer come from one answer, and the names of year and semester come from
 * the caller. Column headings and widths share one table, which the body cells must follow in
 * order.
 */
import { useQuery } from '@tanstack/react-query'

import { formatTanggal } from '@/core/dates'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { ruled } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { Spinner } from '@/ui/feedback/Feedback'

import { mutasiQueries } from './queries'
import { bothNumbers, isKeluar, type MutasiRegister, type RegisterFilter } from './rules'

/**
 * Names for the heading only. They take no part in the query, so the caller must pass names that
 * match the ids; a missing or empty name is printed as "Semua Tahun" or "Semua Semester", whatever
 * the ids say.
 */
type Labels = { tahunPelajaran?: string; semester?: string }
type Props = Labels & Partial<RegisterFilter> & { onClose: () => void }

export default function BukuRegisterMutasiModal({
  onClose,
  tahunPelajaranId,
  semesterId,
  tipe = 'ALL',
  ...labels
}: Props) {
  // An omitted tipe becomes 'ALL' before this call, so both kinds are asked for by default. The
  // names left over in labels stay out of the query and go straight to the sheet.
  const read = useQuery(mutasiQueries.bukuRegister({ tahunPelajaranId, semesterId, tipe }))
  // The whole query is handed over, not just its data, so that loading and failure are known there
  // too.
  useDocumentRead('Buku register mutasi', read)
  // Data is tested first, so a register that was already read stays on the sheet while it is read
  // again or if that fails. The spinner is for the first read, and the failure text is what
  // remains when there is neither data nor a running first read.
  return (
    <UniversalDocumentModal
      onClose={onClose}
      allowLogoToggles
      orientation="landscape"
      title="Cetak Buku Register Mutasi Peserta Didik"
      subtitle="Buku kendali mutasi masuk dan keluar resmi akreditasi sekolah"
    >
      {read.data ? (
        <BukuRegisterMutasiSheet data={read.data} {...labels} />
      ) : read.isLoading ? (
        <Spinner text="Menyiapkan lembar register mutasi akreditasi..." />
      ) : (
        <p className="p-12 text-center">Gagal memuat data buku register mutasi</p>
      )}
    </UniversalDocumentModal>
  )
}

/**
 * Percentages of the table's width, in printing order; they add up to 100 (3 + 8 + 8 + 18 + 11 + 3
 * + 7 + 16 + 16 + 10). The header row is built from these entries, but the body cells are written
 * out by hand and the empty row spans 10 columns, so a column added or moved here must be changed
 * in both places as well.
 */
const widths = {
  No: 3,
  Tanggal: 8,
  Jenis: 8,
  'Nama Siswa': 18,
  'NIS / NISN': 11,
  'L/P': 3,
  Kelas: 7,
  'Mutasi Masuk (Asal)': 16,
  'Mutasi Keluar (Tujuan)': 16,
  'No. Surat': 10,
}

/**
 * Lays out one row per entry, numbered from 1 in the order received. The previous school is filled
 * only for arrivals and the next school with its reason only for departures; the opposite cell
 * gets a dash. An entry without an id takes its place in the list as key. Gender is cut to its
 * first letter, so "Laki-laki" gives "L", and null or an empty text gives "-". The left signer's
 * name is a line of 42 dots to be filled in by hand.
 */
const BukuRegisterMutasiSheet = ({
  data: { entries, rekap, penandatangan },
  tahunPelajaran,
  semester,
}: Labels & { data: MutasiRegister }) => (
  <PrintDocumentSheet
    orientation="landscape"
    className="leading-snug"
    style={{ fontSize: '9.5pt' }}
    footerText="Buku Register Mutasi Peserta Didik - Standar Akreditasi BAN-PDM / Kemendikbudristek"
  >
    <PrintHeader variant="landscape" />
    <h1 className="text-center font-bold" style={{ fontSize: '12pt' }}>
      BUKU REGISTER MUTASI PESERTA DIDIK
    </h1>
    <p className="text-center">
      Tahun Pelajaran: <b>{tahunPelajaran || 'Semua Tahun'}</b> | Semester: <b>{semester || 'Semua Semester'}</b>
    </p>
    <div className="my-2 flex justify-center gap-3 *:border *:border-black *:px-3 *:py-0.5">
      <p>
        Mutasi Masuk : <b>{rekap.total_masuk} Siswa</b>
      </p>
      <p>
        Mutasi Keluar : <b>{rekap.total_keluar} Siswa</b>
      </p>
      <b>Total Mutasi : {rekap.total_mutasi} Siswa</b>
    </div>
    <table className={`${ruled} mb-4`}>
      <thead>
        <tr>
          {Object.entries(widths).map(([label, width]) => (
            <th key={label} style={{ width: `${width}%` }}>
              {label}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {!entries.length && (
          <tr>
            <td colSpan={10} className="py-3 text-center">
              Belum ada data mutasi peserta didik yang tercatat pada periode ini.
            </td>
          </tr>
        )}
        {entries.map((entry, place) => (
          <tr key={entry.id ?? place}>
            <td className="text-center">{place + 1}</td>
            <td className="whitespace-nowrap">{formatTanggal(entry.tanggal)}</td>
            <td className="font-bold">{isKeluar(entry) ? 'KELUAR' : 'MASUK'}</td>
            <td className="font-semibold">{entry.nama_siswa}</td>
            <td className="font-mono" style={{ fontSize: '8.5pt' }}>
              {bothNumbers(entry)}
            </td>
            <td className="text-center">{entry.gender?.[0] ?? '-'}</td>
            <td>{entry.kelas}</td>
            <td>{(!isKeluar(entry) && entry.sekolah_asal) || '-'}</td>
            <td>
              {isKeluar(entry) ? (
                <>
                  <b>{entry.sekolah_tujuan || '-'}</b>
                  <p style={{ fontSize: '8pt' }}>Ket: {entry.alasan || '-'}</p>
                </>
              ) : (
                '-'
              )}
            </td>
            <td className="font-mono" style={{ fontSize: '8pt' }}>
              {entry.nomor_surat}
            </td>
          </tr>
        ))}
      </tbody>
    </table>
    <UniversalDocumentSignatures
      layout="dual_unit_kepsek"
      titimangsaCity={penandatangan.kota}
      spacingHeightMm={16}
      signerLeft={{ roleTitle: 'Koordinator Tata Usaha,', personName: '.'.repeat(42) }}
      signerRight={{ personName: penandatangan.nama_kepala_sekolah, nip: penandatangan.nip_kepala_sekolah }}
    />
  </PrintDocumentSheet>
)
