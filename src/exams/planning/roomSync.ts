/*
 * Brings the saved room rows into line with the classes of today. Rows keep their order and room,
 * lose classes that are gone and take fresh class names; classes without a row are appended. With
 * nothing saved, default rows are built and the stored names laid over them.
 */
import type { RoomMapObject, RoomMapping } from '@/exams/rules'

import { buildDefaultRoomMappings, occupantOf, type PlannedKelas } from './roomRows'

/** One row for each class: the saved ones as they were, a new class in the next free room. */
export function syncRoomMappingsForDesk(
  classes: PlannedKelas[],
  saved: RoomMapping[] | null,
  stored?: RoomMapObject | null,
) {
  if (!saved?.length) {
    return buildDefaultRoomMappings(classes).map((row) => ({
      ...row,
      slot_ruang: stored?.[row.kelas_id]?.slot_ruang || row.slot_ruang,
      nama_ruang: stored?.[row.kelas_id]?.nama_ruang || row.nama_ruang,
    }))
  }
  const rows = saved.flatMap((row): RoomMapping[] => {
    const kelas = classes.find(({ id }) => id === row.kelas_id)
    if (!kelas) return []
    const now = occupantOf(kelas, row)
    return [
      {
        ...row,
        nama_kelas: now.nama_kelas,
        tingkat: now.tingkat,
        jurusan_id: now.jurusan_id || row.jurusan_id,
        kode_jurusan: now.kode_jurusan || row.kode_jurusan,
        nama_jurusan: now.nama_jurusan || row.nama_jurusan,
      },
    ]
  })
  const taken = new Set(rows.map(({ slot_ruang }) => Number(slot_ruang?.replace(/\D/g, ''))))
  for (const kelas of classes.filter(({ id }) => !rows.some(({ kelas_id }) => kelas_id === id))) {
    // Counting starts after the number of rows, so a gap lower down stays open: with R.01 and R.03
    // kept, n starts at 3, finds it taken, and gives R.04.
    let n = rows.length + 1
    while (taken.has(n)) n++
    taken.add(n)
    const number = String(n).padStart(classes.length > 99 ? 3 : 2, '0')
    rows.push({
      ...occupantOf(kelas, { nama_kelas: `Kelas ${n}`, tingkat: 10 }),
      slot_ruang: `R.${number}`,
      nama_ruang: `Ruang ${number}`,
    })
  }
  return rows
}
