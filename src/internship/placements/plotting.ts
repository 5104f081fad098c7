// Matches the rows of the industry office's plotting sheet with the school's students, teachers and partners.
import { addMonths } from '@/core/days'
import { groupBy, groupsOf } from '@/core/groups'
import { percentOf } from '@/core/percent'
import { dayOf } from '@/core/records'
import { sheetText, type SheetValue } from '@/core/sheets'
import { getTenantToday } from '@/core/time'

import { parseDurasiPkl } from './plottingPeriod'
import type { Penempatan } from './rules'

/**
 * Keyed by column heading. A sheet may lack a column, so a cell can be undefined.
 */
type SheetRow = Record<string, SheetValue | undefined>
export type Student = { id: string; nisn: string | null; nis: string | null; nama_siswa: string; kelas_nama: string }
export type Partner = { id: string; nama: string; alamat: string | null }
export type Teacher = { id: string; nip: string | null; nama_guru: string }

/**
 * The matchers below give all of these but `MANUAL`, which `RowsReview` sets when somebody
 * chooses. `NAME_FUZZY` also stands for a name that is equal.
 */
type StudentMatch = 'NISN_EXACT' | 'NIS_EXACT' | 'NAME_FUZZY' | 'MANUAL' | 'UNMATCHED'
type TeacherMatch = 'NIP_EXACT' | 'NAME_FUZZY' | 'MANUAL' | 'UNMATCHED'
/** `UNCLEAR`: several partners are called so. */
type PartnerMatch = 'EXACT' | 'FUZZY' | 'NEW' | 'MANUAL' | 'UNCLEAR'

/**
 * An absent column is passed on as null, so callers read a heading without checking first whether
 * the sheet has it.
 */
export const cellText = (cell?: SheetValue) => sheetText(cell ?? null).trim()
export const stripWhitespace = (cell?: SheetValue) => cellText(cell).replace(/\s/g, '')

/**
 * Expects lower case: a capital left in would be deleted like punctuation. Signs vanish without
 * leaving a space, so `sinar-terang` becomes `sinarterang`.
 */
