/*
 * Works out which guide an administrator sees: a checklist of setup steps while one is open, or
 * daily operating advice once all are done. Totals, today's overview, attendance and registrations
 * are read side by side and judged together, so a half-read state never shows a step as open by
 * mistake. Until then, or when one of the checked reads fails, the result is an empty object, and
 * callers must cope with a missing `guide`. `steps` comes along only while something is open.
 */
import { useQuery } from '@tanstack/react-query'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { academicQueries } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import type { AttendanceChartData } from '@/attendance/monitoring/rules'
import { addMonths } from '@/core/days'
import { getCurrentMonth } from '@/core/time'
import { attendanceSeriesQuery, overviewQuery } from '@/dashboards/queries'
import { registrationsQuery } from '@/students/placement/queries'

const operations = {
  title: 'Dashboard Operasional',
  description: 'Kelola operasional harian sekolah Anda. Gunakan shortcut untuk akses cepat.',
  items: [
    { text: 'Monitor data kehadiran siswa dan guru melalui menu Rekapitulasi.' },
    { text: 'Cek laporan bulanan di menu Rekapitulasi.' },
    { text: 'Kelola pelanggaran di menu Kesiswaan.' },
  ],
  tips: ['Gunakan Shortcut Ctrl+K untuk mencari menu.', 'Data diperbarui otomatis setiap kali ada aktivitas scan.'],
}

/**
 * Has no `items`, unlike `operations`: `useSetupGuide` adds the computed steps.
 */
const setup = {
  title: 'Panduan Setup Akademik',
  description:
    'Ikuti langkah berikut untuk mengaktifkan sistem Kelvora di sekolah Anda. Klik pada langkah yang belum selesai.',
  tips: [
    'Gunakan fitur Import Excel di menu Siswa/Guru untuk mempercepat setup.',
    'Setelah sinkronisasi Siswa Akademik, data siswa baru akan muncul di menu absensi.',
  ],
}

/**
 * One non-zero point in one dataset is enough: [0, 0, 3] tells of attendance, while [0, 0] or a
 * missing series does not.
 */
const tells = (series?: AttendanceChartData) => !!series?.datasets?.some(({ data }) => data?.some(Boolean))

/** An administrator's guide: the steps of setting up for as long as one is open. None until all is read. */
export function useSetupGuide() {
  const years = useTahunPelajaranOptions()
  const semesters = useSemesterOptions()
  const { hasMajors, isJenjangSmk } = useJenjang()
  const { data: totals } = useQuery(academicQueries.stats())
  const { data: day } = useQuery(overviewQuery())
  const month = useQuery(attendanceSeriesQuery('siswa'))
  // A month may begin with holidays, and each has a first morning.
  const monthBefore = useQuery({
    ...attendanceSeriesQuery('siswa', addMonths(getCurrentMonth(), -1)),
    enabled: month.isSuccess && !tells(month.data),
  })
  const registered = useQuery(
    registrationsQuery({
      tahun_pelajaran_id: years.activeYear?.id ?? '',
      semester_id: semesters.activeSemester?.id ?? '',
    }),
  )
  // A disabled query counts as neither loading nor failed, so `monthBefore` holds nothing back
  // when this month already has attendance.
  if (
    !totals ||
    !day ||
    [years, semesters, month, monthBefore, registered].some((read) => read.isLoading || read.isError)
  )
    return {}

  const hasAttendance = tells(month.data) || tells(monthBefore.data)
  // The third place is a count, a record or a boolean, and only its truth matters later. Steps
  // with two conditions need both: 12 teachers and 0 students leave the master data step open.
  const steps = (
    [
      ['Tetapkan Tahun Pelajaran Aktif', '/academic/tahun-pelajaran', totals.total_tahun_pelajaran && years.activeYear],
      ['Aktifkan Semester Berjalan', '/academic/semester', totals.total_semester],
      ['Siapkan Struktur Jurusan', '/academic/jurusan', totals.total_jurusan],
      ['Atur Struktur Kelas', '/academic/kelas', totals.total_kelas],
      ['Input Data Master Guru & Siswa', '/academic/siswa', day.total_guru && day.total_siswa],
      ['Registrasi Akademik (Sync Siswa)', '/academic/registrasi-siswa', registered.data?.size],
      ['Buat Sesi Absensi Pertama', '/attendance/sesi', day.total_sesi_aktif || hasAttendance],
    ] as const
  )
    // A school without majors would never finish. General schools may have some: classes without one show that they have none.
    .filter(([, path, isDone]) => {
      // Example for a school that has majors but is not an SMK, with `total_jurusan` 0: without
      // classes the step is still shown, and with 6 classes it goes. An SMK with majors keeps it
      // in both cases.
      const isOptional = !hasMajors || (!isJenjangSmk && !isDone && !!totals.total_kelas)
      return !isOptional || path !== '/academic/jurusan'
    })
    .map(([text, path, isDone]) => ({ text, path, completed: !!isDone }))
  // Judged after the filter, so a dropped step can't keep the setup guide open.
  return steps.every(({ completed }) => completed)
    ? { guide: operations }
    : { guide: { ...setup, items: steps }, steps }
}
