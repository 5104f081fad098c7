/*
 * Draws a bar chart from plain elements, one column for each month it receives, with the number of
 * cases above and a three-letter month below. It computes no totals itself: the caller passes the
 * months, the highest count and the loading flag.
 */
import clsx from 'clsx'

import { getTenantToday } from '@/core/time'
import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { Heading, Quiet } from './Line'
import { barHeight, type TrendMonth } from './rules'

/**
 * `maxCases` must be the highest `total_kasus` of the list, because each bar is a share of it;
 * with a smaller number a bar would rise above its column.
 */
type Props = { monthlyTrend: TrendMonth[]; maxCases: number; isLoadingAnalytics: boolean }

/**
 * Loading, empty and filled exclude one another, so the empty message can't appear while the read
 * is still under way. The columns are keyed by place because a month's name may be absent.
 */
export const MonthlyTrendChart = ({ monthlyTrend, maxCases, isLoadingAnalytics }: Props) => (
  <HubCard
    title={<Heading title="Tren Laporan Pelanggaran Bulanan" subtitle="Grafik analisis kedisiplinan tahunan" />}
    headerAction={<Badge>Tahun: {getTenantToday().slice(0, 4)}</Badge>}
    className="flex flex-col"
    bodyClassName="flex min-h-56 grow justify-center gap-1"
  >
    {isLoadingAnalytics &&
      Array.from({ length: 12 }, (_, month) => <Skeleton key={month} className="h-24 flex-1 self-end" />)}
    {!isLoadingAnalytics && !monthlyTrend.length && <Quiet>Data tren bulanan belum tersedia.</Quiet>}
    {!isLoadingAnalytics &&
      monthlyTrend.map(({ nama_bulan = '', total_kasus, total_poin }, place) => (
        <div
          key={place}
          className="flex max-w-20 min-w-0 flex-1 flex-col gap-1 text-center text-2xs text-muted"
          title={`${total_kasus} Kasus (${total_poin} Poin)`}
        >
          <span className="tabular-nums">{total_kasus}</span>
          <div className="relative grow">
            <div
              className={clsx(
                'absolute inset-x-0.5 bottom-0 rounded-t-sm',
                total_kasus ? 'bg-work' : 'bg-neutral-soft',
              )}
              style={{ height: `${barHeight(total_kasus, maxCases)}%` }}
            />
          </div>
          {nama_bulan.slice(0, 3).toUpperCase()}
        </div>
      ))}
  </HubCard>
)
