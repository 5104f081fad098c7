/*
 * Puts together the sections of the cadet programme from one shared choice of year, semester and
 * class. The filter feeds the period to the programme's queries, whose results supply the badges
 * of the menu and the ids that the sections need. Unsaved grades are reported back to the filter,
 * which then holds up a change of class or semester. The menu ids and the keys of the sections
 * must stay equal, as the one is looked up by the other.
 */
import {
  ChartColumn,
  ClipboardList,
  DatabaseBackup,
  Medal,
  Network,
  ScanLine,
  UserCog,
  Users,
  CalendarDays,
} from 'lucide-react'
import { lazy, type ReactNode } from 'react'

import { useIsSemesterKnown } from '@/academic/periods/queries'
import { AttendanceStagingView } from '@/attendance/sheet-import/embeds'
import { dataChanged } from '@/core/cache'
import { percentText } from '@/core/percent'
import { useRights } from '@/core/rights'
import type { MenuEntry } from '@/navigation/rules'
import { useGradeSheet } from '@/pickers/period/deskPeriod'
import { useAcademicFilter } from '@/pickers/period/useAcademicFilter'
import { JadwalKegiatanView } from '@/schedule/activities/embeds'
import { Reading } from '@/ui/feedback/Feedback'

import { KetarunaanLaporanTimTab } from './CompanionReport'
import { paramsOf, useProgramme } from './queries'

const CadetTerminalTab = lazy(() => import('./CadetTerminalTab'))
const KetarunaanKepanitiaanTab = lazy(() => import('@/student-affairs/cadet/KetarunaanKepanitiaanTab'))
const KetarunaanPenilaianTab = lazy(() => import('@/student-affairs/cadet/KetarunaanPenilaianTab'))
const KetarunaanStatistikTab = lazy(() => import('./KetarunaanStatistikTab'))
/**
 * `lazy` needs a module with a default export, and this tab is exported by name, so it is wrapped
 * as the default here.
 */
const KetarunaanLaporanKelasTab = lazy(async () => ({
  default: (await import('./ClassReport')).KetarunaanLaporanKelasTab,
}))

/** Another class or period ends the grade sheet, so it asks first while something on that is not saved. */
function useGuardedFilter() {
  const { values: chosen, toolbarProps: bar } = useAcademicFilter({
    enableTp: true,
    enableSemester: true,
    enableKelas: true,
  })
  // The sheet gets the raw choice and returns the period to work with, which is laid over that
  // choice below. Toolbar and sections must both read the merged `values`, or they could show
  // different periods.
  const { period, leave, setUnsaved } = useGradeSheet(chosen)
  const values = { ...chosen, ...period }
  const toolbarProps: typeof bar = {
    ...bar,
    values,
    // Choosing the semester already in force does nothing. Any other choice is handed to `leave`
    // as a callback instead of being made directly, so that unsaved grades can hold it back.
    setPeriod: (year, semester) => semester === values.semesterId || leave(() => bar.setPeriod(year, semester)),
    setKelasId: (id) => id === values.kelasId || leave(() => bar.setKelasId(id)),
  }
  return { values, toolbarProps, setUnsaved }
}

