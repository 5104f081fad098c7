/*
 * Supplies the defaults, labels and conversions that the settings forms and writes share. A preset
 * becomes the three stored colour fields through coloursOf, on which both the fallback theme and
 * the search for a matching preset rely. A configuration passes through withSwitches before it is
 * edited and through withNumbers before it is sent. The deletion helpers work from the tenant's
 * own fields and the current time. Nothing here fetches or stores.
 */
import { SCHOOL_DAY_CODES } from '@/core/dates'
import type { SystemConfig } from '@/core/systemConfig'
import type { Tenant } from '@/core/tenant'
import { getDefaultJamSlots, type LessonHourConfig } from '@/schedule/rules'

export type ColourPreset = Record<'id' | 'name' | 'emoji' | 'primary' | 'secondary' | 'accent', string>

/**
 * The first entry is also the default theme, so moving it changes what schools without colours
 * see.
 */
export const THEME_PRESETS: ColourPreset[] = (
  [
    ['royal-blue', 'Royal Blue', '🔵', '#2563EB', '#1d4ed8', '#3b82f6'],
    ['deep-purple', 'Deep Purple', '🟣', '#7c3aed', '#6d28d9', '#a855f7'],
    ['rose-red', 'Rose Red', '🩷', '#e11d48', '#be123c', '#f43f5e'],
    ['emerald', 'Emerald Green', '🟢', '#059669', '#047857', '#10b981'],
    ['teal-ocean', 'Teal Ocean', '🩵', '#0891b2', '#0e7490', '#22d3ee'],
    ['amber-gold', 'Amber Gold', '🟠', '#d97706', '#b45309', '#f59e0b'],
    ['pink-coral', 'Pink Coral', '🌸', '#db2777', '#be185d', '#ec4899'],
    ['forest-green', 'Forest Green', '🌿', '#16a34a', '#15803d', '#22c55e'],
    ['navy-slate', 'Navy Slate', '🌊', '#334155', '#1e293b', '#64748b'],
    ['crimson', 'Crimson', '🔴', '#dc2626', '#b91c1c', '#ef4444'],
    ['sunshine', 'Sunshine', '🟡', '#ca8a04', '#a16207', '#eab308'],
    ['ice-cyan', 'Ice Cyan', '🧊', '#0284c7', '#0369a1', '#38bdf8'],
  ] as const
).map(([id, name, emoji, primary, secondary, accent]) => ({ id, name, emoji, primary, secondary, accent }))

/**
 * These are the field names of the stored configuration; Colours and the loops below derive from
 * them.
 */
export const colourFields = ['primary_color', 'secondary_color', 'accent_color'] as const
export type Colours = Record<(typeof colourFields)[number], string>

export const coloursOf = ({ primary, secondary, accent }: ColourPreset): Colours => ({
  primary_color: primary,
  secondary_color: secondary,
  accent_color: accent,
})

/** A school's colours; the first preset's where it has chosen none. */
export function themeOf(config: SystemConfig) {
  // The fallback works field by field. A school that stored only the primary #e11d48 gets #1d4ed8
  // and #3b82f6 from the first preset beside it.
  const usual = coloursOf(THEME_PRESETS[0]!)
  return Object.fromEntries(colourFields.map((field) => [field, config[field] || usual[field]])) as Colours
}

/**
 * All three colours must agree, but case is ignored, so a stored #2563eb still finds Royal Blue,
 * listed as #2563EB. A missing field equals no preset's, so an incomplete set yields undefined.
 */
export const matchThemePreset = (config: Partial<Colours>) =>
  THEME_PRESETS.find((preset) =>
    colourFields.every((field) => coloursOf(preset)[field].toLowerCase() === config[field]?.toLowerCase()),
  )?.id

/**
 * Colours that match a preset leave eleven to draw from; colours that match none leave all twelve.
 * Math.random stays below 1, so the index stays within the list.
 */
export function anotherPreset(colours: Colours) {
  const others = THEME_PRESETS.filter(({ id }) => id !== matchThemePreset(colours))
  return others[Math.floor(Math.random() * others.length)]!
}

