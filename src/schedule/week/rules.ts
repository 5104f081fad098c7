/*
 * Turns one day's timetable rows into table cells and supplies the names shown in them. Cells
 * start at slot 1, so an hour at slot 0 gets none.
 */
import type { JadwalKbm } from '@/schedule/rules'

export type WeekLesson = JadwalKbm & { jam_selesai_merged: string }
/** `slot` is the first of the `colSpan` hours that it covers. */
export type WeekCell = { slot: number; colSpan: number; item?: WeekLesson }

/**
 * The highest slot, held between 7 and 12: 9 stays 9, 14 becomes 12, and no rows give 7.
 */
export const columnCount = (rows: JadwalKbm[]) => Math.min(12, Math.max(7, ...rows.map((row) => row.slot_index)))

/**
 * What makes two hours the same lesson. The teacher is not part of it, and the case of
 * `jenis_kegiatan` does not count.
 */
const lessonKey = ({ kelas_id, mapel_id, unit_pengajaran_id, jenis_kegiatan }: JadwalKbm) =>
  [kelas_id, mapel_id, unit_pengajaran_id, jenis_kegiatan.toUpperCase()].join('|')

/** One day from left to right. Neighbouring hours of the same lesson are one cell. */
export function mergeConsecutiveSlots(rows: JadwalKbm[], day: string, columns: number): WeekCell[] {
  // A later row replaces an earlier one at the same slot, so callers pass a single lane.
  const bySlot = new Map(rows.filter(({ hari }) => hari === day).map((row) => [row.slot_index, row]))
  const cells: WeekCell[] = []
  for (let slot = 1; slot <= columns; slot++) {
    const row = bySlot.get(slot)
    const last = cells.at(-1)
    // An empty slot pushes a cell without an `item`, which ends the run: hours 3 and 5 stay two
    // cells.
    if (row && last?.item && lessonKey(last.item) === lessonKey(row)) {
      last.colSpan++
      last.item.jam_selesai_merged = row.jam_selesai || last.item.jam_selesai_merged
    } else {
      // The row is copied because merging writes to `jam_selesai_merged`; the caller's rows stay
      // as they were.
      cells.push({ slot, colSpan: 1, item: row && { ...row, jam_selesai_merged: row.jam_selesai } })
    }
  }
  return cells
}

export const classNameOf = (row: JadwalKbm) => row.Kelas?.nama_kelas || 'Kelas'
export const subjectOf = (row: JadwalKbm) => row.Mapel?.nama_mapel || row.jenis_kegiatan || 'Mata Pelajaran'
