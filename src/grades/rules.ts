export * from './groups'
export * from './nilai'
export * from './report'

type Text = string | null | undefined

/**
 * Position in a list becomes position on the report card, and the first pattern that fits wins.
 * Names are lower-cased before the test, so the patterns must be in lower case.
 */
const generalFirst = [/agama|budi pekerti|pai|pak/, /pancasila|ppkn|kewarganegaraan/, /bahasa indonesia|^indonesia$/]
const sport = /jasmani|olahraga|pjok/
const arts = /seni|budaya|prakarya/
const science = /ipas|alam.*sosial|sosial.*alam/

/** Subjects for everybody, in the order in which each school level prints them. */
const general: Record<string, RegExp[]> = {
  SMK: [...generalFirst, /jasmani|olahraga|pjok|penjas/, /sejarah/, arts, /matematika/, /inggris/],
  SD: [...generalFirst, /matematika/, science, sport, arts, /inggris/],
  SMP: [...generalFirst, /matematika/, /ipa|alam/, /ips|sosial/, /inggris/, sport, /informatika/, /seni|prakarya/],
  SMA: [...generalFirst, /matematika/, /inggris/, sport, /sejarah/, arts],
}

/** The other groups: where each begins, its subjects ten apart, and where the rest of it stands. */
const groups: { name: RegExp; subjects: RegExp[]; first: number; rest: number }[] = [
  {
    name: /kejuruan|peminatan/,
    subjects: [
      /matematika/,
      /inggris/,
      /informatika/,
      science,
      /dasar|dptm|pdtm|gtm/,
      /konsentrasi|program|pemesinan|otomotif|listrik|las|bangunan/,
      /pkk|kewirausahaan|kreatif/,
      /pkl|praktik kerja|lapangan/,
    ],
    first: 110,
    rest: 190,
  },
  { name: /pilihan/, subjects: [/koding|kecerdasan|ai|robotika/], first: 210, rest: 250 },
  { name: /mulok|lokal/, subjects: [/sunda|jawa|madura|bali|daerah/, /lingkungan|plh/], first: 310, rest: 350 },
]

/** Where a subject stands on the report card, smaller first. An order that the school has set itself goes before. */
export function getRaporMapelOrder(subject: Text, group: Text, level: Text, order?: unknown): number {
  // Only a number strictly between 0 and 900 counts as the school's own order; 0, null or a
  // numeral in a string falls through to the patterns below.
  if (typeof order === 'number' && order > 0 && order < 900) return order
  const name = (subject ?? '').trim().toLowerCase()
  const groupName = (group ?? '').trim().toLowerCase()
  // Turns the index of the first fitting pattern into a place. In the general group of an SMA,
  // "Matematika" fits index 3 and stands at 10 + 3 * 10 = 40; a subject that fits nothing gets
  // `rest`, here 100.
  const place = (subjects: RegExp[], first: number, rest: number) => {
    const found = subjects.findIndex((words) => words.test(name))
    return found < 0 ? rest : first + found * 10
  }
  // A level without a list of its own still puts the first three kinds of subject in front, and
  // all others share 100.
  if (groupName.includes('umum')) return place(general[level ?? ''] ?? generalFirst, 10, 100)
  // A group that fits no entry goes to 999, behind every place given above. "Bahasa Sunda" in
  // "Muatan Lokal" gets 310.
  const known = groups.find((entry) => entry.name.test(groupName))
  return known ? place(known.subjects, known.first, known.rest) : 999
}

type GradeRow = {
  nilai_akhir?: number | string | null
  /** The pass mark. */
  kkm?: number | string | null
  catatan_kompetensi?: Text
  capaian_kompetensi?: Text
  catatan_deskripsi?: Text
  capaian_tercapai?: Text
}

/**
 * Descriptions that begin like this are already whole sentences and must not get a second opening
 * in front.
 */
const sentenceStart = /^(siswa|peserta didik|menunjukkan|mampu|cukup mampu|perlu bimbingan)\b/i

/** The sentence on a student's competence beside a grade. `score` is the value that stands on the report card. */
export function buildCompetencyDescription(row: GradeRow, score?: number | string | null) {
  const printed = score === '-' ? null : score
  // Text that is no number becomes NaN, which is not above 0, so it counts as no score, just as
  // zero does.
  const hasScore = Number(row.nilai_akhir ?? 0) > 0 || Number(printed ?? 0) > 0
  // The first filled field wins; an empty string passes on to the next field as null does.
  const description = (
    row.catatan_kompetensi ||
    row.capaian_kompetensi ||
    row.catatan_deskripsi ||
    row.capaian_tercapai ||
    ''
  ).trim()
  const answer = (text: string, isFallback = false) => ({ text, isFallback, hasScore })

  // Placeholders count as empty. "Belum ada" does so only beside a score; without one it is
  // returned as it was written.
  if (/^(-|null|undefined|kosong)?$/i.test(description) || (hasScore && /^belum ada$/i.test(description))) {
    return hasScore
      ? answer('[Capaian kompetensi belum diisi oleh guru mata pelajaran]', true)
      : answer('[Penilaian dan capaian kompetensi belum diinput]', true)
  }
  if (!hasScore || sentenceStart.test(description)) return answer(description)

  // The printed value decides the wording, and the stored one steps in where "-" or nothing is
  // printed. Without a `kkm`, 90 gives "sangat baik", 80 gives "baik" and 70 gives "cukup mampu".
  const mark = Number(printed ?? row.nilai_akhir ?? 0)
  // "HTML" and "K3" stay as they are written.
  const competence = description.replace(/^\p{Lu}(?=\p{Ll})/u, (letter) => letter.toLowerCase())
  if (mark >= 85) return answer(`Siswa menunjukkan penguasaan yang sangat baik dalam ${competence}`)
  if (mark >= Number(row.kkm ?? 75)) return answer(`Siswa menunjukkan penguasaan yang baik dalam ${competence}`)
  // The full stop at the end is dropped because the sentence goes on after it: "Memahami pecahan."
  // becomes "Siswa cukup mampu dalam memahami pecahan, perlu bimbingan lebih lanjut."
  return answer(`Siswa cukup mampu dalam ${competence.replace(/\.$/, '')}, perlu bimbingan lebih lanjut.`)
}

