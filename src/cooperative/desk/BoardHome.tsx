/*
 * Draws the home section of the cooperative's desk: header, setup banner, key figures, fiscal year
 * selector and app launcher. The figures and stock arrive as query results from the parent, while
 * announcements are read here. Rights turned into `access` by `boardAccess` decide which parts
 * appear. With TV mode on and figures at hand, the whole section gives way to `CoopTvMode`;
 * otherwise the officer sees the operational view or, with rights to all key figures, can switch
 * to the management one.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { UserRound } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import { announcementsQuery } from '@/cooperative/portal/queries'
import { CoopSetupBanner, CoopSetupWizardModal } from '@/cooperative/setup/embeds'
import { CoopFiscalYearSelector } from '@/cooperative/shu/embeds'
import { useRoleFlags } from '@/core/rights'
import { TvModeToggle, WorkspaceAppLauncherCard } from '@/navigation/embeds'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { OnDemand } from '@/ui/form/OnDemand'
import { useTvMode } from '@/ui/frame/pageState'

import { CoopExecutiveOverview } from './CoopExecutiveOverview'
import { CoopManagementSection } from './CoopManagementSection'
import { getKoperasiMenuLinks } from './menu'
import { boardAccess, type CoopCriticalStockItem, type CoopDashboardStats, type CoopOfficerProfile } from './rules'

/** The desk's sections as pages of their own. */
const pageOf: Record<string, string> = {
  akuntansi: 'accounting',
  anggota: 'members',
  aset: 'assets',
  pengaturan: 'settings',
  pengumuman: 'announcements',
  pinjaman: 'loans',
  pos: 'pos',
  produk: 'products',
  rat: 'rat',
  shu: 'shu',
  simpanan: 'savings',
  supplier: 'suppliers',
  tiket: 'tickets',
  voucher: 'vouchers',
}

/**
 * Loaded only when TV mode first shows it. It suspends outside the `Suspense` blocks below, so a
 * boundary above this component has to catch it.
 */
const CoopTvMode = lazy(() => import('./CoopTvMode'))

/**
 * `as const` keeps the ids as literal types, from which the type of the `view` state is derived; a
 * new view added here widens that type by itself.
 */
const views = [
  { id: 'overview', label: 'Operasional' },
  { id: 'management', label: 'Eksekutif' },
] as const

/**
 * The queries are passed whole, not just their data, so that this section can tell loading,
 * failure and stale figures apart. `yearId` belongs to the parent because it decides which figures
 * are read.
 */
type Props = {
  profile: CoopOfficerProfile
  stats: UseQueryResult<CoopDashboardStats>
  stock: UseQueryResult<CoopCriticalStockItem[]>
  yearId?: string
  onSelectYearId: (id: string) => void
  onTabSelect: (section: string) => void
}

export function BoardHome({ profile, stats, stock, yearId, onSelectYearId, onTabSelect }: Props) {
  const flags = useRoleFlags()
  // Passed on as it is, too: `CoopExecutiveOverview` works out its own access from it.
  const { can } = flags
  const navigate = useNavigate()
  const { isTvMode } = useTvMode()
  const announcements = useQuery(announcementsQuery())
  // Starts with the operational view, the one every officer gets. The switch to the other is drawn
  // only when `seesAll` holds.
  const [view, setView] = useState<(typeof views)[number]['id']>('overview')
  // Once opened it stays mounted, and keeps what was typed.
  const [wizard, setWizard] = useState<'open' | 'closed'>()
  // Rights by area, derived once for the switch, both management and TV views and the fiscal year
  // selector.
  const access = boardAccess(can)
  // The key figures span all of these: for anybody else some would read zero.
  const seesAll = access.members && access.savings && access.loans && access.accounting
  // Paths of the pages this officer reaches through the desk's menu, to be left out of the
  // launcher. The id `simpanan` becomes `/cooperative/savings`; an id without an entry in `pageOf`
  // gives an empty array, which `flatMap` drops. With no more than one path left, the launcher
  // gets no exceptions at all.
  const sections = getKoperasiMenuLinks(can, flags).flatMap(({ id }) =>
    pageOf[id] ? `/cooperative/${pageOf[id]}` : [],
  )
  // Stands after all hooks, so switching TV mode on or off doesn't change their order. Before the
  // first figures arrive the normal page is shown even in TV mode, with its skeletons or its
  // error. An error with data present means a later read failed, which the TV view marks as stale.
  if (isTvMode && stats.data) return <CoopTvMode stats={stats.data} access={access} isStale={stats.isError} />

  // The figures have three states, and data is tested first: once read, they stay visible after a
  // failed refresh, with `FailedRead` given the query above them. An error without data shows the
  // failed read instead, and otherwise skeletons hold the place. The wizard is mounted when
  // `wizard` is first set, and closing it sets 'closed' rather than undefined.
  return (
    <div className="grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-3">
        <div className="min-w-0 grow basis-52">
          <h2 className="text-lg font-semibold">{profile.unitTitle}</h2>
          <p className="text-sm text-muted max-sm:hidden">{profile.subtitle}</p>
        </div>
        {seesAll && <TabSwitcher aria-label="Tampilan dasbor" options={views} value={view} onChange={setView} />}
        <AppButton
          variant="outline"
          aria-label="Koperasi Saya"
          onClick={() => void navigate('/dashboard?tab=koperasi-saya')}
        >
          <UserRound aria-hidden /> <span className="max-sm:hidden">Koperasi Saya</span>
        </AppButton>
        <Suspense>
          <TvModeToggle />
        </Suspense>
      </header>
      <Suspense>
        <CoopSetupBanner onOpen={() => setWizard('open')} />
      </Suspense>
      {stats.data ? (
        <>
          <FailedRead query={stats} name="Angka terbaru" />
          <FailedRead query={announcements} name="Pengumuman" />
          {view === 'management' ? (
            <CoopManagementSection stats={stats.data} readAt={stats.dataUpdatedAt} access={access} />
          ) : (
            <CoopExecutiveOverview
              stats={stats.data}
              announcements={announcements.data}
              criticalStock={stock}
              canAccess={can}
              onTabSelect={onTabSelect}
              post={profile.sidebarCode}
            />
          )}
        </>
      ) : stats.isError ? (
        <Reading query={stats} name="Ringkasan koperasi" />
      ) : (
        ['h-36', 'h-20', 'h-72'].map((height) => <Skeleton key={height} className={height} />)
      )}
      <Suspense>
        {(access.savings || access.loans || access.sales) && (
          <CoopFiscalYearSelector selectedYearId={yearId} onSelectYearId={onSelectYearId} showSetDefaultButton />
        )}
        <WorkspaceAppLauncherCard
          workspaceId="KOPERASI_WORKSPACE"
          hideIfEmpty
          forceShowOnDesktop
          // Whoever holds no post in the cooperative has only its notices beside, and finds every page here.
          except={sections.length > 1 ? sections : undefined}
        />
      </Suspense>
      <OnDemand>
        {wizard && <CoopSetupWizardModal isOpen={wizard === 'open'} onClose={() => setWizard('closed')} />}
      </OnDemand>
    </div>
  )
}
