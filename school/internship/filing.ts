import { isGenap } from '../academic/seating.ts'
import { schoolYearOfMonth } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import type { Placement } from './kinds.ts'

/** Who changes partners goes on with the same internship, so both halves stay in the year in which it began. */
function beginningOf(records: Records, { tanggal_mulai, pindahan_dari }: Placement): string {
  const first = records.get('hubin/penempatan', pindahan_dari?.id)
  return first ? beginningOf(records, first) : tanggal_mulai
}

/** In June many are placed for July, when the next year cannot be chosen yet. Once it begins, they are that year's. */
export function takePlacements(records: Records, tahun_pelajaran_id: unknown) {
  const year = records.get('academic/tahun-pelajaran', tahun_pelajaran_id)
  const semesters = records.find('academic/semester', { tahun_pelajaran_id: year?.id })
  for (const placement of records.find('hubin/penempatan')) {
    const month = beginningOf(records, placement).slice(0, 7)
    if (placement.tahun_pelajaran_id === year?.id || schoolYearOfMonth(month) !== year?.tahun) continue
    const semester = semesters.find((one) => isGenap(one) === month.slice(5) < '07')
    records.put('hubin/penempatan', { ...placement, tahun_pelajaran_id: year.id, semester_id: semester?.id })
  }
}