const schoolLevels: { codes: RegExp; grades: [first: number, last: number]; name: string; short: string }[] = [
  { codes: /SD|MI/, grades: [1, 6], name: 'SEKOLAH DASAR', short: '(SD)' },
  { codes: /SMP|MTS/, grades: [7, 9], name: 'SEKOLAH MENENGAH PERTAMA', short: '(SMP)' },
  { codes: /SMA|MA/, grades: [0, 0], name: 'SEKOLAH MENENGAH ATAS', short: '(SMA)' },
]

type Level = { jenjang?: Text } | null | undefined

/** The two lines that name the school level on a report card's cover. */
export function getJenjangLines(
  profile: Level,
  tenant: Level,
  student: (Level & { tingkat?: number | string | null }) | null | undefined,
) {
  // A missing grade counts as 10, which lies in none of the ranges, so that the code alone can
  // then pick a level.
  const grade = Number(student?.tingkat || 10)
  const code = (profile?.jenjang || tenant?.jenjang || student?.jenjang || '').toUpperCase()
  // The code or the grade is enough: no code with grade 8 gives SMP, while no code and no grade
  // finds nothing and ends at SMK below.
  const level = schoolLevels.find(
    ({ codes, grades: [first, last] }) => codes.test(code) || (grade >= first && grade <= last),
  )
  return {
    jenjangLine1: level?.name ?? 'SEKOLAH MENENGAH KEJURUAN',
    jenjangLine2: level?.short ?? '(SMK)',
  }
}

const words = (parts: (string | false)[]) =>
  parts
    .map((part) => (part || '').trim())
    .filter(Boolean)
    .join(' ')

/** An address on at most two lines, for the narrow cells of a report card's first pages. */
export function formatAlamatDuaBaris(
  street: Text,
  hamlet?: Text,
  rt?: Text,
  rw?: Text,
  village?: Text,
  district?: Text,
  regency?: Text,
): string {
  // A street that already names its district or regency is split there, and the separate parts are
  // not added, so nothing is named twice. Without a "kec" to split at, the lines are built from
  // the parts after all.
  if (street && /(kec|kecamatan|kab|kabupaten)\b/i.test(street)) {
    // The lookahead consumes nothing, so the word stays at the head of the second line: "Jl.
    // Melati 3 Kec. Cibatu" breaks before "Kec.".
    const [first = '', ...rest] = street.split(/(?=\bkec(?:amatan)?\b)/i)
    if (rest.length) return `${first.trim()}\n${rest.join('').trim()}`
  }
  // If only one of `rt` and `rw` is given, the other is printed as 01: an `rt` of 03 alone gives
  // "RT 03 RW 01".
  const near = words([
    street ?? '',
    !!hamlet && `Dusun ${hamlet}`,
    !!(rt || rw) && `RT ${rt || '01'} RW ${rw || '01'}`,
    !!village && `Desa ${village}`,
  ])
  // A prefix already in the value is removed first, so that "Kec. Cibatu" becomes "Kecamatan
  // Cibatu" and not "Kecamatan Kec. Cibatu".
  const far = words([
    !!district && `Kecamatan ${district.replace(/^\s*kec(amatan)?\b\.?\s*/i, '')}`,
    // A town is no regency.
    !!regency &&
      (/^\s*kota\b/i.test(regency) ? regency : `Kabupaten ${regency.replace(/^\s*kab(upaten)?\b\.?\s*/i, '')}`),
  ])
  if (near && far) return `${near}\n${far}`
  const line = near || far || '-'
  // Only one half is filled here, or neither. Up to 40 characters stay on one line, as does text
  // without a space to break at.
  if (line.length <= 40 || !line.includes(' ')) return line
  const all = line.split(/\s+/)
  // Rounding up gives the odd word to the first line: seven words become four and three.
  const half = Math.ceil(all.length / 2)
  return `${all.slice(0, half).join(' ')}\n${all.slice(half).join(' ')}`
}

const numbers = ['Satu', 'Dua', 'Tiga', 'Empat', 'Lima', 'Enam', 'Tujuh', 'Delapan', 'Sembilan', 'Sepuluh']

/** `3 (Tiga)`, up to ten. */
export function formatAngkaTerbilang(value: number | string | null | undefined): string {
  if (value === null || value === undefined || value === '') return '-'
  // Decimals are cut off, not rounded: "3.7" gives `3 (Tiga)`. Zero, 11 or plain text finds no
  // word and is returned unchanged as text.
  const number = Number.parseInt(String(value), 10)
  const word = numbers[number - 1]
  return word ? `${number} (${word})` : String(value)
}
