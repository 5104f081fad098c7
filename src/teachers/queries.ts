/*
 * Defines the queries on teachers and turns the whole list into options for a choice field. The
 * hook asks for one kind of staff, then narrows the rows in the browser.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { chosen, optionsOf, recordQueries, toOptions } from '@/core/records'

import { guruApi } from './api'
import { guruLabel, isAtWork, type TeachingLoad } from './rules'

export const guruQueries = {
  ...recordQueries('guru', guruApi, { shows: ['jurusan', 'kelas', 'guru-mapel', 'struktur', 'users', 'semester'] }),
  positions: () =>
    queryOptions({ queryKey: ['guru', 'positions'], meta: { shows: ['struktur'] }, queryFn: guruApi.getGuruPositions }),
  telemetry: () => queryOptions({ queryKey: ['guru', 'telemetry'], queryFn: guruApi.getGuruAppTelemetryStats }),
}

type Choice = {
  jenisPtk?: 'PENDIDIK' | 'TENAGA_KEPENDIDIKAN' | 'ALL'
  onlyActive?: boolean
  /** Who stands in the record already: he stays readable there when he has left. */
  named?: string | number | null
  /** Shows beside each name how much the person teaches already. */
  teachingLoadMap?: Record<string, TeachingLoad | undefined>
  enabled?: boolean
}

export const useGuruOptions = ({
  jenisPtk = 'PENDIDIK',
  onlyActive = true,
  named,
  teachingLoadMap,
  enabled,
}: Choice = {}) =>
  optionsOf(
    useQuery({
      ...guruQueries.whole(chosen({ jenis_ptk: jenisPtk })),
      enabled: enabled ?? true,
      // Being at work is judged here and not in the request. With onlyActive, somebody who has
      // left is dropped unless his id equals `named`; the comparison is strict, so a number does
      // not match an id held as text.
      select: (rows) => {
        const offered = rows.filter(
          (guru) =>
            (jenisPtk === 'ALL' || guru.jenis_ptk === jenisPtk) && (!onlyActive || isAtWork(guru) || guru.id === named),
        )
        return toOptions(offered, guruLabel(teachingLoadMap))
      },
    }),
  )
