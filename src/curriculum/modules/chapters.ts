/*
 * Builds and tidies the chapters that the studio edits. firstChapter makes the draft from a stored
 * module or from nothing, with blankChapter for the defaults, and meetingOfGoal turns a learning
 * goal into a full meeting. savedTitle and savedMeetings bring titles and goals into one form for
 * saving, and storedChapter applies both to the draft itself. The functions return new objects and
 * leave their input as it was.
 */
import { JENJANG_TINGKAT_MAP, phaseOfGrade } from '@/curriculum/rules'

import { createBlankMeeting, ownMeetings, type ModuleMeeting, type ReaderContent } from './rules'

export type StudioChapter = {
  /** A document's id, or one beginning with "new-" until the chapter is saved. */
  id: string
  nomorBab: number
  judulBab: string
  deskripsi: string
  fase: string
  tingkat: number
  pertemuanList: ModuleMeeting[]
}

/**
 * createBlankMeeting writes out its 2 hours and 90 minutes, so a new value here has to be carried
 * over there.
 */
export const MINUTES_PER_JP = 45

const tidy = (text?: string | null) => (text ?? '').replace(/\s+/g, ' ').trim()
const smallWords = new Set(['dan', 'atau', 'di', 'ke', 'dari', 'pada', 'untuk', 'dengan', 'yang', 'dalam'])

export const titleCaseText = (text?: string | null) =>
  tidy(text)
    .split(' ')
    .map((word, n) => {
      // A word in capitals is kept as an abbreviation: LHO stays, while a lone letter goes on to
      // the rules below.
      if (word.length > 1 && word === word.toUpperCase() && /[A-Z]/.test(word)) return word
      const small = word.toLowerCase()
      // The first word is raised even if it is a small one: "dan struktur dan kaidah" gives "Dan
      // Struktur dan Kaidah".
      return n && smallWords.has(small) ? small : small.charAt(0).toUpperCase() + small.slice(1)
    })
    .join(' ')

/**
 * Raises the first letter of each sentence and lowers nothing, so names and abbreviations inside
 * keep their capitals.
 */
export const sentenceCaseText = (text?: string | null) =>
  tidy(text).replace(/(^|[.!?] )[a-z\u00C0-\u024F]/g, (start) => start.toUpperCase())

/**
 * The colon is required here, unlike in stripChapterPrefix: "Pertemuan 2: Teks" gives "Teks".
 */
export const stripMeetingPrefix = (topic: string) => topic.replace(/^Pertemuan\s*\d+\s*:/i, '').trim()
export const stripChapterPrefix = (title: string) => title.replace(/^Bab\s*\d+[\s:]*/i, '')

export function isMeetingFilled({ topik, tujuan_pembelajaran, langkah_kbm }: ModuleMeeting) {
  const isNamed = !['', 'Topik Pembelajaran Lanjutan', 'Pengenalan Konsep & Eksplorasi Awal'].includes(
    stripMeetingPrefix(topik),
  )
  return isNamed || (!!tujuan_pembelajaran[0]?.trim() && langkah_kbm.inti.kegiatan.length > 0)
}

/** Of grade and phase one may be known alone, as with a ready-made module. The other follows it. */
export function blankChapter(
  id: string,
  nomorBab: number,
  known?: string | null,
  tingkat?: number | null,
): StudioChapter {
  // A given phase wins over the one that the grade implies, and E stands in when neither is known.
  // A missing grade then follows from this phase: F alone gives 11, the first grade listed with
  // it.
  const fase = known || phaseOfGrade(tingkat) || 'E'
  return {
    id,
    nomorBab,
    judulBab: '',
    deskripsi: '',
    fase,
    tingkat: tingkat || (JENJANG_TINGKAT_MAP.ALL.find((grade) => grade.fase === fase)?.tingkat ?? 10),
    pertemuanList: [createBlankMeeting(1)],
  }
}

type Opening = { perangkatId?: string | null; perangkatJudul?: string; fase?: string | null; tingkat?: number }

/** The chapter that the studio opens with. */
export function firstChapter(
  { perangkatId, perangkatJudul = '', fase, tingkat }: Opening,
  content: ReaderContent,
): StudioChapter {
  if (!perangkatId || perangkatId === 'new') {
    // A title that starts with "Modul Ajar:" is not used as a chapter title, and the field starts
    // out empty.
    const judulBab = perangkatJudul.startsWith('Modul Ajar:') ? '' : stripChapterPrefix(perangkatJudul)
    return { ...blankChapter('new-1', 1, fase, tingkat), judulBab }
  }
  const { perangkat } = content
  const title = perangkat?.judul || perangkatJudul
  const blank = blankChapter(perangkatId, 1, perangkat?.fase || fase, perangkat?.tingkat || tingkat)
  const chapter = {
    ...blank,
    judulBab: stripChapterPrefix(title).replace(/^Modul Ajar:\s*/i, ''),
    deskripsi: perangkat?.deskripsi ?? '',
  }
  // Without meetings of its own the document keeps the blank one and number 1. With them the
  // number comes from the title, so "Bab 3: Teks" opens as 3.
  const meetings = ownMeetings(content)
  return meetings.length
    ? { ...chapter, nomorBab: Number(/^Bab\s*(\d+)/i.exec(title)?.[1] ?? 1), pertemuanList: meetings }
    : chapter
}

