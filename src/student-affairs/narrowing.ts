import { kelasQueries } from '@/academic/classes/queries'
import { ofPeriod } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import type { Tests } from '@/core/narrowing'
import { orNone } from '@/core/request'

import { OPEN, schoolDay, type StudentBrief } from './rules'

type Dated = Partial<Record<`tanggal${'' | '_kasus' | '_pemanggilan' | '_rujukan'}`, string>>
type About = Dated & {
  status?: string
  kasus_bk_id?: string | null
  Siswa?: StudentBrief | null
  KasusBK?: { Siswa?: StudentBrief | null } | null
}

function dayOf(row: About) {
  const date = row.tanggal ?? row.tanggal_kasus ?? row.tanggal_pemanggilan ?? row.tanggal_rujukan
  return date && schoolDay(date)
}

const classOf = ({ Siswa, KasusBK }: About) => (Siswa ?? KasusBK?.Siswa)?.Kelas?.nama_kelas

/** Few records may all be of one class, and that another. */
async function classTest(id: string, rows: About[]) {
  const classes = rows.some(classOf) ? await cache.fetchQuery(kelasQueries.whole()).catch(orNone) : []
  const kelas = classes.find((one) => one.id === id)
  return (row: About) => !kelas || [undefined, kelas.nama_kelas].includes(classOf(row))
}

/** What records about students tell of the filters of their lists, for `readPage` and `readAll`. */
export const aboutStudents: Tests<About> = {
  startDate: (first) => (row) => (dayOf(row) ?? first) >= first,
  endDate: (last) => (row) => (dayOf(row) ?? last) <= last,
  ...ofPeriod(dayOf),
  kelas_id: classTest,
  // What names no case belongs to none.
  kasus_bk_id:
    (wanted) =>
    ({ kasus_bk_id }) =>
      kasus_bk_id === wanted,
  status:
    (wanted) =>
    ({ status }) =>
      wanted === OPEN || [undefined, wanted].includes(status),
}
