import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { naturalCompare } from '@/core/order'
import { orNone } from '@/core/request'
import { dueOf } from '@/grades/pkl/rules'
import { hubinApi } from '@/internship/api'
import { studentNameOf, type Penempatan } from '@/internship/placements/rules'
import { siswaQueries } from '@/students/queries'
import { isOffered } from '@/students/rules'

import { placementsByClass } from './records'

/** A year's list. The active one's may also hold who went on over the summer. */
export async function placementsIn(year?: string) {
  try {
    const listed = await hubinApi.getPenempatan({ tahun_pelajaran_id: year, limit: 500 })
    return listed.map((one) => ({ ...one, tahun_pelajaran_id: one.tahun_pelajaran_id || year }))
  } catch (error) {
    logger.error('Failed to load PKL placements:', error)
    throw error
  }
}

async function yearBefore(id: string) {
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole()).catch(orNone)
  const now = years.find((year) => year.id === id)?.tahun
  const earlier = years.filter(({ tahun }) => now && tahun < now)
  return earlier.toSorted((a, b) => b.tahun.localeCompare(a.tahun))[0]?.id
}

/** Who is at the school, each with today's class. */
async function classesNow(onMissing: (name: string) => void) {
  const students = await cache.fetchQuery(siswaQueries.whole({})).catch((error: unknown) => {
    const none = orNone(error)
    onMissing('kelas siswa saat ini')
    return none
  })
  return new Map(students.filter(isOffered({ onlyActive: true })).map(({ id, kelas_id }) => [id, kelas_id]))
}

const byName = (a: Penempatan, b: Penempatan) => naturalCompare(studentNameOf(a), studentNameOf(b))

/**
 * Whose certificates and report cards are printed, by class. Many have had their internship the year before they leave, and
 * get its papers then: each student of a class gets those of this year's or else, if none are due, of last year's. `asked` is
 * a year that was chosen: of a past one, its own lists count.
 */
export async function internsByClass(
  classes: { id: string; nama_kelas: string }[],
  thisYear: string | undefined,
  asked: string | undefined,
  onMissing: (name: string) => void,
) {
  const listed = await placementsIn(asked || thisYear)
  const before = thisYear && (asked || thisYear) === thisYear ? await yearBefore(thisYear) : undefined
  const ofBefore = before ? await placementsIn(before).catch(orNone) : []
  const earlier = ofBefore.filter((one) => one.tahun_pelajaran_id !== thisYear)
  if (!earlier.length) return placementsByClass(listed, classes, dueOf)

  const own = listed.filter((one) => one.tahun_pelajaran_id === thisYear)
  // Asked for an earlier year, some servers name the class of then.
  const now = await classesNow(onMissing)
  const here = earlier.flatMap((one) => {
    const kelas_id = now.get(one.siswa_id)
    return kelas_id ? { ...one, Siswa: { ...one.Siswa, kelas_id } } : []
  })
  const isAnybodyIn = (placements: Penempatan[]) =>
    Object.values(placementsByClass(placements, classes)).some(({ length }) => length)
  if (isAnybodyIn(own)) return placementsByClass([...own, ...here].toSorted(byName), classes, dueOf)
  // The whole class of then: whoever has left since is looked for in the last one.
  const gone = earlier.filter(({ siswa_id }) => !now.get(siswa_id))
  return placementsByClass(isAnybodyIn(here) ? [...here, ...gone] : earlier, classes, dueOf)
}
