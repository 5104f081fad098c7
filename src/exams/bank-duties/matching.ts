// Which subjects are examined at all, and which bank serves which major and class.
import { getBankTingkatNumber, isForAllTingkat } from '@/exams/exam-kinds/rules'
import type { BankSoal } from '@/exams/rules'

type Text = string | null | undefined
type Major = Partial<Record<'id' | 'nama' | 'kode' | 'singkatan' | 'kode_jurusan', Text>>
type Subject = Partial<Record<'kode_mapel' | 'kelompok' | 'kelompok_mapel', Text>> & {
  id?: string
  nama_mapel?: string
  tingkat?: number | string | null
}

/** A row of the timetable, or an assignment of a teacher to a subject. */
export type TeachingRow = Partial<
  Record<'guru_id' | 'mapel_id' | 'kelas_id' | 'jurusan_id' | 'jenis_kegiatan', Text>
> & {
  Guru?: { id?: string; nama_guru?: string } | null
  Mapel?: Subject | null
  Jurusan?: Major | null
  Kelas?: {
    id?: string
    nama_kelas?: string
    tingkat?: number | string | null
    jurusan_id?: Text
    Jurusan?: Major | null
  } | null
}

/**
 * Null and undefined become '', so results can be compared without further checks.
 */
const upper = (text: Text) => (text ?? '').toUpperCase().trim()
/**
 * Expects text that went through `upper`. An empty code counts as all majors, just like 'SEMUA'
 * and 'UMUM'.
 */
const meansAll = (code: string) => ['', 'SEMUA', 'UMUM'].includes(code)

/**
 * The word is escaped, so signs in it are taken literally. Its neighbours may be anything but a
 * letter or digit: 'TO' is found in 'X TO 1' and 'X_TO_1', but not in 'X TOI 1'.
 */
export const hasWord = (text: string, word: string) =>
  new RegExp(`(?<![a-z\\d])${word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}(?![a-z\\d])`, 'i').test(text)

/**
 * Either the name or the group is enough, but without a name the answer is false whatever the
 * group says. The `^` binds the short prefixes to the start of the name, while the longer phrases
 * may stand anywhere in it. 'B' or 'C' must be the whole group.
 */
export function isKejuruanMapel(name: Text, group?: Text) {
  if (!name) return false
  const byName = /^(DDPK|KK |MPP )|DASAR-DASAR PROGRAM|KONSENTRASI KEAHLIAN|MATA PELAJARAN PILIHAN/
  return byName.test(upper(name)) || /^[BC]$|KEJURUAN|PRODUKTIF/.test(upper(group))
}

// Whole words only: "Mapel" is no "apel".
const activities =
  /\b(piket|bimbingan|konseling|bk|upacara|apel|literasi|istirahat|sholat|duha|dzuhur|ekskul|ekstrakurikuler|kokurikuler|wali kelas|p5|projek penguatan|keagamaan|senam)\b/i

/**
 * The pattern has no `g` flag, so `test` keeps no position from one call to the next and the
 * shared constant can be reused.
 */
export const isNonAcademicActivity = (name: Text) => activities.test(name ?? '')

type Scope = Pick<BankSoal, 'jurusan' | 'jurusan_id' | 'target_jurusan_ids'>

/** Assignments are made anew for each semester. Until one has any, those of its year count. */
export function assignmentsIn<Row extends { semester_id?: string }>(semesterId: Text, ofYear: Row[]) {
  const own = ofYear.filter(({ semester_id }) => semester_id === semesterId)
  return own.length ? own : ofYear
}

/**
 * Empty text alone does not make a bank general: a major given by id, singly or in the list, also
 * rules it out.
 */
export const isGeneralJurusanScope = (jurusan: Text, bank?: Scope | null) =>
  !bank?.jurusan_id && !bank?.target_jurusan_ids?.length && meansAll(upper(jurusan))

/**
 * 'tkj, AKL/' becomes ['TKJ', 'AKL']: the second `upper` trims each part and the filter drops the
 * empty one after the slash. 'SEMUA' is kept here, because kelasMatchesJurusanTargets looks for
 * it.
 */
export const splitMajors = (jurusan: Text) =>
  upper(jurusan)
    .split(/[,;/|]+/)
    .map(upper)
    .filter(Boolean)
export const parseJurusanTokens = (jurusan: Text) => splitMajors(jurusan).filter((token) => !meansAll(token))

/** Whether a bank is written for this very major. */
export function bankNamesJurusan(bank: Scope, id: Text, code: Text) {
  // Ids are compared exactly, before the free text is looked at.
  if (id && (bank.jurusan_id === id || bank.target_jurusan_ids?.includes(id))) return true
  // The text may hold an id or a code. Tokens are never empty, so a missing id or code, which
  // `upper` turns into '', matches nothing.
  return parseJurusanTokens(bank.jurusan).some((token) => token === upper(id) || token === upper(code))
}

