/*
 * Loads the overview and both attendance series, then hands them together to the lazily loaded
 * charts. Until all three have data, one card stands in for them.
 */
import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'

import { SchoolAttendanceAnalytics } from '@/attendance/monitoring/embeds'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { attendanceSeriesQuery, overviewQuery } from './queries'

/** The month's attendance of students and teachers, and what today is made of. */
export default function AttendanceTrend() {
  const overview = useQuery(overviewQuery())
  const students = useQuery(attendanceSeriesQuery('siswa'))
  const teachers = useQuery(attendanceSeriesQuery('guru'))
  // Tests for data and not for an error, so figures read earlier stay on screen if a later refresh
  // fails.
  const unread = [overview, students, teachers].find(({ data }) => data === undefined)
  return unread ? (
    <Card>
      <Reading query={unread} name="Tren kehadiran" />
    </Card>
  ) : (
    <Suspense fallback={<Spinner />}>
      <SchoolAttendanceAnalytics
        studentChartData={students.data}
        teacherChartData={teachers.data}
        stats={overview.data}
      />
    </Suspense>
  )
}
