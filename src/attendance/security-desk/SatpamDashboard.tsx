/*
 * Puts together the desk at the gate: four figures on top, and below them the panel for scanning,
 * guests, exit permits, violations or traffic. One statistics query feeds the menu, the figures,
 * the traffic panel and the first activities of the scan panel. Panels that change those figures
 * are handed refreshSatpamStats and call it after their work, which is how the numbers above them
 * keep up.
 */
import { lazy, Suspense, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'

import { useAuth } from '@/core/auth'
import { useSocket } from '@/core/events'
import { getTenantToday } from '@/core/time'
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { PageFigures } from '@/ui/frame/PageParts'

import { getSatpamMenuItems } from './menu'
import { refreshSatpamStats, useGuestBookRights, useSatpamStats } from './queries'
import { satpamStatsOf, type SatpamStats } from './rules'
import { SatpamScanTab } from './SatpamScanTab'

/**
 * These panels load when first rendered, with the spinner in below shown meanwhile; the scan panel
 * comes along with the desk itself.
 */
const SatpamBukuTamuTab = lazy(() => import('./SatpamBukuTamuTab'))
const SatpamIzinKeluarTab = lazy(() => import('./SatpamIzinKeluarTab'))
const SatpamPelanggaranTab = lazy(() => import('./SatpamPelanggaranTab'))
const SatpamTrafficTab = lazy(() => import('./SatpamTrafficTab'))

/**
 * Typed with null because address.get gives null for an absent parameter, and includes would
 * otherwise refuse it.
 */
const SATPAM_TAB_IDS: (string | null)[] = ['scan', 'buku_tamu', 'izin_keluar', 'pelanggaran', 'traffic']

/** Where the bar says more than the menu. */
const titles = { scan: 'Presensi Gerbang', pelanggaran: 'Pelanggaran Gerbang', traffic: 'Trafik Gerbang' }

/** The desk of the gate's officers. */
export default function SatpamDashboard() {
  // The desk is a component of its own, so without the gate right its statistics are not even
  // asked for.
  return useGuestBookRights().gate ? <Desk /> : <AcademicPageLayout title="Pos Satpam & Gerbang" canView={false} />
}

function Desk() {
  const query = useSatpamStats()
  // Stays undefined until a first read has succeeded; the figures then show a dash, and the
  // traffic panel is left empty.
  const stats = query.data && satpamStatsOf(query.data)
  const [address] = useSearchParams()
  // Accepts addresses that name the panel in either parameter, with subtab going first:
  // "?tab=traffic" is followed by tab, but "?subtab=scan&tab=traffic" by subtab. An address with
  // neither also uses subtab.
  const isInTab = !SATPAM_TAB_IDS.includes(address.get('subtab')) && SATPAM_TAB_IDS.includes(address.get('tab'))
  const desk = useDesk({
    ecosystem: 'satpam',
    menu: getSatpamMenuItems(stats),
    unlisted: titles,
    param: isInTab ? 'tab' : 'subtab',
    inPlace: true,
  })
  // Trying again after a failed first read makes the query pending once more, but isFetched stays
  // true. The desk with its panels thus remains in place instead of giving way to the placeholder.
  if (query.isPending && !query.isFetched) return <Placeholder />

  // A plain function and not a component: a component defined during rendering would be a new type
  // each time, and the panel would lose its state.
  const below = (panel: ReactNode) => (
    <div className="grid grid-cols-1 gap-2 max-lg:pt-2 lg:gap-3">
      <FailedRead query={query} name="Statistik gerbang" />
      <div className="max-lg:hidden">
        <PageFigures stats={tilesOf(stats)} isLoading={false} />
      </div>
      <Suspense fallback={<Spinner />}>{panel}</Suspense>
    </div>
  )
  return (
    <DeskFrame
      desk={desk}
      counted={[query]}
      title="Pos Keamanan & Satpam"
      subtitle="Gerbang Utama & Terminal RFID"
      badge="SATPAM"
      identity={<Identity />}
      sections={{
        scan: below(
          <SatpamScanTab
            key={getTenantToday(new Date(query.dataUpdatedAt))} // each morning begins with an empty list
            initialActivities={query.data?.recent_activities}
            onTapSuccess={refreshSatpamStats}
          />,
        ),
        buku_tamu: below(<SatpamBukuTamuTab />),
        izin_keluar: below(<SatpamIzinKeluarTab onPermitChange={refreshSatpamStats} />),
        pelanggaran: below(<SatpamPelanggaranTab />),
        traffic: below(stats && <SatpamTrafficTab stats={stats} onRefreshStats={refreshSatpamStats} />),
      }}
    />
  )
}

function tilesOf(stats?: SatpamStats) {
  // The test is on stats and not on the figure, so a zero reads "0 Siswa" while unread statistics
  // read "-". Thousands are grouped in the Indonesian way: 1234 becomes "1.234 Siswa".
  const tile = (title: string, figure: keyof SatpamStats, unit: string) => ({
    title,
    value: stats ? `${stats[figure].toLocaleString('id-ID')} ${unit}` : '-',
  })
  return [
    tile('Total Masuk', 'totalMasuk', 'Siswa'),
    tile('Terlambat', 'terlambat', 'Siswa'),
    tile('Tamu Aktif', 'tamuDiSekolah', 'Orang'),
    tile('Siswa di Luar', 'izinKeluarAktif', 'Izin'),
  ]
}

/**
 * Reads the user and the connection itself, so a change of either can redraw this block without
 * going through Desk.
 */
function Identity() {
  const { user } = useAuth()
  const { isConnected } = useSocket()
  return (
    <div className="grid justify-items-start gap-1">
      <p className="text-xs font-semibold text-work-ink">
        POS SATPAM & GERBANG KEAMANAN <span className="font-normal whitespace-nowrap text-muted">Terminal 01</span>
      </p>
      <h2 className="font-semibold">{user?.full_name || 'Petugas Satpam'} — Pos Utama</h2>
      <Badge variant={isConnected ? 'success' : 'danger'}>{isConnected ? 'RFID & Scan Online' : 'Terputus'}</Badge>
    </div>
  )
}

/**
 * Follows the layout of the desk, with four small blocks where the four figures will be, so that
 * little jumps once they arrive.
 */
const Placeholder = () => (
  <div role="status" aria-label="Memuat data..." className="grid grid-cols-4 gap-3 max-lg:p-gutter">
    <Skeleton className="col-span-4 h-28" />
    {[1, 2, 3, 4].map((tile) => (
      <Skeleton key={tile} className="h-20" />
    ))}
    <Skeleton className="col-span-2 h-80" />
    <Skeleton className="col-span-2 h-80" />
  </div>
)
