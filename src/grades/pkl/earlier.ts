/*
 * Works out the class, semester and homeroom teacher that belong to a placement of another school
 * year. `inItsYear` pairs the placement with that period, while `withClassThen` writes it into a
 * copy of the placement. Both skip the lookups when the year is missing or already the current
 * one. Otherwise `periodThen` finds year, semester, class and teacher in that order, since each
 * step needs what the earlier ones found.
 */
import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { isFirstHalf } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'
import { assignmentsQuery } from '@/dashboards/homeroom/queries'
import { lastLeaderOf } from '@/dashboards/homeroom/rules'
import type { PenempatanFields } from '@/internship/placements/rules'
import { getSiswaHistory } from '@/students/api'

import { endedInFirstHalf, studentIdOf, type Placed, type PklClass } from './rules'

/** The class in which the student sat in that year. */
async function classThen(placement: PenempatanFields, tahun: string, semester = '') {
  // A class that came with the placement saves the request for the student's history.
  if (placement.SiswaAkademik?.kelas) return placement.SiswaAkademik
  const history = await getSiswaHistory(studentIdOf(placement)).catch(orNone)
  const ofYear = history.filter(({ tahunPelajaran }) => tahunPelajaran?.tahun === tahun)
  // An entry of the same semester is preferred, else the first of that year is taken; the result
  // is undefined if the year has none.
  return ofYear.find((one) => one.semester?.nama_semester === semester) ?? ofYear[0]
}

/** Also whose post has ended with the year. */
async function leaderThen(yearId: string, kelasId: string, kelasNama: string) {
  const filter = { include_inactive: true, tahun_pelajaran_id: yearId }
  const posts = await cache.fetchQuery(assignmentsQuery(filter)).catch(orNone)
  return lastLeaderOf(
    posts.filter(({ kelas_id, Kelas }) => (kelasId ? kelas_id === kelasId : Kelas?.nama_kelas === kelasNama)),
  )
}

async function periodThen(placement: PenempatanFields, yearId: string): Promise<PklClass> {
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  const tahun = years.find(({ id }) => id === yearId)?.tahun ?? ''
  // For '2024/2025' the limit is January 2025: an end on 2025-01-10 falls in the first half, one
  // on 2025-02-01 in the second. A placement without an end date counts as second half.
  const isFirst = endedInFirstHalf(placement, tahun)
  const semesters = await cache.fetchQuery(semesterQueries.whole())
  const semester = semesters.find(
    (one) => one.tahun_pelajaran_id === yearId && isFirstHalf(one.nama_semester) === isFirst,
  )
  const then = await classThen(placement, tahun, semester?.nama_semester)
  // Blanks stand in for a class that was not found. With a blank id `leaderThen` compares class
  // names instead.
  const kelasId = then?.kelas_id ?? ''
  const kelasNama = then?.kelas?.nama_kelas ?? ''
  return {
    kelasId,
    kelasNama,
    tahunPelajaranId: yearId,
    tahunPelajaranNama: tahun,
    semesterId: semester?.id ?? '',
    semesterNama: semester?.nama_semester ?? '',
    waliKelas: await leaderThen(yearId, kelasId, kelasNama),
  }
}

/**
 * Many are at their internship a year before they leave, or go on over the summer. Its papers then bear that year, class and
 * homeroom teacher.
 */
export async function inItsYear(placement: PenempatanFields, of: PklClass): Promise<Placed> {
  const { tahun_pelajaran_id: yearId } = placement
  return { placement, of: !yearId || yearId === of.tahunPelajaranId ? of : await periodThen(placement, yearId) }
}

/** A placement of another year than `now`, with the class, teacher and semester of then. */
export async function withClassThen<Placement extends PenempatanFields>(placement: Placement, now?: string) {
  const { SiswaAkademik, tahun_pelajaran_id: yearId } = placement
  // Without `now`, each placement that has a year but no class of its own is looked up.
  if (SiswaAkademik || !yearId || yearId === now) return placement
  const { kelasNama, semesterNama, tahunPelajaranNama, waliKelas } = await periodThen(placement, yearId)
  const Guru = { nama_guru: waliKelas.nama, nip: waliKelas.nip }
  // The copy now has `SiswaAkademik`, so passing it in again returns it unchanged.
  return {
    ...placement,
    SiswaAkademik: {
      kelas: { nama_kelas: kelasNama, WaliKelas: { Guru } },
      tahunPelajaran: { tahun: tahunPelajaranNama },
      semester: { nama_semester: semesterNama },
    },
  }
}
