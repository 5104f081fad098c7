/*
 * Offers the national-style table of weekly hours by school level and grade, which staff can read
 * and super admins maintain. The seed data is written compactly, one line for a subject with its
 * hours side by side, and is unfolded into one stored row for each grade. Levels above SD share
 * their common subjects through one helper, with just the hours of three subjects passed in.
 */
import { staff, superAdmin } from '../engine/access.ts'
import type { Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { resource } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'

const path = 'kurikulum/struktur/standards'

/**
 * The hours are a rest element, so a line may be shorter than the level has grades; the grades it
 * does not reach get no row.
 */
type Line = [category: Row<typeof path>['category'], code: string, name: string, ...jp: number[]]

/** Weekly hours from the level's first grade on; 0 where the subject is not taught. */
const levels: Record<string, [first: number, ...Line[]]> = {
  SD: [
    1,
    ['UMUM', 'PAI', 'Pendidikan Agama dan Budi Pekerti', 3, 3, 3, 3, 3, 3],
    ['UMUM', 'PP', 'Pendidikan Pancasila', 4, 4, 4, 4, 4, 4],
    ['UMUM', 'IND', 'Bahasa Indonesia', 7, 8, 6, 6, 6, 6],
    ['UMUM', 'MTK', 'Matematika', 4, 5, 5, 5, 5, 5],
    ['UMUM', 'IPAS', 'Ilmu Pengetahuan Alam dan Sosial', 0, 0, 5, 5, 5, 5],
    ['UMUM', 'PJOK', 'Pendidikan Jasmani', 3, 3, 3, 3, 3, 3],
    ['UMUM', 'SENI', 'Seni dan Budaya', 3, 3, 3, 3, 3, 3],
    ['MULOK', 'MULOK', 'Muatan Lokal', 2, 2, 2, 2, 2, 2],
  ],
  SMP: [
    7,
    ...secondary([5, 5, 5], [4, 4, 4], [3, 3, 3]),
    ['UMUM', 'IPA', 'Ilmu Pengetahuan Alam', 4, 4, 4],
    ['UMUM', 'IPS', 'Ilmu Pengetahuan Sosial', 3, 3, 3],
  ],
  SMA: [
    10,
    ...secondary([3, 3, 3], [3, 3, 3], [3, 3, 3]),
    ['UMUM', 'SEJ', 'Sejarah', 2, 2, 2],
    ['PILIHAN', 'PILIHAN', 'Mata Pelajaran Pilihan', 0, 5, 5],
  ],
  SMK: [
    10,
    ...secondary([4, 3, 3], [4, 3, 3], [4, 4, 4]),
    ['UMUM', 'SEJ', 'Sejarah', 2, 2],
    ['UMUM', 'IPAS', 'Projek Ilmu Pengetahuan Alam dan Sosial', 6],
    ['KEJURUAN', 'DDPK', 'Dasar-Dasar Program Keahlian', 12],
    ['KEJURUAN', 'KK', 'Konsentrasi Keahlian', 0, 18, 22],
    ['KEJURUAN', 'PKK', 'Projek Kreatif dan Kewirausahaan', 0, 5, 5],
    ['KEJURUAN', 'PKL', 'Praktik Kerja Lapangan', 0, 0, 44],
    ['PILIHAN', 'PILIHAN', 'Mata Pelajaran Pilihan', 0, 4, 4],
  ],
}

/**
 * Being a function declaration it is hoisted, so the table above can call it while the module
 * loads. As a const arrow at this place it would throw there. The three arguments hold the hours
 * that differ between levels, one number for each grade.
 */
function secondary(indonesian: number[], mathematics: number[], english: number[]): Line[] {
  return [
    ['UMUM', 'PAI', 'Pendidikan Agama dan Budi Pekerti', 3, 3, 3],
    ['UMUM', 'PP', 'Pendidikan Pancasila', 2, 2, 2],
    ['UMUM', 'IND', 'Bahasa Indonesia', ...indonesian],
    ['UMUM', 'MTK', 'Matematika', ...mathematics],
    ['UMUM', 'ING', 'Bahasa Inggris', ...english],
    ['UMUM', 'PJOK', 'Pendidikan Jasmani', 3, 2],
    ['UMUM', 'INF', 'Informatika', 4],
    ['UMUM', 'SENI', 'Seni Budaya', 2],
    ['MULOK', 'MULOK', 'Muatan Lokal', 2, 2, 2],
  ]
}

export const standards: Family = {
  actions: resource(path, {
    all: true,
    platform: true,
    search: ['nama_mapel', 'kode_mapel'],
    filters: { jenjang: 'text' },
    defaults: { category: 'UMUM' },
    required: {
      jenjang: 'Jenjang wajib dipilih.',
      nama_mapel: 'Nama mata pelajaran wajib diisi.',
      kode_mapel: 'Kode mata pelajaran wajib diisi.',
      tingkat: 'Tingkat wajib diisi.',
      jp_per_minggu: 'JP wajib diisi.',
    },
    fields: {
      ...texts('jenjang', 'nama_mapel', 'kode_mapel'),
      category: is.oneOf('UMUM', 'KEJURUAN', 'MULOK', 'PILIHAN'),
      tingkat: is.number,
      jp_per_minggu: is.number,
    },
    read: [staff, superAdmin],
    write: superAdmin,
  }),
  seeds: {
    system: {
      // Position plus first grade gives the grade: KK in SMK has 0, 18, 22 from grade 10 on, which
      // makes SMK-11-KK with 18 and SMK-12-KK with 22. The 0 returns an empty array, which flatMap
      // drops. A code must stand once within a level, or two rows would share an id.
      [path]: () =>
        Object.entries(levels).flatMap(([jenjang, [first, ...lines]]) =>
          lines.flatMap(([category, kode_mapel, nama_mapel, ...hours]) =>
            hours.flatMap((jp_per_minggu, i): Row<typeof path> | [] => {
              const tingkat = first + i
              return jp_per_minggu
                ? {
                    id: `${jenjang}-${tingkat}-${kode_mapel}`,
                    jenjang,
                    category,
                    kode_mapel,
                    nama_mapel,
                    tingkat,
                    jp_per_minggu,
                  }
                : []
            }),
          ),
        ),
    },
  },
}
