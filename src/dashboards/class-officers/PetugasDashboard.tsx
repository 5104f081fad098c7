/*
 * Shows a class officer how far the day's sessions have come and links to the pages for recording
 * them. One query gives the counts of all, finished and running sessions, and the tiles, the bar
 * and the notes draw on it, so they change together. The page keeps no state of its own, and the
 * sync button simply runs that query again. Links to reports appear only for those with the right
 * to see them.
 */
import { useQuery } from '@tanstack/react-query'
import { Activity, CalendarDays, ChartColumn, ClipboardCheck, History, RefreshCw, Wifi } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useCan } from '@/core/auth'
import { useAuthStore } from '@/core/session'
import { shareOf, told } from '@/dashboards/rules'
import { tiles } from '@/navigation/rules'
import { HubActionGrid, HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Progress } from '@/ui/feedback/Progress'
import { Card, Page } from '@/ui/frame/Page'

import { officerStatsQuery } from './queries'

/**
 * `id` is also the address that the tile leads to, so changing it changes the destination.
 * `isReport` marks links that need the right to see reports.
 */
const links = [
  { id: '/attendance/ops', label: 'Input Absen', icon: ClipboardCheck, iconColorClass: tiles.blue },
  { id: '/attendance/rekap', label: 'Monitoring', icon: ChartColumn, iconColorClass: tiles.emerald, isReport: true },
  {
    id: '/attendance/tracking-siswa',
    label: 'Riwayat Log',
    icon: History,
    iconColorClass: tiles.indigo,
    isReport: true,
  },
  { id: '/kurikulum/jadwal', label: 'Jadwal KBM', icon: CalendarDays, iconColorClass: tiles.amber },
]

export default function PetugasDashboard() {
  const navigate = useNavigate()
  // The first word of the full name: `Guru Satu` gives `Guru`. The selector returns plain text, so
  // other changes in the session do not redraw the page.
  const name = useAuthStore(({ user }) => user?.full_name?.split(' ')[0])
  const read = useQuery(officerStatsQuery())
  // Until the first answer the empty object leaves all three undefined. They stay so on the way to
  // `told` and `shareOf`, because a 0 would claim a count that nobody has reported.
  const { total_sesi: all, sesi_selesai: done, sesi_hari_ini: running } = read.data ?? {}
  // Asked once up here, as a hook must not be called inside the filter's callback.
  const readsReports = useCan('attendance.reports.view')
  // Without the right, `Input Absen` and `Jadwal KBM` remain; with it, the whole list does, in the
  // same order.
  const offered = links.filter(({ isReport }) => !isReport || readsReports)
  // Worked out once for the tile, the figure and the bar, so that they cannot disagree. The bar
  // needs a number and takes 0 when there is no share, while the texts leave that case to `told`.
  const progress = shareOf(done, all)
  // A failed read does not replace the page: `FailedRead` gets the query and the tiles stay below
  // it. The sync icon follows `isFetching`, so it turns during any read of these figures, not only
  // one started by the button.
  return (
    <Page title="Petugas Kelas">
      <header className="max-lg:px-gutter">
        <h2 className="text-lg font-semibold">
          Semangat bertugas, {name}! <Badge variant="warning">Petugas Aktif</Badge>
        </h2>
        <p className="text-muted">Pantau dan catat kehadiran siswa hari ini untuk memastikan ketertiban sekolah.</p>
      </header>
      <HubCard title="Aksi Cepat">
        <HubActionGrid items={offered.map((link) => ({ ...link, onClick: () => void navigate(link.id) }))} />
      </HubCard>
      <Card>
        <FailedRead query={read} name="Statistik sesi" />
        <HubBentoGrid
          columns={4}
          cells={[
            { id: 'progress', title: 'Progres', value: told(progress, '%'), icon: ChartColumn },
            { id: 'running', title: 'Sesi Aktif', value: told(running), icon: Activity },
            { id: 'all', title: 'Jadwal Hari Ini', value: told(all), icon: CalendarDays },
            { id: 'hub', title: 'Status Hub', value: 'Connected', icon: Wifi },
          ]}
        />
      </Card>
      <div className="grid grid-cols-1 gap-2 lg:grid-cols-3 lg:gap-4">
        <HubCard title="Progres Perekaman Harian" className="lg:col-span-2">
          <div className="mb-3 flex items-center justify-between gap-3">
            <Figure value={told(progress, '%')} note={`${told(done)} dari ${told(all)} sesi selesai`} />
            <AppButton onClick={() => void navigate('/attendance/ops')}>Input Sekarang</AppButton>
          </div>
          <Progress value={progress ?? 0} aria-label="Progres perekaman" />
        </HubCard>
        <HubCard title="Status Sistem" bodyClassName="flex items-center justify-between gap-3">
          <Figure value="Smart Sync" note="Updated every 60s" />
          <AppButton variant="outline" onClick={() => void read.refetch()}>
            <RefreshCw aria-hidden className={read.isFetching ? 'animate-spin' : ''} /> Sync Now
          </AppButton>
        </HubCard>
        <HubCard title="Statistik Sesi" className="lg:col-span-2">
          <Figure value={told(running, ' Sesi Aktif')} note="Sesi sedang berjalan saat ini" />
        </HubCard>
        <HubCard title="Status Akses">
          <Figure value="Verified" note="Hak Akses: Operasional Full" />
        </HubCard>
      </div>
    </Page>
  )
}

/**
 * A constant may stand below the page that uses it, because the page function first runs after the
 * whole module has loaded. Using it at the top level further up would throw.
 */
const Figure = ({ value, note }: { value: string; note: string }) => (
  <p className="text-xl font-semibold">
    {value}
    <span className="block text-sm font-normal text-muted">{note}</span>
  </p>
)
