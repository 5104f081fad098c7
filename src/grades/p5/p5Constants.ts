/** From the lowest to the highest. */
export const P5_KUALIFIKASI = ['BB', 'MB', 'BSH', 'SB'] as const
/**
 * The codes as a union, drawn from the array. Both `satisfies Record` tables below need an entry
 * for each member, so a code added to the array stops them compiling until it has a name and a
 * description.
 */
export type P5Kualifikasi = (typeof P5_KUALIFIKASI)[number]

/** Of a student who has not been rated. */
export const P5_DEFAULT_KUALIFIKASI: P5Kualifikasi = 'BSH'

export const P5_PREDIKAT_NAMA = {
  SB: 'Sangat Berkembang',
  BSH: 'Berkembang Sesuai Harapan',
  MB: 'Mulai Berkembang',
  BB: 'Belum Berkembang',
} satisfies Record<P5Kualifikasi, string>

/** `Sangat Berkembang (SB)` */
export const p5PredikatLabel = (code: P5Kualifikasi) => `${P5_PREDIKAT_NAMA[code]} (${code})`

export const P5_PREDIKAT_DESKRIPSI = {
  SB: 'Siswa mengembangkan kemampuannya melampaui harapan',
  BSH: 'Siswa telah mengembangkan kemampuan hingga berada dalam tahap ajek',
  MB: 'Siswa mulai menunjukkan peningkatan kemampuan pada aspek ini',
  BB: 'Siswa masih membutuhkan bimbingan dalam mengembangkan kemampuannya',
} satisfies Record<P5Kualifikasi, string>

/**
 * The name is the id, the label and the text that goes into the `Dimensi` tag. It must be spelled
 * the same in the themes and the sub-elements below, and must not hold `|`, a comma or `]`, at
 * which `parseP5Deskripsi` splits or ends the tag.
 */
const dimension = (name: string, desc: string) => ({ id: name, label: name, desc })

export const P5_DIMENSI_LIST = [
  dimension('Mandiri', 'Regulasi diri, inisiatif, dan percaya diri'),
  dimension('Gotong Royong', 'Kolaborasi, kepedulian sosial, dan berbagi'),
  dimension('Kreatif', 'Gagasan orisinal, karya nyata, dan keluwesan berpikir'),
  dimension('Bernalar Kritis', 'Memperoleh info, analisis penalaran, dan refleksi'),
  dimension('Berkebinekaan Global', 'Mengenal budaya, komunikasi interkultural, refleksi'),
  dimension('Beriman & Bertakwa', 'Akhlak beragama, pribadi, sesama, dan alam'),
]

/** The themes, each with the dimensions that suit it. */
export const P5_TEMA_DIMENSI: Record<string, string[]> = {
  Kewirausahaan: ['Mandiri', 'Gotong Royong', 'Kreatif'],
  Kebekerjaan: ['Mandiri', 'Gotong Royong', 'Bernalar Kritis'],
  'Gaya Hidup Berkelanjutan': ['Beriman & Bertakwa', 'Bernalar Kritis', 'Gotong Royong'],
  'Kearifan Lokal': ['Berkebinekaan Global', 'Kreatif', 'Gotong Royong'],
  'Bhinneka Tunggal Ika': ['Berkebinekaan Global', 'Beriman & Bertakwa', 'Gotong Royong'],
  'Bangunlah Jiwa dan Raganya': ['Beriman & Bertakwa', 'Mandiri', 'Gotong Royong'],
  'Suara Demokrasi': ['Bernalar Kritis', 'Berkebinekaan Global', 'Gotong Royong'],
  'Rekayasa dan Teknologi': ['Bernalar Kritis', 'Kreatif', 'Mandiri'],
}

/**
 * `Object.keys` keeps the order in which these names are written above, so moving a theme there
 * moves it in this list too.
 */
export const P5_TEMA_LIST = Object.keys(P5_TEMA_DIMENSI)
export const P5_FASE_LIST = ['Fase A', 'Fase B', 'Fase C', 'Fase D', 'Fase E', 'Fase F']

/**
 * The whole sentence is the value as well as the label. Rewording one therefore changes the value,
 * and a rating that holds the old text matches no option any more.
 */
const options = (...texts: string[]) => texts.map((value) => ({ value, label: value }))

