export type ProgramKeahlian = {
  id: string
  nama: string
  kode: string
  singkatan: string
  bidang_keahlian: string
  _count: { Jurusan: number }
}

/** A major: one concentration of a programme. */
export type Jurusan = {
  id: string
  nama: string
  kode: string
  singkatan: string
  program_keahlian_id: string | null
  /** A name of the palette or `#rrggbb`. */
  warna: string | null
  logo_url: string | null
  /** `4_TAHUN`, or as long as the school says. */
  durasi_jurusan: string
  keterangan: string
  ProgramKeahlian: Pick<ProgramKeahlian, 'nama' | 'kode' | 'singkatan'> | null
  _count: { Kelas: number }
}

export const JURUSAN_COLOR_PALETTE = {
  blue: '#3b82f6',
  cyan: '#06b6d4',
  emerald: '#10b981',
  amber: '#f59e0b',
  orange: '#f97316',
  purple: '#a855f7',
  rose: '#f43f5e',
  pink: '#ec4899',
  teal: '#14b8a6',
  indigo: '#6366f1',
}

/** What draws a major's colour. */
export const jurusanColor = (warna: string | null | undefined) =>
  warna?.startsWith('#')
    ? warna
    : (JURUSAN_COLOR_PALETTE[warna as keyof typeof JURUSAN_COLOR_PALETTE] ?? JURUSAN_COLOR_PALETTE.indigo)

/** `Rekayasa Perangkat Lunak (RPL)` */
export function jurusanLabel({ nama, singkatan, kode }: { nama?: string; singkatan?: string; kode?: string }) {
  const code = singkatan || kode
  return `${nama || 'Jurusan'}${code ? ` (${code})` : ''}`
}

const isText = (one?: string | null, other?: string | null) => !!one && one.toLowerCase() === other?.toLowerCase()

type Named = { nama: string; kode?: string | null }

/** Catalogues disagree on codes, and schools on names: one of them is enough to know a programme or a major again. */
export const isSameMajor = (one: Named, other: Named) => isText(one.nama, other.nama) || isText(one.kode, other.kode)

/** `Teknik Elektronika (TE)` */
export const programLabel = ({ nama, singkatan, kode }: Named & { singkatan?: string | null }) => {
  const code = singkatan || kode
  return code ? `${nama} (${code})` : nama
}

type CatalogEntry = { nama: string; kode: string; singkatan: string }

/** Programmes and majors to add to a school. A major names its programme by the code. */
export type WizardRequest = {
  programs: (CatalogEntry & { bidang_keahlian: string })[]
  jurusans: (CatalogEntry & { program_keahlian_kode: string })[]
}
