/*
 * Previews and prints the official report of one day's lesson sessions. The modal owns the choice
 * of day, class and teacher and hands it to `Report`, which queries with it, so changing a picker
 * redraws the sheet. `Report` drops the sessions that fail `isTaught`, then builds the summary
 * sentence and the table rows from that same list. The closing rows share a table body with the
 * signatures to keep them on one page.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useYearOfMonth } from '@/academic/periods/queries'
import { byStart } from '@/attendance/class-lessons/rules'
import { sesiListQuery } from '@/attendance/lesson/queries'
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { GuruSelect, KelasSelect } from '@/pickers/selects'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { useDocumentRead } from '@/print/preview/readiness'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import { DatePicker } from '@/ui/controls/DatePicker'

import { isTaught, monitoringStatsOf, teacherBadgeOf } from './rules'

type Props = { onClose: () => void; /** The school's today otherwise. */ tanggal?: string }
/**
 * An empty class or teacher means no restriction; the pickers show "Semua Kelas" and "Semua Guru"
 * for it.
 */
type Choice = { tanggal: string; kelas_id: string; guru_id: string }

/** The official report of a day's lessons, their substitutes and their attendance. */
export default function RekapSesiKbmPrintModal({ onClose, tanggal = getTenantToday() }: Props) {
  // The `tanggal` prop seeds the state on mount only; after that the date picker decides.
  const [choice, setChoice] = useState<Choice>({ tanggal, kelas_id: '', guru_id: '' })
  // Merges one change over the rest, so picking a class keeps the day and teacher. The date picker
  // ignores a cleared value, which keeps `tanggal` filled for the query, the file name and the
  // signature date.
  const choose = (changes: Partial<Choice>) => setChoice({ ...choice, ...changes })
  return (
    <UniversalDocumentModal
      title="Berita Acara & Rekap Sesi KBM"
      documentTitle={`Rekap_Sesi_KBM_${choice.tanggal}`}
      orientation="landscape"
      onClose={onClose}
      extraActions={
        <>
          <DatePicker
            aria-label="Tanggal"
            className="w-52"
            value={choice.tanggal}
            onChange={(day) => day && choose({ tanggal: day })}
          />
          <KelasSelect
            aria-label="Kelas"
            className="w-44"
            placeholder="Semua Kelas"
            onlyActive={choice.tanggal === getTenantToday()}
            clearable
            value={choice.kelas_id}
            onChange={(kelas_id) => choose({ kelas_id })}
          />
          <GuruSelect
            aria-label="Guru"
            className="w-44"
            placeholder="Semua Guru"
            onlyActive={choice.tanggal === getTenantToday()}
            clearable
            value={choice.guru_id}
            onChange={(guru_id) => choose({ guru_id })}
          />
        </>
      }
    >
      <Report {...choice} />
    </UniversalDocumentModal>
  )
}

/**
 * Column widths in percent, adding up to 100. The order must match the cells that `Line` writes,
 * and the count of 11 must match the `colSpan` of the signature row.
 */
const heads = {
  No: 4,
  Waktu: 9,
  Kelas: 9,
  'Mata Pelajaran': 19,
  'Guru / Pengganti': 19,
  'Status Guru': 9,
  H: 3,
  S: 3,
  I: 3,
  A: 3,
  Materi: 19,
}
/**
 * Styles the direct children of a row, so the heading and session rows get borders while the
 * signature row, which leaves this out, stays plain.
 */
const cells = '*:border *:border-black *:px-1.5 *:py-0.5'

/** So many rows go with the signatures when these need a page of their own. */
const LAST = 2

/**
 * Splits the rows so that the signatures never stand alone: with 10 sessions, 8 go in the first
 * body and the last 2 share an unbreakable body with the signatures. With 2 or fewer the first
 * body is empty, and with none only the signature row remains.
 */
