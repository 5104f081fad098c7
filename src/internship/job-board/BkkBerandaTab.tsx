/*
 * Shows the summary of the job desk: figures that open a section when clicked, the latest
 * vacancies and a chart of what alumni do. It reads nothing itself; the parent hands in the query
 * and the callbacks that change section. A figure that is missing is shown as a dash, so that it
 * can't be mistaken for a real zero.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Plus } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { percentText } from '@/core/percent'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { HubCard } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'

import { isClosed, type BkkDashboardStats } from './rules'

type Props = {
  read: UseQueryResult<BkkDashboardStats>
  /**
   * The status is passed only by figures that want the opened section filtered, as 'INTERVIEW' for
   * the applicants waiting for one.
   */
  onTabSelect: (id: string, status?: string) => void
  onCreateJob: () => void
}

export function BkkBerandaTab({ read, onTabSelect, onCreateJob }: Props) {
  const stats = read.data
  if (!stats) return <Reading query={read} name="Ringkasan BKK" />
  // Each row holds the title, the value, the section to open and, for some, the status to open it
  // with. The section also decides the subtitle, which only the 'tracer' figure has.
  const figures = [
    ['Lowongan Aktif', stats.active_jobs, 'loker'],
    ['Total Pelamar', stats.total_applicants, 'pelamar', 'ALL'],
    ['Menunggu Interview', stats.pending_interviews, 'pelamar', 'INTERVIEW'],
    ['Serapan Alumni', stats.tracer_absorbed_pct, 'tracer'],
    ['Mitra Perusahaan', stats.total_mitra, 'mitra', 'ALL'],
  ] as const
  // Only numbers become bars. With 40 working, 0 studying and the other two missing, two bars
  // remain, the second at 0; with none left the card shows a dash instead of the chart.
  const bars = Object.entries({
    Bekerja: stats.alumni_working,
    Kuliah: stats.alumni_studying,
    Wirausaha: stats.alumni_entrepreneur,
    'Mencari kerja': stats.alumni_seeking,
  }).flatMap(([name, value]) => (typeof value === 'number' ? { name, value } : []))
  // The read can succeed and still lack parts. Its isError is therefore replaced by the opposite
  // of isComplete, which reports the gap while the figures that did arrive stay visible. The
  // vacancies make the same distinction: an empty list says there are none, a missing one shows a
  // dash.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-4">
      <FailedRead query={{ ...read, isError: !stats.isComplete }} name="Sebagian ringkasan" />
      <AnalyticsRow>
        {figures.map(([title, value, tab, status]) => (
          <AnalyticsCard
            key={title}
            title={title}
            value={value ?? '-'}
            subtitle={tab === 'tracer' && 'Bekerja, kuliah & wirausaha'}
            onClick={() => onTabSelect(tab, status)}
          />
        ))}
      </AnalyticsRow>
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-[3fr_2fr] lg:gap-4">
        <HubCard
          title="Lowongan Terbaru"
          headerAction={
            <AppButton size="sm" onClick={onCreateJob}>
              <Plus aria-hidden /> Buat Lowongan
            </AppButton>
          }
        >
          <ul className="divide-y">
            {stats.recent_jobs?.map((job) => (
              <li key={job.id} className="py-2">
                <p className="font-medium">
                  {job.judul_posisi} {isClosed(job) && <Badge>Ditutup</Badge>}
                </p>
                <p className="text-sm text-muted">
                  {job.perusahaan_nama} • {job.kuota} kuota • hingga {formatTanggal(job.tanggal_tutup)}
                </p>
              </li>
            ))}
          </ul>
          {!stats.recent_jobs?.length && (
            <p className="text-muted">{stats.recent_jobs ? 'Belum ada lowongan.' : '-'}</p>
          )}
        </HubCard>
        <HubCard title="Aktivitas Alumni" actionLabel="Tracer Study" onAction={() => onTabSelect('tracer')}>
          {bars.length ? <BarList title="Aktivitas alumni" bars={bars} max={100} format={percentText} /> : '-'}
        </HubCard>
      </div>
    </div>
  )
}
