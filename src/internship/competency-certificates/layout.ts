// What the documents say and where, in millimetres and points. The sheets on screen and the drawn PDF both follow it.
import type { UkkEdition } from '@/internship/competency-exam/rules'
import type { TextStyle } from '@/print/pdf/writer'

import type { UkkCertificateData } from './rules'

type Rgb = [number, number, number]
/** `gap` is the distance from the line before. */
export type Line = Pick<TextStyle, 'bold' | 'italic' | 'step'> & {
  /**
   * Printed as it stands. Upper case and prefixes are applied where the line is built.
   */
  words: string
  size: number
  gap: number
  color?: Rgb
}

const dark: Rgb = [15, 23, 42]
const grey: Rgb = [51, 65, 85]
const ink: Rgb = [30, 41, 59]
export const soft: Rgb = [71, 85, 105]

/** The band along the left edge: polygons, later ones over earlier ones. */
export const band: [colour: Rgb, corners: string][] = [
  [[56, 189, 248], '0,0 14,0 38,76 0,106'],
  [[14, 165, 233], '0,0 38,76 24,106 0,106'],
  [[251, 146, 60], '0,106 22,74 36,126 0,194'],
  [[234, 88, 12], '0,106 36,126 24,174'],
  [[244, 63, 94], '0,194 42,162 26,254 0,297'],
]

/**
 * An Indonesian line with its English counterpart 3.8 mm below. The pair moves the page on by
 * `gap` plus 3.8, so a gap of 8.5 takes 12.3 mm.
 */
const bilingual = (indonesian: string, english: string, gap: number): Line[] => [
  { words: indonesian, size: 8.5, color: grey, gap },
  { words: english, size: 8, italic: true, color: grey, gap: 3.8 },
]
const strong = (words: string, size: number, gap: number): Line => ({ words, size, gap, bold: true, color: dark })

/**
 * The front of the certificate from top to bottom. Each gap counts from the line before, so adding
 * or removing a line shifts everything under it. Without wrapping the gaps add up to 112 mm, or
 * 116 mm with the English assignment title. The signatures follow after the last line, so extra
 * height here moves them down too.
 */
export function frontLines({ siswa, ukk, ...data }: UkkCertificateData, edition: UkkEdition): Line[] {
  // Trimmed first, since a leading space would otherwise be taken for the first letter. `SANGAT
  // KOMPETEN` is shown as `Sangat kompeten`; the predicate in the data stays unchanged.
  const predicate = ukk.predikat.trim()
  return [
    strong(edition.titleId, 13, 0),
    { ...strong(edition.titleEn, 15.5, 5.5), italic: true, color: [0, 102, 255] },
    { words: `Nomor : ${data.nomor_sertifikat}`, size: 8.5, color: ink, gap: 6 },
    ...bilingual(edition.statementId, edition.statementEn, 8.5),
    strong(siswa.nama_siswa.toUpperCase(), 15, 7.5),
    { words: `NISN: ${siswa.nisn}`, size: 8.5, color: grey, gap: 4.5 },
    ...bilingual(edition.hasTakenId, edition.hasTakenEn, 6.5),
    ...bilingual(edition.competencyPrefixId, edition.competencyPrefixEn, 5.5),
    strong(siswa.konsentrasi_keahlian, 11, 5.5),
    ...bilingual('pada Judul Penugasan', 'on Assignment', 5.5),
    { ...strong(ukk.judul_penugasan, 10.5, 5.5), step: 4.5 },
    ...(ukk.judul_penugasan_en
      ? [{ words: ukk.judul_penugasan_en, size: 8, italic: true, color: soft, gap: 4, step: 4 }]
      : []),
    ...bilingual('dengan predikat', 'with achievement level', 5.5),
    strong(predicate.charAt(0).toUpperCase() + predicate.slice(1).toLowerCase(), 12, 5.5),
    strong(ukk.predikat_en, 11, 4.5),
    { words: edition.klausulMasaBerlakuId, size: 8, color: grey, gap: 6 },
    { words: edition.klausulMasaBerlakuEn, size: 7.5, italic: true, color: grey, gap: 3.5 },
    { words: data.tanggal_terbit, size: 8.5, color: ink, gap: 7.5 },
  ]
}

/**
 * A signing block: the lines over the signature, the signature, and the lines under it. Both lists
 * start with a gap of 0, because whoever draws the block decides where each begins. Without a
 * signature the space stays open for signing by hand.
 */
