// Kinds of exam, and the names that papers and sessions get from them.
import { MONTH_NAMES } from '@/core/dates'
import { getActiveTimezone, getTenantToday, toTenantDateTimeLocal, toTenantDateTimeString } from '@/core/time'

import { parseTingkatNumber, toRomanTingkat } from './grades'
import { deriveMapelCode, type MapelCodes } from './mapelCode'

export * from './grades'
export { deriveMapelCode }

export type ExamKind = {
  key: string
  singkatan: string
  namaResmi: string
  keterangan: string
  defaultPrefix: string
  /** Other prefixes that mean this kind. */
  aliases: string[]
  /**
   * Text for people only. Which grades may sit a kind is decided by its key in
   * getAllowedTingkatForExamKind, so the two must be changed together.
   */
  tingkatRuleExplanation?: string
}

/**
 * A missing or blank level counts as SMK, which is why UKK is offered when no level is passed.
 */
const levelOf = (jenjang?: string) => jenjang?.toUpperCase().trim() || 'SMK'
const isMadrasah = (jenjang?: string) => ['MI', 'MTS', 'MA', 'MAK'].includes(levelOf(jenjang))

/**
 * Aliases come as one string parted by single spaces. Key and default prefix are the same for each
 * kind made here.
 */
const kind = (key: string, namaResmi: string, keterangan: string, aliases: string, rule?: string): ExamKind => ({
  key,
  singkatan: key === 'TRYOUT' ? 'Simulasi' : key,
  namaResmi,
  keterangan,
  defaultPrefix: key,
  aliases: aliases.split(' '),
  tingkatRuleExplanation: rule,
})

/**
 * The level changes the list in two places: a madrasah gets AM where others get PSAJ, and only SMK
 * and MAK get UKK. So "ma" yields six kinds and "SMK" seven.
 */
export function getCbtExamKinds(jenjang?: string): ExamKind[] {
  // The last two arguments of kind, aliases and rule, shared by AM and PSAJ. As a constant tuple
  // it can be spread into the call with its length known to the type checker.
  const leaving = ['PSAJ AM ASAJ US USBN', 'Khusus Kelulusan Tingkat Akhir'] as const
  const vocational = kind(
    'UKK',
    'Penilaian Uji Kompetensi Keahlian (UKK Teori)',
    'Sertifikasi Kejuruan LSP/DUDI',
    'UKK',
    'Khusus Kejuruan Tingkat Akhir',
  )
  return [
    kind('PSAS', 'Penilaian Sumatif Akhir Semester (PSAS / SAS)', 'Semester 1 (Ganjil)', 'SAS PAS UAS'),
    kind(
      'PSAT',
      'Penilaian Sumatif Akhir Tahun (PSAT / SAT)',
      'Kenaikan Kelas (Sem. 2)',
      'SAT PAT',
      'Khusus Kenaikan Kelas (Selain Tingkat Akhir)',
    ),
    kind('PSTS', 'Penilaian Sumatif Tengah Semester (PSTS / STS)', 'Tengah Semester', 'STS PTS UTS'),
    isMadrasah(jenjang)
      ? kind('AM', 'Penilaian Asesmen Madrasah (AM)', 'Evaluasi Kelulusan Madrasah', ...leaving)
      : kind('PSAJ', 'Penilaian Sumatif Akhir Jenjang (PSAJ)', 'Evaluasi Kelulusan Akhir Jenjang', ...leaving),
    ...(['SMK', 'MAK'].includes(levelOf(jenjang)) ? [vocational] : []),
    kind('PSLM', 'Penilaian Sumatif Lingkup Materi (PSLM / SLM)', 'Ulangan Bab / TP', 'SLM UH'),
    kind('TRYOUT', 'Simulasi / Try Out Asesmen', 'Try Out & ANBK', 'TRYOUT SIMULASI'),
  ]
}

/**
 * The dash belongs to the test: "SAT-2026" finds PSAT through its alias, while "SATU-2026" finds
 * nothing. A missing code gives undefined.
 */
