/*
 * Shows the office's figures on a large monitor and moves through the scenes by itself, while the
 * numbered buttons jump to one directly. The scene's index is the only state; it picks the
 * heading, the pressed button and the content. The first three scenes draw on the shared figures,
 * the last on the activity query. The cards get no navigation callback here, so they only display.
 */
import { Briefcase, BriefcaseBusiness, CircleCheck, Handshake } from 'lucide-react'
import { useEffect, useState } from 'react'

import { clockText } from '@/core/time'
import { TvModeToggle } from '@/navigation/embeds'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'

import { AlumniFigures, HubinTopJurusanCard, HubinTracerBreakdownCard } from './alumniCards'
import { HubinActivityFeed } from './HubinActivityFeed'
import { HubinRecentPlacementsCard } from './placementCards'
import type { HubinStats } from './rules'
import { getPklSeasonPhase, internCounts } from './season'
import { useOffice } from './useOffice'

/**
 * The position is the scene's number, which the conditions in the markup test one by one.
 * Reordering or adding an entry means changing those too. The titles serve as React keys, so they
 * must differ.
 */
const scenes = [
  ['Statistik Kemitraan & Siswa PKL', 'Kondisi keseluruhan mitra industri & siswa PKL aktif'],
  ['Keterserapan Lulusan & Tracer Study', 'Statistik penyerapan alumni dan program keahlian'],
  ['Log Penempatan PKL Siswa & Partner Teratas', 'Aktivitas penempatan siswa PKL baru-baru ini'],
  ['Timeline Log Audit Trail Hubin', 'Log riwayat aktivitas tim hubungan industri'],
] as const

/** The office on a large monitor: four scenes in turn. */
export default function HubinTvModeLayout() {
  const { stats, activities } = useOffice(60_000)
  const [scene, setScene] = useState(0)
  // Each change of scene, by timer or by button, clears the pending timeout and starts a new one,
  // so a scene picked by hand also gets its full 15 seconds. After the last scene the count wraps:
  // (3 + 1) % 4 is 0. Pressing the current scene's button changes no state and leaves its
  // countdown running.
  useEffect(() => {
    const timer = setTimeout(() => setScene((scene + 1) % scenes.length), 15_000)
    return () => clearTimeout(timer)
  }, [scene])
  // The assertion holds because `scene` is only ever set to a remainder of the length or to an
  // index from the list itself.
  const [title, description] = scenes[scene]!
  // Undefined until the first successful read. Until then the header leaves out the time of
  // update, and scenes 0 to 2 stay empty below the spinner or the error. The activity scene does
  // not wait for it.
  const figures = stats.data
  return (
    <div className="grid [zoom:1.25] grid-cols-1 gap-4 p-6">
      <header className="flex flex-wrap items-center gap-2">
        <div className="grow">
          <h1 className="text-2xl font-semibold">{title}</h1>
          <p className="text-muted">
            {description}
            {figures && ` • Diperbarui ${clockText(new Date(stats.dataUpdatedAt))}`}
          </p>
        </div>
        {scenes.map(([name], place) => (
          <AppButton
            key={name}
            size="sm"
            variant={place === scene ? 'ecosystemSubtle' : 'ghost'}
            aria-label={name}
            aria-pressed={place === scene}
            onClick={() => setScene(place)}
          >
            {place + 1}
          </AppButton>
        ))}
        <TvModeToggle />
      </header>
      <FailedRead query={stats} name="Statistik Hubin" />
      {stats.isLoading && <Spinner />}
      {figures && scene === 0 && <KeyFigures stats={figures} />}
      {figures && scene === 1 && (
        <>
          <AlumniFigures stats={figures} />
          <div className="grid gap-4 lg:grid-cols-2">
            <HubinTracerBreakdownCard stats={figures} />
            <HubinTopJurusanCard stats={figures} />
          </div>
        </>
      )}
      {figures && scene === 2 && <HubinRecentPlacementsCard stats={figures} />}
      {scene === 3 && <HubinActivityFeed activities={activities} />}
    </div>
  )
}

function KeyFigures({ stats }: { stats: HubinStats }) {
  const { total, active, overdue, finished, done } = internCounts(stats)
  // Is false when nobody is overdue, so `ended ||` falls through to each card's own subtitle. With
  // 4 overdue both intern cards read "4 periode berakhir (siap ditarik)"; with none, one gives the
  // total and the other the finished count.
  const ended = overdue > 0 && `${overdue} periode berakhir (siap ditarik)`
  // The card under the figures takes its wording from the same statistics, so it changes with them
  // at the next refresh.
  const { title, subtitle } = getPklSeasonPhase(stats)
  return (
    <>
      <AnalyticsRow>
        <AnalyticsCard
          title="Mitra Industri"
          value={stats.totalMitra ?? 0}
          subtitle="DU-DI rekanan terdaftar"
          icon={<Handshake className="text-indigo-solid" />}
        />
        <AnalyticsCard
          title="PKL Aktif"
          value={active}
          subtitle={ended || `Dari ${total} terdaftar PKL`}
          icon={<Briefcase className="text-emerald-solid" />}
        />
        <AnalyticsCard
          title="PKL Selesai"
          value={done}
          subtitle={ended || `${finished} tuntas dari plotting PKL`}
          icon={<CircleCheck className="text-purple-solid" />}
        />
        <AnalyticsCard
          title="Lowongan BKK"
          value={stats.totalLowonganAktif ?? 0}
          subtitle="Dibuka di portal BKK sekolah"
          icon={<BriefcaseBusiness className="text-sky-solid" />}
        />
      </AnalyticsRow>
      <HubCard title={title}>{subtitle}</HubCard>
    </>
  )
}
