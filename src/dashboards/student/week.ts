/*
 * Turns one day's timetable rows into cells for a grid, joining neighbouring hours of the same
 * lesson. A single pass over the slots either lengthens the last cell or starts a new one, so the
 * spans add up to the number of slots.
 */
import type { JadwalKbm } from '@/schedule/rules'

export const LESSON_SLOT_NUMBERS = Array.from({ length: 12 }, (_, n) => n + 1)

type Lesson = Partial<
  Pick<
    JadwalKbm,
    'mapel_id' | 'unit_pengajaran_id' | 'guru_id' | 'guru_pelaksana_id' | 'jenis_kegiatan' | 'jam_selesai'
  >
>

export type ScheduleCell<Row> = { slot: number; span: number; content?: Row & { jam_selesai_merged?: string } }

/**
 * A missing and a null field both join as empty text and so count as equal, and the case of the
 * activity is ignored.
 */
const identityOf = (row: Lesson) =>
  [row.mapel_id, row.unit_pengajaran_id, row.guru_id, row.guru_pelaksana_id, row.jenis_kegiatan?.toUpperCase()].join(
    '|',
  )

/** One day's cells: hours in a row with the same lesson and teacher are one. `rows` are keyed as `SENIN_3`. */
export function mergeScheduleRowCells<Row extends Lesson>(
  day: string,
  rows: Map<string, Row>,
  slots = LESSON_SLOT_NUMBERS,
) {
  // A new cell holds a copy of its row, so setting the merged end later does not alter the
  // caller's map.
  const cells: ScheduleCell<Row>[] = []
  for (const slot of slots) {
    const row = rows.get(`${day}_${slot}`)
    const last = cells.at(-1)
    // An empty hour adds a cell without content, so the same lesson before and after a gap stays
    // in two cells. The slots must be in ascending order for neighbours to meet.
    if (row && last?.content && identityOf(last.content) === identityOf(row)) {
      last.span += 1
      // The cell ends with its latest hour; if that one has no end, the earlier end is kept.
      last.content.jam_selesai_merged = row.jam_selesai || last.content.jam_selesai_merged
    } else cells.push({ slot, span: 1, content: row && { ...row, jam_selesai_merged: row.jam_selesai } })
  }
  return cells
}
