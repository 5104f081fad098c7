/*
 * Describes a school year's internship settings and completes stored ones, in which fields may be
 * absent or null. `withDefaults` gives the screens a full `HubinSettings`, so they need no
 * fallbacks for modes or flags.
 */
import { effectiveScheme, type PklGradingScheme, type StoredScheme } from '@/internship/grading/rules'

export type VisitCycleMode = 'THREE_CYCLE' | 'FOUR_CYCLE' | 'CUSTOM'

export type VisitCycle = {
  visitCycleMode: VisitCycleMode
  /** How many visits are planned for each intern. */
  visitCycleTarget: number
  visitRequirePhoto: boolean
  visitRequireSignature: boolean
  visitRequireJournal: boolean
}

/** What a year's certificates state. */
type YearDocuments = Record<'nomorSurat' | 'tempatTerbit' | 'durasiJp', string>

type FileStorage = Record<'driveMode' | 'folderUrl', string>

type Year = { tahun_pelajaran_id: string; tahun_ajaran: string; is_active: boolean }

/** The industry office's settings for one school year. */
export type HubinSettings = Year & PklGradingScheme & VisitCycle & YearDocuments & FileStorage

/**
 * Fields outside the grading scheme may be missing or null; the scheme's own come from
 * `StoredScheme`.
 */
export type StoredSettings = StoredScheme & {
  [Field in Exclude<keyof HubinSettings, keyof StoredScheme>]?: HubinSettings[Field] | null
}

/**
 * Evidence is required unless `false` is stored, so null and missing count as required. A target
 * of 0 falls back like a missing one: `FOUR_CYCLE` gives 4, anything else 3.
 */
export function withDefaults(stored: StoredSettings): HubinSettings {
  const mode = stored.visitCycleMode
  return {
    tahun_pelajaran_id: stored.tahun_pelajaran_id ?? '',
    tahun_ajaran: stored.tahun_ajaran ?? '',
    is_active: stored.is_active ?? false,
    ...effectiveScheme(stored),
    visitCycleMode: mode === 'FOUR_CYCLE' || mode === 'CUSTOM' ? mode : 'THREE_CYCLE',
    visitCycleTarget: stored.visitCycleTarget || (mode === 'FOUR_CYCLE' ? 4 : 3),
    visitRequirePhoto: stored.visitRequirePhoto !== false,
    visitRequireSignature: stored.visitRequireSignature !== false,
    visitRequireJournal: stored.visitRequireJournal !== false,
    nomorSurat: stored.nomorSurat ?? '',
    tempatTerbit: stored.tempatTerbit ?? '',
    durasiJp: String(stored.durasiJp ?? ''),
    driveMode: stored.driveMode || 'simulated',
    folderUrl: stored.folderUrl ?? '',
  }
}

export function getYearStatusLabel(label: string, isActive: boolean, calendarYear: number) {
  if (isActive) return 'Aktif Berjalan ★'
  // `parseInt` reads the leading digits, so 2026/2027 counts as 2026. An inactive year that begins
  // in the current calendar year is not greater and falls under the archive.
  return Number.parseInt(label) > calendarYear ? 'Mendatang' : 'Arsip Historis'
}
