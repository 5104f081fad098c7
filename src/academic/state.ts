import { useQuery } from '@tanstack/react-query'

import { ALL_DAY_CODES, SCHOOL_DAY_CODES } from '@/core/dates'
import { useAuthStore } from '@/core/session'
import { myTenantQuery } from '@/core/tenant'

import { gradesOf, hasMajors, isVocational, levelOf, subjectGroups } from './rules'

/** What the level of the user's school decides. Until the school is known, and for want of an answer, it is an SMK. */
export function useJenjang() {
  const user = useAuthStore((session) => session.user)
  const { data, isLoading } = useQuery({ ...myTenantQuery(), enabled: !!user?.tenant_id })
  const sekolah = data ?? user?.tenant
  const jenjang = sekolah?.jenjang || user?.tenant?.jenjang || user?.jenjang || 'SMK'
  const school = { ...sekolah, jenjang }
  const tingkatList = gradesOf(school)
  return {
    jenjang,
    durasiSmk: sekolah?.durasi_smk || '3_TAHUN',
    kurikulum: sekolah?.kurikulum || 'MERDEKA',
    config: levelOf(school),
    tingkatList,
    /** For a picker: `Kelas 10`. */
    tingkatOptions: tingkatList.map((tingkat) => ({ value: tingkat, label: `Kelas ${tingkat}` })),
    kelompokOptions: subjectGroups(jenjang),
    isJenjangSmk: isVocational(jenjang),
    hasMajors: hasMajors(jenjang),
    isLoading: isLoading && !sekolah,
    sekolah,
  }
}

/** The days of a week's table: Monday to Saturday, and Sunday in a school that teaches then, as some do that rest on Fridays. */
export function useWeekDays() {
  const days = useJenjang().sekolah?.hari_sekolah
  return Array.isArray(days) && days.includes('MINGGU') ? ALL_DAY_CODES : SCHOOL_DAY_CODES
}
