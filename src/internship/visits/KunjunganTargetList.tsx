/*
 * Draws the partner cards with their interns, and the totals shown above them. Groups arrive
 * already filtered and derived; each card passes the same set of actions on to its rows, which
 * call them with their own target. Whether a user may record is asked through mayRecord, both for
 * a single intern and for the joint visit of a partner. No data is fetched or changed here.
 */
import clsx from 'clsx'
import { Building2, History, Printer, SearchX, Target, Users } from 'lucide-react'
import { memo } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { formatMitraName, toTitleCaseWords } from '@/internship/placements/rules'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { cycleOf, type KunjunganStats, type KunjunganTarget, type KunjunganTargetGroup } from './rules'

/**
 * Split by what the callback receives: an intern's target or a whole partner group. The set is
 * spread from list to card to row, so a new action needs adding here and at the place that calls
 * it.
 */
type Actions = Record<'onRecordVisit' | 'onViewHistory' | 'onPrint', (target: KunjunganTarget) => void> &
  Record<'onBulkRecordVisit' | 'onPrintMitraGroup', (group: KunjunganTargetGroup) => void> & {
    /** Whether the user may record this intern's visits. */
    mayRecord: (target: KunjunganTarget) => boolean
  }

/**
 * An empty list means that no group passed the filters or that the scope has none, and the notice
 * covers both cases. Partners are keyed by mitra_id, so each must occur in one group only.
 */
export function KunjunganTargetList({ groups, ...actions }: Actions & { groups: KunjunganTargetGroup[] }) {
  if (groups.length) return groups.map((group) => <PartnerCard key={group.mitra_id} group={group} {...actions} />)
  return (
    <div className="card">
      <Notice
        icon={SearchX}
        title="Tidak Ada Data Siswa / Mitra Industri"
        text="Tidak ditemukan data penempatan siswa bimbingan atau mitra industri yang sesuai dengan kriteria pencarian/filter."
      />
    </div>
  )
}

function PartnerCard({ group, ...actions }: Actions & { group: KunjunganTargetGroup }) {
  // The badge depends on totalVisits first. No visits is "Belum Pernah"; four visits with someone
  // still unvisited is "Parsial (4x)"; four with nobody left out is "4x Selesai".
  const { nama_mitra, alamat_mitra, siswaList, totalVisits, lastVisitDate } = group
  // Worked out over all the partner's interns together, whereas the visit counts in the progress
  // line come ready-made from the group.
  const { hasPenjemputan, isReadyForPenjemputan } = cycleOf(siswaList.map(({ rawPkl }) => rawPkl))
  // The interns this user may record. Their number labels the joint button, which is absent at
  // zero. The click still passes the full group, and the parent view applies the same test before
  // opening the dialog.
  const own = siswaList.filter(actions.mayRecord)
  // Empty entries are filtered out before joining, so a partner without an address or a visit date
  // leaves no stray bullet: just "5 Siswa Bimbingan".
  const facts = [
    `${siswaList.length} Siswa Bimbingan`,
    alamat_mitra,
    lastVisitDate && `Kunjungan: ${formatTanggal(lastVisitDate)}`,
  ]
  return (
    <HubCard
      noPadding
      title={
        <h3 className="flex flex-wrap items-center gap-x-2 font-semibold">
          <Building2 aria-hidden className="size-4 text-muted max-sm:hidden" /> {formatMitraName(nama_mitra)}
          <Badge variant={!totalVisits ? 'danger' : group.hasUnvisited ? 'warning' : 'success'}>
            {!totalVisits
              ? 'Belum Pernah'
              : group.hasUnvisited
                ? `Parsial (${totalVisits}x)`
                : `${totalVisits}x Selesai`}
          </Badge>
        </h3>
      }
      subtitle={facts.filter(Boolean).join(' • ')}
      headerAction={
        own.length > 0 && (
          <AppButton variant="outline" size="sm" onClick={() => actions.onBulkRecordVisit(group)}>
            <Users aria-hidden /> Kolektif ({own.length})
          </AppButton>
        )
      }
    >
      <KunjunganCycleProgress
        totalVisits={totalVisits}
        monitoringCount={group.monitoringCount}
        hasPenjemputan={hasPenjemputan}
        isNearEnd={isReadyForPenjemputan}
      />
      <ul className="divide-y border-y">
        {siswaList.map((target) => (
          <InternRow key={target.penempatan_id} target={target} {...actions} />
        ))}
      </ul>
      <footer className="flex flex-wrap items-center justify-between gap-2 px-3 py-2 text-sm text-muted">
        Dokumentasi Mitra DU/DI
        <AppButton variant="outline" size="sm" onClick={() => actions.onPrintMitraGroup(group)}>
          <Printer aria-hidden />
          <span>
            Cetak Berita Acara <span className="max-sm:sr-only">({nama_mitra})</span>
          </span>
        </AppButton>
      </footer>
    </HubCard>
  )
}