export const findExamKindByPrefix = (code: string | null | undefined, kinds: ExamKind[]) =>
  kinds.find(({ key, defaultPrefix, aliases }) =>
    [key, defaultPrefix, ...aliases].some((prefix) => code?.toUpperCase().startsWith(`${prefix}-`)),
  )

/** Of the school's grades: an event may leave the final one out. */
const finalGradeOf = (grades: number[]) => (grades.length ? Math.max(...grades) : 12)

/** The kind of exam that schools hold in this month. */
export function recommendExamKind(
  activeSemester?: { nama_semester?: string } | null,
  bankTingkat?: string | number | null,
  schoolGrades = [10, 11, 12],
  jenjang?: string,
) {
  const month = Number(getTenantToday().slice(5, 7))
  const monthName = MONTH_NAMES[month - 1]!
  const name = activeSemester?.nama_semester?.toLowerCase() ?? ''
  // The semester's name decides first, and the odd words are looked for before the even ones. Only
  // a name that tells neither leaves it to the month, with July to December as odd.
  const isOdd = /ganjil|gasal|1/.test(name) || (!/genap|2/.test(name) && month >= 7)
  const recommend = (recommendedKey: string, shortTag: string, reason: string) => ({
    recommendedKey,
    semesterLabel: isOdd ? 'Semester Ganjil' : 'Semester Genap',
    monthName,
    reason: `Bulan ${monthName} ${reason}`,
    shortTag,
  })
  const midTerm = 'adalah periode evaluasi progres Penilaian Sumatif Tengah Semester (PSTS / STS)'
  // The months are tested from the latest down, so each test needs only its lower bound: 11 and 12
  // give PSAS, 9 and 10 PSTS, and any earlier month PSLM.
  if (isOdd) {
    if (month >= 11)
      return recommend(
        'PSAS',
        'Periode PSAS (Akhir Smt 1)',
        'berada di penghujung Semester Ganjil — waktu pelaksanaan Penilaian Sumatif Akhir Semester (PSAS / SAS).',
      )
    if (month >= 9) return recommend('PSTS', 'Periode PSTS (Tengah Smt 1)', `${midTerm} Ganjil.`)
    return recommend(
      'PSLM',
      'Periode PSLM (Lingkup Materi)',
      'adalah awal semester — pelaksanaan Penilaian Sumatif Lingkup Materi / Ulangan Bab (PSLM / SLM).',
    )
  }
  const final = finalGradeOf(schoolGrades)
  // Must come before the mid-term test, as both cover February and March. In March a bank for
  // grade 12 gets PSAJ, or AM in a madrasah, and one for grade 11 gets PSTS. A bank without a
  // readable grade never matches.
  if (parseTingkatNumber(bankTingkat) === final && month >= 2 && month <= 4) {
    const [key, title] = isMadrasah(jenjang)
      ? ['AM', 'Asesmen Madrasah (AM)']
      : ['PSAJ', 'Penilaian Sumatif Akhir Jenjang (PSAJ)']
    const roman = toRomanTingkat(final)
    return recommend(
      key,
      `Periode ${key} (Tingkat ${roman})`,
      `bagi tingkat akhir (${roman}) adalah agenda evaluasi kelulusan: ${title}.`,
    )
  }
  if (month >= 5)
    return recommend(
      'PSAT',
      'Periode PSAT (Kenaikan Kelas)',
      'berada di penghujung Semester Genap — waktu pelaksanaan Penilaian Sumatif Akhir Tahun / Kenaikan Kelas (PSAT / SAT).',
    )
  if (month === 2 || month === 3) return recommend('PSTS', 'Periode PSTS (Tengah Smt 2)', `${midTerm} Genap.`)
  // What is left of the even semester is January and, for banks not of the final grade, April.
  return recommend(
    'TRYOUT',
    'Simulasi / Try Out',
    'awal semester genap lazim untuk Simulasi / Try Out asesmen dan persiapan ANBK.',
  )
}

type BankTarget = {
  mapelOptions: { value: string; label: string; raw?: MapelCodes }[]
  targetMapelId?: string
  targetTingkat?: string | number | null
  targetKegiatanKey: string
  targetJurusan?: string | null
  jenjang?: string
  /**
   * Only an explicit false adds the mark -M to the code; left out, the bank counts as shared.
   */
  isShared?: boolean
  eventPrefix?: string | null
}

