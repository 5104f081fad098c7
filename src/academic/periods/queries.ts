import { queryOptions } from '@tanstack/react-query'
import { useEffect } from 'react'

import { useLiveQuery } from '@/core/live'
import { optionsOf, recordQueries, toOptions } from '@/core/records'
import { useAuthStore } from '@/core/session'
import { recall, remember } from '@/core/storage'
import { useToday } from '@/core/useToday'

import { semesterApi, tahunPelajaranApi } from './api'
import {
  activeSemesterOf,
  isInSemester,
  lastMonthOf,
  monthSoFar,
  schoolYearOfMonth,
  semesterLabel,
  semesterOfDay,
  tahunLabel,
  type Semester,
} from './rules'

// Everything is filed in the period at work: a page that was left open must not go on in the former one.
const yearMeta = { shows: ['semester', 'siswa'], readOnWaking: true } as const
const semesterMeta = { shows: ['tahun-pelajaran', 'siswa'], readOnWaking: true } as const

export const tahunPelajaranQueries = {
  ...recordQueries('tahun-pelajaran', tahunPelajaranApi, yearMeta),
  active: () =>
    queryOptions({
      queryKey: ['tahun-pelajaran', 'active'],
      meta: yearMeta,
      queryFn: tahunPelajaranApi.fetchActiveTahunPelajaran,
    }),
}

export const semesterQueries = {
  ...recordQueries('semester', semesterApi, semesterMeta),
  active: () =>
    queryOptions({
      queryKey: ['semester', 'active'],
      meta: semesterMeta,
      queryFn: semesterApi.getActiveSemester,
    }),
}

/**
 * The period at work, or the one last seen in this school: screens that start with it need not wait for the list, nor
 * go without one while there is no network.
 */
function useLastSeen<Period extends { id: string; is_active: boolean }>(
  key: string,
  found: Period | undefined,
): Period | undefined {
  const school = useAuthStore(({ user }) => user?.tenant_id)
  useEffect(() => {
    // Of a past year, its first semester is found.
    if (found?.is_active) remember(key, { ...found, tenant_id: school })
  }, [key, found, school])
  if (found) return found
  const last = recall(key) as (Period & { tenant_id?: string }) | null
  return last && last.tenant_id === school ? last : undefined
}

/** Live, as the semesters are: whoever is at work when another period begins would go on filing in the one before. */
export function useTahunPelajaranOptions({ enabled = true } = {}) {
  const query = useLiveQuery({
    ...tahunPelajaranQueries.whole(),
    enabled,
    select: (years) => toOptions(years, tahunLabel),
  })
  const active = query.data?.rawList.find((year) => year.is_active)
  const activeYear = useLastSeen('kelvora_cached_tp', active)
  return { ...optionsOf(query), activeYear, activeTahunPelajaran: activeYear }
}

/** One cached list serves every year. */
export function useSemesterOptions({
  tahunPelajaranId,
  enabled = true,
}: { tahunPelajaranId?: string; enabled?: boolean } = {}) {
  const query = useLiveQuery({
    ...semesterQueries.whole(),
    enabled,
    select: (allRawList) => {
      const ofYear = allRawList.filter((row) => !tahunPelajaranId || row.tahun_pelajaran_id === tahunPelajaranId)
      return { ...toOptions(ofYear, semesterLabel), allRawList, active: activeSemesterOf(ofYear, allRawList) }
    },
  })
  const activeSemester = useLastSeen('kelvora_cached_sem', query.data?.active)
  return { ...optionsOf(query), allRawList: query.data?.allRawList ?? none, activeSemester }
}

const none: Semester[] = []

/**
 * Whether a list can be asked for that is narrowed to this year. While the years are being read, none may yet become the one
 * at work: the list would be read twice, and vanish under the hand of whoever presses one of its buttons.
 */
export function useIsYearKnown(id?: string) {
  const { isLoading } = useTahunPelajaranOptions()
  return !!id || !isLoading
}

/** The same for a semester, which is chosen within its year. */
export function useIsSemesterKnown(id?: string) {
  const { isLoading } = useSemesterOptions()
  const isYearKnown = useIsYearKnown()
  return !!id || (isYearKnown && !isLoading)
}

/** Whether a semester is the one at work. Another one may have had classes that have been closed since. */
export const useIsRunning = (semesterId?: string) =>
  useSemesterOptions().allRawList.find(({ id }) => id === semesterId)?.is_active ?? true

/**
 * Where a desk that stands in this year begins: the present month, or the same month of a past year. One that stands in
 * a semester that is over begins at its last month.
 */
export function useMonthOfDesk(tahunPelajaranId?: string, semesterId?: string) {
  const years = useLiveQuery(tahunPelajaranQueries.whole()).data
  const past = years?.find((year) => year.id === tahunPelajaranId && !year.is_active)
  const month = useToday().slice(0, 7)
  const ofSemester = useMonthOfSemester(semesterId)
  return past && ofSemester === month ? monthSoFar(month, past.tahun) : ofSemester
}

/** The same for one that stands in a semester: the last month of one that is over. */
export function useMonthOfSemester(semesterId?: string) {
  const month = useToday().slice(0, 7)
  const past = useSemesterOptions().allRawList.find(({ id, is_active }) => id === semesterId && !is_active)
  return [month, (past && lastMonthOf(past)) || month].sort()[0]!
}

/** The school year to which a month belongs, where the school has it. */
export const useYearOfMonth = (month: string) =>
  useLiveQuery(tahunPelajaranQueries.whole()).data?.find(({ tahun }) => tahun === schoolYearOfMonth(month))

/** The semester to which a month belongs. */
export const useSemesterOfMonth = (month: string) => semesterOfDay(useSemesterOptions().allRawList, month)

/** Whether a day lies in a semester. */
export function useIsInSemester(semesterId?: string) {
  const semesters = useSemesterOptions().allRawList
  return (day?: string) => !semesterId || isInSemester(day, semesterId, semesters)
}
