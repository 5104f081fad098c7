/*
 * Defines the shape of a module's meetings and the pure functions that read them. Stored meetings
 * pass through completeMeeting, which fills gaps from createBlankMeeting, and deckOf then lays a
 * meeting out as numbered slides: an opening, the material, the worksheet and the reflection.
 * getBahanAjarSlides settles which material counts, and materiIdx refers to the order of its
 * result. Two small helpers judge a class name and a host name.
 */
import type { PerangkatAjar } from '@/curriculum/rules'

export type MaterialSlide = { judul: string; paragraf: string[]; gambar_url?: string; gambar_caption?: string }

type Steps = { durasi_menit: number; kegiatan: string[] }
type Core = Steps & {
  teks_bacaan?: Partial<MaterialSlide>
  materi_slides?: MaterialSlide[]
  lkpd?: { judul: string; petunjuk: string }
}

export type ModuleMeeting = {
  nomor_pertemuan: number
  topik: string
  alokasi_jp: number
  durasi_menit: number
  tujuan_pembelajaran: string[]
  langkah_kbm: { pendahuluan: Steps; inti: Core; penutup: Steps }
}

export type StepBlock = keyof ModuleMeeting['langkah_kbm']

export type ReaderFile = Pick<PerangkatAjar, 'id' | 'judul' | 'jenis' | 'file_url' | 'fase' | 'html_content'> & {
  preview_pdf_url?: string | null
  guru_nama?: string | null
}

export type ReaderContent = {
  konten: ModuleMeeting[]
  attached_files: ReaderFile[]
  shared_files: ReaderFile[]
  available_moduls: Pick<PerangkatAjar, 'id' | 'judul'>[]
  /**
   * ownMeetings takes konten for the document's own only if this is "CUSTOM".
   */
  source?: string
  perangkat?: Partial<PerangkatAjar> | null
}

/** A document without meetings may come with others, to be read in class. */
export const ownMeetings = ({ konten, source }: ReaderContent) => (source === 'CUSTOM' ? konten : [])

export const createBlankMeeting = (n: number): ModuleMeeting => ({
  nomor_pertemuan: n,
  alokasi_jp: 2,
  durasi_menit: 90,
  topik: `Pertemuan ${n}`,
  tujuan_pembelajaran: [''],
  langkah_kbm: {
    pendahuluan: { durasi_menit: 15, kegiatan: [''] },
    inti: {
      durasi_menit: 60,
      kegiatan: [''],
      teks_bacaan: { judul: '', paragraf: [''] },
      lkpd: { judul: '', petunjuk: '' },
    },
    penutup: { durasi_menit: 15, kegiatan: [''] },
  },
})

/** Stored meetings may lack any of their blocks. */
export function completeMeeting(stored: Partial<ModuleMeeting>, index: number): ModuleMeeting {
  const blank = createBlankMeeting(index + 1)
  const block = (name: StepBlock) => {
    const steps = stored.langkah_kbm?.[name]
    // Order matters: the stored block overrides the default duration and brings along its extras,
    // such as lkpd, and kegiatan comes last to replace a missing list. A missing core block gives
    // 60 minutes and one empty step.
    return { durasi_menit: blank.langkah_kbm[name].durasi_menit, ...steps, kegiatan: steps?.kegiatan ?? [''] }
  }
  return {
    ...blank,
    ...stored,
    topik: stored.topik ?? '',
    tujuan_pembelajaran: stored.tujuan_pembelajaran ?? [],
    langkah_kbm: { pendahuluan: block('pendahuluan'), inti: block('inti'), penutup: block('penutup') },
  }
}

/** Always at least one. */
export function getBahanAjarSlides({ materi_slides, teks_bacaan: text }: Partial<Core>): MaterialSlide[] {
  // materi_slides wins over the single teks_bacaan, and an empty list counts as none.
  if (materi_slides?.length) return materi_slides
  if (text) return [{ ...text, judul: text.judul || 'Materi Pembelajaran Pokok', paragraf: text.paragraf ?? [''] }]
  const paragraf = ['Tuliskan uraian materi pokok, studi kasus, atau teks bacaan siswa pada bagian ini.']
  return [{ judul: 'Materi Pembelajaran Pokok (Slide 1)', paragraf }]
}

export type ReaderSlide = {
  key: string
  type: 'PEMANTIK' | 'MATERI' | 'LKPD' | 'REFLEKSI'
  materiIdx?: number
  slideNumber: string
  title: string
  shortTitle: string
}

export function deckOf(meeting?: ModuleMeeting): ReaderSlide[] {
  if (!meeting) return []
  const fixed = (type: ReaderSlide['type'], slideNumber: string, title: string, short: string) => {
    return { key: type, type, slideNumber, title: `${slideNumber}. ${title}`, shortTitle: `${slideNumber}. ${short}` }
  }
  // A lone slide is numbered 2, while three become 2.1, 2.2 and 2.3. Only the short title is cut,
  // after 20 characters.
  const material = getBahanAjarSlides(meeting.langkah_kbm.inti).map(({ judul }, i, all) => {
    const label = judul || `Materi Bagian ${i + 1}`
    const entry =
      all.length === 1
        ? fixed('MATERI', '2', judul || 'Teks Materi Pokok', 'Materi Pokok')
        : fixed('MATERI', `2.${i + 1}`, label, label.length > 20 ? `${label.slice(0, 20)}...` : label)
    // Several material entries share one type, so the key that fixed took from it is replaced to
    // stay unique.
    return { ...entry, key: `MATERI_${i}`, materiIdx: i }
  })
  return [
    fixed('PEMANTIK', '1', 'Pemantik & Apersepsi', 'Pemantik'),
    ...material,
    fixed('LKPD', '3', 'Lembar Diskusi / LKPD', 'Diskusi / LKPD'),
    fixed('REFLEKSI', '4', 'Refleksi Kelas', 'Refleksi'),
  ]
}

/** The grade and phase that a class's name gives away. The longest numeral is tried first. */
export function gradeOfClass(name = '') {
  const place = [/^(XIII|13)/, /^(XII|12)/, /^(XI|11)/, /^(X|10)/].findIndex((start) =>
    start.test(name.trim().toUpperCase()),
  )
  // "XII IPA 1" matches at place 1 and gives grade 12, phase F; "X 2" matches at place 3 and gives
  // grade 10, phase E.
  return place < 0 ? undefined : { tingkat: 13 - place, fase: place === 3 ? 'E' : 'F' }
}

/**
 * Judges the text alone, without a lookup. The host must come without a port, as localhost is
 * matched up to the end. In the 172 block, a second number from 16 to 31 counts as private.
 */
export const isPublicHost = (host: string) =>
  !/^(localhost$|127\.0\.0\.1$|10\.|192\.168\.|172\.(1[6-9]|2\d|3[01])\.)/.test(host)
