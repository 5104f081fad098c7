/*
 * Assembles the Dhuha desk from sections that the public page of the programme also uses. One
 * programme state feeds the figures, the schedule strip and the sections, while the desk state
 * decides which section is open. The sections from dhuhaSections are spread first, and two entries
 * are then replaced: the statistics gain the figures and the strip above them, and the schedule
 * view takes the place of the rules.
 */
import { CalendarDays, ClipboardList, ScanLine, TrendingUp, Users } from 'lucide-react'

import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'
import { JadwalKegiatanView } from '@/schedule/activities/embeds'

import { dhuhaSections } from './dhuhaSections'
import { DeskFigures, ScheduleStrip } from './ProgrammeHead'
import { allMeetings, useProgramme } from './queries'
import { SectionsButton } from './SectionsButton'

const menu = [
  { id: 'statistik', label: 'Performa & Jamaah', icon: TrendingUp },
  { id: 'laporan_kelas', label: 'Laporan Per Rombel', icon: Users },
  { id: 'laporan_tim', label: 'Laporan Pendamping', icon: ClipboardList },
  { id: 'kepanitiaan', label: 'Terminal Presensi & POS', icon: ScanLine },
  { id: 'aturan_presensi', label: 'Jadwal & Aturan Guru', icon: CalendarDays },
]

/**
 * Each headline figure opens the section named here, so every value must be an id in the menu
 * above.
 */
const behindFigures = {
  students: 'laporan_kelas',
  companions: 'laporan_tim',
  status: 'kepanitiaan',
  meetings: 'statistik',
}

/** The desk of the Dhuha programme. */
export default function DhuhaDashboard() {
  const programme = useProgramme('dhuha', allMeetings)
  const desk = useDesk({ ecosystem: 'dhuha', menu })
  // The callback lets a section lead to the schedule rules within the desk, where the page
  // navigates away instead.
  const sections = dhuhaSections(programme, () => desk.open('aturan_presensi'))
  return (
    <DeskFrame
      desk={desk}
      title="Dashboard Dhuha"
      subtitle="Pembiasaan Sholat Dhuha & Jamaah Rombel"
      actions={<SectionsButton desk={desk} />}
      sections={{
        ...sections,
        statistik: (
          <div className="grid grid-cols-1 gap-2 lg:gap-3">
            <DeskFigures of="dhuha" programme={programme} sections={behindFigures} onOpen={desk.open} />
            <ScheduleStrip of="dhuha" programme={programme} />
            {sections.statistik}
          </div>
        ),
        aturan_presensi: <JadwalKegiatanView scope="DHUHA" />,
      }}
    />
  )
}
