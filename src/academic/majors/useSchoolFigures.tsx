/*
 * Turns the academic statistics into cards with a title, a value and an icon. A count of 0 is
 * shown as 0, while a missing one becomes a dash; an empty school year becomes a dash too. The
 * card for majors leads nowhere.
 */
import { CalendarRange, GraduationCap, School, Users } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useAcademicStats } from '@/academic/queries'

/** How large the school is, and where each figure leads. */
export function useSchoolFigures(canView: boolean) {
  const stats = useAcademicStats(canView)
  const { data } = stats
  const navigate = useNavigate()
  // Returns a handler rather than navigating at once, so it can be called while the cards are
  // built. `void` drops the promise that `navigate` may return.
  const leadTo = (path: string) => () => void navigate(path)
  return {
    isLoadingStats: stats.isLoading,
    stats: [
      {
        title: 'Total Jurusan',
        value: data?.total_jurusan ?? '-',
        subtitle: 'Jurusan terdaftar',
        icon: <GraduationCap />,
      },
      {
        title: 'Total Kelas',
        value: data?.total_kelas ?? '-',
        subtitle: 'Rombongan belajar aktif',
        icon: <School />,
        onClick: leadTo('/academic/kelas'),
      },
      {
        title: 'Total Guru',
        value: data?.total_guru ?? '-',
        subtitle: 'Tenaga pengajar',
        icon: <Users />,
        onClick: leadTo('/academic/guru'),
      },
      {
        title: 'Tahun Pelajaran',
        value: data?.tahun_pelajaran?.tahun || '-',
        subtitle: data?.semester?.nama_semester || 'Semester Aktif',
        icon: <CalendarRange />,
        onClick: leadTo('/academic/tahun-pelajaran'),
      },
    ],
  }
}
