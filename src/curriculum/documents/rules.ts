import { romanGrade } from '@/academic/rules'

type Tingkat = { tingkat: number; label: string; fase: string }

const phases = ['', 'A', 'A', 'B', 'B', 'C', 'C', 'D', 'D', 'D', 'E', 'F', 'F', 'F']

function grades(first: number, last: number, romanFrom = 7): Tingkat[] {
  return Array.from({ length: last - first + 1 }, (_, i) => {
    const tingkat = first + i
    const fase = phases[tingkat]!
    const roman = tingkat >= romanFrom ? ` / ${romanGrade(tingkat)}` : ''
    return { tingkat, label: `Kelas ${tingkat}${roman} (Fase ${fase})`, fase }
  })
}

/** The grades of each school level, with their phase of the curriculum. */
export const JENJANG_TINGKAT_MAP = {
  PAUD: [{ tingkat: 0, label: 'PAUD / TK (Fase PAUD)', fase: 'PAUD' }],
  SD: grades(1, 6),
  SMP: grades(7, 9),
  SMA: grades(10, 12),
  SMK: grades(10, 13),
  SLB: grades(1, 12, Infinity),
  ALL: grades(1, 12),
}

/** A teacher's own teaching document. */
export type PerangkatAjar = {
  id: string
  judul?: string | null
  fase?: string | null
  tingkat?: number | null
  guru_id?: string
  mapel_id?: string | null
  /** The ready-made module that it was adopted from. */
  preset_ref_id?: string | null
  Mapel?: { id?: string; nama_mapel?: string } | null
}

/** A ready-made module that any teacher may adopt. */
export type ReadingMaterialPreset = {
  id: string
  judul_modul?: string | null
  nama_mapel_ref?: string | null
  /** Further words for its subject. */
  tags?: string[] | null
  fase?: string | null
  tingkat?: number | null
  deskripsi?: string | null
  total_pertemuan?: number | null
  total_alokasi_jp?: number | null
}
