/*
 * Lays out the printed annex that lists each teacher's subjects, classes and hours for one
 * semester. Annex reads the teachers and the assignments, and decreeRows joins them once both are
 * there. The signatures are made in one place and then put either below the notice that nothing is
 * recorded or inside the last part of the table, so that they print with the closing rows.
 */
import type { ReactNode } from 'react'

import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { guruQueries } from '@/teachers/queries'

import { decreeRows, type DecreeRow } from './decree'
import { guruMapelQueries } from './queries'

type Props = {
  onClose: () => void
  tahunPelajaranId: string
  tahunPelajaranNama: string
  semesterId: string
  semesterNama: string
}

/** The annex of the principal's decree on who teaches what in a semester. */
export default function GuruMapelSkPrintModal({ onClose, ...period }: Props) {
  // onClose is taken out, and what is left is exactly what Annex needs.
  const { tahunPelajaranNama, semesterNama } = period
  return (
    <UniversalDocumentModal
      title="Cetak SK & Lampiran Pembagian Tugas Mengajar"
      subtitle={`Distribusi Beban Mengajar Guru TP ${tahunPelajaranNama} Semester ${semesterNama}`}
      documentTitle={`Lampiran_SK_Pembagian_Tugas_${tahunPelajaranNama}_${semesterNama}`}
      orientation="landscape"
      allowLogoToggles
      onClose={onClose}
    >
      <Annex {...period} />
    </UniversalDocumentModal>
  )
}

function Annex({ tahunPelajaranId, tahunPelajaranNama, semesterId, semesterNama }: Omit<Props, 'onClose'>) {
  const teachers = useLatestRead('Daftar guru', guruQueries.whole({ jenis_ptk: 'PENDIDIK' }))
  const period = { tahun_pelajaran_id: tahunPelajaranId, semester_id: semesterId }
  const assignments = useLatestRead('Penugasan guru', guruMapelQueries.taught(period))
  // Undefined until both reads have brought data. An empty list is truthy, so it still reaches
  // decreeRows and can lead to the notice for no rows, which is thereby kept apart from loading.
  const rows = teachers.data && assignments.data && decreeRows(teachers.data, assignments.data)
  const signatures = <Signatures tahunPelajaranId={tahunPelajaranId} />
  return (
    <PrintDocumentSheet orientation="landscape" className="px-10 py-8">
      <PrintHeader variant="landscape" />
      <div className="my-4 text-center font-bold" style={{ fontSize: 13 }}>
        <p>LAMPIRAN SURAT KEPUTUSAN KEPALA SEKOLAH</p>
        <p>TENTANG PEMBAGIAN TUGAS GURU DALAM PROSES BELAJAR MENGAJAR</p>
        <p>
          TAHUN PELAJARAN {tahunPelajaranNama} — SEMESTER {semesterNama.toUpperCase()}
        </p>
      </div>
      {(teachers.isLoading || assignments.isLoading) && <Line>Menghitung rekapitulasi beban mengajar guru...</Line>}
      {rows?.length === 0 && (
        <>
          <Line>Belum ada data penugasan guru mapel yang tercatat.</Line>
          {signatures}
        </>
      )}
      {!!rows?.length && <Workloads rows={rows} signatures={signatures} />}
    </PrintDocumentSheet>
  )
}

/**
 * Takes plain text only, used for the loading and the empty notice.
 */
const Line = ({ children }: { children: string }) => <p className="py-8 text-center">{children}</p>

/** So many rows go with the signatures when these need a page of their own. */
const LAST = 2

function Workloads({ rows, signatures }: { rows: DecreeRow[]; signatures: ReactNode }) {
  // Added up over all rows, not just those in the last table body where it is printed.
  const total = rows.reduce((sum, { totalJp }) => sum + totalJp, 0)
  // With 5 rows, 3 go here and 2 stay for the end, numbered 4 and 5 from before.length. With 1 or
  // 2 rows this is empty, and the whole list stands with the signatures, numbered from 1.
  const before = rows.slice(0, -LAST)
  const cells = 'align-top *:border *:border-black *:px-1.5 *:py-1'
  // Draws a row in either table body, so the number is passed in and not taken from the index
  // there. In the classes, 'X A, X B' can break after the comma only, since the other spaces are
  // made non-breaking.
  const line = ({ id, ...row }: DecreeRow, number: number) => (
    <tr key={id} className={cells}>
      <td className="text-center">{number}</td>
      <td className="font-bold">{row.nama}</td>
      <td>{row.nip}</td>
      <td>{row.golongan}</td>
      <td>{row.mapel}</td>
      <td>{unbroken(row.kelas)}</td>
      <td className="text-center font-bold">{row.totalJp}</td>
    </tr>
  )
  // The layout is fixed, so the widths, which add up to 100%, hold however long the text is. A new
  // column has to be added to the widths, heads and line, and to the colSpans of 6 and 7. The last
  // body must not break across pages, which keeps the total and the signatures with the closing
  // rows.
  return (
    <table className="w-full table-fixed border-collapse" style={{ fontSize: 11, lineHeight: 1.3 }}>
      <colgroup>
        {['4%', '20%', '13%', '14%', '22%', '20%', '7%'].map((width, i) => (
          <col key={i} style={{ width }} />
        ))}
      </colgroup>
      <thead>
        <tr className="bg-sunken text-center *:border *:border-black *:px-1.5 *:py-1">
          {heads.map((head) => (
            <th key={head}>{head}</th>
          ))}
        </tr>
      </thead>
      <tbody>{before.map((row, i) => line(row, i + 1))}</tbody>
      <tbody className="break-inside-avoid">
        {rows.slice(-LAST).map((row, i) => line(row, before.length + i + 1))}
        <tr className={`${cells} font-bold`}>
          <td colSpan={6} className="text-right">
            Total Alokasi Beban Mengajar Keseluruhan:
          </td>
          <td className="text-center">{total} JP</td>
        </tr>
        <tr>
          <td colSpan={7} className="pt-5">
            {signatures}
          </td>
        </tr>
      </tbody>
    </table>
  )
}

/** A line ends between classes, not within one. */
const unbroken = (classes: string) => classes.replaceAll(' ', '\u00A0').replaceAll(',\u00A0', ', ')

/**
 * In the order of the cells in line. The texts serve as keys too, so no two may be alike.
 */
const heads = ['No', 'Nama Guru', 'NIP / NUPTK', 'Gol / Ruang', 'Mata Pelajaran Diampu', 'Kelas Mengajar', 'Total JP']

function Signatures({ tahunPelajaranId }: { tahunPelajaranId: string }) {
  // Looked up by school year, not by semester.
  const { wakasekKurikulum, titimangsa } = useDocumentSigners({ tahunPelajaranId })
  // On the left, the fields after the spread win over the same ones in wakasekKurikulum. On the
  // right, titimangsa takes the place of the header text, with showTitimangsa switched off.
  return (
    <UniversalDocumentSignatures
      layout="dual_unit_kepsek"
      tahunPelajaranId={tahunPelajaranId}
      spacingHeightMm={18}
      showTitimangsa={false}
      signerLeft={{
        ...wakasekKurikulum,
        headerPrefix: 'Mengetahui / Memeriksa,',
        roleTitle: 'Wakasek Bidang Kurikulum',
      }}
      signerRight={{ headerPrefix: titimangsa, roleTitle: 'Kepala Sekolah' }}
    />
  )
}
