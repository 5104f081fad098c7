/*
 * Previews a month's attendance recap on paper, as totals or as a day-by-day ledger, and saves it
 * as a PDF. The rows come from the caller; the modal splits them over one or two sheets and adds
 * letterhead, title and, on the last sheet, signatures. Orientation, sheet count and view mode
 * together decide type size and column widths. The queries made here supply no rows: they follow
 * the recap's own read and look up a teacher's number for the signature.
 */
import { useQuery } from '@tanstack/react-query'
import { useRef, useState } from 'react'

import { useYearOfMonth } from '@/academic/periods/queries'
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { attendanceLetters, attendanceShare, type AttendanceRecapRow } from '@/attendance/rules'
import { monthLabel, signingDayOf } from '@/attendance/tracking/rules'
import { formatTenantDateTime } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { chosen } from '@/core/records'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { OneLineCell } from '@/print/preview/PaperTables'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useLatestRead } from '@/print/preview/readiness'
import { saveSheets } from '@/print/preview/saveSheets'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import type { Orientation } from '@/print/preview/zoom'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useSignersRead } from '@/print/signers/useDocumentSigners'
import { guruQueries } from '@/teachers/queries'
import { TabSwitcher } from '@/ui/controls/Tabs'

import { classRecapQuery, subjectRecapQuery } from './queries'
import { matrixOrder, totalsOrder, type RecapViewMode, type SubjectOption } from './rules'

type Props = Record<'kelasId' | 'kelasNama' | 'tahunId' | 'bulan', string> &
  Partial<Record<'waliKelasNama' | 'waliKelasNip', string>> & {
    onClose: () => void
    /** Where the recap is of one subject. */
    subject?: SubjectOption
    viewMode: RecapViewMode
    /**
     * Printed in the order given. The numbers in the first column come from the position in this
     * list, not from the data.
     */
    rows: AttendanceRecapRow[]
    /**
     * Become the day columns of the ledger and the keys looked up in each row's dailyMap; the
     * totals view ignores them.
     */
    dayNumbers: number[]
  }

const layouts = [
  { id: '1_page', label: '1 Lembar' },
  { id: '2_pages', label: '2 Lembar' },
] as const
type RecapPrintLayout = (typeof layouts)[number]['id']

/** A month's recap on one sheet or two. */
export default function RekapPresensiPrintModal(props: Props) {
  const { onClose, kelasId, kelasNama, tahunId, bulan, subject, viewMode, rows } = props
  const isLedger = viewMode === 'MATRIX'
  // The view mode sets only the starting orientation; afterwards the toggle in the modal decides.
  const [orientation, setOrientation] = useState<Orientation>(isLedger ? 'landscape' : 'portrait')
  // A ledger of 23 rows or more opens on two sheets, one of 22 on a single sheet, and totals open
  // on one whatever their length. This is a starting value too, so the tabs can override it.
  const [layout, setLayout] = useState<RecapPrintLayout>(isLedger && rows.length > 22 ? '2_pages' : '1_page')
  // Sits on the content of the first sheet only, and is what savePdf hands to saveSheets.
  const sheet = useRef<HTMLDivElement>(null)
  const year = useYearOfMonth(bulan)
  // Exactly one of the two recap reads is enabled, depending on whether a subject is given. Hooks
  // must run on each render, so the choice is made through enabled and not by a condition around
  // the calls.
  useLatestRead('Rekap presensi', { ...classRecapQuery(kelasId, bulan, tahunId), enabled: !subject })
  const period = { bulan, ...chosen({ tahun_pelajaran_id: tahunId }) }
  // Built even without a subject, then with an empty subject id; the read below stays disabled in
  // that case.
  const ofSubject = subjectRecapQuery(kelasId, subject?.mapelId ?? '', period)
  useLatestRead('Rekap presensi', { ...ofSubject, enabled: !!subject })
  // A timetable may know its teachers by name alone.
  const needsNip = !!subject?.guruId && !subject.guruNip
  // The whole teacher list is read only when the subject names a teacher by id but lacks the NIP.
  const teachers = useQuery({ ...guruQueries.whole({ jenis_ptk: 'ALL' }), enabled: needsNip })
  useSignersRead(teachers, needsNip)
  // The subject's own NIP comes first, then that of the teacher with the same id. With neither,
  // the signature gets an empty string.
  const guruNip = subject?.guruNip || teachers.data?.find(({ id }) => id === subject?.guruId)?.nip

  const count = layout === '1_page' ? 1 : 2
  // Rounded up, so an odd row goes to the first sheet: 45 rows on two sheets give 23 and 22. With
  // one sheet this is the full row count, which the tight check below relies on.
  const half = Math.ceil(rows.length / count)
  const parts = count === 1 ? [rows] : [rows.slice(0, half), rows.slice(half)]
  const title = isLedger ? 'Leger Presensi Siswa' : 'Rekapitulasi Presensi Siswa'
  const facts = [
    kelasNama,
    subject?.mapelName,
    monthLabel(bulan),
    // The month may lie in another year than the one on the screen.
    `TP. ${schoolYearOfMonth(bulan)}`,
  ]
    .filter(Boolean)
    .join(' · ')
  // A full class fits a lying sheet only in small type.
  const isTight = orientation === 'landscape' && half > 22
  // A subject recap is signed by its teacher. Without a subject, or when the subject has no
  // teacher name, the homeroom teacher's details are used instead.
  const signer = subject?.guruName
    ? { roleTitle: 'Guru Mata Pelajaran,', personName: subject.guruName, nip: guruNip ?? '' }
    : { personName: props.waliKelasNama, nip: props.waliKelasNip }

  // The file name tells view, class, sheet count and month, for instance ending in
  // _2_Lembar_2025-01.pdf, so the two layouts of one recap do not share a name.
  const savePdf = () =>
    saveSheets(sheet.current, {
      fileName: `${isLedger ? 'Leger_Presensi' : 'Rekap_Presensi'}_${fileWord(kelasNama)}_${count}_Lembar_${bulan || 'Bulan'}.pdf`,
      orientation,
      loading: `Sedang merender PDF Rekapitulasi Presensi (${count} Lembar)...`,
      done: `PDF Rekap Presensi (${count} Lembar) berhasil diunduh!`,
      failed: 'Gagal mengekspor canvas, membuka dialog cetak browser...',
    })

  return (
    <UniversalDocumentModal
      {...{ onClose, title, orientation }}
      subtitle={facts}
      allowOrientationToggle
      onOrientationChange={setOrientation}
      onDownloadPdf={savePdf}
      subHeader={<TabSwitcher aria-label="Jumlah lembar" options={layouts} activeTab={layout} onChange={setLayout} />}
    >
      {parts.map((part, index) => (
        <PrintDocumentSheet key={index} orientation={orientation} className={isTight ? 'px-8 py-4' : 'p-8'}>
          <div ref={index ? undefined : sheet}>
            <PrintHeader variant={isTight ? 'compact' : orientation} />
            <h1 className="mt-1 text-center text-[14px] leading-tight font-bold uppercase">{title}</h1>
            <p className="mb-1.5 text-center text-[11px] leading-tight">{facts}</p>
            <SheetTable
              {...props}
              rows={part}
              before={index * half}
              isTight={isTight}
              isNarrow={isLedger && orientation === 'portrait'}
            />
            <p className="text-[9px]">H hadir, T terlambat, S sakit, I izin, A alpa, D dispensasi</p>
            {index === count - 1 && (
              <UniversalDocumentSignatures
                layout="dual_walas_kepsek"
                kelasId={kelasId}
                tahunPelajaranId={year?.id}
                titimangsaDate={formatTenantDateTime(signingDayOf(bulan))}
                spacingHeightMm={isTight ? 9 : 16}
                signerLeft={signer}
              />
            )}
          </div>
        </PrintDocumentSheet>
      ))}
    </UniversalDocumentModal>
  )
}

