/*
 * Builds the periods by which purchases can be filtered on a phone, each with its texts and a test
 * for a receipt's date. Today, the labels and the limits are all fixed at the moment of the call.
 */
import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { addDays } from '@/core/days'
import { getTenantNow, getTenantToday } from '@/core/time'

type Preset = { menu: string; label: string; passes: (date: string) => boolean }

/** The phone's choice of periods, by the school's calendar. */
export function datePresets() {
  const now = getTenantNow()
  const today = getTenantToday(now)
  const yesterday = addDays(today, -1)
  // Compares by prefix, so one test serves days and months: 2025-03-09 cut to 2025-03 passes each
  // day of that March. An empty date fails.
  const fallsOn = (dayOrMonth: string) => (date: string) =>
    !!date && getTenantToday(new Date(date)).startsWith(dayOrMonth)
  // Exactly 168 hours back from now, not seven calendar days. An unreadable date parses to NaN and
  // fails the comparison.
  const weekAgo = now.getTime() - 7 * 86_400_000
  return {
    ALL: { menu: 'Semua Riwayat', label: 'Semua Riwayat Pembelian', passes: () => true },
    TODAY: { menu: 'Hari Ini (Today)', label: `Today (${formatTanggal(now)})`, passes: fallsOn(today) },
    YESTERDAY: { menu: 'Kemarin', label: `Kemarin (${formatTanggal(yesterday)})`, passes: fallsOn(yesterday) },
    LAST_7_DAYS: {
      menu: '7 Hari Terakhir',
      label: '7 Hari Terakhir',
      passes: (date: string) => Date.parse(date) > weekAgo,
    },
    THIS_MONTH: {
      menu: 'Bulan Ini',
      label: `Bulan Ini (${formatTenantDateTime(now, { day: undefined })})`,
      passes: fallsOn(today.slice(0, 7)),
    },
  } satisfies Record<string, Preset>
}

export type DatePreset = keyof ReturnType<typeof datePresets>
