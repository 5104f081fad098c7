/*
 * Sorts school subjects by patterns in their code and name: into one of four groups, in or out of
 * a major, in or out of a grade, and to a rank in a fixed order. The checks work on the code and
 * name that words or wordsOf prepare. In the major and grade checks, a stored jurusan_id or
 * tingkat outweighs the patterns. isMapelForTingkat takes the major check as a callback, so its
 * caller supplies the majors and the selection.
 */
import * as kind from './keywords'
import { matching, words, wordsOf, type Named, type Words } from './keywords'

export const KELOMPOK = {
  UMUM: 'MATA PELAJARAN UMUM',
  KEJURUAN: 'MATA PELAJARAN KEJURUAN',
  PILIHAN: 'MATA PELAJARAN PILIHAN',
  MULOK: 'MUATAN LOKAL',
} as const

export type GroupKey = keyof typeof KELOMPOK
export type KelompokMapel = (typeof KELOMPOK)[GroupKey]

export type Subject = Named & {
  id: string
  tingkat?: number | null
  kelompok?: string | null
  jurusan_id?: string | null
}
export type Major = {
  id: string
  kode?: string | null
  singkatan?: string | null
  nama?: string | null
  durasi_jurusan?: string | null
}

/**
 * Full names are not keys here, so fullKelompok returns them as they stand, while a missing group
 * counts as UMUM.
 */
const shortCodes = new Map<string, string>([
  ...Object.entries(KELOMPOK),
  ['NASIONAL', KELOMPOK.UMUM],
  ['LOKAL', KELOMPOK.MULOK],
  ['MUATAN_LOKAL', KELOMPOK.MULOK],
])

/** The full name of a row's group, which may be stored as a short code. */
export const fullKelompok = (kelompok?: string | null) => shortCodes.get(kelompok || 'UMUM') ?? kelompok!

const madrasah: Record<string, string> = { MI: 'SD', MTS: 'SMP', MA: 'SMA', MAK: 'SMK' }

/** A madrasah follows the standard of the school level that it equals. */
export const standardLevel = (jenjang: string) => madrasah[jenjang.toUpperCase()] ?? jenjang.toUpperCase()

/**
 * A final -K counts only at the end of the code, but a department may be followed by more: both
 * MTK-K and KK-RPL-1 match.
 */
const hasDepartment = /-K$|-(RPL|TKJ|AKL|MPLB|DKV|TBSM|TKR|TP|PHT|KUL|TITL|DPIB|FKK|TPL|ATPH|BD|PH|KL|TB|TAV|TOI)/
const isLocal = matching(/^M-/, /bahasa (sunda|jawa|bali|madura)|muatan lokal|plh|kesenian daerah|kepariwisataan/)
const isEnglish = matching(/^ING(-|$)/, /bahasa inggris|english/)
const isElective = matching(
  /PILIHAN|MPP|KAI|^SENI_|^(FIS|KIM|BIO|EKO|SOS|GEO|ANTRO|JPN|ZHO|DEU|FRA|KOR)$/,
  /seni (musik|rupa|tari|teater)|pilihan|tingkat lanjut|[kc]oding|mpp/,
)

/**
 * The first match wins, so vocational codes are settled before local and elective names are looked
 * at. English is elective at primary level only: ING gives PILIHAN for MI, which equals SD, but
 * UMUM for SMP.
 */
export function classifyMapelKelompok(kode?: string | null, nama?: string | null, jenjang = ''): KelompokMapel {
  const subject = words(kode, nama)
  const isVocational = [kind.isDdpk, kind.isPkl, kind.isPkk, kind.isKk].some((test) => test(subject))
  if (isVocational || hasDepartment.test(subject.code)) return KELOMPOK.KEJURUAN
  if (isLocal(subject)) return KELOMPOK.MULOK
  if (isElective(subject) || (standardLevel(jenjang) === 'SD' && isEnglish(subject))) return KELOMPOK.PILIHAN
  return KELOMPOK.UMUM
}

const departments =
  'TKJ RPL AKL MPLB DKV TBSM TKR TP TM PHT KUL TITL DPIB FKK TPL ATPH BD TOI TAV PH KL TB NKN NKPI AK MP TSM TKRO'.split(
    ' ',
  )

/**
 * A code counts between separators or straight after one of the prefixes: TKJ is found in KK-TKJ
 * and in KKTKJ, but PH is not found in ALPHA.
 */
const standsAsWord = (code: string, text: string) =>
  text.split(/[-_\s]/).includes(code) || ['DDPK', 'KK', 'MPP'].some((prefix) => text.includes(prefix + code))

/**
 * A missing or empty code yields [], which flatMap drops. Kept, it would be contained in every
 * department and make each one fit.
 */
const codesOf = (major?: Major) => [major?.kode, major?.singkatan].flatMap((code) => code?.toUpperCase() || [])

/**
 * A stored jurusan_id settles the question, and with no major selected such a subject counts as
 * another's. Otherwise the text decides: a subject that mentions neither a known department nor
 * another major's code is open to all majors.
 */
