/*
 * Turns a student's projects, ratings and report details into a plain card object, and draws
 * nothing itself. `p5CardOf` settles the school and the period first, then puts together the
 * identity rows, the project pages and the signatures. For the pages, ratings are matched to
 * projects, those of dropped dimensions are left out, and the rest are grouped by dimension. Where
 * no rating remains, a single page with the blank form takes their place, so a card has at least
 * one page.
 */
import { isVocational } from '@/academic/rules'
import { formatTanggalIndonesia } from '@/core/dates'
import {
  P5_DIMENSI_LIST,
  P5_KUALIFIKASI,
  p5PredikatLabel,
  parseP5Deskripsi,
  type P5NilaiSiswa,
  type P5Projek,
} from '@/grades/p5/rules'
import type { RaporDetail, RaporYearSettings } from '@/grades/rules'

import {
  faseOf,
  isEvenSemester,
  isOfSemester,
  issueDayOf,
  issuerOf,
  orDash,
  periodNamesOf,
  schoolOf,
  type PeriodNames,
  type RaporSchool,
} from './paper'

/** The form that a student without ratings gets, to be filled in by hand. */
export const P5_SAMPLE_DIMENSI = [
  {
    dimensi: 'Mandiri',
    sub_elements: [
      'Mengenali kualitas dan minat diri serta tantangan yang dihadapi & Mengembangkan refleksi diri',
      'Regulasi emosi, penetapan tujuan dan rencana strategis pengembangan diri dan prestasi serta memiliki inisiatif dan bekerja secara mandiri, mengembangkan kendali dan disiplin diri, percaya diri, resilien dan adaptif',
    ],
  },
  {
    dimensi: 'Kreatif',
    sub_elements: [
      'Menghasilkan gagasan yang beragam dan tepat sesuai dengan kebutuhan masyarakat terhadap sebuah permasalahan yang ada.',
      'Mengeksplorasi dan mengekspresikan pikiran dan perasaannya kedalam sebuah karya.',
      'Mampu mengevaluasi tindakan dan gagasan yang sudah dimiliki serta mengetahui kesesuaian dengan kebutuhan masyarakat umum',
    ],
  },
  {
    dimensi: 'Bergotong Royong',
    sub_elements: [
      'Kerjasama, komunikasi untuk mencapai tujuan Bersama, saling ketergantungan positif dan koordinasi sosial',
      'Tanggap terhadap lingkungan, persepsi sosial',
      'Membagi peran dan menyelaraskan tindakan dalam kelompok supaya tercipta keselarasan dan keterbukaan dalam berbagi dengan kelompok.',
    ],
  },
]

export function formatP5PredikatLabel(code: string | null | undefined) {
  if (!code || code === 'FALSE') return '-'
  // Compared without outer spaces and in capitals. A code that is not in the list is printed just
  // as it was stored.
  const known = P5_KUALIFIKASI.find((one) => one === code.trim().toUpperCase())
  return known ? p5PredikatLabel(known) : code
}

/**
 * Stands in for the sub-elements where the ratings of a dimension name none.
 */
const tookPart = 'Telah melaksanakan rangkaian projek profil pelajar Pancasila.'

function dimensionsOf(ratings: P5NilaiSiswa[]) {
  // The copies are shallow: their `sub_elements` are still the arrays of the exported constant, so
  // nobody may change them in place.
  if (!ratings.length) return P5_SAMPLE_DIMENSI.map((blank) => ({ ...blank, predikat: '-', catatan: '-' }))
  const nameOf = ({ dimensi }: P5NilaiSiswa) => dimensi || 'Dimensi'
  // A Set keeps the order of first appearance, so the dimensions follow the order of the ratings.
  // Grouping and filtering both use `nameOf`, which gathers ratings without a dimension under
  // 'Dimensi'.
  return [...new Set(ratings.map(nameOf))].map((dimensi) => {
    const rows = ratings.filter((row) => nameOf(row) === dimensi)
    const elements = [...new Set(rows.map(({ sub_elemen }) => sub_elemen).filter(Boolean))]
    // One grade and one note stand for the whole dimension. Each is the first that is not empty,
    // so they can come from different rows: if the first row has only a note and the second only a
    // grade, both are shown.
    return {
      dimensi,
      sub_elements: elements.length ? elements : [tookPart],
      predikat: formatP5PredikatLabel(rows.find(({ kualifikasi }) => kualifikasi)?.kualifikasi),
      catatan: orDash(rows.find(({ catatan_proses }) => catatan_proses)?.catatan_proses),
    }
  })
}

function pageOf(project: P5Projek | undefined, ratings: P5NilaiSiswa[]) {
  const { tema, cleanDesc } = parseP5Deskripsi(project?.deskripsi)
  // The editor's default theme is nothing that this project was given.
  const isTagged = /\[Tema:\s*[^\s\]]/i.test(project?.deskripsi ?? '')
  // The project's own theme goes first, then one tagged in its description, then that of the first
  // rating's project. An empty tag such as `[Tema: ]` does not count as tagged.
  return {
    tema: orDash(project?.tema || (isTagged ? tema : ratings[0]?.Projek.tema)),
    judul: orDash(project?.judul),
    deskripsi: orDash(cleanDesc),
    dimensions: dimensionsOf(ratings),
  }
}

