import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { getTenantToday } from '@/core/time'
import type { CbtEvent } from '@/exams/rules'

/** An event's school year and semester in words; without an event the active ones, else the calendar's. */
export function useEventPeriodText(event?: CbtEvent) {
  const { rawList, activeYear } = useTahunPelajaranOptions()
  const { activeSemester } = useSemesterOptions()
  const [year = 0, month = 0] = getTenantToday().split('-').map(Number)
  const known = rawList.find(({ id }) => id === event?.tahun_pelajaran_id) ?? activeYear
  return {
    year: known?.tahun || (month >= 7 ? `${year}/${year + 1}` : `${year - 1}/${year}`),
    semester: event?.semester || activeSemester?.nama_semester || (month >= 7 ? 'GANJIL' : 'GENAP'),
  }
}
