/*
 * Gathers a teacher's posts, attendance, teaching load and grading progress for the profile. Each
 * source is its own query, and the pure functions of `performance` and `jabatan` turn the answers
 * into figures. A source that fails leaves its figures out without blocking the others, and
 * `failure` covers the failed ones together.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { strukturQueries } from '@/academic/organisation/queries'
import { semesterQueries } from '@/academic/periods/queries'
import { getMyRekapGuruBulanan } from '@/attendance/api'
import { bebanGuruQueries } from '@/curriculum/queries'
import { actionHubQuery } from '@/dashboards/queries'
import { raporQueries } from '@/grades/queries'

import { jabatanOf, type Jabatan } from './jabatan'
import { alertFigures, gradeFigures, loadFigures, monthFigures, ownLoad } from './performance'

/**
 * Five minutes, in milliseconds.
 */
const staleTime = 300_000
/**
 * One shared empty list, so that users without posts get the same reference on every render.
 */
const none: Jabatan[] = []

/** The posts that a teacher holds in the school's organisation. */
export function useGuruJabatanStruktur(guruId = '') {
  const { data: units } = useQuery({ ...strukturQueries.units({ is_active: true }), enabled: !!guruId })
  return useMemo(() => (units && guruId ? jabatanOf(units, guruId) : none), [units, guruId])
}

/** How the signed-in teacher's month goes. What could not be read is left out, and `failure` tells of it. */
export function useStaffFigures(guruId = '', name = '') {
  const enabled = !!guruId
  // The key holds no teacher id because the request takes none.
  const queryKey = ['guru-attendance', 'own-month'] as const
  const month = useQuery({ queryKey, queryFn: getMyRekapGuruBulanan, staleTime, enabled })
  const loads = useQuery({ ...bebanGuruQueries.list(), staleTime, enabled })
  const hub = useQuery({ ...actionHubQuery(), enabled })
  const semester = useQuery({ ...semesterQueries.active(), enabled }).data
  const period = { semester_id: semester?.id, tahun_pelajaran_id: semester?.tahun_pelajaran_id }
  const sheets = useQuery({ ...raporQueries.teacherProgress({ ...period, guru_id: guruId }), staleTime })
  // Stays undefined until the loads arrive; the id is tried first, then the name.
  const load = loads.data && ownLoad(loads.data, guruId, name)
  const failed = [month, loads, hub, sheets].filter(({ isError }) => isError)
  return {
    month: month.data,
    load,
    performance: { ...monthFigures(month.data), ...loadFigures(load) },
    alerts: { ...alertFigures(hub.data), ...gradeFigures(sheets.data) },
    failure: {
      isError: failed.length > 0,
      isFetching: failed.some(({ isFetching }) => isFetching),
      // Repeats only the queries that failed; those that succeeded keep their data.
      refetch: () => Promise.all(failed.map(({ refetch }) => refetch())),
    },
  }
}