/**
 * Builds code and title from the same prefix, grade and majors, so that they agree. On a day in
 * 2026, Matematika for grade 10 with majors "tkj, rpl", kind PSAS and not shared gives
 * PSAS-2026-MTK-X-TKJ-RPL-M and "PSAS - Matematika Tingkat X (TKJ, RPL)".
 */
export function generateBankSoalCode(target: BankTarget) {
  const { targetKegiatanKey, eventPrefix } = target
  const option = target.mapelOptions.find(({ value }) => value === target.targetMapelId)
  const label = option?.label || 'Mata Pelajaran'
  const subject = label.split('(')[0]!.trim() || 'Mata Pelajaran'
  // The event's prefix is reduced to capitals, digits and dashes: " Psas ganjil! " becomes
  // PSAS-GANJIL. If nothing is left of it, the kind's own prefix follows, and for a key that this
  // level does not know, the key itself.
  const prefix =
    eventPrefix
      ?.trim()
      .toUpperCase()
      .replace(/[^A-Z0-9-]+/g, '-')
      .replace(/^-+|-+$/g, '') ||
    getCbtExamKinds(target.jenjang).find(({ key }) => key === targetKegiatanKey)?.defaultPrefix ||
    targetKegiatanKey
  const roman = toRomanTingkat(target.targetTingkat)
  // A paper for all classes names no grade, in neither code nor title.
  const grade = roman === 'SEMUA' ? '' : roman
  const majors = target.targetJurusan?.trim().toUpperCase() ?? ''
  // Empty parts drop out below, so no double dashes arise. The majors stand last because the cut
  // to 45 characters takes from the end, and a long list of them is the likeliest to overflow.
  const parts = [
    prefix,
    getTenantToday().slice(0, 4),
    deriveMapelCode(label, option?.raw),
    grade,
    majors.replace(/[,;|\s-]+/g, '-'),
  ]
  // A code has 50 characters at most, also with its mark and the number that tells it from another's.
  const code = parts.filter(Boolean).join('-').slice(0, 45).replace(/-$/, '')
  return {
    kodeBank: code + (target.isShared === false ? '-M' : ''),
    judul: `${prefix} - ${subject}${grade && ` Tingkat ${grade}`}${majors && ` (${majors})`}`,
  }
}

/**
 * The first key whose pattern fits, in the order the table is written, or undefined.
 */
const firstMatch = (text: string, tests: Record<string, RegExp>) =>
  Object.keys(tests).find((key) => tests[key]!.test(text))

/**
 * Anchored at the start and closed by a dash, so a code counts only by its first part and not by
 * letters further on.
 */
const kindByPrefix = {
  PSAT: /^(PSAT|SAT|PAT)-/,
  PSTS: /^(PSTS|STS|PTS)-/,
  PSAJ: /^(PSAJ|AM|US)-/,
  UKK: /^UKK-/,
  TRYOUT: /^(TRYOUT|SIMULASI)-/,
  PSAS: /^(PSAS|SAS|PAS)-/,
}
const kindByBracket = {
  PSAT: /AKHIR TAHUN|PSAT|KENAIKAN/,
  PSTS: /TENGAH|PSTS|PTS/,
  PSAJ: /JENJANG|PSAJ|KELULUSAN/,
  UKK: /UKK/,
}
/** An "asesmen" is abbreviated as a "penilaian" is: ASTS is the mid-term. */
const kindByWords = {
  PSAT: /AKHIR TAHUN|KENAIKAN|\b([AP]SAT|SAT|PAT)\b/,
  PSTS: /TENGAH|\b([AP]STS|STS|PTS|UTS)\b/,
  PSAJ: /AKHIR JENJANG|KELULUSAN|\b([AP]SAJ|AM|US|USBN)\b/,
  UKK: /KEJURUAN|\bUKK\b/,
  TRYOUT: /SIMULASI|TRYOUT|\bTRY[\s-]+OUT\b/,
}

