/**
 * Describes a briefing and turns it into message text and bar lengths. A briefing holds sections,
 * and these hold items and charts. The functions are pure: even the time is handed in by the
 * caller.
 */
export type BriefingItem = { title: string; subtitle?: string; badge?: string; badgeColor?: string; note?: string }

export type BriefingChart = {
  /** `pie`; anything else draws bars. */
  type: string
  title: string
  subtitle?: string
  data: { label: string; value: number; color?: string; unit?: string }[]
  /**
   * Without it the greatest value in `data` sets the scale of the bars.
   */
  maxValue?: number
  centerLabel?: string
  unit?: string
}

export type BriefingSection = { id: string; title: string; items: BriefingItem[]; charts: BriefingChart[] }

/** One day of the whole school, as the server sums it up. */
export type DailyBriefing = {
  sekolahNama: string
  tanggalStr: string
  statusBadge?: { label: string; score: number } | null
  aiVerdict?: { schoolTitle: string; overallScore: number; grade: string } | null
  metrics: { label: string; value: string; sub?: string; icon?: string }[]
  highlights: string[]
  sections: BriefingSection[]
}

export type BriefingGroupTarget = { groupJid: string; groupName?: string }

/** For WhatsApp. `time` is with its zone. */
export function briefingSummaryOf(briefing: DailyBriefing, time: string) {
  // A line that does not apply is an empty array, which `flat` drops, while '' stays as a blank
  // line. Asterisks and underscores are WhatsApp's marks for bold and italics.
  const { statusBadge: status, aiVerdict: verdict, highlights } = briefing
  return [
    `*LAPORAN EKSEKUTIF HARIAN - ${briefing.sekolahNama.toUpperCase()}*`,
    `📅 ${briefing.tanggalStr}`,
    status ? `🚦 Status Operasional: *${status.label}* (Indeks: ${status.score}%)` : [],
    verdict
      ? `🏆 Gelar AI Sekolah: *${verdict.schoolTitle}* (Skor ${verdict.overallScore}/100 • Grade ${verdict.grade})`
      : [],
    '',
    '📊 *RINGKASAN UTAMA:*',
    briefing.metrics.map(({ label, value, sub }) => `• ${label}: *${value}* ${sub ? `(${sub})` : ''}`),
    highlights.length ? ['', '⚡ *POIN-POIN KRITIS HARI INI:*', ...highlights.map((point) => `• ${point}`)] : [],
    '',
    `_Digenerate via Kelvora System - ${time}_`,
  ]
    .flat()
    .join('\n')
}

/** In percent of the track. What is there at all can be seen. */
export function barLengthOf(value: number, unit: string | undefined, scale: number) {
  // A percentage is its own length. Others are measured against the scale, held to at least 1 so
  // that nothing is divided by zero: 30 on a scale of 120 gives 25.
  const length = unit === '%' ? value : Math.round((value * 100) / Math.max(1, scale))
  // A value above zero gets between 4 and 100, so 1 of 100 is drawn as 4 and 150% as 100.
  return value > 0 ? Math.min(100, Math.max(4, length)) : 0
}
