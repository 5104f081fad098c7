import { keepPreviousData, queryOptions, skipToken, useQuery } from '@tanstack/react-query'

import { useRoleFlags } from '@/core/rights'
import { raporApi } from '@/grades/api'
import { jadwalQueries } from '@/schedule/queries'
import { getPembinaGuruPicker, searchEskulSiswaPicker } from '@/student-affairs/activities/api'
import { clubQueries, jenisKegiatanQueries } from '@/student-affairs/activities/queries'
import type { PeriodIds } from '@/student-affairs/activities/rules'

import { isCoachOf, type ClubLists } from './rules'

export const studentChoicesQuery = (search: string, kelasId: string) =>
  queryOptions({
    queryKey: ['siswa', 'club-choices', search, kelasId],
    queryFn: () => searchEskulSiswaPicker(search, kelasId),
    placeholderData: keepPreviousData,
  })

export const coachChoicesQuery = () =>
  queryOptions({ queryKey: ['guru', 'coach-choices'], queryFn: getPembinaGuruPicker })

/** How many members have their report grade, in percent, in the clubs whose grades this user may read. */
async function gradedShare(tahun_pelajaran_id: string, semester_id: string) {
  const clubs = await raporApi.getEskulKegiatan()
  const sheets = await Promise.all(
    clubs.map(({ id }) => raporApi.getNilaiEskul({ jenis_kegiatan_id: id, tahun_pelajaran_id, semester_id })),
  )
  const members = sheets.flat()
  return members.length ? Math.floor((100 * members.filter(({ predikat }) => predikat).length) / members.length) : 0
}

export const gradedShareQuery = ({ tahunPelajaranId, semesterId }: PeriodIds) =>
  queryOptions({
    queryKey: ['nilai-eskul', 'share', tahunPelajaranId, semesterId],
    queryFn: tahunPelajaranId && semesterId ? () => gradedShare(tahunPelajaranId, semesterId) : skipToken,
    meta: { shows: ['anggota-eskul'] },
  })

/** All that the desk is worked out from. Until it is whole, `unread` is the read to show: a failed one first. */
export function useClubLists() {
  const types = useQuery(jenisKegiatanQueries.all())
  const members = useQuery(clubQueries.members())
  const coaches = useQuery(clubQueries.coaches())
  const schedules = useQuery(jadwalQueries.kegiatan({}))
  const lists: ClubLists | undefined = types.data &&
    members.data &&
    coaches.data &&
    schedules.data && {
      types: types.data,
      members: members.data,
      coaches: coaches.data,
      schedules: schedules.data,
    }
  return { lists, unread: [types, members, coaches, schedules].find(({ isError }) => isError) ?? members }
}

/** The student office keeps all clubs, a coach his own. */
export function useClubRights() {
  const { isAdmin, isKesiswaan, can, activeGuruId } = useRoleFlags()
  const coaches = useQuery(clubQueries.coaches()).data ?? []
  const keepsAll = isAdmin || isKesiswaan || can('kesiswaan.manage')
  const coachesClub = (club: { nama: string }) => isCoachOf(club, coaches, activeGuruId)
  return { keepsAll, coachesClub, keeps: (club: { nama: string }) => keepsAll || coachesClub(club) }
}
