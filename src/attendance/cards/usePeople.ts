/*
 * Gathers the people whose cards may be printed and the choice made among them. One filter feeds
 * both a student read and a staff read, and `mode` enables just one of them, so switching it
 * changes which rows become `listed`. The ticks and the previewed person are laid over those rows,
 * and the caller gets the filter, both reads and the choice in one object.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useLiveQuery } from '@/core/live'
import { chosen } from '@/core/records'
import { siswaListQuery } from '@/students/identity/queries'
import type { Siswa } from '@/students/rules'
import { guruQueries } from '@/teachers/queries'
import { isAtWork, type Guru } from '@/teachers/rules'
import { useListFilter } from '@/ui/data/useListFilter'
import { useTickedRows } from '@/ui/data/useTickedRows'

import type { CardTargetMode } from './rules'

export type Person = Siswa | Guru

/** Whose cards can be printed, and whose are chosen. Those chosen on another page or in another class stay. */
export function usePeople(mode: CardTargetMode) {
  const list = useListFilter({ search: '', kelas_id: '', status: 'AKTIF' }, 50)
  const { page, limit, search, kelas_id, status } = list.filter
  const students = useLiveQuery({
    ...siswaListQuery({ page, limit, status, ...chosen({ search, kelas_id }) }),
    enabled: mode === 'SISWA',
  })
  // One row is enough, as nothing but `total` is read from the answer.
  const newcomers = useQuery({ ...siswaListQuery({ limit: 1, status: 'AKTIF_PPDB' }), enabled: mode === 'SISWA' })
  const staff = useLiveQuery({
    ...guruQueries.list({ page, limit, ...chosen({ search }) }),
    enabled: mode === 'GURU',
    // This drops people from a page already read, so a page can show fewer rows than `limit`,
    // while the other fields of the answer stay as they came.
    select: (found) => ({ ...found, rows: found.rows.filter(isAtWork) }),
  })
  const listed: Person[] = (mode === 'SISWA' ? students : staff).data?.rows ?? []
  const { ticked, keep, ticks } = useTickedRows(listed)
  const [previewed, preview] = useState<Person>()
  // `every` is true for an empty list, hence the check of its length.
  const isAllChosen = listed.length > 0 && listed.every(({ id }) => ticks.selectedRowKeys.includes(id))
  return {
    ...list,
    students,
    /** Some wait for the next year's first day, and may have their cards before. */
    hasNewcomers: !!newcomers.data?.total,
    staff,
    ticked,
    ticks,
    isAllChosen,
    // With the whole page ticked, the same control clears all ticks, those of other pages
    // included.
    selectAll: () => keep(isAllChosen ? [] : [...ticked, ...listed].map(({ id }) => id)),
    previewed: previewed ?? ticked[0] ?? listed[0],
    preview,
    reset() {
      list.clear()
      keep([])
      preview(undefined)
    },
  }
}
export type People = ReturnType<typeof usePeople>
