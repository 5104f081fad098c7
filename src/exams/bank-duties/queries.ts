import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { useJenjang } from '@/academic/state'
import { isRefusal } from '@/core/request'
import { cbtQueries, useCbtOperationMode } from '@/exams/queries'
import { semesterNameOf, type CbtEvent } from '@/exams/rules'
import { jadwalApi } from '@/schedule/api'
import { stillTaught } from '@/schedule/queries'
import type { JadwalKbm } from '@/schedule/rules'
import { guruMapelApi } from '@/teachers/assignments/api'

import { assignmentsIn, computeTeacherCbtDuties } from './rules'

type Period = { tahun_pelajaran_id?: string; semester_id?: string }

/** The signed-in teacher's own week; where it holds nothing of this teacher's, the school's list is asked. */
async function lessonsOf(guru_id: string, period: Period) {
  const isTheirs = (row: JadwalKbm) =>
    [row.guru_id || row.guru_pelaksana_id, row.UnitPengajaran?.guru_id].includes(guru_id) &&
    (['tahun_pelajaran_id', 'semester_id'] as const).every(
      (field) => !row[field] || !period[field] || row[field] === period[field],
    )
  const own = (await jadwalApi.getMyJadwalKBM(period).catch(() => [])).filter(isTheirs)
  return own.length ? own : (await jadwalApi.getJadwalKBM({ guru_id, ...period })).filter(isTheirs)
}

/** Whoever has lost all of last semester's classes to colleagues owes nothing for them any more. */
async function assignmentsOf(guru_id: string, { tahun_pelajaran_id, semester_id }: Period) {
  const ofYear = await guruMapelApi.getGuruMapelList({ guru_id, tahun_pelajaran_id })
  const rows = assignmentsIn(semester_id, ofYear)
  const former = rows.find((row) => row.semester_id && row.semester_id !== semester_id)
  if (!semester_id || !former) return rows
  const successors = await guruMapelApi.getGuruMapelList({ kelas_id: former.kelas_id ?? undefined, semester_id })
  return successors.length ? [] : rows
}

/** What a teacher has to write for the active event, or for the one given; `null` is none. */
export function useTeacherCbtDutyStatus(guruId?: string | null, givenEvent?: CbtEvent | null) {
  const mode = useCbtOperationMode()
  const event = givenEvent === undefined ? mode.activeEvent : givenEvent
  const years = useTahunPelajaranOptions()
  const semesters = useSemesterOptions()
  const { activeSemester, allRawList } = semesters
  const { tingkatList } = useJenjang()
  const named = event?.semester.toUpperCase().trim()
  const semester = activeSemester ?? allRawList.find((one) => named && semesterNameOf(one).includes(named))
  const year = years.activeYear?.id ?? event?.tahun_pelajaran_id
  const period = { tahun_pelajaran_id: year, semester_id: semester?.id }
  const guru_id = guruId ?? ''
  // Asked before event and period are known, everything would be asked again with each of them.
  const isWaiting = mode.events.isLoading || years.isLoading || semesters.isLoading
  const enabled = !!guru_id && !!year && !isWaiting

  const assignments = useQuery({
    queryKey: ['guru-mapel', 'exam-duty', guru_id, period],
    meta: { shows: ['semester', 'jurusan', 'kelas', 'mapel', 'guru'] },
    queryFn: () => stillTaught(assignmentsOf(guru_id, period), period.semester_id),
    enabled,
  })
  const lessons = useQuery({
    queryKey: ['jadwal-kbm', 'exam-duty', guru_id, period],
    queryFn: () => stillTaught(lessonsOf(guru_id, period), period.semester_id),
    enabled,
  })
  const banks = useQuery({
    ...cbtQueries.papers(event, { guru_id, limit: 200, ...period }),
    enabled: !!guru_id && !isWaiting,
    staleTime: 5000,
  })
  const reads = [assignments, lessons, banks]
  // A paper written meanwhile would be filed under no event or period.
  const unread = [
    givenEvent === undefined && !mode.events.data && !isRefusal(mode.events.error) && mode.events,
    !years.rawList.length && years,
    !semesters.allRawList.length && semesters,
  ].flatMap((read) => (read && read.isError ? read : []))

  const wanted = givenEvent?.target_tingkat ?? mode.targetTingkat
  const grades = (wanted.length ? wanted : tingkatList).join()
  const summary = useMemo(
    () =>
      computeTeacherCbtDuties({
        // Without the banks every duty would read as not begun.
        guruId: banks.data && guruId,
        guruMapelList: assignments.data?.filter((row) => !row.tahun_pelajaran_id || row.tahun_pelajaran_id === year),
        jadwalKbmList: lessons.data,
        bankList: banks.data,
        targetTingkat: grades.split(',').filter(Boolean).map(Number),
      }),
    [guruId, year, grades, assignments.data, lessons.data, banks.data],
  )
  return {
    ...summary,
    isFullyExempt: summary.totalDuties > 0 && summary.pendingDuties === 0,
    isLoading: isWaiting || reads.some(({ isLoading }) => isLoading),
    /** What was read last stays. Say so, and never "no duties". */
    isError: unread.length > 0 || reads.some(({ isError }) => isError),
    refetch: () =>
      Promise.all([...unread, ...reads.filter(({ isEnabled }) => isEnabled)].map((read) => read.refetch())),
    activeEventName: givenEvent === undefined ? mode.eventName : givenEvent?.nama_event,
    hasActiveEvent: !!event,
    teacherName: assignments.data?.find((row) => row.guru_id === guruId && row.Guru?.nama_guru)?.Guru?.nama_guru,
  }
}