const plain = (text: string) =>
  text
    .replace(/[^a-z\d\s]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
/**
 * Applied while the dots are still there, so before `plain` removes them.
 */
const titles = /\b(s\.pd|s\.pd\.gr|s\.h|m\.pd|s\.kom|s\.t|s\.e|a\.md|a\.md\.t|dr|dra|drs|gr)\b/g
/**
 * Takes one leading word and needs a space after it: `kantor desa sukamaju` becomes `desa
 * sukamaju`.
 */
const kindOfPlace = /^(pt\.?|cv\.?|bengkel|toko|kantor|desa|kecamatan|dinas|studio|ahass)\s+/

/**
 * `Budi Santoso, S.Pd.` becomes `budi santoso`. Commas turn into spaces first, or `Santoso,Budi`
 * would fuse into one word.
 */
export const normalizePersonName = (name: string) => plain(name.toLowerCase().replaceAll(',', ' ').replace(titles, ''))
/**
 * `PT. Maju Jaya` and `CV Maju Jaya` both become `maju jaya`, so a partner found by this name is
 * reported as `FUZZY`, not `EXACT`.
 */
export const normalizeCompanyName = (name: string) => plain(name.toLowerCase().replace(kindOfPlace, ''))

/**
 * Rows without a key are left out, so an empty cell finds nobody. Of several rows with the same
 * key, the last one wins.
 */
function indexBy<Row>(rows: Row[], keyOf: (row: Row) => string | null | undefined) {
  return new Map(rows.map((row) => [keyOf(row), row] as const).filter(([key]) => key))
}

/** Finds by name all that have an equal one, else those whose name is alike. An empty one finds nothing. */
function finder<Row>(rows: Row[], nameOf: (row: Row) => string, isAlike: (known: string, wanted: string) => boolean) {
  const named = groupBy(rows, nameOf)
  // A name made up only of titles or signs normalizes to nothing and identifies nobody.
  named.delete('')
  return (wanted: string): Row[] =>
    wanted ? (named.get(wanted) ?? [...named].flatMap(([name, those]) => (isAlike(name, wanted) ? those : []))) : []
}

/** Of several people that fit equally well, somebody chooses. */
const only = <Row>(found: Row[]) => (found.length === 1 ? found[0] : undefined)

/** A short name is found in whole words only: Ani is not meant by Hani, nor INTI by Intisari. */
const overlaps = (known: string, wanted: string) =>
  wanted.length > 4 && (known.includes(wanted) || ` ${wanted} `.includes(` ${known} `))

/**
 * `XII TKJ 1` and `xii-tkj-1` both become `xiitkj1`.
 */
const classKey = (kelas: string) => kelas.toLowerCase().replace(/[^a-z\d]/g, '')

/** Schools write a dash or zeros where a student has no number: that is nobody's. */
const numberIn = (text: string | null) => (/[1-9]/.test(text ?? '') ? text?.trim() : undefined)

/**
 * Tries the NISN, then the NIS, then the name, and stops at the first hit. A number that belongs
 * to nobody does not end the search; the next step still gets its turn.
 */
function studentMatcher(students: Student[]) {
  const byNisn = indexBy(students, ({ nisn }) => numberIn(nisn))
  const byNis = indexBy(students, ({ nis }) => numberIn(nis))
  const byName = finder(
    students,
    ({ nama_siswa }) => normalizePersonName(nama_siswa),
    (known, wanted) => wanted.length > 5 && known.includes(wanted),
  )
  return (nisn: string, nis: string, name: string, kelas: string): [Student | undefined, StudentMatch] => {
    // A cell that holds a number has lost its leading zeros.
    const national = nisn && (byNisn.get(nisn) ?? byNisn.get(nisn.padStart(10, '0')))
    // `81234567` is looked up as it stands, then as `0081234567`.
    if (national) return [national, 'NISN_EXACT']
    // The NIS is compared as written, without padding. An empty one is no key of the index, so it
    // falls through to the name.
    if (byNis.has(nis)) return [byNis.get(nis), 'NIS_EXACT']
    const called = byName(normalizePersonName(name))
    // A single hit counts whatever its class. Of several, the class decides: with one Ani Lestari
    // in XII TKJ 1 and another in XII TKJ 2, the cell `XII-TKJ-2` picks the second. If that still
    // leaves two, or none, the row stays unmatched.
    const named = only(called) ?? only(called.filter(({ kelas_nama }) => classKey(kelas_nama) === classKey(kelas)))
    return [named, named ? 'NAME_FUZZY' : 'UNMATCHED']
  }
}

/**
 * The index holds each NIP without spaces, so the caller must strip its own as well, as
 * `matchPlottingRows` does.
 */
function teacherMatcher(teachers: Teacher[]) {
  const byNip = indexBy(teachers, ({ nip }) => stripWhitespace(nip))
  const byName = finder(teachers, ({ nama_guru }) => normalizePersonName(nama_guru), overlaps)
  return (nip: string, name: string): [Teacher | undefined, TeacherMatch] => {
    // A dash stored for a teacher is still a key of `byNip`; the length test keeps a cell `-` from
    // finding that teacher.
    if (nip.length > 5 && byNip.has(nip)) return [byNip.get(nip), 'NIP_EXACT']
    // There is no class to decide between two teachers who fit equally well: the row stays
    // `UNMATCHED`.
    const named = only(byName(normalizePersonName(name)))
    return [named, named ? 'NAME_FUZZY' : 'UNMATCHED']
  }
}

/**
 * Expects a trimmed place, as `cellText` gives it. The full name, with its PT or CV, is tried
 * before any likeness.
 */
function partnerMatcher(partners: Partner[]) {
  const exactly = groupBy(partners, ({ nama }) => nama.trim().toLowerCase())
  const byName = finder(partners, ({ nama }) => normalizeCompanyName(nama), overlaps)
  return (place: string): [Partner | undefined, PartnerMatch] => {
    const [partner, branch] = exactly.get(place.toLowerCase()) ?? []
    // `branch` is a second partner of the very same name. The search ends here without a partner,
    // and `PlacesReview` lets somebody choose.
    if (branch) return [undefined, 'UNCLEAR']
    if (partner) return [partner, 'EXACT']
    // Takes the first of several that are alike, where a person would stay unmatched. The badge
    // for `FUZZY` asks for a check.
    const [named] = byName(normalizeCompanyName(place))
    // An empty place that gets here is `NEW` too, but `isReady` refuses its row for want of a
    // name.
    return [named, named ? 'FUZZY' : 'NEW']
  }
}

/**
 * Sets id, name and kind of match together, so that they cannot disagree. Without a student, id
 * and name become null, which clears an earlier match when spread over a row.
 */
export const asStudent = (student: Student | undefined, siswa_match_type: StudentMatch) => ({
  siswa_id: student?.id ?? null,
  siswa_db_nama: student?.nama_siswa ?? null,
  siswa_match_type,
})

export const asTeacher = (teacher: Teacher | undefined, pembimbing_match_type: TeacherMatch) => ({
  pembimbing_id: teacher?.id ?? null,
  pembimbing_db_nama: teacher?.nama_guru ?? null,
  pembimbing_match_type,
})

const asPartner = (partner: Partner | undefined, mitra_match_type: PartnerMatch) => ({
  mitra_id: partner?.id ?? null,
  mitra_db_nama: partner?.nama ?? null,
  mitra_match_type,
})

export type PlottingImportRow = ReturnType<typeof matchPlottingRows>[number]

/**
 * Turns each sheet row into one import row, in the same order. Nothing is dropped here: rows that
 * match nobody stay, so that they can be corrected in the review, and `toPlottingItems` leaves out
 * what is still not ready.
 */
export function matchPlottingRows(rows: SheetRow[], students: Student[], partners: Partner[], teachers: Teacher[]) {
  // Built once for the whole sheet, as each matcher indexes its full list.
  const [findStudent, findPartner, findTeacher] = [
    studentMatcher(students),
    partnerMatcher(partners),
    teacherMatcher(teachers),
  ] as const
  return rows.map((row, place) => {
    // The sheet's own texts stay beside the matches, so the review can show both. An empty STATUS
    // counts as accepted.
    const sheet = {
      nisn: cellText(row.NISN),
      nis: cellText(row.NIS),
      nama_siswa_excel: cellText(row['NAMA SISWA']),
      kelas_excel: cellText(row.KELAS),
      status_excel: cellText(row.STATUS) || 'DITERIMA',
      tempat_pkl_excel: cellText(row['TEMPAT PKL']),
      alamat_excel: cellText(row.ALAMAT),
      durasi_excel: cellText(row['DURASI PKL']),
      pembimbing_excel: cellText(row['PEMBIMBING SEKOLAH']),
      nip_excel: stripWhitespace(row.NIP),
      kontak_person_excel: cellText(row['CONTACK PERSON']),
      jabatan_person_excel: cellText(row.JABATAN),
      no_telp_excel: cellText(row['NO TELP']) || cellText(row['NO HP']),
    }
    // `row_id` comes from the position, so it stays unique where `NO` repeats or is missing.
    // `is_placed` is false until `markPlaced` has run.
    return {
      row_id: `row-${place + 1}`,
      no: typeof row.NO === 'number' ? row.NO : place + 1,
      ...sheet,
      ...parseDurasiPkl(sheet.durasi_excel),
      ...asStudent(...findStudent(sheet.nisn, sheet.nis, sheet.nama_siswa_excel, sheet.kelas_excel)),
      ...asPartner(...findPartner(sheet.tempat_pkl_excel)),
      ...asTeacher(...findTeacher(sheet.nip_excel, sheet.pembimbing_excel)),
      is_placed: false,
    }
  })
}

type Placed = Pick<Penempatan, 'siswa_id' | 'status' | 'tanggal_mulai' | 'tanggal_selesai'>

/**
 * Whom the sheet has placed before is not placed again. Many offices go on with one sheet all year: in January, `1 Juli - 31
 * Oktober` is then the internship that has been.
 */
export function markPlaced(rows: PlottingImportRow[], placements: Placed[]): PlottingImportRow[] {
  // A cancelled placement does not keep its student from being placed again.
  const ofStudents = groupBy(
    placements.filter(({ status }) => status !== 'BATAL'),
    ({ siswa_id }) => siswa_id,
  )
  return rows.map((row) => {
    // Moves the row's period by whole months and asks whether it overlaps a placement of the same
    // student. Both comparisons are strict, so a period may begin on the day another ends. `9`
    // stands in for a missing last day because it sorts after dates such as `2026-10-31`.
    const isIn = (months: number) => {
      const [first, last] = [row.tanggal_mulai, row.tanggal_selesai].map((day) => addMonths(day, months))
      return ofStudents
        .get(row.siswa_id ?? '')
        ?.some((one) => dayOf(one.tanggal_mulai) < last! && first! < (dayOf(one.tanggal_selesai) || '9'))
    }
    // Only a period written without a year is also tried twelve months earlier. In January 2026,
    // `1 Juli - 31 Oktober` was read as 2026; moved back, it meets the placement of July to
    // October 2025.
    return { ...row, is_placed: !!isIn(0) || (!/\d{4}/.test(row.durasi_excel) && !!isIn(-12)) }
  })
}

/** A period whose last day was mistyped, `5 Januari 2026 - 31 Maret 2025`. The school would refuse the whole sheet for it. */
export const isBackwards = (row: PlottingImportRow) => row.tanggal_selesai < row.tanggal_mulai
/**
 * The gate for what is sent. A missing teacher, an undecided status, an unsure period or one that
 * is over does not close it; `plottingStats` counts those instead.
 */
export const isReady = (row: PlottingImportRow) =>
  !!row.siswa_id && !!(row.mitra_id || row.tempat_pkl_excel) && !isBackwards(row) && !row.is_placed

/** Over before it is recorded: in December, an office may write January to March without the year. */
export const isOver = (row: PlottingImportRow) => !isBackwards(row) && row.tanggal_selesai < getTenantToday()

/** Sheets also list whom a company has refused, or not answered yet. */
export const isUndecided = ({ status_excel }: PlottingImportRow) => /tolak|batal|belum|tidak/i.test(status_excel)

/** One place of the sheet, and whether it is a partner already. */
export type IdukaGroup = {
  /**
   * The trimmed text of the sheet, by which `applyIdukaDecisions` finds the rows again.
   */
  iduka_name: string
  alamat: string
  siswa_count: number
  mitra_id: string | null
  mitra_db_nama: string | null
  /**
   * How the partner was found. It can outlast a change of `action`, so read the two together.
   */
  match_type: PartnerMatch
  action: 'USE_EXISTING' | 'CREATE_NEW'
}

/**
 * `USE_EXISTING` without a chosen partner does not count as existing.
 */
export const isExisting = ({ action, mitra_id }: IdukaGroup) => action === 'USE_EXISTING' && !!mitra_id
/**
 * Ends once somebody chooses a partner, which makes the match `MANUAL`, or decides on a new one.
 */
export const isUnclear = ({ action, match_type }: IdukaGroup) => action === 'USE_EXISTING' && match_type === 'UNCLEAR'

/**
 * Gives one group for each place as written, the largest first. Rows without a place belong to no
 * group.
 */
export function groupIdukaRows(rows: SheetRow[], partners: Partner[]) {
  const findPartner = partnerMatcher(partners)
  const placed = rows.filter((row) => cellText(row['TEMPAT PKL']))
  return groupsOf(placed, (row) => cellText(row['TEMPAT PKL']))
    .map(([iduka_name, those]): IdukaGroup => {
      // The same matcher as for the rows, so with the same partners a group and its rows start
      // from the same match.
      const { mitra_match_type: match_type, ...partner } = asPartner(...findPartner(iduka_name))
      return {
        iduka_name,
        alamat: those.map((row) => cellText(row.ALAMAT)).find(Boolean) ?? '',
        siswa_count: those.length,
        ...partner,
        match_type,
        action: match_type === 'NEW' ? 'CREATE_NEW' : 'USE_EXISTING',
      }
    })
    .sort((a, b) => b.siswa_count - a.siswa_count)
}

export const applyIdukaDecisions = (rows: PlottingImportRow[], groups: IdukaGroup[]): PlottingImportRow[] =>
  rows.map((row) => {
    // Both sides come from `cellText` of the same column, so the texts are equal. A row without a
    // place has no group and stays as it is.
    const group = groups.find(({ iduka_name }) => iduka_name === row.tempat_pkl_excel)
    if (!group) return row
    const { mitra_id, mitra_db_nama, match_type } = group
    if (isExisting(group)) return { ...row, mitra_id, mitra_db_nama, mitra_match_type: match_type }
    // One new place has one address, however its rows write it.
    return { ...row, ...asPartner(undefined, 'NEW'), alamat_excel: group.alamat }
  })

/**
 * Days, `overCount`, `undecided` and `unsureCount` cover only the rows that are ready; the matches
 * are counted over all rows.
 */
export function plottingStats(rows: PlottingImportRow[], groups: IdukaGroup[]) {
  const count = (test: (row: PlottingImportRow) => unknown) => rows.filter(test).length
  const ready = rows.filter(isReady)
  // ISO days sort as text in the order of time. With nothing ready, first and last are undefined.
  const starts = ready.map((row) => row.tanggal_mulai).sort()
  // Taken out of all matched students to give the others: with 26 matched and 20 by NISN, 6 came
  // by NIS, name or hand.
  const siswaMatchedNisn = count((row) => row.siswa_match_type === 'NISN_EXACT')
  // The remaining groups count as new, including those whose partner is still unclear.
  const idukaExisting = groups.filter(isExisting).length
  return {
    totalSiswa: rows.length,
    siswaMatchedNisn,
    siswaMatchedOther: count((row) => row.siswa_id) - siswaMatchedNisn,
    siswaUnmatched: count((row) => !row.siswa_id),
    totalIduka: groups.length,
    idukaExisting,
    idukaNew: groups.length - idukaExisting,
    guruMatched: count((row) => row.pembimbing_id),
    guruUnmatched: count((row) => !row.pembimbing_id),
    readyCount: ready.length,
    percentReady: percentOf(ready.length, rows.length),
    placedCount: count((row) => row.is_placed),
    overCount: ready.filter(isOver).length,
    undecided: ready.filter(isUndecided).map((row) => row.siswa_db_nama),
    unsureCount: ready.filter((row) => !row.is_period_sure).length,
    firstDay: starts[0],
    latestStart: starts.at(-1),
    lastDay: ready
      .map((row) => row.tanggal_selesai)
      .sort()
      .at(-1),
  }
}

/**
 * Leaves out what is not ready. Where no partner is set, `mitra_id` is undefined and the item
 * relies on the place's name and address, with the flag to create it. The status is `AKTIF`
 * whatever the sheet says.
 */
export const toPlottingItems = (rows: PlottingImportRow[]) =>
  rows.filter(isReady).map((row) => ({
    siswa_id: row.siswa_id,
    nisn: row.nisn || undefined,
    nama_siswa_excel: row.nama_siswa_excel,
    mitra_id: row.mitra_id ?? undefined,
    mitra_nama: row.tempat_pkl_excel,
    mitra_alamat: row.alamat_excel || undefined,
    create_mitra_if_missing: true,
    pembimbing_id: row.pembimbing_id,
    tanggal_mulai: row.tanggal_mulai,
    tanggal_selesai: row.tanggal_selesai || null,
    status: 'AKTIF',
    instruktur_nama: row.kontak_person_excel || null,
    penanggung_jawab_nama: row.jabatan_person_excel || null,
    no_telp_mitra: row.no_telp_excel || null,
  }))
