import { CalendarOff } from 'lucide-react'
import type { ReactNode } from 'react'

import type { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { Notice, Reading } from '@/ui/feedback/Feedback'

type Props = { filter: ReturnType<typeof useAcademicFilter>; children: ReactNode }

/** A roster belongs to a semester: without one there is nothing to read, and nothing to add to. */
export function PeriodNeeded({ filter, children }: Props) {
  const { isLoadingTp, isLoadingSem, isError, refetch } = filter.toolbarProps
  if (filter.values.semesterId) return children
  if (isLoadingTp || isLoadingSem || isError) {
    return <Reading query={{ isError, error: null, isFetching: false, refetch: refetch as never }} name="Semester" />
  }
  return <Notice icon={CalendarOff} title="Belum ada semester" text="Buat dan pilih semester untuk menyusun jadwal." />
}