export type Signer = { above: Line[]; signature?: string | null; below: Line[] }

const plain = (words: string, size: number, gap: number): Line => ({ words, size, gap })
const english = (words: string, size: number, gap: number): Line => ({ words, size, gap, italic: true })

/**
 * Order matters: the PDF places the signers by index, here the principal on the left and the
 * external examiner on the right. The two `above` lists may differ in length, as the drawing lines
 * up the signatures under the longer one.
 */
export const frontSigners = ({ sekolah, ukk }: UkkCertificateData, edition: UkkEdition): Signer[] => [
  {
    above: [
      plain(`${edition.labelTtdKepalaSekolah} ${sekolah.nama.toUpperCase()}`, 8, 0),
      english(`${edition.labelTtdKepalaSekolahEn} ${sekolah.nama.toUpperCase()}`, 7.5, 3.5),
    ],
    signature: ukk.ttd_kepala_sekolah,
    below: [
      strong(sekolah.kepala_sekolah, 8.5, 0),
      plain('Kepala Sekolah', 8, 3.5),
      english('School Principal', 7.5, 3.3),
    ],
  },
  {
    above: [strong(ukk.mitra_nama.toUpperCase(), 8.5, 0)],
    signature: ukk.ttd_asesor_eksternal,
    below: [
      strong(ukk.asesor_eksternal, 8.5, 0),
      plain('Penguji Eksternal', 8, 3.5),
      english('External Assessor', 7.5, 3.3),
    ],
  },
]

export const backTitle: Line[] = [
  strong('DAFTAR UNIT KOMPETENSI', 12, 0),
  { ...english('List of Competency Unit', 10, 5), color: soft },
]

/**
 * Internal examiner left, external right, matched to the columns by index. The external signature
 * is the same one as on the front.
 */
export const backSigners = ({ sekolah, ukk }: UkkCertificateData): Signer[] => [
  {
    above: [plain('Penguji Internal', 8.5, 0), english('Internal Assessor', 8, 3.5)],
    signature: ukk.ttd_asesor_internal,
    below: [strong(ukk.asesor_internal, 8.5, 0), plain(`(${sekolah.nama})`, 8, 3.8)],
  },
  {
    above: [plain('Penguji Eksternal', 8.5, 0), english('External Assessor', 8, 3.5)],
    signature: ukk.ttd_asesor_eksternal,
    below: [strong(ukk.asesor_eksternal, 8.5, 0), plain(`(${ukk.mitra_nama})`, 8, 3.8)],
  },
]

/**
 * The back of the certificate takes the first two columns and the letter all three, so the verdict
 * column has to stay last. The line break puts the English heading under the Indonesian one.
 */
export const unitHeads = ['Kode Unit\nUnit Code', 'Judul Unit\nUnit Title', 'Keterangan\nInformation']

/**
 * The letter's wording, split into the parts that are drawn one after another. `facts` become
 * label and value pairs, printed in the order in which the keys are written here. Unlike the
 * certificate, the letter has a single signer.
 */
export const letterText = ({ sekolah, siswa, ukk, ...data }: UkkCertificateData) => ({
  title: [
    strong('SURAT KETERANGAN', 13, 0),
    strong('TELAH MENGIKUTI UJI KOMPETENSI KEAHLIAN', 11, 5),
    plain(`Nomor : ${data.nomor_surat}`, 9, 4.5),
  ],
  opening: `Kepala ${sekolah.nama} menerangkan bahwa :`,
  facts: Object.entries({ Nama: siswa.nama_siswa, NISN: siswa.nisn, 'Program Keahlian': siswa.program_keahlian }),
  sentence: `Telah mengikuti uji kompetensi keahlian pada paket ${ukk.judul_penugasan} dengan keterangan pada unit di bawah ini :`,
  closing: 'Demikian surat keterangan ini kami sampaikan untuk di pergunakan sebagaimana mestinya.',
  signer: {
    above: [plain(data.tanggal_terbit, 9.5, 0), plain('Kepala SMK,', 9.5, 4.5)],
    signature: ukk.ttd_kepala_sekolah,
    below: [strong(sekolah.kepala_sekolah, 9.5, 0), plain(`NIP. ${sekolah.nip_kepala}`, 8.5, 4)],
  },
})
