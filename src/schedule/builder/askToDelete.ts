/*
 * Words the confirmation that precedes a deletion, naming the number of hours, the lesson, its
 * class, the day and the range of slots.
 */
import { getDayLabel } from '@/core/dates'
import type { ConfirmRequest } from '@/ui/dialog/Confirm'

import { slotRange, type ScheduleRow } from './rules'

/** The question before all hours of a lesson are deleted. */
export function askToDelete(rows: ScheduleRow[]): ConfirmRequest {
  // Needs at least one row, sorted by slot: the first supplies the names and the start, the last
  // the end.
  const { Mapel, Kelas, hari, slot_index } = rows[0]!
  const lesson = [Mapel?.nama_mapel ?? 'Pelajaran', Kelas?.nama_kelas].filter(Boolean).join(' di ')
  const hours = slotRange(slot_index, rows.at(-1)!.slot_index)
  return {
    title: `Hapus ${rows.length} JP dari jadwal?`,
    description: `${lesson}, ${getDayLabel(hari)} jam ke-${hours} akan dikosongkan.`,
    confirmText: 'Hapus',
  }
}

export const ACTIVITY_IS_NO_LESSON = 'Kegiatan pembiasaan diatur di halaman Jadwal Kegiatan.'
