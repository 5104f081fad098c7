import { useQuery } from '@tanstack/react-query'

import { useKelasOptions } from '@/academic/classes/queries'
import { useIsRunning, useMonthOfDesk, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { monthSoFar, schoolYearOfMonth } from '@/academic/periods/rules'
import { isMonth } from '@/attendance/rules'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { useRoleFlags } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { getCurrentMonth } from '@/core/time'
import { jadwalQueries } from '@/schedule/queries'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { useMyGuruProfile } from '@/teachers/identity/queries'
import { useKeptChoice } from '@/ui/frame/useKeptChoice'

import { assignmentChips, classChoice, type RecapViewMode } from './rules'

/** The posts that fill in any class's attendance afterwards: those who lead the cadets and the Dhuha prayer. */
const coordinators = ['KETUA_PEMBINA_TARUNA', 'KOORDINATOR_DHUHA']

type Leader = { wali_kelas_di?: { id: string } | null }
type Homerooms = {
  kelas_id?: string
  guru_profile?: { WaliKelas?: { kelas_id?: string; kelas?: { id: string } }[] } | null
}
export type RecapStart = Partial<Record<'initialKelasId' | 'jurusanId' | 'tahunPelajaranId' | 'semesterId', string>>

/** What a recap is of: at first a homeroom teacher's own class, in this month of the active year. */
export function useRecapChoices({ initialKelasId = '', jurusanId, tahunPelajaranId, semesterId }: RecapStart = {}) {
  const { user, can, isAdmin, isKesiswaan, isKurikulum } = useRoleFlags()
  const { guruProfile } = useMyGuruProfile({ enabled: user?.role.name === 'GURU' })
  const years = useTahunPelajaranOptions()
  // A desk that moves to another class or period begins anew.
  const [chosen, chooseClass] = useKeptChoice(`kelas ${initialKelasId}`, '')
  const period = [tahunPelajaranId, semesterId].join(' ')
  const [chosenYear, chooseYear] = useKeptChoice(`tahun ${period}`, tahunPelajaranId)
  const [chosenMonth, setBulan] = useKeptChoice(`bulan ${period}`, '')
  const start = useMonthOfDesk(tahunPelajaranId, semesterId)
  const bulan = chosenMonth || start
  // A class that has been closed since has earlier months.
  const classes = useKelasOptions({ jurusanId, onlyActive: bulan >= getCurrentMonth() })
  // A phone has no room for a whole month at first sight.
  const [view, setView] = useKeptChoice<RecapViewMode>('tampilan', useIsPhoneFrame() ? 'SUMMARY' : 'MATRIX')

  const led = ((guruProfile as Leader | null)?.wali_kelas_di ?? user?.guru_profile?.wali_kelas_di)?.id
  const older = user as Homerooms | null
  const [post] = older?.guru_profile?.WaliKelas ?? []
  const own = led || post?.kelas_id || post?.kelas?.id || older?.kelas_id || ''
  const listed = classes.rawList.map(({ id, nama_kelas, tingkat }) => ({
    value: id,
    label: `${nama_kelas} - Tingkat ${tingkat}`,
  }))
  const { options, kelasId } = classChoice(listed, chosen || initialKelasId || own, led || initialKelasId || own)
  const tahunId = chosenYear || years.activeYear?.id || ''
  // The recap is of a month, so the year and the month go together.
  function moveToYear(id: string) {
    const year = years.rawList.find((one) => one.id === id)
    chooseYear(id)
    if (year && isMonth(bulan)) setBulan(monthSoFar(bulan, year.tahun))
  }
  function moveToMonth(month: string) {
    const year = years.rawList.find(({ tahun }) => tahun === schoolYearOfMonth(month))
    setBulan(month)
    if (year) chooseYear(year.id)
  }
  return {
    kelasId,
    tahunId,
    bulan,
    view,
    chooseClass,
    /** Others are refused. A subject's teachers may, too, for its lessons. */
    mayBackfill:
      isAdmin ||
      isKesiswaan ||
      isKurikulum ||
      can('kesiswaan.manage') ||
      can('curriculum.manage') ||
      !!user?.position_codes?.some((code) => coordinators.includes(code)) ||
      (!!kelasId && kelasId === led),
    isReady: !classes.isLoading && (!!tahunId || !years.isLoading),
    kelasNama: classes.rawList.find(({ id }) => id === kelasId)?.nama_kelas ?? 'Kelas',
    /** As papers name the class: without the star that marks one's own. */
    label: listed.find(({ value }) => value === kelasId)?.label ?? 'Kelas',
    toolbar: {
      kelas: { ...classes, options, value: kelasId, onValueChange: chooseClass },
      year: { ...years, value: tahunId, onValueChange: moveToYear },
      bulan,
      setBulan: moveToMonth,
      view,
      setView,
    },
  }
}

/**
 * The subjects and classes that the signed-in teacher has in a period. Only the timetable knows the lessons of a shared
 * subject's other teachers, and those that a colleague has handed over.
 */
export function useOwnAssignments(period: { tahun_pelajaran_id?: string; semester_id?: string }, isReady = true) {
  const guru_id = useAuthStore(({ user }) => user?.guru_profile?.id ?? user?.guru_id)
  const enabled = !!guru_id && isReady
  const query = useQuery({ ...guruMapelQueries.list({ guru_id, ...period }), enabled })
  const lessons = useQuery({ ...jadwalQueries.my(period), enabled })
  const classes = useKelasOptions({ onlyActive: useIsRunning(period.semester_id) }).rawList
  return {
    query,
    isKnown: !guru_id || (!!query.data && !lessons.isLoading),
    assignments: assignmentChips(guru_id ? [...(query.data ?? []), ...(lessons.data ?? [])] : [], classes),
  }
}
