import { isGenap } from '../academic/seating.ts'
import { schoolYearOfMonth } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'

/** In June many are placed for July, when the next year cannot be chosen yet. Once it begins, they are that year's. */
export function takePlacements(records: Records, tahun_pelajaran_id: unknown) {
  const year = records.get('academic/tahun-pelajaran', tahun_pelajaran_id)
  const semesters = records.find('academic/semester', { tahun_pelajaran_id: year?.id })
  for (const placement of records.find('hubin/penempatan')) {
    const month = placement.tanggal_mulai.slice(0, 7)
    if (placement.tahun_pelajaran_id === year?.id || schoolYearOfMonth(month) !== year?.tahun) continue
    const semester = semesters.find((one) => isGenap(one) === month.slice(5) < '07')
    records.put('hubin/penempatan', { ...placement, tahun_pelajaran_id: year.id, semester_id: semester?.id })
  }
}
