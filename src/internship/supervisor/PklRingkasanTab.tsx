/*
 * Sums up a supervisor's desk as number tiles, a list of waiting tasks and the latest visits. The
 * numbers come ready from stats, which computeDeskSummary derives from the placements; the
 * component keeps no state and reads nothing itself. Clicks leave through onOpen with the name of
 * a section and, for some tasks, a status to go with it, so what opens is up to the parent.
 */
import {
  Building2,
  CalendarX,
  CircleCheck,
  ClipboardCheck,
  FileCheck,
  Flag,
  MapPinned,
  NotebookPen,
  Printer,
  Radar,
  Star,
  Users,
} from 'lucide-react'

import { stageNamed } from '@/internship/visits/rules'
import { HubActionGrid, HubBentoGrid, HubCard, HubListRow } from '@/ui/cards/Hub'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'

import type { PklDeskStats } from './rules'

/**
 * Each id is handed to onOpen as the section name, so it must be one the parent knows. The card
 * with these shortcuts is hidden from the lg breakpoint upwards.
 */
const shortcuts = [
  { id: 'jurnal', label: 'Verifikasi Jurnal', icon: NotebookPen },
  { id: 'presensi', label: 'Presensi', icon: ClipboardCheck },
  { id: 'monitoring', label: 'Catat Kunjungan', icon: Radar },
  { id: 'rekap', label: 'Cetak', icon: Printer },
]

export default function PklRingkasanTab({
  stats,
  onOpen,
}: {
  stats: PklDeskStats
  /**
   * Four of the tasks below send a status along with the section. Tiles, shortcuts, visits and the
   * other tasks leave it undefined.
   */
  onOpen: (section: string, status?: string) => void
}) {
  // Two tiles lead to monitoring, so the target cannot identify a tile. The title becomes its id
  // in the grid instead and has to stay unique.
  const figures = [
    {
      title: 'Siswa Bimbingan',
      value: stats.total_siswa_bimbingan,
      subtext: `${stats.siswa_aktif} aktif, ${stats.siswa_selesai} selesai`,
      icon: Users,
      to: 'bimbingan',
    },
    {
      title: 'Mitra Industri',
      value: stats.total_mitra_industri,
      subtext: 'Tempat praktik',
      icon: Building2,
      to: 'monitoring',
    },
    {
      title: 'Kunjungan',
      value: stats.total_kunjungan_terlaksana,
      subtext: 'Terlaksana',
      icon: MapPinned,
      to: 'monitoring',
    },
    {
      title: 'Sudah Dinilai',
      value: `${stats.persentase_dinilai}%`,
      subtext: `${stats.siswa_sudah_dinilai} siswa`,
      icon: Star,
      to: 'penilaian',
    },
  ]
  // The field jurnal_pending_count is 0 or 1 for a row, so counting the rows where it is set gives
  // the number of interns whose final journal waits: values of 1, 0 and 1 give 2.
  const finalJournals = stats.siswa_bimbingan_list.filter((row) => row.jurnal_pending_count).length
  // Tasks with a count of zero are dropped here, before rendering. An empty array therefore means
  // that nothing waits, and the notice below relies on that. The title serves as the React key, so
  // two tasks must not share one.
  const tasks = [
    { title: 'Review jurnal harian', count: stats.jurnal_pending_review, icon: NotebookPen, to: 'jurnal' },
    {
      title: 'Presensi belum diverifikasi',
      count: stats.absensi_pending_verification,
      icon: ClipboardCheck,
      to: 'presensi',
      status: 'NEEDS_VERIFICATION',
    },
    {
      title: 'Review jurnal akhir',
      count: finalJournals,
      icon: FileCheck,
      to: 'bimbingan',
      status: 'MENUNGGU_REVIEW',
    },
    {
      title: 'Siswa belum dikunjungi',
      count: stats.siswa_belum_dikunjungi,
      icon: MapPinned,
      to: 'monitoring',
      status: 'UNVISITED',
    },
    {
      title: 'Siswa siap dijemput',
      count: stats.siswa_overdue,
      icon: Flag,
      to: 'bimbingan',
      status: 'SIAP_DIJEMPUT',
    },
    { title: 'Nilai DU/DI belum lengkap', count: stats.siswa_belum_dinilai, icon: Star, to: 'penilaian' },
  ].filter(({ count }) => count > 0)

  // The visits arrive sorted newest first from buildVisitGroups, so cutting the list at six keeps
  // the latest ones. A visit to three interns reads "3 siswa", while a visit to one shows that
  // intern's name.
  return (
    <div className="grid grid-cols-1 items-start gap-3 lg:grid-cols-2">
      {/* In July some are at work who were placed in the year before, or in the one that is not active yet. */}
      {stats.total_siswa_bimbingan === 0 && (
        <AppAlert variant="info" size="sm" className="col-span-full">
          Tidak ada siswa bimbingan pada periode ini. Siswa dari periode lain tampil setelah periodenya dipilih di atas.
        </AppAlert>
      )}
      <HubCard noPadding className="col-span-full">
        <HubBentoGrid
          columns={4}
          cells={figures.map(({ to, ...cell }) => ({ ...cell, id: cell.title, onClick: () => onOpen(to) }))}
        />
      </HubCard>
      <HubCard className="col-span-full lg:hidden">
        <HubActionGrid items={shortcuts.map((item) => ({ ...item, onClick: () => onOpen(item.id) }))} />
      </HubCard>
      <HubCard noPadding title="Perlu Tindakan" bodyClassName="divide-y">
        {tasks.length === 0 && <Notice icon={CircleCheck} title="Tidak ada yang menunggu" />}
        {tasks.map(({ title, count, icon, to, status }) => (
          <HubListRow
            key={title}
            title={title}
            icon={icon}
            rightBadge={<Badge variant="warning">{count}</Badge>}
            onClick={() => onOpen(to, status)}
          />
        ))}
      </HubCard>
      <HubCard
        noPadding
        title="Kunjungan Terbaru"
        actionLabel="Lihat semua"
        onAction={() => onOpen('monitoring')}
        bodyClassName="divide-y"
      >
        {stats.kunjungan_terbaru.length === 0 && <Notice icon={CalendarX} title="Belum ada kunjungan" />}
        {stats.kunjungan_terbaru.slice(0, 6).map((visit) => (
          <HubListRow
            key={`${visit.penempatan_id} ${visit.id}`}
            title={visit.nama_mitra}
            subtitle={`${visit.tanggal_kunjungan} • ${visit.total_siswa > 1 ? `${visit.total_siswa} siswa` : visit.siswa_names[0]}`}
            rightBadge={<Badge variant={stageNamed(visit.tahap).colour}>{stageNamed(visit.tahap).shortLabel}</Badge>}
            onClick={() => onOpen('monitoring')}
          />
        ))}
      </HubCard>
    </div>
  )
}
