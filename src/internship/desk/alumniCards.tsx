/*
 * Presents what became of the school's graduates in three cards: headline figures, a breakdown by
 * outcome and the majors with the most placed alumni. All of them draw on the statistics passed in
 * and read nothing themselves. Missing numbers are shown as zero or as a short text, so incomplete
 * statistics still render.
 */
import { percentOf, percentText } from '@/core/percent'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Progress } from '@/ui/feedback/Progress'

import type { HubinStats } from './rules'

/**
 * Without `onNavigateTab` the figures are not clickable and the breakdown has no button. The
 * television layout and the principal's view rely on that.
 */
type Props = { stats: HubinStats; onNavigateTab?: (action: string) => void }

/**
 * For shares that arrive ready-made in the statistics. The bars of the breakdown work theirs out
 * from counts instead.
 */
const percent = (share?: number | null) => percentText(share ?? 0)

/**
 * `opens` is split off from the rest so that it reaches only the click handler and is not spread
 * onto the card as a prop.
 */
export const AlumniFigures = ({ stats, onNavigateTab }: Props) => (
  <AnalyticsRow>
    {[
      {
        title: 'Coverage Tracer Study',
        value: percent(stats.tracerCoverage),
        subtitle: `${stats.totalAlumniTraced ?? 0} alumni terlacak`,
        opens: 'tracer',
      },
      {
        title: 'Serapan Kerja Alumni',
        value: percent(stats.employmentRate),
        subtitle: 'Bekerja & Wirausaha',
        opens: 'tracer',
      },
      {
        title: 'Rekrutmen Sukses BKK',
        value: `${stats.totalRecruitmentSuccess ?? 0} siswa`,
        subtitle: 'Diterima bekerja di industri',
        opens: 'diterima',
      },
    ].map(({ opens, ...figure }) => (
      <AnalyticsCard
        key={figure.title}
        variant="compact-premium"
        mobileCompact
        {...figure}
        onClick={onNavigateTab && (() => onNavigateTab(opens))}
      />
    ))}
  </AnalyticsRow>
)

/**
 * The first item of each row is the key looked up in `tracerStats`, and the order here is that of
 * the bars. A status that is not listed gets no bar and is missing from the total as well.
 */
const outcomes = [
  ['BEKERJA', 'Bekerja', 'bg-emerald-solid'],
  ['KULIAH', 'Kuliah / Studi Lanjut', 'bg-indigo-solid'],
  ['WIRAUSAHA', 'Wirausaha', 'bg-amber-solid'],
  ['MENCARI_KERJA', 'Mencari Kerja', 'bg-rose-solid'],
] as const

export function HubinTracerBreakdownCard({ stats, onNavigateTab }: Props) {
  const bars = outcomes.map(([status, label, colour]) => ({ label, colour, count: stats.tracerStats?.[status] ?? 0 }))
  // The bars are measured against the sum of the listed outcomes, not against `totalAlumniTraced`,
  // which is shown above them and may differ. With counts of 30, 10, 5 and 5 the total is 50, and
  // the first bar is the share of 30 in 50. A sum of 0 shows the text for no data, so no share of
  // nothing is ever computed.
  const total = bars.reduce((sum, { count }) => sum + count, 0)
  return (
    <HubCard title="Uraian Serapan Tracer Study" bodyClassName="grid gap-2">
      <p className="text-center text-sm text-muted">
        <b className="block text-2xl text-ink">{stats.totalAlumniTraced ?? 0}</b> Lulusan Terlacak
      </p>
      {total ? (
        bars.map(({ label, colour, count }) => {
          const share = percentOf(count, total)
          return (
            <div key={label}>
              <p className="flex justify-between gap-2 text-sm">
                {label}
                <span className="text-muted">
                  {count} alumni ({percentText(share)})
                </span>
              </p>
              <Progress value={share} aria-label={label} indicatorClassName={`bg-none ${colour}`} />
            </div>
          )
        })
      ) : (
        <p className="text-center text-muted">Belum ada data tracer study terisi</p>
      )}
      {onNavigateTab && (
        <AppButton variant="outline" size="sm" onClick={() => onNavigateTab('tracer')}>
          Buka Detail di Dashboard BKK
        </AppButton>
      )}
    </HubCard>
  )
}

/**
 * Keeps the majors in the order in which they arrive and does no ranking of its own. An absent
 * list and an empty one give the same text. The name is the React key, so it must not occur twice.
 */
export const HubinTopJurusanCard = ({ stats: { topJurusanTerserap: majors } }: Props) => (
  <HubCard title="Top Program Keahlian Terserap">
    {majors?.length ? (
      <ol className="divide-y">
        {majors.map(({ nama, count }) => (
          <li key={nama} className="flex items-center justify-between gap-2 py-2">
            {nama} <Badge>{count} alumni terserap</Badge>
          </li>
        ))}
      </ol>
    ) : (
      <p className="py-6 text-center text-muted">Belum ada data serapan program keahlian.</p>
    )}
  </HubCard>
)
