/*
 * Draws the cards of the staff profile from figures and handlers that the caller passes in.
 * Nothing here loads data or keeps state, so a card changes only when its props do. Throughout, an
 * undefined figure means unknown and must stay distinct from zero, which is a real result; the
 * helper shown turns the first into a dash and keeps the second. Handlers are optional and go on
 * to the hub components as they are.
 */
import {
  CalendarClock,
  CalendarDays,
  CalendarRange,
  Clock,
  FileCheck,
  FilePlus,
  FolderOpen,
  IdCard,
  KeyRound,
  NotebookPen,
  Presentation,
  ShieldCheck,
  UserCheck,
  type LucideIcon,
} from 'lucide-react'

import { HubActionGrid, HubBentoGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { Icon } from '@/ui/controls/Icon'

import { getJabatanIcon } from './jabatan'

// The cards of the staff profile. A figure that is not known shows "-".

const hues = {
  grey: 'bg-slate-soft text-slate-ink',
  green: 'bg-green-soft text-green-ink',
  blue: 'bg-blue-soft text-blue-ink',
  amber: 'bg-amber-soft text-amber-ink',
  purple: 'bg-purple-soft text-purple-ink',
  teal: 'bg-teal-soft text-teal-ink',
  rose: 'bg-rose-soft text-rose-ink',
}

/** A figure with what stands around it, or a dash. */
const shown = (figure: number | undefined, unit: string) => (figure === undefined ? '-' : `${figure}${unit}`)

/**
 * Figures may be missing one by one, and a missing one affects its own cell only. totalHadir and
 * totalIzin belong together: the text that names both checks just the first, and monthFigures
 * delivers them as a pair.
 */
type PerformanceProps = {
  kehadiranPersen?: number
  totalHadir?: number
  totalIzin?: number
  totalTerlambatMenit?: number
  /** How often, where the minutes are not known. */
  totalTerlambat?: number
  /** `06:48 WIB` */
  avgTapTime?: string
  /**
   * Zero hours is a known load: it is shown against the target and counts as too few. Undefined
   * gives a grey dash without a verdict.
   */
  currentJp?: number
  /**
   * Required, unlike the figures, because the load is compared with it. loadFigures supplies it
   * even when no load was found.
   */
  targetJp: number
  /**
   * Only exactly 100 counts as complete. Nothing is rounded here, so 99.5 would still be marked as
   * having open sessions.
   */
  jurnalPersen?: number
  onOpenKehadiranDetail?: () => void
  onOpenBebanDetail?: () => void
  className?: string
}

/**
 * A subtext for an unknown figure comes out as false rather than as words, so the cell gets no
 * verdict beside its dash. Minutes late take precedence over the number of late days, which is
 * used only when the minutes are unknown. Three late days from monthFigures arrive without minutes
 * and read "3× Terlambat". A counted month with none arrives as zero minutes and reads "0 Menit".
 */
export function TeacherPerformanceBento(props: PerformanceProps) {
  const { totalHadir, totalIzin, totalTerlambatMenit, totalTerlambat, avgTapTime, currentJp, targetJp, jurnalPersen } =
    props
  // Reaching the target is enough: with a target of 24, 24 hours pass and 23 do not. It is also
  // false for an unknown load, so the cell must test for undefined before it uses this to say that
  // hours are lacking.
  const isCertified = currentJp !== undefined && currentJp >= targetJp
  // Either figure can show lateness. Zero and undefined both count as not late, so the clock turns
  // amber only on a positive finding.
  const isLate = !!totalTerlambatMenit || !!totalTerlambat
  return (
    <HubCard
      title="Performa & Kehadiran Saya"
      subtitle="(Bulan Ini)"
      actionLabel="Detail"
      onAction={props.onOpenKehadiranDetail}
      noPadding
      className={props.className}
    >
      <HubBentoGrid
        columns={2}
        cells={[
          {
            id: 'perf-kehadiran',
            title: 'Kehadiran',
            value: shown(props.kehadiranPersen, '%'),
            subtext: totalHadir !== undefined && `${totalHadir} Hadir • ${totalIzin} Izin`,
            icon: UserCheck,
            iconColorClass: hues.green,
            showChevron: true,
            onClick: props.onOpenKehadiranDetail,
          },
          {
            id: 'perf-disiplin',
            title: 'Disiplin Waktu',
            value:
              totalTerlambatMenit === undefined && totalTerlambat
                ? `${totalTerlambat}× Terlambat`
                : shown(totalTerlambatMenit, ' Menit'),
            subtext: `Rata-rata Tap ${avgTapTime ?? '-'}`,
            icon: Clock,
            iconColorClass: isLate ? hues.amber : hues.blue,
          },
          {
            id: 'perf-beban',
            title: 'Beban Mengajar',
            value: currentJp === undefined ? '-' : <Load hours={currentJp} target={targetJp} />,
            subtext: currentJp !== undefined && (isCertified ? 'Memenuhi Syarat Sertifikasi' : 'Kurang Jam Mengajar'),
            icon: Presentation,
            iconColorClass: currentJp === undefined ? hues.grey : isCertified ? hues.purple : hues.amber,
            showChevron: true,
            onClick: props.onOpenBebanDetail,
          },
          {
            id: 'perf-jurnal',
            title: 'Jurnal Ajar',
            value: shown(jurnalPersen, '%'),
            subtext:
              jurnalPersen !== undefined && (jurnalPersen === 100 ? 'Dokumentasi Lengkap' : 'Ada Sesi Belum Diisi'),
            icon: NotebookPen,
            iconColorClass: jurnalPersen === undefined ? hues.grey : jurnalPersen === 100 ? hues.teal : hues.rose,
          },
        ]}
      />
    </HubCard>
  )
}

/**
 * Sets the target smaller beside the hours, so 18 of 24 reads "18/24 JP". The caller has already
 * ruled out unknown hours, hence the plain number type.
 */
const Load = ({ hours, target }: { hours: number; target: number }) => (
  <>
    {hours}
    <span className="text-sm text-muted">/{target} JP</span>
  </>
)

/**
 * Every figure has three states: undefined for unknown, zero or an empty text for nothing to do,
 * and anything else for an open task. Leaving out a field is therefore not the same as reporting
 * that all is done.
 */
type AlertsProps = {
  /**
   * Undefined reads "-", 0 reads "Tuntas" and 3 reads "3 Sesi". The same number goes to the tile
   * as its badge, and its colour turns rose only above zero.
   */
  unfilledJournalsCount?: number
  pendingLeavesCount?: number
  /** Empty when there is no duty ahead. */
  upcomingPiketDate?: string
  /** Empty when all grades are in. */
  gradeDeadlineText?: string
  /**
   * Serves two places, the journal tile and the link in the card's heading.
   */
  onOpenJournals?: () => void
  onOpenLeaves?: () => void
  onOpenPiket?: () => void
  onOpenGrades?: () => void
  className?: string
}

/**
 * The counts and className are taken out by name, and what remains in props is the two worded
 * figures and the click handlers.
 */
export function TeacherAlertsGrid({ unfilledJournalsCount, pendingLeavesCount, className, ...props }: AlertsProps) {
  // Compares with zero strictly, so that an unknown count falls through to shown and becomes a
  // dash instead of the all-clear word.
  const counted = (count: number | undefined, unit: string, none: string) => (count === 0 ? none : shown(count, unit))
  // The empty text is caught first because it means nothing is due. A plain truth test would lump
  // it together with undefined and hide the difference.
  const worded = (text: string | undefined, none: string) => (text === '' ? none : (text ?? '-'))
  return (
    <HubCard
      title="Tugas & Peringatan Saya"
      actionLabel="Lihat Semua"
      onAction={props.onOpenJournals}
      className={className}
    >
      <HubActionGrid
        columns={4}
        items={[
          {
            id: 'alert-journal',
            label: 'Hutang Jurnal',
            value: counted(unfilledJournalsCount, ' Sesi', 'Tuntas'),
            icon: NotebookPen,
            iconColorClass: unfilledJournalsCount ? 'text-rose-ink' : undefined,
            badge: unfilledJournalsCount,
            onClick: props.onOpenJournals,
          },
          {
            id: 'alert-leaves',
            label: 'Izin Saya',
            value: counted(pendingLeavesCount, ' Menunggu', 'Nihil'),
            icon: FileCheck,
            iconColorClass: pendingLeavesCount ? 'text-amber-ink' : undefined,
            badge: pendingLeavesCount,
            onClick: props.onOpenLeaves,
          },
          {
            id: 'alert-piket',
            label: 'Jadwal Piket',
            value: worded(props.upcomingPiketDate, 'Siaga'),
            icon: ShieldCheck,
            onClick: props.onOpenPiket,
          },
          {
            id: 'alert-grades',
            label: 'Setor Nilai',
            value: worded(props.gradeDeadlineText, 'Aman'),
            icon: CalendarClock,
            onClick: props.onOpenGrades,
          },
        ]}
      />
    </HubCard>
  )
}

/**
 * The profile tab opens a dialog for the weekly plan but leaves the page for the calendar; the
 * card itself does not know the difference.
 */
type ScheduleProps = { onOpenWeeklySchedule?: () => void; onOpenAcademicCalendar?: () => void; className?: string }

export const TeacherScheduleSection = (props: ScheduleProps) => (
  <HubCard title="Jadwal & Agenda Mengajar" noPadding bodyClassName="divide-y" className={props.className}>
    <HubListRow
      title="Matriks Jadwal Mengajar Mingguan"
      subtitle="Jadwal mengajar lengkap hari Senin s.d. Jumat"
      icon={CalendarRange}
      onClick={props.onOpenWeeklySchedule}
    />
    <HubListRow
      title="Kalender Akademik & Hari Efektif"
      subtitle="Jadwal PTS, PAS, libur nasional, dan rapat dinas"
      icon={CalendarDays}
      onClick={props.onOpenAcademicCalendar}
    />
  </HubCard>
)

/**
 * Handlers only, as this card has no figures to show and so no unknown state.
 */
type AdminProps = {
  onOpenAjukanIzin?: () => void
  onOpenIdCard?: () => void
  onOpenDocuments?: () => void
  onOpenSecurity?: () => void
  className?: string
}

/**
 * Uses door, which is declared further down. That works because the cells are built on rendering,
 * after the whole module has run. Each name doubles as the cell's id, so two cells in this grid
 * must not share one.
 */
export const TeacherAdminSection = (props: AdminProps) => (
  <HubCard title="Administrasi & Dokumen Pegawai" noPadding className={props.className}>
    <HubBentoGrid
      columns={2}
      cells={[
        door('Ajukan Cuti / Izin', 'Dinas, Sakit & Cuti Mandiri', FilePlus, props.onOpenAjukanIzin),
        door('Kartu ID Digital', 'Barcode, QR & ID RFID', IdCard, props.onOpenIdCard),
        door('Berkas Dokumen & SK', 'Arsip Sertifikasi & Ijazah', FolderOpen, props.onOpenDocuments),
        door('Keamanan Akun', 'Ganti Kata Sandi & Akses', KeyRound, props.onOpenSecurity),
      ]}
    />
  </HubCard>
)

/** A cell that leads somewhere, in place of a figure. */
const door = (name: string, subtext: string, icon: LucideIcon, onClick?: () => void) => ({
  id: name,
  title: '',
  value: <span className="text-base">{name}</span>,
  subtext,
  icon,
  showChevron: true,
  onClick,
})

/** A post that somebody holds. */
export function JabatanBadge({
  nama,
  className = 'bg-emerald-soft text-emerald-ink',
}: {
  /**
   * Serves as the label and also picks the icon. Matching ignores case and the first fitting
   * pattern wins, so "Kepala Jurusan" gets the icon for heads, not the one for departments.
   */
  nama: string
  /**
   * Replaces the default colours instead of adding to them, so it should bring both a background
   * and a text colour.
   */
  className?: string
}) {
  return (
    <span className={`inline-flex items-center gap-1.5 rounded-full px-2.5 py-1 text-sm font-medium ${className}`}>
      <Icon icon={getJabatanIcon(nama)} size={14} /> {nama}
    </span>
  )
}
