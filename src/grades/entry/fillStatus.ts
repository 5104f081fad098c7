/*
 * Turns a list of grade-filling tasks into wording, a search filter, a completion count and a chat
 * message. Each task's status is taken as given, not worked out from its student counts. The
 * message gets its totals from the same exported count, so the two cannot disagree.
 */
import { percentOf } from '@/core/percent'
import { mentions } from '@/core/search'
import type { FillStatus, GradeFillTask } from '@/grades/rules'

/** How each state of a task is worded: on a card, in a table, and in a chat message. */
export const FILL_STATUS = {
  completed: { short: 'Tuntas', long: 'Nilai Tuntas', chat: '✅ [TUNTAS]', tone: 'success' },
  partial: { short: 'Sebagian', long: 'Sebagian Terisi', chat: '⏳ [PROSES]', tone: 'warning' },
  empty: { short: 'Belum', long: 'Belum Diisi', chat: '❌ [BELUM]', tone: 'danger' },
} as const satisfies Record<FillStatus, object>

/**
 * The space keeps ids apart that would otherwise run together: 1 and 23 against 12 and 3.
 */
export const taskKey = ({ kelas_id, mapel_id }: Pick<GradeFillTask, 'kelas_id' | 'mapel_id'>) =>
  `${kelas_id} ${mapel_id}`

export const matchesTask = (search: string) => (task: GradeFillTask) =>
  mentions(search, `${task.nama_kelas} ${task.nama_mapel}`)

export function completionOf(tasks: GradeFillTask[]) {
  // A partly filled subject counts as not complete: 4 completed and 3 partial of 10 give 4.
  const complete = tasks.filter(({ status }) => status === 'completed').length
  return { complete, percentage: percentOf(complete, tasks.length) }
}

type Names = { kelasNama: string; tahunPelajaranNama?: string; semesterNama?: string }

/** A class's subjects for its teachers' chat group. */
export function fillStatusMessage(subjects: GradeFillTask[], names: Names, site: string) {
  const { complete, percentage } = completionOf(subjects)
  // Subjects are numbered from 1 in the caller's order, two lines each.
  return [
    '📊 *STATUS PENGISIAN NILAI RAPOR*',
    `Kelas: *${names.kelasNama}*`,
    `T.A: ${names.tahunPelajaranNama || 'TP Aktif'} (${names.semesterNama || 'Semester Aktif'})`,
    `Ketuntasan: *${percentage}%* (${complete}/${subjects.length} Mapel Tuntas)`,
    '',
    '*Daftar Status Pengisian Mapel:*',
    ...subjects.flatMap((task, place) => [
      `${place + 1}. ${FILL_STATUS[task.status].chat} *${task.nama_mapel}*`,
      `   Guru: ${task.nama_guru || 'Belum diplot'} (${task.siswa_terisi}/${task.total_siswa} siswa)`,
    ]),
    '',
    `_Diperbarui otomatis via ${site}_`,
  ].join('\n')
}
