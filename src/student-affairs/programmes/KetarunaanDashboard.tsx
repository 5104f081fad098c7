/*
 * Assembles the cadet desk from the workspace hook that the programme's page uses too. The hook
 * supplies the menu, the period toolbar and the sections, and the desk decides which section is
 * open. The desk has to exist before the sections are built, because they receive desk.open to
 * lead to one another.
 */
import { DeskFrame } from '@/desk/DeskFrame'
import { useDesk } from '@/desk/useDesk'

import { DeskFigures, ScheduleStrip } from './ProgrammeHead'
import { SectionsButton } from './SectionsButton'
import { useCadetWorkspace } from './useCadetWorkspace'

/**
 * The values are section ids of the workspace menu. They differ from those of the Dhuha desk, so
 * the two maps cannot be shared.
 */
const behindFigures = {
  students: 'laporan_kelas',
  companions: 'laporan_tim',
  status: 'terminal_absensi',
  meetings: 'ringkasan',
}

/** The desk of the cadet programme's committee. */
export default function KetarunaanDashboard() {
  const { programme, toolbarProps, menu, sectionsOf } = useCadetWorkspace()
  const desk = useDesk({ ecosystem: 'ketarunaan', menu })
  const sections = sectionsOf(desk.open)
  return (
    <DeskFrame
      desk={desk}
      counted={[programme.guard, programme.meeting, programme.stats]}
      title="Dashboard Ketarunaan"
      subtitle="Disiplin Taruna, Peleton & Korps Pembina"
      period={toolbarProps}
      actions={<SectionsButton desk={desk} />}
      sections={{
        ...sections,
        ringkasan: (
          <div className="grid grid-cols-1 gap-2 lg:gap-3">
            <DeskFigures of="cadet" programme={programme} sections={behindFigures} onOpen={desk.open} />
            <ScheduleStrip of="cadet" programme={programme} />
            {sections.ringkasan}
          </div>
        ),
      }}
    />
  )
}