export const bankMatchesJurusan = (bank: Scope, id: Text, code: Text) =>
  isGeneralJurusanScope(bank.jurusan, bank) || bankNamesJurusan(bank, id, code)

export function getRowJurusan(row: TeachingRow) {
  // The major of the class goes before the one on the row itself.
  const major = row.Kelas?.Jurusan ?? row.Jurusan
  // The first field that isn't empty wins, so a major without any code is known by its full name.
  // An empty result or 'SEMUA' is then reported as 'UMUM'.
  const code = upper(major?.kode || major?.singkatan || major?.kode_jurusan || major?.nama)
  return {
    jurusanId: row.Kelas?.jurusan_id || major?.id || row.jurusan_id || undefined,
    jurusanKode: meansAll(code) ? 'UMUM' : code,
  }
}

/** How a major shows in the name of a class. */
const keywords: Record<string, string[]> = {
  TKJ: ['TJKT', 'TKJ', 'KOMPUTER', 'JARINGAN'],
  TKR: ['TO', 'TKR', 'OTOMOTIF', 'KENDARAAN'],
  TSM: ['TO', 'TSM', 'SEPEDA', 'MOTOR', 'TBSM'],
  TOI: ['TE', 'TOI', 'OTOMASI', 'INDUSTRI'],
  TAV: ['TE', 'TAV', 'AUDIO', 'VIDEO'],
  TP: ['TM', 'TP', 'MESIN', 'PEMESINAN'],
  AKL: ['AKL', 'AK', 'AKUNTANSI'],
  PHT: ['PHT', 'AP', 'HOTEL', 'PERHOTELAN'],
  KUL: ['KUL', 'TB', 'KULINER', 'BOGA', 'TATA BOGA'],
}

/**
 * Tries the target as a code or id, as part of the major's name, as a word in the class name, and
 * last through `keywords`. One target that fits is enough, and a missing or empty list of targets
 * fits any row.
 */
export function kelasMatchesJurusanTargets(row: TeachingRow, targets?: string[] | null) {
  if (!targets?.length || targets.includes('SEMUA') || targets.includes('UMUM')) return true
  const major = row.Kelas?.Jurusan ?? row.Jurusan
  const known = (...texts: Text[]) => texts.map(upper).filter(Boolean)
  const codes = known(major?.kode, major?.singkatan, major?.kode_jurusan, row.Jurusan?.kode, row.Jurusan?.singkatan)
  const ids = known(major?.id, row.jurusan_id, row.Kelas?.jurusan_id)
  const names = known(major?.nama, row.Jurusan?.nama).filter((name) => name.length >= 3)
  const inClassName = (word: string) => hasWord(row.Kelas?.nama_kelas ?? '', word)
  return known(...targets).some(
    (target) =>
      [...codes, ...ids].includes(target) ||
      names.some((name) => name.includes(target)) ||
      inClassName(target) ||
      // Majors share keywords, so these count only where no code tells better.
      (!codes.length && !!keywords[target]?.some(inClassName)),
  )
}

export function getTaughtKelasIds(rows: TeachingRow[], mapelId?: Text) {
  // Where no row has the subject, or none is asked for, the classes of all rows are returned
  // instead of an empty list.
  const ofSubject = mapelId ? rows.filter((row) => row.mapel_id === mapelId || row.Mapel?.id === mapelId) : []
  // The empty array makes `flatMap` drop rows without a class id, and the Set removes repeats.
  return [...new Set((ofSubject.length ? ofSubject : rows).flatMap((row) => row.kelas_id || row.Kelas?.id || []))]
}

/**
 * `mgmpSharedIds` admits teachers who have no contributor entry. An entry shuts its teacher out
 * just when `can_edit_soal` is exactly false, and an id in `mgmpSharedIds` still lets that teacher
 * in.
 */
type Contribution = { bank: Pick<BankSoal, 'guru_id' | 'Kontributor'>; guruId?: Text; mgmpSharedIds?: string[] }

/** Whether a teacher may edit a bank without owning it. */
export const isBankContributor = ({ bank, guruId, mgmpSharedIds = [] }: Contribution) =>
  !!guruId &&
  bank.guru_id !== guruId &&
  (!!bank.Kontributor?.some((one) => one.guru_id === guruId && one.can_edit_soal !== false) ||
    mgmpSharedIds.includes(guruId))

/** Somebody may have begun a bank, and written another. */
export const writtenFirst = (a: BankSoal, b: BankSoal) => Number(!a.jumlah_soal) - Number(!b.jumlah_soal)

export const bankMatchesMapelTingkat = (bank: BankSoal, mapelId: string, tingkat: number) =>
  bank.mapel_id === mapelId && (isForAllTingkat(bank) || getBankTingkatNumber(bank) === tingkat)

export const isCollaborativeBank = (bank: BankSoal) =>
  !!(bank.is_shared || bank.Kontributor?.length || bank.is_kolaborasi_resmi || bank.kolaborasi_badge)