/**
 * Makes 'Bergotong Royong' and 'Gotong Royong' the same name, 'gotong royong', so that either
 * spelling finds the other.
 */
const plain = (dimensi: string) => dimensi.trim().toLowerCase().replace('bergotong', 'gotong')

/** A dimension that the project has had, and that its ratings can no longer be changed in. Other names may be older ones. */
function isGivenUp({ deskripsi }: P5Projek, dimensi: string) {
  const isOf = (name: string) => plain(name) === plain(dimensi)
  // Without a `[Dimensi:` tag nothing counts as given up, and neither does a dimension that the
  // tag still lists.
  if (!/\[Dimensi:/i.test(deskripsi) || parseP5Deskripsi(deskripsi).dimensiList.some(isOf)) return false
  return P5_DIMENSI_LIST.some(({ id }) => isOf(id))
}

/** A page for each project in which the student was rated, so that no rating stands under another's title. */
function pagesOf({ projects, ratings, detail }: P5Sources) {
  // A rating may name its project by the title alone.
  const isOf = (project: P5Projek, { Projek }: P5NilaiSiswa) =>
    Projek.id ? Projek.id === project.id : Projek.judul === project.judul
  const ratingsIn = (project: P5Projek) =>
    ratings.filter((rating) => isOf(project, rating) && !isGivenUp(project, rating.dimensi))
  // A project whose ratings all belong to given-up dimensions gets no page. The pages keep the
  // order of `projects`.
  const rated = projects.filter((project) => ratingsIn(project).length > 0)
  if (rated.length) return rated.map((project) => pageOf(project, ratingsIn(project)))
  // Nobody rated the student, so the blank form carries the project whose team includes the
  // student's class, or else the first project. With no projects at all `pageOf` gets undefined
  // and fills the texts with dashes.
  const ofClass = projects.find(({ tim }) =>
    tim.some(({ kelas }) => kelas.some(({ id }) => id === detail.siswa.kelas_id)),
  )
  return [pageOf(ofClass ?? projects[0], [])]
}

function dayOf(settings: RaporYearSettings | null, tahun: string, semester: string) {
  // '2025/2026' gives 2025, the year in which the school year begins. A name that does not start
  // with four digits falls back to 2025.
  const year = Number(/^\d{4}/.exec(tahun)?.[0] ?? 2025)
  const isEven = isEvenSemester(semester)
  const set = [settings?.tanggal_rapor_p5, settings?.tanggal_rapor]
  // A day from the settings counts only if it lies in the report's semester, and the day set for
  // P5 is tried before the general one. After `issueDayOf` a fixed day is the last resort: for
  // '2025/2026' that is 2026-06-24 in the even semester and 2025-12-22 in the odd one.
  return (
    set.find((day) => day && isOfSemester(day, `${year}`, isEven)) ||
    issueDayOf(settings, isEven) ||
    (isEven ? `${year + 1}-06-24` : `${year}-12-22`)
  )
}

type P5Sources = {
  detail: RaporDetail
  /** Those of the report's semester. */
  projects: P5Projek[]
  /** The student's, of any semester. */
  ratings: P5NilaiSiswa[]
}

/**
 * Derived from the function, so a change to the object it returns also changes the type for
 * whoever draws the card.
 */
export type P5Card = ReturnType<typeof p5CardOf>

export function p5CardOf(sources: P5Sources, known: RaporSchool, given: PeriodNames = {}) {
  const school = schoolOf(sources.detail, known)
  const { siswa, wali_kelas } = sources.detail
  const { settings } = school
  const { tahun, semester } = periodNamesOf(sources.detail, given, settings)
  // Programme and concentration fill in for each other: where only one is recorded, both rows of a
  // vocational school show it.
  const programme = orDash(siswa.program_keahlian || siswa.konsentrasi_keahlian)
  const day = dayOf(settings, tahun, semester)
  // Each identity row holds label, value, label, value, and this order has to be kept. Vocational
  // schools get four rows; others get three, with class and semester sharing the last.
  return {
    nama: siswa.nama_siswa,
    semester,
    identity: [
      ['Nama Peserta Didik', orDash(siswa.nama_siswa).toUpperCase(), 'Fase', faseOf(siswa.tingkat)],
      [
        'NIS/NISN',
        `${orDash(siswa.nis)} / ${orDash(siswa.nisn)}`,
        'Satuan Pendidikan',
        orDash(school.nama).toUpperCase(),
      ],
      ...(isVocational(school.jenjang)
        ? [
            ['Kelas', orDash(siswa.kelas), 'Program Keahlian', programme],
            ['Semester', orDash(semester), 'Konsentrasi Keahlian', siswa.konsentrasi_keahlian || programme],
          ]
        : [['Kelas', orDash(siswa.kelas), 'Semester', orDash(semester)]]),
    ],
    pages: pagesOf(sources),
    signing: {
      place: school.kota,
      date: formatTanggalIndonesia(day),
      homeroom: wali_kelas,
      principal: issuerOf(school).principal,
    },
  }
}

/** `a.   Kerja sama` */
export const lettered = (element: string, place: number) => `${String.fromCharCode(97 + place)}.   ${element}`
