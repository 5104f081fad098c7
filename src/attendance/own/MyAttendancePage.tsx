/*
 * Puts together the signed-in person's attendance page around a chosen month and a chosen day. The
 * month drives the totals and the calendar, the day drives the timeline, and a click in the
 * calendar sets the day. Students also get their standing and report links, while teachers get
 * their own panels beside the same calendar.
 */
import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'

import { AttendanceTimeline } from '@/attendance/AttendanceTimeline'
import { myAttendanceQuery, myAttendanceStatsQuery, studentMonthQuery } from '@/attendance/queries'
import { useRoleFlags } from '@/core/rights'
import { useChosenDay, useChosenMonth } from '@/core/useToday'
import { ownStudent } from '@/students/identity/state'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { AttendanceCalendar } from './AttendanceCalendar'
import { StudentStanding } from './StudentStanding'
import { TeacherStandings, TeacherToday } from './TeacherToday'

/** The signed-in student's or teacher's own attendance. */
export default function MyAttendancePage() {
  const { user, isSiswa } = useRoleFlags()
  const [bulan, setBulan] = useChosenMonth()
  const [date, setDate] = useChosenDay()
  // Holds the month's totals, which the calendar has to wait for, and also a detail list that
  // serves until the separate days query has answered.
  const month = useQuery(myAttendanceStatsQuery(bulan))
  // The counts may come without the days.
  const siswaId = ownStudent(user).id
  // The empty string just satisfies the parameter type: without a student id the query is disabled
  // and never sent. A teacher without such an id therefore gets the days from the month query.
  const days = useQuery({ ...studentMonthQuery(siswaId ?? '', bulan), enabled: !!siswaId })
  const day = useQuery(myAttendanceQuery(date))
  // Stays undefined for students, which hides both teacher panels. For others the id in the
  // teacher profile wins over the one on the user.
  const guruId = isSiswa ? undefined : (user?.guru_profile?.id ?? user?.guru_id)
  // A failed days read is reported above the calendar, but does not replace it, since
  // month.data.detail still fills the cells. That notice waits for month.data; before then the
  // month query shows its own state in the calendar's place.
  return (
    <AcademicPageLayout title="Presensi Saya">
      {isSiswa && <StudentStanding bulan={bulan} month={month.data} />}
      {isSiswa && (
        <nav
          aria-label="Laporan lain"
          className="flex flex-wrap gap-x-4 text-sm font-medium text-work-ink *:py-1.5 *:hover:underline max-lg:px-gutter"
        >
          <Link to="/attendance/rekap/siswa-bulanan">Rekap Bulanan Saya</Link>
          <Link to="/attendance/rekap/siswa-harian">Rekap Harian Saya</Link>
        </nav>
      )}
      {guruId && <TeacherToday guruId={guruId} />}
      {month.data && <FailedRead query={days} name="Kalender" />}
      <div className="grid items-start gap-2 lg:grid-cols-[3fr_2fr] lg:gap-3">
        <section className="card p-gutter">
          {month.data ? (
            <AttendanceCalendar
              bulan={bulan}
              onBulanChange={setBulan}
              selectedDate={date}
              onDateSelect={setDate}
              details={(days.data ?? month.data).detail}
              statistik={month.data}
            />
          ) : (
            <Reading query={month} name="Presensi" />
          )}
        </section>
        <div className="grid min-w-0 gap-2 lg:gap-3">
          <section className="card p-gutter">
            {day.data ? (
              <AttendanceTimeline items={day.data.rincian} selectedDate={date} />
            ) : (
              <Reading query={day} name="Timeline" />
            )}
          </section>
          {guruId && <TeacherStandings />}
        </div>
      </div>
    </AcademicPageLayout>
  )
}
