/*
 * Draws three cards of the desk from the same figures: the latest placements, the work that waits,
 * and how the interns are spread. Rows of placements go through Student and Status, which both the
 * table's columns and its compact cards use. The other two take their numbers from internCounts,
 * so they agree with each other and with the season's text. Clicks are handed to onNavigateTab as
 * an action with an optional status; nothing here changes the address itself.
 */
import { Briefcase } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { BarList } from '@/ui/charts/BarList'
import { AppButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import { initialsOf, titleCase, type HubinStats, type RecentPlacement } from './rules'
import { getPklSeasonPhase, internCounts } from './season'

type Props = { stats: HubinStats; onNavigateTab?: (action: string, status?: string) => void }

/**
 * Works without a list of placements, which then counts as empty and shows the notice. The footer
 * with its button needs both rows and a handler, so a caller that can't navigate gets no dead
 * button.
 */
export function HubinRecentPlacementsCard({ stats, onNavigateTab }: Props) {
  const recent = stats.recentPkl ?? []
  return (
    <HubCard
      noPadding
      title="Aktivitas Penempatan Siswa PKL Terbaru"
      headerAction={recent.length > 0 && <Badge>{recent.length} Penempatan Baru</Badge>}
    >
      <p className="px-3 py-1.5 text-sm text-muted">Siswa yang terpetakan pada mitra DU-DI periode ini</p>
      <Table
        compact
        data={recent}
        emptyMessage={
          <Notice
            icon={Briefcase}
            title="Belum ada aktivitas penempatan PKL"
            text="Plotting siswa ke mitra DUDI untuk memantau data di sini"
          />
        }
        columns={[
          { key: 'siswa', label: 'Nama Siswa', render: (_, row) => <Student {...row} /> },
          {
            key: 'mitra',
            label: 'Perusahaan Mitra',
            // The second line is the town, else the line of business, else a fixed text. Empty
            // strings are passed over as well as null.
            render: (mitra, { mitra_kota, bidang_usaha }) => (
              <>
                {mitra}
                <p className="text-xs text-muted">{mitra_kota || bidang_usaha || 'DU-DI Rekanan PKL'}</p>
              </>
            ),
          },
          {
            key: 'tanggal',
            label: 'Tanggal Mulai',
            className: 'whitespace-nowrap',
            // The table hands its render functions the row as a second argument, and this wrapper
            // keeps it away from formatTanggal.
            render: (day) => formatTanggal(day),
          },
          { key: 'status', label: 'Status PKL', render: (_, row) => <Status {...row} /> },
        ]}
        card={(row) => (
          <>
            <div className="flex items-center justify-between gap-2">
              <Student {...row} />
              <Status {...row} />
            </div>
            <p className="text-sm text-muted">
              {row.mitra} • {formatTanggal(row.tanggal)}
            </p>
          </>
        )}
      />
      {recent.length > 0 && onNavigateTab && (
        <div className="flex flex-wrap items-center justify-between gap-2 border-t px-3 py-2 text-sm text-muted">
          Menampilkan {recent.length} penempatan teraktual
          <AppButton variant="outline" size="sm" onClick={() => onNavigateTab('penempatan')}>
            Kelola Penempatan PKL
          </AppButton>
        </div>
      )}
    </HubCard>
  )
}

/**
 * Class names are written out in full because Tailwind finds them by scanning the source text.
 */
const tints = [
  'bg-indigo-soft text-indigo-ink',
  'bg-teal-soft text-teal-ink',
  'bg-amber-soft text-amber-ink',
  'bg-rose-soft text-rose-ink',
]

/**
 * The tint follows from the length of the name, so a student keeps the same one on each render: 10
 * characters give 10 % 4 = 2, the amber one, and a missing name gives the first. Empty parts are
 * filtered out before joining, so no bullet is left dangling when the number or the class is
 * missing.
 */
const Student = ({ siswa, nis, kelas }: RecentPlacement) => (
  <div className="flex items-center gap-2">
    <span
      className={`grid size-8 shrink-0 place-items-center rounded-md text-xs font-bold ${tints[(siswa?.length ?? 0) % tints.length]}`}
    >
      {initialsOf(siswa)}
    </span>
    <div>
      <p className="font-medium">{titleCase(siswa)}</p>
      <p className="text-xs text-muted">{[nis, kelas].filter(Boolean).join(' • ')}</p>
    </div>
  </div>
)

/**
 * The order of the checks matters: the date is looked at for AKTIF alone, and a status that isn't
 * known here is shown as it came.
 */
function Status({ status, tanggal }: RecentPlacement) {
  if (status === 'SELESAI') return <Badge variant="blue">Selesai</Badge>
  if (status !== 'AKTIF') return <Badge>{status}</Badge>
  // The comparison is strict, so a placement that starts today already counts as active.
  if (dayOf(tanggal) > getTenantToday()) return <Badge>Terjadwal</Badge>
  return (
    <Badge variant="success">
      <span className="size-1.5 rounded-full bg-success motion-safe:animate-pulse" /> Aktif PKL
    </Badge>
  )
}

/** The season, and what waits for the office. */
export function WaitingWork({ stats, onNavigateTab }: Required<Props>) {
  const { overdue, ungraded } = internCounts(stats)
  const phase = getPklSeasonPhase(stats)
  // Each row holds title, count, action and status. The action doubles as the cell's id and must
  // stay unique. Ungraded students have no status, so that link opens the section without asking
  // for a filter.
  const tasks = [
    ['Siswa siap ditarik', overdue, 'penempatan', 'PERIODE_BERAKHIR'],
    ['Presensi belum diverifikasi', stats.todayPresensi?.unverified ?? 0, 'absensi', 'NEEDS_VERIFICATION'],
    ['Siswa belum dinilai', ungraded, 'nilai'],
    ['MoU segera berakhir', stats.mouExpiringCount ?? 0, 'mitra', 'EXPIRING_SOON'],
  ] as const
  return (
    <HubCard noPadding>
      <div className="flex flex-wrap items-center justify-between gap-2 border-b px-3 py-2.5">
        <div>
          <h3 className="font-semibold">{phase.title}</h3>
          <p className="text-sm text-muted">{phase.subtitle}</p>
        </div>
        <Badge variant={phase.badgeVariant} className="h-auto whitespace-normal">
          {phase.badgeText}
        </Badge>
      </div>
      <HubBentoGrid
        columns={4}
        cells={tasks.map(([title, count, action, status]) => ({
          id: action,
          title,
          value: <span className={count ? 'text-warning-ink' : 'text-muted'}>{count}</span>,
          // Cells with a count of 0 can be pressed too; they are only muted.
          onClick: () => onNavigateTab(action, status),
        }))}
      />
    </HubCard>
  )
}

/** How many interns are where. */
export function PlacementShares({ stats }: Props) {
  // Overdue and finished interns get a bar each. The sum `done` is left aside, as it already holds
  // the overdue ones and would count them twice.
  const { active, overdue, finished } = internCounts(stats)
  const bars = [
    { name: 'Aktif praktik', value: active },
    { name: 'Siap ditarik', value: overdue },
    { name: 'Selesai praktik', value: finished },
  ]
  return (
    <HubCard title="Status Penempatan">
      <BarList title="Status penempatan" bars={bars} />
    </HubCard>
  )
}