/** Paper is white in every theme, so these are no tokens. */
const tints: Record<string, string> = {
  H: '#def7e5',
  T: '#f3e8ff',
  I: '#e4eefe',
  S: '#fdf0cc',
  A: '#fde4e4',
  D: '#d8f6fb',
}

type TableProps = Pick<Props, 'rows' | 'viewMode' | 'dayNumbers'> & {
  /**
   * Rows printed on earlier sheets, added to the row number. With 45 rows on two sheets it is 0,
   * then 23, so the second sheet starts at 24.
   */
  before: number
  /**
   * Set for a landscape sheet with more than 22 rows; it shrinks the type and the line height so
   * that the rows fit the lower page.
   */
  isTight: boolean
  /**
   * Set only for a ledger on a portrait sheet, where the day columns need the width that names and
   * numbers otherwise take.
   */
  isNarrow: boolean
}

function SheetTable({ rows, viewMode, dayNumbers, before, isTight, isNarrow }: TableProps) {
  const isLedger = viewMode === 'MATRIX'
  const days = isLedger ? dayNumbers : []
  // Headings and cells both run through this order, so each letter stays above its own figure.
  const order = isLedger ? matrixOrder : totalsOrder
  // Widths in pixels; isNarrow is tested first because it is itself a ledger case. The last one
  // serves the percent and points columns. Day and status columns get no width, and under the
  // fixed table layout they share what is left equally.
  const [no, name, nis, figure] = isNarrow ? [18, 120, 48, 24] : isLedger ? [24, 190, 66, 32] : [32, 260, 90, 52]
  // OneLineCell gets this size along with the name column's width, so both must match what the
  // table really uses.
  const fontSize = isTight || isNarrow ? 8 : 10
  // A day without an entry shows a dash and finds no tint, leaving the cell plain. The exact color
  // adjustment asks the browser to keep the tints when printing.
  return (
    <table
      className="w-full table-fixed text-center font-sans [print-color-adjust:exact] **:border-black [&_td]:border [&_th]:border"
      style={{ fontSize, lineHeight: isTight ? '10px' : '17px' }}
    >
      <thead>
        <tr>
          <th style={{ width: no }}>No</th>
          <th style={{ width: name }}>Nama Siswa</th>
          <th style={{ width: nis }}>NIS</th>
          {[...days, ...order.map((status) => attendanceLetters[status])].map((head) => (
            <th key={head}>{head}</th>
          ))}
          <th style={{ width: figure }}>%</th>
          <th style={{ width: figure }}>Poin</th>
        </tr>
      </thead>
      <tbody>
        {rows.map((row, index) => (
          <tr key={index}>
            <td>{before + index + 1}</td>
            <OneLineCell text={row.nama_siswa} size={fontSize} width={name} />
            <td>{row.nis || '-'}</td>
            {days.map((day) => (
              <td key={day} style={{ background: tints[row.dailyMap[day] ?? ''] }}>
                {row.dailyMap[day] || '-'}
              </td>
            ))}
            {order.map((status) => (
              <td key={status} style={{ background: tints[attendanceLetters[status]] }}>
                {row[status]}
              </td>
            ))}
            <td className="font-bold">{attendanceShare(row)}</td>
            <td style={{ background: '#eef2f6' }}>{row.total_poin}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
