/*
 * Shows the office's start page: tiles with figures, shortcuts, recent letters and today's agenda.
 * Figures, rights and menu come from the parent, and clicks go back to it as a section or a dialog
 * to open, except for a few shortcuts that navigate to other pages. The rights decide which tiles
 * and shortcuts are built, and the menu decides which tiles can be clicked. If the figures fail
 * with nothing cached, one message takes the place of the tiles and the activity list is left out.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { ArrowLeftRight, FileBadge, FilePlus2, FolderOpen, GraduationCap, Printer, Settings2 } from 'lucide-react'
import { useNavigate } from 'react-router'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { QuickActionSlider, type QuickActionItem } from '@/ui/cards/ActionSlider'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import type { getTuMenuItems } from './menu'
import {
  buildTuSummaryTiles,
  tuFlags,
  type CanAccess,
  type HubDialog,
  type LetterActivity,
  type TuStats,
} from './rules'
import { TodaysAgenda } from './TodaysAgenda'

type Props = {
  stats: UseQueryResult<TuStats>
  canAccess: CanAccess
  /** The sections that this user has. */
  menu: ReturnType<typeof getTuMenuItems>
  /**
   * The status is optional and preselects records in the opened section, as with new incoming
   * letters.
   */
  onSelectTab: (section: string, status?: string) => void
  onOpen: (dialog: HubDialog) => void
}

/**
 * Sections that become shortcuts on a phone. Their order there is that of the menu, not of this
 * list, and one that the user's menu lacks is skipped.
 */
const dailySections = ['surat-masuk', 'surat-keluar', 'rapat', 'buku-induk', 'kepegawaian', 'inventaris']

/** Where a figure's records are listed. */
const sectionOf: Record<string, string | undefined> = {
  'siswa-induk': 'buku-induk',
  ijazah: 'bast-ijazah',
  ptk: 'kepegawaian',
  'sarpras-aset': 'inventaris',
}

