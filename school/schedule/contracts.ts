/*
 * Serves the teaching contracts, one for each class and subject, and counts the classes and
 * teachers involved. The trial's contracts are derived from its lessons: these are tallied by
 * class and subject, and each total is cut into cards by the exported helper.
 */
import type { Family } from '../engine/action.ts'
import { resource } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'

const path = 'academic/jadwal-kontrak-kbm'
const readers = ['academic.teaching.view', 'academic.teaching.manage', 'academic.schedules.manage']
/**
 * A lesson of n hours finds its rule at n - 1; anything longer than four hours becomes BLOK_PENUH.
 */
const blockRules = ['TUNGGAL', 'DOBEL', 'TIGA', 'EMPAT']

/** How a week's hours are cut into lessons of this length. */
export const cutInto = (total_jp: number, durasi_jp: number) => ({
  total_jp,
  durasi_jp,
  jumlah_kartu: Math.ceil(total_jp / durasi_jp),
  aturan_blok: blockRules[durasi_jp - 1] ?? 'BLOK_PENUH',
})

export const contracts: Family = {
  actions: resource(path, {
    search: ['mapel_id'],
    all: true,
    filters: { semester_id: 'id', tahun_pelajaran_id: 'id', kelas_id: 'id', guru_id: 'id', mapel_id: 'id' },
    one: { Kelas: 'academic/kelas', Guru: 'academic/guru', Mapel: 'academic/mapel' },
    actions: [
      {
        method: 'get',
        path: `${path}/summary`,
        who: readers,
        // A filter left out of the query spreads to nothing, so without either the whole table is
        // counted.
        run: ({ records, query: { semester_id, tahun_pelajaran_id } }) => {
          const rows = records.find(path, {
            ...(semester_id && { semester_id }),
            ...(tahun_pelajaran_id && { tahun_pelajaran_id }),
          })
          // The empty list drops contracts without a class or teacher, and the set counts each id
          // once.
          const count = (field: 'kelas_id' | 'guru_id') => new Set(rows.flatMap((row) => row[field] ?? [])).size
          return {
            data: {
              total_kontrak: rows.length,
              total_kelas_terlibat: count('kelas_id'),
              total_guru_terlibat: count('guru_id'),
            },
          }
        },
      },
    ],
    fields: {},
    required: { kelas_id: 'Kontrak dibuat melalui impor jadwal.' },
    read: readers,
    write: ['academic.teaching.manage', 'academic.schedules.manage'],
  }),
  seeds: { cakrawala: { [path]: (school) => contractsOf(school.find('kurikulum/jadwal-kbm')) } },
}

function contractsOf(lessons: Row<'kurikulum/jadwal-kbm'>[]): Row<typeof path>[] {
  const rows = new Map<string, Row<typeof path>>()
  for (const { kelas_id, mapel_id, guru_id, semester_id, tahun_pelajaran_id, asc_id } of lessons) {
    const id = `kontrak-${kelas_id}-${mapel_id}`
    const total = (rows.get(id)?.total_jp ?? 0) + 1
    // Each lesson adds an hour and overwrites the row, so the last total decides. 10 hours in
    // lessons of 5 make 2 cards; 5 hours fall to the limit of 3 and make ceil(5 / 3) = 2.
    const length = { 4: 2, 10: 5, 16: 4 }[total] ?? Math.min(total, mapel_id === 'PJOK' ? 1 : 3)
    const of = { kelas_id, mapel_id, guru_id, semester_id, tahun_pelajaran_id, asc_id }
    rows.set(id, { id, ...of, ...cutInto(total, length), is_pembiasaan: false })
  }
  return [...rows.values()]
}
