/*
 * Shows one student's attendance on one day, as a status and a timeline. The date is the only
 * period kept here: its month part goes to useStudentChoice, and a year picked there comes back as
 * a month to which the date is moved. Until student and date are valid a notice replaces the
 * reading.
 */
import { useQuery } from '@tanstack/react-query'
import { UserSearch } from 'lucide-react'

import { AttendanceTimeline } from '@/attendance/AttendanceTimeline'
import { studentDayQuery } from '@/attendance/queries'
import { daysOfMonth, isDay } from '@/core/days'
import { useChosenDay } from '@/core/useToday'
import { AppInput } from '@/ui/controls/AppInput'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { DayStatus, StudentRecapFrame, useStudentChoice } from './StudentRecapFrame'

export default function RekapHarianSiswaPage() {
  const [tanggal, setTanggal] = useChosenDay()
  // Keeps the day of the month when the month changes, but no later than the month's last day. ISO
  // dates sort as text, so from 2024-01-31 to 2024-02 the pair 2024-02-31 and 2024-02-29 yields
  // 2024-02-29. An emptied date has no day part and starts at -01.
  const choice = useStudentChoice(tanggal.slice(0, 7), (month) =>
    setTanggal([`${month}${tanggal.slice(7) || '-01'}`, daysOfMonth(month).at(-1)!].sort()[0]!),
  )
  const missing = !choice.siswaId ? 'Siswa wajib dipilih' : !isDay(tanggal) && 'Format tanggal tidak valid'
  const day = useQuery({ ...studentDayQuery(choice.siswaId, tanggal, choice.tahunId), enabled: !missing })
  return (
    <StudentRecapFrame
      title="Rekap Harian Siswa"
      choice={choice}
      period={
        <AppInput label="Tanggal" type="date" value={tanggal} onChange={({ target }) => setTanggal(target.value)} />
      }
    >
      {missing ? (
        <Notice icon={UserSearch} title={missing} />
      ) : day.data ? (
        <div className="grid max-w-2xl gap-4 p-gutter">
          <p>
            Status: <DayStatus status={day.data.status} />
          </p>
          <AttendanceTimeline
            items={day.data.rincian}
            selectedDate={tanggal}
            emptyDescription="Tidak ada data presensi untuk tanggal ini."
          />
        </div>
      ) : (
        <Reading query={day} name="Presensi" />
      )}
    </StudentRecapFrame>
  )
}
