/*
 * Gathers what a new teaching document is filed under: the teacher's profile, the active year and
 * semester, and the subjects. Missing ids become empty strings in `filing`, and the queries that
 * need the teacher's id stay disabled until it is there.
 */
import { useQuery } from '@tanstack/react-query'

import { useMapelOptions } from '@/academic/subjects/queries'
import { mapelNames } from '@/academic/subjects/rules'
import { useRoleFlags } from '@/core/rights'
import { useAcademicContext } from '@/pickers/period/useAcademicContext'
import { guruMapelQueries } from '@/teachers/assignments/queries'

import { perangkatAjarQuery } from './queries'

/** Who files a new document, and under which period and subjects. */
export function useAuthor() {
  const guru = useRoleFlags().user?.guru_profile
  const { activeYear, activeSemester } = useAcademicContext()
  const filing = {
    guru_id: guru?.id ?? '',
    tahun_pelajaran_id: activeYear?.id ?? '',
    semester_id: activeSemester?.id ?? '',
  }
  const subjects = useMapelOptions()
  const assignments = useQuery({ ...guruMapelQueries.list(filing), enabled: !!guru && !!activeSemester })
  const units = useQuery({
    ...guruMapelQueries.unitsOf({ guru_id: filing.guru_id, semester_id: filing.semester_id }),
    enabled: !!guru && !!activeSemester,
  })
  // A list that is loading or disabled counts as empty, so `assigned` fills up as the answers
  // arrive. A subject found in both lists still appears once, because `assigned` filters the
  // options instead of mapping these rows.
  const taught = [...(assignments.data ?? []), ...(units.data ?? [])]
  const nameOf = mapelNames(subjects.rawList)
  // `label` is for display, while `name` keeps the bare `nama_mapel`, which `useDrafting` sends
  // with its request.
  const options = subjects.rawList.map((one) => ({ value: one.id, label: nameOf(one), name: one.nama_mapel }))
  const assigned = options.filter(({ value }) => taught.some(({ mapel_id }) => mapel_id === value))
  return { guru, activeYear, activeSemester, filing, mapel: { ...subjects, options }, assigned }
}

/** All that the teacher has, whatever the list on screen is narrowed to. */
export const useOwnDocuments = (guru_id: string) =>
  useQuery({ ...perangkatAjarQuery({ guru_id }), enabled: !!guru_id }).data ?? []