/** Older titles begin with their kind in square brackets. */
export function formatBankSoalTitle(judul?: string | null, kodeBank?: string | null) {
  if (!judul) return '-'
  const roman = (_: string, grade: string) => `Tingkat ${toRomanTingkat(grade)}`
  // Without leading brackets the match is null, and the empty list leaves bracket undefined. Empty
  // brackets give an empty string instead and still count as an older title.
  const [, bracket, rest = ''] = /^\[([^\]]*)\]\s*(.*)$/s.exec(judul) ?? []
  if (bracket === undefined) return judul.trim().replace(/Tingkat\s*(1[0-2])\b/gi, roman)
  // The code is asked before the bracket's words. "[Penilaian Tengah Semester] IPA Tingkat 10"
  // with code STS-2025-IPA-X becomes "PSTS - IPA Tingkat X".
  const key =
    firstMatch(kodeBank?.toUpperCase() ?? '', kindByPrefix) ?? firstMatch(bracket.toUpperCase(), kindByBracket)
  return `${key ?? 'PSAS'} - ${rest.replace(/Tingkat\s*(1[0-3])\b/gi, roman)}`
}

/** Where an exam is held is no kind of exam: "PSAS SMK Provinsi Jawa Tengah". */
const places = /\b((JAWA|KALIMANTAN|SULAWESI|PAPUA|LAMPUNG|LOMBOK) TENGAH|MENENGAH KEJURUAN)\b/g

/**
 * Places go first, or "Jawa Tengah" would read as a mid-term and "Menengah Kejuruan" as UKK. The
 * table has no entry for PSAS: it is the answer when no pattern fits, also for an empty name.
 */
export const detectExamKind = (name?: string | null, code?: string | null) =>
  firstMatch(`${code ?? ''} ${name ?? ''}`.toUpperCase().replace(places, ''), kindByWords) ?? 'PSAS'

/**
 * PSAT falls in the even semester by nature. For PSAS and PSTS the semester is read from the name
 * alone, not the code, and is odd unless the name says otherwise. Other kinds carry no semester.
 */
export function formatExamPeriodLabel(name?: string | null, code?: string | null) {
  const key = detectExamKind(name, code)
  if (key === 'PSAT') return 'PSAT Genap'
  if (key !== 'PSAS' && key !== 'PSTS') return key
  return `${key} ${/GENAP|SEM\. 2|SEMESTER 2/i.test(name ?? '') ? 'Genap' : 'Ganjil'}`
}

/** ` (TKJ)`, or nothing for a paper of all majors. */
export function majorsSuffix(jurusan?: string | null) {
  const majors = jurusan?.trim().toUpperCase() ?? ''
  return ['', 'SEMUA', 'UMUM'].includes(majors) ? '' : ` (${majors})`
}

type SessionName = Partial<Record<'eventPrefix' | 'eventName' | 'eventCode' | 'targetJurusan', string | null>> &
  Record<'mapelName' | 'namaKelas' | 'slotRuang', string>

/**
 * The ending "(class - room)" is what placeInName reads back, so the two must keep the same form.
 * Majors get brackets of their own before it, which is why that reader takes the last brackets by
 * default.
 */
export function buildCbtSessionName({ mapelName, namaKelas, slotRuang, targetJurusan, ...event }: SessionName) {
  const key = detectExamKind(event.eventPrefix || event.eventName, event.eventCode)
  return `${key} - ${mapelName.trim()}${majorsSuffix(targetJurusan)} (${namaKelas} - ${slotRuang})`
}

/**
 * The class and the room that the last (or first) brackets of a session's name tell. A class may have dashes and brackets of
 * its own: `PSAS - Matematika (VII - A - R.01)`, `PSAS - PJOK (XI TBSM (Honda) - R.07)`.
 */
