// The banks that a teacher owes: one for each subject and grade, and for each major where banks are written so.
import { getRowTingkatNumber, toRomanTingkat } from '@/exams/exam-kinds/rules'
import type { BankSoal } from '@/exams/rules'

import {
  bankMatchesMapelTingkat,
  bankNamesJurusan,
  getRowJurusan,
  isBankContributor,
  isGeneralJurusanScope,
  isNonAcademicActivity,
  writtenFirst,
  type TeachingRow,
} from './matching'

export * from './colleagues'
export * from './matching'

/**
 * COVERED has a bank with questions, DRAFT a bank with none, PENDING no bank at all. OWN and MGMP
 * tell whose bank serves the duty.
 */
type DutyStatus = 'COVERED_OWN' | 'COVERED_MGMP' | 'DRAFT_OWN' | 'DRAFT_MGMP' | 'PENDING'

export type DutyItem = {
  /**
   * Subject id, grade and a suffix joined by underscores. The suffix is 'ALL' for a duty across
   * majors, else the id of the major or, lacking that, its code.
   */
  key: string
  mapelId: string
  mapelName: string
  mapelKode: string
  tingkat: number
  tingkatRoman: string
  /**
   * Set when duties are split by major, and even then left undefined for 'UMUM'.
   */
  targetJurusan?: string
  targetJurusanId?: string
  teachingJurusans: string[]
  teachingJurusanIds: string[]
  rombelNames: string[]
  status: DutyStatus
  soalCount: number
  /** The bank that serves the duty: the own one, else a colleague's. */
  bankSoal?: BankSoal
  /**
   * Left undefined when the teacher has an own bank, even if a colleague's bank exists too.
   */
  masterAuthorName?: string
  ownBank?: BankSoal
  mgmpBank?: BankSoal
}

type LessonRow = TeachingRow & {
  UnitPengajaran?: (Pick<TeachingRow, 'mapel_id' | 'Mapel' | 'guru_id'> & { nama_unit?: string }) | null
}

type Sources = {
  guruId?: string | null
  guruMapelList?: TeachingRow[]
  jadwalKbmList?: LessonRow[]
  bankList?: BankSoal[]
  targetTingkat?: number[]
}

type Major = { id?: string; code: string; classes: Set<string> }
type Group = Pick<DutyItem, 'mapelId' | 'mapelName' | 'mapelKode' | 'tingkat'> & { majors: Map<string, Major> }

/**
 * Gathers rows into one group per subject and grade, each with its majors and their class names.
 * The timetable is read before the assignments, because it decides which of those still add
 * something.
 */
function groupsOf({ guruMapelList = [], jadwalKbmList = [], targetTingkat = [] }: Sources) {
  const groups = new Map<string, Group>()
  const keyOf = (row: TeachingRow) => `${row.mapel_id}_${getRowTingkatNumber(row)}`

  function add(row: TeachingRow, withoutClass: string) {
    const tingkat = getRowTingkatNumber(row)
    const mapelName = row.Mapel?.nama_mapel || 'Mata Pelajaran'
    // A row lacking a subject or a grade owes nothing. A missing name becomes 'Mata Pelajaran',
    // which matches no activity, so such a row is kept.
    if (!row.mapel_id || !tingkat || isNonAcademicActivity(mapelName)) return
    // An empty list of grades sets no limit.
    if (targetTingkat.length && !targetTingkat.includes(tingkat)) return
    const subject = { mapelId: row.mapel_id, mapelName, mapelKode: row.Mapel?.kode_mapel ?? '' }
    const group: Group = groups.get(keyOf(row)) ?? { ...subject, tingkat, majors: new Map() }
    const { jurusanId: id, jurusanKode: code } = getRowJurusan(row)
    // Majors are keyed by id where there is one, else by code, and dutiesOf reuses this key as the
    // suffix of the duty.
    const major = group.majors.get(id ?? code) ?? { id, code, classes: new Set<string>() }
    major.classes.add(row.Kelas?.nama_kelas || `${withoutClass} ${toRomanTingkat(tingkat)}`)
    group.majors.set(id ?? code, major)
    groups.set(keyOf(row), group)
  }

  for (const { UnitPengajaran: unit, ...row } of jadwalKbmList) {
    // A lesson without a kind counts as an ordinary one.
    if (row.jenis_kegiatan && row.jenis_kegiatan.toUpperCase() !== 'KBM') continue
    // The subject on the lesson goes before that of its unit, which just fills the gaps.
    add({ ...row, mapel_id: row.mapel_id || unit?.mapel_id, Mapel: row.Mapel ?? unit?.Mapel }, 'Tingkat')
  }
  // An assignment to a whole grade adds nothing where the timetable names the classes.
  const inTimetable = new Set(groups.keys())
  // `inTimetable` was copied before this loop, so groups opened by assignments don't block later
  // ones: two whole-grade rows for different majors both count.
  for (const row of guruMapelList) if (row.kelas_id || !inTimetable.has(keyOf(row))) add(row, 'Semua Rombel Tingkat')
  return [...groups.values()]
}

