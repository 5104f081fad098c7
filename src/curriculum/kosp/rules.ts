import type { EditorPage, EditorPageConfig } from '@/curriculum/editor/rules'

export const KOSP_SECTIONS = [
  'Sampul Depan (Cover Resmi)',
  'Kata Pengantar',
  'Daftar Isi Naskah KOSP',
  'Halaman Pengesahan Resmi',
  'Bab I: Karakteristik Satuan Pendidikan',
  'Bab II: Visi, Misi, & Tujuan Sekolah',
  'Bab III: Pengorganisasian Pembelajaran & PKL',
  'Bab IV: Rencana Pembelajaran & Asesmen',
  'Bab V: Pendampingan, Evaluasi, & Pengembangan Profesional',
  'Lampiran 1: SK Tim Penyusun KOSP',
  'Lampiran 2: Struktur Kurikulum Live Semua Jurusan',
  'Lampiran 3: Kalender Pendidikan Sekolah',
  'Lampiran 4: Alokasi Jam KBM Harian',
  'Lampiran 5: Mitra Industri & DUDI PKL',
] as const

/** The sections of a school's document. Only vocational schools have partners that take their students in. */
export const sectionsOf = (isVocational: boolean) =>
  KOSP_SECTIONS.filter((section) => isVocational || !section.includes('DUDI'))

/** What a section is called on paper. */
export function printedName(section: string, isVocational: boolean) {
  const name = section.replace(' Live Semua Jurusan', '')
  return isVocational ? name : name.replace(' & PKL', '')
}

export type KospTeamMember = { no?: number; nama: string; jabatan_kedinasan: string; jabatan_tim: string }

type Chapters = Record<string, EditorPage[] | undefined>

/** The pages of each chapter. One without a label goes on with the chapter before it. */
export function chaptersOf(pages: EditorPage[]) {
  const chapters: Chapters = {}
  let chapter = ''
  for (const page of pages) {
    chapter = page.label || chapter
    chapters[chapter] = [...(chapters[chapter] ?? []), page]
  }
  return chapters
}

/** One school year's document, as it was last saved. */
export type KospConfig = {
  tahun_pelajaran_id: string
  pages: EditorPage[]
  page_config?: EditorPageConfig | null
  tim_penyusun: KospTeamMember[]
  updated_at?: string | null
}
