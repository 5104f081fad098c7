/*
 * Shows cadet attendance over a chosen period as one of four views on the same answer. Period,
 * month and agenda are local state and part of the query, so changing one asks the server again,
 * while switching the view does not. The previous answer stays on screen, faded, until the new one
 * arrives. A period without meetings offers the way to the terminal instead of the views.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { ChartColumn } from 'lucide-react'
import { useState } from 'react'

import { percentText } from '@/core/percent'
import { AppButton } from '@/ui/controls/AppButton'
import { Select } from '@/ui/controls/Select'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Filters } from '@/ui/data/Filters'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { Shown } from './Badges'
import { CadetBreakdowns, CadetsAtRisk } from './CadetBreakdowns'
import { CadetRanking } from './CadetRanking'
import { CadetTrend } from './CadetTrend'
import { paramsOf, programmeQueries } from './queries'
import type { KegiatanStats, MeetingIds, PeriodIds } from './rules'
import { LAST_30_DAYS, lookOfRate, monthLabel, periodLabel, type StatsPeriod } from './rules'

type Props = Pick<MeetingIds, 'jadwalKegiatanId'> & PeriodIds & { onNavigateTab: (section: string) => void }

/**
 * This is both the first choice and the state that clear returns to. A period counts as a filter
 * only when it differs from this value.
 */
const WHOLE_YEAR = '1_tahun'
const periods: StatsPeriod[] = [WHOLE_YEAR, '1_semester', '1_bulan']

/**
 * Sent to the server like the other choice, so leaving the filter unset still passes a value.
 */
const ALL_AGENDAS = 'SEMUA_SIKLUS'
const agendas = [
  { value: ALL_AGENDAS, label: 'Semua Agenda Siklus' },
  { value: 'KETARUNAAN', label: 'Hanya Latihan Ketarunaan' },
]

/**
 * The const assertion turns the ids into literal types, from which the view state below takes its
 * type.
 */
const views = [
  { id: 'ranking', label: 'Peringkat' },
  { id: 'trend', label: 'Tren' },
  { id: 'breakdowns', label: 'Sebaran' },
  { id: 'risk', label: 'Pembinaan' },
] as const

/** How well cadets and coaches attend over a period. All figures and ranks are the server's. */
export default function KetarunaanStatistikTab({ onNavigateTab, ...ids }: Props) {
  const [period, setPeriod] = useState<StatsPeriod>(WHOLE_YEAR)
  const [month, setMonth] = useState(LAST_30_DAYS)
  const [agenda, setAgenda] = useState(ALL_AGENDAS)
  const [view, setView] = useState<(typeof views)[number]['id']>('ranking')
  // The month is sent only with the monthly period. It stays in state under the other periods, so
  // returning to the monthly one brings back the last choice.
  const bulan_ym = period === '1_bulan' ? month : undefined
  // Each combination of filters is a query of its own. Without the kept data every change would
  // empty the card, and the month list with it, until the answer arrives.
  const query = useQuery({
    ...programmeQueries.stats('cadet', { ...paramsOf(ids), scope_periode: period, bulan_ym, mode_agenda: agenda }),
    placeholderData: keepPreviousData,
  })
  const stats = query.data
  // The month is not counted. A monthly period with only the cadet drills gives 2, and the whole
  // year with all agendas gives 0.
  const narrowed = Number(period !== WHOLE_YEAR) + Number(agenda !== ALL_AGENDAS)
  function clear() {
    setPeriod(WHOLE_YEAR)
    setAgenda(ALL_AGENDAS)
  }
  // The chosen month is added so that the select has an option for its value even before the stats
  // are read or when the new answer no longer lists it. The Set drops the repeat: with months A
  // and B available and B chosen, the list is the last 30 days, A, B.
  const months = [...new Set([LAST_30_DAYS, ...(stats?.available_months ?? []), month])]
  return (
    <section className="card">
      <div className="flex items-center justify-between gap-2 border-b px-gutter py-2 max-md:flex-row-reverse lg:px-4">
        <div className="flex flex-wrap items-center gap-2">
          <Filters count={narrowed} onClear={clear}>
            <Select
              aria-label="Periode statistik"
              className="w-auto"
              options={periods.map((value) => ({ value, label: periodLabel(value, month) }))}
              value={period}
              onChange={setPeriod}
            />
            {bulan_ym && (
              <Select
                aria-label="Bulan"
                className="w-auto"
                options={months.map((value) => ({ value, label: monthLabel(value) }))}
                value={month}
                onChange={setMonth}
              />
            )}
            <Select aria-label="Agenda" className="w-auto" options={agendas} value={agenda} onChange={setAgenda} />
          </Filters>
        </div>
        {!!stats?.trend.length && <OverallRating stats={stats} />}
      </div>
      {!stats ? (
        <Reading query={query} name="Statistik ketarunaan" />
      ) : !stats.trend.length ? (
        <Notice icon={ChartColumn} title="Belum ada riwayat pertemuan" text={periodLabel(period, month)}>
          <AppButton variant="outline" onClick={() => onNavigateTab('terminal_absensi')}>
            Buka Terminal Absensi
          </AppButton>
        </Notice>
      ) : (
        <div className={clsx(query.isPlaceholderData && 'opacity-50')}>
          <TabSwitcher
            className="mx-gutter my-2 lg:mx-4 lg:my-3"
            aria-label="Tampilan statistik"
            options={views}
            value={view}
            onChange={setView}
          />
          {view === 'ranking' && <CadetRanking stats={stats} />}
          {view === 'trend' && <CadetTrend trend={stats.trend} />}
          {view === 'breakdowns' && <CadetBreakdowns stats={stats} />}
          {view === 'risk' && <CadetsAtRisk stats={stats} />}
        </div>
      )}
    </section>
  )
}

/**
 * The keys are the looks that lookOfRate returns for this rating, so a new look there needs a word
 * here.
 */
const verdicts = { success: 'Baik', warning: 'Cukup', error: 'Perlu Perhatian' }

/**
 * Drawn only when the trend holds at least one meeting, so an empty period gets no verdict.
 */
function OverallRating({ stats }: { stats: KegiatanStats }) {
  // A missing summary or average is rated as 0.
  const average = stats.ringkasan_periode?.avg_persen_siswa ?? 0
  const look = lookOfRate(average, 85, 75)
  return (
    <p className="text-sm">
      Rata-rata hadir <strong>{percentText(average)}</strong> <Shown as={[verdicts[look], look]} />
    </p>
  )
}