/** What every form of the system's settings takes. */
export type ConfigFormProps = {
  config: SystemConfig
  /**
   * The value is unknown because switches report booleans while number fields report text.
   */
  onChange: (key: keyof SystemConfig, value: unknown) => void
  canEdit: boolean
}

/**
 * The keys are configuration fields, and this table drives both the form and the defaults.
 * withSwitches turns on those that are null or absent and keeps a stored false, whereas the two
 * security switches start as off.
 */
export const parentAppSwitches = {
  parent_app_enabled: 'Aktifkan portal orang tua',
  parent_app_dashboard_enabled: 'Dashboard',
  parent_app_attendance_history_enabled: 'Riwayat presensi',
  parent_app_notifications_enabled: 'Notifikasi',
  parent_app_monthly_recap_enabled: 'Rekap bulanan',
  parent_app_daily_tracking_enabled: 'Pelacakan harian',
  parent_app_report_absence_enabled: 'Lapor ketidakhadiran',
}
export const parentAppSettings = Object.keys(parentAppSwitches) as (keyof typeof parentAppSwitches)[]

/** The configuration as its forms begin with it. */
export const withSwitches = (config: SystemConfig | null): SystemConfig => ({
  ...config,
  two_factor_enabled: !!config?.two_factor_enabled,
  login_attempt_monitoring: !!config?.login_attempt_monitoring,
  ...Object.fromEntries(parentAppSettings.map((name) => [name, config?.[name] ?? true])),
})

/**
 * A numeric setting must be listed here or its typed value is sent as text. The text 45 becomes
 * the number 45, while an emptied field stays empty instead of turning into 0.
 */
const numbers = new Set([
  'session_timeout_minutes',
  'log_retention_days',
  'max_upload_mb',
  'api_rate_limit_per_minute',
  'default_late_threshold',
  'default_notap_threshold',
])

/** Numbers are typed as texts. */
export const withNumbers = (config: SystemConfig): SystemConfig =>
  Object.fromEntries(
    Object.entries(config).map(([name, value]) => [name, numbers.has(name) && value ? Number(value) : value]),
  )

/**
 * Either sign is enough: the status or a recorded time of request.
 */
export const awaitsDeletion = (tenant: Tenant) => tenant.status === 'PENDING_DELETION' || !!tenant.deletion_requested_at

/**
 * Milliseconds in a day.
 */
const DAY = 86_400_000

/**
 * Part of a day counts as a whole one: 12 hours after the request 29.5 days remain, shown as 30.
 * After 31 days the result would be -1 and is held at 0, which is also the answer without a date.
 */
export const daysUntilDeletion = (requestedAt?: string | null) =>
  requestedAt ? Math.max(0, Math.ceil((Date.parse(requestedAt) + 30 * DAY - Date.now()) / DAY)) : 0

/** Shown for a school without lesson hours, and stored only when it changes its model. */
export const DEFAULT_LESSON_HOURS: LessonHourConfig = {
  shifts: [{ id: 'pagi', name: 'Shift Pagi', slots: getDefaultJamSlots().slice(0, 10) }],
  class_assignments: {},
}

/**
 * The mode is optional in the stored lesson hours; leaving out undefined lets the record below
 * demand a label for each mode.
 */
export type OperationalMode = NonNullable<LessonHourConfig['operational_mode']>
export const operationalModeLabels: Record<OperationalMode, string> = {
  SINGLE: '1 Shift (Reguler)',
  MULTI: '2 Shift (Pagi & Siang)',
}

/** What the gate and the lessons assume where a school has set nothing. */
export const usualAttendanceRules = {
  jam_masuk_default: '07:00',
  jam_pulang_default: '15:00',
  toleransi_keterlambatan_menit: 15,
  toleransi_kbm_siswa_menit: 15,
  jam_masuk_guru_default: '07:00',
  jam_pulang_guru_default: '15:00',
  toleransi_keterlambatan_guru_menit: 15,
  toleransi_kbm_guru_inval_menit: 10,
  hari_sekolah: SCHOOL_DAY_CODES as string[],
  allow_manual_hadir_gate: true,
  allow_attendance_staging_backfill: false,
}
/**
 * Derived from the defaults, so a rule added there must also be supplied to
 * useSaveAttendanceRules.
 */
export type AttendanceRules = typeof usualAttendanceRules