function dutiesOf({ majors, ...group }: Group, guruId: string, bankList: BankSoal[]): DutyItem[] {
  // `filter` makes a new array, so sorting leaves the caller's list as it was. Banks with
  // questions move to the front and ties keep their order, which is why taking the first match
  // below prefers a written bank.
  const banks = bankList
    .filter((bank) => bankMatchesMapelTingkat(bank, group.mapelId, group.tingkat))
    .sort(writtenFirst)
  const own = banks.filter((bank) => bank.guru_id === guruId)
  // The owner is never a contributor, so no bank is in both lists.
  const shared = banks.filter((bank) => isBankContributor({ bank, guruId }))
  const isGeneral = (bank: BankSoal) => isGeneralJurusanScope(bank.jurusan, bank)

  function duty(suffix: string, taught: Major[], ownBank?: BankSoal, mgmpBank?: BankSoal): DutyItem {
    // An own bank wins even while empty: with 0 questions in it and 20 in a colleague's, the duty
    // is DRAFT_OWN with a `soalCount` of 0.
    const bankSoal = ownBank ?? mgmpBank
    const soalCount = bankSoal?.jumlah_soal ?? 0
    return {
      ...group,
      key: `${group.mapelId}_${group.tingkat}_${suffix}`,
      tingkatRoman: toRomanTingkat(group.tingkat),
      teachingJurusans: taught.map(({ code }) => code).filter((code) => code !== 'UMUM'),
      teachingJurusanIds: taught.flatMap(({ id }) => id ?? []),
      rombelNames: [...new Set(taught.flatMap(({ classes }) => [...classes]))],
      status: bankSoal ? `${soalCount ? 'COVERED' : 'DRAFT'}_${ownBank ? 'OWN' : 'MGMP'}` : 'PENDING',
      soalCount,
      bankSoal,
      masterAuthorName: ownBank ? undefined : mgmpBank?.Guru?.nama_guru,
      ownBank,
      mgmpBank,
    }
  }

  // One duty covers all majors just when the teacher has a bank to use and no bank of this subject
  // and grade names a major. `banks` includes those of colleagues the teacher has no part in.
  if ((own.length || shared.length) && banks.every(isGeneral))
    return [duty('ALL', [...majors.values()], own[0], shared[0])]
  return [...majors].map(([key, major]) => {
    // A bank naming this major goes before a general one. A bank written for other majors alone
    // doesn't serve it.
    const serving = (list: BankSoal[]) =>
      list.find((bank) => bankNamesJurusan(bank, major.id, major.code)) ?? list.find(isGeneral)
    const targetJurusan = major.code === 'UMUM' ? undefined : major.code
    return { ...duty(key, [major], serving(own), serving(shared)), targetJurusan, targetJurusanId: major.id }
  })
}

function dutyLabel({ mapelName, targetJurusan, tingkatRoman }: DutyItem) {
  // The major is left out where the subject's name already contains its code.
  const major = targetJurusan && !mapelName.toUpperCase().includes(targetJurusan) ? ` Jurusan ${targetJurusan}` : ''
  return `${mapelName}${major} (Tingkat ${tingkatRoman})`
}

export function computeTeacherCbtDuties(sources: Sources) {
  const { guruId, bankList = [] } = sources
  // Without a `guruId` there are no items, so the summary reads as no duties and 100 percent.
  // useTeacherCbtDutyStatus withholds the id until the banks are read and reports loading and
  // errors beside it.
  const items = guruId ? groupsOf(sources).flatMap((group) => dutiesOf(group, guruId, bankList)) : []
  const inState = (state: string) => items.filter(({ status }) => status.startsWith(state))
  // These prefixes cover all values of DutyStatus, so the three counts add up to the total.
  const [covered, drafts, uncreated] = [inState('COVERED'), inState('DRAFT'), inState('PENDING')]
  // Drafts count as pending, so 3 covered out of 8 give 5 pending and 38 percent, rounded from
  // 37.5. `isFullyExempt` is a placeholder that useTeacherCbtDutyStatus overrides after spreading
  // the summary.
  return {
    totalDuties: items.length,
    coveredDuties: covered.length,
    draftDuties: drafts.length,
    uncreatedDuties: uncreated.length,
    pendingDuties: drafts.length + uncreated.length,
    completionPercentage: items.length ? Math.round((covered.length * 100) / items.length) : 100,
    isFullyExempt: false as boolean,
    hasNoDuties: !items.length,
    items,
    pendingJurusanSummary: [...uncreated, ...drafts].map(dutyLabel).join(', ') || undefined,
  }
}
