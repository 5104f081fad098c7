import { groupsOf } from '@/core/groups'
import {
  hasWord,
  isGeneralJurusanScope,
  isCollaborativeBank,
  parseJurusanTokens,
  type DutyItem,
} from '@/exams/bank-duties/rules'
import {
  detectExamKind,
  findExamKindByPrefix,
  getBankTingkatNumber,
  parseTingkatNumber,
  type ExamKind,
} from '@/exams/exam-kinds/rules'
import { isDailyTest, type BankSoal, type CbtEvent } from '@/exams/rules'

export type BankMode = 'TERPUSAT_MASSAL' | 'MANDIRI_GURU'

export const distinct = <Item>(items: Item[]) => [...new Set(items)]

export const isMgmpMasterBank = (bank: BankSoal) =>
  isCollaborativeBank(bank) ||
  bank.judul.trim().startsWith('[') ||
  /^(PSAS|PSAT|PSTS|PSAJ|UKK|SAS|SAT|STS|PAS|PAT|PTS|US|UAS|TRYOUT)-/i.test(bank.kode_bank)

/** Somebody who is no teacher sees every bank as their own; the server checks. */
export function bankRights(bank: BankSoal, guruId: string, readOnly = false) {
  const isColleagues = !!guruId && bank.guru_id !== guruId
  const contributes = !!bank.Kontributor?.some((one) => one.guru_id === guruId && one.can_edit_soal !== false)
  return {
    isColleagues,
    mayEditQuestions: !readOnly && (!isColleagues || contributes),
    mayManage: !readOnly && !isColleagues,
  }
}

/** A teacher's name without the degrees. */
export const shortName = (name?: string) => name?.split(',')[0] || 'Rekan'

/** The mode and kind of exam that a stored bank was made for. A paper's copy is a draft, and has its code. */
export function kindOfBank(bank: BankSoal, kinds: ExamKind[]) {
  const byCode = findExamKindByPrefix(bank.kode_bank, kinds)
  const byTitle = kinds.find(({ key, aliases }) => [key, ...aliases].some((name) => hasWord(bank.judul, name)))
  const isCentral = !isDailyTest(bank) || (!!byCode && byCode.key !== 'PSLM')
  const mode: BankMode = isCentral ? 'TERPUSAT_MASSAL' : 'MANDIRI_GURU'
  return { mode, kind: (byCode ?? (isCentral ? byTitle : undefined))?.key }
}

/** Whether a stored title was proposed, not typed: it begins as the code does, or as that of a daily test. */
export function isMadeTitle({ judul, kode_bank }: BankSoal) {
  const [prefix = '', subject] = judul.toUpperCase().split(' - ')
  return !!subject && (prefix === 'ULANGAN HARIAN' || kode_bank.toUpperCase().startsWith(`${prefix}-`))
}

/** What an event is held for, where its name tells. The month may suggest another kind, which its grades do not sit. */
export function kindOfEvent(event: CbtEvent | undefined, kinds: ExamKind[]) {
  const named = event && detectExamKind(event.nama_event, event.kode_event)
  // This stands for all that is not recognised, too.
  return named === 'PSAS' ? undefined : kinds.find(({ key, aliases }) => [key, ...aliases].includes(named ?? ''))?.key
}

/**
 * Each class has teaching units of its own. One of a name stands for all, or a paper's scores would be told apart that belong
 * together: the first of the `known` ones, if there is any.
 */
export function unitsByName<Unit extends { id: string; nama_unit: string }>(units: Unit[], known: unknown[]) {
  const first = known.flatMap((id) => units.find((unit) => unit.id === id) ?? [])
  return groupsOf([...first, ...units], ({ nama_unit }) => nama_unit).map(([, [unit]]) => unit)
}

export function freeCode(code: string, banks: BankSoal[], ownId?: string) {
  const taken = new Set(banks.filter(({ id }) => id !== ownId).map(({ kode_bank }) => kode_bank.toUpperCase()))
  let free = code
  for (let n = 2; taken.has(free.toUpperCase()); n++) free = `${code}-${n}`
  return free
}

type Major = Partial<Record<'singkatan' | 'kode' | 'kode_jurusan' | 'nama', string | null>>

export const majorCodeOf = (major?: Major | null) =>
  (major?.singkatan || major?.kode || major?.kode_jurusan || major?.nama || '').trim().toUpperCase()

type Coverage = { jurusanCode: string; guruName: string; judul: string; bankId: string; tingkat: string }

type Occupancy = {
  existingBanks: BankSoal[]
  currentEditingBankId?: string
  targetTingkat?: string
  currentGuruId?: string
  isSharedMode?: boolean
}

/** Which majors of a grade have a bank already. */
export function buildBankOccupancy(given: Occupancy) {
  const { existingBanks, currentEditingBankId, targetTingkat, currentGuruId, isSharedMode } = given
  function isOtherGrade(bank: BankSoal) {
    if (!targetTingkat || targetTingkat === 'SEMUA') return false
    const [own, wanted] = [getBankTingkatNumber(bank), parseTingkatNumber(targetTingkat)]
    return own && wanted ? own !== wanted : !['', 'SEMUA', targetTingkat].includes(bank.tingkat.toUpperCase())
  }
  const concerns = ({ guru_id, is_shared, Kontributor }: BankSoal) =>
    !currentGuruId ||
    guru_id === currentGuruId ||
    (is_shared && (isSharedMode || Kontributor?.some((one) => one.guru_id === currentGuruId)))

  const occupiedMap = new Map<string, Coverage>()
  for (const bank of existingBanks) {
    if (bank.id === currentEditingBankId || isOtherGrade(bank) || !concerns(bank)) continue
    const ids = bank.target_jurusan_ids ?? (bank.jurusan_id ? [bank.jurusan_id] : [])
    const codes = isGeneralJurusanScope(bank.jurusan, bank)
      ? ['SEMUA']
      : [...parseJurusanTokens(bank.jurusan), ...ids.map((id) => id.toUpperCase())]
    const guruName = bank.Guru?.nama_guru || 'Guru Pengampu'
    for (const jurusanCode of codes) {
      occupiedMap.set(jurusanCode, {
        jurusanCode,
        guruName,
        judul: bank.judul || bank.kode_bank,
        bankId: bank.id,
        tingkat: bank.tingkat,
      })
    }
  }
  const generalInfo = occupiedMap.get('SEMUA')
  const getOccupiedInfo = (code = '') => occupiedMap.get(code.trim().toUpperCase()) ?? generalInfo
  const isJurusanOccupied = (code?: string) => !!getOccupiedInfo(code)
  return { occupiedMap, isGeneralOccupied: !!generalInfo, generalInfo, isJurusanOccupied, getOccupiedInfo }
}

/** The first allowed grade for which a bank of the subject is still owed, and its major if only one is taught there. */
export function owedTarget(duties: DutyItem[], mapelId: string, grades: string[]) {
  const own = duties.filter((duty) => duty.mapelId === mapelId)
  const tingkat = own.find((duty) => duty.status === 'PENDING' && grades.includes(duty.tingkatRoman))?.tingkatRoman
  if (!tingkat) return undefined
  const majors = distinct(own.flatMap((duty) => (duty.tingkatRoman === tingkat ? duty.teachingJurusans : [])))
  return { tingkat, majors: majors.length === 1 ? majors : [] }
}

/** What a new bank's form opens with. */
export type BankPreset = { mode?: BankMode } & Partial<
  Record<'kind' | 'guruId' | 'mapelId' | 'tingkat' | 'jurusan', string>
>