export function placeInName(name: string, bracket: 0 | -1 = -1) {
  // The pattern allows one level of brackets inside the outer ones, so "(XI TBSM (Honda) - R.07)"
  // is found as a whole. A name without brackets leaves inside empty.
  const [, inside = ''] = [...name.matchAll(/\(((?:[^()]|\([^()]*\))*)\)/g)].at(bracket) ?? []
  // The first group is greedy, so the split falls at the last " - ": "VII - A - R.01" gives class
  // "VII - A" and room "R.01".
  const [, rombel, room] = /^(.*) - (.*)$/.exec(inside) ?? []
  // Brackets that hold just a kind, such as "(PSAS)", are no class and give an empty one. Other
  // brackets without a dash are taken as the class, with no room.
  const isKind = /^(ASAS|PSAS|PSTS|SAS|SAT|STS)$/i.test(inside.trim())
  return { rombel: (rombel ?? (isKind ? '' : inside)).trim(), room: room?.trim() }
}

/** Takes and gives what date fields hold: `2026-12-26T07:30`. */
export function computeSessionEnd(start: string, minutes?: number | string | null) {
  // The field holds no zone, so the start is read in the school's zone and not the browser's. A
  // start that cannot be read comes back unchanged.
  const began = Date.parse(toTenantDateTimeString(start, getActiveTimezone()))
  if (Number.isNaN(began)) return start
  try {
    // Zero, missing or unreadable minutes count as 90, and anything below 10 is raised to 10: a
    // start of 23:00 with 0 minutes ends at 00:30 the next day.
    return toTenantDateTimeLocal(began + Math.max(10, Number(minutes) || 90) * 60_000)
  } catch {
    return start
  }
}

/** `07:30 WIB`. A moment that names its zone is read on the school's clock, any other as it is written. */
export function formatIsoTimeWithSuffix(moment: string | null | undefined, suffix: string) {
  if (!moment) return ''
  // Both tests are needed: the ending shows that a zone is named, and parsing shows that the
  // moment is real before it is converted. 00:30 in UTC becomes 07:30 for a school at UTC+7, while
  // "2026-11-30T07:30" keeps its own time.
  const isZoned = /T.*(Z|[+-]\d\d:\d\d)$/.test(moment) && !Number.isNaN(Date.parse(moment))
  return `${(isZoned ? toTenantDateTimeLocal(moment) : moment).split('T')[1]?.slice(0, 5) ?? ''} ${suffix}`
}

export function getAllowedTingkatForExamKind(
  mode: string,
  key: string,
  grades = [10, 11, 12],
  schoolGrades = [10, 11, 12],
) {
  // Taken from the school's grades and not the event's: with grades 10 and 11 in a PSAT event, 11
  // must not pass for the final grade and drop out.
  const final = finalGradeOf(schoolGrades)
  if (mode === 'TERPUSAT_MASSAL') {
    // Where one major lasts four years, the others still leave after the twelfth grade.
    if (['PSAJ', 'AM', 'UKK'].includes(key)) return (final === 13 ? [12, 13] : [final]).map(toRomanTingkat)
    if (['PSAT', 'SAT'].includes(key)) return grades.filter((grade) => grade !== final).map(toRomanTingkat)
  }
  // Outside the central mode, and for kinds without a rule of their own, every given grade is
  // allowed, and so is a paper for all classes.
  return [...grades.map(toRomanTingkat), 'SEMUA']
}

type KelasLike = { is_active?: boolean | null; status?: string | null; tingkat?: number | string | null }

/**
 * A missing is_active or status counts as active. With no grade, or 0, all grades pass; with one,
 * tingkat must be written in digits to match.
 */
export const filterActiveKelas = <Kelas extends KelasLike>(classes: Kelas[], grade?: number | null) =>
  classes.filter(
    ({ is_active, status, tingkat }) =>
      is_active !== false && !/^(NONAKTIF|INACTIVE)$/i.test(status ?? '') && (!grade || Number(tingkat) === grade),
  )

/**
 * Keeps the order of the items, not that of the ids; unknown ids are ignored.
 */
export const filterByIds = <Item extends { id: string }>(items: Item[], ids: string[]) =>
  items.filter(({ id }) => ids.includes(id))

/**
 * Keeps the order of the ids and drops those that are no longer on offer. Null gives an empty
 * list.
 */
export const keepExistingIds = (ids: string[] | null | undefined, options: { id: string }[]) =>
  (ids ?? []).filter((id) => options.some((option) => option.id === id))
