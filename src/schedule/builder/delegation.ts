/*
 * Joins the single hours of a timetable into lessons that can be handed over whole. Rows are
 * grouped by day and class, sorted by slot, joined while `continues` holds, and the resulting
 * blocks are put in order of day, class and time. A block takes its other fields from its first
 * row.
 */
import { groupBy } from '@/core/groups'
import type { JadwalKbm } from '@/schedule/rules'

import { agreeIn, joinRuns } from './runs'
import { weekOrder } from './slots'

/** One lesson of a class, handed to a substitute as a whole. */
export type DelegasiBlock = JadwalKbm & {
  schedule_ids: string[]
  slot_start: number
  slot_end: number
  jp_count: number
}

const byText = new Intl.Collator('id').compare

/**
 * Slots 3 and 4 join by number; slots 3 and 5 only if one ends exactly when the other starts. A
 * change of substitute also splits a lesson.
 */
const continues = (last: JadwalKbm, next: JadwalKbm) =>
  agreeIn(last, next, 'guru_id', 'guru_pelaksana_id', 'unit_pengajaran_id', 'mapel_id') &&
  (next.slot_index === last.slot_index + 1 || (!!last.jam_selesai && last.jam_selesai === next.jam_mulai))

/**
 * A block without a starting bell is sorted as "24:00" and so comes last within its day and class.
 */
export const mergeDelegasiBlocks = (rows: JadwalKbm[]): DelegasiBlock[] =>
  [...groupBy(rows, (row) => `${row.hari} ${row.kelas_id}`).values()]
    .flatMap((day) =>
      joinRuns(
        day.sort((a, b) => a.slot_index - b.slot_index || byText(a.jam_mulai, b.jam_mulai)),
        continues,
      ),
    )
    .map((run) => ({
      ...run[0],
      schedule_ids: run.map(({ id }) => id),
      slot_start: run[0].slot_index,
      slot_end: run.at(-1)!.slot_index,
      jp_count: run.length,
      // On short days the last hours may have no bell.
      jam_selesai: run.findLast(({ jam_selesai }) => jam_selesai)?.jam_selesai ?? '',
    }))
    .sort(
      (a, b) =>
        weekOrder(a.hari) - weekOrder(b.hari) ||
        byText(a.Kelas?.nama_kelas ?? '', b.Kelas?.nama_kelas ?? '') ||
        byText(a.jam_mulai || '24:00', b.jam_mulai || '24:00'),
    )
