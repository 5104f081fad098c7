/*
 * Draws a trend as groups of bars, one group per point, with chips that narrow it to a single
 * series. Access decides which series are offered, the chosen chip filters those again, and the
 * axis, the bars and the legend all work from that same filtered list, so they agree on what is
 * shown. Amounts may come as strings or be absent, so each passes through Number with 0 as
 * fallback before it is measured.
 */
import { useState } from 'react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { HubCard } from '@/ui/cards/Hub'
import { axisOf } from '@/ui/charts/axis'
import { axisRoom, Grid } from '@/ui/charts/Grid'
import { Legend } from '@/ui/charts/Legend'
import { Chip } from '@/ui/controls/Chip'

import { trendAxisLabel as format, type BoardAccess, type CoopTrendPoint } from './rules'

/**
 * `needs` is the BoardAccess key that opens a series and `button` is both the chip's text and the
 * value kept in state, so the texts must differ from each other and from 'Semua'.
 */
const allSeries = [
  { field: 'simpanan', needs: 'savings', button: 'Simpanan', name: 'Simpanan', color: 'text-[#10b981]' },
  { field: 'pinjaman', needs: 'loans', button: 'Pinjaman', name: 'Pinjaman', color: 'text-[#8b5cf6]' },
  { field: 'penjualan', needs: 'sales', button: 'Toko POS', name: 'Penjualan Toko', color: 'text-[#3b82f6]' },
] as const

type Props = { points?: CoopTrendPoint[]; access: BoardAccess; height?: number }

export function TrendChart({ points = [], access, height = 220 }: Props) {
  const [chosen, choose] = useState('Semua')
  const offered = allSeries.filter(({ needs }) => access[needs])
  const series = offered.filter(({ button }) => chosen === 'Semua' || chosen === button)
  // Hidden series don't reach the axis. A point with simpanan '500' and pinjaman 200 gives 500,
  // 200 and 0 under 'Semua' with full access, but just 200 once 'Pinjaman' is chosen.
  const axis = axisOf(
    points.flatMap((point) => series.map(({ field }) => Number(point[field] ?? 0))),
    { min: 0 },
  )
  return (
    <HubCard
      title="Tren Finansial Koperasi"
      headerClassName="flex-wrap py-2 *:first:min-w-40"
      headerAction={
        <div className="flex flex-wrap gap-1">
          {['Semua', ...offered.map(({ button }) => button)].map((button) => (
            <Chip key={button} isOn={button === chosen} onClick={() => choose(button)}>
              {button}
            </Chip>
          ))}
        </div>
      }
    >
      <figure className="pt-3 pb-7" style={{ paddingLeft: axisRoom({ axis, format }) }}>
        <div className="relative" style={{ height }}>
          <Grid axis={axis} format={format} />
          <ul aria-label="Tren per bulan" className="absolute inset-0 flex gap-1 sm:gap-2">
            {points.map((point) => (
              <li key={point.name} className="relative flex min-w-0 flex-1 items-end justify-center gap-px">
                {series.map(({ field, name, color }) => (
                  <div
                    key={field}
                    role="img"
                    title={formatLedgerRupiah(point[field])}
                    aria-label={`${name} ${formatLedgerRupiah(point[field])}`}
                    className={`max-w-8 flex-1 rounded-t-sm bg-current transition-[height] duration-700 ${color}`}
                    style={{ height: `${Math.max(0, axis.place(Number(point[field] ?? 0)))}%` }}
                  />
                ))}
                <span className="absolute top-full pt-1.5 text-2xs text-muted sm:text-xs">{point.name}</span>
              </li>
            ))}
          </ul>
        </div>
      </figure>
      <Legend entries={series} />
    </HubCard>
  )
}