function Report(choice: Choice) {
  // `include_scheduled` asks for lessons that nobody has opened as well, which the summary needs
  // to tell scheduled from opened. `select` shapes the result for this reader only and leaves the
  // cached list as it was fetched.
  const day = useQuery({ ...sesiListQuery({ ...choice, include_scheduled: true }), select: byStart })
  useDocumentRead('Sesi KBM', day)
  // Those sign who hold the offices in that year.
  const tahunPelajaranId = useYearOfMonth(choice.tanggal.slice(0, 7))?.id
  // The year is looked up by month, so '2025-03-14' is cut to '2025-03'. The same year id goes to
  // the signature block below, so both signers belong to one school year; it is undefined while no
  // year is found.
  const { wakasekKurikulum } = useDocumentSigners({ tahunPelajaranId })
  // Filtered before numbering and counting, so the row numbers have no gaps and the sentence above
  // the table agrees with its rows.
  const sessions = (day.data ?? []).filter(isTaught)
  const { total, withJournal } = monitoringStatsOf(sessions)
  const lines = sessions.map((item, i) => <Line key={item.id} item={item} number={i + 1} />)
  // The signature date is the earlier of the chosen day and today, found by sorting the two date
  // strings, which works because year-first dates sort in time order. A report for 20 March
  // printed on 14 March is dated the 14th; one for 10 March keeps the 10th.
  return (
    <PrintDocumentSheet orientation="landscape" className="px-10 py-8">
      <PrintHeader variant="landscape" />
      <p className="mt-4 text-center font-bold" style={{ fontSize: 13 }}>
        BERITA ACARA & REKAPITULASI SESI REALISASI KBM HARIAN
      </p>
      {day.data && (
        <p className="my-3" style={{ fontSize: 11 }}>
          Pada hari {formatTanggal(choice.tanggal, { weekday: 'long', day: 'numeric', month: 'long' })} terjadwal{' '}
          {total} sesi KBM: {sessions.filter((item) => !item.is_virtual).length} sesi dibuka,{' '}
          {sessions.filter((item) => item.guru_pengganti_nama).length} sesi dengan guru pengganti, dan {withJournal}{' '}
          jurnal terisi.
        </p>
      )}
      <table className="w-full table-fixed border-collapse" style={{ fontSize: 10, lineHeight: 1.3 }}>
        <thead>
          <tr className={`bg-sunken text-center ${cells}`}>
            {Object.entries(heads).map(([head, width]) => (
              <th key={head} style={{ width: `${width}%` }}>
                {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>{lines.slice(0, -LAST)}</tbody>
        <tbody className="break-inside-avoid">
          {lines.slice(-LAST)}
          <tr>
            <td colSpan={11} className="pt-5">
              <UniversalDocumentSignatures
                layout="dual_unit_kepsek"
                tahunPelajaranId={tahunPelajaranId}
                titimangsaDate={formatTenantDateTime([choice.tanggal, getTenantToday()].sort()[0]!)}
                signerLeft={{ ...wakasekKurikulum, roleTitle: 'Wakasek Bidang Kurikulum' }}
              />
            </td>
          </tr>
        </tbody>
      </table>
    </PrintDocumentSheet>
  )
}

/**
 * A lesson that was never opened prints a dash instead of its counts, so that it does not read as
 * a class with zero pupils present. An empty or missing topic prints a dash too.
 */
function Line({ item, number }: { item: KbmSessionView; number: number }) {
  const { hadir, SAKIT, IZIN, ALPA } = item.summary
  return (
    <tr className={`align-top ${cells}`}>
      <td className="text-center">{number}</td>
      <td>
        {item.jam_mulai}–{item.jam_selesai}
      </td>
      <td>{item.kelas_nama}</td>
      <td>{item.mapel_nama}</td>
      <td>
        {item.guru_nama}
        {item.guru_pengganti_nama && <p className="italic">Inval: {item.guru_pengganti_nama}</p>}
      </td>
      <td>{teacherBadgeOf(item).titleCaseLabel}</td>
      {[hadir, SAKIT, IZIN, ALPA].map((count, i) => (
        <td key={i} className="text-center">
          {item.is_virtual ? '-' : count}
        </td>
      ))}
      <td className="wrap-anywhere">{item.ProgresMateri?.judul_materi || '-'}</td>
    </tr>
  )
}
