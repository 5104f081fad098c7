import { keepPreviousData, queryOptions, skipToken, useQuery } from '@tanstack/react-query'

import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { raporApi } from '@/grades/api'
import { jadwalQueries } from '@/schedule/queries'
import { jenisKegiatanQueries } from '@/student-affairs/activity-types/queries'
import type { PeriodIds } from '@/student-affairs/programmes/rules'

import { getAnggotaKegiatanEskul, getPembinaGuruPicker, getPembinaKegiatanEskul, searchEskulSiswaPicker } from './api'
import { isCoachOf, type ClubLists } from './rules'

export const clubQueries = {
  /** Of one club, or of all, as lists are printed. A student is answered his own memberships only. */
  members: (clubId = '') =>
    queryOptions({
      queryKey: ['anggota-eskul', 'members', clubId],
      queryFn: () => getAnggotaKegiatanEskul(clubId),
      meta: { shows: ['siswa', 'jenis-kegiatan'] },
    }),
  coaches: () =>
    queryOptions({
      queryKey: ['anggota-eskul', 'coaches'],
      queryFn: () => getPembinaKegiatanEskul(),
      meta: { shows: ['guru', 'struktur', 'jenis-kegiatan'] },
    }),
}

export const studentChoicesQuery = (search: string, kelasId: string) =>
  queryOptions({
    queryKey: ['siswa', 'club-choices', search, kelasId],
    queryFn: () => searchEskulSiswaPicker(search, kelasId),
    placeholderData: keepPreviousData,
  })

export const coachChoicesQuery = () =>
  queryOptions({ queryKey: ['guru', 'coach-choices'], queryFn: getPembinaGuruPicker })

/** Who was in the clubs in a semester, as their grade sheets have it. Of those that this user may read. */
async function readGraded(tahun_pelajaran_id: string, semester_id: string) {
  const clubs = await raporApi.getEskulKegiatan()
  const sheets = await Promise.all(
    clubs.map(async ({ id: jenis_kegiatan_id, nama: eskul_nama }) => {
      const members = await raporApi.getNilaiEskul({ jenis_kegiatan_id, tahun_pelajaran_id, semester_id })
      return members
        .filter(({ joinedLater }) => !joinedLater)
        .map((member) => ({
          ...member,
          id: `${jenis_kegiatan_id}-${member.siswa_id}`,
          jenis_kegiatan_id,
          eskul_nama,
        }))
    }),
  )
  return sheets.flat()
}

export const gradedMembersQuery = ({ tahunPelajaranId, semesterId }: PeriodIds) =>
  queryOptions({
    queryKey: ['nilai-eskul', 'members', tahunPelajaranId, semesterId],
    queryFn: tahunPelajaranId && semesterId ? () => readGraded(tahunPelajaranId, semesterId) : skipToken,
    meta: { shows: ['anggota-eskul'] },
  })

/** How many members have their report grade, in percent. */
export const gradedShare = (members: { predikat: string }[]) =>
  members.length ? Math.floor((100 * members.filter(({ predikat }) => predikat).length) / members.length) : 0

/** All that the desk is worked out from. Until it is whole, `unread` is the read to show: a failed one first. */
export function useClubLists() {
  const types = useLiveQuery(jenisKegiatanQueries.all())
  const members = useLiveQuery(clubQueries.members())
  const coaches = useLiveQuery(clubQueries.coaches())
  const schedules = useLiveQuery(jadwalQueries.kegiatan({}))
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
