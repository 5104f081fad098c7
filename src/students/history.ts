/*
 * Reads a student's history and completes the entries that lack ids. If all entries are whole they
 * are returned as they came; otherwise the lists of years, semesters and classes are fetched
 * through the cache and matched by name.
 */
import { kelasQueries } from '@/academic/classes/queries'
import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { isSameHalf } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'

import { getSiswaHistory } from './api'
import type { HistoryEntry } from './rules'

/**
 * An entry without any class counts as whole, as it has no name to look up.
 */
const isWhole = ({ tahun_pelajaran_id, semester_id, kelas_id, kelas }: HistoryEntry) =>
  !!tahun_pelajaran_id && !!semester_id && (!!kelas_id || !kelas)

/** The semesters of a student's time at the school. Year, semester and class may be told by their names alone. */
export async function readHistory(siswaId: string): Promise<HistoryEntry[]> {
  const entries = await getSiswaHistory(siswaId)
  if (entries.every(isWhole)) return entries
  const [years, semesters, classes] = await Promise.all([
    cache.fetchQuery(tahunPelajaranQueries.whole()).catch(orNone),
    cache.fetchQuery(semesterQueries.whole()).catch(orNone),
    cache.fetchQuery(kelasQueries.whole()).catch(orNone),
  ])
  return entries.map((entry) => {
    const { tahunPelajaran, semester, kelas } = entry
    const year = entry.tahun_pelajaran_id ?? years.find(({ tahun }) => tahun === tahunPelajaran?.tahun)?.id
    const isNamed = (nama: string) => isSameHalf(nama, semester?.nama_semester ?? '')
    // Names of halves repeat every year, so the year has to be resolved first and must match too.
    const term = semesters.find((one) => one.tahun_pelajaran_id === year && isNamed(one.nama_semester))
    const group = classes.find(({ nama_kelas }) => nama_kelas === kelas?.nama_kelas)
    // Ids the server gave win over those looked up. So does its tingkat, because kelas is spread
    // last.
    return {
      ...entry,
      tahun_pelajaran_id: year,
      semester_id: entry.semester_id ?? term?.id,
      kelas_id: entry.kelas_id ?? group?.id,
      kelas: kelas && { tingkat: group?.tingkat, ...kelas },
    }
  })
}
