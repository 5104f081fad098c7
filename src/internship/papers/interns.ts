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
    const listed = await hubinApi.getPenempatan({ tahun_pelajaran_id: year })
    return listed.map((one) => ({ ...one, tahun_pelajaran_id: one.tahun_pelajaran_id || year }))
  } catch (error) {
    logger.error('Failed to load PKL placements:', error)
    throw error
  }
}

async function yearBefore(id?: string) {
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole()).catch(orNone)
  const now = years.find((year) => year.id === id)?.tahun ?? ''
  const earlier = years.filter(({ tahun }) => tahun < now)
  return earlier.toSorted((a, b) => b.tahun.localeCompare(a.tahun))[0]?.id
}

/** Who has graduated in a year, each with the last class: papers are handed out then. */
async function graduatesOf(tahun_pelajaran_id?: string) {
  const graduates = await cache.fetchQuery(siswaQueries.whole({ status: 'LULUS', tahun_pelajaran_id })).catch(orNone)
  return graduates.map(({ id, kelas_id, Kelas }) => [id, Kelas?.id || kelas_id] as const)
}

/** Who is at the school, each with today's class. */
async function classesNow(onMissing: (name: string) => void) {
  const students = await cache.fetchQuery(siswaQueries.whole({})).catch((error: unknown) => {
    const none = orNone(error)
    onMissing('kelas siswa saat ini')
    return none
  })
  return students.filter(isOffered({ onlyActive: true })).map(({ id, kelas_id }) => [id, kelas_id] as const)
}

const byName = (a: Penempatan, b: Penempatan) => naturalCompare(studentNameOf(a), studentNameOf(b))

/**
 * Whose certificates and report cards are printed, by class. Many have had their internship the year before they leave, and
 * get its papers then: each student of a class gets those of this year's or else, if none are due, of last year's. `asked` is
 * a year that was chosen: of a past one, its own lists count, and only a class without any has those of its graduates.
 */
export async function internsByClass(
  classes: { id: string; nama_kelas: string }[],
  thisYear: string | undefined,
  asked: string | undefined,
  onMissing: (name: string) => void,
) {
  const year = asked || thisYear
  const isOfNow = year === thisYear
  const isAnybodyIn = (placements: Penempatan[]) =>
    Object.values(placementsByClass(placements, classes)).some(({ length }) => length)
  const listed = await placementsIn(year)
  if (!isOfNow && isAnybodyIn(listed)) return placementsByClass(listed, classes, dueOf)

  const before = await yearBefore(year)
  const ofBefore = before ? await placementsIn(before).catch(orNone) : []
  const earlier = ofBefore.filter((one) => one.tahun_pelajaran_id !== year)
  if (!earlier.length) return placementsByClass(listed, classes, dueOf)

  // An earlier year's list names the class of then.
  const [graduates, students] = await Promise.all([graduatesOf(year), isOfNow ? classesNow(onMissing) : []])
  const now = new Map([...graduates, ...students])
  const here = earlier.flatMap((one) => {
    const kelas_id = now.get(one.siswa_id)
    return kelas_id ? { ...one, Siswa: { ...one.Siswa, kelas_id } } : []
  })
  const own = listed.filter((one) => one.tahun_pelajaran_id === year)
  if (!isOfNow || isAnybodyIn(own)) return placementsByClass([...own, ...here].toSorted(byName), classes, dueOf)
  // The whole class of then: whoever has left since is looked for in the last one.
  const gone = earlier.filter(({ siswa_id }) => !now.get(siswa_id))
  return placementsByClass(isAnybodyIn(here) ? [...here, ...gone] : earlier, classes, dueOf)
}
