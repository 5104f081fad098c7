/*
 * Compares classes of the imported file with those of the school by grade and by major, both read
 * from names where no field states them. `fitOf` brings the two comparisons together for one pair,
 * and `classRefusal` runs it over the matched classes to build the message that stops an import.
 * What cannot be recognised on either side counts as no difference.
 */
import { romanGrade } from '@/academic/rules'
import { gradeNamed } from '@/students/promotion/rules'

import type { AscAnalysisResult, AscEntity, AscMappings, AscTarget } from './mappings'

/**
 * Tried from the top when `gradeNamed` finds nothing. The word boundaries keep X from matching
 * inside XII, but also mean that "XI_AKL" is not recognised, since an underscore is a word
 * character.
 */
const grades = [
  ['XIII', /\bXIII\b/],
  ['XII', /\b(XII|12)\b/],
  ['XI', /\b(XI|11)\b/],
  ['X', /\b(X|10)\b/],
] as const

/** The grade that begins a name decides: `X 11` is the eleventh of the tenth grade. Lower ones are not compared. */
export function detectClassGrade(name: string) {
  const first = gradeNamed(name)
  if (first) return first < 10 ? undefined : romanGrade(first)
  return grades.find(([, test]) => test.test(name.trim().toUpperCase()))?.[0]
}

export const targetName = (target: AscTarget) => target.nama_kelas || target.name

/**
 * A stated `tingkat` wins over whatever the name suggests.
 */
const targetGrade = (target: AscTarget) =>
  target.tingkat ? romanGrade(target.tingkat) : detectClassGrade(targetName(target))

/**
 * Matches whole words: "XI TKRO 2" gives TKRO, while "TKJ1" gives nothing. With several codes in a
 * name, the leftmost counts.
 */
const majorCodes =
  /\b(TKRO|TKR|TBSM|TSM|TO|TE|TM|TPM|TP|TOI|TAV|TITL|TKJ|TJKT|RPL|PPLG|DKV|AKL|AK|MPLB|OTKP|BDP|PM|KUL|TBG|HTL|PHT|ATPH|APHP)\b/i

export const detectJurusanCode = (name: string) => majorCodes.exec(name)?.[1]?.toUpperCase()

export const majorOf = (entity: AscEntity) => entity.detected_jurusan || detectJurusanCode(entity.name)

/**
 * Words that a target's code or name may contain to fit the code on the left. The lists are not
 * symmetric: TO accepts TBSM and TKRO, but TKRO does not list TBSM. A code without an entry stands
 * for itself alone.
 */
export const JURUSAN_MATCH_KEYWORDS: Record<string, string[]> = {
  TO: ['TO', 'TKRO', 'TKR', 'TBSM', 'TSM', 'OTOMOTIF'],
  TKRO: ['TKRO', 'TKR', 'TO', 'OTOMOTIF'],
  TBSM: ['TBSM', 'TSM', 'TO', 'MOTOR'],
  TE: ['TE', 'TOI', 'TAV', 'TITL', 'ELEKTRONIKA'],
  TOI: ['TOI', 'TE', 'OTOMASI'],
  TAV: ['TAV', 'TE', 'AUDIO'],
  TITL: ['TITL', 'TE', 'LISTRIK'],
  TM: ['TM', 'TPM', 'TP', 'MESIN'],
  TPM: ['TPM', 'TP', 'TM', 'PEMESINAN', 'MESIN'],
  TJKT: ['TJKT', 'TKJ', 'JARINGAN'],
  TKJ: ['TKJ', 'TJKT', 'JARINGAN'],
  PPLG: ['PPLG', 'RPL', 'PERANGKAT LUNAK'],
  RPL: ['RPL', 'PPLG', 'PERANGKAT LUNAK'],
  DKV: ['DKV', 'DESAIN', 'MULTIMEDIA'],
  AKL: ['AKL', 'AK', 'AKUNTANSI'],
  MPLB: ['MPLB', 'OTKP', 'PERKANTORAN'],
  KUL: ['KUL', 'TBG', 'KULINER', 'BOGA'],
  HTL: ['HTL', 'PHT', 'HOTEL', 'PERHOTELAN'],
}

