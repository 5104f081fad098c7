// The editions of the competency exam's guideline: what a certificate says, and which score earns which predicate.
export * from './schemes'

const predicates = {
  sangatKompeten: { labelId: 'Sangat Kompeten', labelEn: 'Very Competent', badgeClass: 'green' },
  kompeten: { labelId: 'Kompeten', labelEn: 'Competent', badgeClass: 'blue' },
  cukupKompeten: { labelId: 'Cukup Kompeten', labelEn: 'Fairly Competent', badgeClass: 'amber' },
  belumKompeten: { labelId: 'Belum Kompeten', labelEn: 'Not Yet Competent', badgeClass: 'red' },
} as const

type Band = keyof typeof predicates
type Colour = (typeof predicates)[Band]['badgeClass']
export type UkkPredicateBand = { min: number; max: number; labelId: string; labelEn: string; badgeClass: Colour }

export const UKK_PREDICATES = Object.values(predicates)

/** The predicate that a stored word names, however it is written. */
export const predicateNamed = (word?: string | null) =>
  UKK_PREDICATES.find(({ labelId }) => labelId.toLowerCase() === word?.trim().toLowerCase())

/** Who has failed gets no certificate, but a letter that says so. */
export const isPassed = (word?: string | null) => predicateNamed(word) !== predicates.belumKompeten

const band = (name: Band, min: number, max: number): UkkPredicateBand => ({ ...predicates[name], min, max })

const ownBands = (kompeten: number, cukup: number) => ({
  sangatKompeten: band('sangatKompeten', 91, 100),
  kompeten: band('kompeten', kompeten, 90),
  cukupKompeten: band('cukupKompeten', cukup, kompeten - 1),
  belumKompeten: band('belumKompeten', 0, cukup - 1),
})

type LspBands = Record<'kompeten' | 'belumKompeten', UkkPredicateBand> & { sangatKompeten?: UkkPredicateBand }

const passOrFail: LspBands = {
  kompeten: { ...band('kompeten', 75, 100), badgeClass: 'green' },
  belumKompeten: band('belumKompeten', 0, 74),
}

const standards = 'Peraturan Pemerintah No. 4 Tahun 2022 tentang Standar Nasional Pendidikan'
const assessment = 'Permendikbudristek No. 21 Tahun 2022 tentang Standar Penilaian Pendidikan'
const spectrum = 'Kepmendikbudristek No. 244/M/2024 tentang Spektrum Keahlian SMK'

const newest = {
  id: '2026',
  label: 'Pedoman Kemendikdasmen 2026 (Resmi Terbaru)',
  tahunAjaranDefault: '2025/2026',
  dasarHukum: [
    standards,
    'Permendikdasmen No. 1 Tahun 2024 tentang Organisasi & Tata Kerja Kemendikdasmen',
    assessment,
    spectrum,
    'Perpres No. 188 Tahun 2024 tentang Kementerian Pendidikan Dasar dan Menengah',
    'Surat Keputusan Direktur SMK tentang Pedoman Penyelenggaraan UKK 2026 (5 Jan 2026)',
  ],
  masaBerlakuTahun: 3,
  klausulMasaBerlakuId: 'Sertifikat ini berlaku untuk : 3 (tiga) Tahun',
  klausulMasaBerlakuEn: 'This certificate is valid for : 3 (three) Years',
  titleId: 'SERTIFIKAT KOMPETENSI',
  titleEn: 'COMPETENCY CERTIFICATE',
  statementId: 'Dengan ini menyatakan bahwa,',
  statementEn: 'Hereby declare that',
  hasTakenId: 'Telah mengikuti Uji Kompetensi Keahlian',
  hasTakenEn: 'Has taken the skills competency test',
  competencyPrefixId: 'pada Kompetensi /Konsentrasi Keahlian',
  competencyPrefixEn: 'on Competency of',
  labelTtdKepalaSekolah: 'Atas nama',
  labelTtdKepalaSekolahEn: 'On behalf of',
  /** For an exam that the school holds itself. */
  thresholdMandiri: ownBands(75, 61),
  /** For one held by a certification body. */
  thresholdLsp: passOrFail,
}

