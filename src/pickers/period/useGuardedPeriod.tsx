import { CalendarX } from 'lucide-react'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { useGradeSheet } from './deskPeriod'
import { NoPeriod } from './NoPeriod'
import { useAcademicFilter } from './useAcademicFilter'

type Given = { tahunPelajaranId?: string; semesterId?: string }

/**
 * The period of a screen on which grades are typed. Another period, and whatever else goes through `leave`, asks first
 * while something is not saved. A desk or a screen around it may give the period instead.
 */
export function useGuardedPeriod({ tahunPelajaranId, semesterId }: Given = {}) {
  const { values, toolbarProps } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
    initialTpId: tahunPelajaranId,
  })
  const { period, leave, setUnsaved } = useGradeSheet({
    tahunPelajaranId: (semesterId && tahunPelajaranId) || values.tahunPelajaranId,
    semesterId: semesterId || values.semesterId,
  })
  const ids = { tahun_pelajaran_id: period.tahunPelajaranId, semester_id: period.semesterId }
  const year = useTahunPelajaranOptions().rawList.find(({ id }) => id === ids.tahun_pelajaran_id)
  const semester = useSemesterOptions().allRawList.find(({ id }) => id === ids.semester_id)
  return {
    /** Empty until they are known. */
    ids,
    chosen: year && semester ? ids : undefined,
    names: { tahun_pelajaran: year?.tahun ?? '', semester: semester?.nama_semester ?? '' },
    isThisYear: !!year?.is_active,
    /** Earlier semesters had classes that have been closed since. */
    isRunning: semester?.is_active ?? true,
    toolbarProps: {
      ...toolbarProps,
      values: { ...toolbarProps.values, ...period },
      setPeriod: (...next: [string, string]) => leave(() => toolbarProps.setPeriod(...next)),
    },
    leave,
    setUnsaved,
  }
}

/** Stands in place of what needs a period, while there is none. */
export function PeriodReading({ period }: { period: ReturnType<typeof useGuardedPeriod> }) {
  const { isLoadingTp, isLoadingSem, isError, refetch } = period.toolbarProps
  if (isLoadingTp || isLoadingSem) return <Spinner />
  if (!isError) return <NoPeriod title="Pilih Tahun Pelajaran dan Semester terlebih dahulu" />
  return (
    <Notice icon={CalendarX} tone="danger" title="Periode akademik gagal dimuat">
      <AppButton variant="outline" onClick={() => void refetch()}>
        Coba lagi
      </AppButton>
    </Notice>
  )
}
