/*
 * Turns the counts of waiting work into the list of sections on the teacher's home, in the order
 * in which they are returned. The function keeps no state, so new counts need a new call. Counts
 * go into the badges as they come, zero and undefined included, and whoever draws a badge decides
 * what to do with those.
 */
import {
  ChartColumn,
  ClipboardCheck,
  Eye,
  FolderOpen,
  Gavel,
  LayoutDashboard,
  LifeBuoy,
  ListChecks,
  MonitorCheck,
  NotebookPen,
  type LucideIcon,
} from 'lucide-react'

/** What waits in the teacher's sections. */
export type SectionCounts = {
  perangkatRejectedCount?: number
  unfilledJournalsCount?: number
  actionHubTotalCount?: number
  actionHubCriticalCount?: number
  remedialAlertCount?: number
  /**
   * Decides whether the `sidang_guru` section exists at all. The count below merely fills its
   * badge.
   */
  isPengujiSidang?: boolean
  pengujiSidangUnexaminedCount?: number
  pengawasCbtActiveCount?: number
}

export type Section = {
  id: string
  label: string
  icon: LucideIcon
  badgeCount?: number
  badgeVariant?: 'amber' | 'indigo' | 'rose' | 'emerald'
  /** A duty that does not last: the entry itself draws attention. */
  temporaryStyle?: 'cbt_radar' | 'sidang_beacon'
}

/** The sections of the teacher's home. */
export function sectionsOf(counts: SectionCounts): Section[] {
  // Missing counts become 0 so that they can be compared. `critical` affects the colour alone:
  // with 5 tasks, 1 of them critical, the badge still says 5, but in rose. `exams` also switches
  // on the temporary style.
  const { pengawasCbtActiveCount: exams = 0, actionHubCriticalCount: critical = 0 } = counts
  return [
    {
      id: 'agenda',
      label: 'Ringkasan',
      icon: LayoutDashboard,
      badgeCount: counts.unfilledJournalsCount,
      badgeVariant: 'amber',
    },
    {
      id: 'tugas',
      label: 'Tugas',
      icon: ListChecks,
      badgeCount: counts.actionHubTotalCount,
      badgeVariant: critical > 0 ? 'rose' : 'indigo',
    },
    {
      id: 'perangkat',
      label: 'Perangkat',
      icon: FolderOpen,
      badgeCount: counts.perangkatRejectedCount,
      badgeVariant: 'rose',
    },
    { id: 'cbt', label: 'CBT', icon: MonitorCheck },
    {
      id: 'pengawas_cbt',
      label: 'Pengawas',
      icon: Eye,
      badgeCount: exams,
      badgeVariant: 'emerald',
      ...(exams > 0 && { temporaryStyle: 'cbt_radar' }),
    },
    { id: 'nilai', label: 'Nilai', icon: NotebookPen },
    {
      id: 'remedial',
      label: 'Remedial',
      icon: LifeBuoy,
      badgeCount: counts.remedialAlertCount,
      badgeVariant: 'rose',
    },
    { id: 'rekap', label: 'Rekap', icon: ChartColumn },
    { id: 'supervisi', label: 'Supervisi', icon: ClipboardCheck },
    ...(counts.isPengujiSidang
      ? [
          {
            id: 'sidang_guru',
            label: 'Sidang',
            icon: Gavel,
            badgeCount: counts.pengujiSidangUnexaminedCount,
            badgeVariant: 'amber' as const,
            temporaryStyle: 'sidang_beacon' as const,
          },
        ]
      : []),
  ]
}