export const renumbered = (meetings: ModuleMeeting[]) =>
  meetings.map((meeting, n) => ({ ...meeting, nomor_pertemuan: n + 1 }))

export const savedTitle = ({ nomorBab, judulBab }: StudioChapter, mapelNama?: string) =>
  `Bab ${nomorBab}: ${titleCaseText(judulBab) || `Modul Ajar ${mapelNama || 'Mata Pelajaran'}`}`

/**
 * A meeting keeps the number it has; its position stands in for 0 or a missing one, and names a
 * meeting whose topic is empty.
 */
export const savedMeetings = ({ pertemuanList }: StudioChapter) =>
  pertemuanList.map((meeting, n) => ({
    ...meeting,
    nomor_pertemuan: meeting.nomor_pertemuan || n + 1,
    topik: titleCaseText(meeting.topik) || `Pertemuan ${n + 1}`,
    tujuan_pembelajaran: meeting.tujuan_pembelajaran.map(sentenceCaseText),
  }))

/** A chapter as it is read again once it is saved. */
export const storedChapter = (chapter: StudioChapter, mapelNama?: string): StudioChapter => ({
  ...chapter,
  judulBab: stripChapterPrefix(savedTitle(chapter, mapelNama)),
  pertemuanList: savedMeetings(chapter),
})

type Goal = { judul_materi: string; deskripsi_tp?: string | null; alokasi_jp?: number | null }

export function meetingOfGoal({ judul_materi, deskripsi_tp, alokasi_jp: hours }: Goal, index: number): ModuleMeeting {
  // Missing, null or 0 hours count as 2.
  const alokasi_jp = Number(hours) || 2
  // Three hours give 135 minutes: 15 to open, 105 for the core and 15 to close. The core is never
  // set below 30.
  const durasi_menit = alokasi_jp * MINUTES_PER_JP
  const topic = titleCaseText(judul_materi)
  const goal = sentenceCaseText(deskripsi_tp || judul_materi)
  return {
    nomor_pertemuan: index + 1,
    alokasi_jp,
    durasi_menit,
    topik: topic || `Pertemuan ${index + 1}`,
    tujuan_pembelajaran: [goal],
    langkah_kbm: {
      pendahuluan: {
        durasi_menit: 15,
        kegiatan: [
          'Guru membuka pembelajaran dengan salam, doa, dan pengecekan kehadiran siswa.',
          `Apersepsi & pertanyaan pemantik terkait materi "${topic}".`,
        ],
      },
      inti: {
        durasi_menit: Math.max(30, durasi_menit - 30),
        kegiatan: [
          `Eksplorasi konsep dan demonstrasi materi ${topic}.`,
          'Diskusi kelompok dan pengerjaan LKPD sesuai tujuan pembelajaran.',
          'Presentasi hasil kerja siswa dan penguatan konsep oleh guru.',
        ],
        teks_bacaan: {
          judul: topic,
          paragraf: [sentenceCaseText(deskripsi_tp || `Ringkasan materi ${judul_materi}.`)],
        },
        lkpd: {
          judul: `LKPD ${index + 1}: ${topic}`,
          petunjuk: `1. Pelajari tujuan pembelajaran: ${goal}\n2. Diskusikan dan kerjakan latihan secara berkelompok.`,
        },
      },
      penutup: {
        durasi_menit: 15,
        kegiatan: [
          'Refleksi bersama siswa dan penyimpulan poin utama pembelajaran.',
          'Penyampaian agenda pertemuan berikutnya dan doa penutup.',
        ],
      },
    },
  }
}

/**
 * Carries no id or chapter number, so spreading it over a chapter keeps those. map passes the
 * index on to meetingOfGoal, which numbers the meetings 1 to 3.
 */
export const sampleChapter = () => ({
  judulBab: 'Teks Laporan Hasil Observasi (LHO)',
  fase: 'E',
  tingkat: 10,
  pertemuanList: [
    {
      judul_materi: 'Mengenal teks LHO',
      deskripsi_tp:
        'Peserta didik menjelaskan bahwa teks laporan hasil observasi memaparkan fakta hasil pengamatan secara objektif.',
    },
    {
      judul_materi: 'Struktur dan kaidah teks LHO',
      deskripsi_tp: 'Peserta didik membedakan pernyataan umum, deskripsi bagian, dan deskripsi manfaat.',
    },
    {
      judul_materi: 'Menulis teks LHO',
      deskripsi_tp: 'Peserta didik mengamati lingkungan sekolah dan menuliskan laporannya.',
    },
  ].map(meetingOfGoal),
})
