/*
 * Draws a titled card with one line per dataset over shared labels, or a short notice when there
 * are no labels. Absent data, missing counts and unknown dataset names are replaced by defaults
 * before the chart receives them.
 */
import { SectionCard } from '@/ui/cards/SectionCard'
import { LineChart } from '@/ui/charts/LineChart'

import type { AttendanceChartData } from './rules'

/**
 * Keys are upper case because the lookup upper-cases each dataset label first.
 */
const colours: Record<string, string> = {
  HADIR: 'text-emerald-solid',
  SAKIT: 'text-amber-solid',
  IZIN: 'text-blue-solid',
  ALPA: 'text-red-solid',
  ALPHA: 'text-red-solid',
}

type Props = { data?: AttendanceChartData | null; title?: string; height?: number }

export default function AttendanceChart({ data, title = 'Grafik Kehadiran', height = 300 }: Props) {
  const labels = data?.labels ?? []
  // Values follow the labels, so lines stay equally long: three labels with counts 5 and 2 give 5,
  // 2, 0.
  const series = (data?.datasets ?? []).map(({ label, data: counts }) => ({
    name: label,
    values: labels.map((_, i) => counts?.[i] ?? 0),
    color: colours[label.toUpperCase()] ?? 'text-slate-solid',
  }))
  return (
    <SectionCard title={title} fullWidth>
      {labels.length ? (
        <LineChart {...{ title, labels, series, height }} />
      ) : (
        <p className="py-12 text-center text-muted">Tidak ada data untuk ditampilkan</p>
      )}
    </SectionCard>
  )
}
