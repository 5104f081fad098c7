import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { isFirstHalf, isSameHalf } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'
import { getWaliKelasStrukturList } from '@/dashboards/homeroom/api'
import { lastLeaderOf } from '@/dashboards/homeroom/rules'
import type { RaporSigner } from '@/grades/rules'
import type { PenempatanFields } from '@/internship/placements/rules'
import { hubinQueries } from '@/internship/queries'
import { getSiswaHistory } from '@/students/api'

import { isReportedLater, periodOf, studentIdOf, type Placed, type PklClass } from './rules'

type Then = ReturnType<typeof periodOf>

/** Who led a class in the year of an earlier internship: asked once for all students of a run. */
export function homeroomsThen() {
  const known = new Map<string, Promise<RaporSigner>>()
  async function read({ kelasId, kelasNama, tahunPelajaranId: tahun_pelajaran_id }: Then) {
    const filter = { kelas_id: kelasId, tahun_pelajaran_id, include_inactive: true }
    const posts = await getWaliKelasStrukturList(1, kelasId ? 10 : 1000, '', filter).then(({ rows }) => rows, orNone)
    // Some servers tell a class of then by its name only.
    const ofClass = posts.filter(({ kelas_id, Kelas }) =>
      kelasId ? kelas_id === kelasId : !!kelasNama && Kelas?.nama_kelas === kelasNama,
    )
    return lastLeaderOf(ofClass)
  }
  return (then: Then) => {
    const key = `${then.kelasId || then.kelasNama} ${then.tahunPelajaranId}`
    const leader = known.get(key) ?? read(then)
    known.set(key, leader)
    return leader
  }
}

/**
 * What is written for a partner's interns reaches their placements on some servers only. Without it a report card says that
 * nobody has written it.
 */
async function withObjective<Placement extends PenempatanFields>(placement: Placement, year: string) {
  const { Siswa, Mitra } = placement
  const tahun_pelajaran_id = placement.tahun_pelajaran_id || year
  const jurusan_id = Siswa?.jurusan_id || Siswa?.Kelas?.jurusan_id || Siswa?.Jurusan?.id
  if (placement.deskripsi_tp || Mitra?.deskripsi_tp || !jurusan_id || !tahun_pelajaran_id) return placement
  const written = await cache.fetchQuery(hubinQueries.descriptions({ jurusan_id, tahun_pelajaran_id })).catch(orNone)
  const own = written.find(({ mitra_id }) => mitra_id === (placement.mitra_id || Mitra?.id))
  return own ? { ...placement, deskripsi_tp: own.deskripsi_tp } : placement
}

/**
 * Many are at their internship a year before they leave, or go on over the summer. Its papers then bear that year, class and
 * homeroom teacher.
 */
export async function inItsYear(listed: PenempatanFields, of: PklClass, leaderIn = homeroomsThen()): Promise<Placed> {
  const placement = await withObjective(listed, of.tahunPelajaranId)
  const found = periodOf(placement)
  if (!found.tahunPelajaranId || found.tahunPelajaranId === of.tahunPelajaranId) return { placement, of }
  const period = await wholePeriod(found, placement)
  const then = { ...period, ...(await classThen(placement, period)) }
  return { placement, of: { ...then, waliKelas: await leaderIn(then) } }
}

/**
 * Some servers tell a placement's period by its ids alone, and one that came from a spreadsheet has a year only: its
 * semester is the one in which it ended.
 */
async function wholePeriod(then: Then, placement: PenempatanFields): Promise<Then> {
  if (then.tahunPelajaranNama && then.semesterNama && then.semesterId && !isReportedLater(then, placement)) return then
  const [years, semesters] = await Promise.all([
    cache.fetchQuery(tahunPelajaranQueries.whole()),
    cache.fetchQuery(semesterQueries.whole()),
  ])
  const tahun = then.tahunPelajaranNama || years.find(({ id }) => id === then.tahunPelajaranId)?.tahun || ''
  const endedInFirst = (placement.tanggal_selesai || placement.tanggal_mulai || '').slice(0, 4) <= tahun.slice(0, 4)
  const ofYear = semesters.filter(({ tahun_pelajaran_id }) => tahun_pelajaran_id === then.tahunPelajaranId)
  const filed = semesters.find(({ id }) => id === then.semesterId)
  const semesterNama = then.semesterNama || filed?.nama_semester || ''
  const isOwn = !!semesterNama && !isReportedLater({ tahunPelajaranNama: tahun, semesterNama }, placement)
  const semester =
    (isOwn && filed) ||
    ofYear.find(({ nama_semester: name }) =>
      isOwn ? isSameHalf(name, semesterNama) : isFirstHalf(name) === endedInFirst,
    )
  return {
    ...then,
    tahunPelajaranNama: tahun,
    semesterId: (isOwn && then.semesterId) || semester?.id || '',
    semesterNama: (isOwn && semesterNama) || semester?.nama_semester || '',
  }
}

/** Placements for papers that are printed in the year `now`: those of another year name its period, class and teacher. */
export function withClassesThen<Placement extends PenempatanFields>(placements: Placement[], now = '') {
  const leaderIn = homeroomsThen()
  const today = { tahunPelajaranId: now } as PklClass
  return Promise.all(
    placements.map(async (listed) => {
      const { of, placement: found } = await inItsYear(listed, today, leaderIn)
      const placement = { ...listed, deskripsi_tp: found.deskripsi_tp }
      if (of === today) return placement
      const { nama: nama_guru, nip } = of.waliKelas ?? {}
      const led = nama_guru && { WaliKelas: { Guru: { nama_guru, nip } } }
      return {
        ...placement,
        SiswaAkademik: {
          kelas_id: of.kelasId,
          kelas: { nama_kelas: of.kelasNama, ...placement.SiswaAkademik?.kelas, ...led },
          tahunPelajaran: { id: of.tahunPelajaranId, tahun: of.tahunPelajaranNama },
          semester: { id: of.semesterId, nama_semester: of.semesterNama },
        },
      }
    }),
  )
}

/** Not every server tells the class of then with a placement: today's had another homeroom teacher and other pupils. */
async function classThen({ SiswaAkademik, ...placement }: PenempatanFields, then: Then) {
  if (SiswaAkademik?.kelas) return {}
  const history = await getSiswaHistory(studentIdOf(placement)).catch(orNone)
  const ofYear = history.filter(
    ({ tahun_pelajaran_id, tahunPelajaran }) =>
      tahun_pelajaran_id === then.tahunPelajaranId || tahunPelajaran?.tahun === then.tahunPelajaranNama,
  )
  const entry = ofYear.find(({ semester }) => semester?.nama_semester === then.semesterNama) ?? ofYear[0]
  return { kelasId: entry?.kelas_id ?? '', kelasNama: entry?.kelas?.nama_kelas ?? '' }
}