export function isJurusanMismatch(code: string | undefined, target: AscTarget | undefined) {
  const kode = target?.jurusan_kode?.toUpperCase()
  const nama = target?.jurusan_nama?.toUpperCase()
  if (!code || !(kode || nama)) return false
  const keywords = JURUSAN_MATCH_KEYWORDS[code.toUpperCase()] ?? [code.toUpperCase()]
  // One hit is enough, and codes are compared in both directions. RPL fits a target coded PPLG,
  // which is in its list; against AKL no word matches, so without a fitting name that is a
  // mismatch.
  return !keywords.some((word) => (kode && (kode.includes(word) || word.includes(kode))) || nama?.includes(word))
}

/** How a class of the file and one of the school differ. */
export function fitOf(entity: AscEntity, target: AscTarget | undefined) {
  const [grade, code, otherGrade] = [detectClassGrade(entity.name), majorOf(entity), target && targetGrade(target)]
  const isOtherGrade = !!grade && !!otherGrade && grade !== otherGrade
  return { grade, code, otherGrade, isOtherGrade, isOtherMajor: isJurusanMismatch(code, target) }
}

/**
 * Digits stay, so "X AKL-1" and "x akl 1" are both "xakl1", and parallel classes remain apart.
 */
const lettersOf = (name: string) => name.toLowerCase().replace(/[^a-z\d]/g, '')

export const namesakesOf = (entity: AscEntity, targets: AscTarget[]) =>
  targets.filter((target) => lettersOf(targetName(target)) === lettersOf(entity.name))

/**
 * Shows at most three lines: five give three and "(+2 lainnya)". No lines give undefined, which
 * lets `??` in `classRefusal` pass on to the next reason.
 */
function refusal(heading: string, lines: string[], advice: string) {
  const more = lines.length > 3 ? [`(+${lines.length - 3} lainnya)`] : []
  return lines.length ? [heading, ...lines.slice(0, 3), ...more, '', advice].join('\n') : undefined
}

/** Why the classes cannot be imported as they are mapped, if they cannot. */
export function classRefusal(analysis: AscAnalysisResult, mappings: AscMappings) {
  // One class can land in both lists, but majors are reported only once no grade is wrong.
  const byGrade: string[] = []
  const byMajor: string[] = []
  for (const entity of analysis.classes) {
    const mapping = mappings.classes[entity.asc_id]
    const target = analysis.db_classes.find(({ id }) => id === mapping?.target_id)
    // Classes to be created or ignored have no target to clash with, and a target that is not in
    // the list cannot be compared.
    if (mapping?.action !== 'MATCH' || !target) continue
    const fit = fitOf(entity, target)
    const line = (from: string, to: string) => `• "${entity.name}" (${from}) ➔ "${targetName(target)}" (${to})`
    const major = target.jurusan_nama || target.jurusan_kode || 'Jurusan Lain'
    if (fit.isOtherGrade) byGrade.push(line(`Tingkat ${fit.grade}`, `Tingkat ${fit.otherGrade}`))
    if (fit.isOtherMajor) byMajor.push(line(`Jurusan ${fit.code}`, `Jurusan ${major}`))
  }
  return (
    refusal(
      '⛔ PEMETAAN TINGKAT KELAS SALAH:',
      byGrade,
      'Kelas Tingkat XI wajib ke XI, 10/X wajib ke 10/X, XII wajib ke XII!',
    ) ??
    refusal(
      '⛔ PEMETAAN JURUSAN / KONSENTRASI KEAHLIAN SALAH:',
      byMajor,
      'Pastikan rombel dipetakan ke Konsentrasi Keahlian yang tepat sesuai modul Staging Master!',
    )
  )
}
