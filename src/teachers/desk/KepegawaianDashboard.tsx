/*
 * Loads the staff statistics once and hands them to the header, the tabs and the side column. The
 * open tab is the one piece of state they share: the switcher, the drawer and the summary can set
 * it, and it decides which content is built. Until there are figures, a placeholder or an error
 * takes the place of the whole page. With `hideLayout` the header and drawer are left out, and the
 * switcher then shows at every width.
 */
import { useQuery } from '@tanstack/react-query'
import { BookUser, BriefcaseBusiness, DatabaseZap, LayoutDashboard, Medal, Users } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { kepegawaianStatsQuery } from '@/dashboards/queries'
import type { StaffDashboardStats } from '@/dashboards/rules'
import { RoleDashboardSidebar } from '@/navigation/embeds'
import { useMobileSidebarScope } from '@/navigation/state'
import { BukuIndukView } from '@/students/master-book/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { KeptTab } from '@/ui/controls/KeptTab'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { CareerTab } from './CareerTab'
import { DapodikTab } from './DapodikTab'
import { DashboardHeader } from './DashboardHeader'
import { PtkTab } from './PtkTab'
import { validationStatus, wholeStats } from './rules'
import { SummaryTab, VocationalTab } from './SummaryTab'

/**
 * Each `id` must be a key of `contents` or `buku-induk`, or its tab opens on nothing. The
 * vocational tab keeps one id under both labels. A count of 0 becomes `undefined`, since React
 * would print a bare 0 where the badge goes.
 */
const tabsOf = ({ summary, urgentAlerts }: StaffDashboardStats, isVocational: boolean) => [
  { id: 'beranda', label: 'Ringkasan', icon: LayoutDashboard, badge: undefined },
  { id: 'ptk', label: 'PTK', icon: Users, badge: summary.totalPtk || undefined },
  { id: 'dapodik', label: 'Dapodik', icon: DatabaseZap, badge: counted(urgentAlerts.kurangJamCount, 'Kurang') },
  { id: 'karir', label: 'Karir', icon: BriefcaseBusiness, badge: counted(urgentAlerts.mendekatiPensiunCount, 'BUP') },
  isVocational
    ? { id: 'vokasi', label: 'Vokasi', icon: Medal, badge: summary.asesorCount || undefined }
    : { id: 'vokasi', label: 'Sertifikasi', icon: Medal, badge: undefined },
  { id: 'buku-induk', label: 'Induk', icon: BookUser, badge: undefined },
]

/**
 * `counted(3, 'Kurang')` gives "3 Kurang"; 0 gives no badge at all.
 */
const counted = (count: number, unit: string) => (count ? `${count} ${unit}` : undefined)

