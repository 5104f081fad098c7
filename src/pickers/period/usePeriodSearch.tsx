import { AcademicFilterBar } from './AcademicFilterBar'
import { useAcademicFilter } from './useAcademicFilter'

/** The period and the search above a list of banks or sessions. */
export function usePeriodSearch(placeholder: string) {
  const { values, toolbarProps } = useAcademicFilter({ enableTp: true, enableSemester: true, enableSearch: true })
  const words = values.searchQuery.toLowerCase().split(/\s+/)
  return {
    period: { tahun_pelajaran_id: values.tahunPelajaranId, semester_id: values.semesterId },
    isReady: !!values.tahunPelajaranId,
    bar: <AcademicFilterBar {...toolbarProps} searchPlaceholder={placeholder} />,
    finds: (...texts: (string | null | undefined)[]) =>
      words.every((word) => texts.join(' ').toLowerCase().includes(word)),
  }
}
