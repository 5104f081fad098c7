/*
 * Provides the catalogues of violation and achievement types, each with a category and points that
 * other records can refer to. Both are built by the same resource helper, with unique names, zero
 * points by default, reading for insiders and writing for the keepers. The usual entries serve
 * twice: as seeds for a new school, and as the source from which a request fills in what a
 * catalogue lacks.
 */
import { insiders } from '../engine/access.ts'
import type { Action, Family } from '../engine/action.ts'
import { texts } from '../engine/body.ts'
import { isSameName, resource } from '../engine/resource.ts'
import type { Doc, Row } from '../engine/store.ts'
import { pointsField } from './aboutStudents.ts'

const violations = 'kesiswaan/jenis-pelanggaran'
const achievements = 'kesiswaan/jenis-prestasi'

/**
 * Ids follow the position in the list, starting at 1, so an entry inserted in the middle would
 * shift the ids of those after it. New entries belong at the end.
 */
const usualViolations = (): Row<typeof violations>[] =>
  (
    [
      ['Terlambat Masuk Sekolah (Gerbang)', 'RINGAN', 5],
      ['Atribut Seragam Tidak Lengkap', 'RINGAN', 5],
      ['Rambut Tidak Sesuai Ketentuan', 'RINGAN', 5],
      ['Menggunakan Ponsel Saat Pelajaran', 'RINGAN', 10],
      ['Tidak Mengikuti Upacara', 'SEDANG', 10],
      ['Membolos Jam Pelajaran', 'SEDANG', 15],
      ['Keluar Sekolah Tanpa Izin', 'SEDANG', 20],
      ['Merokok di Lingkungan Sekolah', 'BERAT', 50],
      ['Merusak Fasilitas Sekolah', 'BERAT', 50],
      ['Berkelahi atau Merundung', 'BERAT', 75],
    ] as const
  ).map(([nama_pelanggaran, kategori, poin], n) => ({
    id: `jenis-pelanggaran-${n + 1}`,
    nama_pelanggaran,
    kategori,
    poin,
  }))

const usualAchievements = (): Row<typeof achievements>[] =>
  (
    [
      ['Juara Olimpiade Sains', 'AKADEMIK', 40],
      ['Juara Lomba Debat', 'AKADEMIK', 25],
      ['Juara Kejuaraan Olahraga', 'NON-AKADEMIK', 30],
      ['Juara Festival Seni', 'NON-AKADEMIK', 25],
      ['Juara Lomba Kompetensi Siswa', 'KEJURUAN', 50],
      ['Pengurus Organisasi Teladan', 'ORGANISASI', 15],
    ] as const
  ).map(([nama_prestasi, kategori, poin], n) => ({ id: `jenis-prestasi-${n + 1}`, nama_prestasi, kategori, poin }))

const keepers = ['kesiswaan.manage', 'bpbk.manage']

/** Adds those of the usual entries that the catalogue lacks. */
const filling = (path: typeof violations | typeof achievements, name: string, usual: () => Doc[]): Action => ({
  method: 'post',
  path: `${path}/seed`,
  who: keepers,
  // Running this twice is harmless: the second run finds all the names present and reports 0
  // created.
  run: ({ records }) => {
    const known: Doc[] = records.find(path)
    // Entries are compared by name, not by id or points. One whose points the school changed
    // counts as present and keeps them, while one that was renamed or deleted is added again.
    const lacking = usual().filter((entry) => !known.some((other) => isSameName(other[name], entry[name])))
    // The entry gets a fresh id because its usual one may still belong to a renamed entry. If
    // `jenis-pelanggaran-1` now has another name, reusing that id would overwrite it.
    for (const entry of lacking) records.put(path, { ...entry, id: crypto.randomUUID() } as Row<typeof path>)
    return { data: { created: lacking.length }, message: `${lacking.length} jenis bawaan ditambahkan.` }
  },
})

/** What counts as a violation or an achievement, and for how many points. */
export const catalogues: Family = {
  actions: [
    ...resource(violations, {
      search: ['nama_pelanggaran'],
      all: true,
      required: { nama_pelanggaran: 'Nama pelanggaran wajib diisi.' },
      unique: { nama_pelanggaran: 'Nama pelanggaran sudah digunakan.' },
      defaults: { poin: 0 },
      fields: { ...texts('nama_pelanggaran', 'kategori'), poin: pointsField },
      actions: [filling(violations, 'nama_pelanggaran', usualViolations)],
      read: insiders,
      write: keepers,
    }),
    ...resource(achievements, {
      search: ['nama_prestasi'],
      all: true,
      required: { nama_prestasi: 'Nama prestasi wajib diisi.' },
      unique: { nama_prestasi: 'Nama prestasi sudah digunakan.' },
      defaults: { poin: 0 },
      fields: { ...texts('nama_prestasi', 'kategori'), poin: pointsField },
      actions: [filling(achievements, 'nama_prestasi', usualAchievements)],
      // A student's achievement stays in its field.
      removed: ({ records }, { id: jenis_prestasi_id, kategori }) => {
        // The category is copied onto the students' rows here because the catalogue entry they
        // point to is going away.
        for (const row of records.find('kesiswaan/prestasi', { jenis_prestasi_id }))
          records.put('kesiswaan/prestasi', { ...row, kategori })
      },
      read: insiders,
      write: keepers,
    }),
  ],
  seeds: { cakrawala: { [violations]: usualViolations, [achievements]: usualAchievements } },
}