/** What the cadet programme's desk and its page both have: the period, the state of the programme, and the sections. */
export function useCadetWorkspace() {
  const may = useRights({ backfill: 'kesiswaan.manage' }, 'isKetarunaan', 'isKesiswaan')
  const { values, toolbarProps, setUnsaved } = useGuardedFilter()
  const { kelasId, tahunPelajaranId, semesterId } = values
  const period = { tahunPelajaranId, semesterId }
  const isPeriodKnown = useIsSemesterKnown(semesterId)
  // The scope of a full year and the agenda mode come after the period's own parameters, so they
  // win over keys of the same name.
  const wholeYear = { ...paramsOf(period), scope_periode: '1_tahun', mode_agenda: 'SEMUA_SIKLUS' }
  const programme = useProgramme('cadet', wholeYear, isPeriodKnown)
  const { guard, meeting, stats, ids } = programme

  const meetings = stats.data?.trend.length
  // The average over the period goes first, and the latest meeting stands in when there is none.
  // As `??` passes over only null and undefined, an average of 0 is kept and can still appear on
  // the badge.
  const average = stats.data?.ringkasan_periode?.avg_persen_siswa ?? stats.data?.latest?.persen_hadir_siswa
  const kelas = toolbarProps.kelasOptions.find(({ value }) => value === kelasId)
  // A count of zero meetings hides both the session badge and the percentage, so an empty period
  // does not show up as 0 percent. The terminal is marked active only while there is a meeting id.
  const menu: MenuEntry[] = [
    { id: 'ringkasan', label: 'Ringkasan', icon: ChartColumn, badge: meetings ? `${meetings} Sesi` : undefined },
    {
      id: 'terminal_absensi',
      label: 'Terminal Absensi',
      icon: ScanLine,
      badge: ids.sesiId && 'Aktif',
      badgeColor: 'bg-success text-on-status',
    },
    { id: 'penilaian', label: 'Penilaian', icon: Medal, badge: kelas?.raw.nama_kelas },
    {
      id: 'laporan_kelas',
      label: 'Rekap Rombel',
      icon: Users,
      badge: meetings && average !== undefined ? percentText(average) : undefined,
    },
    { id: 'laporan_tim', label: 'Pembina & Walas', icon: ClipboardList },
    { id: 'struktur_organisasi', label: 'Bagan Struktur Organisasi', shortLabel: 'Struktur Organisasi', icon: Network },
    { id: 'ploting_panitia', label: 'Tabel Ploting Panitia', shortLabel: 'Ploting Panitia', icon: UserCog },
    { id: 'aturan_presensi', label: 'Jadwal & Aturan Guru', shortLabel: 'Jadwal & Aturan', icon: CalendarDays },
    {
      id: 'backfill_presensi',
      label: 'Rekap Backfill & Staging',
      shortLabel: 'Backfill & Staging',
      icon: DatabaseBackup,
      badge: 'Guard',
      badgeColor: 'bg-warning text-on-status',
    },
  ]

  // Sections that use the activity or meeting ids wait here, because before the guard, the meeting
  // and the semester are settled they would ask with incomplete ids. Only loading of the meeting
  // holds them back, so having no meeting today still opens the section.
  const whenKnown = (section: ReactNode) =>
    guard.data && !meeting.isLoading && isPeriodKnown ? section : <Reading query={guard} name="Program ketarunaan" />
  // The grade sheet changes class through the guarded setter of the toolbar, so its own picker
  // meets the same question about unsaved work. It reports that state through `setUnsaved`,
  // without which the guard would not know of it. Sections that take no activity or meeting id
  // open without waiting for the programme.
  const sectionsOf = (open: (section: string) => void): Record<string, ReactNode> => ({
    ringkasan: whenKnown(
      <KetarunaanStatistikTab jadwalKegiatanId={ids.jadwalKegiatanId} {...period} onNavigateTab={open} />,
    ),
    terminal_absensi: whenKnown(<CadetTerminalTab programme={programme} />),
    penilaian: (
      <KetarunaanPenilaianTab
        kelasId={kelasId}
        {...period}
        onKelasChange={toolbarProps.setKelasId}
        onUnsaved={setUnsaved}
      />
    ),
    laporan_kelas: whenKnown(<KetarunaanLaporanKelasTab {...ids} {...period} mayBackfill={may.backfill} />),
    laporan_tim: whenKnown(<KetarunaanLaporanTimTab {...ids} {...period} />),
    struktur_organisasi: <KetarunaanKepanitiaanTab view="chart" tahunPelajaranId={tahunPelajaranId} />,
    ploting_panitia: <KetarunaanKepanitiaanTab view="table" tahunPelajaranId={tahunPelajaranId} />,
    aturan_presensi: <JadwalKegiatanView scope="KETARUNAAN" />,
    backfill_presensi: (
      <AttendanceStagingView {...period} kelasId={kelasId} onSyncSuccess={() => void dataChanged('kegiatan')} />
    ),
  })

  // `sectionsOf` stays a function because the summary needs the caller's way of opening another
  // section.
  return { programme, toolbarProps, menu, sectionsOf }
}
