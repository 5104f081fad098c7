/*
 * Lays out the office's summary from one set of figures: key numbers, shortcuts, waiting work,
 * alumni, placements and the activity feed. It reads nothing itself; figures and activities come
 * in as props, and each click goes back to the parent as an action name with an optional status.
 * The user's role decides which shortcuts and links are there. A card whose navigation callback is
 * left out still shows its figures but leads nowhere.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import {
  Award,
  Briefcase,
  BriefcaseBusiness,
  CircleCheck,
  ClipboardCheck,
  GraduationCap,
  Handshake,
  Printer,
  Settings,
  UserCheck,
} from 'lucide-react'

import { useRoleFlags } from '@/core/rights'
import { HubActionGrid, HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { AlumniFigures, HubinTopJurusanCard, HubinTracerBreakdownCard } from './alumniCards'
import { HubinActivityFeed } from './HubinActivityFeed'
import { HubinRecentPlacementsCard, PlacementShares, WaitingWork } from './placementCards'
import type { HubinActivity, HubinStats } from './rules'
import { internCounts } from './season'

type Props = {
  stats: HubinStats
  activities: UseQueryResult<HubinActivity[]>
  /**
   * `action` is a name that the parent translates into a section or a page, and `status` is what
   * that section should open with. A new action must therefore be known to the parent's lookup as
   * well.
   */
  onNavigateTab: (action: string, status?: string) => void
}

export function HubinBerandaTab({ stats, activities, onNavigateTab }: Props) {
  // The television layout takes its counts from the same helper, so both screens agree on what is
  // active, overdue or done.
  const { total, active, overdue, done, ungraded } = internCounts(stats)
  const expiring = stats.mouExpiringCount ?? 0
  const vacancies = stats.totalLowonganAktif ?? 0
  const { isPembimbingPkl, isKepsek } = useRoleFlags()
  // Gives back a handler instead of navigating at once, since the lists below are built during
  // rendering. It also keeps the click event from arriving as `action`.
  const to = (action: string, status?: string) => () => onNavigateTab(action, status)
  // The principal reads here, and has neither the career centre nor the settings.
  const openCareers = isKepsek ? undefined : onNavigateTab

  // A figure the server left out counts as 0. The subtext of the active interns puts overdue ones
  // first: with 3 overdue it reads "3 Siap Ditarik", with none "Dari 40 Terdaftar" for a total of
  // 40. For the principal the vacancies tile keeps its number but gets no click handler.
  const cells = [
    {
      id: 'totalMitra',
      title: 'Mitra Industri',
      value: `${stats.totalMitra ?? 0} Rekanan`,
      subtext: 'DU-DI Terdaftar',
      badge: expiring > 0 && <Badge variant="warning">{expiring} Exp</Badge>,
      icon: Handshake,
      onClick: to('mitra', 'ALL'),
    },
    {
      id: 'pklAktif',
      title: 'PKL Aktif',
      value: `${active} Siswa`,
      subtext: overdue > 0 ? `${overdue} Siap Ditarik` : `Dari ${total} Terdaftar`,
      icon: Briefcase,
      onClick: to('penempatan', 'AKTIF'),
    },
    {
      id: 'pklSelesai',
      title: 'PKL Tuntas',
      value: `${done} Siswa`,
      subtext: 'Selesai Penempatan',
      icon: CircleCheck,
      onClick: to('penempatan', 'SELESAI'),
    },
    {
      id: 'lowonganBkk',
      title: 'Lowongan BKK',
      value: `${vacancies} Loker`,
      subtext: 'Bursa Kerja Khusus',
      icon: BriefcaseBusiness,
      onClick: openCareers && to('bkk'),
    },
  ]
  // Each `id` is also the action sent on a click, so renaming one breaks its link unless the
  // parent's lookup follows.
  const actions = [
    { id: 'mitra', label: 'Mitra Industri', icon: Handshake, badge: expiring },
    { id: 'penempatan', label: 'Penempatan PKL', icon: Briefcase },
    { id: 'meja_pembimbing', label: 'Meja Bimbingan', icon: UserCheck },
    { id: 'absensi', label: 'Monitoring Absensi', icon: ClipboardCheck, badge: stats.todayPresensi?.unverified ?? 0 },
    { id: 'nilai', label: 'Penilaian PKL', icon: Award, badge: ungraded },
    { id: 'bkk', label: 'Bursa Kerja (BKK)', icon: BriefcaseBusiness, badge: vacancies },
    { id: 'tracer', label: 'Tracer Study', icon: GraduationCap },
    { id: 'rekap', label: 'Cetak Dokumen', icon: Printer },
    { id: 'pengaturan', label: 'Pengaturan', icon: Settings },
  ].filter(({ id }) => {
    // Returns before the principal's rule is reached, so this shortcut hangs on the supervisor
    // flag alone, whatever other roles the user has.
    if (id === 'meja_pembimbing') return isPembimbingPkl // only a supervisor has that desk
    // Of the nine shortcuts, a principal who supervises nobody keeps five, and any other user who
    // is no supervisor keeps eight.
    return !isKepsek || !['bkk', 'tracer', 'pengaturan'].includes(id)
  })

  // Cards about alumni get `openCareers`, which is undefined for the principal, while those about
  // placements and waiting work get the full callback. Swapping the two would offer the principal
  // links into the career centre.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {expiring > 0 && (
        <AppAlert variant="warning" className="max-lg:mx-gutter">
          <div className="flex items-center gap-3">
            <div className="grow">
              <AppAlertTitle>Perhatian: MoU Rekan Industri Expiring</AppAlertTitle>
              Ada {expiring} mitra industri dengan MoU yang akan berakhir dalam 30 hari kedepan.
            </div>
            <AppButton variant="outline" size="sm" onClick={to('mitra', 'EXPIRING_SOON')}>
              <span>
                Tinjau <span className="max-sm:hidden">MoU</span>
              </span>
            </AppButton>
          </div>
        </AppAlert>
      )}
      <HubCard noPadding>
        <HubBentoGrid cells={cells} columns={4} />
      </HubCard>
      {/* Beside a desktop's page stands the menu. */}
      <HubCard className="lg:hidden">
        <HubActionGrid
          variant="slider"
          columns={7}
          items={actions.map((action) => ({ ...action, onClick: to(action.id) }))}
        />
      </HubCard>
      <WaitingWork stats={stats} onNavigateTab={onNavigateTab} />
      <AlumniFigures stats={stats} onNavigateTab={openCareers} />
      <div className="grid grid-cols-1 gap-2 lg:grid-cols-[1fr_2fr] lg:gap-3">
        <HubinTracerBreakdownCard stats={stats} onNavigateTab={openCareers} />
        <HubinTopJurusanCard stats={stats} />
      </div>
      <div className="grid grid-cols-1 gap-2 lg:grid-cols-[minmax(0,2fr)_minmax(0,1fr)] lg:gap-3">
        <HubinRecentPlacementsCard stats={stats} onNavigateTab={onNavigateTab} />
        <PlacementShares stats={stats} />
      </div>
      <HubinActivityFeed activities={activities} />
    </div>
  )
}
