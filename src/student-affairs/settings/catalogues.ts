/*
 * Gives both catalogues one shape, so that the same table and form can handle either. On reading,
 * the name field of each kind is copied to `nama`; on saving, `nama` goes back under the name the
 * API uses. Each catalogue carries its words, categories, query hook and writes.
 */
import { useQuery } from '@tanstack/react-query'

import { ACHIEVEMENT_FIELDS } from '@/student-affairs/achievements/rules'
import { kesiswaanApi as api } from '@/student-affairs/api'
import { kesiswaanQueries } from '@/student-affairs/queries'
import type { AchievementType, ViolationType } from '@/student-affairs/rules'

/** An entry of either catalogue. */
export type Entry = { id: string; nama: string; kategori: string; poin: number }
type Values = Omit<Entry, 'id'>

/**
 * The spread keeps the original fields beside `nama`; only the type hides them.
 */
const violationEntries = (types: ViolationType[]): Entry[] =>
  types.map((type) => ({ ...type, nama: type.nama_pelanggaran }))
const achievementEntries = (types: AchievementType[]): Entry[] =>
  types.map((type) => ({ ...type, nama: type.nama_prestasi }))

/** The two catalogues differ in their words and addresses only. */
export const catalogues = {
  pelanggaran: {
    noun: 'pelanggaran',
    title: 'Jenis Pelanggaran',
    kind: 'jenis-pelanggaran',
    categories: [
      { value: 'RINGAN', label: 'Ringan' },
      { value: 'SEDANG', label: 'Sedang' },
      { value: 'BERAT', label: 'Berat' },
    ],
    // `select` changes what this hook returns and leaves the cached answer in the API's shape.
    // `read` fetches directly and must convert for itself.
    useEntries: () => useQuery({ ...kesiswaanQueries.jenisPelanggaran(), select: violationEntries }),
    read: async () => violationEntries(await api.getJenisPelanggaran()),
    // An id decides between update and create. The values { nama: 'Bolos', kategori: 'SEDANG',
    // poin: 10 } are sent with 'Bolos' as `nama_pelanggaran` and the rest unchanged.
    save: (id: string | undefined, { nama, ...rest }: Values): Promise<unknown> => {
      const body = { nama_pelanggaran: nama, ...rest }
      return id ? api.updateJenisPelanggaran(id, body) : api.createJenisPelanggaran(body)
    },
    remove: api.deleteJenisPelanggaran,
    seed: api.seedJenisPelanggaran,
  },
  prestasi: {
    noun: 'prestasi',
    title: 'Jenis Prestasi',
    kind: 'jenis-prestasi',
    categories: ACHIEVEMENT_FIELDS.slice(1),
    useEntries: () => useQuery({ ...kesiswaanQueries.jenisPrestasi(), select: achievementEntries }),
    read: async () => achievementEntries(await api.getJenisPrestasi()),
    save: (id: string | undefined, { nama, ...rest }: Values): Promise<unknown> => {
      // The same renaming, with the achievements' own field.
      const body = { nama_prestasi: nama, ...rest }
      return id ? api.updateJenisPrestasi(id, body) : api.createJenisPrestasi(body)
    },
    remove: api.deleteJenisPrestasi,
    seed: api.seedJenisPrestasi,
  },
} as const

export type Catalogue = (typeof catalogues)[keyof typeof catalogues]
