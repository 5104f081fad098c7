/*
 * Renders a print preview of a semester's duty roster as one portrait sheet: letterhead, heading,
 * a table grouped by weekday, and signatures. The caller hands over the entries that it has
 * already loaded, while the weekdays and the signers are read here through hooks. dutyWeek pairs
 * the days with their entries, and each pair becomes a table body of its own. The school year for
 * the signatures is taken from the entries themselves, not from a prop.
 */
import { useWeekDays } from '@/academic/state'
import { ownNip } from '@/core/format'
import { PrintHeader } from '@/print/letterhead/PrintHeader'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'
import { UniversalDocumentModal } from '@/print/preview/UniversalDocument'
import { UniversalDocumentSignatures } from '@/print/signers/UniversalDocumentSignatures'
import { useDocumentSigners } from '@/print/signers/useDocumentSigners'
import type { JadwalPiket } from '@/student-affairs/duty-roster/rules'

import { dutyWeek } from './duty'

type Props = {
  onClose: () => void
  /**
   * May hold the entries of the whole week in one list, since dutyWeek splits them by day.
   */
  schedules?: JadwalPiket[]
  tahunPelajaranNama?: string
  semesterNama?: string
}

/**
 * Heading and width of each column. The widths add up to 100% (12 + 6 + 42 + 17 + 23), and the
 * table has a fixed layout, so long names wrap instead of pushing the other columns. Day must
 * render the same five cells in this order, and its empty row counts on them too: one day cell
 * plus a colSpan of 4.
 */
const columns = [
  ['Hari', '12%'],
  ['No', '6%'],
  ['Nama Pendidik & NIP', '42%'],
  ['Waktu Tugas', '17%'],
  ['Pos / Lokasi', '23%'],
]

/** The week's duty teachers, as an annex to the principal's decree. */
export default function CetakJadwalPiketModal(props: Props) {
  // The defaults step in only for undefined. An empty string from the caller is printed as it is.
  const { schedules = [], tahunPelajaranNama: year = '2026/2027', semesterNama: semester = 'Ganjil' } = props
  const days = useWeekDays()
  return (
    <UniversalDocumentModal
      title="Pratinjau Cetak Jadwal Piket Guru"
      documentTitle={`Jadwal Piket Guru - ${year}`}
      onClose={props.onClose}
    >
      <PrintDocumentSheet id="sheet-jadwal-piket" orientation="portrait">
        <PrintHeader />
        <div className="my-3 text-center font-bold">
          <p style={{ fontSize: 15 }}>JADWAL PENUGASAN GURU PIKET HARIAN</p>
          <p style={{ fontSize: 13 }}>{`SEMESTER ${semester} TAHUN AJARAN ${year}`.toUpperCase()}</p>
        </div>
        <div className="mb-3 flex justify-between gap-4 border-b border-black pb-1" style={{ fontSize: 11 }}>
          <p>
            <b>Lampiran:</b> SK Kepala Sekolah tentang Pembagian Tugas Guru Piket
          </p>
          <p>
            <b>Semester / T.A:</b> {semester} / {year}
          </p>
        </div>
        <table
          className="mb-4 w-full table-fixed border-collapse [&_:is(td,th)]:border [&_:is(td,th)]:border-black [&_:is(td,th)]:px-1.5 [&_:is(td,th)]:py-0.5"
          style={{ fontSize: 11, lineHeight: 1.2 }}
        >
          <thead>
            <tr className="bg-sunken">
              {columns.map(([head, width]) => (
                <th key={head} style={{ width }}>
                  {head}
                </th>
              ))}
            </tr>
          </thead>
          {dutyWeek(schedules, days).map(({ day, entries }) => (
            <Day key={day} day={day} entries={entries} />
          ))}
        </table>
        <Signatures tahunPelajaranId={schedules[0]?.tahun_pelajaran_id} />
      </PrintDocumentSheet>
    </UniversalDocumentModal>
  )
}

/**
 * Gives a day its own tbody so that break-inside-avoid can keep its rows together on one page.
 * Clock times are cut to five characters, so '07:00:00' prints as '07:00', and they appear only
 * when both start and end are set.
 */
function Day({ day, entries }: { day: string; entries: JadwalPiket[] }) {
  // Spans all rows of the day and is therefore rendered in the first row only: with three entries
  // it has rowSpan 3, and rows two and three leave it out. An empty day needs the fallback to 1,
  // because in HTML a rowSpan of 0 means the rest of the row group.
  const dayCell = (
    <td rowSpan={entries.length || 1} className="text-center font-bold">
      {day}
    </td>
  )
  return (
    <tbody className="break-inside-avoid">
      {!entries.length && (
        <tr>
          {dayCell}
          <td colSpan={4} className="text-center italic">
            Tidak ada penugasan piket
          </td>
        </tr>
      )}
      {entries.map(({ id, Guru, jam_mulai, jam_selesai, pos_piket }, index) => (
        <tr key={id}>
          {index === 0 && dayCell}
          <td className="text-center">{index + 1}</td>
          <td>
            <p className="font-bold">{Guru?.nama_guru || '-'}</p>
            {ownNip(Guru?.nip) && <p style={{ fontSize: 10 }}>NIP: {Guru?.nip}</p>}
          </td>
          <td className="text-center">
            {jam_mulai && jam_selesai ? `${jam_mulai.slice(0, 5)} - ${jam_selesai.slice(0, 5)}` : 'Sepanjang KBM'}
          </td>
          <td>{pos_piket || 'Pos Utama'}</td>
        </tr>
      ))}
    </tbody>
  )
}

/**
 * The id comes from the first entry, which stands for the whole list. With an empty roster it is
 * undefined, and is passed on as such.
 */
function Signatures({ tahunPelajaranId }: { tahunPelajaranId?: string }) {
  const { wakasekKurikulum } = useDocumentSigners({ tahunPelajaranId })
  return (
    <UniversalDocumentSignatures
      layout="dual_unit_kepsek"
      tahunPelajaranId={tahunPelajaranId}
      spacingHeightMm={20}
      signerLeft={{ ...wakasekKurikulum, roleTitle: 'Waka Bidang Kurikulum' }}
    />
  )
}