export function isOtherJurusanMapel(
  subject: Subject,
  majorsApply: boolean,
  majors: Major[],
  selectedId?: string | null,
) {
  if (!majorsApply) return false
  if (subject.jurusan_id) return subject.jurusan_id !== selectedId
  if (!selectedId) return false
  const { code, name } = wordsOf(subject)
  const texts = [code, name.toUpperCase()]
  const named = departments.filter((department) => texts.some((text) => standsAsWord(department, text)))
  // Two letters occur by chance: "KL" in "PKL".
  const isMentioned = (short: string) =>
    texts.some((text) => (short.length > 2 ? text.includes(short) : standsAsWord(short, text)))
  const others = majors.filter(({ id }) => id !== selectedId)
  if (!named.length && !others.flatMap(codesOf).some(isMentioned)) return false
  const selected = majors.find(({ id }) => id === selectedId)
  // Containment is tested both ways, so a major coded TKRO fits the department TKR, and one coded
  // TKR fits TKRO.
  const fits = (department: string) =>
    codesOf(selected).some((own) => own.includes(department) || department.includes(own)) ||
    !!selected?.nama?.toUpperCase().includes(department)
  // The named list can be empty here only when another major's own code was mentioned; then
  // nothing fits and the answer is true.
  return !named.some(fits)
}

/**
 * The grade must end the code after a separator, or follow "kelas" or stand in brackets in the
 * name. The lookahead keeps "kelas x" from matching inside "kelas xi".
 */
const marker = (grade: string, grades: number[]) => ({
  grades,
  isOn: matching(
    new RegExp(`[-_\\s](${grade})$`, 'i'),
    new RegExp(`kelas (${grade})(?![\\p{L}\\d])| \\((${grade})\\)`, 'u'),
  ),
})
const markers = [marker('10|x', [10]), marker('11|xi', [11]), marker('12|xii', [12, 13])]

const isSport = matching(/^PJOK/, /pjok|jasmani|olahraga/)
const isHistory = matching(/^SEJ/, /sejarah/)
const firstYearOnly = [kind.isNarrowDdpk, kind.isIpas, kind.isInformatics, kind.isArtsLesson]
/**
 * Kinds of subject that each vocational grade leaves out; a grade without an entry leaves out
 * none.
 */
const notInVocationalGrade: Record<number, ((subject: Words) => boolean)[]> = {
  10: [kind.isPkl, kind.isPkk, kind.isKk, kind.isMpp],
  11: [...firstYearOnly, kind.isPkl],
  12: [...firstYearOnly, isSport, isHistory],
  13: [...firstYearOnly, isSport, isHistory],
}
const vocationalOnly = [kind.isPkl, kind.isPkk, kind.isKk, kind.isNarrowDdpk]

/**
 * The checks run from major to stored grade, then to grade marks in the text, then to the lists by
 * kind. A stored tingkat ends the matter: a subject stored for 11 stays in 11 even if the list for
 * 11 would drop it.
 */
export function isMapelForTingkat<S extends Subject>(
  subject: S,
  tingkat: number,
  isVocational: boolean,
  isOtherMajor: (subject: S) => boolean,
) {
  if (isOtherMajor(subject)) return false
  if (subject.tingkat) return Number(subject.tingkat) === tingkat
  const texts = wordsOf(subject)
  if (markers.some(({ isOn, grades }) => isOn(texts) && !grades.includes(tingkat))) return false
  return !(isVocational ? (notInVocationalGrade[tingkat] ?? []) : vocationalOnly).some((test) => test(texts))
}

/**
 * The position gives the rank and the first hit wins, so moving an entry changes the ranks of
 * those around it.
 */
const order: [code: RegExp, name: RegExp, group?: KelompokMapel][] = [
  [/^(PAI|PAKB|PAKATB|PAHB|PABB|PAKHB|PAIBP)(-|$)/, /agama/],
  [/^PP(-|$)/, /pancasila/],
  [/^IND(-|$)/, /bahasa indonesia/],
  [/^PJOK(-|$)/, /jasmani|pjok/],
  [/^SEJ(-|$)/, /sejarah/],
  [/^SENI(-|$)/, /seni|prakarya/],
  [/^MTK(-|$)/, /matematika/],
  [/^(IPAS?|FIS|KIM|BIO)(-|$)/, /projek ipas|ilmu pengetahuan alam/],
  [/^(IPS|GEO|SOS|EKO|ANTRO)(-|$)/, /ilmu pengetahuan sosial/],
  [/^ING(-|$)/, /bahasa inggris/],
  [/^INF(-|$)/, /informatika/],
  [/^DASAR-KEJURUAN$|^(KK|PKK|PKL)(-|$)/, /konsentrasi|praktik kerja|dasar-dasar/, KELOMPOK.KEJURUAN],
  [/^KODING-AI$|^PILIHAN(-|$)/, /pilihan/, KELOMPOK.PILIHAN],
  [/^MULOK(-|$)/, /muatan lokal/, KELOMPOK.MULOK],
]

/** A subject's place in the national order, from 1 to 15. */
export function getMapelOrderRank(row: Named & { kelompok?: string | null }) {
  const subject = wordsOf(row)
  // The fallback is a string, so a row without a group cannot equal the undefined group of the
  // entries that name none.
  const own = row.kelompok?.toUpperCase() ?? ''
  // findIndex counts from 0, so MTK at index 6 ranks 7. No hit gives -1 + 1 = 0, which || turns
  // into 14 + 1 = 15.
  return (
    order.findIndex(([code, name, group]) => matching(code, name)(subject) || own === group) + 1 || order.length + 1
  )
}
