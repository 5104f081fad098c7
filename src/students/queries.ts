/*
 * Defines how students, their history and their timeline are cached, and builds on that the
 * options of a student picker and the signed-in student's own course. History and timeline lie
 * under the key of the student's detail, so invalidating that prefix reaches both.
 */
import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'

import { chosen, optionsOf, recordQueries, toOptions } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { ownStudent } from '@/students/identity/state'

import { getSiswaTimeline, siswaApi } from './api'
import { readHistory } from './history'
import { classIdOf, isOffered, siswaLabel, type SiswaChoice } from './rules'

// Pages of students are read by `siswaListQuery` of students/identity.
const { whole, detail } = recordQueries('siswa', siswaApi, { shows: ['semester', 'jurusan', 'kelas', 'users'] })
export const siswaQueries = {
  whole,
  detail,
  // Without an id the skip token keeps the query from fetching at all.
  history: (id?: string) =>
    queryOptions({
      queryKey: ['siswa', 'detail', id, 'history'],
      queryFn: id ? () => readHistory(id) : skipToken,
      meta: { shows: ['tahun-pelajaran', 'semester', 'kelas'] },
      staleTime: 300_000,
    }),
  timeline: (id?: string) =>
    queryOptions({
      queryKey: ['siswa', 'detail', id, 'timeline'],
      queryFn: id ? () => getSiswaTimeline(id) : skipToken,
      meta: { shows: ['bpbk', 'violation'] },
      staleTime: 300_000,
    }),
}

/** Whoever names `kelasId` waits for a class: without one there is nobody to choose from. */
export function useSiswaOptions({ enabled = true, ...choice }: SiswaChoice & { enabled?: boolean } = {}) {
  // `choice` keeps a `kelasId` that was passed as undefined. So `{ kelasId: undefined }` reads
  // nothing, while `{}` reads students of all classes.
  const { kelasId, jurusanId, jurusanNama, onlyActive = true } = choice
  const query = useQuery({
    ...whole(chosen({ kelas_id: kelasId, jurusan_id: jurusanId, jurusan: jurusanNama })),
    enabled: enabled && (!('kelasId' in choice) || !!kelasId),
    // The default of `onlyActive` is not in `choice` and has to be added again here.
    select: (rows) => toOptions(rows.filter(isOffered({ ...choice, onlyActive })), siswaLabel),
  })
  return optionsOf(query)
}

/** The semesters in which the signed-in student was at the school, each with its class. */
export function useOwnCourse({ enabled = true } = {}) {
  const { user, isSiswa } = useRoleFlags()
  const { id, profile } = ownStudent(user)
  const ownClass = profile && classIdOf(profile)
  const read = useQuery(siswaQueries.history(isSiswa && enabled ? id : undefined))
  // Missing ids become empty strings, and for anyone but a student the list is empty.
  const course = (read.data ?? []).map(({ tahun_pelajaran_id = '', semester_id = '', ...entry }) => ({
    tahunPelajaranId: tahun_pelajaran_id,
    semesterId: semester_id,
    kelasId: entry.kelas_id ?? '',
    place: `${entry.tahunPelajaran?.tahun} ${entry.semester?.nama_semester}`,
  }))
  // `last` sorts by the text of `place`, which puts `2024/2025 Ganjil` before `2024/2025 Genap`
  // and both before the next year.
  return {
    read,
    /** Of somebody who has no class any more. */
    last: ownClass ? undefined : course.toSorted((a, b) => a.place.localeCompare(b.place)).at(-1),
    // In the running semester the profile's present class outranks the history. A semester that is
    // not in the history gives an empty string.
    classIn: (semesterId: string, isRunning: boolean) =>
      (isRunning && ownClass) || (course.find((one) => one.semesterId === semesterId)?.kelasId ?? ''),
  }
}