/** The office's day at a glance, as far as it is this user's. */
export function TuBerandaTab({ stats, canAccess, menu, onSelectTab, onOpen }: Props) {
  const navigate = useNavigate()
  const { isTuHead } = useRoleFlags()
  // Decides whether the activity list, the letters in the agenda and the button above the
  // shortcuts are shown.
  const { correspondence } = tuFlags(canAccess)
  // An empty object stands in until the figures arrive, so the tiles can already be laid out and
  // shown as loading.
  const tiles = buildTuSummaryTiles(stats.data ?? {}, canAccess)
  // A failed renewal leaves the earlier figures in place, and these go on being shown. Only a
  // failure without any data counts here.
  const hasFailed = stats.isError && !stats.data
  // Turns a tile into its click handler. 'ijazah' leads to 'bast-ijazah', and a tile without an
  // entry in the map uses its own id. With 4 new letters 'surat-masuk' opens filtered by 'BARU';
  // with 0 it opens unfiltered, since that filter would show an empty list. If the menu lacks the
  // section the result is undefined, so the tile gets no handler and cannot lead to a section this
  // user does not have.
  const opening = (tile: string) => {
    const section = sectionOf[tile] ?? tile
    const status = tile === 'surat-masuk' && stats.data?.suratMasuk?.baru ? 'BARU' : undefined
    return menu.some(({ id }) => id === section) ? () => onSelectTab(section, status) : undefined
  }
  // One right covers all four services below, and also decides what the button above the shortcuts
  // does.
  const canIssue = canAccess('correspondence.outbox.manage')
  // These open dialogs over the page and do not leave the desk. The names must be those that the
  // parent compares when it chooses a dialog.
  const services: QuickActionItem[] = [
    {
      title: 'Buat Surat Keterangan',
      icon: FilePlus2,
      color: 'bg-teal-soft text-teal-ink',
      onClick: () => onOpen('keterangan'),
    },
    {
      title: 'Mutasi Keluar',
      icon: ArrowLeftRight,
      color: 'bg-amber-soft text-amber-ink',
      onClick: () => onOpen('mutasi'),
    },
    {
      title: 'Serahkan Ijazah',
      icon: FileBadge,
      color: 'bg-purple-soft text-purple-ink',
      onClick: () => onOpen('bast'),
    },
    { title: 'Cetak DKN', icon: Printer, color: 'bg-sky-soft text-sky-ink', onClick: () => onOpen('dkn') },
  ]
  // Read before the shortcuts are built, because the menu's entries join them only on a phone.
  const isPhone = useIsPhoneFrame()
  // The order here is the order on screen: services, sections of the menu, then pages elsewhere.
  // Each group is spread from an empty array when its condition fails, so no gaps remain. If all
  // are empty the whole card is left out.
  const shortcuts: QuickActionItem[] = [
    ...(canIssue ? services : []),
    // On a desktop they stand in the menu beside the page.
    ...menu
      .filter(({ id }) => isPhone && dailySections.includes(id))
      .map(({ id, label, icon = FolderOpen }) => ({ title: label, icon, onClick: () => onSelectTab(id) })),
    // Beside it stand admission, registration and the student cards.
    ...(canAccess('academic.students.update')
      ? [{ title: 'Data Siswa', icon: GraduationCap, onClick: () => void navigate('/academic/siswa') }]
      : []),
    ...(canAccess('documents.view_administrative_documents')
      ? [{ title: 'Pusat Dokumen', icon: FolderOpen, onClick: () => void navigate('/documents') }]
      : []),
    ...(isTuHead
      ? [{ title: 'Pengaturan Rapor', icon: Settings2, onClick: () => void navigate('/rapor/pengaturan') }]
      : []),
  ]
  // The failure message and the tiles exclude each other. The agenda stands outside both
  // conditions, so today's meetings can still be shown when the figures have failed.
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      {hasFailed && (
        <div className="card">
          <Reading query={stats} name="Statistik tata usaha" />
        </div>
      )}
      {!hasFailed && tiles.length > 0 && (
        <AnalyticsRow>
          {tiles.map(({ id, title, value, description }) => (
            <AnalyticsCard
              key={id}
              variant="compact-premium"
              mobileCompact
              title={title}
              value={value}
              subtitle={description}
              isLoading={!stats.data}
              onClick={opening(id)}
            />
          ))}
        </AnalyticsRow>
      )}
      {shortcuts.length > 0 && (
        <HubCard
          title="Pintasan Operasional Tata Usaha"
          subtitle="Akses cepat modul layanan sesuai tugas dan kewenangan jabatan Anda."
          headerAction={
            correspondence && (
              <AppButton
                variant="ghost"
                size="sm"
                className="text-work-ink max-lg:hidden"
                // Who may not issue a certificate sees those that were.
                onClick={() => (canIssue ? onOpen('keterangan') : onSelectTab('surat-keterangan'))}
              >
                Layanan Persuratan
              </AppButton>
            )
          }
        >
          <QuickActionSlider items={shortcuts} />
        </HubCard>
      )}
      <div
        className={clsx(
          'grid grid-cols-1 items-start gap-2 lg:gap-3',
          correspondence && !hasFailed && 'lg:grid-cols-2',
        )}
      >
        {correspondence && !hasFailed && (
          <HubCard title="Aktivitas & Log Terbaru Dokumen" subtitle="Realtime update" noPadding>
            {stats.data ? <Activities entries={stats.data.recentActivities ?? []} /> : <Reading query={stats} />}
          </HubCard>
        )}
        {/* On a phone the work of the day comes before what has been done. */}
        <div className="max-lg:-order-1">
          <TodaysAgenda stats={stats} showsLetters={correspondence} onSelectTab={onSelectTab} />
        </div>
      </div>
    </div>
  )
}

/**
 * Receives a list that is already loaded, so an empty one really means no activity; loading and
 * failure are handled by the caller. A letter without an addressee shows a dash.
 */
const Activities = ({ entries }: { entries: LetterActivity[] }) => (
  <ul className="divide-y">
    {entries.map(({ id, title, kategori, nomor_surat, tujuan, tanggal }) => (
      <li key={id} className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-3 px-3 py-2">
        <p className="truncate font-medium" title={title}>
          {title}
        </p>
        <Badge className="justify-self-end">{kategori}</Badge>
        <p className="truncate text-sm text-muted">
          {nomor_surat} • Tujuan: {tujuan || '-'}
        </p>
        <p className="text-right text-sm text-muted">{formatTanggal(tanggal, { day: 'numeric', year: undefined })}</p>
      </li>
    ))}
    {!entries.length && (
      <li className="p-6 text-center text-muted">Belum ada aktivitas persuratan yang tercatat hari ini.</li>
    )}
  </ul>
)
