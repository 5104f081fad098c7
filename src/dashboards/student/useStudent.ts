/*
 * Gathers what the student's dashboard knows about the signed-in student into one object. The role
 * flags and the profile come first, as they supply the student's id and decide whether the other
 * reads may run. Placements, membership, record book, monthly attendance and streak are then read
 * side by side, and the derived values are computed again on each render. Parts whose data has not
 * arrived stay undefined or take a neutral default, so callers can render before everything is
 * there.
 */
import { useQuery } from '@tanstack/react-query'

import { myAttendanceStatsQuery, streakQuery } from '@/attendance/queries'
import { attendancePercent, computeAttendanceGamification, daysCounted } from '@/attendance/rules'
import { isCardSession } from '@/core/examMode'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { useToday } from '@/core/useToday'
import { useMySiswaProfile } from '@/students/identity/queries'
import { ownStudent } from '@/students/identity/state'
import { classIdOf } from '@/students/rules'

import { buildStudentBadges } from './badges'
import { isCoopMemberQuery, ownPlacementsQuery, recordBookQuery } from './queries'
import { internshipOf } from './standing'

/** Who the signed-in student is, and the reads that several tabs share. */
export function useStudent() {
  const { user, isPetugasKelas } = useRoleFlags()
  const { siswaProfile: profile, isApiConnected, refetch: rereadProfile } = useMySiswaProfile()
  const isExamOnly = isCardSession(user?.id)
  // In a card session for exams, the five reads below stay off. The profile above is asked for
  // without regard to this flag.
  const enabled = !isExamOnly
  // On a phone that stays open overnight, yesterday's check-in is not today's.
  const today = useToday()
  // The id from the profile wins; until there is one, the id found through the user lets the reads
  // that depend on it begin.
  const siswaId = profile?.id ?? ownStudent(user).id

  const placements = useQuery({ ...ownPlacementsQuery(), enabled })
  const { data: isCoopMember } = useQuery({ ...isCoopMemberQuery(), enabled })
  // `enabled` says nothing about the id; the query itself waits until `siswaId` is known.
  const recordBook = useLiveQuery({ ...recordBookQuery(siswaId), enabled })
  // Not live: every tap at the gate would have each student's phone read the month again.
  const month = useQuery({ ...myAttendanceStatsQuery(today.slice(0, 7)), enabled })
  // Here the id has to be checked as well, or the streak could be asked for without a student.
  const streak = useQuery({ ...streakQuery(siswaId), enabled: enabled && !!siswaId })

  // While the placements load, the empty list gives the same result as having none. `placements`
  // is returned too, so a caller can tell the two apart.
  const internship = internshipOf(placements.data ?? [], today)
  const currentClassName = profile?.Kelas?.nama_kelas || '-'
  // With no days counted yet, as at the start of a month, the rate stays undefined instead of
  // being a percentage of nothing.
  const attendanceRate = month.data && daysCounted(month.data) ? attendancePercent(month.data) : undefined
  const { isAktifPkl } = internship
  // `gamification` needs both the month and the record book and is undefined until they are there.
  // It is given the violation points of the whole time at the school, not those of the semester.
  return {
    user,
    profile,
    isApiConnected,
    rereadProfile,
    isExamOnly,
    isPetugasKelas,
    siswaId,
    kelasId: (profile && classIdOf(profile)) ?? '',
    studentName: profile?.nama_siswa || user?.full_name || 'Siswa',
    currentClassName,
    currentJurusan: profile?.Jurusan?.nama || profile?.Kelas?.Jurusan?.nama || '-',
    studentBadges: buildStudentBadges({ profile, user, currentClassName, isAktifPkl, isPetugasKelas, isCoopMember }),
    placements,
    internship,
    recordBook,
    month,
    attendanceRate,
    streak: streak.data,
    gamification:
      month.data &&
      recordBook.data &&
      computeAttendanceGamification(month.data.detail, attendanceRate, recordBook.data.totalPoinPelanggaran),
  }
}

export type Student = ReturnType<typeof useStudent>
