import { kelasQueries } from '@/academic/classes/queries'
import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { isFirstHalf, schoolYearOfMonth } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import type { Tests } from '@/core/narrowing'
import { getTenantToday } from '@/core/time'

import { OPEN, type StudentBrief } from './rules'

type Dated = Partial<Record<`tanggal${'' | '_kasus' | '_pemanggilan' | '_rujukan'}`, string>>
type About = Dated & { status?: string; Siswa?: StudentBrief | null; KasusBK?: { Siswa?: StudentBrief | null } | null }

/** Some are stored as moments, which in UTC may lie on the day before. */
function dayOf(row: About) {
  const date = row.tanggal ?? row.tanggal_kasus ?? row.tanggal_pemanggilan ?? row.tanggal_rujukan
  return date?.includes('T') ? getTenantToday(new Date(date)) : date
}

const classOf = ({ Siswa, KasusBK }: About) => (Siswa ?? KasusBK?.Siswa)?.Kelas?.nama_kelas

/**
 * Whether a record is of a school year or semester, by their names: not every school has entered their dates. The one at
 * work goes on until the next is activated.
 */
async function periodTest({ id, tahun_pelajaran_id }: { id?: string; tahun_pelajaran_id?: string }) {
  const semester = id ? (await cache.fetchQuery(semesterQueries.whole())).find((one) => one.id === id) : undefined
  const yearId = semester ? semester.tahun_pelajaran_id : tahun_pelajaran_id
  const year = (await cache.fetchQuery(tahunPelajaranQueries.whole())).find((one) => one.id === yearId)
  const place = (tahun: string, isFirst: boolean) => (semester ? `${tahun} ${isFirst ? 1 : 2}` : tahun)
  const asked = year && place(year.tahun, isFirstHalf(semester?.nama_semester ?? ''))
  return (row: About) => {
    const day = dayOf(row)
    if (!day || !asked) return true
    const then = place(schoolYearOfMonth(day), day.slice(5, 7) >= '07')
    return then === asked || (then > asked && (semester ?? year).is_active)
  }
}

async function classTest(id: string, rows: About[]) {
  const isMixed = new Set(rows.map(classOf)).size > 1
  const kelas = isMixed && (await cache.fetchQuery(kelasQueries.whole())).find((one) => one.id === id)
  return (row: About) => !kelas || [undefined, kelas.nama_kelas].includes(classOf(row))
}

/** What records about students tell of the filters of their lists, for `readPage` and `readAll`. */
export const aboutStudents: Tests<About> = {
  startDate: (first) => (row) => (dayOf(row) ?? first) >= first,
  endDate: (last) => (row) => (dayOf(row) ?? last) <= last,
  semester_id: (id) => periodTest({ id }),
  tahun_pelajaran_id: (id) => periodTest({ tahun_pelajaran_id: id }),
  kelas_id: classTest,
  status:
    (wanted) =>
    ({ status }) =>
      wanted === OPEN || [undefined, wanted].includes(status),
}
