/*
 * Draws the statistics of cadet activities as charts, sentences and a table. `CadetBreakdowns`
 * first reshapes each part of the stats into bars of name and value, then builds both the
 * highlights and the bar lists from those same bars. `CadetsAtRisk` shows the certification counts
 * above the table of cadets at risk. Both lay out their charts with `Block`, and parts of the
 * stats that are absent leave their block out instead of failing.
 */
import type { ReactNode } from 'react'

import { percentText } from '@/core/percent'
import { BarList } from '@/ui/charts/BarList'
import { RingChart } from '@/ui/charts/RingChart'

import { CadetTable } from './CadetTable'
import type { KegiatanStats } from './rules'
import { bestAndWorst, classHighlights, dayName, statusSlices } from './rules'

/**
 * The values in `CadetBreakdowns` are percentages, drawn on a scale that ends at 100.
 */
type Bar = { name: string; value: number }

/** Where attendance is good and where it is weak: by status, class, agenda, weekday, grade and major. */
export function CadetBreakdowns({ stats }: { stats: KegiatanStats }) {
  const slices = statusSlices(stats.status_breakdown)
  const highlights = classHighlights(stats.by_kelas)
  // The default covers `highlights` being absent: both lists are then empty, and their blocks and
  // the class sentence disappear.
  const classBars = (classes: KegiatanStats['by_kelas'] = []) =>
    classes.map((one) => ({ name: one.nama_kelas, value: one.persen }))
  // An agenda without a rate counts as 0, so it can come out as the lowest one in the highlights.
  const agendas = (stats.agenda_breakdown ?? []).map(({ nama, persen_hadir }) => ({
    name: nama,
    value: persen_hadir ?? 0,
  }))
  const days = (stats.pola_hari ?? []).map(({ hari, avg_persen }) => ({ name: dayName(hari), value: avg_persen ?? 0 }))
  const [best, weakest] = [classBars(highlights?.best), classBars(highlights?.weakest)]
  // Each entry is a pair of best and lowest. The class pair takes the head of each list, so
  // `classHighlights` has to put the most extreme class first in both. A pair that lacks either
  // end is not told.
  const insights = {
    Agenda: bestAndWorst(agendas, ({ value }) => value),
    Hari: bestAndWorst(days, ({ value }) => value),
    Rombel: [best[0], weakest[0]],
  }
  // The keys serve as heading, chart title and React key, and their order is the order on the
  // page. Empty lists are skipped when drawn.
  const lists = {
    'Rombel Terbaik': best,
    'Rombel Perlu Perhatian': weakest,
    'Per Agenda': agendas,
    'Per Hari': days,
    'Per Tingkat': stats.by_tingkat.map(({ tingkat, persen }) => ({ name: `Tingkat ${tingkat}`, value: persen })),
    'Per Jurusan': (stats.by_jurusan ?? []).map(({ nama_jurusan, persen }) => ({ name: nama_jurusan, value: persen })),
  }
  return (
    <div className="grid grid-cols-1 gap-x-8 gap-y-5 px-4 pb-4 md:grid-cols-2">
      {slices.length > 0 && (
        <Block title="Komposisi Status Kehadiran">
          <RingChart
            title="Komposisi status kehadiran"
            slices={slices}
            center={stats.status_breakdown?.total?.toLocaleString('id-ID')}
            caption="presensi"
          />
        </Block>
      )}
      <Block title="Sorotan">
        {Object.entries(insights).map(
          ([name, [top, bottom]]) =>
            top &&
            bottom && (
              <p key={name} className="py-1 text-sm">
                {name} terbaik <strong>{named(top)}</strong>, terendah <strong>{named(bottom)}</strong>.
              </p>
            ),
        )}
      </Block>
      {Object.entries(lists).map(
        ([title, bars]) =>
          bars.length > 0 && (
            <Block key={title} title={title}>
              <BarList title={title} bars={bars} max={100} limit={75} format={percentText} />
            </Block>
          ),
      )}
    </div>
  )
}

const named = ({ name, value }: Bar) => `${name} (${percentText(value)})`

const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h3 className="mb-2 font-semibold">{title}</h3>
    {children}
  </section>
)

/** How many cadets are on their way to the certificate, and who is not. */
export function CadetsAtRisk({
  stats: { barometer_sertifikasi: barometer, at_risk_students = [] },
}: {
  stats: KegiatanStats
}) {
  // Colours run from green for those who qualify to red for those who do not.
  const groups = [
    { name: 'Layak', value: barometer?.layak, color: 'text-green-solid' },
    { name: 'Perlu pembinaan', value: barometer?.perlu_pembinaan, color: 'text-amber-solid' },
    { name: 'Belum layak', value: barometer?.belum_layak, color: 'text-red-solid' },
  ]
  // Drops groups without a count but keeps a count of 0: with `layak` 12, `belum_layak` 0 and the
  // third undefined, two bars remain. Without a barometer nothing remains, and the whole block is
  // left out.
  const told = groups.flatMap(({ value, ...group }) => (value === undefined ? [] : [{ ...group, value }]))
  return (
    <>
      {told.length > 0 && (
        <div className="px-4 pb-4">
          <Block title="Barometer Sertifikasi">
            <BarList title="Barometer sertifikasi" format={(count) => `${count} taruna`} bars={told} />
          </Block>
        </div>
      )}
      <h3 className="px-4 pb-2 font-semibold">Taruna Berisiko</h3>
      <div className="border-t">
        <CadetTable data={at_risk_students} emptyMessage="Tidak ada taruna berisiko pada periode ini." />
      </div>
    </>
  )
}