export const P5_SUB_ELEMEN_OPTIONS: Record<string, { value: string; label: string }[]> = {
  Mandiri: options(
    'Mengenali kualitas dan minat diri serta tantangan yang dihadapi',
    'Menunjukkan inisiatif dan bekerja secara mandiri',
    'Mengembangkan pengendalian dan disiplin diri',
    'Percaya diri, tangguh, dan adaptif',
  ),
  'Gotong Royong': options(
    'Komunikasi untuk mencapai tujuan bersama',
    'Kerja sama',
    'Koordinasi sosial',
    'Tanggap terhadap lingkungan sosial',
  ),
  Kreatif: options(
    'Menghasilkan gagasan yang orisinal',
    'Menghasilkan karya dan tindakan yang orisinal',
    'Memiliki keluwesan berpikir dalam mencari alternatif solusi',
  ),
  'Bernalar Kritis': options(
    'Mengajukan pertanyaan',
    'Mengidentifikasi, mengklarifikasi, dan mengolah informasi dan gagasan',
    'Menganalisis dan mengevaluasi penalaran',
    'Merefleksi dan mengevaluasi pemikirannya sendiri',
  ),
  'Berkebinekaan Global': options(
    'Mendalami budaya dan identitas budaya',
    'Menumbuhkan rasa menghormati terhadap keanekaragaman budaya',
    'Berkomunikasi antarbudaya',
    'Berpartisipasi dalam proses pengambilan keputusan bersama',
  ),
  'Beriman & Bertakwa': options(
    'Mengenal dan mencintai Tuhan Yang Maha Esa',
    'Integritas',
    'Berempati kepada orang lain',
    'Menjaga lingkungan alam sekitar',
  ),
}

/**
 * Takes the second option, at index 1: `Mandiri` gives `Menunjukkan inisiatif dan bekerja secara
 * mandiri`. A dimension without options gives back its own name, so the result is not undefined.
 * `toP5Grades` fills in sub-elements nobody has chosen with it.
 */
export const getDefaultSubElemen = (dimensi: string) => P5_SUB_ELEMEN_OPTIONS[dimensi]?.[1]?.value ?? dimensi

/** A project has no fields for theme, phase and dimensions: they travel as tags in its description. */
export function formatP5Deskripsi(tema: string, fase: string, deskripsi: string, dimensiList: string[] = []) {
  // An empty list leaves the tag out, and `parseP5Deskripsi` reads a missing tag as its three
  // default dimensions.
  const dimensions = dimensiList.length ? ` [Dimensi: ${dimensiList.join('|')}]` : ''
  // Theme `Kebekerjaan`, phase `Fase E` and dimensions `Mandiri` and `Kreatif` give the line
  // `[Tema: Kebekerjaan] [Fase: Fase E] [Dimensi: Mandiri|Kreatif]`, with the trimmed description
  // under it.
  return `[Tema: ${tema}] [Fase: ${fase}]${dimensions}\n${deskripsi.trim()}`
}

/**
 * Undoes `formatP5Deskripsi`. Each `take` cuts its tag out of `rest`, so the tags may stand in any
 * order and what remains is the plain description. Null or a text without tags gives the defaults.
 */
export function parseP5Deskripsi(text: string | null | undefined) {
  let rest = text ?? ''
  function take(tag: string) {
    // The value runs to the first `]`, so it cannot hold one itself. The backslashes are doubled
    // because the pattern is built from a string.
    const found = new RegExp(`\\[${tag}:([^\\]]*)\\]`, 'i').exec(rest)
    if (found) rest = rest.replace(found[0], '')
    return found?.[1]?.trim()
  }
  // `||` rather than `??`, so that an empty tag such as `[Tema: ]` also gets the default.
  const tema = take('Tema') || 'Kewirausahaan'
  const fase = take('Fase') || 'Fase F'
  // Splits at commas as well as at `|`: `[Dimensi: Mandiri, Kreatif]` gives two names. The default
  // stands in only for a missing tag; an empty one ends as an empty list, because blank names are
  // filtered out.
  const names = take('Dimensi')?.split(/[|,]/) ?? ['Mandiri', 'Gotong Royong', 'Kreatif']
  // `rest` is the description only after all three tags have been taken, so this must come last.
  return { tema, fase, dimensiList: names.map((name) => name.trim()).filter(Boolean), cleanDesc: rest.trim() }
}
