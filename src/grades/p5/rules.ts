import { getDefaultSubElemen, P5_DEFAULT_KUALIFIKASI } from './p5Constants'

export * from './p5Constants'

/** A teacher who guides classes through a project. */
export type P5Fasilitator = {
  id: string
  guru_id: string
  nama_guru: string
  nip: string
  kelas: { id: string; nama_kelas: string }[]
}

export type P5Projek = {
  id: string
  judul: string
  /** Carries theme, phase and dimensions as tags: see `parseP5Deskripsi`. */
  deskripsi: string
  /** Empty unless the server keeps it beside the description. */
  tema: string
  tahun_pelajaran_id: string
  semester_id: string
  tim: P5Fasilitator[]
}

/** One student's rating in one dimension of a project. */
export type P5NilaiSiswa = {
  siswa_id: string
  dimensi: string
  sub_elemen: string
  kualifikasi: string
  catatan_proses: string
  Projek: Pick<P5Projek, 'id' | 'tema' | 'judul'>
}

export type P5Rating = Pick<P5NilaiSiswa, 'siswa_id' | 'dimensi' | 'sub_elemen' | 'kualifikasi'> & {
  catatan_proses: string | null
}

/** One student of the assessment page. Ratings and sub-elements stand under their dimensions. */
export type P5Row = {
  siswa_id: string
  ratings: Record<string, string>
  sub_elemen_map: Record<string, string>
  catatan_proses: string
}

export function p5RowOf(siswa_id: string, stored: P5NilaiSiswa[]): P5Row {
  const own = stored.filter((rating) => rating.siswa_id === siswa_id)
  return {
    siswa_id,
    ratings: Object.fromEntries(own.map(({ dimensi, kualifikasi }) => [dimensi, kualifikasi])),
    sub_elemen_map: Object.fromEntries(own.map(({ dimensi, sub_elemen }) => [dimensi, sub_elemen])),
    catatan_proses: own.find(({ catatan_proses }) => catatan_proses)?.catatan_proses ?? '',
  }
}

export const subElementOf = (dimensi: string) => `Sub-elemen ${dimensi}`

/** What can be changed of a row, each for itself: two teachers may rate one student in two dimensions. */
export const p5Columns = (dimensions: string[]) => [...dimensions, 'catatan_proses', ...dimensions.map(subElementOf)]

export const p5CellOf = ({ ratings, sub_elemen_map, catatan_proses }: P5Row, column: string) =>
  ({
    ...ratings,
    ...Object.fromEntries(Object.entries(sub_elemen_map).map(([dimensi, text]) => [subElementOf(dimensi), text])),
    catatan_proses,
  })[column]

/** A row under what was typed into its cells. */
export const withP5Cells = (
  row: P5Row,
  dimensions: string[],
  typed: (column: string) => string | undefined,
): P5Row => ({
  ...row,
  ratings: Object.fromEntries(dimensions.map((name) => [name, typed(name) ?? row.ratings[name] ?? ''])),
  sub_elemen_map: Object.fromEntries(
    dimensions.map((name) => [name, typed(subElementOf(name)) ?? row.sub_elemen_map[name] ?? '']),
  ),
  catatan_proses: typed('catatan_proses') ?? row.catatan_proses,
})

/** One entry for each student and dimension, also where nobody has chosen anything. */
export const toP5Grades = (rows: P5Row[], dimensions: string[]): P5Rating[] =>
  rows.flatMap(({ siswa_id, ratings, sub_elemen_map, catatan_proses }) =>
    dimensions.map((dimensi) => ({
      siswa_id,
      dimensi,
      sub_elemen: sub_elemen_map[dimensi] || getDefaultSubElemen(dimensi),
      kualifikasi: ratings[dimensi] || P5_DEFAULT_KUALIFIKASI,
      catatan_proses: catatan_proses.trim() || null,
    })),
  )