export type UkkEdition = typeof newest

export const UKK_EDITIONS: Record<'2026' | '2025' | '2023_2024', UkkEdition> = {
  2025: {
    ...newest,
    id: '2025',
    label: 'Pedoman Kemendikbudristek TA 2024/2025 (Transisi Spektrum)',
    tahunAjaranDefault: '2024/2025',
    dasarHukum: ['Permendikbudristek No. 12 Tahun 2024 tentang Kurikulum Merdeka Nasional', spectrum],
    statementEn: 'This is to certify that',
    hasTakenEn: 'has taken the skills competency test',
    competencyPrefixId: 'pada Konsentrasi Keahlian',
    competencyPrefixEn: 'in Concentration of',
    thresholdMandiri: ownBands(75, 65),
  },
  2026: newest,
  '2023_2024': {
    ...newest,
    id: '2023_2024',
    label: 'Pedoman Kemendikbudristek TA 2023/2024 (e-Rapor SMK v6)',
    tahunAjaranDefault: '2023/2024',
    dasarHukum: [
      standards,
      assessment,
      'Kepmendikbudristek No. 262/M/2022 tentang Pedoman Penerapan Kurikulum',
      'Pedoman Penyelenggaraan Uji Kompetensi Keahlian SMK Tahun 2023',
    ],
    titleEn: 'CERTIFICATE OF COMPETENCY',
    statementEn: 'This is to certify that',
    hasTakenEn: 'has taken the competency test',
    competencyPrefixId: 'pada Kompetensi Keahlian',
    competencyPrefixEn: 'in Competency of',
    thresholdMandiri: ownBands(80, 70),
    thresholdLsp: {
      sangatKompeten: band('sangatKompeten', 91, 100),
      kompeten: band('kompeten', 80, 90),
      belumKompeten: band('belumKompeten', 0, 79),
    },
  },
}

export const listUkkEditions = () => Object.values(UKK_EDITIONS).map(({ id, label }) => ({ id, label }))

/** The edition that a key, a school year or any other text means. */
export function getUkkEdition(key?: string | null): UkkEdition {
  // "2025/2026" holds the name of the edition before its own.
  const ofYear = Object.values(UKK_EDITIONS).find(({ tahunAjaranDefault }) => tahunAjaranDefault === key)
  if (ofYear) return ofYear
  const plain = (key ?? '').toLowerCase().replace(/[^a-z0-9]/g, '_')
  if (/2022|2023|22_23|23_24/.test(plain)) return UKK_EDITIONS['2023_2024']
  return UKK_EDITIONS[/2024|2025|24_25/.test(plain) ? 2025 : 2026]
}

export function getUkkPredikat(score: number | string, edition: string | null = '2026', lspMode = false) {
  const { thresholdLsp, thresholdMandiri } = getUkkEdition(edition)
  const bands = lspMode ? thresholdLsp : thresholdMandiri
  const reached = Object.values(bands).find(({ min }) => (Number(score) || 0) >= min) ?? bands.belumKompeten
  const { labelId: predikatId, labelEn: predikatEn, badgeClass } = reached
  return { predikatId, predikatEn, badgeClass, isKompeten: reached !== bands.belumKompeten }
}

export const editionShortLabel = (id?: string | null) => (id ? getUkkEdition(id).label.replace(/\s*\(.*\)/, '') : '—')

type Score = number | null | undefined

/** Seven parts practice and three parts theory; without a theory score, the practical one. */
export function finalScoreOf(scores: { nilai_praktik?: Score; nilai_teori?: Score; nilai_akhir?: Score }) {
  const { nilai_praktik: practice = null, nilai_teori: theory = null, nilai_akhir } = scores
  // Whole factors: 0.7 and 0.3 would leave some halves just below the half.
  return nilai_akhir ?? (practice === null || theory === null ? practice : Math.round((practice * 7 + theory * 3) / 10))
}
