/*
 * Shows one student's attendance over one month: a line of totals above a table of days. The
 * chosen month drives everything. It goes into useStudentChoice, which derives the school year
 * from it and can set it again when another year is picked. Student, month and year together then
 * form the query, and its single answer feeds both the totals and the table.
 */
import { useQuery } from '@tanstack/react-query'

import { studentMonthQuery } from '@/attendance/queries'
import { attendanceLabels, isMonth, type AttendanceDay } from '@/attendance/rules'
import { formatHariTanggal, formatPukul, formatTanggal } from '@/core/dates'
import { useChosenMonth } from '@/core/useToday'
import { Share } from '@/pickers/AttendanceMarks'
import { MonthInput } from '@/ui/controls/MonthInput'
import { Table, type TableColumn } from '@/ui/data/Table'

import { totalsOrder } from './rules'
import { DayStatus, StudentRecapFrame, useStudentChoice } from './StudentRecapFrame'

const columns: TableColumn<AttendanceDay>[] = [
  { key: 'tanggal', label: 'Tanggal', className: 'w-48', render: (date) => formatTanggal(date, { weekday: 'long' }) },
  { key: 'status', label: 'Status', render: (status) => <DayStatus status={status} /> },
  { key: 'jam_masuk', label: 'Jam Masuk', render: (time) => formatPukul(time) },
  { key: 'keterangan', label: 'Keterangan', className: 'whitespace-normal' },
]

export default function RekapBulananSiswaPage() {
  const [bulan, setBulan] = useChosenMonth()
  const choice = useStudentChoice(bulan, setBulan)
  const { siswaId, tahunId } = choice
  // Holds the first unmet condition as text, or false once student, month and year are all there.
  // The same value switches the query off and becomes the table's empty message, so the order here
  // decides which hint the reader sees first.
  const missing = !siswaId
    ? 'Pilih siswa target'
    : !isMonth(bulan)
      ? 'Pilih bulan rekap'
      : !tahunId && 'Pilih tahun pelajaran'
  // While something is missing, the table below gets an empty list instead of this query, as a
  // disabled query would stay pending and the hint would not be an empty result.
  const month = useQuery({ ...studentMonthQuery(siswaId, bulan, tahunId), enabled: !missing })
  const { data } = month
  return (
    <StudentRecapFrame
      title="Rekap Bulanan Siswa"
      choice={choice}
      period={<MonthInput label="Bulan" value={bulan} onChange={setBulan} />}
    >
      {data && (
        <p className="flex flex-wrap gap-x-5 gap-y-1 border-b px-gutter py-3 lg:px-3">
          {totalsOrder.map((status) => (
            <span key={status}>
              {attendanceLabels[status]}: <b>{data[status]}</b>
            </span>
          ))}
          <span>
            Kehadiran: <Share of={data} />
          </span>
        </p>
      )}
      <Table
        name="Rekap presensi"
        data={missing ? [] : { ...month, data: data?.detail }}
        columns={columns}
        card={(day) => <DayCard {...day} />}
        emptyMessage={missing || 'Tidak ada catatan presensi bulan ini.'}
      />
    </StudentRecapFrame>
  )
}

/**
 * The card leaves the badge out for HADIR, so only other statuses stand out, and drops the time
 * and the note when they are empty.
 */
const DayCard = ({ tanggal, status, jam_masuk, keterangan }: AttendanceDay) => (
  <>
    <div className="flex items-center justify-between gap-2">
      <span className="font-semibold">{formatHariTanggal(tanggal)}</span>
      <span className="flex items-center gap-2 text-sm text-muted">
        {jam_masuk && formatPukul(jam_masuk)} {status !== 'HADIR' && <DayStatus status={status} />}
      </span>
    </div>
    {keterangan && <p className="text-sm text-muted italic">{keterangan}</p>}
  </>
)
