/*
 * Lays out the start section of the programme head's desk: four figures, a card of shortcuts, and
 * two lists with recent activity and today's agenda. It fetches nothing; the figures come in as
 * `stats`, and a click either opens a route or asks the desk for another section through
 * `onSelectTab`. Both ways run through the one helper `to`.
 */
import {
  Briefcase,
  ChartLine,
  ClipboardCheck,
  FileBadge,
  GraduationCap,
  MapPin,
  School,
  Star,
  Target,
} from 'lucide-react'
import { useNavigate } from 'react-router'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { shareOf, told } from '@/dashboards/rules'
import { HubActionGrid, HubBentoGrid, HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import type { KaprogStats } from './rules'

/**
 * `Partial` lets the caller pass an empty object before the figures are there, so each group below
 * has to be read with `?.` or a default.
 */
type Props = { stats: Partial<KaprogStats>; onSelectTab: (section: string) => void }

/** Shortcuts to what a desktop also has in the menu beside the page, or in the card's head, and among the figures. */
const onDesktop = ['tp', 'penempatan']

export function KaprogBerandaTab({ stats, onSelectTab }: Props) {
  const navigate = useNavigate()
  // Filters the shortcuts: a phone gets all seven, a wider frame five, without the two in
  // `onDesktop`. The check goes by `id`, so renaming an id in one place alone would bring its
  // shortcut back.
  const isPhone = useIsPhoneFrame()
  // The lists default to empty arrays, which leads to the placeholder rows; the two renamed groups
  // may stay undefined.
  const { penilaianStatus: interns, tpStatus: objectives, recentActivities = [], agendaHariIni = [] } = stats
  // The leading slash decides: `/hubin/absensi` is navigated to, `pkl` is passed on as a section
  // name. A route written without the slash would be taken for a section.
  const to = (place: string) => () => (place.startsWith('/') ? void navigate(place) : onSelectTab(place))
  // One handler for the figure, the card's action and the shortcut, so the three can't drift
  // apart.
  const writeObjectives = to('/hubin/nilai-pkl?tab=deskripsi')
  // The attendance tile takes both its numbers and the percentage below them from the same two
  // values of `interns`, so they agree. Agenda entries are keyed by position, which holds as long
  // as the rows keep no state of their own; an undefined `tipe` is shown as `KBM`.
  return (
    <>
      <Card>
        <HubBentoGrid
          columns={4}
          cells={[
            {
              id: 'siswa_pkl',
              title: 'Siswa PKL',
              value: told(interns?.totalSiswaPkl, ' Siswa'),
              subtext: `${told(objectives?.totalMitra)} Mitra Industri`,
              icon: Briefcase,
              onClick: to('pkl'),
            },
            {
              id: 'presensi_pkl',
              title: 'Presensi PKL',
              value: `${told(interns?.hadirHariIni)} / ${told(interns?.totalSiswaPkl)} Hadir`,
              subtext: `${told(shareOf(interns?.hadirHariIni, interns?.totalSiswaPkl), '%')} hari ini`,
              icon: MapPin,
              onClick: to('/hubin/absensi'),
            },
            {
              id: 'guru_mengajar',
              title: 'Guru Produktif',
              value: `${told(stats.activeClasses)} / ${told(stats.totalTeachers)} Sesi`,
              subtext: 'Semua KBM Aktif',
              icon: GraduationCap,
              onClick: to('guru'),
            },
            {
              id: 'tp_dudi',
              title: 'Kesiapan TP',
              value: told(objectives?.completionPercentage, '% Tuntas'),
              subtext: `${told(objectives?.filledMitra)}/${told(objectives?.totalMitra)} Mitra Siap`,
              icon: Target,
              onClick: writeObjectives,
            },
          ]}
        />
      </Card>
      <HubCard title="Pintasan Cepat" actionLabel="Formulasi TP" onAction={writeObjectives}>
        <HubActionGrid
          className="lg:grid-cols-7"
          items={[
            { id: 'tp', label: 'Formulasi TP', icon: Target, onClick: writeObjectives },
            { id: 'monitoring-pkl', label: 'Monitoring PKL', icon: ClipboardCheck, onClick: to('/hubin/absensi') },
            { id: 'rekap-nilai', label: 'Rekap Nilai PKL', icon: Star, onClick: to('nilai_pkl') },
            { id: 'penempatan', label: 'Penempatan Siswa', icon: Briefcase, onClick: to('pkl') },
            { id: 'struktur-kelas', label: 'Struktur Kelas', icon: School, onClick: to('siswa') },
            { id: 'ukk', label: 'Sertifikat UKK', icon: FileBadge, onClick: to('ukk') },
            { id: 'tracer', label: 'Tracer Study', icon: ChartLine, onClick: to('/hubin/tracer') },
          ].filter(({ id }) => isPhone || !onDesktop.includes(id))}
        />
      </HubCard>
      <div className="grid grid-cols-1 items-start gap-2 lg:grid-cols-2 lg:gap-4">
        <HubCard title="Aktivitas & Log Terbaru Jurusan" headerAction={<Badge>Realtime update</Badge>} noPadding>
          <ul className="divide-y">
            {recentActivities.map(({ id, title, desc, time }) => (
              <li key={id} className="flex justify-between gap-3 px-3 py-2">
                <p className="min-w-0">
                  {title}
                  <span className="block text-sm text-muted">{desc}</span>
                </p>
                <span className="shrink-0 text-sm text-muted">{time}</span>
              </li>
            ))}
            {!recentActivities.length && <li className="p-6 text-center text-muted">Belum ada aktivitas.</li>}
          </ul>
        </HubCard>
        <HubCard
          title="Agenda & Supervisi Hari Ini"
          headerAction={<span title="Jadwal Aktif" className="size-2 rounded-full bg-success" />}
          noPadding
        >
          <ul className="max-h-96 divide-y overflow-y-auto">
            {agendaHariIni.map(({ jam, tipe = 'KBM', agenda }, n) => (
              <li key={n} className="px-3 py-2">
                <p className="text-sm text-muted">
                  {jam} <Badge>{tipe}</Badge>
                </p>
                {agenda}
              </li>
            ))}
            {!agendaHariIni.length && <li className="p-6 text-center text-muted">Tidak ada agenda hari ini.</li>}
          </ul>
        </HubCard>
      </div>
    </>
  )
}