/** The school's teachers and staff: who they are, what they teach, and who needs the office's attention. */
export default function KepegawaianDashboard({ hideLayout = false }: { hideLayout?: boolean }) {
  // `select` passes the answer through `wholeStats`, so everything below reads that result and not
  // the raw answer.
  const query = useQuery({ ...kepegawaianStatsQuery(), select: wholeStats })
  const { isJenjangSmk } = useJenjang()
  const [tab, setTab] = useState('beranda')
  // A hook cannot be skipped, so without a layout it is called with an empty scope. Otherwise `tu`
  // has to match the `scope` given to the drawer below.
  const drawer = useMobileSidebarScope(hideLayout ? '' : 'tu')
  // Data is checked before the error: when a later reload fails, the figures already loaded stay
  // on screen, and the error shows only if there were none. This return must stay below the hooks,
  // which have to run on each render.
  if (!query.data) return query.isError ? <Failed query={query} /> : <Placeholder />

  const stats = query.data
  const tabs = tabsOf(stats, isJenjangSmk)
  // Functions, so that only the open tab's content is created. `buku-induk` has no entry because
  // it is rendered apart, which is why the lookup is checked before it is called.
  const contents: Record<string, () => ReactNode> = {
    // The summary can send the reader to another tab by passing its id to `onOpen`.
    beranda: () => <SummaryTab stats={stats} onOpen={setTab} />,
    ptk: () => <PtkTab rows={stats.ptkList} />,
    dapodik: () => <DapodikTab load={stats.bebanAjarDapodik} />,
    karir: () => <CareerTab retiring={stats.mendekatiPensiunList} />,
    vokasi: () => <VocationalTab stats={stats} />,
  }
  // `key={tab}` gives each tab a fresh wrapper, which replays the entry transition and also drops
  // whatever state the tab left behind held. `KeptTab` stands outside that wrapper and stays in
  // the tree whichever tab is open. The switcher gets its badges as elements, the drawer as plain
  // text or numbers. `Suspense` has no fallback, so nothing shows in the drawer's place while it
  // loads.
  return (
    <div className="flex flex-col gap-2 lg:gap-4">
      {!hideLayout && <DashboardHeader stats={stats} query={query} />}
      <TabSwitcher
        aria-label="Bagian kepegawaian"
        className={hideLayout ? 'max-lg:mx-gutter' : 'max-lg:hidden'}
        options={tabs.map(({ badge, ...entry }) => ({ ...entry, badge: badge && <Badge>{badge}</Badge> }))}
        value={tab}
        onChange={setTab}
      />
      {!hideLayout && (
        <Suspense>
          <RoleDashboardSidebar
            isOpen={drawer.isOpen}
            onClose={drawer.close}
            title="Kepegawaian & PTK"
            subtitle={`${stats.summary.totalPtk} PTK Terdata • Dapodik Aktif`}
            roleBadge="KEPEGAWAIAN"
            scope="tu"
            tabs={tabs.map((entry) => ({ ...entry, shortLabel: entry.label }))}
            activeTab={tab}
            onSelectTab={setTab}
          />
        </Suspense>
      )}
      <div className="grid items-start gap-2 lg:grid-cols-4 lg:gap-4">
        <div className="min-w-0 lg:col-span-3">
          {contents[tab] && (
            <div key={tab} className="transition duration-200 starting:translate-y-2 starting:opacity-0">
              {contents[tab]()}
            </div>
          )}
          <KeptTab isOpen={tab === 'buku-induk'}>
            <BukuIndukView readOnly={false} />
          </KeptTab>
        </div>
        <Aside load={stats.bebanAjarDapodik} />
      </div>
    </div>
  )
}

/**
 * Stands beside every tab, so it takes only the teaching load and not the tab's data. The names
 * double as React keys and must differ.
 */
const Aside = ({ load }: { load: StaffDashboardStats['bebanAjarDapodik'] }) => (
  <aside className="grid gap-2 lg:gap-4">
    <HubCard title="Kesiapan Info GTK" noPadding>
      <dl className="divide-y px-4">
        {[
          ['Sinkron Terakhir:', '-'], // no record tells when Info GTK was last given the school's data
          ['Status Validasi:', validationStatus(load)],
          ['Guru Tertampung 24 JP:', `${load.memenuhiJamCount} Guru`],
        ].map(([name, value]) => (
          <div key={name} className="flex justify-between gap-3 py-2.5">
            <dt className="text-muted">{name}</dt>
            <dd className="shrink-0 font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
    </HubCard>
    <HubCard title="Standar Regulasi TU:" bodyClassName="p-4 sm:p-4">
      <p className="text-muted">
        Permendiknas No. 24/2008 & PP No. 94/2021 tentang Administrasi TAS Kepegawaian & Disiplin Pegawai.
      </p>
    </HubCard>
  </aside>
)

/**
 * The type is borrowed from `Reading`, so this accepts exactly the queries that `Reading` does.
 */
const Failed = ({ query }: { query: Parameters<typeof Reading>[0]['query'] }) => (
  <section className="card">
    <Reading query={query} name="Data kepegawaian" />
  </section>
)

/**
 * Follows the page's outline, with four tiles for the four key figures, so that little moves when
 * the data arrives.
 */
const Placeholder = () => (
  <div role="status" aria-label="Memuat data kepegawaian..." className="grid gap-2 max-lg:p-gutter lg:gap-4">
    <Skeleton className="h-20" />
    <div className="grid grid-cols-2 gap-2 lg:grid-cols-4 lg:gap-4">
      {[1, 2, 3, 4].map((tile) => (
        <Skeleton key={tile} className="h-24" />
      ))}
    </div>
    <Skeleton className="h-80" />
  </div>
)