function InternRow({ target, ...actions }: Actions & { target: KunjunganTarget }) {
  const { nama_siswa, visitsCount } = target
  // Decides in code, not by CSS, where the visit badge goes and whether the actions form a menu or
  // buttons, so each is rendered once.
  const isMobile = useIsMobile()
  // Described as data so the mobile menu and the desktop buttons share label, icon and handler.
  // Together with the history action it is offered only when the intern has at least one visit.
  const print = {
    label: 'Cetak',
    icon: Printer,
    hint: 'Cetak Berita Acara Supervisi',
    onClick: () => actions.onPrint(target),
  }
  // Built once and placed beside the name on wide screens or before the NIS on mobile. The date is
  // formatted only when there are visits, so an intern without any shows "0x Kunjungan".
  const visits = (
    <Badge variant={visitsCount ? 'green' : 'rose'}>
      {visitsCount
        ? `${visitsCount}x (${formatTanggal(target.lastVisitDate, { day: 'numeric', year: undefined })})`
        : '0x Kunjungan'}
    </Badge>
  )
  // Comes first in the mobile menu but after printing in the desktop row; the two arrays below set
  // that order separately.
  const history = {
    label: 'Riwayat',
    icon: History,
    hint: 'Buka Riwayat Catatan Kunjungan',
    onClick: () => actions.onViewHistory(target),
  }
  return (
    <li aria-label={nama_siswa} className="flex items-center gap-2 px-gutter py-2 lg:px-3">
      <span
        className={clsx(
          'grid size-8 shrink-0 place-items-center rounded-full font-semibold uppercase max-sm:hidden',
          visitsCount ? 'bg-indigo-soft text-indigo-ink' : 'bg-rose-soft text-rose-ink',
        )}
      >
        {nama_siswa[0]}
      </span>
      <div className="min-w-0 grow">
        <p className="flex flex-wrap items-center gap-x-2 font-semibold">
          {toTitleCaseWords(nama_siswa)} {!isMobile && visits}
        </p>
        <p className="truncate text-sm text-muted">
          {isMobile && visits} NIS: {target.nis} • {target.kelas}
        </p>
      </div>
      <div className="flex shrink-0 gap-1.5">
        {visitsCount > 0 &&
          (isMobile ? (
            <RowActions name={nama_siswa} actions={[history, print]} />
          ) : (
            [print, history].map(({ label, icon: Icon, hint, onClick }) => (
              <AppButton key={label} variant="ghost" size="sm" title={hint} onClick={onClick}>
                <Icon aria-hidden /> {label}
              </AppButton>
            ))
          ))}
        {actions.mayRecord(target) && (
          <AppButton variant="ecosystemSubtle" size="sm" onClick={() => actions.onRecordVisit(target)}>
            <span>
              Catat <span className="max-sm:hidden">Supervisi</span>
            </span>
          </AppButton>
        )}
      </div>
    </li>
  )
}

/**
 * The last two flags are optional, and leaving them out reads as false: the pickup step then shows
 * "Menunggu Akhir".
 */
type CycleProps = { totalVisits: number; monitoringCount: number; hasPenjemputan?: boolean; isNearEnd?: boolean }

/**
 * Shows the three stages as one scrolling line. A finished pickup outranks being near the end, so
 * the pulsing "Siap Dijemput" appears only while pickup is still open.
 */
function KunjunganCycleProgress({ totalVisits, monitoringCount, hasPenjemputan, isNearEnd }: CycleProps) {
  // Any visit at all counts as delivery done. With totalVisits 1 and monitoringCount 0, step 1 is
  // finished and step 2 still reads "Menunggu".
  const isDelivered = totalVisits > 0
  const isMonitored = monitoringCount > 0
  return (
    <p className="scrollbar-none flex items-center gap-1.5 overflow-x-auto px-3 py-2 text-muted">
      <Badge variant={isDelivered ? 'green' : 'amber'}>
        1. Pengantaran: {isDelivered ? '✓ Selesai' : 'Perlu Diantar'}
      </Badge>
      →
      <Badge variant={isMonitored ? 'indigo' : 'neutral'} className={clsx(!isDelivered && 'opacity-60')}>
        2. Monitoring: {isMonitored ? `${monitoringCount}x Selesai` : 'Menunggu'}
      </Badge>
      →
      <Badge
        variant={hasPenjemputan ? 'purple' : isNearEnd ? 'amber' : 'neutral'}
        className={clsx(!hasPenjemputan && (isNearEnd ? 'animate-pulse' : 'opacity-60'))}
      >
        3. Penjemputan: {hasPenjemputan ? '✓ Selesai' : isNearEnd ? 'Siap Dijemput' : 'Menunggu Akhir'}
      </Badge>
    </p>
  )
}

/**
 * memo skips the render while stats is the same object. The parent derives stats inside useMemo,
 * so typing a search or opening a dialog does not redraw the cards.
 */
export const KunjunganStatsCards = memo(function KunjunganStatsCards({ stats }: { stats: KunjunganStats }) {
  // The title doubles as the cell's id further down, so the titles must stay different from one
  // another.
  const cells = [
    {
      title: 'Total Kunjungan',
      value: `${stats.totalKunjungan} Sesi`,
      subtext: 'Log observasi',
      icon: History,
      iconColorClass: 'bg-indigo-soft text-indigo-ink',
    },
    {
      title: 'Mitra DU/DI',
      value: `${stats.totalMitraTerkunjungi} Lokasi`,
      subtext: 'Termonitoring',
      icon: Building2,
      iconColorClass: 'bg-emerald-soft text-emerald-ink',
    },
    {
      title: 'Siswa Bimbingan',
      value: `${stats.totalSiswaTerkunjungi} Siswa`,
      subtext: 'Telah dipantau',
      icon: Users,
      iconColorClass: 'bg-amber-soft text-amber-ink',
    },
    {
      title: 'Ketercapaian',
      value: `${stats.persentaseKunjungan}%`,
      subtext: 'Target monitoring',
      icon: Target,
      iconColorClass: 'bg-teal-soft text-teal-ink',
    },
  ]
  return (
    <HubCard noPadding>
      <HubBentoGrid columns={4} cells={cells.map((cell) => ({ ...cell, id: cell.title }))} />
    </HubCard>
  )
})
